/*
 * Sizes and places interface objects according to the wishes of their components. LayoutQueue::Run
 * compares hashed inputs with those seen last, climbs from each changed object to the outermost
 * layout that depends on it, and rebuilds from there. ArrangeTree then walks down, once for widths
 * and once for heights, while groups ask WishOf about their children, share out the room and write
 * the results through Place. Wishes are gathered from below and sizes handed down from above, so a
 * parent has to be arranged before its children.
 */
#include "engine/ui/layout.h"

#include <algorithm>
#include <cmath>

#include "base/busy.h"
#include "engine/engine.h"
#include "engine/ui/interface.h"

namespace engine {

namespace {

constexpr Axis Other(Axis axis) { return axis == Axis::Horizontal ? Axis::Vertical : Axis::Horizontal; }

float& Part(Vector2& size, Axis axis) { return axis == Axis::Horizontal ? size.x : size.y; }

// Gives everybody the preferred length, less if the room is short and more if some can use it.
std::vector<float> Share(const std::vector<Wish>& wishes, float room) {
  float least = 0, preferred = 0, flexible = 0;
  for (const auto& wish : wishes) {
    least += wish.min;
    preferred += wish.preferred;
    flexible += wish.flexible;
  }
  // Between all minimums and all preferred lengths everybody gives way by the same fraction.
  // Wishes of 50 to 100 and 50 to 200 in a room of 200 give (200 - 100) / (300 - 100) = 0.5, so
  // lengths of 75 and 125. Below the minimums nothing shrinks further and the contents overflow.
  // Equal sums take 1, which avoids dividing by zero.
  const float squeeze = preferred > least ? std::clamp((room - least) / (preferred - least), 0.f, 1.f) : 1;
  // With 100 left over and flexible shares of 1 and 3, the lengths grow by 25 and 75. If nobody is
  // flexible the rest stays free, and Before places the contents in it.
  const float unit = flexible > 0 ? std::max(0.f, room - preferred) / flexible : 0;
  std::vector<float> lengths;
  for (const auto& wish : wishes) lengths.push_back(Lerp(wish.min, wish.preferred, squeeze) + unit * wish.flexible);
  return lengths;
}

template <class T>
bool Has(const SceneObject& object) {
  const T* found = object.Find<T>();
  return found && found->IsRunning();
}

void ArrangeTree(SceneObject& object, Axis axis) {
  if (!object.IsActive()) return;
  // The fitter goes first because the group below divides the size that the object has by then.
  // The children come last, once the group has set their sizes.
  if (auto* fitter = object.Find<ContentFitter>(); fitter && fitter->IsRunning())
    if (axis == Axis::Horizontal ? fitter->fitsWidth : fitter->fitsHeight) {
      auto size = object.Size();
      // No opinion is -1, which becomes a length of 0 here.
      Part(size, axis) = std::max(0.f, WishOf(object, axis).preferred);
      if (fitter->staysInParent) Part(size, axis) = std::min(Part(size, axis), Along(object.Parent()->Size(), axis));
      object.SetSize(size);
    }
  if (auto* group = object.Find<LayoutGroup>(); group && group->IsRunning()) group->Arrange(axis);
  for (const auto& child : object.Children()) ArrangeTree(*child, axis);
}

bool DependsOn(const SceneObject& parent, const SceneObject& child) {
  const auto* element = parent.Find<LayoutElement>();
  return Has<LayoutGroup>(parent) || (element && element->like.Get() == &child);
}

// The outermost layout whose result depends on the object.
SceneObject& TopOf(SceneObject& object) {
  // A text in a row in a column leads up to the column, since each parent reads the wishes of its
  // child. The climb ends at the first parent that doesn't.
  auto* top = &object;
  while (top->Parent() && DependsOn(*top->Parent(), *top)) top = top->Parent();
  return *top;
}

}  // namespace

// ---- Wishes

Wish WishOf(const SceneObject& object, Axis axis) {
  // Both start at -1, so any real opinion wins over none. LayoutElements are gathered apart from
  // the rest, because they replace the other wishes instead of competing with them.
  Wish wish, own;
  for (const auto& component : object.Components()) {
    auto* part = component->IsRunning() ? dynamic_cast<LayoutPart*>(component.get()) : nullptr;
    if (!part) continue;
    const auto asked = part->WishAlong(axis);
    auto& sum = dynamic_cast<LayoutElement*>(part) ? own : wish;
    sum.min = std::max(sum.min, asked.min);
    sum.preferred = std::max(sum.preferred, asked.preferred);
    sum.flexible = std::max(sum.flexible, asked.flexible);
  }
  // Each value is replaced by itself: an element with only a preferred width of 80 overrules a
  // text that prefers 200, but the text's minimum stays. Zero counts as an opinion.
  if (own.min >= 0) wish.min = own.min;
  if (own.preferred >= 0) wish.preferred = own.preferred;
  if (own.flexible >= 0) wish.flexible = own.flexible;
  // A lone minimum of 100 also becomes the preferred length. Without any opinion all three stay
  // below zero, which WishesAlong relies on to tell that the item keeps its own size.
  if (wish.IsAny()) wish.preferred = std::max(wish.preferred, wish.min);
  return wish;
}

Wish LayoutElement::WishAlong(Axis axis) {
  // If the other object holds this element, the question comes back here while the flag is set. It
  // is then answered with the plain numbers, which ends the recursion.
  if (like && !isAsking_) {
    const base::Busy busy(isAsking_);
    return {0, WishOf(*like, axis).preferred, -1};
  }
  return axis == Axis::Horizontal ? Wish{minWidth, preferredWidth, flexibleWidth}
                                  : Wish{minHeight, preferredHeight, flexibleHeight};
}

std::size_t LayoutElement::LayoutInputs() const {
  return HashOf(minWidth, minHeight, preferredWidth, preferredHeight, flexibleWidth, flexibleHeight, ignoresLayout);
}

std::size_t ContentFitter::LayoutInputs() const {
  // The parent's size counts only if it limits this object; otherwise a resized parent would cause
  // needless layouts.
  const auto most = staysInParent && Object().Parent() ? Object().Parent()->Size() : Vector2();
  return HashOf(fitsWidth, fitsHeight, most.x, most.y);
}

// ---- All groups

std::vector<SceneObject*> LayoutGroup::Items() const {
  std::vector<SceneObject*> items;
  for (const auto& child : Object().Children()) {
    if (!child->IsActive() || !child->HasRect()) continue;
    const auto* element = child->Find<LayoutElement>();
    if (!element || !element->ignoresLayout) items.push_back(child.get());
  }
  return items;
}

std::size_t LayoutGroup::LayoutInputs() const {
  // Child pointers and sizes are combined in order, so adding, removing, reordering or resizing
  // children changes the hash. Their positions are left out.
  auto hash = HashOf(padding.left, padding.top, padding.right, padding.bottom, int(horizontal), int(vertical));
  for (const auto& child : Object().Children()) {
    if (!child->IsActive() || !child->HasRect()) continue;
    const auto size = child->Size();
    boost::hash_combine(hash, HashOf(child.get(), size.x, size.y));
  }
  return hash;
}

// The object's own size isn't in LayoutInputs, so a change of it has to be reported here.
void LayoutGroup::Resized() { MarkForLayout(Object()); }

float LayoutGroup::Room(Axis axis) const { return Along(Object().Size(), axis) - PaddingAlong(axis); }

float LayoutGroup::Before(Axis axis, float free) const {
  // The alignment's number counts halves of the free space. With a padding of 10 and 60 free, 0, 1
  // and 2 give 10, 40 and 70. Negative free space moves the contents out past the padding.
  const int place = axis == Axis::Horizontal ? int(horizontal) : int(vertical);
  return (axis == Axis::Horizontal ? padding.left : padding.top) + free * float(place) / 2;
}

void LayoutGroup::Place(SceneObject& item, Axis axis, float distance, float length) {
  auto rect = item.RectInParent();
  const auto size = item.Size();
  // Both anchors go to the left edge or to the top edge, so that the size alone decides the
  // length, whatever the parent's size.
  const float anchor = axis == Axis::Horizontal ? 0 : 1;
  // The other axis keeps what it has.
  Part(rect.anchorMin, axis) = Part(rect.anchorMax, axis) = anchor;
  Part(rect.size, axis) = length;
  const float pivot = Along(rect.pivot, axis);
  // The position is that of the pivot, and y grows upwards. A length of 40 at distance 10 with its
  // pivot at 0.5 gives 30 across, or -30 down from the top.
  Part(rect.position, axis) = axis == Axis::Horizontal ? distance + length * pivot : -distance - length * (1 - pivot);
  if (!(rect == item.RectInParent()) || size != item.Size()) item.SetRectInParent(rect);
}

// ---- Rows and columns

std::vector<Wish> LineLayout::WishesAlong(Axis axis, const std::vector<SceneObject*>& items) const {
  std::vector<Wish> wishes;
  for (const auto* item : items) {
    auto wish = WishOf(*item, axis);
    // An item without wishes gets its present length as minimum and preferred, so it is never
    // squeezed. If the line fills this axis it starts from 0 instead and grows through its
    // flexible share of at least 1. The maximums also lift every -1 to 0, so that Share can add
    // them up.
    const float own = wish.IsAny() || Fills(axis) ? 0 : Along(item->Size(), axis);
    wish.preferred = std::max(wish.preferred, own);
    wish.min = std::max(wish.min, own);
    wish.flexible = std::max(wish.flexible, Fills(axis) ? 1.f : 0.f);
    wishes.push_back(wish);
  }
  return wishes;
}

Wish LineLayout::WishAlong(Axis axis) {
  // Lengths add up along the line, and the largest counts across it. Children of 50 and 70 with a
  // spacing of 10 and 10 of padding in total wish for 140 along and 80 across. Starting from 0
  // lets an empty line still wish for its padding.
  Wish sum{0, 0, -1};
  const auto items = Items();
  for (const auto& wish : WishesAlong(axis, items)) {
    sum.min = axis == along_ ? sum.min + wish.min : std::max(sum.min, wish.min);
    sum.preferred = axis == along_ ? sum.preferred + wish.preferred : std::max(sum.preferred, wish.preferred);
  }
  const float gaps = axis == along_ && !items.empty() ? spacing * float(items.size() - 1) : 0;
  const float extra = gaps + PaddingAlong(axis);
  return {sum.min + extra, sum.preferred + extra, sum.flexible};
}

void LineLayout::Arrange(Axis axis) { axis == along_ ? ArrangeLine(Items()) : ArrangeAcross(Items()); }

void LineLayout::ArrangeLine(const std::vector<SceneObject*>& items) {
  // Without this, the unsigned size() - 1 below would wrap around to a huge number.
  if (items.empty()) return;
  const float room = Room(along_) - spacing * float(items.size() - 1);
  const auto lengths = Share(WishesAlong(along_, items), room);
  float used = 0;
  for (const float length : lengths) used += length;
  // Nothing is free here once a flexible item has taken the rest; it is negative if even the
  // minimums don't fit.
  float distance = Before(along_, room - used);
  for (std::size_t i = 0; i < items.size(); ++i) {
    Place(*items[i], along_, distance, lengths[i]);
    distance += lengths[i] + spacing;
  }
}

void LineLayout::ArrangeAcross(const std::vector<SceneObject*>& items) {
  const auto axis = Other(along_);
  const auto wishes = WishesAlong(axis, items);
  for (std::size_t i = 0; i < items.size(); ++i) {
    // Across the line each item has the whole room to itself. In a room of 80 one that prefers 50
    // keeps 50 and is aligned within the other 30, while one that fills gets 80.
    const float length = Share({wishes[i]}, Room(axis)).front();
    Place(*items[i], axis, Before(axis, Room(axis) - length), length);
  }
}

std::size_t LineLayout::LayoutInputs() const {
  return HashOf(LayoutGroup::LayoutInputs(), spacing, fillsWidth, fillsHeight);
}

// ---- Grids

int GridLayout::ColumnCount(int itemCount) const {
  // At least 1 even without items, since the callers divide by the column count.
  const int most = std::max(1, itemCount);
  if (columns > 0) return std::min(columns, most);
  const float pitch = std::max(1.f, cellSize.x + spacing.x);
  // The last column needs no gap after it, so one gap is added to the room: cells of 100 with gaps
  // of 10 in 320 give 330.01 / 110, so 3 columns. The 0.01 keeps a rounding error from losing a
  // column that just fits. A room that is too narrow still gets one.
  return int(std::clamp((Room(Axis::Horizontal) + spacing.x + 0.01f) / pitch, 1.f, float(most)));
}

void GridLayout::Arrange(Axis axis) {
  const auto items = Items();
  const int across = ColumnCount(int(items.size()));
  // Rows are rounded up: 7 items in 3 columns make (7 + 2) / 3 = 3 rows.
  const int count =
      axis == Axis::Horizontal ? std::min(across, int(items.size())) : (int(items.size()) + across - 1) / across;
  const float length = Along(cellSize, axis), gap = Along(spacing, axis);
  const float before = Before(axis, Room(axis) - float(count) * (length + gap) + gap);
  for (int i = 0; i < int(items.size()); ++i) {
    // In 3 columns item 4 lands in column 1 and row 1, both counted from 0.
    const int cell = axis == Axis::Horizontal ? i % across : i / across;
    Place(*items[std::size_t(i)], axis, before + float(cell) * (length + gap), length);
  }
}

Wish GridLayout::WishAlong(Axis axis) {
  const int items = int(Items().size());
  // The columns follow from the present width, so the wish for a height is right only after the
  // width has been set.
  const int across = ColumnCount(items);
  const int count = axis == Axis::Horizontal ? std::min(across, items) : (items + across - 1) / across;
  const float gap = Along(spacing, axis);
  // Without items the count is 0 and the gap alone would make the length negative.
  const float length = std::max(0.f, float(count) * (Along(cellSize, axis) + gap) - gap) + PaddingAlong(axis);
  return {length, length, -1};
}

std::size_t GridLayout::LayoutInputs() const {
  return HashOf(LayoutGroup::LayoutInputs(), cellSize.x, cellSize.y, spacing.x, spacing.y, columns);
}

// ---- When

void RebuildLayout(SceneObject& object) {
  // Heights follow from widths, so all widths come first.
  ArrangeTree(object, Axis::Horizontal);
  ArrangeTree(object, Axis::Vertical);
}

void MarkForLayout(SceneObject& object) { Engine::Current().Interface().Layouts().Mark(object); }

void LayoutQueue::Mark(SceneObject& object) { marked_.emplace_back(object); }

void LayoutQueue::FindChanges(Scene& scene) {
  // The new hash is stored as it is compared, so one change marks an object once. Each LayoutPart
  // must also be a Component, or the cast to a reference throws.
  for (auto* part : scene.Running<LayoutPart>())
    if (const auto inputs = part->LayoutInputs(); std::exchange(part->seenInputs_, inputs) != inputs)
      Mark(dynamic_cast<Component&>(*part).Object());
}

void LayoutQueue::Run(Scene& scene) {
  FindChanges(scene);
  std::vector<Ref<SceneObject>> tops;
  // The list is emptied first, so marks made during the rebuild wait for the next Run.
  for (const auto& object : std::exchange(marked_, {})) {
    if (!object || !object->IsActive()) continue;
    // Several changes within one layout lead to the same top, which is rebuilt only once.
    const Ref<SceneObject> top = TopOf(*object);
    if (std::ranges::find(tops, top) == tops.end()) tops.push_back(top);
  }
  for (const auto& top : tops)
    if (top && top->IsActive()) RebuildLayout(*top);
  // What the layouts have just done themselves is no change.
  if (tops.empty()) return;
  // The groups' hashes hold the child sizes that Arrange has just written. Unless they are taken
  // anew, the next FindChanges would mark the same layouts again.
  for (auto* part : scene.Running<LayoutPart>()) part->seenInputs_ = part->LayoutInputs();
}

}  // namespace engine
