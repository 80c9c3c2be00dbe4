#pragma once
#include <limits>
#include <string>

#include "device/i_haptics.h"
#include "device/i_sound.h"
#include "engine/movement/timeline.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"

namespace table {

// One team's part of a row. A row shows a score of the round or a total, so that some may be missing.
struct RoundResultsTeam {
  engine::Ref<engine::CanvasGroup> container;
  engine::Ref<engine::SceneObject> sandbagContainer;
  engine::Ref<engine::SceneObject> nilContainer;
  engine::Ref<engine::SceneObject> brokenNilContainer;
  engine::Ref<engine::Text> positiveScore;
  engine::Ref<engine::Text> negativeScore;
  engine::Ref<engine::Text> totalScore;
  engine::Ref<engine::CanvasGroup> totalScoreHighlight;
  engine::Ref<engine::Text> addedTotalScore;
};
BOOST_DESCRIBE_STRUCT(RoundResultsTeam, (),
                      (container, sandbagContainer, nilContainer, brokenNilContainer, positiveScore, negativeScore,
                       totalScore, totalScoreHighlight, addedTotalScore))

// How a total grows: by steps, each of which makes it a little larger.
struct ScoreAnimationParams {
  ScoreAnimationParams(std::int32_t score, std::int32_t totalScore, std::int32_t maxAdded, float scaleIncreaseFactor);

  std::int32_t absRoundScore;
  std::int32_t scoreSign;
  std::int32_t currentTotalScore;   // before the round
  std::int32_t maxAddedTotalScore;  // in one step
  float scaleIncreaseDelta;
};

// A row of a result: what the round was worth to both teams, or how their totals grow by it.
class RoundResultsEntry : public engine::Component {
 public:
  static constexpr std::int32_t NoTotal = std::numeric_limits<std::int32_t>::min();

  engine::Ref<engine::Text> entryHeader;
  RoundResultsTeam us;
  RoundResultsTeam them;
  float elementFadeInDuration = 0.2f;
  float addedScoreFadeInDuration = 0.12f;
  float addedScoreStartYPos = 90;
  float addedScoreWaitYPos = 60;
  std::int32_t maxAddedTotalScore = 10;  // in one step
  float scaleIncreaseFactor = 0.2f;
  engine::Easing addedScoreSequenceEasing = engine::Ease::Linear;
  std::string addedScoreSound;
  std::string summedScoreSound;
  std::string totalScoreSound;  // when all points have arrived

  void SetupUs(std::int32_t score, std::int32_t totalScore, bool nilSecured = false, bool nilBroken = false,
               bool sandbagPenalty = false) {
    usTotalScoreValue_ = totalScore;
    SetupTeam(us, score, totalScore, nilSecured, nilBroken, sandbagPenalty);
  }
  void SetupThem(std::int32_t score, std::int32_t totalScore, bool nilSecured = false, bool nilBroken = false,
                 bool sandbagPenalty = false) {
    themTotalScoreValue_ = totalScore;
    SetupTeam(them, score, totalScore, nilSecured, nilBroken, sandbagPenalty);
  }

  void HideElements();
  engine::TimelinePtr ThisRoundSequence();
  engine::TimelinePtr TotalScoreSequence(bool isGameResults, std::int32_t usScore, std::int32_t themScore,
                                         device::ISoundManager& soundManager,
                                         device::IHapticFeedbackManager& hapticManager);
  // For a count that nobody watches. It isn't felt either.
  void DisableSounds();

 private:
  static void SetupTeam(const RoundResultsTeam& team, std::int32_t score, std::int32_t totalScore, bool nilSecured,
                        bool nilBroken, bool sandbagPenalty);
  engine::TimelinePtr ScoreSequence(const RoundResultsTeam& team, const ScoreAnimationParams& params, bool endsLast,
                                    device::ISoundManager& soundManager, device::IHapticFeedbackManager* hapticManager);
  void AppendStep(engine::Timeline& sequence, const RoundResultsTeam& team, std::int32_t total, std::int32_t added,
                  float scale, float scaleDelta, device::ISoundManager& soundManager,
                  device::IHapticFeedbackManager* hapticManager);

  std::int32_t usTotalScoreValue_ = 0;
  std::int32_t themTotalScoreValue_ = 0;
  bool isSilent_ = false;
};
BOOST_DESCRIBE_STRUCT(RoundResultsEntry, (engine::Component),
                      (entryHeader, us, them, elementFadeInDuration, addedScoreFadeInDuration, addedScoreStartYPos,
                       addedScoreWaitYPos, maxAddedTotalScore, scaleIncreaseFactor, addedScoreSequenceEasing,
                       addedScoreSound, summedScoreSound, totalScoreSound))

}  // namespace table
