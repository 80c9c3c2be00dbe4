/*
 * Simulates short-lived pictures and turns them into triangles. Calls such as Play and Stop set
 * flags and wake the emitter; the work is done in Move, which ages the living particles, adds
 * those due in the time passed and returns whether it needs another frame. Show derives size,
 * colour and position from a particle's age, and Draw batches the result. With staysBehind,
 * particles live in world space until Draw brings them back.
 */
#include "engine/movement/particles.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "base/context.h"
#include "engine/engine.h"
#include "engine/space/camera.h"

namespace engine {

namespace {

// Whatever a template asks for: some come from a server.
constexpr int mostParticles = 10'000, mostTiles = 100;  // tiles in a row or a column

// Three colours and a share of 0.75 give place 1.5, halfway between the second and the third. At
// share 1 the minimum keeps the index on the last.
Color Along(const std::vector<Color>& colors, float share) {
  if (colors.empty()) return white;
  const float place = std::clamp(share, 0.f, 1.f) * float(colors.size() - 1);
  const auto before = std::size_t(place);
  return Lerp(colors[before], colors[std::min(before + 1, colors.size() - 1)], place - float(before));
}

}  // namespace

// ---- What is said to it

template <class Call>
void ParticleEmitter::TellAll(Call call) {
  for (auto* emitter : Object().FindAllBelow<ParticleEmitter>(Search::InactiveToo)) call(*emitter);
}

void ParticleEmitter::Play() {
  TellAll([](ParticleEmitter& each) {
    // Only a paused emitter that was playing goes on; any other starts its clock again, while
    // particles still alive stay.
    if (!std::exchange(each.isPaused_, false) || !each.isPlaying_) each.Begin();
    each.WakeUp();
  });
}

void ParticleEmitter::Begin() {
  isPlaying_ = isEmitting_ = true;
  // Written back to the fields, as TileOf and AddCorners divide by them.
  columns = std::clamp(columns, 1, mostTiles);
  rows = std::clamp(rows, 1, mostTiles);
  random_.seed(base::Context::Current().Randomness().NextBits());
  // Below zero until the delay is over; Emit cuts that part off.
  time_ = -delay;
  owed_ = 0;
}

void ParticleEmitter::Pause() {
  TellAll([](ParticleEmitter& each) { each.isPaused_ = each.isPlaying_; });
}

void ParticleEmitter::Stop() {
  TellAll([](ParticleEmitter& each) {
    // Clearing the pause lets the particles of a paused emitter live out their time. Move let it
    // fall asleep, so it has to be woken.
    each.isEmitting_ = each.isPaused_ = false;
    each.WakeUp();
  });
}

void ParticleEmitter::StopAndClear() {
  Stop();
  TellAll([](ParticleEmitter& each) { each.particles_.clear(); });
}

void ParticleEmitter::Enabled() {
  mayStart_ = true;
  WakeUp();
}

void ParticleEmitter::Disabled() { particles_.clear(); }

// ---- What it does

bool ParticleEmitter::Move(float seconds) {
  if (std::exchange(mayStart_, false) && playsAutomatically) Begin();
  if (isPaused_ || !isPlaying_) return false;
  // Before Emit, so that new particles aren't aged by the frame that sends them out.
  Age(seconds);
  if (isEmitting_) {
    const double from = time_;
    time_ += seconds;
    Emit(from, time_);
  }
  if (isEmitting_ || !particles_.empty()) return true;
  for (const auto* below : Object().FindAllBelow<ParticleEmitter>())
    if (below != this && below->isPlaying_) return true;
  isPlaying_ = false;
  stopped();
  // A listener may have started it again. WakeUp does nothing while it still counts as awake, so
  // this result must keep it moving.
  return isPlaying_ || mayStart_;
}

void ParticleEmitter::Emit(double from, double to) {
  from = std::max(from, 0.0);
  double due = 0;
  // The whole part is sent now and the fraction is owed: at a rate of 30, two frames of 0.05
  // seconds give 1.5 and then 2, so one particle and then two.
  owed_ = std::modf(owed_ + std::max(std::min(to, double(duration)) - from, 0.0) * rate, &due);
  // The end is left out, so a burst on the border of two frames fires once, in the later one.
  for (const auto& burst : bursts)
    if (burst.time >= from && burst.time < to && burst.time <= duration) due += burst.count;
  const double room = std::min(maximum, mostParticles) - int(particles_.size());
  for (int i = 0; i < std::min(due, room); ++i) Add();
  if (to < duration) return;
  isEmitting_ = loops && duration > 0;
  if (!isEmitting_) return;
  // With a duration of 1, reaching 1.3 puts the next round at 0.3. That is below the duration, so
  // the call nests only once.
  time_ = std::fmod(to, duration);
  Emit(0, time_);
}

template <class T>
const T& ParticleEmitter::OneOf(const std::vector<T>& all) {
  // Chance can return exactly 1, which would point past the end. The list must not be empty.
  return all[std::min(std::size_t(Chance() * float(all.size())), all.size() - 1)];
}

void ParticleEmitter::Add() {
  const float angle = Radians(direction + spread * (Chance() - 0.5f)), pace = Pick(speed);
  Particle particle{};
  particle.free = {area.x * (Chance() - 0.5f), area.y * (Chance() - 0.5f)};
  particle.velocity = {std::cos(angle) * pace, std::sin(angle) * pace};
  particle.remaining = particle.lifetime = std::max(Pick(lifetime), 1e-3f);
  particle.startColor = tints.empty() ? white : OneOf(tints);
  particle.rotation = {0, 0, Pick(rotation)};
  particle.spin = {Pick(tumble), 0, Pick(spin)};
  if (sprites.empty()) sprites.push_back(Engine::Current().Graphics().Art().Get("white"));
  particle.sprite = OneOf(sprites);
  const Vector2 tile{particle.sprite->size.x / float(columns), particle.sprite->size.y / float(rows)};
  const float width = Pick(size);
  particle.startSize = {width, width * tile.y / tile.x};
  if (staysBehind) {
    particle.free = Object().ToWorld().Point(particle.free);
    particle.velocity = Object().ToWorld().Direction(particle.velocity);
    particle.startSize = particle.startSize * Object().WorldScale();
  }
  Show(particle);
  particles_.push_back(particle);
}

void ParticleEmitter::Age(float seconds) {
  // The same loss at any frame rate: a drag of 0.5 keeps about 0.71 of the speed in half a second,
  // and 0.5 after two such steps.
  const float kept = std::pow(1 - std::clamp(drag, 0.f, 1.f), seconds);
  const Vector3 pull = staysBehind ? Object().ToWorld().Direction(gravity) : Vector3(gravity);
  for (auto& particle : particles_) {
    particle.remaining -= seconds;
    particle.velocity = (particle.velocity + pull * seconds) * kept;
    particle.free += particle.velocity * seconds;
    particle.rotation += particle.spin * seconds;
    if (particle.remaining > 0) Show(particle);
  }
  // Removed before anyone is told, so a listener can clear the list without disturbing a loop over
  // it.
  const auto gone = std::erase_if(particles_, [](const Particle& particle) { return particle.remaining <= 0; });
  // Whoever hears of it may end everything here.
  const auto target = attractor;
  for (std::size_t i = 0; i < gone && target; ++i) target->arrived();
}

void ParticleEmitter::Show(Particle& particle) const {
  const float age = particle.Age();
  particle.size = particle.startSize * (sizeOverLife.Keys().empty() ? 1 : sizeOverLife.At(age));
  particle.color = particle.startColor * Along(colorsOverLife, age);
  particle.position = particle.free;
  const auto* target = attractor.Get();
  // Beyond this, from is below 1, since an age is at most 1, so the division below can't be by
  // zero. With from at 0.4, an age of 0.7 asks the easing at 0.5.
  if (!target || age <= target->from) return;
  auto goal = target->Object().WorldPosition();
  if (!staysBehind) goal = Object().ToWorld().Inverse().Point(goal);
  particle.position = Lerp(particle.free, goal, target->easing((age - target->from) / (1 - target->from)));
}

// ---- How it looks

int ParticleEmitter::TileOf(const Particle& particle) const {
  const int tiles = columns * rows;
  // Eight tiles, two cycles and an age of 0.6 give 9, which is tile 1 in the second round.
  return int(particle.Age() * float(tiles) * cycles) % tiles;
}

void ParticleEmitter::Draw(Painter& painter, Color shade, Blend blend) const {
  const auto toObject = staysBehind ? std::optional(Object().ToWorld().Inverse()) : std::nullopt;
  std::vector<Painter::Corner> corners;
  std::vector<int> indices;
  for (std::size_t i = 0; i < particles_.size(); ++i) {
    const auto& particle = particles_[i];
    const int first = int(corners.size());
    for (const int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
    AddCorners(particle, particle.color * shade, corners);
    if (toObject)
      for (auto corner = corners.begin() + first; corner != corners.end(); ++corner)
        corner->position = toObject->Point(corner->position).XY();
    // Only neighbours with the same sprite share a call, which keeps the order of the list: A, A,
    // B makes two calls.
    if (i + 1 < particles_.size() && particles_[i + 1].sprite == particle.sprite) continue;
    painter.DrawTriangles(*particle.sprite, corners, indices, blend);
    corners.clear();
    indices.clear();
  }
}

void ParticleEmitter::AddCorners(const Particle& particle, Color color, std::vector<Painter::Corner>& corners) const {
  const auto& sheet = particle.sprite->place;
  const int tile = TileOf(particle);
  const Vector2 part{sheet.width / float(columns), sheet.height / float(rows)};
  const Rect place{sheet.x + part.x * float(tile % columns), sheet.y + part.y * float(tile / columns), part.x, part.y};

  // A tumbling particle only looks lower.
  const float angle = Radians(particle.rotation.z), tilt = std::cos(Radians(particle.rotation.x));
  const Vector2 along = Vector2{std::cos(angle), std::sin(angle)} * (particle.size.x / 2);
  const Vector2 up = Vector2{-std::sin(angle), std::cos(angle)} * (particle.size.y / 2 * tilt);
  const auto middle = particle.position.XY();
  corners.push_back({middle - along - up, place.At({0, 1}), color});
  corners.push_back({middle + along - up, place.At({1, 1}), color});
  corners.push_back({middle + along + up, place.At({1, 0}), color});
  corners.push_back({middle - along + up, place.At({0, 0}), color});
}

void ParticleGraphic::Draw(Painter& painter, Color shade) {
  if (const auto* emitter = Object().Find<ParticleEmitter>()) emitter->Draw(painter, color * shade, blend);
}

void ParticleRenderer::Draw(Painter& painter, const Camera& camera) {
  const auto* emitter = Object().Find<ParticleEmitter>();
  if (!emitter || emitter->Particles().empty()) return;
  // Draw gives its corners in the space of the object, whether particles stay behind or not, so
  // this transform fits both.
  painter.SetTransform(camera.ProjectionToScreen() * Object().ToWorld());
  emitter->Draw(painter, color, blend);
}

}  // namespace engine
