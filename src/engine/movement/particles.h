#pragma once
#include <random>
#include <vector>

#include "base/event.h"
#include "engine/graphics/painter.h"
#include "engine/graphics/sprite.h"
#include "engine/movement/ease.h"
#include "engine/movement/movement.h"
#include "engine/space/sorting.h"
#include "engine/ui/graphic.h"

namespace engine {

// Any number between two, all equally likely.
struct Range {
  float from = 0, to = 0;
};
BOOST_DESCRIBE_STRUCT(Range, (), (from, to))

struct ParticleBurst {
  float time = 0;
  int count = 10;
};
BOOST_DESCRIBE_STRUCT(ParticleBurst, (), (time, count))

struct Particle {
  Vector3 position;  // in the space of the emitter, or of the world where it stays behind
  Vector3 velocity;
  Vector3 size;  // as it is now
  Vector3 rotation;
  Color color;
  float remaining;  // seconds
  float lifetime;

  Vector3 free;  // where it would be if nothing drew it
  Vector3 startSize;
  Color startColor;
  Vector3 spin;
  SpritePtr sprite;

  float Age() const { return 1 - remaining / lifetime; }
};

// Draws particles to its own object; each arrives at the end of its life.
class ParticleAttractor : public Component {
 public:
  float from = 0.4f;  // the share of a life after which it draws
  Easing easing = Ease::InQuad;
  base::Event<> arrived;  // for each particle
};
BOOST_DESCRIBE_STRUCT(ParticleAttractor, (Component), (from, easing, arrived))

// Sends out particles, in canvas units within the interface and in those of the world elsewhere. It needs a
// ParticleGraphic or a ParticleRenderer on its object to be seen. What is said to it also holds for those below it.
class ParticleEmitter : public MovingComponent {
 public:
  // ---- When
  float duration = 1;
  bool loops = false;
  bool playsAutomatically = true;  // from its beginning, whenever it is switched on
  float delay = 0;
  float rate = 0;  // a second
  std::vector<ParticleBurst> bursts;
  int maximum = 200;
  // ---- How they begin
  Range lifetime{1, 1};
  Vector2 area;          // around its object
  float direction = 90;  // degrees; 90 is up
  float spread = 360;
  Range speed{100, 100};
  Range size{20, 20};  // the width; the height follows from the picture
  Range rotation;
  Range spin;    // degrees a second
  Range tumble;  // the same about a lying axis, as paper does
  std::vector<Color> tints;
  // ---- How they live
  Vector2 gravity;
  float drag = 0;  // the share of the speed that is lost in a second
  Curve sizeOverLife;
  std::vector<Color> colorsOverLife;  // evenly from the beginning to the end
  bool staysBehind = false;           // when its object moves
  Ref<ParticleAttractor> attractor;
  // ---- How they look: one of the pictures; a sheet shows its tiles one after the other
  std::vector<SpritePtr> sprites;
  int columns = 1;
  int rows = 1;
  float cycles = 1;  // through the sheet in a life

  base::Event<> stopped;  // the last particle is gone, here and below

  ParticleEmitter() : MovingComponent(Kind::Particles) {}

  // From the beginning, or on after a pause.
  void Play();
  void Pause();
  // Lets the living ones finish.
  void Stop();
  void StopAndClear();
  // Until the last particle is gone.
  bool IsPlaying() const { return isPlaying_; }

  // The living ones, oldest first; copy the list to keep it.
  const std::vector<Particle>& Particles() const { return particles_; }
  int TileOf(const Particle& particle) const;
  // All particles as one flat heap of pictures in the space of the object.
  void Draw(Painter& painter, Color shade, Blend blend) const;

 protected:
  void Enabled() override;
  void Disabled() override;
  bool Move(float seconds) override;

 private:
  template <class Call>
  void TellAll(Call call);
  void Begin();
  float Chance() { return float(random_() - random_.min()) / float(random_.max() - random_.min()); }
  float Pick(Range range) { return Lerp(range.from, range.to, Chance()); }
  template <class T>
  const T& OneOf(const std::vector<T>& all);
  void Emit(double from, double to);
  void Add();
  void Age(float seconds);
  void Show(Particle& particle) const;
  void AddCorners(const Particle& particle, Color color, std::vector<Painter::Corner>& corners) const;

  std::vector<Particle> particles_;
  std::minstd_rand random_;  // far faster than the context's, from which it begins
  double time_ = 0;
  double owed_ = 0;        // of a particle, by the rate
  bool mayStart_ = false;  // it was switched on and hasn't moved since
  bool isPlaying_ = false;
  bool isPaused_ = false;
  bool isEmitting_ = false;
};
BOOST_DESCRIBE_STRUCT(ParticleEmitter, (MovingComponent),
                      (duration, loops, playsAutomatically, delay, rate, bursts, maximum, lifetime, area, direction,
                       spread, speed, size, rotation, spin, tumble, tints, gravity, drag, sizeOverLife, colorsOverLife,
                       staysBehind, attractor, sprites, columns, rows, cycles, stopped))

// Shows the emitter on the same object as part of its canvas.
class ParticleGraphic : public Graphic {
 public:
  Blend blend = Blend::Over;
  ParticleGraphic() { takesTouches = false; }
  void Draw(Painter& painter, Color shade) override;
};
BOOST_DESCRIBE_STRUCT(ParticleGraphic, (Graphic), (blend))

// Shows the emitter on the same object in space.
class ParticleRenderer : public Drawable {
 public:
  Color color = white;
  Blend blend = Blend::Over;
  void Draw(Painter& painter, const Camera& camera) override;
};
BOOST_DESCRIBE_STRUCT(ParticleRenderer, (Drawable), (color, blend))

}  // namespace engine
