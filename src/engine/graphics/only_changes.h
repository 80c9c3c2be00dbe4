#pragma once
#include <utility>
#include <vector>

#include "engine/graphics/display.h"

namespace engine {

// Draws only what differs from what one sees already: a picture that stands still costs nothing.
template <class TDisplay>
class OnlyChanges : public TDisplay {
 public:
  using TDisplay::TDisplay;

  bool Show(const Frame& frame) override {
    std::vector<int> editions;
    for (const auto& batch : frame.batches) editions.push_back(batch.texture->Edition());
    if (!isSpoilt_ && editions == editions_ && frame == shown_) return false;
    isSpoilt_ = false;
    shown_ = frame;
    editions_ = std::move(editions);
    return TDisplay::Show(frame);
  }
  void Refresh() override { isSpoilt_ = true; }

 private:
  Frame shown_;
  std::vector<int> editions_;  // of its textures
  bool isSpoilt_ = true;
};

}  // namespace engine
