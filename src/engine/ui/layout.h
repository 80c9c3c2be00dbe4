// Rows, columns and grids. A child is as long as its components wish (a text, a layout, a LayoutElement); who wishes
// nothing keeps its own size.
#pragma once
#include <vector>

#include "engine/graphics/text.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/layout_part.h"

namespace engine {

// Says how large its object should be within a layout. Below zero means no opinion.
class LayoutElement : public Component, public LayoutPart {
 public:
  float minWidth = -1;
  float minHeight = -1;
  float preferredWidth = -1;
  float preferredHeight = -1;
  float flexibleWidth = -1;
  float flexibleHeight = -1;
  bool ignoresLayout = false;
  // Wishes what this wishes, for instance the content of a scroll view; it may be less.
  Ref<SceneObject> like;

  Wish WishAlong(Axis axis) override;
  std::size_t LayoutInputs() const override;

 private:
  bool isAsking_ = false;  // what it is like may hold this element itself
};
BOOST_DESCRIBE_STRUCT(LayoutElement, (Component),
                      (minWidth, minHeight, preferredWidth, preferredHeight, flexibleWidth, flexibleHeight,
                       ignoresLayout, like))

// Makes its object as large as its contents wish.
class ContentFitter : public Component, public LayoutPart {
 public:
  bool fitsWidth = false;
  bool fitsHeight = true;
  // Never larger than its parent.
  bool staysInParent = false;

  std::size_t LayoutInputs() const override;
};
BOOST_DESCRIBE_STRUCT(ContentFitter, (Component), (fitsWidth, fitsHeight, staysInParent))

class LayoutGroup : public Component, public LayoutPart {
 public:
  Edges padding;
  HorizontalAlignment horizontal = HorizontalAlignment::Center;
  VerticalAlignment vertical = VerticalAlignment::Middle;

  // Sizes and places the children along one axis.
  virtual void Arrange(Axis axis) = 0;
  std::size_t LayoutInputs() const override;

 protected:
  void Resized() override;

  std::vector<SceneObject*> Items() const;
  // The space within the padding.
  float Room(Axis axis) const;
  // What comes before the contents if so much of the room is free.
  float Before(Axis axis, float free) const;
  float PaddingAlong(Axis axis) const { return axis == Axis::Horizontal ? padding.Width() : padding.Height(); }
  // The distance counts from the left or from the top, padding included.
  static void Place(SceneObject& item, Axis axis, float distance, float length);
};
BOOST_DESCRIBE_STRUCT(LayoutGroup, (Component), (padding, horizontal, vertical))

// One after the other.
class LineLayout : public LayoutGroup {
 public:
  explicit LineLayout(Axis along) : along_(along) {}

  float spacing = 0;
  // Children share all the room there is, whatever they wish.
  bool fillsWidth = false;
  bool fillsHeight = false;

  void Arrange(Axis axis) override;
  Wish WishAlong(Axis axis) override;
  std::size_t LayoutInputs() const override;

 private:
  bool Fills(Axis axis) const { return axis == Axis::Horizontal ? fillsWidth : fillsHeight; }
  std::vector<Wish> WishesAlong(Axis axis, const std::vector<SceneObject*>& items) const;
  void ArrangeLine(const std::vector<SceneObject*>& items);
  void ArrangeAcross(const std::vector<SceneObject*>& items);

  Axis along_;
};
BOOST_DESCRIBE_STRUCT(LineLayout, (LayoutGroup), (spacing, fillsWidth, fillsHeight))

class RowLayout : public LineLayout {
 public:
  RowLayout() : LineLayout(Axis::Horizontal) {}
};
BOOST_DESCRIBE_STRUCT(RowLayout, (LineLayout), ())

class ColumnLayout : public LineLayout {
 public:
  ColumnLayout() : LineLayout(Axis::Vertical) {}
};
BOOST_DESCRIBE_STRUCT(ColumnLayout, (LineLayout), ())

// Cells of one size, row by row from the upper left.
class GridLayout : public LayoutGroup {
 public:
  Vector2 cellSize{100, 100};
  Vector2 spacing;
  int columns = 0;  // 0: as many as fit

  void Arrange(Axis axis) override;
  Wish WishAlong(Axis axis) override;
  std::size_t LayoutInputs() const override;

 private:
  int ColumnCount(int itemCount) const;
};
BOOST_DESCRIBE_STRUCT(GridLayout, (LayoutGroup), (cellSize, spacing, columns))

// What an object wishes for itself: a LayoutElement has the last word, else the largest wish counts.
Wish WishOf(const SceneObject& object, Axis axis);

// Now, inside the call; of the object and everything in it.
void RebuildLayout(SceneObject& object);
// Later in this frame; needed only for what no layout notices by itself.
void MarkForLayout(SceneObject& object);

// Finds out once a frame which layouts have changed, and makes those again, from the outermost one down.
class LayoutQueue {
 public:
  void Mark(SceneObject& object);
  void Run(Scene& scene);

 private:
  void FindChanges(Scene& scene);

  std::vector<Ref<SceneObject>> marked_;
};

}  // namespace engine
