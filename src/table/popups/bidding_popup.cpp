/*
 * Runs the two popups in which the player bids. In the bidding popup, button presses, hints and
 * SetUp all choose a bid through SetBid, which previews it on the team's panel and tells the game;
 * OnPlayButtonPressed then sends the final bid and closes. A change of hand locks the controls
 * until ChangeHandModeFinished brings a new intent and runs SetUp again. The blind nil popup takes
 * one of three answers, each let through by Choose.
 */
#include "table/popups/bidding_popup.h"

#include "analytics/i_event_names.h"
#include "base/waits.h"
#include "engine/engine.h"
#include "game/app/game_config.h"
#include "game/flow/game_actions.h"
#include "game/vocabulary.h"
#include "meta/power_ups/earn_power_up.h"
#include "table/panels/signed_text.h"
#include "ui/animation.h"
#include "ui/sounds.h"
#include "ui/widgets/labels.h"

namespace table {

namespace Screens = analytics::VelmorScreenNames;

void BiddingPopup::OnScreenLoading() {
  // A copy, since ChangeHandModeFinished replaces it while the popup stays open.
  told_ = Intent();
  told_.analytics->SendVelmorScreenShownEvent(Screens::Bidding);
  SubscribeToBids();
  SetUp();
}

// The index of a button is its bid, so bids[0] is the nil. This runs once on loading and not in
// SetUp, which comes again after a change of hand and would subscribe twice.
void BiddingPopup::SubscribeToBids() {
  for (std::int32_t bid = 0; bid < std::int32_t(bids.size()); ++bid)
    checked_.push_back(bids[std::size_t(bid)]->checked.Subscribe([this, bid](ui::ICheckable&, bool isOn) {
      // Unchecking is ignored, because SetBid itself unchecks the button chosen before.
      if (isOn) SetBid(bid);
    }));
}

void BiddingPopup::SetUp() {
  // SetBid skips a bid that is already chosen, so the old choice has to go before the same number
  // can be set for new cards.
  chosenBid_ = -1;
  ShowSum();
  told_.showTutorial ? SetUpTutorial() : SetUpHint();
  if (!told_.showTutorial) SetBid(told_.selectedBid.Value());
}

void BiddingPopup::SetUpTutorial() {
  const auto recommended = told_.selectedBid.Value();
  if (IsBid(recommended)) bids[std::size_t(recommended)]->SetHint(true, true);
  SetBid(recommended);
  for (const auto& light : {told_.teamBidHighlight, applyButtonHighlightable})
    if (light) light->Pulse()->Play();
  bidHintButton->SetAdEnabled(false, true);
  bidHintButton->SetInteractive(false, true);
  Detach(OpenTutorialTooltip());
}

base::Task<> BiddingPopup::OpenTutorialTooltip() {
  co_await base::Delay(tooltipOpenDelay);
  if (IsAlive() && !IsClosing()) tooltipController->ToggleTooltip(true);
}

void BiddingPopup::SetUpHint() {
  const auto* hints = told_.bidHintAddOn.get();
  bidHintButton->SetInteractive(hints != nullptr);
  bidHintButton->SetAdEnabled(hints && hints->AdEnabled(), true);
  bidHintButton->SetCounter(hints ? int(hints->ItemsCount()) : 0, true);
}

// ---- The bid

void BiddingPopup::SetBid(std::int32_t newBid) {
  if (!IsBid(newBid) || newBid == chosenBid_) return;
  if (IsBid(chosenBid_)) bids[std::size_t(chosenBid_)]->SetChecked(false, false, true, false);
  BidElement().SetTargetBid(newBid + TeamBid());
  auto& button = *bids[std::size_t(newBid)];
  button.SetChecked(true, false, true, false);
  PlayerController().Send<game::SelectBidAction>(game::SelectBidInput{newBid});
  chosenBid_ = newBid;
  ShowSum();
  if (!told_.showTutorial) return;
  applyButton->SetInteractive(true);
  if (newBid == told_.selectedBid.Value()) button.StopPulseHightlight();
}

void BiddingPopup::ShowSum() {
  // A sum needs two parts, so it is hidden while the partner adds nothing or no bid is chosen.
  sum->SetActive(TeamBid() > 0 && IsBid(chosenBid_));
  partnerBidText->SetText(std::to_string(TeamBid()));
  playerBidText->SetText(std::to_string(chosenBid_));
  teamBidText->SetText(std::to_string(TeamBid() + chosenBid_));
  const bool hasFaces = told_.avatars && told_.avatars->Enabled();
  auto& art = engine::Engine::Current().Graphics().Art();
  for (const auto& [face, seat] : {std::pair(playerFace, 0), std::pair(partnerFace, 2)}) {
    face->Object().Parent()->SetActive(hasFaces);
    if (hasFaces) face->sprite = art.Get(told_.avatars->GetAvatarIcon(seat));
  }
}

void BiddingPopup::OnPlayButtonPressed() {
  // Once closing, another press must not send a second bid.
  if (!IsBid(chosenBid_) || IsClosing()) return;
  told_.analytics->SendScreenInteractionWithBidEvent("apply", Screens::Bidding, std::to_string(chosenBid_));
  // Takes the preview back before the real bid goes out: with a TeamBid() of 3 and 4 chosen the
  // panel showed 7 and returns to 3.
  BidElement().SetTargetBid(TeamBid());
  if (told_.showTutorial) StopHighlights();
  PlayerController().Send<game::BidAction>(game::BidInput{game::Bid(chosenBid_)});
  Close();
}

void BiddingPopup::StopHighlights() {
  for (const auto& light : {told_.teamBidHighlight, applyButtonHighlightable})
    if (light) light->FadeOut()->Play();
}

// No trick counts where none may be taken. The bubble is told only now: it still fades when another bid is chosen.
void BiddingPopup::OnInfoButtonClick() {
  ui::SetLabel(*infoText, chosenBid_ == 0 ? "nil.tooltip" : "bid.info");
  ui::SetLabelParameter(*infoText, "POINTS", std::to_string(told_.nilPoints));
  told_.analytics->SendVelmorScreenInteractionEvent("info", Screens::Bidding);
}

// ---- The hint

// The ad may outlive the popup. A hint that was earned is asked for all the same.
base::Task<> BiddingPopup::RequestHint() {
  // Copied into the coroutine, so that nothing after the co_await reads a member of the popup.
  const auto hints = told_.bidHintAddOn;
  const auto player = told_.playerController;
  if (!hints) co_return;
  told_.analytics->SendHintClickEvent("hint_bid");
  if (co_await EarnPowerUp(hints, *told_.rewardedBidHintProvider))
    player->Send<game::BidHintAction>(game::BidHintInput{});
}

void BiddingPopup::OnCommand(const game::BidHintCommand& command) {
  const auto bid = command.hint.bid.Value();
  // SetBid checks the range itself; the index needs its own check.
  if (IsBid(bid)) bids[std::size_t(bid)]->SetHint(true);
  SetBid(bid);
  bidHintButton->SetCounter(told_.bidHintAddOn ? int(told_.bidHintAddOn->ItemsCount()) : 0);
  bidHintButton->SetInteractive(false);
  ui::PlaySound("card_hint");
  told_.hapticManager->Trigger("hint_animation");
}

// ---- Other cards

void BiddingPopup::OnCommand(const game::ChangeHandCommand&) {
  bidHintButton->SetInteractive(false);
  applyButton->SetInteractive(false);
  for (const auto& bid : bids) {
    bid->SetInteractive(false);
    bid->SetChecked(false);
    bid->SetHint(false);
  }
  // Until a new choice OnPlayButtonPressed sends nothing, and the sum is hidden.
  chosenBid_ = -1;
  ShowSum();
  if (told_.showTutorial) StopHighlights();
}

void BiddingPopup::ChangeHandModeFinished(const BiddingPopupIntent& intent) {
  for (const auto& bid : bids) bid->SetInteractive(true);
  applyButton->SetInteractive(true);
  // Has to come before SetUp, which reads the selected bid and the tutorial flag from it.
  told_ = intent;
  SetUp();
}

// ---- Blind nil

void BlindNilPopup::OnScreenLoading() {
  Intent().analytics.SendVelmorScreenShownEvent(Screens::BlindNil);
  const auto target = game::GameConfig(Intent().config).ScoreTarget();
  bonusText->SetText(SignedText(game::ScoreDefaults::BlindNilBonus(target)));
  penaltyText->SetText(SignedText(game::ScoreDefaults::BlindNilPenalty(target)));
}

void BlindNilPopup::OnSeeCardsPressed() {
  if (Choose("see_cards")) Close();
}

void BlindNilPopup::OnBlindNilPressed() {
  if (!Choose("blind_nil")) return;
  Intent().playerController->Send<game::BidAction>(game::BidInput{game::Bid(0, true)});
  // Of the three answers only this one sets the result, and does so before closing.
  closeTaskResult = true;
  Close();
}

void BlindNilPopup::OnDisableBlindNilPressed() {
  if (!Choose("turn_off_blind_nil")) return;
  auto& settings = Intent().settings;
  settings.SetBlindNilEnabled(false);
  // Reads the setting back, so that the config carries what the settings hold and not what was
  // asked for. The config is a copy, so the game learns of it through the action.
  Intent().config->Set(game::GameConfig::BlindNilKey, settings.BlindNilEnabled());
  Intent().actionRegistry.Execute<game::ConfigChangeAction>(game::ConfigChangeActionInput{Intent().config});
  Close();
}

bool BlindNilPopup::Choose(const char* interaction) {
  // The first answer closes the popup; a later press is neither reported nor acted on.
  if (IsClosing()) return false;
  Intent().analytics.SendVelmorScreenInteractionEvent(interaction, Screens::BlindNil);
  return true;
}

}  // namespace table
