#pragma once
#include <memory>
#include <vector>

#include "engine/movement/clip.h"

namespace engine {

// A mix of clips that is driven by hand: set the weights and times, then Show. For a group of looks of which each is a
// clip. Two mixers shouldn't move the same property.
class ClipMixer {
 public:
  // What is missing to a weight of 1, counted over the clips that move a property.
  enum class Rest {
    Original,  // is filled with its value before the first Show
    Shared,    // is made up by those clips; what none of them moves stays as it is
  };
  explicit ClipMixer(SceneObject& root, Rest rest = Rest::Original);
  ~ClipMixer();

  // Returns its number, from 0; a missing clip moves nothing.
  int Add(ClipPtr clip);
  int Count() const { return int(inputs_.size()); }
  const ClipPtr& ClipAt(int input) const { return inputs_[std::size_t(input)].clip; }

  float Weight(int input) const { return inputs_[std::size_t(input)].weight; }
  void SetWeight(int input, float weight) { inputs_[std::size_t(input)].weight = weight; }
  // In seconds.
  float Time(int input) const { return inputs_[std::size_t(input)].time; }
  void SetTime(int input, float time) { inputs_[std::size_t(input)].time = time; }

  void Show();

 private:
  struct Target;
  struct Input {
    ClipPtr clip;
    float time = 0;
    float weight = 0;
    std::vector<int> targets;  // one for each of its curves; below 0 where that leads nowhere
  };
  void Bind(Input& input);
  int FindTarget(const ClipTracks::Track& track);

  Ref<SceneObject> root_;
  Rest rest_;
  std::vector<Input> inputs_;
  std::size_t bound_ = 0;
  std::vector<Target> targets_;
};

}  // namespace engine
