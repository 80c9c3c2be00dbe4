#pragma once
#include <concepts>
#include <exception>

#include "base/context.h"

namespace base {

// Does something whose failure must not stop the caller: the error goes to the exception log, with what was tried (a
// text, or a function that gives one). False if there was an error.
template <class What, class Function>
bool Attempt(const What& what, const Function& function) {
  try {
    function();
    return true;
  } catch (...) {
    auto& log = Context::Current().Log();
    if constexpr (std::invocable<const What&>)
      log.Exception(std::current_exception(), what());
    else
      log.Exception(std::current_exception(), what);
    return false;
  }
}

}  // namespace base
