#pragma once
#include <cstdint>
#include <limits>
#include <string>

#include "engine/movement/clip_player.h"
#include "engine/ui/text.h"

namespace ui {

// "+15" beside a number that has just grown.
class HalvesterValueNotificationLabel : public engine::Component {
 public:
  engine::Ref<engine::Text> label;
  engine::ClipPtr offAnimation;
  engine::ClipPtr openAnimation;
  engine::ClipPtr closeAnimation;  // none: it goes by itself
  engine::Color positiveColour;
  engine::Color negativeColour;

  // Zero is nothing to tell.
  void ShowValue(std::int64_t value);
  void HideValue() { PlayAnimation(closeAnimation); }

 protected:
  void Created() override;

 private:
  void PlayAnimation(const engine::ClipPtr& clip);

  engine::Ref<engine::ClipPlayer> animationComponent_;
};
BOOST_DESCRIBE_STRUCT(HalvesterValueNotificationLabel, (engine::Component),
                      (label, offAnimation, openAnimation, closeAnimation, positiveColour, negativeColour))

// Makes the text on its object a number that counts to each new value.
class HalvesterValueLabel : public engine::Component {
 public:
  engine::Ref<HalvesterValueNotificationLabel> notificationLabel;  // may be missing
  float duration = 0.2f;
  bool monospaceFont = false;
  bool useCommaSeparatorFormat = false;
  float monospaceWidth = 0.6f;  // of the letters' size
  float commaSeparatorMonospaceWidth = 0.3f;
  base::Event<> onValueChanged;  // the text has changed; not for the first one

  void SetValue(std::int64_t value, bool animate = false);
  // Ends the counting at once.
  void SetTargetValue();
  std::int64_t CurrentValue() const { return currentValue_; }

 protected:
  void Enabled() override {
    if (isUpdating_) SetTargetValue();
  }

 private:
  static constexpr std::int64_t nothingShown = std::numeric_limits<std::int32_t>::min();

  base::Routine Count();
  void Show(std::int64_t value);
  std::string TextOf(std::int64_t value) const;

  std::int64_t initialValue_ = 0;  // before all that is now being counted
  std::int64_t previousValue_ = nothingShown;
  std::int64_t currentValue_ = 0;
  std::int64_t targetValue_ = 0;
  bool isUpdating_ = false;
  base::Routines::Id counting_;
};
BOOST_DESCRIBE_STRUCT(HalvesterValueLabel, (engine::Component),
                      (notificationLabel, duration, monospaceFont, useCommaSeparatorFormat, monospaceWidth,
                       commaSeparatorMonospaceWidth, onValueChanged))

}  // namespace ui
