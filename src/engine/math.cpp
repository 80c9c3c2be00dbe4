/*
 * Turns colours to text and back, and does the arithmetic of transforms, boxes and rays. A colour
 * text is looked up in the palette of the current context first and read as hex digits only after
 * that. Transforms act on column vectors, with the translation in the fourth column. Building a
 * matrix from a placement and taking it apart again depend on the same order of turns, so a change
 * to one needs the matching change to the other.
 */
#include "engine/math.h"

#include <charconv>
#include <limits>

#include "base/context.h"
#include "base/number_in.h"
#include "engine/palette.h"

namespace engine {

namespace {

// "cream", "cream 60%"
std::optional<Color> NamedColor(std::string_view text) {
  // Without a context or a palette in it no name is found, but hex colours still work.
  const auto* palette = base::Context::Exists() ? base::Context::Current().Find<Palette>() : nullptr;
  if (!palette) return std::nullopt;
  int percent = 100;
  if (text.ends_with('%')) {
    const auto space = text.rfind(' ');
    if (space == text.npos) return std::nullopt;
    // In "cream 60%" the space is at 5 and the size is 9, so 2 characters from position 6 are
    // read: "60".
    const auto number = base::NumberIn<int>(text.substr(space + 1, text.size() - space - 2));
    if (!number) return std::nullopt;
    percent = *number;
    text = text.substr(0, space);
  }
  const auto color = palette->colors.find(text);
  if (color == palette->colors.end()) return std::nullopt;
  // The percentage scales the alpha of the palette: 60% of a colour with alpha 0.5 gives 0.3.
  return color->second.WithAlpha(color->second.a * float(percent) / 100);
}

}  // namespace

std::optional<Color> ColorFromText(std::string_view text) {
  if (const auto named = NamedColor(text)) return named;
  if (text.starts_with('#')) text.remove_prefix(1);
  std::string digits(text);
  // Short forms are widened to eight digits: "F80" becomes "FF8800", then "FF8800ff".
  if (digits.size() == 3) digits = {text[0], text[0], text[1], text[1], text[2], text[2]};
  if (digits.size() == 6) digits += "ff";
  std::uint32_t value = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
  // The end is compared too, since from_chars stops without an error at the first character that
  // is no digit.
  if (digits.size() != 8 || error != std::errc() || end != digits.data() + 8) return std::nullopt;
  return Color::Hex(value >> 8, float(value & 255) / 255);
}

std::string ToText(Color color) {
  static constexpr char digits[] = "0123456789ABCDEF";
  std::string text = "#";
  for (float part : {color.r, color.g, color.b, color.a}) {
    int value = int(std::lround(std::clamp(part, 0.f, 1.f) * 255));
    text += {digits[value / 16], digits[value % 16]};
  }
  // The text has nine characters here, so a final FF can only be the alpha; opaque colours leave
  // it out.
  if (text.ends_with("FF")) text.resize(7);
  return text;
}

Matrix4 Matrix4::Moved(Vector3 way) { return {{{{1, 0, 0, way.x}, {0, 1, 0, way.y}, {0, 0, 1, way.z}, {0, 0, 0, 1}}}}; }

Matrix4 Matrix4::Scaled(Vector3 f) { return {{{{f.x, 0, 0, 0}, {0, f.y, 0, 0}, {0, 0, f.z, 0}, {0, 0, 0, 1}}}}; }

Matrix4 Matrix4::Turned(Vector3 degrees) {
  float sx = std::sin(Radians(degrees.x)), cx = std::cos(Radians(degrees.x));
  float sy = std::sin(Radians(degrees.y)), cy = std::cos(Radians(degrees.y));
  float sz = std::sin(Radians(degrees.z)), cz = std::cos(Radians(degrees.z));
  // The product Y * X * Z written out. The third column holds only x and y turns, which is what
  // Decomposed relies on to separate the angles.
  return {{{{cy * cz + sy * sx * sz, sy * sx * cz - cy * sz, sy * cx, 0},
            {cx * sz, cx * cz, -sx, 0},
            {cy * sx * sz - sy * cz, sy * sz + cy * sx * cz, cy * cx, 0},
            {0, 0, 0, 1}}}};
}

Matrix4 Matrix4::Of(const Placement& placement) {
  Matrix4 result = Turned(placement.rotation);
  Vector3 p = placement.position, s = placement.scale;
  std::array<float, 3> position{p.x, p.y, p.z};
  for (int row = 0; row < 3; ++row) {
    auto& r = result.rows[row];
    // Scaling the columns equals multiplying by a scale matrix on the right, so the scale acts
    // before the turn.
    r = {r[0] * s.x, r[1] * s.y, r[2] * s.z, position[row]};
  }
  return result;
}

Matrix4 Matrix4::Perspective(float verticalFieldOfView, float aspect, float near, float far) {
  float height = 1 / std::tan(Radians(verticalFieldOfView) / 2);
  float depth = far - near;
  // The last row copies z into the divisor that Project uses. With near 1 and far 3 the third row
  // gives 2z - 3: z = 1 yields -1 / 1 = -1, and z = 3 yields 3 / 3 = 1.
  return {{{{height / aspect, 0, 0, 0},
            {0, height, 0, 0},
            {0, 0, (far + near) / depth, -2 * far * near / depth},
            {0, 0, 1, 0}}}};
}

Vector3 Matrix4::Direction(Vector3 v) const {
  auto row = [&](int i) { return rows[i][0] * v.x + rows[i][1] * v.y + rows[i][2] * v.z; };
  return {row(0), row(1), row(2)};
}

Vector3 Matrix4::Point(Vector3 p) const { return Direction(p) + Vector3(rows[0][3], rows[1][3], rows[2][3]); }

Vector3 Matrix4::Project(Vector3 p) const {
  // For an affine matrix the divisor is 1 and the result equals that of Point.
  return Point(p) / (rows[3][0] * p.x + rows[3][1] * p.y + rows[3][2] * p.z + rows[3][3]);
}

Matrix4 operator*(const Matrix4& a, const Matrix4& b) {
  Matrix4 result;
  for (int row = 0; row < 4; ++row)
    for (int column = 0; column < 4; ++column) {
      float sum = 0;
      for (int i = 0; i < 4; ++i) sum += a.rows[row][i] * b.rows[i][column];
      result.rows[row][column] = sum;
    }
  return result;
}

Matrix4 Matrix4::Inverse() const {
  // Gauss-Jordan with the largest pivot of each column.
  auto left = rows;
  Matrix4 right;
  for (int column = 0; column < 4; ++column) {
    int pivot = column;
    for (int row = column; row < 4; ++row)
      if (std::abs(left[row][column]) > std::abs(left[pivot][column])) pivot = row;
    std::swap(left[column], left[pivot]);
    std::swap(right.rows[column], right.rows[pivot]);
    float divisor = left[column][column];
    // A zero pivot clears its row instead of filling the result with infinities.
    float factor = divisor == 0 ? 0 : 1 / divisor;
    for (int i = 0; i < 4; ++i) {
      left[column][i] *= factor;
      right.rows[column][i] *= factor;
    }
    for (int row = 0; row < 4; ++row) {
      if (row == column) continue;
      float share = left[row][column];
      for (int i = 0; i < 4; ++i) {
        left[row][i] -= share * left[column][i];
        right.rows[row][i] -= share * right.rows[column][i];
      }
    }
  }
  return right;
}

Placement Matrix4::Decomposed() const {
  auto column = [&](int i) { return Vector3(rows[0][i], rows[1][i], rows[2][i]); };
  Vector3 x = column(0), y = column(1), z = column(2);
  Placement result{column(3), {}, {Length(x), Length(y), Length(z)}};
  // A mirrored transform keeps its turn and carries the mirroring in x.
  if (Dot(Cross(x, y), z) < 0) result.scale.x = -result.scale.x;
  // Dividing by the negative x scale of a mirrored transform flips that axis back, which leaves a
  // pure turn. A flattened axis becomes zero rather than NaN.
  auto normalized = [](Vector3 axis, float length) { return length == 0 ? Vector3() : axis / length; };
  x = normalized(x, result.scale.x);
  y = normalized(y, result.scale.y);
  z = normalized(z, result.scale.z);
  // Rounding can push the sine slightly past 1, where asin would give NaN.
  float sine = std::clamp(-z.y, -1.f, 1.f);
  result.rotation.x = Degrees(std::asin(sine));
  if (std::abs(sine) < 0.99999f) {
    result.rotation.y = Degrees(std::atan2(z.x, z.z));
    result.rotation.z = Degrees(std::atan2(x.y, y.y));
  } else {
    // Near 90 degrees about x, the y and z turns share one axis and only their combination is
    // known. It all goes into y, and z stays 0.
    result.rotation.y = Degrees(std::atan2(-x.z, x.x));
  }
  return result;
}

Box Box::Transformed(const Matrix4& matrix) const {
  Vector3 half = size / 2;
  // Absolute values add up the farthest reach of the corners: a 2 by 2 square turned by 45 degrees
  // about z becomes about 2.83 wide.
  auto extent = [&](int i) {
    const auto& row = matrix.rows[i];
    return 2 * (std::abs(row[0]) * half.x + std::abs(row[1]) * half.y + std::abs(row[2]) * half.z);
  };
  return {matrix.Point(center), {extent(0), extent(1), extent(2)}};
}

std::optional<float> Hit(const Ray& ray, const Box& box) {
  // Starting at 0 ignores what lies behind the origin; a ray that begins inside the box meets it
  // at 0.
  float enter = 0, leave = std::numeric_limits<float>::infinity();
  auto slab = [&](float origin, float direction, float min, float max) {
    // A ray parallel to these faces can't be divided by its direction; it either lies between them
    // all the way or misses.
    if (direction == 0) return origin >= min && origin <= max;
    // From -5 with direction 2, the faces at -1 and 1 are met at 2 and 3. The box is hit while the
    // spans of all three axes still overlap.
    float a = (min - origin) / direction, b = (max - origin) / direction;
    enter = std::max(enter, std::min(a, b));
    leave = std::min(leave, std::max(a, b));
    return enter <= leave;
  };
  Vector3 min = box.Min(), max = box.Max();
  bool hit = slab(ray.origin.x, ray.direction.x, min.x, max.x) && slab(ray.origin.y, ray.direction.y, min.y, max.y) &&
             slab(ray.origin.z, ray.direction.z, min.z, max.z);
  return hit ? std::optional(enter) : std::nullopt;
}

}  // namespace engine
