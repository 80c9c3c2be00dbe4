/*
 * Turns pictures into the vertices, indices and batches of one frame. Draw and DrawPart lay a grid
 * of lines over a picture, which DrawGrid turns into quads, while DrawPie builds a fan of corners
 * for DrawTriangles. Both ways reserve room through Extend, add vertices under the current
 * transform and end in CutToEllipse. The grid in columns_ and rows_ is shared scratch space, so
 * FindLines has to fill it before it is cut, refined or drawn. Begin comes before any drawing,
 * since it lays the bottom entries of the two clip stacks.
 */
#include "engine/graphics/painter.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

// The blend is told by the alpha byte alone: under the usual blending of premultiplied colours,
// alpha 0 covers nothing, so Light adds to what lies behind. The colour (1, 0.5, 0, 0.5) becomes
// 128, 64, 0, 128 with Over and 128, 64, 0, 0 with Light.
std::array<std::uint8_t, 4> Packed(Color color, Blend blend) {
  auto part = [](float share) { return std::uint8_t(std::clamp(share, 0.f, 1.f) * 255 + 0.5f); };
  float alpha = std::clamp(color.a, 0.f, 1.f);
  return {part(color.r * alpha), part(color.g * alpha), part(color.b * alpha),
          blend == Blend::Light ? std::uint8_t(0) : part(alpha)};
}

// What a picture fills when its body fills the rectangle.
Rect WithOverhang(const Sprite& sprite, Rect body) {
  // An unsliced picture stretches its overhang along with its body: at twice the width, a left
  // overhang of 10 covers 20. With slices the overhang keeps its size, or follows the height in
  // both directions.
  Vector2 size = sprite.BodySize();
  Vector2 scale =
      sprite.slices ? Vector2{1, 1} * (sprite.scalesWithHeight ? body.height / size.y : 1) : body.Size() / size;
  const Edges& over = sprite.overhang;
  return Outside(body, {over.left * scale.x, over.top * scale.y, over.right * scale.x, over.bottom * scale.y});
}

// Needs at least two lines in rising order. The new ends are worked out before anything is erased,
// as they lie between old neighbours: lines at 0 and 100 with texture 0 and 1, cut from 0 to 25,
// become 0 with 0 and 25 with 0.25.
template <class Line>
void Cut(std::vector<Line>& lines, float from, float to) {
  auto at = [&](float position) {
    std::size_t i = 1;
    while (i + 1 < lines.size() && lines[i].at < position) ++i;
    const Line &a = lines[i - 1], &b = lines[i];
    // Pressed slices can put two lines at one place, which would divide by zero here.
    float share = b.at == a.at ? 0 : (position - a.at) / (b.at - a.at);
    return Line{position, Lerp(a.texture, b.texture, std::clamp(share, 0.f, 1.f))};
  };
  Line first = at(std::max(from, lines.front().at)), last = at(std::min(to, lines.back().at));
  std::erase_if(lines, [&](const Line& line) { return line.at <= first.at || line.at >= last.at; });
  lines.insert(lines.begin(), first);
  lines.push_back(last);
}

// A tilted picture is drawn in small pieces, as the hardware stretches each triangle without depth.
template <class Line>
void Refine(std::vector<Line>& lines) {
  // The old lines survive as the last piece of their interval, so slices stay where they were; 2
  // lines become 7, and 4 become 19.
  constexpr int pieces = 6;
  std::vector<Line> result{lines.front()};
  for (std::size_t i = 1; i < lines.size(); ++i)
    for (int piece = 1; piece <= pieces; ++piece) {
      float share = float(piece) / pieces;
      result.push_back(
          {Lerp(lines[i - 1].at, lines[i].at, share), Lerp(lines[i - 1].texture, lines[i].texture, share)});
    }
  lines = std::move(result);
}

// An ellipse here has straight sides. These are its corners, as shares of its rectangle.
const auto& Outline() {
  constexpr int sides = 64;
  static const auto outline = [] {
    std::array<Vector2, sides> corners;
    for (int side = 0; side < sides; ++side) {
      const float angle = Radians(360 * (float(side) + 0.5f) / sides);
      corners[std::size_t(side)] = {0.5f + std::cos(angle) / 2, 0.5f + std::sin(angle) / 2};
    }
    return corners;
  }();
  return outline;
}

