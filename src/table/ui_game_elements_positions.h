#pragma once
#include <algorithm>
#include <array>
#include <cstdint>

#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

namespace table {

// Where the interface keeps room for cards.
class UIGameElementsPositions : public engine::Component {
 public:
  using Place = engine::Ref<engine::SceneObject>;

  Place bottomHand, leftHand, topHand, rightHand;
  Place bottomPlayingArea, leftPlayingArea, topPlayingArea, rightPlayingArea;
  // Where a seat's cards are dealt to, and the tricks go that it wins.
  Place bottomPlayerArea, leftPlayerArea, topPlayerArea, rightPlayerArea;
  Place bottomPlayerAutoCompleteCardArea, leftPlayerAutoCompleteCardArea, topPlayerAutoCompleteCardArea,
      rightPlayerAutoCompleteCardArea;
  Place tramOutAnchor;

  // By seat.
  std::array<Place, 4> Hands() const { return {bottomHand, leftHand, topHand, rightHand}; }
  std::array<Place, 4> PlayingAreas() const {
    return {bottomPlayingArea, leftPlayingArea, topPlayingArea, rightPlayingArea};
  }
  std::array<Place, 4> PlayerAreas() const {
    return {bottomPlayerArea, leftPlayerArea, topPlayerArea, rightPlayerArea};
  }
  std::array<Place, 4> AutoCompleteAreas() const {
    return {bottomPlayerAutoCompleteCardArea, leftPlayerAutoCompleteCardArea, topPlayerAutoCompleteCardArea,
            rightPlayerAutoCompleteCardArea};
  }
};
BOOST_DESCRIBE_STRUCT(UIGameElementsPositions, (engine::Component),
                      (bottomHand, leftHand, topHand, rightHand, bottomPlayingArea, leftPlayingArea, topPlayingArea,
                       rightPlayingArea, bottomPlayerArea, leftPlayerArea, topPlayerArea, rightPlayerArea,
                       bottomPlayerAutoCompleteCardArea, leftPlayerAutoCompleteCardArea, topPlayerAutoCompleteCardArea,
                       rightPlayerAutoCompleteCardArea, tramOutAnchor))

// The table on a screen: the velvet and the places on it.
class Background : public engine::Component {
 public:
  engine::Ref<UIGameElementsPositions> gameElementsPositions;
};
BOOST_DESCRIBE_STRUCT(Background, (engine::Component), (gameElementsPositions))

// Shrinks its contents, never grows them, so that they fit its own rectangle.
class ShrinksToFit : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> contents;

 protected:
  void Enabled() override { Resized(); }
  void Resized() override {
    const auto room = Object().Size() / contents->Size();
    contents->SetScale(std::min({room.x, room.y, 1.f}));
  }
};
BOOST_DESCRIBE_STRUCT(ShrinksToFit, (engine::Component), (contents))

}  // namespace table
