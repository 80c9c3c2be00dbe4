#pragma once
#include "table/popups/replay_round_offer.h"
#include "table/popups/round_results_entry.h"
#include "table/popups/seat_faces.h"
#include "ui/screens/ui_screen.h"

namespace table {

// The result of a round. Its scores count up until all are there, sooner at a tap; then the player goes on, looks at
// the details, or plays the round again.
class ResultPopup : public ui::UIScreen<RoundResultPopupIntent> {
 public:
  enum class Result { NewRound, NewGame = NewRound, ReplayRound };

  engine::Ref<engine::SceneObject> skipButton;
  engine::Ref<ReplayRoundOffer> replay;
  engine::Ref<SeatFaces> faces;
  engine::Ref<RoundResultsEntry> thisRoundEntry;
  engine::Ref<RoundResultsEntry> totalEntry;

  // From when it begins to close.
  Result CloseResult() const { return closeResult_; }
  virtual const char* ScreenName() const = 0;

  void OnSkipPressed();
  void OnDetailsPressed();
  void OnReplayPressed() { Detach(Replay()); }
  void CloseScreen(Result result);

  void OnScreenLoading() override;

 protected:
  virtual void HideElements() = 0;
  // Shows them one after the other.
  virtual void AppendResults(engine::Timeline& sequence) = 0;
  using Groups = std::array<engine::Ref<engine::CanvasGroup>, 2>;
  virtual Groups Buttons() const = 0;
  bool IsShowing() const { return resultsAnimation_ && resultsAnimation_->IsPlaying(); }
  // Once all has been shown.
  void GoOn(const char* interaction);

  void Destroyed() override;

 private:
  void SetUpEntries();
  engine::TimelinePtr ResultsSequence();
  void FinishAtOnce();
  base::Task<> CatchQuickTaps();
  void LogInteraction(const char* interaction);
  base::Task<> Replay();

  engine::TimelinePtr resultsAnimation_;
  Result closeResult_ = Result::NewRound;
};
BOOST_DESCRIBE_STRUCT(ResultPopup, (ui::UIScreen<RoundResultPopupIntent>),
                      (skipButton, replay, faces, thisRoundEntry, totalEntry))

}  // namespace table
