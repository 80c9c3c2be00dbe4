#include <gmock/gmock.h>

#include "engine/device/device.h"
#include "engine/testing/engine_test.h"
#include "engine/texts/texts.h"
#include "table/testing/popup_scene.h"

namespace table {
namespace {

using engine::Ref;
using game::Bid;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

class TablePopupsTest : public engine::testing::EngineTest {
 protected:
  TablePopupsTest() {
    GetContext().Set(std::make_shared<engine::Texts>("assets/texts"));
    scene_.emplace(GetEngine());
  }

  ui::ResourcesNavigationScreen& Navigation() { return *scene_->navigation; }
  // With a screen below, which must stay whatever the popup does.
  template <class TPopup>
  Ref<TPopup> Open(typename TPopup::IntentType intent) {
    // Each call adds a screen of its own below the popup: the stack holds two entries after the
    // first Open and one when that popup has closed.
    Navigation().Push<RoundDetailsPopup>(scene_->Details());
    auto popup = Navigation().Push<TPopup>(std::move(intent));
    // Lets the opening finish, so that taps find their targets.
    StepFor(0.5);
    return popup;
  }
  void TapOnChild(const ui::UIScreenWithoutIntent& popup, std::string_view path) {
    TapOn(*popup.Object().FindChild(path));
  }

