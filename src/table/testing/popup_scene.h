/*
 * Puts up a table without cards and offers sample intents for the popups that open over it. The
 * constructor registers the component types, gives the game actions that only record what is sent,
 * and instantiates the table and the navigation. A test takes an intent, changes what it cares
 * about and pushes the popup, or picks one by name from Popups. Then it reads what the player sent
 * from bids, selectedBids and bidHints. The intents point at members of the scene, so it has to
 * outlive the popups.
 */
#pragma once
#include <map>

#include "analytics/testing/recording_analytics.h"
#include "base/context.h"
#include "device/testing/silent_device.h"
#include "engine/engine.h"
#include "game/flow/game_actions.h"
#include "game/kernel/game.h"
#include "game/kernel/save.h"
#include "leaderboards/register_components.h"
#include "meta/avatars/avatar_selection_popup.h"
#include "meta/register_components.h"
#include "meta/testing/fixed_avatars.h"
#include "table/panels/player_icon_element.h"
#include "table/popups/bidding_popup.h"
#include "table/popups/game_result_popup.h"
#include "table/popups/round_complete_popup.h"
#include "table/popups/round_details_popup.h"
#include "table/popups/round_result_popup.h"
#include "table/register_components.h"
#include "ui/register_components.h"
#include "ui/testing/navigation.h"

namespace table::testing {

// The replay of a round as the popups see it.
struct ReplayRounds : meta::IReplayRound {
  // The fields are the answers, and a test sets them freely. They don't follow from each other: at
  // first a replay is available with no items held, and ads are on.
  bool isAvailable = true;
  bool isAdEnabled = true;
  std::int64_t items = 0;
  // Counts as shown from the start, so set it to false to test the tooltip. Marking it sets it
  // back to true.
  bool ftueShown = true;

  std::string_view ItemType() const override { return meta::ItemTypes::ReplayRound; }
  bool Enabled() const override { return true; }
  bool AdEnabled() const override { return isAdEnabled; }
  std::int64_t ItemsCount() const override { return items; }
  bool IsAvailable() const override { return isAvailable; }
  bool FtueTooltipShown() const override { return ftueShown; }
  void MarkFtueTooltipAsShown() override { ftueShown = true; }
};

// Hints that are paid for with items.
struct CountedBidHints : meta::IBidHint {
  // The methods here only read it, and a hint that is sent doesn't lower it.
  std::int64_t items = 2;

  std::string_view ItemType() const override { return meta::ItemTypes::BidHint; }
  bool Enabled() const override { return true; }
  bool AdEnabled() const override { return true; }
  std::int64_t ItemsCount() const override { return items; }
};

// Everything that pops up around the cards, over an empty table and without a game behind it.
class PopupScene {
 public:
  // What the player sends.
  struct Bids : game::BidAction {
    using BidAction::BidAction;
    // In the order of sending, repeated bids included.
    std::vector<game::Bid> sent;
    game::BidActionResult Execute(std::int32_t seat, const game::BidInput& input) override {
      sent.push_back(input.bid);
      // Echoes the bid with its seat, so the sender gets a regular result though no round is being
      // played.
      return {{seat, input.bid}};
    }
  };
  struct SelectedBids : game::SelectBidAction {
    using SelectBidAction::SelectBidAction;
    // Holds the values the player tried out, apart from the bids that were really sent.
    std::vector<std::int32_t> sent;
    game::SelectBidResult Execute(std::int32_t, const game::SelectBidInput& input) override {
      sent.push_back(input.value);
      return {input.value};
    }
  };

  struct BidHints : game::BidHintAction {
    using BidHintAction::BidHintAction;
    // Counts requests. The seat is no part of the count, but it comes back in the result.
    int sent = 0;
    game::BidHintResult Execute(std::int32_t seat, const game::BidHintInput&) override {
      ++sent;
      // The advice is a bid of 4 whatever the input, so a test knows what to expect.
      return {seat, game::Bid(4)};
    }
  };

  // The types are registered before the table is instantiated, since the drawing is made of them.
  // The members are all built by then, so the actions already belong to the game.
  explicit PopupScene(engine::Engine& engine) {
    ui::RegisterComponents(engine.Types());
    meta::RegisterComponents(engine.Types());
    leaderboards::RegisterComponents(engine.Types());
    RegisterComponents(engine.Types());
    // Registered under the base type, so whoever asks the game for a BidAction gets the one that
    // records. The same goes for the two others.
    game->Register<game::BidAction>(bids);
    game->Register<game::SelectBidAction>(selectedBids);
    game->actions.Enable<game::BidAction>();
    game->actions.Enable<game::SelectBidAction>();
    game->Register<game::BidHintAction>(bidHints);
    game->actions.Enable<game::BidHintAction>();
    auto& table = engine.Scene().Root().AddChild("Table");
    table.Add<engine::Canvas>().sorting.layer = engine::SortingLayer::BackgroundUi;
    table.Add<engine::InputReceiver>();
    hud = Instantiate("TableGallery", table);
    // The bidding intent passes this on, so it must be found and given its animations before
    // Bidding is called.
    teamBid = hud->FindChild("Area/OurBid")->Get<TeamBidElement>();
    teamBid->Init(animations);
    // Needed by the avatar selection, which is opened with an icon of the table.
    playerIcon = hud->FindChild("Area/South")->Get<PlayerIconElement>();
    navigation = ui::testing::MakeNavigation(engine.Scene().Root());
  }

