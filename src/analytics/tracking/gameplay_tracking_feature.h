/*
 * Declares the feature that reports a game to analytics, the one that lets it be paused, and the
 * services they need from the app. The tracking feature listens to the game by events, action
 * results and commands, and keeps what it learns in two clocks and a saved record. The clocks ask
 * the pause feature on each update whether the match stands still. Register must come before the
 * handlers run, for they use the game that it stores. The services are declared before the
 * analytics reference and the record, which are both initialised from them.
 */
#pragma once
#include "analytics/tracking/match_record.h"
#include "base/event.h"
#include "base/random.h"
#include "foundation/i_lifecycle_events.h"
#include "game/app/settings.h"
#include "game/flow/game_actions.h"
#include "game/flow/game_events.h"
#include "game/flow/view_commands.h"
#include "meta/i_match_length.h"
#include "meta/i_statistics.h"
#include "meta/i_user_attributes.h"

namespace analytics {

// What the tracking of games asks of the app.
struct TrackingServices {
  // Also gives the event counter that Seed fills. Like the other members it is a reference, so a
  // copy of this struct leads to the same objects, and they must outlive the features.
  IAnalytics& analytics;
  // Holds the match record and the marks of first use. The older counts of cards, rounds and games
  // are read from it when the tracking feature is built.
  game::ISave& save;
  // Its updates bring the seconds that drive the clocks, and its focus event stops them and has
  // them stored.
  foundation::ILifecycleEvents& lifecycle;
  // Only read: the games won give the first value of a counter, and both totals go to the
  // attributes when a game ends.
  const meta::IStatistics& statistics;
  meta::IUserAttributes& attributes;
  // The payloads can be replaced although the reference is const, because the shared pointers
  // inside lead to decorators that are not.
  const GameEventDecorators& decorators;
  // Asked anew at the start and at the end of a round, so a setting changed in between shows in
  // the end event.
  const game::ISettings& settings;
};

// Lets the player halt a match. Only its clock knows.
class PauseFeature final : public game::IPauseFeature,
                           public game::IActionHandler<game::PauseGameResult>,
                           public game::IActionHandler<game::UnpauseGameResult> {
 public:
  // Read on each update that counts time. While it is true the match length stands still, but the
  // round timer runs on.
  bool IsPaused() const { return isPaused_; }

  void Register(const game::Config& config, game::Game& game) override;
  // A flag and not a count: after two pauses in a row, one unpause lets the match go on.
  void Handle(const game::PauseGameResult&) override { isPaused_ = true; }
  void Handle(const game::UnpauseGameResult&) override { isPaused_ = false; }

 private:
  // Not kept in the save, so a newly built feature starts unpaused, also when it joins a resumed
  // match.
  bool isPaused_ = false;
};

// Tells the whole story of a normal game: its rounds, its end, and what the player used.
class GameplayTrackingFeature final : public game::IFeature,
                                      public meta::IMatchLength,
                                      public game::IEventHandler<game::GameStartedEvent>,
                                      public game::IEventHandler<game::GameResumeStartEvent>,
                                      public game::IEventHandler<game::RoundFinishEvent>,
                                      public game::IEventHandler<game::GameFinishEvent>,
                                      public game::IActionHandler<game::StartRoundActionResult>,
                                      public game::IActionHandler<game::ReplayRoundActionResult>,
                                      public game::IActionHandler<game::StartAuctionActionResult>,
                                      public game::IActionHandler<game::SetTurnActionResult>,
                                      public game::IActionHandler<game::PlayActionResult>,
                                      public game::IActionHandler<game::BidHintResult>,
                                      public game::IActionHandler<game::TrickHintResult>,
                                      public game::IActionHandler<game::ChangeHandResult>,
                                      public game::IActionHandler<game::PlayedCardsActionResult>,
                                      public game::IActionHandler<game::TramActionResult>,
                                      public game::ICommandHandler<game::XpReceivedCommand>,
                                      public game::ICommandHandler<game::TramCommand>,
                                      public game::ICommandHandler<game::PlayStartCommand> {
 public:
  explicit GameplayTrackingFeature(const TrackingServices& services);

  void Register(const game::Config& config, game::Game& game) override;
  float MatchLength() const override { return matchLength_; }

  // ---- The match
  void OnEventHandler(const game::GameStartedEvent& event) override;
  void OnEventHandler(const game::GameResumeStartEvent& event) override;
  void OnEventHandler(const game::GameFinishEvent& event) override;

  // ---- Its rounds
  void Handle(const game::StartRoundActionResult& result) override;
  void Handle(const game::ReplayRoundActionResult& result) override;
  void OnEventHandler(const game::RoundFinishEvent& event) override;
  void Handle(const game::StartAuctionActionResult& result) override;
  void Handle(const game::SetTurnActionResult& result) override;

  // ---- What the player does
  void Handle(const game::PlayActionResult& result) override;
  void Handle(const game::BidHintResult& result) override;
  void Handle(const game::TrickHintResult& result) override;
  void Handle(const game::ChangeHandResult& result) override;
  void Handle(const game::PlayedCardsActionResult& result) override;
  void Handle(const game::TramActionResult& result) override;
  void OnCommand(const game::TramCommand& command) override;
  void OnCommand(const game::PlayStartCommand& command) override;
  void OnCommand(const game::XpReceivedCommand& command) override;

 private:
  std::string Source() const { return game_->config->Get<std::string>(game::GameConfig::SourceKey); }
  void StartClocks();
  void PassTime(float seconds);
  void StoreClocks();
  void StartRound(const char* how, bool isReplay);
  void AskForBid(std::int32_t seat);
  // Whether this is the first time ever.
  bool IsFirstUse(const char* key);
  // Goes on with a count that the game kept before there was a counter.
  void Seed(const char* counter, std::int64_t count);

  DecoratorArgs ArgsOfRound(const game::GameResult& result, bool isFinished, bool leave) const;
  void SendRoundEnd(const game::GameResult& result, bool isFinished, bool leave);
  void SendMatchEnd(const game::GameResult& result, bool leave);

  const TrackingServices services_;
  IAnalytics& analytics_ = services_.analytics;
  MatchRecord record_{services_.save};
  game::Game* game_ = nullptr;

  bool isRoundStarted_ = false, hasFocus_ = false;
  float matchLength_ = 0, roundTimer_ = 0;  // seconds
  base::Subscription updated_, focusChanged_;
};

}  // namespace analytics
