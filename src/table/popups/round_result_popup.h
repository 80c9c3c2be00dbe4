/*
 * Adds to ResultPopup the texts, groups and timings for the end of a single round. The work is
 * done in overrides: loading fills the texts, HideElements and AppendResults shape the opening,
 * and Buttons names what appears last. StartOpenAnimation therefore returns a finished task.
 */
#pragma once
#include "analytics/i_event_names.h"
#include "engine/ui/localized_text.h"
#include "table/popups/result_popup.h"

namespace table {

// What a round was worth, and where both teams stand now.
class RoundResultPopup : public ResultPopup {
 public:
  engine::Ref<engine::LocalizedText> roundNumber;
  engine::Ref<engine::LocalizedText> scoreToReach;
  engine::Ref<engine::Text> usTricks;  // and how many they bid
  engine::Ref<engine::Text> themTricks;
  engine::Ref<engine::CanvasGroup> usIconsContainer;
  engine::Ref<engine::CanvasGroup> themIconsContainer;
  // AppendMedal activates one of the two, that of the round's winner.
  engine::Ref<engine::CanvasGroup> usMedal;
  engine::Ref<engine::CanvasGroup> themMedal;
  engine::Ref<engine::CanvasGroup> detailsButton;
  engine::Ref<engine::CanvasGroup> footerButtonContainer;
  engine::Ref<engine::CanvasGroup> backgroundContainer;
  engine::Ref<engine::CanvasGroup> mainContainer;
  // Shared by the icons, the buttons and the panel's fade under another popup, so a change here is
  // seen in all three.
  float entryFadeDuration = 0.2f;
  float medalAppearDuration = 0.4f;
  // A factor of the normal size, from which the medal shrinks to 1.
  float medalStartSize = 2;
  float openAnimationDuration = 0.2f;
  engine::Easing openAnimationCurve = engine::Curve{{{0, 0, 0, 0}, {1, 2, 0, 0}, {2, 0, 0, 0}}};
  std::string medalSound;

  const char* ScreenName() const override { return analytics::VelmorScreenNames::RoundEnd; }
  // There is no third value: whatever HasWonRound doesn't call a win is reported as "Lose".
  const char* ResultType() const { return Intent().HasWonRound() ? "Win" : "Lose"; }

  void OnContinuePressed() { GoOn("continue"); }
  void OnAndroidBackPressed() override {
    if (androidBackClosesScreen) OnContinuePressed();
  }

  void OnScreenLoading() override;
  void OnSuspend() override;
  void OnResume() override;
  // Loading builds it.
  base::Task<> StartOpenAnimation() override { return base::Task<>::FromResult(); }

 protected:
  void HideElements() override;
  void AppendResults(engine::Timeline& sequence) override;
  Groups Buttons() const override { return {detailsButton, footerButtonContainer}; }

 private:
  void AppendOpening(engine::Timeline& sequence);
  void AppendMedal(engine::Timeline& sequence);
  void AppendFeelings(engine::Timeline& sequence);
  void FadePanelTo(float alpha);

  // The latest fade of the panel, kept so that the next one can end it. Null until the first.
  engine::TimelinePtr fade_;
};
BOOST_DESCRIBE_STRUCT(RoundResultPopup, (ResultPopup),
                      (roundNumber, scoreToReach, usTricks, themTricks, usIconsContainer, themIconsContainer, usMedal,
                       themMedal, detailsButton, footerButtonContainer, backgroundContainer, mainContainer,
                       entryFadeDuration, medalAppearDuration, medalStartSize, openAnimationDuration,
                       openAnimationCurve, medalSound))

}  // namespace table
