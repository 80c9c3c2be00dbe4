/*
 * Stores each module as an untyped owner with a start function, then calls those functions one
 * after another and times them.
 */
#include "host/composers/composer.h"

#include <cmath>
#include <memory>

namespace host {

// Popped from the back, since later modules may refer to earlier ones; the vector's own destructor
// promises no such order.
Composition::~Composition() {
  while (!modules_.empty()) modules_.pop_back();
}

void Composition::Add(const std::type_info& type, std::shared_ptr<void> composer, std::function<void()> initialize) {
  modules_.push_back({base::ShortNameOf(type), std::move(composer), std::move(initialize)});
}

void Composition::Initialize(foundation::ILogger& logger) const {
  constexpr double slow = 100;  // milliseconds
  const auto& clock = base::Context::Current().Clock();
  for (const auto& module : modules_) {
    const auto start = clock.UtcNow();
    module.initialize();
    const double took = (clock.UtcNow() - start).TotalMilliseconds();
    if (!logger.Warning()) continue;
    // 100.4 ms is a warning although it is logged as 100; exactly 100 is information.
    if (auto* log = took > slow ? logger.Warning() : logger.Info())
      log->Log("Initialized composer " + module.name + " in " + std::to_string(std::llround(took)) + " ms.");
  }
}

}  // namespace host