  std::optional<testing::PopupScene> scene_;
};

TEST_F(TablePopupsTest, EachOpensAndClosesAlone) {
  for (const auto& [name, open] : testing::PopupScene::Popups()) {
    open(*scene_);
    StepFor(1);
    Navigation().PopEverything();
    StepFor(1);
    EXPECT_THAT(Navigation().Stack(), IsEmpty()) << name;
    // A popup that blocks input during its animations has to release it even when it is popped
    // from outside.
    EXPECT_TRUE(Navigation().InputEnabled()) << name;
  }
}

// ---- Bidding

struct Ads : meta::IRewardedAdItemProvider {
  bool hasVideo = false;
  // Must be set before an item is requested, as calling an empty std::function throws. Tests use
  // it to hand over the item that the ad pays for.
  std::function<void()> watched;
  bool HasCachedRewardedVideo() const override { return hasVideo; }
  base::Task<ads::AdShowResult> RequestRewardedItem() override {
    watched();
    co_return ads::AdShowResult{true};
  }
};

TEST_F(TablePopupsTest, ABidIsChosenSeenAndPlaced) {
  auto popup = Open<BiddingPopup>(scene_->Bidding());
  EXPECT_EQ(scene_->teamBid->TargetBid(), 7) << "the partner's four and the three that were chosen before";
  TapOnChild(*popup, "Panel/Bid5");
  // The second tap on the chosen bid must neither undo the choice nor send it again: only 3, from
  // the opening, and 5 are sent.
  TapOnChild(*popup, "Panel/Bid5");
  StepFor(0.1);
  EXPECT_THAT(scene_->selectedBids->sent, ElementsAre(3, 5));
  // The new choice replaces the old one in the team's sum: 4 + 5 = 9, not 4 + 3 + 5.
  EXPECT_EQ(scene_->teamBid->TargetBid(), 9);
  EXPECT_FALSE(popup->bids[3]->IsOn());

  PressKey(engine::Key::Escape);
  StepFor(0.5);
  EXPECT_EQ(Navigation().Top(), popup.Get()) << "the game waits for a bid";

  TapOnChild(*popup, "Panel/Apply");
  StepFor(0.5);
  EXPECT_THAT(scene_->bids->sent, ElementsAre(Bid(5)));
  // The popup's share is taken out again when it closes, which leaves the partner's 4.
  EXPECT_EQ(scene_->teamBid->TargetBid(), 4);
  EXPECT_EQ(Navigation().Stack().size(), 1u);
}

TEST_F(TablePopupsTest, TheInfoTellsWhatTheChosenBidIsWorth) {
  auto popup = Open<BiddingPopup>(scene_->Bidding());
  TapOnChild(*popup, "Panel/Heading/Place/Info");
  StepFor(0.5);
  EXPECT_THAT(popup->infoText->text, HasSubstr("Each counts 10 points"));
  // Choosing another bid does not swap the text at once, or it would change before the player's
  // eyes while it fades out. The next opening of the info brings the text for zero.
  TapOnChild(*popup, "Panel/Bid0");
  EXPECT_THAT(popup->infoText->text, HasSubstr("Each counts 10 points")) << "it still fades";
  StepFor(0.5);
  TapOnChild(*popup, "Panel/Heading/Place/Info");
  EXPECT_EQ(popup->infoText->text, "No trick: +50,\nany trick: −50");
}

TEST_F(TablePopupsTest, NothingIsBidBeforeAChoice) {
  auto intent = scene_->Bidding();
  // A bid of -1 stands for no choice yet.
  intent.selectedBid = Bid(-1);
  auto popup = Open<BiddingPopup>(intent);
  popup->OnPlayButtonPressed();
  EXPECT_THAT(scene_->bids->sent, IsEmpty());
}

TEST_F(TablePopupsTest, NewCardsBeginTheBiddingAnew) {
  auto popup = Open<BiddingPopup>(scene_->Bidding());
  popup->OnCommand(game::BidHintCommand{{0, Bid(6)}});
  EXPECT_TRUE(popup->bids[6]->Hint());
  // From here until ChangeHandModeFinished the popup has no bid to place: the sum is hidden, and
  // Apply sends nothing.
  popup->OnCommand(game::ChangeHandCommand{});
  StepFor(0.2);
  EXPECT_FALSE(popup->sum->IsActive());
  TapOnChild(*popup, "Panel/Apply");
  EXPECT_THAT(scene_->bids->sent, IsEmpty());
  auto intent = scene_->Bidding();
  intent.selectedBid = Bid(1);
  popup->ChangeHandModeFinished(intent);
  EXPECT_TRUE(popup->sum->IsActive());
  EXPECT_FALSE(popup->bids[6]->Hint());
  // Leaves only what the coming tap sends.
  scene_->selectedBids->sent.clear();
  int told = 0;
  const auto checked = popup->bids[2]->checked.Subscribe([&](auto&, bool) { ++told; });
  TapOnChild(*popup, "Panel/Bid2");
  StepFor(0.1);
  EXPECT_THAT(scene_->selectedBids->sent, ElementsAre(2));
  // The bidding has begun twice in this popup. One event and one sent bid show that nothing was
  // wired up a second time.
  EXPECT_EQ(told, 1);
}

TEST_F(TablePopupsTest, AHintCostsAnItemOrAnAd) {
  Ads ads;
  // The player holds no hint, so the tap leads to the ad, which puts one in the inventory. The
  // hint is then used without another tap.
  ads.watched = [&] { scene_->heldHints->items = 1; };
  auto intent = scene_->Bidding();
  intent.rewardedBidHintProvider = &ads;
  scene_->heldHints->items = 0;
  auto popup = Open<BiddingPopup>(intent);
  TapOnChild(*popup, "Panel/Hint");
  EXPECT_EQ(scene_->bidHints->sent, 1);
  // The sounds are exchanged while the popup is open, so they are heard only if it fetches the
  // manager from the context when it plays one.
  const auto sounds = std::make_shared<device::testing::SilentSounds>();
  GetContext().Set(std::shared_ptr<device::ISoundManager>(sounds));
  popup->OnCommand(game::BidHintCommand{{0, Bid(4)}});
  EXPECT_THAT(sounds->played, ElementsAre("card_hint"));
  StepFor(0.2);
  // The hint also selects its bid: 3 was sent at the opening, 4 by the hint.
  EXPECT_THAT(scene_->selectedBids->sent, ElementsAre(3, 4));
  TapOnChild(*popup, "Panel/Hint");
  EXPECT_EQ(scene_->bidHints->sent, 1) << "one in each turn";
  EXPECT_THAT(scene_->haptics.felt, ElementsAre("hint_animation"));
}

TEST_F(TablePopupsTest, ABlindNilIsDaredDeclinedOrSwitchedOff) {
  // Opens a fresh popup, presses the given button and returns what the popup closed with: true for
  // a dared blind nil, false otherwise.
  const auto answerOf = [&](const char* button) {
    auto popup = Open<BlindNilPopup>(scene_->BlindNil());
    EXPECT_EQ(popup->bonusText->text, "+200");
    EXPECT_EQ(popup->penaltyText->text, "−200");
    // Taken before the tap, because the popup may be gone afterwards.
    const auto answer = popup->CloseTask();
    TapOnChild(*popup, button);
    return StepUntil(answer);
  };
  scene_->settings.SetBlindNilEnabled(true);
  scene_->game->config->Set(game::GameConfig::ScoreKey, game::ScoreTarget::Target500);
  EXPECT_TRUE(answerOf("Panel/BlindNil"));
  // Declining affects this round only and leaves the setting on; the third button gives the same
  // answer but also switches it off.
  EXPECT_FALSE(answerOf("Panel/SeeCards"));
  EXPECT_TRUE(scene_->settings.BlindNilEnabled());
  EXPECT_FALSE(answerOf("Panel/TurnOff"));
  EXPECT_FALSE(scene_->settings.BlindNilEnabled());
  // Of the three answers only the dared one placed a bid.
  EXPECT_THAT(scene_->bids->sent, ElementsAre(Bid(0, true)));
}

// ---- The end of a round

TEST_F(TablePopupsTest, TheBannerTakesNobodyWithIt) {
  auto banner = Open<RoundCompletePopup>({});
  // Escape and the banner's own end may both ask for a close. Together they must remove the banner
  // alone and leave the screen below.
  PressKey(engine::Key::Escape);
  StepFor(4);
  EXPECT_FALSE(banner);
  EXPECT_EQ(Navigation().Stack().size(), 1u);

  base::CancellationSource skipped;
  banner = Open<RoundCompletePopup>({skipped});
  banner->OnSkipPressed();
  StepFor(0.1);
  EXPECT_FALSE(banner);
  EXPECT_TRUE(skipped.IsCancelled());
  // The source is already cancelled, so this banner goes away without a tap. Three calls of Open
  // have left three screens below.
  Open<RoundCompletePopup>({skipped});
  EXPECT_EQ(Navigation().Stack().size(), 3u) << "one closed at once, and two below";
}

// The count starts from the total before the round, 63 + 37 = 100, and goes down in tens: 90, 80,
// 70, then a shorter last step to 63. The other side gained nothing and stands at 20 throughout.
TEST_F(TablePopupsTest, TotalsGrowStepByStep) {
  auto intent = scene_->Round();
  intent.roundScore = {-37, 0};
  intent.totalScore = {63, 20};
  auto popup = Open<RoundResultPopup>(intent);
  std::vector<std::string> totals;
  for (int frame = 0; frame < 400; ++frame) {
    const auto& text = popup->totalEntry->us.totalScore->text;
    // Notes a text only when it differs from the last one, so each total appears once however many
    // frames it stays.
    if (totals.empty() || totals.back() != text) totals.push_back(text);
    Step();
  }
  EXPECT_THAT(totals, ElementsAre(HasSubstr(">100<"), HasSubstr(">90<"), HasSubstr(">80<"), HasSubstr(">70<"),
                                  HasSubstr(">63<")));
  EXPECT_THAT(popup->totalEntry->them.totalScore->text, HasSubstr(">20<"));
  EXPECT_FLOAT_EQ(popup->totalEntry->us.totalScore->Object().Scale().x, 1);
  auto& heard = scene_->sounds.played;
  // Keeps the counting sounds, to see that the closing one comes last.
  std::erase_if(heard, [](const auto& sound) { return !sound.starts_with("score_"); });
  EXPECT_EQ(heard.back(), "score_total") << "when nothing counts any more";

  // A largest step of zero would leave the count without progress. The sequence has to stay short
  // even then.
  popup->totalEntry->maxAddedTotalScore = 0;
  EXPECT_LT(popup->totalEntry->TotalScoreSequence(false, -3, 2, scene_->sounds, scene_->haptics)->Length(), 10)
      << "at least one point at a time";
}

TEST_F(TablePopupsTest, AResultsButtonsAnswerAsSoonAsTheyAreThere) {
  // The two layouts, with and without avatars, show their buttons on separate paths, so both are
  // tried.
  for (const bool hasMedal : {true, false}) {
    auto intent = scene_->Round();
    intent.avatarsEnabled = hasMedal;
    auto popup = Open<RoundResultPopup>(intent);
    StepUntil([&] { return popup->footerButtonContainer->alpha == 1; });
    TapOnChild(*popup, "Panel/Footer/Continue");
    // The reference is tested first: the popup may already be destroyed, or still be fading out.
    EXPECT_TRUE(!popup || popup->IsClosing()) << hasMedal;
    StepFor(1);
  }
}

TEST_F(TablePopupsTest, ATapOnButtonsThatStillComeCostsNoTime) {
  auto popup = Open<RoundResultPopup>(scene_->Round());
  // The buttons are more than half visible but not complete. A tap now must not set them back, and
  // a second one 0.3 seconds later already has to count.
  StepUntil([&] { return popup->footerButtonContainer->alpha > 0.5f; });
  TapOnChild(*popup, "Panel/Footer/Continue");
  EXPECT_GT(popup->footerButtonContainer->alpha, 0.5f);
  StepFor(0.3);
  TapOnChild(*popup, "Panel/Footer/Continue");
  EXPECT_TRUE(!popup || popup->IsClosing());
}

TEST_F(TablePopupsTest, ASkippedResultIsFinalAndSilent) {
  auto popup = Open<RoundResultPopup>(scene_->Round());
  // Pressed before the results are there, Continue must not close the popup.
  popup->OnContinuePressed();
  StepFor(0.1);
  EXPECT_TRUE(popup && !popup->IsClosing()) << "first the results";
  scene_->sounds.played.clear();
  scene_->haptics.felt.clear();
  // Skipping writes the final total within the same call, so 148 is there without a step. None of
  // the ticks and haptics left out may follow in a burst.
  TapOnChild(*popup, "Skip");
  EXPECT_THAT(popup->totalEntry->them.totalScore->text, HasSubstr(">148<"));
  EXPECT_EQ(std::ranges::count(scene_->sounds.played, "score_tick"), 0);
  EXPECT_THAT(scene_->haptics.felt, IsEmpty());

  // The buttons hold back for a while after a skip. A second hasty tap then falls on buttons that
  // are barely visible and is ignored.
  StepFor(0.6);
  EXPECT_LT(popup->footerButtonContainer->alpha, 0.5f);
  TapOnChild(*popup, "Panel/Footer/Continue");
  StepFor(0.5);
  ASSERT_TRUE(popup) << "that tap was still meant for skipping";
  EXPECT_EQ(popup->footerButtonContainer->alpha, 1);
  TapOnChild(*popup, "Panel/Choices/Details");
  StepFor(1);
  EXPECT_EQ(popup->mainContainer->alpha, 0) << "it would look out from behind the details";
  PressKey(engine::Key::Escape);
  StepFor(1);
  // Coming back from the details restores what was hidden for them.
  EXPECT_EQ(popup->mainContainer->alpha, 1);

  const auto closed = popup->CloseTask();
  TapOnChild(*popup, "Panel/Footer/Continue");
  // Holds the popup beyond its closing, so that its result can still be read.
  const auto kept = popup.Keep();
  StepUntil(closed);
  EXPECT_EQ(kept->CloseResult(), RoundResultPopup::Result::NewRound);
}
TEST_F(TablePopupsTest, ALostRoundIsPlayedAgainForAnAd) {
  Ads ads;
  ads.watched = [&] { scene_->replayRounds->items = 1; };
  auto intent = scene_->Round();
  // A source that is cancelled beforehand opens the popup with its results already complete.
  intent.tokenSource.Cancel();
  intent.rewardedReplayRoundPowerUpProvider = &ads;
  auto popup = Open<RoundResultPopup>(intent);
  StepFor(1);
  // Presses Replay and returns the tooltip's text, or an empty one if the popup has closed. The
  // four seconds afterwards let the tooltip go, so the next press starts afresh.
  const auto press = [&] {
    TapOnChild(*popup, "Panel/Choices/Replay");
    StepFor(0.4);
    const auto text = popup ? popup->replay->replayRoundTooltip->tooltipText->text : "";
    StepFor(4);
    return text;
  };
  auto& facts = GetContext().Get<engine::Device>().Facts();
  // The obstacles are removed one by one: first there is no network, then a network but no video,
  // and at last both. Only then does the ad pay the item that replays the round.
  facts.reachability = engine::Reachability::None;
  EXPECT_THAT(press(), HasSubstr("offline"));
  facts.reachability = engine::Reachability::LocalNetwork;
  EXPECT_THAT(press(), HasSubstr("No video"));
  ads.hasVideo = true;
  const auto kept = popup.Keep();
  press();
  EXPECT_FALSE(popup);
  EXPECT_EQ(kept->CloseResult(), RoundResultPopup::Result::ReplayRound);

  // In a tie the result type is still Lose, so the button cannot be decided by that type alone.
  intent.roundScore = {20, 20};
  popup = Open<RoundResultPopup>(intent);
  EXPECT_FALSE(popup->replay->replayRoundButton->Object().IsActiveSelf()) << "nobody lost";
  EXPECT_STREQ(popup->ResultType(), "Lose");
}

TEST_F(TablePopupsTest, TheFirstLostRoundExplainsItsReplay) {
  for (const bool isSkipped : {false, true}) {
    auto intent = scene_->Round();
    scene_->replayRounds->ftueShown = false;
    if (isSkipped) intent.tokenSource.Cancel();
    auto popup = Open<RoundResultPopup>(intent);
    // In the unskipped round the explanation comes only after the results have been counted, so
    // the test waits for its flag. In a skipped one it has to be there within the second that
    // follows.
    if (!isSkipped) StepUntil([&] { return scene_->replayRounds->ftueShown; });
    StepFor(1);
    EXPECT_TRUE(popup->replay->replayRoundTooltip->controller->IsTooltipOpen()) << isSkipped;
    EXPECT_EQ(popup->replay->replayRoundTooltip->controller->tooltipCanvasGroup->alpha, 1);
    popup->CloseScreen(RoundResultPopup::Result::NewRound);
    StepFor(1);
  }
}

TEST_F(TablePopupsTest, StripesAlternateOverTheRowsThatAreThere) {
  auto intent = scene_->Details();
  // Draws the visible rows as text, # for a striped one and . for a plain one. Hidden rows are
  // left out, since stripes counted over them would put two equal rows next to each other.
  const auto stripes = [&] {
    auto popup = Open<RoundDetailsPopup>(intent);
    std::string rows;
    for (const auto& stripe : popup->linerPatternEntries)
      if (stripe->Parent()->IsActiveSelf()) rows += stripe->IsActiveSelf() ? '#' : '.';
    return rows;
  };
  EXPECT_EQ(stripes(), ".#.#.#.#.#");
  // The lambda holds the intent by reference, so its next call sees this change. Three of the ten
  // rows go, and the pattern still alternates.
  intent.sandbagsEnabled = false;
  EXPECT_EQ(stripes(), ".#.#.#.");
}

// ---- The end of a game

TEST_F(TablePopupsTest, AGameEndsInJoyOrInComfort) {
  auto won = scene_->Won();
  won.endedByMercyRule = true;
  auto popup = Open<GameResultPopup>(won);
  EXPECT_EQ(popup->outcomeText->text, "You Won by Mercy Rule!");
  // A skip must not cut the celebration short: the crown and the particles still arrive.
  TapOnChild(*popup, "Skip");
  StepFor(1);
  EXPECT_EQ(popup->crowns[0]->alpha, 1) << "the celebration goes on by itself";
  EXPECT_TRUE(popup->tomatoParticles->IsActive());
  EXPECT_THAT(scene_->sounds.played, ::testing::IsSupersetOf({"crown", "trumpets", "tomato"}));
  const auto kept = popup.Keep();
  TapOnChild(*popup, "Area/Buttons/Footer/NewGame");
  StepFor(0.1);
  EXPECT_LT(popup->Object().Get<engine::CanvasGroup>().alpha, 1) << "it fades";
  // Only the crown and the trumpets are stopped on leaving, although the tomato was played too.
  EXPECT_THAT(scene_->sounds.stopped, ElementsAre("crown", "trumpets"));
  StepFor(0.3);
  EXPECT_FALSE(popup);
  EXPECT_EQ(kept->CloseResult(), GameResultPopup::Result::NewGame);

  popup = Open<GameResultPopup>(scene_->Lost());
  EXPECT_EQ(popup->outcomeText->text, "They won this one");
  EXPECT_TRUE(popup->replay->replayRoundButton->Object().IsActiveSelf());
  StepFor(6);
  EXPECT_THAT(scene_->sounds.played, ::testing::Contains("game_lost"));
}

// ---- Avatars

TEST_F(TablePopupsTest, AFaceIsTriedOnAndSaved) {
  // Reads the face at the table and not the one in the popup, because choosing a picture previews
  // it there before it is saved.
  const auto shown = [&] {
    return scene_->hud->FindChild("Area/South")->Get<PlayerIconElement>().staticAvatar->sprite;
  };
  const auto pictureOf = [&](const char* id) {
    return GetEngine().Graphics().Art().Get(scene_->avatars.GetAvatarIcon(id));
  };
  const auto choose = [&](const char* button) {
    auto popup = Open<meta::AvatarSelectionPopup>({&scene_->avatars, scene_->playerIcon, &scene_->analytics});
    TapOn(*popup->itemParent->Children()[3]);
    StepFor(0.2);
    EXPECT_EQ(shown(), pictureOf("iris"));
    // Drops the events of opening and choosing, so that only those of the button remain.
    scene_->analytics.events.clear();
    TapOnChild(*popup, button);
    StepFor(0.5);
  };
  // Closing without saving takes the preview back.
  choose("Panel/Close");
  EXPECT_EQ(shown(), pictureOf("default"));
  choose("Panel/Save");
  EXPECT_EQ(shown(), pictureOf("iris"));
  EXPECT_EQ(scene_->avatars.GetPlayerAvatarId(), "iris");
  EXPECT_THAT(scene_->analytics.Texts(), ElementsAre(HasSubstr("apply"), HasSubstr("avatar_player")));
  // Iris is already the saved face, so saving it again changes nothing and is reported as a
  // cancel.
  choose("Panel/Save");
  EXPECT_THAT(scene_->analytics.Texts(), ElementsAre(HasSubstr("cancel")));
}

}  // namespace
}  // namespace table
