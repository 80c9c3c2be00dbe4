/*
 * Fills a row of a result and builds its timelines, either for the round's scores or for totals
 * that count up or down by them. Setup comes first: it writes the starting texts and keeps the
 * final totals, which TotalScoreSequence reads when it is built. The score is then cut into steps,
 * each with its own texts, sounds and growth. The callbacks run later and hold references to the
 * sound and haptic managers, which must outlive the timelines.
 */
#include "table/popups/round_results_entry.h"

#include <algorithm>
#include <cstdlib>

#include "table/panels/signed_text.h"
#include "ui/localization_utils.h"
#include "ui/widgets/if_alive.h"

namespace table {

using engine::FadeTo;
using engine::MoveAnchoredTo;
using engine::ScaleTo;
using ui::IfAlive;

namespace {

// Digits differ in width, and a number that counts must not tremble.
std::string CountingText(std::int32_t points) {
  return "<mspace=0.57em>" + ui::LocalizationUtils::GetLocalizedNumber(points) + "</mspace>";
}

// The shift is where the group waits. ThisRoundSequence moves it from there to zero.
void Hide(engine::CanvasGroup& group, engine::Vector2 shift) {
  group.alpha = 0;
  group.Object().SetAnchoredPosition(shift);
}

}  // namespace

// Works back from the final total: a score of -25 that led to 75 gives 25 points, the sign -1 and
// a start at 100. The step size is at least 1, because a zero would break the remainder below and
// keep the loop in ScoreSequence from ending.
ScoreAnimationParams::ScoreAnimationParams(std::int32_t score, std::int32_t totalScore, std::int32_t maxAdded,
                                           float scaleIncreaseFactor)
    : absRoundScore(std::abs(score)),
      scoreSign(score < 0 ? -1 : 1),
      currentTotalScore(totalScore - score),
      maxAddedTotalScore(std::max(maxAdded, 1)) {
  // The growth is shared out over the steps: 30 points at 10 a step make 3, and a factor of 0.2
  // gives about 0.067 for each.
  float steps = float(absRoundScore) / float(maxAddedTotalScore);
  if (absRoundScore % maxAddedTotalScore != 0) steps += 1;
  // No points would mean no steps and a division by zero. With a step size of 10 the delta becomes
  // 0.02.
  if (score == 0) steps = float(maxAddedTotalScore);
  scaleIncreaseDelta = scaleIncreaseFactor / steps;
}

void RoundResultsEntry::SetupTeam(const RoundResultsTeam& team, std::int32_t score, std::int32_t totalScore,
                                  bool nilSecured, bool nilBroken, bool sandbagPenalty) {
  // A row with a total returns early, before the score texts and containers that it may lack. It
  // starts from the old total: 130 after a score of 30 is first shown as 100.
  if (totalScore != NoTotal) {
    team.totalScore->SetText(CountingText(totalScore - score));
    team.addedTotalScore->SetText(SignedText(score));
    return;
  }
  (score < 0 ? team.negativeScore : team.positiveScore)->SetText(SignedText(score));
  // Zero counts as positive, here and in the choice of text above.
  ShowScore(*team.negativeScore, score < 0);
  ShowScore(*team.positiveScore, score >= 0);
  team.nilContainer->SetActive(nilSecured);
  team.brokenNilContainer->SetActive(nilBroken);
  team.sandbagContainer->SetActive(sandbagPenalty);
}

void RoundResultsEntry::HideElements() {
  entryHeader->color.a = 0;
  entryHeader->Object().SetAnchoredPosition({0, 20});
  // The columns wait on opposite sides of their places, so they move in mirrored directions.
  Hide(*us.container, {20, 0});
  Hide(*them.container, {-20, 0});
  for (const auto* team : {&us, &them}) {
    // These parts belong to a row of totals, and a row of scores may come without them.
    if (team->addedTotalScore) team->addedTotalScore->color.a = 0;
    if (team->totalScoreHighlight) team->totalScoreHighlight->alpha = 0;
  }
}

engine::TimelinePtr RoundResultsEntry::ThisRoundSequence() {
  auto sequence = engine::MakeSequence();
  sequence->Append(MoveAnchoredTo(entryHeader->Object(), {}, elementFadeInDuration));
  sequence->Join(FadeTo(*entryHeader, 1, elementFadeInDuration));
  for (const auto* team : {&us, &them}) {
    // Inserted at the moment the header has arrived, so both columns move together. Appended, they
    // would come one after the other.
    sequence->Insert(elementFadeInDuration, FadeTo(*team->container, 1, elementFadeInDuration));
    sequence->Insert(elementFadeInDuration, MoveAnchoredTo(team->container->Object(), {}, elementFadeInDuration));
  }
  return sequence;
}

engine::TimelinePtr RoundResultsEntry::TotalScoreSequence(bool isGameResults, std::int32_t usScore,
                                                          std::int32_t themScore, device::ISoundManager& soundManager,
                                                          device::IHapticFeedbackManager& hapticManager) {
  auto sequence = engine::MakeSequence();
  // Done when the timeline gets here, not while it is being built.
  sequence->Append(IfAlive(*this, [this] {
    for (const auto* team : {&us, &them}) {
      team->addedTotalScore->Object().SetAnchoredPosition({0, addedScoreStartYPos});
      team->addedTotalScore->Object().SetActive(true);
      team->totalScoreHighlight->Object().SetActive(true);
    }
  }));
  if (!isGameResults) sequence->Append(ThisRoundSequence());
  // Both counts start together, so the larger absolute score takes at least as many steps and ends
  // no earlier. With 40 for us and -60 for them that is them, after 6 steps against 4. A tie goes
  // to us.
  const auto& last = std::abs(usScore) >= std::abs(themScore) ? us : them;
  const auto countOf = [&](const RoundResultsTeam& team, std::int32_t score, std::int32_t total, bool isFelt) {
    const ScoreAnimationParams params(score, total, maxAddedTotalScore, scaleIncreaseFactor);
    return ScoreSequence(team, params, &team == &last, soundManager, isFelt ? &hapticManager : nullptr);
  };
  // One team gets the haptics, or simultaneous steps would be felt twice. Here the signed scores
  // decide: with 40 and -60 it is us, although their count ends later.
  sequence->Append(countOf(us, usScore, usTotalScoreValue_, usScore >= themScore));
  sequence->Join(countOf(them, themScore, themTotalScoreValue_, usScore < themScore));
  return sequence;
}

engine::TimelinePtr RoundResultsEntry::ScoreSequence(const RoundResultsTeam& team, const ScoreAnimationParams& params,
                                                     bool endsLast, device::ISoundManager& soundManager,
                                                     device::IHapticFeedbackManager* hapticManager) {
  const float delta = params.scaleIncreaseDelta;
  auto sequence = engine::MakeSequence();
  sequence->Append(IfAlive(*this, [&team] {
    team.totalScoreHighlight->alpha = 0;
    team.addedTotalScore->Object().SetActive(false);
  }));
  auto total = params.currentTotalScore;
  int steps = 0;
  // The last step takes what is left: -25 from 100 goes by -10, -10 and -5, over 90 and 80 to 75.
  // A score of zero skips the loop, and with it the final sound, but the highlight still pulses.
  for (auto left = params.absRoundScore; left > 0; left -= params.maxAddedTotalScore) {
    const auto added = params.scoreSign * std::min(left, params.maxAddedTotalScore);
    AppendStep(*sequence, team, total, added, 1 + float(++steps) * delta, delta, soundManager, hapticManager);
    total += added;
  }

  auto& number = team.totalScore->Object();
  auto& light = team.totalScoreHighlight->Object();
  // Two deltas above the last step's peak, so the finish stands out: 3 steps of 0.067 peak at 1.2,
  // and this reaches about 1.33.
  const float largest = 1 + float(steps + 2) * delta;
  // Once for both teams, when nothing counts any more.
  if (endsLast && steps > 0)
    sequence->Append(IfAlive(*this, [this, &soundManager] { soundManager.PlaySoundEffect(totalScoreSound); }));
  sequence->Append(FadeTo(*team.totalScoreHighlight, 1, elementFadeInDuration));
  sequence->Join(ScaleTo(number, largest, elementFadeInDuration));
  sequence->Join(ScaleTo(light, largest, elementFadeInDuration));
  sequence->Append(FadeTo(*team.totalScoreHighlight, 0, elementFadeInDuration));
  sequence->Join(ScaleTo(number, 1, elementFadeInDuration));
  sequence->Join(ScaleTo(light, 1, elementFadeInDuration));
  sequence->SetEasing(addedScoreSequenceEasing);
  return sequence;
}

// The points appear over the total and fall into it.
void RoundResultsEntry::AppendStep(engine::Timeline& sequence, const RoundResultsTeam& team, std::int32_t total,
                                   std::int32_t added, float scale, float scaleDelta,
                                   device::ISoundManager& soundManager, device::IHapticFeedbackManager* hapticManager) {
  auto& text = *team.addedTotalScore;
  auto& number = team.totalScore->Object();
  const float seconds = addedScoreFadeInDuration;
  // Both numbers are captured by value, since the loop that builds the steps has moved on by the
  // time this runs.
  sequence.Append(IfAlive(*this, [this, &team, total, added, &soundManager] {
    // The sections are for positive, negative and zero: 10 gives "+10" and -5 gives "−5".
    team.addedTotalScore->SetText(base::FormatNumber(added, "+#;−#;+0"));
    team.addedTotalScore->Object().SetActive(true);
    team.totalScore->SetText(CountingText(total));
    soundManager.PlaySoundEffect(addedScoreSound);
  }));
  // Down to the waiting height while fading in, then to the total while fading out. At 0.12 s
  // each, a step takes 0.24 s before the easing of the whole.
  sequence.Append(MoveAnchoredTo(text.Object(), {0, addedScoreWaitYPos}, seconds).From({0, addedScoreStartYPos}));
  sequence.Join(FadeTo(text, 1, seconds).From(0));
  sequence.Join(ScaleTo(number, scale, seconds));
  sequence.Append(MoveAnchoredTo(text.Object(), {}, seconds));
  sequence.Join(FadeTo(text, 0, seconds));
  // Falls back by one delta, not to 1, so each step starts a little larger than the last one did.
  sequence.Join(ScaleTo(number, scale - scaleDelta, seconds));
  sequence.Append(IfAlive(*this, [this, &team, total, added, &soundManager, hapticManager] {
    team.totalScore->SetText(CountingText(total + added));
    soundManager.PlaySoundEffect(summedScoreSound);
    // A null manager marks the team that isn't felt. The flag is read when the step plays, so
    // DisableSounds also reaches timelines already built.
    if (hapticManager && !isSilent_) hapticManager->Trigger("end_screen_numbers_animation");
  }));
}

void RoundResultsEntry::DisableSounds() {
  // Haptics need a flag of their own, as there is no member with their name to clear.
  isSilent_ = true;
  addedScoreSound.clear();
  summedScoreSound.clear();
  totalScoreSound.clear();
}

}  // namespace table
