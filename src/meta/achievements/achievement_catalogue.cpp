/*
 * Pairs each fixed achievement id with a small factory, and on request runs every factory to build
 * the full list. A row names the kind of condition and the numbers it needs; Kind stores those
 * numbers, and MakeAchievements later hands in the services and the id. So a new achievement on an
 * existing condition is just one more row. The constants for rules, days, cards and score targets
 * stand above the table because a file's globals are initialised from top to bottom, and the rows
 * copy them.
 */
#include "meta/achievements/achievement_catalogue.h"

#include <functional>
#include <limits>

#include "meta/achievements/achievement_kinds.h"

namespace meta {
namespace {

using game::GameConfig;
using game::ScoreTarget;

// The games service takes ids of 18 characters.
struct AchievementId {
  // Takes the size from the array itself, so that a plain string literal turns into an id inside
  // the table's braces. Being consteval, it runs while compiling, and an id of the wrong length
  // never reaches a running game.
  template <std::size_t size>
  consteval AchievementId(const char (&itsText)[size]) : text(itsText) {
    // The array counts the closing zero, hence one more: "win_streak_games_3" has 18 characters
    // and gives a size of 19. With 17 characters the build stops here.
    static_assert(size == 18 + 1);
  }
  // Points into the literal, which lives as long as the program, so the view stays good wherever
  // it is passed.
  std::string_view text;
};

struct Row {
  AchievementId id;
  // Type-erased, because every Kind gives a lambda of its own type and an array needs one type for
  // all rows. The unique_ptr to the kind converts to a unique_ptr to Achievement on return.
  std::function<std::unique_ptr<Achievement>(const AchievementServices&, std::string_view id)> make;
};

// Makes the factory for one row. With WinRateOverRoundsAchievement, 85 and 200 it builds nothing
// yet; when the factory is called, it runs the constructor with services, id, 85 and 200. Numbers
// that the constructor can't take fail to compile.
template <class TKind, class... Numbers>
auto Kind(Numbers... numbers) {
  // Captures by copy, since the arguments of Kind are gone when the factory runs. Vectors are
  // copied too, so each row has its own.
  return [=](const AchievementServices& services, std::string_view id) {
    return std::make_unique<TKind>(services, id, numbers...);
  };
}

// Goes last in a row, as the completeOnIncrement argument of the incremental kinds; a row that
// leaves it out takes the kind's default.
constexpr bool once = true;  // the first time is enough

const GameRules hardMode{{GameConfig::HardModeKey, true}};
const GameRules mercyRule{{GameConfig::MercyRuleKey, true}};
const GameRules sandbagPenalty{{GameConfig::SanbagPenaltyKey, true}};
const GameRules longGame{{GameConfig::ScoreKey, ScoreTarget::Target500}};
// All four must hold in the same game: a win to 250 with the other three on doesn't count.
const GameRules allRules{{GameConfig::HardModeKey, true},
                         {GameConfig::MercyRuleKey, true},
                         {GameConfig::SanbagPenaltyKey, true},
                         {GameConfig::ScoreKey, ScoreTarget::Target500}};

const std::vector weekend{base::DayOfWeek::Saturday, base::DayOfWeek::Sunday};
// The length of this list is also the target: four cards, so a count of four.
const std::vector aces{game::Card::AceOfDiamonds(), game::Card::AceOfClubs(), game::Card::AceOfHearts(),
                       game::Card::AceOfSpades()};
const std::vector shortGames{ScoreTarget::Target250};
const std::vector allGames{ScoreTarget::Target250, ScoreTarget::Target500};

// The ids are known to the games service and are keys of the save: none may ever change.
const Row catalogue[] = {
    {"hard_win_streak_10", Kind<HardModeWinStreak>(10)},
    {"no_bags_streak_x10", Kind<BagsAvoidStreak>(10)},
    {"no_bags_streak_x05", Kind<BagsAvoidStreak>(5)},
    {"bid_and_take_all13", Kind<AllTricksInHandAchievement>()},
    {"both_nil_one_round", Kind<CompleteBothNilInRound>()},
    {"spades_broken_lvl1", Kind<SpadesBrokenAchievement>()},
    {"spades_broken_lvl2", Kind<SpadesBrokenAchievement>()},
    {"spades_broken_lvl3", Kind<SpadesBrokenAchievement>()},
    {"spades_broken_lvl4", Kind<SpadesBrokenAchievement>()},
    {"spades_broken_lvl5", Kind<SpadesBrokenAchievement>()},
    {"spades_broken_once", Kind<SpadesBrokenAchievement>(once)},
    {"steal_from_partner", Kind<StealPartnerTrickAchievement>()},
    {"rivals_miss_3_bids", Kind<OpponentMissBidInGameAchievement>(3)},
    {"nil_100_pts_behind", Kind<NilAfter100Gap>()},
    {"game_done_in_5_min", Kind<CompleteGameUnderNMinutes>(5)},
    {"opponent_busts_nil", Kind<OpponentBustsNilAchievement>()},
    {"rivals_bag_penalty", Kind<OpponentGotSandbagPenalty>()},
    {"partner_made_a_nil", Kind<PartnerCompletedNilBid>()},
    {"win_rate_85_of_200", Kind<WinRateOverRoundsAchievement>(85, 200)},
    {"win_rate_65_of_100", Kind<WinRateOverRoundsAchievement>(65, 100)},
    {"attempts_blind_nil", Kind<BlindBidAchievement>()},
    {"exact_bid_for_once", Kind<MakeExactBidAchievement>(once)},
    {"exact_bid_counted1", Kind<MakeExactBidAchievement>()},
    {"exact_bid_all_game", Kind<MakeExactBidInGameAchievement>()},
    {"exact_bid_streak_5", Kind<MakeExactBidStreak>(5)},
    {"games_played_lvl_1", Kind<PlayGamesAchievement>()},
    {"games_played_lvl_2", Kind<PlayGamesAchievement>()},
    {"games_played_lvl_3", Kind<PlayGamesAchievement>()},
    {"games_played_lvl_4", Kind<PlayGamesAchievement>()},
    {"five_weekend_games", Kind<PlayGameInDayOfWeekAchievement>(5, weekend)},
    {"play_game_at_night", Kind<PlayGameInTimePeriodAchievement>(1, &PlayGameTimePeriodHelper::GetNightTime)},
    {"play_early_morning", Kind<PlayGameInTimePeriodAchievement>(1, &PlayGameTimePeriodHelper::GetMorningTime)},
    {"plays_all_13_cards", Kind<PlayNCardInRoundAchievement>(13)},
    {"play_all_four_aces", Kind<PlayExactCardsInRoundAchievement>(aces)},
    {"plays_daily_for_03", Kind<PlayForNDaysStreakAchievement>(3)},
    {"plays_daily_for_07", Kind<PlayForNDaysStreakAchievement>(7)},
    {"plays_daily_for_14", Kind<PlayForNDaysStreakAchievement>(14)},
    {"plays_daily_for_30", Kind<PlayForNDaysStreakAchievement>(30)},
    {"plays_daily_for_50", Kind<PlayForNDaysStreakAchievement>(50)},
    {"take_a_first_trick", Kind<TakeTrickAchievement>()},
    {"our_team_takes_all", Kind<TakeAllTricksInRoundAchievement>()},
    {"rivals_break_a_bid", Kind<OpponentsContractBreakAchievement>()},
    {"complete_blind_nil", Kind<CompleteBlindNilAchievement>()},
    {"complete_first_nil", Kind<CompleteNilAchievement>(once)},
    {"complete_nils_lvl1", Kind<CompleteNilAchievement>()},
    {"complete_nils_lvl2", Kind<CompleteNilAchievement>()},
    {"three_nils_in_game", Kind<CompleteNilInGameAchievement>(3)},
    {"makes_bid_of_seven", Kind<CompleteContractAchievement>(7)},
    {"makes_a_bid_of_ten", Kind<CompleteContractAchievement>(10)},
    {"exact_bid_counted2", Kind<MakeExactBidAchievement>()},
    {"all_rules_win_once", Kind<WinGameWithRulesEnabledAchievement>(allRules, once)},
    {"all_rules_win_many", Kind<WinGameWithRulesEnabledAchievement>(allRules)},
    {"wins_counted_lvl_1", Kind<WinGamesAchievement>()},
    {"win_streak_games_3", Kind<WinStreakGamesAchievement>(3)},
    {"win_streak_games_5", Kind<WinStreakGamesAchievement>(5)},
    {"win_250_by_200_pts", Kind<WinGameByAchievement>(200, std::numeric_limits<std::int32_t>::max(), shortGames)},
    {"win_by_5_or_closer", Kind<WinGameByAchievement>(0, 5, allGames)},
    {"round_without_lead", Kind<WinRoundWithoutLeadAchievement>()},
    {"wins_a_game_to_500", Kind<WinGameWithRulesEnabledAchievement>(longGame, once)},
    {"win_with_five_bags", Kind<WinGameWithNBagsAchievement>(5)},
    {"wins_with_sandbags", Kind<WinGameWithRulesEnabledAchievement>(sandbagPenalty, once)},
    {"wins_on_mercy_rule", Kind<WinGameWithRulesEnabledAchievement>(mercyRule, once)},
    {"wins_counted_lvl_2", Kind<WinGamesAchievement>()},
    {"never_leads_spades", Kind<NoSpadesLeadingAchievement>()},
    {"win_trick_by_spade", Kind<WinTrickWithSpadeAchievement>()},
    {"win_after_down_100", Kind<WinAfterDownByAchievement>(100)},
    {"win_after_down_200", Kind<WinAfterDownByAchievement>(200)},
    {"win_after_down_300", Kind<WinAfterDownByAchievement>(300)},
    {"win_with_a_penalty", Kind<WinWithSandbagPenaltyAchievement>()},
    {"win_with_500points", Kind<WinGameScoreAchievement>(500)},
    {"hard_mode_win_many", Kind<WinGameWithRulesEnabledAchievement>(hardMode)},
    {"win_the_first_game", Kind<WinGamesAchievement>(once)},
    {"hard_mode_win_once", Kind<WinGameWithRulesEnabledAchievement>(hardMode, once)},
    {"exact_bid_partners", Kind<MakeBidExactTeamAchievement>()},
    {"both_nil_same_game", Kind<CompleteBothNilInGame>()},
    {"save_partner_trick", Kind<SavePartnerFromTrumpAchievement>()},
};

}  // namespace

// Every call builds a fresh set that the caller owns. WinRateOverRoundsAchievement reads the save
// in its constructor, so the save must be ready before this is called.
std::vector<std::unique_ptr<Achievement>> MakeAchievements(const AchievementServices& services) {
  std::vector<std::unique_ptr<Achievement>> achievements;
  for (auto& [id, make] : catalogue) achievements.push_back(make(services, id.text));
  return achievements;
}

}  // namespace meta
