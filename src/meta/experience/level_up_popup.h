#pragma once
#include "device/i_haptics.h"
#include "device/i_sound.h"
#include "engine/ui/localized_text.h"
#include "engine/ui/text.h"
#include "game/flow/xp_change.h"
#include "ui/screens/ui_screen.h"

namespace meta {

struct LevelUpPopupIntent {
  game::XpChange change;
  device::ISoundManager& soundManager;
  device::IHapticFeedbackManager& hapticManager;
};

// Celebrates a new level, and goes by itself. What happens when is said by the clip of its state machine, which calls
// the operations below.
class LevelUpPopup : public ui::UIScreen<LevelUpPopupIntent> {
 public:
  static constexpr float HapticInterval = 0.05f;

  engine::Ref<engine::Text> medalLevelText;
  engine::Ref<engine::LocalizedText> message;  // some levels have one of their own

  void SkipButtonClick();
  void Close() override;

  // ---- For the clip
  void PlaySound(const std::string& effect) {
    Intent().soundManager.PlaySoundEffect(effect, {.fadeOutDuration = 0.3f});
  }
  void StopSound(const std::string& effect) { Intent().soundManager.StopSoundEffect(effect); }
  void SwapLevelNumber() { ShowLevel(Intent().change.level); }
  void StartPlayingRepeatedHaptic();
  void StopPlayingRepeatedHaptic();
  void PlayHapticSuccess() { Intent().hapticManager.Trigger("level_up_finished_animation"); }

  void OnScreenLoading() override;
  base::Task<> StartOpenAnimation() override;

 protected:
  void Destroyed() override { StopPlayingRepeatedHaptic(); }

 private:
  void ShowLevel(std::int64_t level) { medalLevelText->SetText(std::to_string(level)); }

  engine::TimelinePtr hapticSequence_;
};
BOOST_DESCRIBE_STRUCT(LevelUpPopup, (ui::UIScreen<LevelUpPopupIntent>), (medalLevelText, message))

}  // namespace meta
