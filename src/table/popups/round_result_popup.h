#pragma once
#include "engine/ui/localized_text.h"
#include "table/popups/replay_round_offer.h"
#include "table/popups/round_results_entry.h"
#include "table/popups/seat_faces.h"
#include "ui/screens/ui_screen.h"

namespace table {

// What a round was worth, and where both teams stand now. The player goes on, or plays the round again.
class RoundResultPopup : public ui::UIScreen<RoundResultPopupIntent> {
 public:
  enum class Result { NewRound, ReplayRound };

  engine::Ref<engine::LocalizedText> roundNumber;
  engine::Ref<engine::LocalizedText> scoreToReach;
  engine::Ref<engine::Text> usTricks;  // and how many they bid
  engine::Ref<engine::Text> themTricks;
  engine::Ref<engine::SceneObject> skipButton;
  engine::Ref<ReplayRoundOffer> replay;
  engine::Ref<SeatFaces> faces;
  engine::Ref<engine::CanvasGroup> usIconsContainer;
  engine::Ref<engine::CanvasGroup> themIconsContainer;
  engine::Ref<engine::CanvasGroup> usMedal;
  engine::Ref<engine::CanvasGroup> themMedal;
  engine::Ref<RoundResultsEntry> thisRoundEntry;
  engine::Ref<RoundResultsEntry> totalEntry;
  engine::Ref<engine::CanvasGroup> detailsButton;
  engine::Ref<engine::CanvasGroup> footerButtonContainer;
  engine::Ref<engine::CanvasGroup> backgroundContainer;
  engine::Ref<engine::CanvasGroup> mainContainer;
  float entryFadeDuration = 0.2f;
  float medalAppearDuration = 0.4f;
  float medalStartSize = 2;
  float openAnimationDuration = 0.2f;
  engine::Easing openAnimationCurve = engine::Curve{{{0, 0, 0, 0}, {1, 2, 0, 0}, {2, 0, 0, 0}}};
  std::string medalSound;

  // From its close task on.
  Result CloseResult() const { return closeResult_; }
  const char* ResultType() const { return Intent().HasWonRound() ? "Win" : "Lose"; }

  void OnSkipPressed();
  void OnDetailsPressed();
  void OnContinuePressed();
  void OnReplayPressed() { Detach(Replay()); }
  void OnAndroidBackPressed() override;
  void CloseScreen(Result result);

  void OnScreenLoading() override;
  void OnSuspend() override;
  void OnResume() override;
  // Loading builds it.
  base::Task<> StartOpenAnimation() override { return base::Task<>::FromResult(); }

 protected:
  void Destroyed() override;

 private:
  bool IsShowing() const { return resultsAnimation_ && resultsAnimation_->IsPlaying(); }
  void SetUpEntries();
  void HideElements();
  void FadePanelTo(float alpha);
  engine::TimelinePtr OpeningSequence();
  void AppendResults(engine::Timeline& sequence);
  void AppendMedal(engine::Timeline& sequence);
  void FinishAtOnce();
  void LogInteraction(const char* interaction);
  base::Task<> Replay();

  engine::TimelinePtr resultsAnimation_;
  engine::TimelinePtr fade_;
  Result closeResult_ = Result::NewRound;
};
BOOST_DESCRIBE_STRUCT(RoundResultPopup, (ui::UIScreen<RoundResultPopupIntent>),
                      (roundNumber, scoreToReach, usTricks, themTricks, skipButton, replay, faces, usIconsContainer,
                       themIconsContainer, usMedal, themMedal, thisRoundEntry, totalEntry, detailsButton,
                       footerButtonContainer, backgroundContainer, mainContainer, entryFadeDuration,
                       medalAppearDuration, medalStartSize, openAnimationDuration, openAnimationCurve, medalSound))

}  // namespace table
