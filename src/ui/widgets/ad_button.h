#pragma once
#include <optional>

#include "engine/ui/text.h"
#include "ui/stagework/button.h"

namespace ui {

// The button of a power-up: it shows how many the player has, or that an ad earns one.
class AdButton : public stagework::Button {
 public:
  stagework::Sequence adOn;
  stagework::Sequence adOff;
  engine::Ref<engine::Text> label;
  engine::Ref<engine::Text> nonInteractiveLabel;
  // What shows the number, and what takes its place while there is none; both may be missing.
  engine::Ref<engine::SceneObject> counter;
  engine::Ref<engine::SceneObject> adMark;
  // With these the number greets those that an ad has earned.
  float greetingScale = 1.6f;
  float greetingTime = 0.8f;  // seconds

  bool AdEnabled() const { return adEnabled_; }
  void SetAdEnabled(bool state, bool instant = false);
  void SetCounter(int count, bool instant = false);

 private:
  bool adEnabled_ = false;
  std::optional<int> count_;
};
BOOST_DESCRIBE_STRUCT(AdButton, (stagework::Button),
                      (adOn, adOff, label, nonInteractiveLabel, counter, adMark, greetingScale, greetingTime))

// Becomes interactive at the end of a sequence that shows what it is for.
class ButtonWithTutorial : public stagework::Button {
 public:
  stagework::Sequence interactiveTutorial;

  void Initialize() override;
  void SetInteractiveTutorial() { Play(interactiveTutorial); }
};
BOOST_DESCRIBE_STRUCT(ButtonWithTutorial, (stagework::Button), (interactiveTutorial))

}  // namespace ui
