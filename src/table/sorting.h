#pragma once
#include <array>

#include "engine/space/sorting.h"

namespace table {

// A thing on the table with a place of its own in the order of drawing and touch.
class ISceneSortingNode {
 public:
  virtual ~ISceneSortingNode() = default;
  virtual void SetSortingOrder(int order) = 0;
  virtual engine::SortingLayer SortingLayer() const = 0;
  virtual void SetSortingLayer(engine::SortingLayer layer) = 0;
};

// Hands out places in that order, so that what moves is above what lies.
class Sorting {
 public:
  static constexpr int CardStackSortingOrderStep = 2;

  void Reset() { maxSortingOrders_ = {}; }
  // Above everything that was given a place on the layer.
  void BringFrontOnLayer(ISceneSortingNode& node, engine::SortingLayer layer, int sortingOrderOffset);
  static void SetSortingLayer(ISceneSortingNode& node, engine::SortingLayer layer) { node.SetSortingLayer(layer); }
  void SetSortingOrder(ISceneSortingNode& node, int sortingOrder);
  void SetSortingLayerWithOrder(ISceneSortingNode& node, engine::SortingLayer layer, int sortingOrder);

 private:
  int& MaxSortingOrder(engine::SortingLayer layer) { return maxSortingOrders_.at(std::size_t(layer)); }

  std::array<int, std::size_t(engine::SortingLayer::Overlay) + 1> maxSortingOrders_{};
};

}  // namespace table
