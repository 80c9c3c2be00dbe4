#pragma once
#include <utility>

#include "engine/scene/ref.h"

namespace ui {

// A callback of a component for a timeline that may outlive it.
template <class T, class Callback>
auto IfAlive(T& component, Callback callback) {
  return [self = engine::Ref<T>(component), callback = std::move(callback)] {
    if (self) callback();
  };
}

}  // namespace ui