  // ---- Typical intents, to be changed
  BiddingPopupIntent Bidding() {
    return {.selectedBid = game::Bid(3),
            .teamBid = 4,
            .bidElement = teamBid,
            .playerController = player,
            .bidHintAddOn = heldHints,
            .analytics = &analytics,
            .hapticManager = &haptics,
            .nilPoints = 50,
            .avatars = &avatars};
  }
  RoundDetailsPopupIntent Details() {
    // The figures add up. The first side bid 7 and took 6 tricks, which costs 70: 124 - 70 = 54.
    // The second bid 5 and took 7, which gives 50 and 2 for the bags: 96 + 52 = 148, as the nil's
    // 50 and the penalty of 50 cancel out. Change them together.
    return {.roundNumber = 3,
            .bids = {7, 5},
            .tricks = {6, 7},
            .bidScore = {-70, 52},
            .handScore = {-70, 52},
            .lastScore = {124, 96},
            .totalScore = {54, 148},
            .bags = {0, 2},
            .nilScore = {0, 50},
            .bagPenalty = {0, -50},
            .totalBags = {3, 6},
            .sandbagsEnabled = true,
            .analytics = &analytics,
            .avatarsManager = &avatars,
            .avatarsEnabled = avatars.enabled};
  }
  RoundResultPopupIntent Round() {
    // Tells of the same round as Details, so scores and flags have to match it: the second side
    // has both the nil and the penalty. Neither total reaches 250, so the game goes on.
    return {.roundNumber = 3,
            .scoreToReach = 250,
            .detailsIntent = Details(),
            .roundScore = {-70, 52},
            .totalScore = {54, 148},
            .sandbagPenalty = {false, true},
            .nilSecured = {false, true},
            .soundManager = &sounds,
            .analytics = &analytics,
            .hapticFeedbackManager = &haptics,
            .avatarsManager = &avatars,
            .avatarsEnabled = avatars.enabled,
            .replayRoundAddOn = replayRounds};
  }
  RoundResultPopupIntent Won() {
    // Starts from the lost game to keep its ended state and its cleared flags, then turns the
    // result round: 256 is past the 250 to reach, and 148 isn't.
    auto round = Lost();
    round.roundScore = {82, -50};
    round.totalScore = {256, 148};
    round.detailsIntent.victory = true;
    return round;
  }
  // The other side gets past 250 with 251, against 187. Of the details only the ended flag
  // changes; their figures stay those of Details.
  RoundResultPopupIntent Lost() {
    auto round = Round();
    round.roundScore = {-60, 53};
    round.totalScore = {187, 251};
    // These scores come without a nil or a penalty, so the flags taken over from Round are
    // cleared.
    round.sandbagPenalty = round.nilSecured = {};
    round.detailsIntent.gameEnded = true;
    return round;
  }

  BlindNilPopupIntent BlindNil() { return {game->actions, player, analytics, game->config, settings}; }

  // Every popup with its intent, by the name of its drawing.
  static const std::map<std::string, void (*)(PopupScene&)>& Popups() {
    // Built once and shared by all scenes. The functions capture nothing and are given the scene
    // when called, so an entry makes its intent from the scene's state at that moment.
    static const std::map<std::string, void (*)(PopupScene&)> popups{
        {"bidding", [](PopupScene& s) { s.navigation->Push<BiddingPopup>(s.Bidding()); }},
        {"blind_nil", [](PopupScene& s) { s.navigation->Push<BlindNilPopup>(s.BlindNil()); }},
        {"round_complete", [](PopupScene& s) { s.navigation->Push<RoundCompletePopup>({}); }},
        {"round_result", [](PopupScene& s) { s.navigation->Push<RoundResultPopup>(s.Round()); }},
        {"round_details", [](PopupScene& s) { s.navigation->Push<RoundDetailsPopup>(s.Details()); }},
        {"game_result_won", [](PopupScene& s) { s.navigation->Push<GameResultPopup>(s.Won()); }},
        {"game_result_lost", [](PopupScene& s) { s.navigation->Push<GameResultPopup>(s.Lost()); }},
        {"avatar_selection", [](PopupScene& s) {
           s.navigation->Push<meta::AvatarSelectionPopup>({&s.avatars, s.playerIcon, &s.analytics});
         }}};
    return popups;
  }

  analytics::testing::RecordingAnalytics analytics;
  device::testing::SilentSounds sounds;
  device::testing::StillHaptics haptics;
  meta::testing::FixedAvatars avatars;
  std::shared_ptr<ReplayRounds> replayRounds = std::make_shared<ReplayRounds>();
  std::shared_ptr<AnimationManager> animations = std::make_shared<AnimationManager>();
  // Its configuration is empty and it is never started here. It comes before the controller and
  // the actions, which are built on it.
  std::shared_ptr<game::Game> game = std::make_shared<game::Game>(std::make_shared<game::Config>());
  // Sits at seat 0.
  std::shared_ptr<game::PlayerController> player = std::make_shared<game::PlayerController>(0, *game);
  std::shared_ptr<Bids> bids = std::make_shared<Bids>(*game);
  std::shared_ptr<SelectedBids> selectedBids = std::make_shared<SelectedBids>(*game);
  // What the popup is told about the stock of hints. The requests themselves are counted by
  // bidHints.
  std::shared_ptr<CountedBidHints> heldHints = std::make_shared<CountedBidHints>();
  std::shared_ptr<BidHints> bidHints = std::make_shared<BidHints>(*game);
  // Stands before the settings, which are built on it.
  game::DictionarySave save;
  game::Settings settings{save};
  // This and the references below are filled in by the constructor's body, not by initializers,
  // because the types have to be registered first.
  engine::Ref<engine::SceneObject> hud;
  engine::Ref<TeamBidElement> teamBid;
  engine::Ref<meta::IPlayerIcon> playerIcon;
  engine::Ref<ui::ResourcesNavigationScreen> navigation;
};

}  // namespace table::testing