// The part of a triangle that lies within the ellipse. That part is the ellipse cut at the triangle's three sides; its
// points are kept as shares of the three corners, which have one colour.
std::vector<Vertex> Within(Rect ellipse, const std::array<Vertex, 3>& corners) {
  const auto& [a, b, c] = corners;
  const Vector2 ab = b.position - a.position, ac = c.position - a.position;
  // Twice the area, signed by the turning direction. Dividing by it cancels the sign, so triangles
  // of either direction work.
  const float area = ab.x * ac.y - ab.y * ac.x;
  if (area == 0) return {};
  using Shares = std::array<float, 3>;
  std::vector<Shares> shape;
  shape.reserve(Outline().size());
  for (const Vector2 corner : Outline()) {
    const Vector2 at = ellipse.At(corner) - a.position;
    // For a (0, 0), b (10, 0) and c (0, 10), the point (2, 3) gets toB 0.2 and toC 0.3, which
    // leaves 0.5 for a.
    const float toB = (at.x * ac.y - at.y * ac.x) / area, toC = (ab.x * at.y - ab.y * at.x) / area;
    shape.push_back({1 - toB - toC, toB, toC});
  }
  // A point lies in the triangle when none of its shares is negative, so each pass cuts off the
  // part where one share is below zero.
  for (int corner = 0; corner < 3 && !shape.empty(); ++corner) {
    std::vector<Shares> rest;
    rest.reserve(shape.size() + 1);
    Shares from = shape.back();
    for (const Shares& to : shape) {
      // Where the share crosses zero: from 0.2 to -0.3 that is 0.4 of the way. It is used only if
      // the signs differ, so equal values do no harm.
      const float before = from[corner], after = to[corner], t = before / (before - after);
      if ((before >= 0) != (after >= 0))
        rest.push_back({Lerp(from[0], to[0], t), Lerp(from[1], to[1], t), Lerp(from[2], to[2], t)});
      if (after >= 0) rest.push_back(to);
      from = to;
    }
    shape = std::move(rest);
  }
  std::vector<Vertex> result;
  result.reserve(shape.size());
  for (const auto& [ofA, ofB, ofC] : shape)
    result.push_back({a.position * ofA + b.position * ofB + c.position * ofC, a.color,
                      a.texture * ofA + b.texture * ofB + c.texture * ofC});
  return result;
}

}  // namespace

void Painter::Begin(Vector2 screenSize, Color background) {
  frame_.size = screenSize;
  frame_.background = background;
  frame_.vertices.clear();
  frame_.indices.clear();
  frame_.batches.clear();
  // The bottom entries, the whole screen and no ellipse, keep back() valid while nothing is
  // pushed.
  clips_.assign(1, Rect{0, 0, screenSize.x, screenSize.y});
  ellipses_.assign(1, Rect());
  transform_ = {};
}

void Painter::SetTransform(const Matrix4& toScreen) { transform_ = toScreen; }

Rect Painter::Visible(Rect area) const {
  constexpr float nothing = 1 / 16.f;  // what is turned on its edge, or only begins to grow, stays unseen
  const auto corner = ToScreen(area.Min());
  // A side seen as a quarter of a pixel is made four times as long. Seen as a sixteenth or less,
  // or as a pixel or more, it stays as it is.
  const auto stretched = [&](float side, Vector2 end) {
    const float seen = Distance(corner, ToScreen(end));
    return seen > pixel_ * nothing && seen < pixel_ ? side * pixel_ / seen : side;
  };
  return Rect::Around(area.Center(),
                      {stretched(area.width, {area.Max().x, area.y}), stretched(area.height, {area.x, area.Max().y})});
}

void Painter::PushClip(Rect screen, Rect round) {
  clips_.push_back(Intersection(clips_.back(), screen));
  // An empty ellipse hands on the one around it, so a plain clip within a round one stays round.
  ellipses_.push_back(round.IsEmpty() ? ellipses_.back() : round);
}

void Painter::PopClip() {
  clips_.pop_back();
  ellipses_.pop_back();
}

