/*
 * A panel component that keeps a round's tricks, target, announced bid, penalty and bid score, and
 * offers setters that redraw it. The bids come first, through AnnounceBid and SetTargetBid, then
 * tricks are added, and the bid score turns the panel into a result until Reset. Init must run
 * before Show, which plays through the animation manager; Bounce does without it.
 */
#pragma once
#include <cstdint>
#include <string>

#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "table/animations/animation_manager.h"

namespace table {

// What a team bid and how many tricks it has; after the round, what that was worth.
class TeamBidElement : public engine::Component {
 public:
  engine::Ref<engine::CanvasGroup> canvasGroup;
  engine::Ref<engine::Text> headerText;
  engine::Ref<engine::Text> defaultBidText;
  engine::Ref<engine::Text> onlyTargetBidText;  // while everybody bids
  engine::Ref<engine::Text> bidScoreText;
  engine::Ref<engine::SceneObject> bidsTextContainer;
  engine::Ref<engine::SceneObject> bidScoreTextContainer;
  engine::Color positiveScoreColor;
  engine::Color negativeScoreColor;
  // Terms of the player's language; {[PENALTY]} stands for the points.
  std::string defaultHeaderString;
  std::string bidsMetString = "Bids Met";
  std::string bidsFailedString = "Bids Failed";
  // Brings its own minus, so the parameter is the plain amount: 100 reads −100 Penalty.
  std::string penaltyString = "−{[PENALTY]} Penalty";
  float showDuration = 0.3f;
  float bounceFactor = 0.08f;
  float bounceDuration = 0.3f;
  int bounceVibrato = 6;
  float bounceElasticity = 0.6f;

  void Init(std::shared_ptr<AnimationManager> animationManager) { animationManager_ = std::move(animationManager); }

  std::int32_t CurrentBid() const { return currentBid_; }  // tricks taken
  std::int32_t TargetBid() const { return targetBid_; }
  std::int32_t Penalty() const { return penalty_; }
  std::int32_t BidScore() const { return bidScore_; }

  void SetTargetBid(std::int32_t value);
  // Also drops an announced bid, as SetTargetBid does: with a target of 3 and 4 announced, adding
  // 4 gives 7 and not 11.
  void AddTargetBid(std::int32_t value) { SetTargetBid(targetBid_ + value); }
  // Shown with the target already, until that is set.
  void AnnounceBid(std::int32_t value);
  void AddCurrentBid(std::int32_t value);
  // None until the contract is decided.
  void SetBidScore(std::int32_t score);
  // Takes a positive amount, which adds up until Reset and is subtracted from the bid score on
  // screen.
  void AddPenalty(std::int32_t penalty);
  // For the next round.
  void Reset();

  void EnableOnlyTargetBid();
  void DisableOnlyTargetBid();
  base::Task<> Show();
  void Bounce();
  void Enable() { Object().SetActive(true); }
  void Disable() { Object().SetActive(false); }
  // Colours only the tricks and target. Refresh leaves this colour as it is, so it outlasts Reset
  // until the next call.
  void SetTextColor(bool positive) { defaultBidText->color = ScoreColor(positive); }

 private:
  void Refresh();
  engine::Color ScoreColor(bool positive) const { return positive ? positiveScoreColor : negativeScoreColor; }

  std::int32_t currentBid_ = 0;
  std::int32_t targetBid_ = 0;
  std::int32_t announcedBid_ = 0;
  std::int32_t penalty_ = 0;
  std::int32_t bidScore_ = 0;
  std::shared_ptr<AnimationManager> animationManager_;
  // The last bounce, kept so that the next can complete it first; null before the first.
  engine::TimelinePtr bounce_;
};
BOOST_DESCRIBE_STRUCT(TeamBidElement, (engine::Component),
                      (canvasGroup, headerText, defaultBidText, onlyTargetBidText, bidScoreText, bidsTextContainer,
                       bidScoreTextContainer, positiveScoreColor, negativeScoreColor, defaultHeaderString,
                       bidsMetString, bidsFailedString, penaltyString, showDuration, bounceFactor, bounceDuration,
                       bounceVibrato, bounceElasticity))

}  // namespace table
