// Vectors, rectangles, colours and transforms. x points right, y up, z away from the player;
// angles are degrees, counter-clockwise as the player sees them.
#pragma once

#include <algorithm>
#include <array>
#include <boost/describe.hpp>
#include <cmath>
#include <cstdint>
#include <numbers>
#include <optional>
#include <string>
#include <string_view>

#include "base/record_json.h"

namespace engine {

constexpr float Radians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }
constexpr float Degrees(float radians) { return radians * 180 / std::numbers::pi_v<float>; }

constexpr float Lerp(float from, float to, float t) { return from + (to - from) * t; }

struct Vector2 {
  float x = 0, y = 0;

  constexpr Vector2 operator-() const { return {-x, -y}; }
  constexpr Vector2& operator+=(Vector2 o) { return *this = {x + o.x, y + o.y}; }
  constexpr Vector2& operator-=(Vector2 o) { return *this = {x - o.x, y - o.y}; }
  constexpr Vector2& operator*=(float s) { return *this = {x * s, y * s}; }
  friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return a += b; }
  friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return a -= b; }
  friend constexpr Vector2 operator*(Vector2 a, float s) { return a *= s; }
  friend constexpr Vector2 operator*(float s, Vector2 a) { return a *= s; }
  friend constexpr Vector2 operator*(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }
  friend constexpr Vector2 operator/(Vector2 a, float s) { return {a.x / s, a.y / s}; }
  friend constexpr Vector2 operator/(Vector2 a, Vector2 b) { return {a.x / b.x, a.y / b.y}; }
  friend constexpr bool operator==(Vector2, Vector2) = default;
};
BOOST_DESCRIBE_STRUCT(Vector2, (), (x, y))

struct Vector3 {
  float x = 0, y = 0, z = 0;

  constexpr Vector3() = default;
  constexpr Vector3(float x_, float y_, float z_ = 0) : x(x_), y(y_), z(z_) {}
  constexpr Vector3(Vector2 v, float z_ = 0) : x(v.x), y(v.y), z(z_) {}

  constexpr Vector2 XY() const { return {x, y}; }

  constexpr Vector3 operator-() const { return {-x, -y, -z}; }
  constexpr Vector3& operator+=(Vector3 o) { return *this = {x + o.x, y + o.y, z + o.z}; }
  constexpr Vector3& operator-=(Vector3 o) { return *this = {x - o.x, y - o.y, z - o.z}; }
  constexpr Vector3& operator*=(float s) { return *this = {x * s, y * s, z * s}; }
  friend constexpr Vector3 operator+(Vector3 a, Vector3 b) { return a += b; }
  friend constexpr Vector3 operator-(Vector3 a, Vector3 b) { return a -= b; }
  friend constexpr Vector3 operator*(Vector3 a, float s) { return a *= s; }
  friend constexpr Vector3 operator*(float s, Vector3 a) { return a *= s; }
  friend constexpr Vector3 operator*(Vector3 a, Vector3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
  friend constexpr Vector3 operator/(Vector3 a, float s) { return {a.x / s, a.y / s, a.z / s}; }
  friend constexpr bool operator==(Vector3, Vector3) = default;
};
BOOST_DESCRIBE_STRUCT(Vector3, (), (x, y, z))

constexpr float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
constexpr float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vector3 Cross(Vector3 a, Vector3 b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Length(Vector2 v) { return std::hypot(v.x, v.y); }
inline float Length(Vector3 v) { return std::hypot(v.x, v.y, v.z); }
inline float Distance(Vector2 a, Vector2 b) { return Length(b - a); }
inline float Distance(Vector3 a, Vector3 b) { return Length(b - a); }
template <class Vector>
Vector Normalized(Vector v) {
  float length = Length(v);
  return length > 0 ? v / length : Vector{};
}
constexpr Vector2 Lerp(Vector2 from, Vector2 to, float t) { return from + (to - from) * t; }
constexpr Vector3 Lerp(Vector3 from, Vector3 to, float t) { return from + (to - from) * t; }

// The turn, from -180 to 180, that leads from one angle to another by the shorter way.
inline float ShortestTurn(float from, float to) { return std::remainder(to - from, 360.f); }
inline Vector3 ShortestTurn(Vector3 from, Vector3 to) {
  return {ShortestTurn(from.x, to.x), ShortestTurn(from.y, to.y), ShortestTurn(from.z, to.z)};
}

// A rectangle from its lower left corner.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  static constexpr Rect Around(Vector2 center, Vector2 size) {
    return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
  }
  static constexpr Rect Between(Vector2 min, Vector2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }

  constexpr Vector2 Min() const { return {x, y}; }
  constexpr Vector2 Max() const { return {x + width, y + height}; }
  constexpr Vector2 Size() const { return {width, height}; }
  constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
  // The point at a share of width and height: (0, 0) is the lower left, (1, 1) the upper right corner.
  constexpr Vector2 At(Vector2 share) const { return {x + width * share.x, y + height * share.y}; }
  constexpr bool IsEmpty() const { return width <= 0 || height <= 0; }
  constexpr bool Contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
  constexpr Rect MovedBy(Vector2 way) const { return {x + way.x, y + way.y, width, height}; }
  constexpr Rect GrownBy(float margin) const {
    return {x - margin, y - margin, width + 2 * margin, height + 2 * margin};
  }
  friend constexpr bool operator==(Rect, Rect) = default;
};
BOOST_DESCRIBE_STRUCT(Rect, (), (x, y, width, height))

