#pragma once
#include <string>
#include <vector>

#include "engine/movement/timeline.h"
#include "engine/ui/picture.h"

namespace meta {

// Spins through faces like a slot machine before it stops at one.
class AvatarCarouselAnimation : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> mask;
  engine::Ref<engine::SceneObject> scroller;
  engine::Ref<engine::Picture> pictureA;  // comes into view
  engine::Ref<engine::Picture> pictureB;  // leaves it
  engine::Vector2 maskScrollSize;
  float moveAmount = 0;
  float moveDuration = 0.1f;
  float lastStepDuration = 0.3f;
  float punchScale = 0.1f;
  float punchScaleDuration = 0.3f;

  // Lands on this picture after so many seconds of spinning; starts by itself unless it becomes part of another.
  engine::TimelinePtr AnimateCarousel(engine::SpritePtr target, float duration);

 protected:
  void Created() override;

 private:
  void ReadAvatars();
  engine::SpritePtr RandomAvatar() const;
  void MoveOn(engine::SpritePtr next);
  void BackToStart();

  std::vector<engine::SpritePtr> avatars_;
  engine::Vector2 scrollerStart_;
  engine::Vector2 maskStartSize_;
};
BOOST_DESCRIBE_STRUCT(AvatarCarouselAnimation, (engine::Component),
                      (mask, scroller, pictureA, pictureB, maskScrollSize, moveAmount, moveDuration, lastStepDuration,
                       punchScale, punchScaleDuration))

}  // namespace meta
