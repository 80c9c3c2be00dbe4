/*
 * Gathers rounds and games into totals kept per score target, with one map for medium and one for
 * hard play. Finish events from a running game reach GameStatFeature, which works against the
 * IStatistics interface and so needs no knowledge of saving. PersistentStatistics implements that
 * interface, holding both maps in one Statistics record beside the save it is given.
 */
#pragma once
#include <boost/describe/class.hpp>

#include "game/flow/game_events.h"
#include "game/i_save.h"
#include "game/vocabulary.h"
#include "meta/i_statistics.h"

namespace meta {

struct Statistics {
  IStatistics::ByTarget targetToStatsMedium;
  IStatistics::ByTarget targetToStatsHard;

  // The first string of a pair repeats the member's name as listed in BOOST_DESCRIBE_STRUCT, so
  // renaming a member means changing both places.
  static constexpr base::Named names[] = {{"targetToStatsMedium", "TargetToStatsMedium"},
                                          {"targetToStatsHard", "TargetToStatsHard"}};
};
BOOST_DESCRIBE_STRUCT(Statistics, (), (targetToStatsMedium, targetToStatsHard))

// Writes them to the save at every change.
class PersistentStatistics : public IStatistics {
 public:
  explicit PersistentStatistics(game::ISave& save);

  // Hands out a reference into statistics_, so callers see later changes, and must not keep it
  // longer than this object lives.
  const ByTarget& TargetToStatsMedium() const override { return statistics_.targetToStatsMedium; }
  const ByTarget& TargetToStatsHard() const override { return statistics_.targetToStatsHard; }
  void Add(const GameStats& game) override;
  void Add(game::ScoreTarget scoreTarget, const RoundStats& round) override;
  void Reset() override;
  std::int32_t GetAllFinishedGamesCount() const override { return Sum(&TargetStatistics::gamesFinished); }
  std::int32_t GetAllWonGamesCount() const override { return Sum(&TargetStatistics::gamesWon); }

  // For testers.
  void DebugSetFinishedGames(game::ScoreTarget target, std::int32_t count);

 private:
  TargetStatistics& StatsOf(game::ScoreTarget target, bool hardMode);
  // The pointer to member picks the counter, which lets finished and won games share one
  // summation.
  std::int32_t Sum(std::int32_t TargetStatistics::* count) const;
  void FillIn();
  void Save();

  game::ISave& save_;
  Statistics statistics_;
};

// Counts the rounds and games of whoever plays for points.
class GameStatFeature : public game::IFeature,
                        public game::IEventHandler<game::RoundFinishEvent>,
                        public game::IEventHandler<game::GameFinishEvent> {
 public:
  explicit GameStatFeature(IStatistics& statistics) : statistics_(statistics) {}

  void Register(const game::Config&, game::Game& game) override { game.Subscribe(*this); }
  void OnEventHandler(const game::RoundFinishEvent& event) override;
  void OnEventHandler(const game::GameFinishEvent& event) override;

 private:
  // Not owned: whoever supplies the statistics must keep them alive as long as this feature.
  IStatistics& statistics_;
};

}  // namespace meta