// Needs the grid as it will be drawn, so it comes after FindLines and Cut. The change of depth
// counts over the whole grid: 0.0005 per unit across 100 units is 0.05, well above 0.001 for a
// depth of 1.
bool Painter::IsTilted() const {
  const auto& depth = transform_.rows[3];
  const float across = depth[0] * (columns_.back().at - columns_.front().at);
  const float up = depth[1] * (rows_.back().at - rows_.front().at);
  // Less than that nobody sees; a card turned by 180 degrees is as flat as floats can make it.
  return std::abs(across) + std::abs(up) > 0.001f * depth[3];
}

Vector2 Painter::ToScreen(Vector2 p) const {
  const auto& [x, y, z, w] = transform_.rows;
  float depth = w[0] * p.x + w[1] * p.y + w[3];
  return Vector2{x[0] * p.x + x[1] * p.y + x[3], y[0] * p.x + y[1] * p.y + y[3]} / depth;
}

// Indices count from the first vertex of their batch: if it holds 4 vertices, the next picture
// starts at 4. The caller must then add exactly as many vertices and indices as it announced. The
// ellipse doesn't split a batch, since it is cut into the triangles themselves.
int Painter::Extend(const Sprite& sprite, int vertexCount, int indexCount) {
  // Pictures::MakeDrawn goes by this mark to see which pictures need their pixels at once.
  sprite.isDrawn = true;
  auto& batches = frame_.batches;
  if (batches.empty() || batches.back().texture != sprite.texture || !(batches.back().clip == clips_.back()))
    batches.push_back({sprite.texture, clips_.back(), int(frame_.vertices.size()), 0, int(frame_.indices.size()), 0});
  int next = batches.back().vertexCount;
  batches.back().vertexCount += vertexCount;
  batches.back().indexCount += indexCount;
  return next;
}

void Painter::CutToEllipse(int vertexCount, int indexCount) {
  if (ellipses_.back().IsEmpty()) return;
  auto& [size, background, vertices, indices, batches] = frame_;
  auto& batch = batches.back();
  const std::vector<Vertex> corners(vertices.end() - vertexCount, vertices.end());
  const std::vector<int> triangles(indices.end() - indexCount, indices.end());
  vertices.resize(vertices.size() - corners.size());
  indices.resize(indices.size() - triangles.size());
  batch.vertexCount -= vertexCount;
  batch.indexCount -= indexCount;
  // With the counts taken back, this is the number that Extend returned, from which the indices
  // start.
  const int first = batch.vertexCount;
  const auto corner = [&](std::size_t index) { return corners[std::size_t(triangles[index] - first)]; };
  for (std::size_t i = 0; i < triangles.size(); i += 3) {
    const auto shape = Within(ellipses_.back(), {corner(i), corner(i + 1), corner(i + 2)});
    // A fan around point 0: five points give 0 1 2, 0 2 3 and 0 3 4. The vertex count grows only
    // afterwards, as these indices are counted from it.
    for (int k = 2; k < int(shape.size()); ++k, batch.indexCount += 3)
      for (int index : {0, k - 1, k}) indices.push_back(batch.vertexCount + index);
    vertices.insert(vertices.end(), shape.begin(), shape.end());
    batch.vertexCount += int(shape.size());
  }
}

void Painter::FindLines(const Sprite& sprite, Rect body) {
  Rect whole = WithOverhang(sprite, body), place = sprite.place;
  columns_.assign({{whole.x, place.x}, {whole.Max().x, place.Max().x}});
  // Up is positive here, while texture rows run from the top, so the lower line gets the larger
  // texture value.
  rows_.assign({{whole.y, place.Max().y}, {whole.Max().y, place.y}});
  if (!sprite.slices) return;

  const Edges& slices = *sprite.slices;
  // Too small for its edges, a picture presses them together.
  float natural = sprite.scalesWithHeight ? whole.height / sprite.size.y : 1;
  // Slices of 20 on either side in a width of 30 shrink by 30 / 40 = 0.75 to 15 each, so the inner
  // lines meet instead of crossing.
  float across = std::min(natural, whole.width / slices.Width());
  float down = std::min(natural, whole.height / slices.Height());
  Vector2 texel = place.Size() / sprite.size;
  columns_.insert(columns_.begin() + 1,
                  {{whole.x + slices.left * across, place.x + slices.left * texel.x},
                   {whole.Max().x - slices.right * across, place.Max().x - slices.right * texel.x}});
  rows_.insert(rows_.begin() + 1, {{whole.y + slices.bottom * down, place.Max().y - slices.bottom * texel.y},
                                   {whole.Max().y - slices.top * down, place.y + slices.top * texel.y}});
}

