#pragma once
#include <boost/describe.hpp>
#include <compare>
#include <cstdint>
#include <vector>

#include "base/record.h"
#include "engine/scene/component.h"
#include "engine/scene/scene.h"

namespace engine {

class Camera;
class Painter;

// Back to front. Canvases and cards share this one list, for drawing and for touch.
enum class SortingLayer { BackgroundUi, Scene, Animation, Input, Ui, Overlay };
BOOST_DESCRIBE_ENUM(SortingLayer, BackgroundUi, Scene, Animation, Input, Ui, Overlay)
inline base::EnumTexts TextsOf(SortingLayer) {
  return {{{"BackgroundUi", "Background UI"}, {"Scene", "Default"}, {"Ui", "UI"}}};
}

struct Sorting {
  SortingLayer layer = SortingLayer::Scene;
  int order = 0;
  friend auto operator<=>(const Sorting&, const Sorting&) = default;
};
BOOST_DESCRIBE_STRUCT(Sorting, (), (layer, order))

// Whatever has a place of its own in that order: a canvas with all that it holds, a picture in space.
class Drawable : public Component {
 public:
  Sorting sorting;

  // Sets the painter's transform first.
  virtual void Draw(Painter& painter, const Camera& camera) = 0;
};
BOOST_DESCRIBE_STRUCT(Drawable, (Component), (sorting))

// Everything drawable below it is drawn together, at this place; their own sorting counts among them only.
class SortingGroup : public Component {
 public:
  Sorting sorting;
};
BOOST_DESCRIBE_STRUCT(SortingGroup, (Component), (sorting))

// All running drawables of a scene, back to front; equal ones in the order of the tree.
class DrawingOrder {
 public:
  explicit DrawingOrder(engine::Scene& scene) : scene_(scene) {}
  // Good until the scene changes.
  const std::vector<Drawable*>& BackToFront();

 private:
  struct Entry {
    Drawable* drawable;
    SortingGroup* group;  // the outermost
    int groupPlace;
    int place;
    const Sorting& Outer() const { return group ? group->sorting : drawable->sorting; }
  };
  void List(const SceneObject& object, SortingGroup* group, int groupPlace);
  static bool IsBehind(const Entry& a, const Entry& b);

  engine::Scene& scene_;
  std::uint64_t edition_ = 0;
  std::vector<Entry> entries_;
  std::vector<Drawable*> sorted_;
};

}  // namespace engine
