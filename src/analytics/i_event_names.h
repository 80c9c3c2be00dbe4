/*
 * Fixes the spelling of categories, screen names and event names, so that senders and the code
 * that looks for them use the same text. The categories grow out of one macro list, in which
 * identifier and text are the same. Screen and event names are written out one by one, since their
 * texts often differ from the identifiers. Three namespaces keep equal identifiers apart.
 */
#pragma once

// The words that events are made of. Who sends one through an operation of the catalogue needs only screen names.

namespace analytics {

// Takes the name of another macro and applies it to every word, so the list can be expanded in
// more than one way. A new category is one more line; each line but the last has to end with a
// backslash. IAnalytics::Send adds "Global" to every event by itself, so the catalogue doesn't
// have to name it.
#define ANALYTICS_CATEGORIES(CATEGORY)          \
  CATEGORY(Global)                              \
  CATEGORY(CoreEvent)                           \
  CATEGORY(Game_Start)                          \
  CATEGORY(Game_End)                            \
  CATEGORY(Match_Start)                         \
  CATEGORY(Match_End)                           \
  CATEGORY(MemoryInfo)                          \
  CATEGORY(SessionState)                        \
  CATEGORY(Session_Start)                       \
  CATEGORY(Session_Resume)                      \
  CATEGORY(Session_End)                         \
  CATEGORY(TimeFramed)                          \
  CATEGORY(Ads)                                 \
  CATEGORY(LAT_NOT_LAT)                         \
  CATEGORY(Init_Call_Completed)                 \
  CATEGORY(Install_Init_Call_Completed)         \
  CATEGORY(ccrtcumulative)                      \
  CATEGORY(CustomClientRevenueThresholdReached) \
  CATEGORY(PushNotification)

namespace EventCategories {
// The # makes a text of the identifier: CATEGORY(Game_Start) defines Game_Start with the value
// "Game_Start". Renaming a category therefore changes the text that components are registered for,
// down to upper and lower case.
#define CATEGORY(name) inline constexpr const char* name = #name;
// No semicolon follows, because each expansion brings its own.
ANALYTICS_CATEGORIES(CATEGORY)
#undef CATEGORY
}  // namespace EventCategories

// The values that travel as "screen_name".
namespace VelmorScreenNames {
// The same text is also an event name, AnalyticsEvents::AppStart. One travels as a field, the
// other as the name of the event.
inline constexpr const char* AppStart = "App_Start";
inline constexpr const char* Game = "Game_Screen";
inline constexpr const char* Tutorial = "Tutorial";
inline constexpr const char* Splash = "Splash_Screen";
inline constexpr const char* Settings = "Settings";
inline constexpr const char* Statistics = "Statistics";
// The text can't be derived from the identifier, here "ZenDesk" for Zendesk, so copy it from the
// constant and don't type it again.
inline constexpr const char* Zendesk = "ZenDesk";
inline constexpr const char* GDPR = "GDPR";
inline constexpr const char* Confirmation = "Confirmation_popup";
inline constexpr const char* BlindNil = "Blind_nil_popup";
inline constexpr const char* Bidding = "Bid_popup";
inline constexpr const char* RoundEnd = "Round_end";
inline constexpr const char* GameEndWin = "Game_end_win";
inline constexpr const char* GameEndLose = "Game_end_lose";
inline constexpr const char* RoundDetails = "Round_details";
inline constexpr const char* SpadesBroken = "Spades_broken_popup";
inline constexpr const char* SpadesUnbroken = "Spades_unbroken";
inline constexpr const char* FollowSuit = "Follow_suit";
inline constexpr const char* NilBusted = "Nil_Busted";
inline constexpr const char* SandbagPenalty = "Sandbag_penalty";
inline constexpr const char* Scoring = "Scoring_tooltip";
// The category with this identifier has another text, "PushNotification" without the underscore,
// so the namespace matters.
inline constexpr const char* PushNotification = "Push_notification";
inline constexpr const char* CustomRateUs = "Custom_Rate_Us";
inline constexpr const char* CustomRateUsFeedback = "Custom_Rate_Us_Feedback";
inline constexpr const char* LeaderboardTutorial = "Leaderboard_Tutorial";
inline constexpr const char* LeaderboardPopup = "Leaderboard_Popup";
inline constexpr const char* LeaderboardWidget = "Leaderboard_Widget";
inline constexpr const char* AvatarSelectionPopup = "Avatar_Customisation_Popup";
inline constexpr const char* AvatarSelectionFtue = "Avatar_Customisation_FTUE";
inline constexpr const char* PlayedCardsFtue = "Played_Cards_FTUE";
inline constexpr const char* PlayedCardsPopup = "Played_Cards_Popup";
inline constexpr const char* AutocompleteDisplayedScreen = "Autocomplete_displayed";
// Begins in lower case, unlike the screen name above it.
inline constexpr const char* AutocompleteDisplayedFtueScreen = "autocomplete_FTUE";
inline constexpr const char* TopGameScreen = "top_game_screen";
}  // namespace VelmorScreenNames

// The card game's events.
namespace AnalyticsEvents {
inline constexpr const char* AppStart = "App_Start";
inline constexpr const char* GameStart = "Game_Start";
// Goes out plain at every count and once more at some, for instance as "Game_End25" at the 25th.
inline constexpr const char* GameEnd = "Game_End";
inline constexpr const char* ScreenInteraction = "Screen_Interaction";
inline constexpr const char* ItemTransaction = "Item_Transaction";
inline constexpr const char* SettingsChange = "Settings_Change";
inline constexpr const char* ScreenShown = "Screen_Shown";
inline constexpr const char* UserFunnelEvent = "User_Funnel";
inline constexpr const char* GameEndAnimation = "Game_End_Animation";
// This has to equal its key in BuiltInMilestones, which has no underscore either. There it is
// marked as milestones only, so IsSentPlain denies it.
inline constexpr const char* GameCompleteEvent = "GameComplete";
inline constexpr const char* HintClickEvent = "Hint_Click";
inline constexpr const char* ChangeHandClickEvent = "Change_Hand_Click";
inline constexpr const char* HintAnimationTriggered = "Hint_Animation_Triggered";
inline constexpr const char* UserProgress = "User_Progress";
inline constexpr const char* LevelUp = "Level_Up";
inline constexpr const char* XpLevel = "xp_level";
// The "_1" is part of the text here: BuiltInMilestones has no "Hint_Playing" from which it could
// be made.
inline constexpr const char* FirstTrickHintUse = "Hint_Playing_1";
inline constexpr const char* FirstBidHintUse = "Hint_Bidding_1";
inline constexpr const char* FirstChangeHandUse = "Change_Hand_1";
inline constexpr const char* RoundComplete = "RoundComplete";
// Not a key of BuiltInMilestones. The entry there is "Ad_Impression_Interstitial", which makes
// "Ad_Impression_Interstitial5" and not this name.
inline constexpr const char* AdImpressionInterstitialEvery5 = "Ad_Impression_Interstitial_Every5";
inline constexpr const char* CardPlayedEvent = "Card_Played";
inline constexpr const char* MatchStart = "Match_Start";
// The small "w" counts: with "Match_Win" the lookup in BuiltInMilestones would fail, and the event
// would be sent plain each time.
inline constexpr const char* MatchWinEvent = "Match_win";
inline constexpr const char* MatchEnd = "Match_End";
inline constexpr const char* FirstReplayRound = "Replay_Round_1";

// By seat: the player, the left opponent, the partner, the right opponent.
inline constexpr const char* SeatToAnalytics[] = {"player", "loh", "partner", "roh"};
}  // namespace AnalyticsEvents

}  // namespace analytics
