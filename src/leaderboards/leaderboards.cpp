/*
 * Decides which race the player is in, adds the points of won games and pays the prize at the end.
 * Init() loads the saved state, builds the list of competitions from the stored events and resumes
 * a joined one; it has to run before the rest. After that UpdateActiveLeaderboard() leads from one
 * race to the next: finish, pick, start. The saved state repeats the active event's id and score,
 * so that it can repair an event file that is out of date, and it remembers which event was paid.
 */
#include "leaderboards/leaderboards.h"

#include <algorithm>
#include <utility>

#include "analytics/i_event_names.h"
#include "base/attempt.h"
#include "game/app/game_config.h"

namespace leaderboards {
namespace {

using liveops::events::Event;
using liveops::events::EventState;
using liveops::events::OnboardingState;

constexpr auto eventType = "leaderboard";

// Events without the right schemas never get into the list, which is why later code dereferences a
// schema without asking.
bool IsLeaderboard(const Event& event) {
  return event.Type() == eventType && event.GetSchema<liveops::events::LeaderboardSchema>() &&
         (!event.HasOnboarding() || event.GetOnboardingSchema<liveops::events::LeaderboardOnboardingSchema>());
}

}  // namespace

Leaderboards::Leaderboards(Services services) : services_(std::move(services)) {
  auto& scheduler = services_.competition.scheduler;
  // Captured by value below, because the subscriptions live longer than this constructor.
  const auto is = [](std::int32_t id) { return [id](const auto& each) { return each->Event().Id() == id; }; };
  configUpdated_ = services_.config.Updated().Subscribe([this](const LeaderboardConfig& config) { config_ = config; });
  ended_ = scheduler.EventEnded().Subscribe([this, is](std::int32_t id) {
    const auto found = std::ranges::find_if(all_, is(id));
    if (found != all_.end()) (*found)->SendEndEvent();
  });
  // Only the list forgets it. An active race is held by active_ as well and goes on until it is
  // finished.
  removed_ = scheduler.EventRemoved().Subscribe([this, is](std::int32_t id) { std::erase_if(all_, is(id)); });
}

void Leaderboards::Init() {
  state_ = services_.state.Load().result;
  config_ = services_.config.Load().result;
  // Not before the state is known: whoever rebuilds writes it.
  initialized_ = services_.events.Initialized().Subscribe([this] { Rebuild(); });
  // Also at once, so that SelectActive() has a list to choose from.
  Rebuild();
  SelectActive();
}

// ---- Which competitions there are

// An event that is stored anew has new rules, and so a new competition; all others go on.
void Leaderboards::Rebuild() {
  // Holding the old competitions also keeps their events alive, so no new event can turn up at an
  // old address and pass for a known one. The active race isn't exchanged here, even if its event
  // was stored anew.
  const auto before = std::exchange(all_, {});
  for (const auto& event : services_.competition.repository.FindAll(IsLeaderboard)) {
    const auto known = std::ranges::find_if(before, [&](const auto& each) { return &each->Event() == event.get(); });
    all_.push_back(known == before.end() ? Make(event) : *known);
  }
  TellDelivered();
}

std::shared_ptr<Leaderboards::Competition> Leaderboards::Make(const Leaderboard::TimedEvent& event) const {
  auto competition = std::make_shared<Competition>(event, services_.competition);
  if (event->HasOnboarding())
    competition->onboarding.emplace(event, services_.onboarding, services_.inventory, services_.experience);
  return competition;
}

void Leaderboards::TellDelivered() {
  auto& delivered = state_.deliveredEventIds;
  for (const auto& competition : all_) {
    const auto& event = competition->Event();
    // Each id is reported once, across launches too, as the list of ids belongs to the saved
    // state.
    if (std::ranges::find(delivered, event.Id()) != delivered.end()) continue;
    delivered.push_back(event.Id());
    services_.competition.analytics.SendEventDeliveredLeaderboardEvent(std::to_string(event.Id()), event.ConfigRef(),
                                                                       event.Type());
  }
  SaveState();
}

// The player goes on in a race that was joined, or is paid for one that has ended meanwhile.
void Leaderboards::SelectActive() {
  // A copy, because Complete() calls the scheduler, and an event removed in answer would be erased
  // from all_ in the middle of the loop.
  const auto all = all_;
  for (const auto& competition : all) {
    const auto id = competition->Event().Id();
    // The first joined race is taken, and a later one replaces it only if the saved state names
    // it: of 7 and 9 it is 9 if activeEventId is 9, otherwise 7.
    const bool goesOn = competition->Is(EventState::Joined) && !competition->WaitsForItsTime();
    if (id == state_.paidEventId)
      competition->Complete();  // the app was killed before the event's own file had it
    else if (goesOn && (!active_ || id == state_.activeEventId))
      active_ = competition;
  }
  if (!active_) return;
  // Before TakePoints(), which may rank the rivals and so needs them.
  active_->MakeMissingRivals();
  TakePoints();
}

// The event's own file may be older than the player's state, or lost.
void Leaderboards::TakePoints() {
  const auto id = active_->Event().Id();
  // The saved score counts only for the same event; a new race keeps what its own data says.
  // Afterwards state and event agree.
  if (state_.activeEventId == id && state_.score) active_->SetPlayerScore(*state_.score);
  state_.activeEventId = id;
  state_.score = active_->PlayerScore();
}

Leaderboards::Competition* Leaderboards::NewcomersCompetition() const {
  const auto found = std::ranges::find_if(
      all_, [](const auto& each) { return each->onboarding.has_value() && each->Is(EventState::Started); });
  return found == all_.end() ? nullptr : found->get();
}

OnboardingState Leaderboards::Onboarding() const { return services_.onboarding.GetState(eventType); }

// ---- How things stand

enum ILeaderboards::State Leaderboards::State() {
  // Asked before anything else, so a race already joined goes on even when experience is switched
  // off.
  if (active_) return active_->IsOver() ? State::Finished : State::Active;
  if (!services_.experience.Enabled()) return State::Disabled;
  // Without any competition nothing is locked, whatever the player's level: the answer is NoEvent.
  const bool isNew = !all_.empty() && Onboarding() != OnboardingState::OnboardingCompleted;
  return isNew && LevelOf(services_.inventory, services_.experience) < UnlockLevel() ? State::Locked : State::NoEvent;
}

std::int32_t Leaderboards::UnlockLevel() const {
  if (!services_.experience.Enabled()) return 0;
  const auto* first = NewcomersCompetition();
  if (!first) return config_.unlockLevel;
  // The newcomers' own rule takes precedence over the remote config. The schema exists, as
  // IsLeaderboard() demands it of events with onboarding.
  return first->Event().GetOnboardingSchema<liveops::events::LeaderboardOnboardingSchema>()->unlockLevel;
}

std::vector<LeaderboardReward> Leaderboards::Reward() const {
  return active_ ? active_->GetRewards(active_->PlayerRank()) : std::vector<LeaderboardReward>();
}

void Leaderboards::Refresh() {
  if (active_) active_->RecalculateScores();
}

bool Leaderboards::ShouldHighlightEvent() const {
  if (!active_) return false;
  // Until the introduction was shown or a first race completed, the event is highlighted again and
  // again; later, once for each race.
  return (!state_.isFirstEventCompleted && !state_.ftueIsShown) || !active_->IsHighlighted();
}

void Leaderboards::MarkEventAsHighlighted() {
  if (active_) active_->MarkAsHighlighted();
}

void Leaderboards::Mark(bool& flag) {
  flag = true;
  SaveState();
}

// ---- The game

std::optional<LeaderboardChange> Leaderboards::CountGame(const game::GameResult& result,
                                                         const game::GameConfig& config) {
  // No race, a game without experience or a lost one: nothing is counted, and isGameCounted stays
  // as it is.
  if (!active_ || !config.XpEnabled() || result.Winner() != game::Players::ThisTeam) return std::nullopt;
  std::optional<LeaderboardChange> change;
  base::Attempt("A won game in the race", [&] {
    const auto points = GetGameWinScore(std::int32_t(config.ScoreTarget()), config.HardModeEnabled());
    change = IncreasePlayerScore(points);
    // After the points were added, so the report carries the new total and rank.
    SendProgressEvent(points, analytics::VelmorScreenNames::GameEndWin, std::int32_t(result.RoundResults()->size()),
                      true);
  });
  return change;
}

std::int32_t Leaderboards::GetGameWinScore(std::int32_t scoreTarget, bool hardModeEnabled) {
  if (!active_) return 0;
  // Any target but 500 picks the one for 250 here, but it is used only for the two usual targets.
  auto& debugReward = scoreTarget == 500 ? debug500GameReward_ : debug250GameReward_;
  const bool isUsual = scoreTarget == 250 || scoreTarget == 500;
  // Used up by one game: -1 switches it off again.
  if (isUsual && debugReward > 0) return std::exchange(debugReward, -1);
  const auto& rules = *active_->Event().GetSchema<liveops::events::LeaderboardSchema>();
  // Hard mode comes on top of the target's reward. With 10 for a 250 game and 5 for hard mode, a
  // hard 250 game brings 15, and a hard game to any unusual target 5.
  std::int64_t score = hardModeEnabled ? rules.hardModeScoreReward : 0;
  if (isUsual) score += scoreTarget == 250 ? rules.classic250ScoreReward : rules.classic500ScoreReward;
  return ToPoints(score);
}

LeaderboardChange Leaderboards::IncreasePlayerScore(std::int32_t value) {
  if (!active_) return {};
  // A made-up change takes the place of the real one, so the player's score doesn't grow then.
  auto change = TakeDebugChange();
  if (!change) change = active_->SubmitScore(value);
  state_.score = active_->PlayerScore();
  // Tells OnEventHandler() that this game already has its points.
  state_.isGameCounted = true;
  SaveState();
  return *change;
}

// The points of a won game count as soon as its result is shown, long before it ends.
void Leaderboards::OnEventHandler(const game::GameFinishEvent& event) {
  if (!state_.isGameCounted) CountGame(event.gameResult, game::GameConfig(event.game.config));
  // Cleared in either case, since CountGame() may just have set it and the next game must start
  // uncounted.
  state_.isGameCounted = false;
  SaveState();
}

// Made up: the competition stays as it is.
std::optional<LeaderboardChange> Leaderboards::TakeDebugChange() {
  const auto& rivals = active_->Rivals();
  const auto count = std::int32_t(rivals.size()) + 1;
  // Outside the ranking, as -1 is, there is nothing to make up.
  if (debugPositionAfterWin_ < 1 || debugPositionAfterWin_ > count) return std::nullopt;
  const auto position = std::exchange(debugPositionAfterWin_, -1);
  LeaderboardChange change{active_->PlayerRank(), active_->GetRanking(), position, {}};
  auto rival = rivals.begin();
  // With 3 rivals and position 2 the scores are 300, 200, 100 and 0, and the player has 200. One
  // place is the player's, so the rivals fill the others exactly.
  for (std::int32_t rank = 1; rank <= count; ++rank) {
    auto& entry = change.currentLeaderboard[rank];
    if (rank == position) {
      entry = change.oldLeaderboard[change.oldRank];
    } else {
      entry = {rival->name, rival->avatarId, rank, 0};
      ++rival;
    }
    entry.rank = rank;
    entry.score = (count - rank) * 100;
  }
  return change;
}

void Leaderboards::SendProgressEvent(std::int32_t pointsReceived, std::string screenName, std::int32_t round,
                                     bool lastRound) {
  if (!active_) return;
  // Going up counts as positive: from rank 5 to rank 3 is 2. The new rank is stored only after
  // sending, as the base of the next report.
  const auto rank = active_->PlayerRank();
  active_->SendProgressEvent(pointsReceived, state_.previousProgressRank - rank, screenName, round, lastRound);
  state_.previousProgressRank = rank;
  SaveState();
}

// ---- From one to the next

// Whatever goes wrong costs the race, and not the next game.
std::vector<LeaderboardReward> Leaderboards::UpdateActiveLeaderboard() {
  std::vector<LeaderboardReward> paid;
  base::Attempt("The way to the next race", [&] {
    // active_ is empty before anything is paid, so a failure in Finish() doesn't leave the race
    // active.
    if (active_ && active_->IsOver()) paid = Finish(std::exchange(active_, nullptr));
    // Or the player would take part in no other until then.
    if (active_ && active_->WaitsForItsTime()) active_ = nullptr;
    if (!active_) SelectActive();  // another that had to wait
    const auto state = State();
    // A race just selected may be over already; then the next call pays for it.
    if (active_ || state == State::Disabled || state == State::Locked) return;
    if (const auto candidates = StartedLeaderboards(); !candidates.empty()) Start(candidates.front());
  });
  return paid;
}

// The newcomers' competition comes first, and keeps all others waiting until the player may join it.
Leaderboards::Competitions Leaderboards::StartedLeaderboards() const {
  const bool isNewcomer = Onboarding() != OnboardingState::OnboardingCompleted && NewcomersCompetition();
  // Newcomers wait until their onboarding is past Foreshadowing, all others until the cooldown is
  // over.
  if (isNewcomer ? Onboarding() <= OnboardingState::Foreshadowing : services_.onboarding.IsCooldowning(eventType))
    return {};
  // The first common race must have at least as much time left as the last newcomers' race lasted,
  // which Finish() noted in seconds: after one of 172800 seconds, a race with a day left is passed
  // over. Later an hour is enough.
  const auto leastTimeLeft =
      state_.completedFirstCommonEvent ? base::TimeSpan::FromHours(1) : base::TimeSpan::FromSeconds(state_.duration);
  const auto now = services_.competition.dates.UtcNow();
  Competitions candidates;
  for (const auto& each : all_) {
    // A clock that was ahead may have started it too early.
    const bool hasStarted = each->Is(EventState::Started) && each->Event().StartAt() <= now;
    const bool isOpen = hasStarted && each != active_ && !each->IsOver();
    // The newcomers' race is wanted however little time it has left.
    const bool isWanted = isNewcomer ? each.get() == NewcomersCompetition() : each->TimeLeft() >= leastTimeLeft;
    // The server may have changed the rules after they were checked.
    if (isOpen && isWanted && !each->Event().ValidateSchemas().IsError()) candidates.push_back(each);
  }
  return candidates;
}

void Leaderboards::Start(std::shared_ptr<Competition> competition) {
  active_ = std::move(competition);
  // Otherwise SelectActive() would take it for paid at the next launch and complete it.
  if (state_.paidEventId == active_->Event().Id()) state_.paidEventId = -1;  // announced anew
  // Creates the rivals that TakePoints() may have to rank; the rank noted after that is the base
  // for the first progress report.
  active_->Join();
  TakePoints();
  state_.previousProgressRank = active_->PlayerRank();
  SaveState();
  const auto& event = active_->Event();
  // Only ever forward: an onboarding that has got further isn't set back.
  if (event.HasOnboarding() && Onboarding() < OnboardingState::TutorialStarted)
    services_.onboarding.SetState(eventType, OnboardingState::TutorialStarted);
  services_.competition.analytics.SendEventStartLeaderboardEvent("Game_Screen", std::to_string(event.Id()),
                                                                 event.ConfigRef(), event.Type(),
                                                                 std::int32_t(active_->TimeLeft().TotalMinutes()));
}

// The prize and its end for the player reach the disk together, before the event's own file changes: so it is paid
// once, whenever the app is killed, and not again after an error.
std::vector<LeaderboardReward> Leaderboards::Finish(const std::shared_ptr<Competition>& competition) {
  const auto& event = competition->Event();
  state_.activeEventId = -1;
  state_.paidEventId = event.Id();
  // Read while the race still stands as the player left it, before its event is completed.
  auto prize = competition->GetRewards(competition->PlayerRank());
  meta::InventoryHelper::Claim(services_.inventory, prize);
  // The duration becomes the yardstick for the first common race in StartedLeaderboards(); any
  // race without onboarding ends that stage.
  if (const auto* schema = event.GetOnboardingSchema<liveops::events::LeaderboardOnboardingSchema>())
    state_.duration = std::int32_t(schema->duration.TotalSeconds());
  else
    state_.completedFirstCommonEvent = true;
  state_.isFirstEventCompleted = true;
  SaveState();
  services_.preferences.Save();
  // If the app is killed from here on, SelectActive() finds paidEventId at the next launch and
  // completes the event without paying again.
  competition->ClaimRewards();
  competition->Complete();
  competition->SendCompleteEvent();
  return prize;
}

}  // namespace leaderboards
