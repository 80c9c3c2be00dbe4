/*
 * Remembers the highest order given out on a layer, so that bringing a node to the front is one
 * addition: a highest of 10 and an offset of 2 give 12, the new highest.
 */
#include "table/sorting.h"

#include <algorithm>

namespace table {

void Sorting::BringFrontOnLayer(ISceneSortingNode& node, engine::SortingLayer layer, int sortingOrderOffset) {
  node.SetSortingLayer(layer);
  node.SetSortingOrder(MaxSortingOrder(layer) += sortingOrderOffset);
}

void Sorting::SetSortingOrder(ISceneSortingNode& node, int sortingOrder) {
  node.SetSortingOrder(sortingOrder);
  int& highest = MaxSortingOrder(node.SortingLayer());
  highest = std::max(highest, sortingOrder);
}

void Sorting::SetSortingLayerWithOrder(ISceneSortingNode& node, engine::SortingLayer layer, int sortingOrder) {
  // The layer goes first, since the order is recorded for the layer the node is on.
  SetSortingLayer(node, layer);
  SetSortingOrder(node, sortingOrder);
}

}  // namespace table
