/*
 * Turns what happens to an object into playing, pausing or stopping sounds. Each occurrence passes
 * through Happened, which compares it with the three lists; Play then picks a slot and remembers
 * it in currentIndex_, which Pause and Stop rely on. Players with the same staticId share their
 * position through a map in the context. Without a sound manager, nothing is played.
 */
#include "device/sound/sound_effect_player.h"

#include <algorithm>
#include <map>

#include "engine/ui/selectable.h"

namespace device {

namespace {

struct StaticIndices {
  std::map<std::string, int> byId;
};

std::map<std::string, int>& Indices() { return base::Context::Current().Get<StaticIndices>().byId; }

ISoundManager* Sounds() { return base::Context::Current().Find<ISoundManager>(); }

}  // namespace

bool BaseSoundEffectPlayer::HasFlag(const Occurrences& state, Occurrence flag) {
  return std::ranges::find(state, flag) != state.end();
}

void BaseSoundEffectPlayer::Disabled() {
  // Objects are disabled on quitting as well, and that shouldn't set off sounds.
  if (!isQuitting_) Happened(Occurrence::Disable);
}

void BaseSoundEffectPlayer::Touched(Occurrence occurrence) {
  const auto* selectable = Object().Find<engine::Selectable>();
  // A control that can't be used stays silent when touched; an object without a Selectable always
  // reacts.
  if (!selectable || selectable->IsInteractable()) Happened(occurrence);
}

void BaseSoundEffectPlayer::Happened(Occurrence occurrence) {
  // The lists are independent, so one occurrence may do several things, in this order, with
  // stopping last.
  if (HasFlag(playOn, occurrence)) Play();
  if (HasFlag(pauseOn, occurrence)) Pause();
  if (HasFlag(stopOn, occurrence)) Stop();
}

void BaseSoundEffectPlayer::Play() {
  const auto& names = SoundEffects();
  if (names.empty() || !Sounds()) return;
  // Remembered before the check, so a sequence moves past an invalid slot next time instead of
  // sticking to it.
  currentIndex_ = NextIndex(int(names.size()));
  const auto& name = names[std::size_t(currentIndex_)];
  if (!Sounds()->IsWhole(name))
    return base::Context::Current().Log().Error("Invalid Sound Effect in slot " + std::to_string(currentIndex_) +
                                                " of " + Name() + "'s Sound Effect Player.");
  Sounds()->PlaySoundEffect(name, {loop, fadeInDuration, fadeOutDuration});
}

void BaseSoundEffectPlayer::Pause() {
  if (currentIndex_ != -1 && Sounds()) Sounds()->PauseSoundEffect(SoundEffects()[std::size_t(currentIndex_)]);
}

void BaseSoundEffectPlayer::Stop() {
  if (currentIndex_ != -1 && Sounds()) Sounds()->StopSoundEffect(SoundEffects()[std::size_t(currentIndex_)]);
}

int BaseSoundEffectPlayer::NextIndex(int count) const {
  if (count < 2) return 0;
  if (playOrder == Order::Random) return base::Context::Current().Randomness().Next(count);
  // Starting from -1, three sounds give 0, 1, 2 and then 0 again.
  if (!HasStaticIndex()) return (currentIndex_ + 1) % count;
  // The first player with this id creates the entry from its own position. If it then plays slot
  // 0, the next player with the id plays slot 1.
  auto& index = Indices().try_emplace(staticId, currentIndex_).first->second;
  // Compared with this player's own count, as the lists may differ in length: a shared 4 in a list
  // of three gives 0.
  return index = index + 1 < count ? index + 1 : 0;
}

void BaseSoundEffectPlayer::ResetIndex() {
  currentIndex_ = -1;
  const auto shared = Indices().find(staticId);
  // Resets the position for all players with this id, not just this one.
  if (HasStaticIndex() && shared != Indices().end()) shared->second = -1;
}

const BaseSoundEffectPlayer::Names& SoundEffectPlayerFromProvider::SoundEffects() {
  // An empty answer isn't remembered as final: the provider is asked again next time.
  if (soundEffects_.empty()) soundEffects_ = soundEffectsProvider_->GetSoundEffects();
  return soundEffects_;
}

void SoundEffectPlayerFromProvider::SetSoundEffectsProvider(std::shared_ptr<const ISoundEffectsProvider> provider) {
  if (!provider) return base::Context::Current().Log().Error("soundEffectsProvider can not be null.");
  // The order matters: Stop needs the old index and the old names to find the playing sound.
  // Clearing the names makes SoundEffects() ask the new provider.
  Stop();
  ResetIndex();
  soundEffects_.clear();
  soundEffectsProvider_ = std::move(provider);
}

}  // namespace device
