#pragma once
#include <vector>

#include "ui/stagework/visual_component.h"

namespace ui::stagework {

// On or off; it begins off. Its events come with the first tick after the change.
class Toggle : public PressableComponent, public IToggleable {
 public:
  Sequence on;
  Sequence off;
  base::Event<bool> valueChanged;

  bool IsOn() const override { return isOn_; }
  void SetToggle(bool value, bool instant = false, bool interrupt = true, bool fireEvents = true) override;
  void SetIsOn(bool value, bool instant = false, bool interrupt = true, bool fireEvents = true) {
    SetToggle(value, instant, interrupt, fireEvents);
  }
  void SetIsOnWithoutNotify(bool value, bool instant = false, bool interrupt = true) {
    SetToggle(value, instant, interrupt, false);
  }
  void Click() override;

 protected:
  void SubscribeToSequences() override;

 private:
  bool isOn_ = false;
};
BOOST_DESCRIBE_STRUCT(Toggle, (PressableComponent), (on, off, toggled, valueChanged))

// Keeps the number of toggles below it that are on within limits.
class ToggleGroup : public engine::Component, public IInitialisable {
 public:
  // Who gives way when too many are on: who has been on for longest, or who was switched on before the last one.
  enum class CorrectionMode { Oldest, MostRecent };
  BOOST_DESCRIBE_NESTED_ENUM(CorrectionMode, Oldest, MostRecent)

  using Toggles = std::vector<engine::Ref<IToggleable>>;

  int minGroupSize = 0;
  int maxGroupSize = 1;
  bool animateCorrection = false;
  CorrectionMode correctionMode = CorrectionMode::Oldest;

  int MinGroupSize() const { return minGroupSize; }
  void SetMinGroupSize(int size);
  int MaxGroupSize() const { return maxGroupSize; }
  void SetMaxGroupSize(int size);
  const Toggles& ActiveToggles() const { return activeToggles_; }

  // After its toggles.
  int InitializeOrder() const override { return 100; }
  bool IsInitialized() const override { return isFound_ && refreshCount_ >= int(toggles_.size()); }
  void Initialize() override;

 private:
  void OnToggled(IToggleable& toggle, bool state);
  void Refresh();
  void SwitchOffOne(bool instant, bool interrupt);
  void SwitchOnOne(bool instant, bool interrupt);
  static void Correct(IToggleable& toggle, bool state, bool instant, bool interrupt);

  bool isFound_ = false;
  Toggles toggles_;
  Toggles activeToggles_;  // in the order in which they reported
  std::vector<base::Subscription> subscriptions_;
  int lastToggledIndex_ = 0;
  int refreshCount_ = 0;
};
BOOST_DESCRIBE_STRUCT(ToggleGroup, (engine::Component), (minGroupSize, maxGroupSize, animateCorrection, correctionMode))

}  // namespace ui::stagework
