/*
 * Sets up a context that runs the same way each time, then turns what its console and the
 * coroutine count show at the end into test failures.
 */
#include "base/testing/context_test.h"

#include <algorithm>

namespace base::testing {

ContextTest::ContextTest() : coroutinesBefore_(detail::coroutineCount), clock_(std::make_shared<ManualClock>()) {
  ContextOptions options;
  options.clock = clock_;
  options.random = std::make_shared<RepeatableRandom>(1);
  options.workers = 0;
  context_ = std::make_unique<Context>(std::move(options));
}

// By now the members of the test itself are gone: what still waits is nobody's.
ContextTest::~ContextTest() {
  std::vector<std::string> exceptions;
  context_->Log().written.SubscribeForever([&](const ConsoleLine& line) {
    if (line.level == ConsoleLevel::Exception) exceptions.push_back(line.text);
  });
  for (const auto& line : context_->Log().Lines())
    if (line.level == ConsoleLevel::Exception) exceptions.push_back(line.text);
  // Done while the subscription stands, so exceptions logged during teardown are collected too;
  // `exceptions` must therefore outlive the context.
  context_.reset();

  for (const auto& part : expected_) {
    // One part takes out every text that contains it, so a second part matching just the same
    // texts finds nothing and fails.
    const auto removed = std::erase_if(exceptions, [&](const auto& text) { return text.find(part) != text.npos; });
    EXPECT_GT(removed, 0u) << "expected an exception: " << part;
  }
  for (const auto& text : exceptions) ADD_FAILURE() << "exception: " << text;
  EXPECT_EQ(detail::coroutineCount, coroutinesBefore_) << "coroutines left over";
}

}  // namespace base::testing
