/*
 * Holds the components of the event pipeline by role and category, and fills any of these tables
 * without doubles. AddUniqueItems keeps the order in which components arrive.
 */
#pragma once

#include <algorithm>
#include <typeinfo>

#include "analytics/i_analytics_components.h"

namespace analytics {

struct ComponentTables {
  ComponentTable<IAnalyticsPreprocessor> preprocessors;
  ComponentTable<IAnalyticsDecorator> decorators;
  ComponentTable<IAnalyticsSink> sinks;
  ComponentTable<IAnalyticsPostprocessor> postprocessors;
};

// A category takes one component of each concrete type; later ones are passed over.
template <class Component>
void AddUniqueItems(ComponentTable<Component>& table, const Components<Component>& items,
                    const Categories& categories) {
  for (const std::string& category : categories) {
    Components<Component>& registered = table[category];
    for (const auto& item : items) {
      // Dereferencing compares the types of the objects themselves and not of their interface. Two
      // objects of one class count as the same even if they are set up differently, so the first
      // one stays.
      const auto isSameType = [&](const auto& other) { return typeid(*other) == typeid(*item); };
      if (std::ranges::none_of(registered, isSameType)) registered.push_back(item);
    }
  }
}

}  // namespace analytics
