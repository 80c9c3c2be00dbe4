#pragma once
#include "engine/movement/clip_player.h"
#include "table/animations/animations_configs.h"
#include "ui/widgets/darkener_controller.h"

namespace table {

// What a screen shows over the table while the rest of a round is taken at once.
struct TheRestAreMine {
  engine::Ref<engine::ClipPlayer> theRestAreMineAnimation;
  engine::Ref<engine::SceneObject> theRestAreMineConfetti;
  TheRestAreMineAnimationConfig theRestAreMineConfig;
  engine::Ref<ui::DarkenerController> darkenerController;
};
BOOST_DESCRIBE_STRUCT(TheRestAreMine, (),
                      (theRestAreMineAnimation, theRestAreMineConfetti, theRestAreMineConfig, darkenerController))

}  // namespace table
