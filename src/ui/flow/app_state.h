#pragma once
#include <memory>
#include <string>
#include <vector>

#include "base/event.h"
#include "base/kept.h"
#include "base/task.h"
#include "ui/flow/asset_source.h"

namespace ui::flow {

// A mode of an app: what there is to see, and what happens while it lasts.
class AppState : public base::Kept {
 public:
  explicit AppState(std::vector<AssetSource> assets = {}) : assets_(std::move(assets)) {}

  // Makes what it shows. Unload takes that away again, once the next state stands.
  virtual base::Task<> Load();
  virtual base::Task<> Enter() = 0;
  virtual void Tick(float /*seconds*/) {}
  // Another layer lies on top of its own.
  virtual void Suspend() {}
  virtual void Resume() {}
  virtual base::Task<> Exit() = 0;
  virtual base::Task<> Unload();

 protected:
  std::vector<AssetSource>& Assets() { return assets_; }

 private:
  std::vector<AssetSource> assets_;
};
using AppStatePtr = std::shared_ptr<AppState>;

// What leads from one state to another.
struct AppStateTrigger {
  std::string displayName;
  base::Event<> fired;

  void Fire() { fired(); }
};
using AppStateTriggerPtr = std::shared_ptr<AppStateTrigger>;

}  // namespace ui::flow
