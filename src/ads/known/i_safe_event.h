#pragma once
#include <exception>
#include <functional>
#include <utility>

#include "base/attempt.h"
#include "base/context.h"
#include "base/event.h"

namespace ads {

// What the function throws goes to the exception log, and the caller goes on.
template <class Function, class... Args>
void SafeInvoke(const Function& function, Args&&... args) {
  base::Attempt("advertising", [&] { function(std::forward<Args>(args)...); });
}

// An event whose subscribers can't hurt each other nor the raiser.
template <class... Args>
class SafeEvent : public base::Event<Args...> {
 public:
  using Function = std::function<void(Args...)>;

  base::Subscription Subscribe(Function function) { return base::Event<Args...>::Subscribe(Safe(std::move(function))); }
  void SubscribeForever(Function function) { base::Event<Args...>::SubscribeForever(Safe(std::move(function))); }

 private:
  static Function Safe(Function function) {
    return [function = std::move(function)](Args... args) { SafeInvoke(function, args...); };
  }
};

}  // namespace ads