void Painter::DrawGrid(const Sprite& sprite, Color color, Blend blend) {
  if (clips_.back().IsEmpty() || color.a <= 0) return;
  if (IsTilted()) {
    Refine(columns_);
    Refine(rows_);
  }
  int width = int(columns_.size()), height = int(rows_.size());
  int first = Extend(sprite, width * height, (width - 1) * (height - 1) * 6);
  auto packed = Packed(color, blend);
  for (const Line& row : rows_)
    for (const Line& column : columns_)
      frame_.vertices.push_back({ToScreen({column.at, row.at}), packed, {column.texture, row.texture}});
  for (int row = 0; row + 1 < height; ++row)
    for (int column = 0; column + 1 < width; ++column) {
      int corner = first + row * width + column;
      for (int index : {corner, corner + 1, corner + width, corner + 1, corner + width + 1, corner + width})
        frame_.indices.push_back(index);
    }
  CutToEllipse(width * height, (width - 1) * (height - 1) * 6);
}

void Painter::Draw(const Sprite& sprite, Rect body, Color color, Blend blend) {
  if (!sprite.texture || body.IsEmpty()) return;
  FindLines(sprite, body);
  DrawGrid(sprite, color, blend);
}

void Painter::DrawPart(const Sprite& sprite, Rect body, Rect shown, Color color, Blend blend) {
  // The overhang counts too. The test also keeps Cut from a range that lies outside the grid.
  if (!sprite.texture || Intersection(WithOverhang(sprite, body), shown).IsEmpty()) return;
  FindLines(sprite, body);
  Cut(columns_, shown.x, shown.Max().x);
  Cut(rows_, shown.y, shown.Max().y);
  DrawGrid(sprite, color, blend);
}

void Painter::DrawPie(const Sprite& sprite, Rect body, float fromDegrees, float share, Color color, Blend blend) {
  if (share == 0) return;
  // A full turn is drawn as usual, slices included; the fan below stretches the whole picture and
  // ignores slices.
  if (std::abs(share) >= 1) return Draw(sprite, body, color, blend);
  Rect whole = WithOverhang(sprite, body);
  std::vector<Corner> corners;
  auto add = [&](Vector2 part) {
    const Rect& place = sprite.place;
    corners.push_back(
        {whole.At(part), {Lerp(place.x, place.Max().x, part.x), Lerp(place.Max().y, place.y, part.y)}, color});
  };
  add({0.5f, 0.5f});
  // Enough rays that one lies in each corner of the rectangle or close to it.
  int steps = std::max(1, int(std::ceil(std::abs(share) * 72)));
  for (int step = 0; step <= steps; ++step) {
    float angle = Radians(fromDegrees + 360 * share * float(step) / float(steps));
    Vector2 ray{std::cos(angle), std::sin(angle)};
    // Runs the ray out to the edge of the unit square: at 45 degrees, 0.5 / 0.707 reaches the
    // corner (1, 1). Angles are thus measured in shares of the rectangle, whatever its
    // proportions.
    add(Vector2{0.5f, 0.5f} + ray * (0.5f / std::max(std::abs(ray.x), std::abs(ray.y))));
  }
  std::vector<int> indices;
  for (int step = 1; step <= steps; ++step) indices.insert(indices.end(), {0, step, step + 1});
  DrawTriangles(sprite, corners, indices, blend);
}

void Painter::DrawTriangles(const Sprite& sprite, std::span<const Corner> corners, std::span<const int> indices,
                            Blend blend) {
  if (!sprite.texture || clips_.back().IsEmpty()) return;
  int first = Extend(sprite, int(corners.size()), int(indices.size()));
  for (const Corner& corner : corners)
    frame_.vertices.push_back({ToScreen(corner.position), Packed(corner.color, blend), corner.texture});
  for (int index : indices) frame_.indices.push_back(first + index);
  CutToEllipse(int(corners.size()), int(indices.size()));
}

}  // namespace engine
