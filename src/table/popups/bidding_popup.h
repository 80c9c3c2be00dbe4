#pragma once
#include <vector>

#include "engine/ui/picture.h"
#include "game/flow/view_commands.h"
#include "table/popups/bidding_intents.h"
#include "ui/screens/ui_screen.h"
#include "ui/widgets/ad_button.h"
#include "ui/widgets/radio_button.h"
#include "ui/widgets/tooltip_controller.h"

namespace table {

// Where the player bids. It stays until a bid is placed, and hears the game while it is open, once it is registered
// with the game's views.
class BiddingPopup : public ui::UIScreen<BiddingPopupIntent>,
                     public game::ICommandHandler<game::BidHintCommand>,
                     public game::ICommandHandler<game::ChangeHandCommand> {
 public:
  std::vector<engine::Ref<ui::BidRadioButton>> bids;  // by their values
  engine::Ref<ui::stagework::Button> applyButton;
  engine::Ref<ui::AdButton> bidHintButton;
  engine::Ref<ui::Highlightable> applyButtonHighlightable;
  engine::Ref<ui::TooltipController> tooltipController;
  float tooltipOpenDelay = 0.5f;       // seconds
  engine::Ref<engine::Text> infoText;  // what the chosen bid is worth
  // What partner and player bid together: shown once the partner has bid.
  engine::Ref<engine::SceneObject> sum;
  engine::Ref<engine::Text> partnerBidText;
  engine::Ref<engine::Text> playerBidText;
  engine::Ref<engine::Text> teamBidText;
  engine::Ref<engine::Picture> partnerFace;
  engine::Ref<engine::Picture> playerFace;

  game::PlayerController& PlayerController() const { return *told_.playerController; }
  std::int32_t TeamBid() const { return told_.teamBid; }
  TeamBidElement& BidElement() const { return *told_.bidElement; }

  void SetBid(std::int32_t newBid);
  void OnPlayButtonPressed();
  void OnHintPressed() { Detach(RequestHint()); }
  void OnInfoButtonClick();

  void OnCommand(const game::BidHintCommand& command) override;
  void OnCommand(const game::ChangeHandCommand& command) override;
  // With new cards the same popup begins anew.
  void ChangeHandModeFinished(const BiddingPopupIntent& intent);

  void OnScreenLoading() override;
  // The game waits for a bid.
  void OnAndroidBackPressed() override {}

 private:
  void SubscribeToBids();
  void SetUp();
  void SetUpTutorial();
  void SetUpHint();
  void ShowSum();
  void StopHighlights();
  base::Task<> RequestHint();
  base::Task<> OpenTutorialTooltip();
  bool IsBid(std::int32_t bid) const { return bid >= 0 && bid < std::int32_t(bids.size()); }

  BiddingPopupIntent told_;
  std::int32_t chosenBid_ = -1;
  std::vector<base::Subscription> checked_;
};
BOOST_DESCRIBE_STRUCT(BiddingPopup, (ui::UIScreen<BiddingPopupIntent>),
                      (bids, applyButton, bidHintButton, applyButtonHighlightable, tooltipController, tooltipOpenDelay,
                       infoText, sum, partnerBidText, playerBidText, teamBidText, partnerFace, playerFace))

// Offers a bid of zero before the player has seen the cards. The result is true for who dares.
class BlindNilPopup : public ui::UIScreen<BlindNilPopupIntent> {
 public:
  engine::Ref<engine::Text> bonusText;
  engine::Ref<engine::Text> penaltyText;

  void OnSeeCardsPressed();
  void OnBlindNilPressed();
  void OnDisableBlindNilPressed();

  void OnScreenLoading() override;

 private:
  // False once there is an answer.
  bool Choose(const char* interaction);
};
BOOST_DESCRIBE_STRUCT(BlindNilPopup, (ui::UIScreen<BlindNilPopupIntent>), (bonusText, penaltyText))

}  // namespace table
