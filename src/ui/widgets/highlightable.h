#pragma once
#include <memory>

#include "engine/movement/ease.h"
#include "engine/ui/graphic.h"

namespace ui {

class TweenAnimation;

// Light over or behind something that the player should notice. The caller plays the animations.
class Highlightable : public engine::Component {
 public:
  engine::Ref<engine::Graphic> graphic;
  float fadeInDuration = 1;
  engine::Ease fadeInEase = engine::Ease::Linear;
  float fadeOutDuration = 1;
  engine::Ease fadeOutEase = engine::Ease::Linear;

  void Init() { Disable(); }
  void Enable();
  void Disable();
  // Comes and goes for a while, then stays.
  std::shared_ptr<TweenAnimation> Pulse();
  // Comes and stays.
  std::shared_ptr<TweenAnimation> Highlight();
  std::shared_ptr<TweenAnimation> FadeOut();

 private:
  std::shared_ptr<TweenAnimation> MakeAnimation();
  void KillAnimation();

  std::shared_ptr<TweenAnimation> highlightAnimation_;
};
BOOST_DESCRIBE_STRUCT(Highlightable, (engine::Component),
                      (graphic, fadeInDuration, fadeInEase, fadeOutDuration, fadeOutEase))

}  // namespace ui
