#pragma once
#include <vector>

#include "engine/space/sorting.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"

namespace engine {

class CanvasGroup;
class Mask;

// Shows all graphics below it, in the order of the tree. The outermost canvas covers the screen: its units are those of
// the screen, and 100 of them are one unit of the world.
class Canvas : public Drawable {
 public:
  // A canvas within another is drawn with that one, unless it has a place of its own in the order.
  bool overridesSorting = false;
  const Camera* shownBy = nullptr;  // none: the engine's, by which touches go in any case

  // Its own sorting, or that of the canvas that it is drawn with.
  Sorting ShownAt() const;

  void Draw(Painter& painter, const Camera& camera) override;
  // What takes touches at a point of the screen, front to back.
  void AddHits(Vector2 screenPoint, std::vector<TouchHit>& hits);

 protected:
  void Created() override;
  void Enabled() override;

 private:
  // A part of the tree that is faded, clipped or closed to touches as a whole.
  struct Level {
    int outer;
    CanvasGroup* group = nullptr;
    const Mask* mask = nullptr;
    float alpha = 1;
    Rect clip{}, ellipse{};
    bool takesTouches = true;
  };
  struct Piece {
    Graphic* graphic;
    int level;
  };
  struct Inner {
    const Canvas* canvas;
    bool isApart;
  };

  Canvas* OuterCanvas() const;
  void FitScreen();
  // Lists anew what there is to show if the tree has changed.
  void Refresh();
  bool IsListed() const;
  void List(const SceneObject& object, int level);
  int AddLevel(Level level);
  int AddGroupsAbove();
  void UpdateLevels(const Camera& camera);
  void UpdateLevel(Level& level, const Camera& camera) const;

  std::uint64_t edition_ = 0;
  bool isDrawnWithOuter_ = false;
  std::vector<Level> levels_;
  std::vector<Piece> pieces_;
  std::vector<Inner> inner_;
  base::Subscription screenResized_;
};
BOOST_DESCRIBE_STRUCT(Canvas, (Drawable), (overridesSorting))

// Makes the graphics of the canvas on its object touchable, those of canvases within that one excepted.
class InputReceiver : public Component {};
BOOST_DESCRIBE_STRUCT(InputReceiver, (Component), ())

// Changes everything below it at once.
class CanvasGroup : public Component {
 public:
  float alpha = 1;
  bool isInteractable = true;  // else all controls look and act disabled
  bool blocksTouches = true;   // else fingers reach what lies behind
  bool ignoresGroupsAbove = false;
};
BOOST_DESCRIBE_STRUCT(CanvasGroup, (Component), (alpha, isInteractable, blocksTouches, ignoresGroupsAbove))

// Nothing below it shows outside its rectangle, or the ellipse in it.
class Mask : public Component {
 public:
  bool isRound = false;
};
BOOST_DESCRIBE_STRUCT(Mask, (Component), (isRound))

}  // namespace engine
