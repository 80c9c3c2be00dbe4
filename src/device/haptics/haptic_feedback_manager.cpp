/*
 * Turns named moments of the game into vibrations. The constructor registers a shape for each
 * impact type, Init applies the loaded config, and later configs arrive through the subscription.
 * A trigger passes the check of config, device and player, then goes either to the device's common
 * kinds or to a registered shape. playing_ remembers the priority and end of the last such shape,
 * so that a weaker one does not cut it short.
 */
#include "device/haptics/haptic_feedback_manager.h"

#include <algorithm>
#include <stdexcept>

#include "base/context.h"

namespace device {

namespace {

using Impact = HapticImpactType;

struct HapticPlacementConfig {
  std::string_view placement;
  HapticImpactType impactType;
};

// Placements are matched by their exact text, and one that is not listed here stays silent.
constexpr HapticPlacementConfig placements[] = {
    {"first_card_played", Impact::ImpactLight},
    {"user_wins_trick", Impact::ImpactLight},
    {"hint_animation", Impact::ImpactLight},
    {"deal_animation", Impact::ImpactLight},
    {"cards_turn_around_after_deal_animation", Impact::ImpactLight},
    {"spades_broken", Impact::Warning},
    {"first_spades_card_flies", Impact::ImpactHeavy},
    {"nil_busted", Impact::Failure},
    {"screen_button_click", Impact::ImpactLight},
    {"end_screen_numbers_animation", Impact::ImpactLight},
    {"bid_bubble_animation", Impact::ImpactLight},
    {"xp_collection_animation", Impact::ImpactLight},
    {"level_up_rotating_animation", Impact::ImpactLight},
    {"level_up_finished_animation", Impact::Success},
    {"leaderboard_points_add_animation", Impact::ImpactLight},
    {"leaderboard_place_change_animation", Impact::Success},
    {"game_start_avatars_rolling", Impact::AvatarScroll},
    {"autocomplete_animation_shown", Impact::Trumpets},
};

// One short touch for each picture that goes by.
HapticShapePtr CreateAvatarScroll(IShapeBuilder& builder) {
  // From 2750 down to 0 in steps of 50 makes 56 rounds, each asking for 10 ms of pause and 40 ms
  // of touch.
  for (int offset = 2750; offset >= 0; offset -= 50) builder.Pause(10).Buzz(40, 0.2f);
  return builder.Register();
}

// Each case gives shape, priority and length in ms. The length is written by hand and must change
// with the pieces: Success is 500 + 500 + 100 + 100 + 100 = 1300. Ramps with one strength start
// from 0 here, as the builder has just been reset. Each case ends in Register, which frees the
// shared builder for the next type.
HapticShapeWithPriority CreateShape(IHapticFeedback& hapticFeedback, HapticImpactType type) {
  auto& builder = hapticFeedback.BuildNewShape();
  const auto endWithTwoBuzzes = [](IShapeBuilder& begun) {
    return begun.Pause(500).Buzz(100, 0.5f).Pause(100).Buzz(100, 1).Register();
  };
  switch (type) {
    case Impact::ImpactMedium:
      return {builder.Buzz(50, 0.6f).Register(), 1, 100};
    case Impact::ImpactHeavy:
      return {builder.Buzz(100, 1).Register(), 2, 150};
    case Impact::Success:
      return {endWithTwoBuzzes(builder.Ramp(500, 0.5f)), 3, 1300};
    case Impact::Failure:
      return {builder.Ramp(500, 1, 0).Pause(500).Buzz(100, 0).Register(), 3, 1100};
    case Impact::Long:
      return {builder.Buzz(500, 0.5f).Register(), 2, 500};
    case Impact::AvatarScroll:
      return {CreateAvatarScroll(builder), 0, 2750};
    case Impact::Trumpets:
      return {endWithTwoBuzzes(builder.Ramp(1000, 0.5f)), 3, 1800};
    default:
      return {builder.Buzz(40, 0.2f).Register(), 0, 100};
  }
}

// In seconds, which is why TriggerImpact divides its milliseconds by 1000 before adding them.
double Now() { return base::Context::Current().Frames().unscaledTime; }

}  // namespace

HapticFeedbackManager::HapticFeedbackManager(IHapticFeedback& hapticFeedback, ConfigSource& configSource,
                                             game::ISettings& settings, game::ISave& save)
    : hapticFeedback_(hapticFeedback), configSource_(configSource), settings_(settings), save_(save) {
  configUpdated_ = configSource.Updated().Subscribe([this](const auto& config) { UpdateConfig(config); });
  // Walks the enum by number, so the types from Selection to Trumpets must stay without gaps. A
  // type placed outside that range would have no shape, and shapes_.at would throw.
  for (auto type = std::int32_t(Impact::Selection); type <= std::int32_t(Impact::Trumpets); ++type)
    shapes_[Impact(type)] = CreateShape(hapticFeedback, Impact(type));
}

void HapticFeedbackManager::Init() { UpdateConfig(configSource_.Load().result); }

// The player's own choice begins as the settings have it, once.
void HapticFeedbackManager::UpdateConfig(const HapticConfig& config) {
  isEnabledOverriden_ = save_.Get<bool>(OverrideKey);
  hapticFeedback_.SetHapticFeedbackEnabled(config.enabled);
  // A disabled config leaves the first time unused, so the default toggle is still applied when an
  // enabled one comes. After that the player's setting is left alone.
  if (!config.enabled || save_.Get<bool>(FirstTimeKey)) return;
  settings_.SetHapticEnabled(config.defaultToggleValue);
  save_.Set(FirstTimeKey, true);
}

// The override skips both the device and the config, but IsOn still asks for the player's setting.
bool HapticFeedbackManager::Enabled() const {
  return isEnabledOverriden_ || (hapticFeedback_.IsHapticSupported() && hapticFeedback_.HapticFeedbackEnabled());
}

void HapticFeedbackManager::Trigger(std::string_view placement) {
  const auto* found = std::ranges::find(placements, placement, &HapticPlacementConfig::placement);
  if (found != std::end(placements)) TriggerImpact(found->impactType);
}

void HapticFeedbackManager::TriggerImpact(HapticImpactType type) {
  if (!IsOn()) return;
  if (HapticHelper::IsCommonHapticType(type)) {
    // Common kinds ignore priority and leave nothing to wait for, so the next shape may play at
    // once.
    playing_.reset();
    return hapticFeedback_.Trigger(HapticHelper::GetNativeHapticType(type));
  }
  const auto& [shape, priority, durationInMs] = shapes_.at(type);
  // Equal priority replaces. A shape of priority 3 and 1800 ms begun at 10 s holds until 11.8 s:
  // at 11 s priority 2 is dropped, while another 3 plays.
  if (IsPlayingMoreThan(priority)) return;
  playing_ = {priority, Now() + durationInMs / 1000.0};
  hapticFeedback_.TriggerShape(*shape);
}

bool HapticFeedbackManager::IsPlayingMoreThan(std::int32_t priority) const {
  return playing_ && Now() < playing_->end && playing_->priority > priority;
}

void HapticFeedbackManager::TriggerCustom(std::int32_t duration, float amplitude) {
  if (!IsOn()) return;
  playing_.reset();
  hapticFeedback_.TriggerRaw(duration, amplitude);
}

void HapticFeedbackManager::StopAll() {
  hapticFeedback_.StopAll();
  // Otherwise the stopped shape would hold back weaker ones until its planned end.
  playing_.reset();
}

HapticType HapticHelper::GetNativeHapticType(HapticImpactType hapticImpactType) {
  if (!IsCommonHapticType(hapticImpactType))
    throw std::out_of_range("hapticImpactType: Haptic impact type is not native!");
  // Converted by number, so the types up to Failure must have the same values in both enums.
  return HapticType(std::int32_t(hapticImpactType));
}

}  // namespace device
