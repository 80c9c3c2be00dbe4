/*
 * Computes eases and curves of keys, and turns both into JSON and back. The out and in-out eases
 * are mirrored from the way the in ease begins. A curve keeps its keys in order of time with a
 * slope on either side of each; it can be read smoothly between keys or held at the last one. An
 * easing is either a named ease or a curve, and on reading a text means the first and a list the
 * second.
 */
#include "engine/movement/ease.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "base/json.h"

namespace engine {

namespace {

constexpr float pi = std::numbers::pi_v<float>;

// Four parabolas that meet at 1. As slope is part squared, t = 1 / 2.75 gives 1 in the first arc,
// and in the second 0.5 * 0.5 + 0.75, which is 1 too.
float Bounce(float t) {
  constexpr float slope = 7.5625f, part = 2.75f;
  const auto arc = [&](float middle, float height) {
    t -= middle / part;
    return slope * t * t + height;
  };
  if (t < 1 / part) return arc(0, 0);
  if (t < 2 / part) return arc(1.5f, 0.75f);
  if (t < 2.5f / part) return arc(2.25f, 0.9375f);
  return arc(2.625f, 0.984375f);
}

// Passes its goal on the way, with about 1.05 at t = 0.5, but ends at exactly 1: there the power
// takes away the swing and the last factor is 1.
float Spring(float t) {
  const float swing = std::sin(pi * t * (0.2f + 2.5f * t * t * t));
  return (swing * std::pow(1 - t, 2.2f) + t) * (1 + 1.2f * (1 - t));
}

float Elastic(float t) {
  // The formula gives about -0.0005 at 0, so the ends are returned as they are.
  if (t == 0 || t == 1) return t;
  return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - 0.075f) * 2 * pi / 0.3f);
}

// All others follow from how an ease begins.
float Begin(Ease in, float t, float overshoot) {
  switch (in) {
    case Ease::InQuad:
      return t * t;
    case Ease::InCubic:
      return t * t * t;
    case Ease::InQuart:
      return t * t * t * t;
    case Ease::InQuint:
      return t * t * t * t * t;
    case Ease::InSine:
      return 1 - std::cos(t * pi / 2);
    case Ease::InExpo:
      return t == 0 ? 0 : std::exp2(10 * (t - 1));  // it would never quite begin or end
    case Ease::InCirc:
      return 1 - std::sqrt(1 - t * t);
    case Ease::InBounce:
      return 1 - Bounce(1 - t);
    case Ease::InBack:
      return t * t * ((overshoot + 1) * t - overshoot);
    case Ease::InElastic:
      return Elastic(t);
    default:
      return t;
  }
}

}  // namespace

float Evaluate(Ease ease, float time) {
  const float t = std::clamp(time, 0.f, 1.f);
  if (ease == Ease::Linear) return t;
  if (ease == Ease::Spring) return Spring(t);
  // Relies on the order of the enum: groups of in, out and in-out, counted from InQuad and, after
  // Spring, anew from InBounce. An ease 4 places after InQuad has kind 1 and belongs to the in
  // ease 3 places after it. A new ease must keep to these groups.
  const int first = int(ease > Ease::Spring ? Ease::InBounce : Ease::InQuad);
  const int kind = (int(ease) - first) % 3;
  const auto in = Ease(int(ease) - kind);
  constexpr float overshoot = 1.70158f;
  if (kind == 0) return Begin(in, t, overshoot);
  // Out is the beginning turned round: with a square, 0.25 gives 1 - 0.75 * 0.75 = 0.4375. In-out
  // puts both at half size, so 0.25 gives 0.125 and 0.75 gives 0.875.
  if (kind == 1) return 1 - Begin(in, 1 - t, overshoot);
  constexpr float more = overshoot * 1.525f;
  return t < 0.5f ? Begin(in, 2 * t, more) / 2 : 1 - Begin(in, 2 - 2 * t, more) / 2;
}

