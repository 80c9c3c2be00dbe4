#pragma once
#include <boost/describe/class.hpp>
#include <map>
#include <optional>

#include "base/record.h"
#include "device/haptics/haptic_feedback.h"
#include "device/i_haptic_feedback_provider.h"
#include "device/i_haptics.h"
#include "game/app/settings.h"
#include "game/i_save.h"

namespace device {

struct HapticConfig {
  bool enabled = false;
  bool defaultToggleValue = false;

  static constexpr base::Named names[] = {{"defaultToggleValue", "toggle_default_value"}};
};
BOOST_DESCRIBE_STRUCT(HapticConfig, (), (enabled, defaultToggleValue))

struct HapticShapeWithPriority {
  HapticShapePtr shape;
  std::int32_t priority = 0;
  std::int32_t durationInMs = 0;
};

// The game's moments as the player feels them: when the remote settings, the player and the device all want it.
class HapticFeedbackManager final : public IHapticFeedbackManager {
 public:
  using ConfigSource = foundation::IDataSource<HapticConfig>;
  // Written by developers only: haptics, whatever the settings say.
  static constexpr auto OverrideKey = "IsHapticEnabledOverriden";
  static constexpr auto FirstTimeKey = "haptic_first_time_initialized";

  HapticFeedbackManager(IHapticFeedback& hapticFeedback, ConfigSource& configSource, game::ISettings& settings,
                        game::ISave& save);
  void Init();

  bool Enabled() const override;
  bool IsOn() const { return Enabled() && settings_.HapticEnabled(); }
  void Trigger(std::string_view placement) override;
  void TriggerImpact(HapticImpactType type) override;
  void TriggerCustom(std::int32_t duration, float amplitude);
  void StopAll() override;

 private:
  struct Playing {
    std::int32_t priority;
    double end;
  };

  void UpdateConfig(const HapticConfig& config);
  bool IsPlayingMoreThan(std::int32_t priority) const;

  IHapticFeedback& hapticFeedback_;
  ConfigSource& configSource_;
  game::ISettings& settings_;
  game::ISave& save_;
  std::map<HapticImpactType, HapticShapeWithPriority> shapes_;
  std::optional<Playing> playing_;
  bool isEnabledOverriden_ = false;
  base::Subscription configUpdated_;
};

// Lets every touched control be felt, once it knows the manager.
class HapticFeedbackProvider final : public IHapticFeedbackProvider {
 public:
  void Initialize(IHapticFeedbackManager& manager) { manager_ = &manager; }
  void TriggerButtonHaptic() override {
    if (manager_) manager_->Trigger("screen_button_click");
  }

 private:
  IHapticFeedbackManager* manager_ = nullptr;
};

struct HapticHelper {
  // Those that every device knows by itself.
  static constexpr bool IsCommonHapticType(HapticImpactType type) { return type <= HapticImpactType::Failure; }
  // Throws std::out_of_range for the others.
  static HapticType GetNativeHapticType(HapticImpactType hapticImpactType);
};

}  // namespace device
