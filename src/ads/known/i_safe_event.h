/*
 * Wraps a subscriber's function in base::Attempt before the underlying event gets it, so that each
 * call made by a raise runs in a guard of its own.
 */
#pragma once
#include <functional>
#include <utility>

#include "base/attempt.h"
#include "base/event.h"

namespace ads {

// An event whose subscribers can't hurt each other nor the raiser.
template <class... Args>
class SafeEvent : public base::Event<Args...> {
 public:
  using Function = std::function<void(Args...)>;

  // The base is named, or Subscribe would call itself without end.
  base::Subscription Subscribe(Function function) { return base::Event<Args...>::Subscribe(Safe(std::move(function))); }
  void SubscribeForever(Function function) { base::Event<Args...>::SubscribeForever(Safe(std::move(function))); }

 private:
  static Function Safe(Function function) {
    return [function = std::move(function)](Args... args) {
      base::Attempt("somebody who hears of ads", [&] { function(args...); });
    };
  }
};

}  // namespace ads
