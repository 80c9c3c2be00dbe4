/*
 * Declares the game features that report how far a new player gets: first cards, first bid and
 * finished games. The two tutorial features share FunnelServices, which adds the session length to
 * a step and can hold a step to one time per save. Each feature signs up in Register and
 * afterwards acts only when the game calls its handlers.
 */
#pragma once
#include "analytics/i_analytics.h"
#include "game/app/session_length_provider.h"
#include "game/flow/game_actions.h"
#include "game/flow/game_events.h"
#include "meta/i_statistics.h"

// How far new players get.
namespace analytics {

// The features keep a copy of this, but it holds references, so analytics, save and session length
// must outlive them.
struct FunnelServices {
  IAnalytics& analytics;
  game::ISave& save;
  const game::SessionLengthProvider& sessionLength;

  // The session length is read at the moment of sending, so it tells when in the session the step
  // was reached.
  void Send(const char* step) const {
    analytics.SendFunnelAnalyticsEvent(step, sessionLength.GetSessionLengthString());
  }
  // Once in the life of an install.
  void SendOnce(const char* step, const char* key) const;
};

// Their first cards, in the tutorial.
class AppFunctionalityTrackingFeature final : public game::IFeature,
                                              public game::IEventHandler<game::TrickStateEnteredEvent>,
                                              public game::IEventHandler<game::GameFinishEvent>,
                                              public game::IActionHandler<game::PlayActionResult> {
 public:
  explicit AppFunctionalityTrackingFeature(const FunnelServices& services) : services_(services) {}

  void Register(const game::Config& config, game::Game& game) override;
  void OnEventHandler(const game::TrickStateEnteredEvent& event) override;
  void OnEventHandler(const game::GameFinishEvent& event) override;
  void Handle(const game::PlayActionResult& result) override;

 private:
  const FunnelServices services_;
  // Null until Register, and the handlers use it unchecked, so Register has to come first.
  game::Game* game_ = nullptr;
};

// Their first bid, in the game after it.
class BidTutorialAnalyticsFeature final : public game::IFeature,
                                          public game::IActionHandler<game::StartAuctionActionResult>,
                                          public game::IActionHandler<game::BidActionResult> {
 public:
  explicit BidTutorialAnalyticsFeature(const FunnelServices& services) : services_(services) {}

  void Register(const game::Config&, game::Game& game) override { game.actions.RegisterHandler(*this); }
  // Auctions start again and again; the saved key lets just the first one through.
  void Handle(const game::StartAuctionActionResult&) override {
    services_.SendOnce("bidding_tutorial", "bidding_tutorial_analytics_tracked");
  }
  // The bids of the other three seats are ignored, and the key keeps later bids of the player
  // quiet.
  void Handle(const game::BidActionResult& result) override {
    if (result.contract.seat == game::Players::SouthSeat)
      services_.SendOnce("end_tutorial", "tutorial_completed_analytics_tracked");
  }

 private:
  const FunnelServices services_;
};

// The games that are played to their end, for those who brought the player here.
class AppsflyerEventsTrackingFeature final : public game::IFeature, public game::IEventHandler<game::GameFinishEvent> {
 public:
  // Also gives the "GameComplete" count its first value, so it needs the statistics only while it
  // runs.
  AppsflyerEventsTrackingFeature(IAnalytics& analytics, const meta::IStatistics& statistics);

  void Register(const game::Config&, game::Game& game) override { game.Subscribe(*this); }
  // A game that is left has no winner and isn't reported.
  void OnEventHandler(const game::GameFinishEvent& event) override {
    if (event.gameResult.HasWinner()) analytics_.SendGameCompleteEvent("en");
  }

 private:
  IAnalytics& analytics_;
};

}  // namespace analytics