constexpr Rect Intersection(Rect a, Rect b) {
  Vector2 min{std::max(a.x, b.x), std::max(a.y, b.y)};
  Vector2 max{std::min(a.Max().x, b.Max().x), std::min(a.Max().y, b.Max().y)};
  return Rect::Between(min, {std::max(min.x, max.x), std::max(min.y, max.y)});
}

// Lengths at the four sides of a rectangle: slices, overhangs, paddings, safe areas.
struct Edges {
  float left = 0, top = 0, right = 0, bottom = 0;

  constexpr float Width() const { return left + right; }
  constexpr float Height() const { return top + bottom; }
  friend constexpr Edges operator*(Edges e, float s) { return {e.left * s, e.top * s, e.right * s, e.bottom * s}; }
  friend constexpr bool operator==(Edges, Edges) = default;
};
BOOST_DESCRIBE_STRUCT(Edges, (), (left, top, right, bottom))

constexpr Rect Outside(Rect r, Edges e) {
  return {r.x - e.left, r.y - e.bottom, r.width + e.Width(), r.height + e.Height()};
}

// Parts from 0 to 1, not multiplied by alpha.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  // 0xRRGGBB
  static constexpr Color Hex(std::uint32_t rgb, float alpha = 1) {
    return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, alpha};
  }
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  friend constexpr Color operator*(Color x, Color y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
  friend constexpr bool operator==(Color, Color) = default;
};
BOOST_DESCRIBE_STRUCT(Color, (), (r, g, b, a))

inline constexpr Color white{}, black{0, 0, 0, 1}, transparent{1, 1, 1, 0};

constexpr Color Lerp(Color from, Color to, float t) {
  return {Lerp(from.r, to.r, t), Lerp(from.g, to.g, t), Lerp(from.b, to.b, t), Lerp(from.a, to.a, t)};
}
// "gold" and "gold 60%" (see palette.h), "#RGB", "#RRGGBB" and "#RRGGBBAA", with or without the sign.
std::optional<Color> ColorFromText(std::string_view text);
std::string ToText(Color color);

struct Placement;

// An affine or perspective transform of column vectors: (a * b) applies b first.
struct Matrix4 {
  std::array<std::array<float, 4>, 4> rows{{{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}}};

  static Matrix4 Moved(Vector3 way);
  static Matrix4 Scaled(Vector3 factors);
  // About z, then x, then y.
  static Matrix4 Turned(Vector3 degrees);
  // Scaled, then turned, then moved.
  static Matrix4 Of(const Placement& placement);
  // Looks along z; x and y of what is seen, and z between near and far, come out between -1 and 1.
  static Matrix4 Perspective(float verticalFieldOfView, float aspect, float near, float far);

  Vector3 Point(Vector3 point) const;
  Vector3 Direction(Vector3 direction) const;
  // With the division by depth that a perspective needs.
  Vector3 Project(Vector3 point) const;
  // A matrix that flattens space has no inverse; its singular part then stays zero.
  Matrix4 Inverse() const;
  Placement Decomposed() const;

  friend Matrix4 operator*(const Matrix4& a, const Matrix4& b);
  friend bool operator==(const Matrix4&, const Matrix4&) = default;
};

// Where a thing is within its parent.
struct Placement {
  Vector3 position;
  Vector3 rotation;
  Vector3 scale{1, 1, 1};

  friend bool operator==(const Placement&, const Placement&) = default;
};
BOOST_DESCRIBE_STRUCT(Placement, (), (position, rotation, scale))

struct Ray {
  Vector3 origin;
  Vector3 direction{0, 0, 1};
};
BOOST_DESCRIBE_STRUCT(Ray, (), (origin, direction))

// A box along the axes.
struct Box {
  Vector3 center;
  Vector3 size;

  constexpr Vector3 Min() const { return center - size / 2; }
  constexpr Vector3 Max() const { return center + size / 2; }
  // The smallest box around this one after a transform.
  Box Transformed(const Matrix4& matrix) const;
};
BOOST_DESCRIBE_STRUCT(Box, (), (center, size))

// How far along the ray, in lengths of its direction, it meets the box; none if it never does.
std::optional<float> Hit(const Ray& ray, const Box& box);

}  // namespace engine

// In files vectors are lists of numbers, edges too (left, top, right, bottom), and colours texts.
#define VELMOR_JSON_FORM(Type)                                           \
  template <>                                                            \
  struct base::JsonForm<Type> {                                          \
    static void Write(const Type& value, Json& json, const JsonWriter&); \
    static void Read(Type& value, const Json& json, JsonReader& reader); \
  };
VELMOR_JSON_FORM(engine::Vector2)
VELMOR_JSON_FORM(engine::Vector3)
VELMOR_JSON_FORM(engine::Edges)
VELMOR_JSON_FORM(engine::Color)
#undef VELMOR_JSON_FORM
