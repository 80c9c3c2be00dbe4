/*
 * Turns what happens in a tutorial game into funnel steps, and gives the count of finished games
 * its first value. Register ties the feature to one game, whose round the handlers then read to
 * decide how far the player has come.
 */
#include "analytics/tracking/funnel_features.h"

#include <algorithm>

#include "game/rules/core_add_on.h"

namespace analytics {

using game::Players;

void FunnelServices::SendOnce(const char* step, const char* key) const {
  // The key is set after the step was sent, so a send that throws leaves the step to be tried
  // again.
  if (save.Get<bool>(key)) return;
  Send(step);
  save.Set(key, true);
}

// Before the game's own states, which move the turn on.
void AppFunctionalityTrackingFeature::Register(const game::Config&, game::Game& game) {
  game_ = &game;
  game.Subscribe(*this);
  game.actions.RegisterHandler<game::PlayAction>(*this);
}

void AppFunctionalityTrackingFeature::OnEventHandler(const game::TrickStateEnteredEvent&) {
  const auto round = CoreOf(*game_).GetCurrentRound();
  const auto tricks = round->Tricks() ? round->Tricks()->size() : 0;
  // At a trick's start the turn is its leader's, so a trick that another seat opens sends no step.
  if (round->Turn() != Players::SouthSeat) return;
  if (tricks == 1) services_.Send("turn_1_tutorial");
  if (tricks == 2) services_.Send("turn_2_tutorial");
}

void AppFunctionalityTrackingFeature::Handle(const game::PlayActionResult& result) {
  const auto& core = CoreOf(*game_);
  const auto round = core.GetCurrentRound();
  // Any seat can break spades. This step takes the place of the card steps, even for the player's
  // own first card.
  if (core.TryGetSpadesBrokenPlay(*round) == result.play) return services_.Send("spades_broken_tutorial");
  if (result.play.seat != Players::SouthSeat) return;
  const auto played = std::ranges::count_if(
      *round->Tricks(), [](const game::Trick& trick) { return trick.GetPlay(Players::SouthSeat) != nullptr; });
  if (played == 1) services_.Send("play_card_1");
  if (played == 2) services_.Send("play_card_2");
}

void AppFunctionalityTrackingFeature::OnEventHandler(const game::GameFinishEvent&) {
  if (!game_->rules.IsFinished() && services_.save.Get<bool>("wecome_popup_result"))
    services_.Send("skip_tutorial_after_start");
}

AppsflyerEventsTrackingFeature::AppsflyerEventsTrackingFeature(IAnalytics& analytics,
                                                               const meta::IStatistics& statistics)
    : analytics_(analytics) {
  auto& counts = analytics.EventCounter();
  // An existing count is left alone. Otherwise it starts from the statistics, say at 7 for an
  // install with 7 finished games.
  if (!counts.TryGetEventCount("GameComplete"))
    counts.SetEventCount("GameComplete", statistics.GetAllFinishedGamesCount());
}

}  // namespace analytics
