/*
 * Keeps which avatar each seat wears, with the player at seat 0. Initialize loads bank, state and
 * config; after that, lookups work from memory, and each change to the state is saved at once. The
 * default avatar stands in wherever an id is unknown or the feature is off.
 */
#include "meta/avatars/avatars_customisation_manager.h"

#include <algorithm>
#include <utility>

#include "base/context.h"
#include "base/seeded_random.h"
#include "game/kernel/players.h"
#include "game/utils.h"

namespace meta {

AvatarsCustomisationManager::AvatarsCustomisationManager(ConfigSource& configSource, BankSource& bankSource,
                                                         StateSource& stateSource)
    : configSource_(configSource), bankSource_(bankSource), stateSource_(stateSource) {
  updated_ = configSource_.Updated().Subscribe([this](auto& config) { config_ = config; });
}

void AvatarsCustomisationManager::Initialize() {
  avatars_.clear();
  // Names serve as ids, so the first avatar of a name wins and later ones are dropped.
  for (auto& avatar : bankSource_.Load().result.avatars)
    if (!std::ranges::count(avatars_, avatar.name, &Avatar::name)) avatars_.push_back(avatar);
  state_ = stateSource_.Load().result;
  // Brings the list to one entry per seat: missing ones become the default, surplus ones are cut
  // off. Access by seat relies on this.
  state_.playerAvatarIds.resize(game::Players::PlayerCount, std::string(DefaultAvatarId));
  config_ = configSource_.Load().result;
}

std::string AvatarsCustomisationManager::GetAvatarIcon(std::int32_t seat) const {
  return GetAvatarIcon(state_.playerAvatarIds.at(seat));
}

std::string AvatarsCustomisationManager::GetAvatarIcon(std::string_view id) const {
  // While the feature is off, every id leads to the default icon; if the bank lacks that as well,
  // the result is an empty string.
  auto found = Enabled() ? std::ranges::find(avatars_, id, &Avatar::name) : avatars_.end();
  if (found == avatars_.end()) found = std::ranges::find(avatars_, DefaultAvatarId, &Avatar::name);
  return found == avatars_.end() ? std::string() : found->icon;
}

void AvatarsCustomisationManager::SetPlayerAvatarId(std::string_view avatarId) {
  auto& ids = state_.playerAvatarIds;
  // The twin is another seat that already wears the chosen avatar; it takes over the player's old
  // one. From a, b, c, choosing c gives c, b, a. The default may be worn by several seats, so it
  // has no twin.
  const auto twin = avatarId == DefaultAvatarId ? ids.end() : std::ranges::find(ids.begin() + 1, ids.end(), avatarId);
  const auto old = std::exchange(ids.front(), std::string(avatarId));
  // An old default isn't passed on; the twin gets a face from the bank instead. The player's new
  // id is already in place, so it is no candidate.
  if (twin != ids.end()) *twin = old == DefaultAvatarId ? UnwornAvatarId() : old;
  stateSource_.Save(state_);
}

// As long as there is one.
std::string AvatarsCustomisationManager::UnwornAvatarId() const {
  const auto candidates = GetRandomAvatarIds(game::Players::PlayerCount - 1);
  const auto isWorn = [&](auto& id) { return std::ranges::count(state_.playerAvatarIds, id) > 0; };
  const auto unworn = std::ranges::find_if_not(candidates, isWorn);
  // If all candidates are worn, which takes a small bank, the first one is worn twice.
  return unworn == candidates.end() ? candidates.front() : *unworn;
}

void AvatarsCustomisationManager::RandomizeOtherPlayersAvatars() {
  std::ranges::move(GetRandomAvatarIds(game::Players::PlayerCount - 1), state_.playerAvatarIds.begin() + 1);
  stateSource_.Save(state_);
}

std::vector<std::string> AvatarsCustomisationManager::GetRandomAvatarIds(std::int32_t count) const {
  auto candidates = Candidates();
  std::vector<std::string> ids;
  base::SeededRandom random(base::Context::Current().Randomness().Next(INT32_MAX));
  // Each round deals out the shuffled candidates once, so repeats come only when they run out: 5
  // ids from 2 candidates are dealt as 2, 2 and 1.
  for (auto missing = static_cast<std::size_t>(std::max(count, 0)); missing > 0;
       missing -= std::min(missing, candidates.size())) {
    game::Utils::Shuffle(candidates, random);
    ids.insert(ids.end(), candidates.begin(), candidates.begin() + std::min(missing, candidates.size()));
  }
  return ids;
}

std::vector<std::string> AvatarsCustomisationManager::Candidates() const {
  std::vector<std::string> candidates;
  for (auto& avatar : avatars_)
    if (Enabled() && avatar.name != DefaultAvatarId && avatar.name != GetPlayerAvatarId())
      candidates.push_back(avatar.name);
  // An empty list would keep the loop in GetRandomAvatarIds from ending, as nothing would be taken
  // off the missing count.
  if (candidates.empty()) candidates.emplace_back(DefaultAvatarId);
  return candidates;
}

void AvatarsCustomisationManager::MarkFtueFlowAsShown() {
  state_.ftueFlowShown = true;
  stateSource_.Save(state_);
}

}  // namespace meta