Curve Curve::Straight(std::vector<std::pair<float, float>> points) {
  std::vector<Key> keys;
  for (const auto& [time, value] : points) keys.push_back({time, value, 0, 0});
  Curve curve(std::move(keys));
  for (std::size_t i = 1; i < curve.keys_.size(); ++i) {
    auto &from = curve.keys_[i - 1], &to = curve.keys_[i];
    // Equal slopes at both ends make At draw a straight line: from (0, 0) to (0.5, 2) both are 4.
    // Keys at the same time are left at 0, as there is no length to divide by.
    if (to.time > from.time) from.after = to.before = (to.value - from.value) / (to.time - from.time);
  }
  return curve;
}

float Curve::At(float time) const {
  if (keys_.empty()) return 0;
  // Finds the first key later than time. Of several keys at one time the last one counts, and
  // length below can't be 0.
  const auto next =
      std::upper_bound(keys_.begin(), keys_.end(), time, [](float t, const Key& key) { return t < key.time; });
  if (next == keys_.begin()) return next->value;
  const auto& from = *std::prev(next);
  if (next == keys_.end()) return from.value;
  const float length = next->time - from.time;
  const float t = (time - from.time) / length, rest = 1 - t;
  // A cubic through both values with the given slopes; these are per unit of time, so length
  // brings them to the scale of t.
  return rest * rest * ((1 + 2 * t) * from.value + t * length * from.after) +
         t * t * ((3 - 2 * t) * next->value - rest * length * next->before);
}

// Never gives a value between two keys, which is what the mixer needs for switches. Before the
// first key it gives that key's value.
float Curve::HeldAt(float time) const {
  if (keys_.empty()) return 0;
  const auto next =
      std::upper_bound(keys_.begin(), keys_.end(), time, [](float t, const Key& key) { return t < key.time; });
  return next == keys_.begin() ? next->value : std::prev(next)->value;
}

}  // namespace engine

namespace base {

using engine::Curve;

void JsonForm<Curve>::Write(const Curve& curve, Json& json, const JsonWriter& writer) {
  json = Json::array();
  for (const auto& key : curve.Keys())
    writer.Write(std::array<float, 4>{key.time, key.value, key.before, key.after}, json.emplace_back());
}

void JsonForm<Curve>::Read(Curve& curve, const Json& json, JsonReader& reader) {
  std::vector<std::vector<float>> rows;
  if (!reader.Read(rows, json)) return;
  std::vector<std::pair<float, float>> points;
  for (const auto& row : rows) {
    if (row.size() < 2 || row.size() > 4) return reader.Fail("a key is [time, value] with up to two tangents");
    // Equal times are allowed and make a jump. Going back is not, because the curve is searched by
    // halves.
    if (!points.empty() && row[0] < points.back().first) return reader.Fail("the keys are not in the order of time");
    points.emplace_back(row[0], row[1]);
  }
  auto keys = Curve::Straight(points).Keys();
  for (std::size_t i = 0; i < rows.size(); ++i) {
    // One tangent counts for both sides, a second replaces the one after the key: [0.3, 1, 2] has
    // 2 on both, [0.3, 1, 2, 5] has 5 after. Without any, the straight slopes stay.
    if (rows[i].size() > 2) keys[i].before = keys[i].after = rows[i][2];
    if (rows[i].size() > 3) keys[i].after = rows[i][3];
  }
  curve = Curve(std::move(keys));
}

void JsonForm<engine::Easing>::Write(const engine::Easing& easing, Json& json, const JsonWriter& writer) {
  if (easing.curve_)
    writer.Write(*easing.curve_, json);
  else
    json = EnumText(easing.ease_);
}

void JsonForm<engine::Easing>::Read(engine::Easing& easing, const Json& json, JsonReader& reader) {
  if (json.is_array()) {
    // Read apart, so that a faulty curve leaves the easing as it was.
    Curve curve;
    if (reader.Read(curve, json)) easing = std::move(curve);
    return;
  }
  if (!json.is_string()) return reader.FailExpecting("an ease like \"OutQuad\" or the keys of a curve", json);
  engine::Ease ease{};
  if (reader.Read(ease, json)) easing = ease;
}

}  // namespace base
