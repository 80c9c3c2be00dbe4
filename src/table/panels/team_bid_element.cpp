/*
 * Holds a team's numbers for one round and redraws the whole panel from them in Refresh after each
 * change. While bidScore_ is 0 the panel shows tricks against the target; any other value switches
 * it to the score less the penalties. Show and Bounce only animate and leave the numbers alone.
 */
#include "table/panels/team_bid_element.h"

#include "table/panels/signed_text.h"
#include "ui/widgets/labels.h"

namespace table {

void TeamBidElement::SetTargetBid(std::int32_t value) {
  targetBid_ = value;
  // The new target is taken to include the announced bid, which would otherwise be counted twice
  // in onlyTargetBidText.
  announcedBid_ = 0;
  Refresh();
}

void TeamBidElement::AnnounceBid(std::int32_t value) {
  // Replaces an earlier announcement and leaves targetBid_ alone: with 3 set, announcing 4 shows 7
  // in onlyTargetBidText, while defaultBidText still reads 0/3.
  announcedBid_ = value;
  Refresh();
}

void TeamBidElement::AddCurrentBid(std::int32_t value) {
  currentBid_ += value;
  Refresh();
}

void TeamBidElement::SetBidScore(std::int32_t score) {
  bidScore_ = score;
  Refresh();
}

void TeamBidElement::AddPenalty(std::int32_t penalty) {
  penalty_ += penalty;
  Refresh();
}

void TeamBidElement::Reset() {
  currentBid_ = targetBid_ = announcedBid_ = penalty_ = bidScore_ = 0;
  Refresh();
}

void TeamBidElement::Refresh() {
  const auto score = bidScore_ - penalty_;
  const bool isDecided = bidScore_ != 0;
  defaultBidText->SetText(base::FormatText("{0}/{1}", {currentBid_, targetBid_}));
  onlyTargetBidText->SetText(std::to_string(targetBid_ + announcedBid_));
  bidsTextContainer->SetActive(!isDecided);
  bidScoreTextContainer->SetActive(isDecided);
  if (isDecided) bidScoreText->SetText(SignedText(score));
  // A bid score of 100 with 100 in penalties gives 0, which is neither gain nor loss and keeps the
  // colour it had.
  if (isDecided && score != 0) bidScoreText->color = ScoreColor(score > 0);

  // A penalty takes the header before any result, even when the score stays positive: 140 less 100
  // shows +40 under the penalty.
  if (penalty_ > 0) {
    ui::SetLabel(*headerText, penaltyString);
    ui::SetLabelParameter(*headerText, "PENALTY", std::to_string(penalty_));
  } else {
    ui::SetLabel(*headerText, !isDecided || score == 0 ? defaultHeaderString
                              : score > 0              ? bidsMetString
                                                       : bidsFailedString);
  }
}

void TeamBidElement::EnableOnlyTargetBid() {
  defaultBidText->Object().SetActive(false);
  onlyTargetBidText->Object().SetActive(true);
  // Stands until the next Refresh, which any change of the numbers brings.
  onlyTargetBidText->SetText("...");
}

void TeamBidElement::DisableOnlyTargetBid() {
  defaultBidText->Object().SetActive(true);
  onlyTargetBidText->Object().SetActive(false);
}

base::Task<> TeamBidElement::Show() {
  Enable();
  auto show = std::make_shared<ui::TweenAnimation>();
  show->Sequence().Append(ScaleTo(Object(), 1, showDuration).From({}).With(engine::Ease::OutBack));
  show->Sequence().Join(FadeTo(*canvasGroup, 1, showDuration).From(0));
  animationManager_->PlayAnimation(show);
  return show->WaitForCompletion();
}

// A second one begins where the first would have ended.
void TeamBidElement::Bounce() {
  if (bounce_) bounce_->Complete();
  bounce_ = PlayTween(PunchScale(Object(), {bounceFactor, bounceFactor, bounceFactor}, bounceDuration, bounceVibrato,
                                 bounceElasticity));
}

}  // namespace table
