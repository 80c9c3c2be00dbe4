#pragma once
#include <functional>
#include <string>
#include <utility>

#include "base/task.h"
#include "engine/scene/component.h"
#include "engine/ui/interface.h"
#include "engine/ui/localized_text.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"

namespace sdk {

// An ad that fills the screen: it gives a tip, counts down and closes itself. Its player may close it earlier.
class AdScreen : public engine::Component, public engine::IBackHandler {
 public:
  float duration = 5;                     // in seconds
  engine::Ref<engine::SceneObject> tips;  // a picture for each creative, with its name
  engine::Ref<engine::LocalizedText> title;
  engine::Ref<engine::LocalizedText> advice;
  engine::Ref<engine::LocalizedText> reason;
  engine::Ref<engine::Text> seconds;
  engine::Ref<engine::Picture> ring;
  engine::Ref<engine::SceneObject> reward;
  engine::Ref<engine::SceneObject> progress;

  base::Event<> clicked;

  // Ends with true when the ad has come to its end, with false when it was closed before.
  base::Task<bool> Play(const std::string& creative, bool isRewarded);
  void Click() { clicked(); }
  void Close() { End(false); }
  bool BackPressed() override;

 protected:
  void Update(float) override;

 private:
  void ShowTip(const std::string& name);
  void ShowTime();
  void End(bool isWatched);

  double passed_ = 0;
  base::Completion<bool> ended_{*this};
};
BOOST_DESCRIBE_STRUCT(AdScreen, (engine::Component),
                      (duration, tips, title, advice, reason, seconds, ring, reward, progress))

}  // namespace sdk
