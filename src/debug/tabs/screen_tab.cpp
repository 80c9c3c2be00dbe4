/*
 * Offers one button per entry of a static table, and a press shows the popup for a result that
 * never came from a real round. The press minimizes the panel, turns the entry and the services of
 * the panel's context into an intent, and pushes that on the navigation. The buttons refer to the
 * panel itself, so it has to outlive the rows.
 */
#include "debug/debug_panel.h"
#include "debug/rows.h"
#include "debug/tabs/tabs.h"
#include "device/haptics/haptic_feedback_manager.h"
#include "table/popups/game_result_popup.h"
#include "table/popups/round_result_popup.h"
#include "ui/screens/resources_navigation_screen.h"

namespace debug {
namespace {

// A round or a game that nobody has played.
struct MadeUpResult {
  const char* label;
  bool isVictory;
  bool hasGameEnded = false;
  bool isMercy = false;
  // Stands for entries that name no score. Victory isn't worked out from it: "Game Result
  // animation Victory" keeps 25 to 26 and still counts as won.
  table::ByTeam<std::int32_t> roundScore{25, 26};
  bool isSkipped = false;
  bool keepsBannerPadding = false;
};

// Designated initializers have to follow the order of the fields above, and a field left out keeps
// its default.
constexpr MadeUpResult results[] = {
    {.label = "Round Result animation Victory", .isVictory = true, .roundScore = {63, -25}},
    {.label = "Round Result animation Lose", .isVictory = false},
    {.label = "Game Result animation Victory", .isVictory = true, .hasGameEnded = true},
    {.label = "Game Result animation Victory Banner Offset",
     .isVictory = true,
     .hasGameEnded = true,
     .keepsBannerPadding = true},
    {.label = "Game Result animation Lose", .isVictory = false, .hasGameEnded = true},
    {.label = "Game Result animation Mercy Lose", .isVictory = false, .hasGameEnded = true, .isMercy = true},
    {.label = "Game Result animation Mercy Victory", .isVictory = true, .hasGameEnded = true, .isMercy = true},
    {.label = "Game Result animation Skipped",
     .isVictory = true,
     .hasGameEnded = true,
     .isMercy = true,
     .isSkipped = true},
    {.label = "Round Result animation skipped",
     .isVictory = true,
     .roundScore = {63, -25},
     .isSkipped = true,
     .keepsBannerPadding = true},
};

table::RoundResultPopupIntent MakeIntent(const MadeUpResult& result, const DebugPanelContext& context) {
  table::RoundResultPopupIntent intent;
  intent.roundNumber = 1;
  intent.scoreToReach = 250;
  intent.roundScore = result.roundScore;
  intent.totalScore = {33, -33};
  intent.soundManager = &context.soundManager;
  intent.analytics = &context.analytics;
  intent.hapticFeedbackManager = &context.hapticManager;
  intent.avatarsManager = &context.avatarsManager;
  intent.avatarsEnabled = context.avatarsManager.Enabled();
  intent.endedByMercyRule = result.isMercy;
  // Cancelled before the popup gets the intent, so the popup starts with a token that is already
  // cancelled.
  if (result.isSkipped) intent.tokenSource.Cancel();

  auto& details = intent.detailsIntent;
  details.roundNumber = 1;
  details.analytics = &context.analytics;
  details.victory = result.isVictory;
  details.gameEnded = result.hasGameEnded;
  // Taken from the intent, so these lines must come after the ones that fill it.
  details.avatarsManager = intent.avatarsManager;
  details.avatarsEnabled = intent.avatarsEnabled;
  return intent;
}

void Show(const MadeUpResult& result, DebugPanel& panel) {
  panel.Minimize();
  auto& navigation = panel.Context().navigation;
  if (!result.keepsBannerPadding) navigation.BannerOffset().RemovePadding();
  auto intent = MakeIntent(result, panel.Context());
  // Only this flag picks the popup's type; mercy and skipping merely travel inside the intent.
  if (result.hasGameEnded)
    navigation.Push<table::GameResultPopup>(std::move(intent));
  else
    navigation.Push<table::RoundResultPopup>(std::move(intent));
}

}  // namespace

Elements ScreenTab(DebugPanel& panel) {
  Elements rows;
  // The reference captures stay valid after the loop, because result names an entry of the static
  // table and not a copy.
  for (const auto& result : results) rows.push_back(Button(result.label, [&] { Show(result, panel); }));
  return rows;
}

}  // namespace debug
