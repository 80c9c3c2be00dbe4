/*
 * Blends clips into the properties of an object and of those below it. Each property is one
 * target, shared by all clips that move it, and each input lists the targets of its tracks by
 * number. Showing first binds the clips added since the last time, then sums the weighted curve
 * values in each target and sets the results.
 */
#include "engine/movement/clip_mixer.h"

#include <algorithm>

#include "base/context.h"
#include "engine/movement/clip_property.h"

namespace engine {

struct ClipMixer::Target {
  std::string object, name;
  ClipProperty property;
  // Its value when the target was found, which is at the first Show after the clip was added.
  float original;
  float sum = 0;
  float weight = 0;
  bool isMoved = false;
};

ClipMixer::ClipMixer(SceneObject& root, Rest rest) : root_(root), rest_(rest) {}
ClipMixer::~ClipMixer() = default;

int ClipMixer::Add(ClipPtr clip) {
  inputs_.push_back({.clip = std::move(clip), .targets = {}});
  return Count() - 1;
}

void ClipMixer::Bind(Input& input) {
  if (!input.clip) return;
  // Every track gets an entry, even if it leads nowhere, because Show uses one index for tracks
  // and targets.
  for (const auto& track : input.clip->curves.tracks) {
    input.targets.push_back(FindTarget(track));
    if (input.targets.back() < 0)
      base::Context::Current().Log().Warning(root_->Path() + ": the clip " + input.clip->name + " moves \"" +
                                             track.object + "." + track.property + "\", which isn't there");
  }
}

int ClipMixer::FindTarget(const ClipTracks::Track& track) {
  for (std::size_t i = 0; i < targets_.size(); ++i)
    if (targets_[i].object == track.object && targets_[i].name == track.property) return int(i);
  auto* object = root_->FindChild(track.object);
  const auto property = object ? ClipProperty::Find(*object, track.property) : std::nullopt;
  if (!property) return -1;
  targets_.push_back({track.object, track.property, *property, property->Get()});
  return int(targets_.size()) - 1;
}

void ClipMixer::Show() {
  if (!root_) return;
  while (bound_ < inputs_.size()) Bind(inputs_[bound_++]);
  for (auto& target : targets_) target.sum = target.weight = 0;
  for (const auto& input : inputs_) {
    if (input.weight <= 0) continue;
    for (std::size_t i = 0; i < input.targets.size(); ++i) {
      if (input.targets[i] < 0) continue;
      auto& target = targets_[std::size_t(input.targets[i])];
      const auto& curve = input.clip->curves.tracks[i].curve;
      target.sum += input.weight * (target.property.IsSwitch() ? curve.HeldAt(input.time) : curve.At(input.time));
      target.weight += input.weight;
    }
  }
  for (auto& target : targets_) {
    // With Rest::Original, a target that has just lost its last clip is set once more, to its
    // original value, and then left alone. With Rest::Shared it is skipped, so the division below
    // never meets a weight of 0.
    const bool wasMoved = std::exchange(target.isMoved, target.weight > 0);
    if (!target.property.IsAlive() || (!target.isMoved && (!wasMoved || rest_ == Rest::Shared))) continue;
    // A clip at weight 0.5 with the value 10 over an original 2 gives 5 / 0.5 = 10 when shared,
    // otherwise 5 + 0.5 * 2 = 6.
    if (rest_ == Rest::Shared || target.weight > 1)
      target.property.Set(target.sum / target.weight);
    else
      target.property.Set(target.sum + (1 - target.weight) * target.original);
  }
}

}  // namespace engine
