/*
 * Runs one race between the player and simulated rivals. Its whole state lies in the event's
 * custom data, reached through Data(), so the object itself can be made anew at will. Joining
 * creates the rivals; from then on LetRivalsPlay() turns the time that has passed into points,
 * Rank() orders everybody, and Save() hands the event to the repository. Changes keep to that
 * order, because ranks follow from scores and both are stored together. What needs rivals and a
 * joining date asks IsJoined() first or relies on its caller.
 */
#include "leaderboards/leaderboard.h"

#include <algorithm>
#include <numeric>

#include "base/context.h"
#include "foundation/logger_factory.h"
#include "ui/localization_utils.h"

namespace leaderboards {
namespace {

using liveops::events::Bot;
using liveops::events::EventState;

void Log(const std::string& message) {
  if (auto* log = foundation::LoggerFactory::Default().GetLogger<Leaderboard>().Info()) log->Log(message);
}

// 0, 1, 2 … in any order.
std::vector<std::int32_t> Shuffled(std::size_t count) {
  std::vector<std::int32_t> numbers(count);
  std::iota(numbers.begin(), numbers.end(), 0);
  auto& random = base::Context::Current().Randomness();
  // Puts a random one of the numbers not yet placed at the end of their part, which then shrinks
  // by one. Next(left) has to stay below left.
  for (std::size_t left = count; left > 1; --left)
    std::swap(numbers[left - 1], numbers[std::size_t(random.Next(std::int32_t(left)))]);
  return numbers;
}

}  // namespace

// Keeps a reference to the services, not a copy, so they have to outlive the competition.
Leaderboard::Leaderboard(TimedEvent event, const LeaderboardServices& services)
    : event_(std::move(event)), services_(services) {}

bool Leaderboard::IsOver() const {
  // EndAt() is optional, and a time is never less than an empty one: an event without an end that
  // is Ended counts as over.
  const bool endedEarly = services_.dates.UtcNow() < event_->EndAt();
  return Is(EventState::Completed) || Is(EventState::Killed) || (Is(EventState::Ended) && !endedEarly);
}

base::TimeSpan Leaderboard::TimeLeft() const {
  const auto end = event_->EndAt();
  return end && Is(EventState::Started) && !IsOver() ? *end - services_.dates.UtcNow() : base::TimeSpan();
}

void Leaderboard::MarkAsHighlighted() {
  Data().highlighted = true;
  Save();
}

// ---- Its life

void Leaderboard::Join() {
  const auto now = services_.dates.UtcNow();
  const bool isNew = services_.scheduler.JoinEvent(event_->Id());
  // Asked before the new joining date is set, which would make the answer false.
  if (isNew || WaitsForItsTime()) {
    if (!isNew && event_->HasOnboarding()) event_->eventModel->endAt = now + event_->eventModel->duration;
    // MakeMissingRivals() does nothing while there is a list, so only clearing it brings new
    // rivals.
    Data().bots.reset();
    Data().SetJoinedAt(now);
  }
  MakeMissingRivals();
}

void Leaderboard::MakeMissingRivals() {
  auto& data = Data();
  // An empty list is a list too: a race whose rules yield no rivals isn't filled again.
  if (data.bots) return;
  if (!data.joinedAt) data.SetJoinedAt(services_.dates.UtcNow());
  data.bots = MakeRivals();
  // Comes last, as it needs both the rivals and the joining date; it also saves them.
  RecalculateScores();
}

// Joined on the 3rd at 12:00, it waits if the clock says the 2nd, 11:00, but not at 13:00, when
// less than a day is missing. With no time left it doesn't wait either.
bool Leaderboard::WaitsForItsTime() const {
  const auto& joinedAt = Data().joinedAt;
  return joinedAt && *joinedAt > services_.dates.UtcNow().AddDays(1) && TimeLeft() > base::TimeSpan();
}

std::vector<Bot> Leaderboard::MakeRivals() const {
  const auto& rules = Rules();
  const auto names = services_.names.GetNames(rules.botsCount);
  const auto faces = services_.avatars.GetRandomAvatarIds(rules.botsCount);
  std::vector<Bot> rivals;
  std::vector<std::int32_t> configs;
  for (std::size_t i = 0; i < names.size() && !rules.botConfigs.empty(); ++i) {
    // The rules are dealt like cards from a shuffled deck, and a new deck is begun when one is
    // used up. With 3 entries and 7 rivals the first three differ, so do the next three, and the
    // seventh opens a third deck.
    if (configs.empty()) configs = Shuffled(rules.botConfigs.size());
    auto& rival = rivals.emplace_back();
    rival.name = names[i];
    if (i < faces.size()) rival.avatarId = faces[i];
    // Provisional, but it decides the order among equal scores in the first ranking.
    rival.rank = std::int32_t(i) + 1;
    rival.botConfigIndex = configs.back();
    configs.pop_back();
  }
  return rivals;
}

void Leaderboard::Complete() {
  if (services_.repository.Get(event_->Id())) services_.scheduler.CompleteEvent(event_->Id());
}

// ---- The race

void Leaderboard::SetPlayerScore(std::int32_t score) {
  if (score == PlayerScore()) return;
  Data().SetScore(score);
  // Sorts the rivals, so these must exist: Join() or MakeMissingRivals() has to come before.
  Rank();
  Save();
}

const std::vector<Bot>& Leaderboard::Rivals() const {
  static const std::vector<Bot> none;
  const auto& bots = Data().bots;
  return bots ? *bots : none;
}

Ranking Leaderboard::GetRanking() const {
  Ranking ranking;
  // Rank() leaves the player's rank out when it numbers the rivals, so none of them overwrites
  // this entry.
  ranking[PlayerRank()] = {ui::LocalizationUtils::GetLocalizedText("leaderboard.you", UserName),
                           services_.avatars.GetPlayerAvatarId(), PlayerRank(), PlayerScore()};
  for (const auto& rival : Rivals()) ranking[rival.rank] = {rival.name, rival.avatarId, rival.rank, rival.score};
  return ranking;
}

void Leaderboard::RecalculateScores(std::optional<base::DateTime> dateTimeOverride) {
  if (!IsJoined("recalculate scores")) return;
  LetRivalsPlay(dateTimeOverride.value_or(services_.dates.UtcNow()));
  Rank();
  Save();
}

void Leaderboard::LetRivalsPlay(base::DateTime now) {
  const auto& configs = Rules().botConfigs;
  auto& data = Data();
  for (auto& rival : *data.bots) {
    // A negative index becomes a huge unsigned number, so this one comparison catches both ends.
    if (!(std::size_t(rival.botConfigIndex) < configs.size())) continue;  // of a damaged file
    const auto& config = configs[std::size_t(rival.botConfigIndex)];
    const auto minutes = services_.playtime.CalculatePlaytime(*data.joinedAt, event_->EndAt(), now, config,
                                                              rival.lastRecalculationTimeStamp);
    // The time stamp stays as well, so the next call starts from the same moment.
    if (minutes <= 0) continue;
    rival.playtime += minutes;
    // A score never falls, even if the calculation now gives less than before.
    rival.SetScore(std::max(rival.score,
                            services_.scores.CalculateScore(rival.playtime, config, *data.joinedAt, event_->EndAt())));
    rival.lastRecalculationTimeStamp.emplace(now);
  }
}

// The rivals make room for the player.
void Leaderboard::Rank() {
  auto& data = Data();
  // Highest score first, and equal scores keep their former order. Negated in 64 bits, as the
  // lowest 32-bit number has no positive counterpart.
  std::ranges::sort(*data.bots, {}, [](const Bot& rival) { return std::pair(-std::int64_t{rival.score}, rival.rank); });
  const auto playersRank = CalculatePlayerRank();
  data.SetRank(playersRank);
  std::int32_t rank = 0;
  for (auto& rival : *data.bots) {
    // Steps over the player's place: with the player at 2, three rivals get 1, 3 and 4.
    if (++rank == playersRank) ++rank;
    rival.rank = rank;
  }
  data.botsChanged();
}

// Who has no points yet stands in the middle of those without any.
std::int32_t Leaderboard::CalculatePlayerRank() const {
  const auto score = PlayerScore();
  const auto better = [score](const Bot& rival) { return rival.score > score; };
  const auto& rivals = Rivals();
  const auto ahead = std::int32_t(std::ranges::count_if(rivals, better));
  // Only rivals with more points are ahead, so a tie goes to the player.
  if (score > 0) return ahead + 1;
  const auto count = std::int32_t(rivals.size());
  // With 9 rivals, 4 of them with points, it is 9 - 5 / 2 + 1 = 8: three of those without points
  // stand before the player and two behind.
  return count - (count - ahead) / 2 + 1;
}

LeaderboardChange Leaderboard::SubmitScore(std::int32_t scoreToAdd) {
  if (!IsJoined("submit score")) return {};
  // The rivals catch up before the old ranking is taken, so the difference between both rankings
  // comes from the player's points alone.
  LetRivalsPlay(services_.dates.UtcNow());
  Rank();
  LeaderboardChange change{PlayerRank(), GetRanking(), 0, {}};
  if (scoreToAdd > 0) {
    // Added in 64 bits, so that the sum can't overflow before ToPoints() brings it back.
    Data().SetScore(ToPoints(std::int64_t{PlayerScore()} + scoreToAdd));
    Rank();
  } else {
    // Zero ends up here too. Score and ranks stay, and both rankings in the answer are equal.
    Log("Tried to submit negative score: " + std::to_string(scoreToAdd) + ".");
  }
  Save();
  change.currentRank = PlayerRank();
  change.currentLeaderboard = GetRanking();
  return change;
}

// ---- Prizes and reports

std::vector<LeaderboardReward> Leaderboard::GetRewards(std::int32_t rank) const {
  const auto& activities = event_->eventModel->activities;
  if (activities.empty() || !activities[0].flexible) return {};
  const auto& ranked = activities[0].flexible->rankedRewards;
  // Ranks count from 1, the list from 0. A rank beyond the list simply has no prize.
  if (rank < 1 || std::size_t(rank) > ranked.size()) return {};
  std::vector<LeaderboardReward> rewards;
  for (const auto& item : ranked[std::size_t(rank) - 1].rewards)
    if (item.quantity > 0) rewards.push_back({item.itemType, item.quantity});  // a prize takes nothing away
  return rewards;
}

void Leaderboard::ClaimRewards() {
  Data().SetRewardsClaimed(true);
  Save();
}

void Leaderboard::SendProgressEvent(std::int32_t pointsReceived, std::int32_t positionProgress,
                                    const std::string& screenName, std::int32_t round, bool lastRound) const {
  const auto [first, second, third] = CalculateTopScores();
  services_.analytics.SendEventProgressLeaderboardEvent(
      screenName, positionProgress, pointsReceived, PlayerScore(), PlayerRank(),
      std::int32_t(TimeLeft().TotalMinutes()), event_->Type(), first, second, third, std::to_string(event_->Id()),
      event_->ConfigRef(), round, lastRound);
}

// Sent when the scheduler reports the event's end, whereas SendCompleteEvent() goes out once the
// player has been paid.
void Leaderboard::SendEndEvent() const {
  const auto [first, second, third] = CalculateTopScores();
  services_.analytics.SendEventEndLeaderboardEvent(PlayerScore(), PlayerRank(), first, second, third, event_->Id(),
                                                   event_->Type(), "finished_no_match", event_->ConfigRef());
}

void Leaderboard::SendCompleteEvent() const {
  const auto [first, second, third] = CalculateTopScores();
  services_.analytics.SendEventCompleteLeaderboardEvent(PlayerScore(), PlayerRank(), first, second, third, event_->Id(),
                                                        event_->Type(), "finished_with_match", event_->ConfigRef());
}

std::array<std::int32_t, 3> Leaderboard::CalculateTopScores() const {
  if (!IsJoined("calculate top scores")) return {};
  std::vector<std::int32_t> scores{PlayerScore()};
  for (const auto& rival : Rivals()) scores.push_back(rival.score);
  // Filled up with zeros, since the sort below needs three elements: 40 for the player and 70 for
  // a single rival give 70, 40, 0.
  scores.resize(std::max<std::size_t>(scores.size(), 3));
  std::ranges::partial_sort(scores, scores.begin() + 3, std::greater());
  return {scores[0], scores[1], scores[2]};
}

// ---- The event

Leaderboard::CustomData& Leaderboard::Data() const {
  // Created at first use, even by a mere question, so callers needn't check for null.
  auto* data = event_->GetCustomData<CustomData>();
  return data ? *data : event_->SetCustomData<CustomData>();
}

const liveops::events::LeaderboardSchema& Leaderboard::Rules() const {
  static const liveops::events::LeaderboardSchema none;
  const auto* schema = event_->GetSchema<liveops::events::LeaderboardSchema>();
  return schema ? *schema : none;
}

bool Leaderboard::IsJoined(const char* whatFor) const {
  // Both are needed: LetRivalsPlay() dereferences the list and the date without a check.
  if (Data().bots && Data().joinedAt) return true;
  Log(std::string("Tried to ") + whatFor + " for event that is not joined: " + std::to_string(event_->Id()) + ".");
  return false;
}

}  // namespace leaderboards
