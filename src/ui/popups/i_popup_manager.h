#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "base/task.h"

namespace ui {

// How often the app, and games since then, have been started.
struct TriggerCondition {
  std::int32_t appStart = 0;
  std::int32_t gameStart = 0;

  std::string ToText() const {
    return "AppStart: " + std::to_string(appStart) + ", GameStart: " + std::to_string(gameStart);
  }
  bool operator==(const TriggerCondition&) const = default;
};

// Something to ask or tell the player, once or a few times in the app's life.
class IPopup {
 public:
  virtual ~IPopup() = default;
  virtual std::string Name() const = 0;  // as the remote settings call it
  virtual bool ShouldIncrementAppStartCount(std::int32_t appStartCount) = 0;
  virtual bool ShouldShow(const TriggerCondition& condition) = 0;
  // Ends when the player is done with it.
  virtual base::Task<> Show(std::string source) = 0;
};

// Shows the popups whose turn it is when the app or a game starts.
class IPopupManager {
 public:
  virtual ~IPopupManager() = default;
  virtual void RegisterPopup(std::shared_ptr<IPopup> popup) = 0;
  virtual void IncrementAppStartCount() = 0;
  virtual void IncrementGameStartCount() = 0;
  // An error of a popup ends the pass and reaches the caller.
  virtual base::Task<> ShowPopups(std::string source) = 0;
};

}  // namespace ui
