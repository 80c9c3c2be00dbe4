/*
 * Checks that scheduled commands are shown strictly one after the other, each waiting for the task
 * of the one before. The fixture registers handlers that write into a single string, so the order,
 * the overlap and the cancellation of commands can be read from it as one trace. The engine steps
 * move the queue on; scheduling and running alone say nothing. The tests then pause, stop and
 * clear the queue between those steps.
 */
#include "table/scheduler.h"

#include "base/testing/context_test.h"

namespace table {
namespace {

using base::CancellationToken;
using base::Task;

struct Say {
  std::string word;
};
struct SaySlowly : Say {};
struct Fail {};
// Has no handler, to show that such a command is passed over.
struct Unknown {};

class SchedulerTest : public base::testing::ContextTest {
 protected:
  SchedulerTest() {
    dispatcher_
        .SetHandler<Say>([this](Say command, CancellationToken) {
          said_ += command.word;
          return Task<>::FromResult();
        })
        .SetHandler<SaySlowly>([this](SaySlowly command, CancellationToken token) { return Slowly(command, token); })
        .SetHandler<Fail>([](Fail, CancellationToken) -> Task<> { throw std::runtime_error("no voice"); });
  }

  // Writes a bracket at its start and one at its end, so anything shown in between would stand
  // inside them. The delay does not take the token: a cancelled command still runs to its end, but
  // says - instead of its word.
  Task<> Slowly(SaySlowly command, CancellationToken token) {
    said_ += "(";
    co_await base::Delay(1);
    said_ += (token.IsCancelled() ? "-" : command.word) + ")";
  }

  Dispatcher dispatcher_;
  Scheduler scheduler_{dispatcher_};
  std::string said_;
};

TEST_F(SchedulerTest, ShowsOneCommandAfterTheOther) {
  // The failing handler's exception is reported and does not end the queue: c is still said after
  // it.
  ExpectException("no voice");
  scheduler_.Schedule(Say{"a"});
  scheduler_.Schedule(SaySlowly{{"b"}});
  scheduler_.Schedule(Unknown{});
  scheduler_.Schedule(Fail{});
  scheduler_.Schedule(Say{"c"});
  scheduler_.Run(true);
  // A second Run must not start a second loop, which would say things twice or out of order.
  scheduler_.Run(false);
  EXPECT_EQ(said_, "");
  Step();
  EXPECT_EQ(said_, "a");
  Step();
  EXPECT_EQ(said_, "a(");
  StepUntil(scheduler_.AsyncWaitCompletion());
  EXPECT_EQ(said_, "a(b)c");
  EXPECT_FALSE(scheduler_.IsRunning());
}

TEST_F(SchedulerTest, PausesBetweenCommands) {
  scheduler_.SetPaused(true);
  scheduler_.Schedule(SaySlowly{{"a"}});
  scheduler_.Schedule(Say{"b"});
  // Run starts the first command in spite of the pause set before it.
  scheduler_.Run();
  Step();
  // Pausing lets the running command finish and holds back only the next one.
  scheduler_.SetPaused(true);
  StepFor(2);
  EXPECT_EQ(said_, "(a)");
  scheduler_.SetPaused(false);
  StepFor(0.1);
  EXPECT_EQ(said_, "(a)b");
}

TEST_F(SchedulerTest, StopCancelsAndKeepsTheRest) {
  EXPECT_TRUE(scheduler_.AsyncWaitCompletion().IsCompleted());
  // Stop cancels the token handed out so far and puts a new one in its place, or everything run
  // later would count as cancelled.
  const auto before = scheduler_.CancellationToken();
  scheduler_.Schedule(SaySlowly{{"a"}});
  scheduler_.Schedule(Say{"b"});
  scheduler_.Run();
  Step();
  scheduler_.Stop();
  EXPECT_TRUE(before.IsCancelled());
  EXPECT_FALSE(scheduler_.CancellationToken().IsCancelled());
  StepFor(2);
  EXPECT_EQ(said_, "(-)");
  scheduler_.Run();
  StepFor(0.1);
  EXPECT_EQ(said_, "(-)b");

  // The scheduler is still running with an empty queue, so these start without another Run.
  scheduler_.Schedule(SaySlowly{{"c"}});
  scheduler_.Schedule(Say{"d"});
  StepFor(0.1);
  // Clear cancels c, which is being shown, and drops the waiting d. Unlike after Stop, e then
  // follows without a Run.
  scheduler_.Clear();
  scheduler_.Schedule(Say{"e"});
  StepFor(2);
  EXPECT_EQ(said_, "(-)b(-)e");
}

}  // namespace
}  // namespace table
