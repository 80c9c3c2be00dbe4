#pragma once
#include "engine/movement/particles.h"

namespace ui {

// Shows the particles of the emitter on its object with a picture of its own, or else as plain squares in their
// colours. Like any part of the interface they are sorted, clipped and faded with it.
class ParticleUiRenderer : public engine::ParticleGraphic {
 public:
  engine::SpritePtr texture;

 protected:
  void Enabled() override {
    engine::ParticleGraphic::Enabled();
    if (auto* emitter = Object().Find<engine::ParticleEmitter>(); emitter && texture) emitter->sprites = {texture};
  }
};
BOOST_DESCRIBE_STRUCT(ParticleUiRenderer, (engine::ParticleGraphic), (texture))

}  // namespace ui
