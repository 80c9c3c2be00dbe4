/*
 * Tests tasks, completions, waits, worker calls and frame-stepped routines, with attention to who
 * keeps a suspended coroutine alive and when it is freed. Setting a completion doesn't resume its
 * awaiters; they go on when the context is drained or stepped, so the tests drive time by hand.
 * Use counts of shared pointers and a log of strings make lifetimes visible. The fixture adds a
 * check to its tests: no coroutine may be left over at the end.
 */
#include "base/task.h"

#include <optional>
#include <random>

#include "base/event.h"
#include "base/routine.h"
#include "base/testing/context_test.h"
#include "base/waits.h"
#include "base/worker_pool.h"

namespace base {
namespace {

using Log = std::vector<std::string>;

class TaskTest : public testing::ContextTest {
 protected:
  Log log;
};

Task<int> Twice(Task<int> number) { co_return 2 * co_await number; }

// Takes strings and task by value because parameters are copied into the coroutine frame;
// references could dangle once it suspends. What `log` points to has to outlive the coroutine.
Task<> Write(Log* log, std::string before, Task<int> wait, std::string after) {
  log->push_back(before);
  co_await wait;
  log->push_back(after);
}

Task<int> Fail() {
  throw std::runtime_error("failed on purpose");
  // Never reached, but it makes the function a coroutine, so the exception ends up in the task
  // instead of leaving the call.
  co_return 1;
}

TEST_F(TaskTest, RunsAtOnceAndAwaitersGoOnInOrderAfterSet) {
  Completion<int> number;
  Detach(Write(&log, "a", number.Get(), "A"));
  Detach(Write(&log, "b", number.Get(), "B"));
  auto twice = Twice(number.Get());
  number.Set(3);
  // A second Set changes nothing: `twice` is 6, from the 3.
  number.Set(4);
  EXPECT_EQ(log, (Log{"a", "b"})) << "nobody goes on inside Set";
  GetContext().Drain();
  EXPECT_EQ(log, (Log{"a", "b", "A", "B"}));
  EXPECT_EQ(twice.Result(), 6);
  EXPECT_TRUE(Twice(number.Get()).IsCompleted()) << "awaiting a finished task doesn't suspend";
}

TEST_F(TaskTest, ErrorsReachEveryAwaiterOrTheConsole) {
  auto failed = Fail();
  // The error stays in the task, so a second awaiter gets it as well. It isn't logged as long as
  // somebody can still take it; Detach below leaves nobody, and the console gets it.
  EXPECT_THROW(Twice(failed).Result(), std::runtime_error);
  EXPECT_THROW(Twice(failed).Result(), std::runtime_error);
  EXPECT_EQ(GetContext().Log().Count(ConsoleLevel::Exception), 0u);
  Detach(Fail());
  EXPECT_EQ(GetContext().Log().Count(ConsoleLevel::Exception), 1u);
  ExpectException("failed on purpose");
}

Task<std::string> Answer(Task<> wait, const char*& place) {
  co_await wait;
  // Long enough to need a heap buffer in the usual standard libraries. Moving the string then
  // keeps the address of its characters, and copying changes it.
  std::string answer(100, 'a');
  place = answer.data();
  co_return answer;
}

Task<> Take(Task<std::string> answer, std::string& text) { text = co_await std::move(answer); }

TEST_F(TaskTest, TheOnlyOneWhoAwaitsGetsTheValueItselfOthersACopy) {
  const Completion<> end;
  const char* place = nullptr;
  std::string one, another;
  // The task is a temporary moved into Take, so nobody else can ask for its value and it may be
  // moved out.
  Detach(Take(Answer(end.Get(), place), one));
  end.Set();
  GetContext().Drain();
  EXPECT_EQ(one.data(), place);

  const Completion<> secondEnd;
  const auto shared = Answer(secondEnd.Get(), place);
  // `shared` and two awaiters hold the same task, so none of them may empty it; the last check
  // reads it once more.
  Detach(Take(shared, one));
  Detach(Take(shared, another));
  secondEnd.Set();
  GetContext().Drain();
  EXPECT_EQ(one, another);
  EXPECT_EQ(one, shared.Result());
}

// The unused parameter lives in the coroutine frame, so its use count tells whether the frame
// still exists.
Task<> HoldWhileWaiting(std::shared_ptr<int> /*held*/, Task<int> wait) { co_await wait; }

TEST_F(TaskTest, WhoAwaitsWhatHasGoneIsDestroyedWithItsLocals) {
  const auto held = std::make_shared<int>();
  std::optional<Completion<int>> never(std::in_place);
  const auto wait = never->Get();
  const auto early = HoldWhileWaiting(held, wait);
  EXPECT_EQ(held.use_count(), 2);
  // Nothing can complete the wait any more, so the suspended coroutine is destroyed, and its hold
  // on `held` goes with it.
  never.reset();
  EXPECT_EQ(held.use_count(), 1);
  // Two ways to come late: awaiting the task of the completion that is gone, and awaiting a
  // coroutine that was itself dropped. The lambda takes the task as a parameter because a capture
  // would die with the closure.
  for (const auto& gone : {HoldWhileWaiting(held, wait), early})
    Detach([](auto task) -> Task<> { co_await task; }(gone));
  EXPECT_EQ(held.use_count(), 1) << "also who comes later";
}

class Screen : public Kept {
 public:
  Screen(Log* log) : log_(log) {}
  ~Screen() override { log_->push_back("freed"); }
  // Tied to the screen, so Destroy also drops the coroutines that wait for it.
  Completion<bool> closed{*this};

  Task<> Show() {
    co_await NextFrame();
    log_->push_back(IsAlive() ? "alive" : "destroyed");
  }
  Task<> WaitForItself() { co_await closed.Get(); }

 private:
  Log* log_;
};

TEST_F(TaskTest, AKeptObjectLivesAsLongAsItsCoroutines) {
  auto screen = std::make_shared<Screen>(&log);
  Detach(screen->Show());
  // Destroy marks the screen but doesn't free it: Show is still suspended and keeps the object
  // until it has run to its end in the next step.
  screen->Destroy();
  screen.reset();
  EXPECT_TRUE(log.empty());
  Step();
  EXPECT_EQ(log, (Log{"destroyed", "freed"}));

  screen = std::make_shared<Screen>(&log);
  // A cycle: the coroutine keeps the screen alive and waits for something only the screen owns.
  // Destroy breaks it, otherwise neither would be freed.
  Detach(screen->WaitForItself());
  screen->Destroy();
  Detach(screen->WaitForItself());
  log.clear();
  screen.reset();
  EXPECT_EQ(log, (Log{"freed"})) << "who waits for a destroyed object is dropped, also who comes later";
}

TEST_F(TaskTest, WaitsCountTheirOwnTime) {
  GetContext().Frames().timeScale = 0.5;
  CancellationSource source;
  // At half speed the scaled second takes two seconds of steps: 0.1 + 0.9 + 1. The unscaled one
  // ends after 0.1 + 0.9, and the real one depends on PassRealTime alone, noticed at the next
  // step.
  auto scaled = Delay(1), unscaled = DelayUnscaled(1), real = DelayRealtime(1), early = Delay(100, source.Token());
  auto until = WaitUntil([] { return true; });
  EXPECT_FALSE(until.IsCompleted());
  GetContext().PassRealTime(1);
  Step(0.1);
  EXPECT_TRUE(real.IsCompleted() && until.IsCompleted());
  EXPECT_FALSE(unscaled.IsCompleted());
  Step(0.9);
  EXPECT_TRUE(unscaled.IsCompleted());
  EXPECT_FALSE(scaled.IsCompleted() || early.IsCompleted());
  // Cancelling completes the wait of 100 seconds at the next step instead of leaving it pending.
  source.Cancel();
  Step(1);
  EXPECT_TRUE(scaled.IsCompleted() && early.IsCompleted());
}

TEST_F(TaskTest, WaitsForAllForAnyAndForWorkers) {
  Completion<int> a;
  Completion<> b;
  auto all = WhenAll(a.Get(), b.Get());
  auto any = WhenAny(a.Get(), b.Get());
  b.Set();
  // The result is the position of the task that finished first: `b` is the second, so 1.
  EXPECT_EQ(StepUntil(any), 1u);
  EXPECT_FALSE(all.IsCompleted());
  a.SetError(std::make_exception_ptr(std::runtime_error("a")));
  EXPECT_THROW(StepUntil(all), std::runtime_error);

  auto work = RunOnWorker([] { return 42; });
  // With no worker threads in this fixture, the work is left for a later step and not done inside
  // the call.
  EXPECT_FALSE(work.IsCompleted());
  EXPECT_EQ(StepUntil(work), 42);
  EXPECT_THROW(StepUntil(RunOnWorker([]() -> int { throw std::runtime_error("w"); })), std::runtime_error);
}

TEST_F(TaskTest, AnErrorInAResultCostsNoOther) {
  bool hasCome = false;
  // The first function is the work, the second receives its result during Step. An error there
  // goes to the console, and the results after it are still delivered.
  GetContext().Submit([] {}, [] { throw std::runtime_error("no texture"); });
  GetContext().Submit([] {}, [&] { hasCome = true; });
  ExpectException("no texture");
  Step();
  EXPECT_TRUE(hasCome);
}

TEST(WorkerPool, RunsOnThreadsAndDeliversOnTheMainThread) {
  Context context;
  const auto main = std::this_thread::get_id();
  std::vector<Task<bool>> tasks;
  for (int i = 0; i < 100; ++i) tasks.push_back(RunOnWorker([main] { return std::this_thread::get_id() != main; }));
  // Waits for the threads; the results still need the Step below to reach their tasks on this
  // thread.
  context.Workers().Finish();
  context.Step();
  for (auto& task : tasks) EXPECT_TRUE(task.Result());
}

TEST(WorkerPool, DoesWhatIsNeededAtOnceHereAndOnItsThreads) {
  // With 0 threads the caller has to do the whole job itself, with the same outcome.
  for (const unsigned threads : {0u, 4u}) {
    ContextOptions options;
    options.workers = threads;
    Context context(options);
    for (int round = 0; round < 50; ++round) {
      std::vector<std::size_t> squares(20);
      // Returns when each index is done, which is why `squares` can be read right after without a
      // lock.
      context.Workers().RunNow(squares.size(), [&](std::size_t i) { squares[i] = i * i; });
      for (std::size_t i = 0; i < squares.size(); ++i) ASSERT_EQ(squares[i], i * i);
    }
    context.Workers().RunNow(0, [](std::size_t) { FAIL(); });

    std::atomic<int> done = 0;
    const auto fail = [] { throw std::runtime_error("here"); };
    // `fail` throws out of RunNow, but not before the 20 calls are over, since they refer to
    // `done` on this stack.
    EXPECT_THROW(context.Workers().RunNow(20, [&](std::size_t) { ++done; }, fail), std::runtime_error);
    EXPECT_EQ(done, 20) << "the workers have what they work with until they are done";
  }
}

Routine Blink(Log* log, Task<int> wait) {
  log->push_back("first step");
  co_await Routine::Frame();
  log->push_back("next frame");
  log->push_back(std::to_string(co_await wait));
  co_await Routine::Seconds(0.5);
  log->push_back("half a second");
}

TEST_F(TaskTest, RoutinesStepOnceAFrameUntilStopped) {
  Routines routines;
  Completion<int> number;
  // The routine runs to its first wait inside Start, so both log "first step" before the second is
  // stopped.
  routines.Start(Blink(&log, number.Get()));
  const auto stopped = routines.Start(Blink(&log, number.Get()));
  routines.Stop(stopped);
  routines.Step();
  EXPECT_EQ(log, (Log{"first step", "first step"})) << "not within the frame that started them";
  // The context moves to a new frame first, then the routines see it; without this step they would
  // stay where they are.
  Step();
  routines.Step();
  number.Set(7);
  // No new frame is needed here: a routine that awaits a task goes on at the next Step after it
  // has completed.
  routines.Step();
  EXPECT_EQ(log, (Log{"first step", "first step", "next frame", "7"}));
  Step(0.5);
  routines.Step();
  EXPECT_EQ(log.back(), "half a second");
  EXPECT_TRUE(routines.IsEmpty());
}

Routine HoldWhileRunning(std::shared_ptr<int> held) {
  // Never true, so the routine can end in no other way than being stopped.
  co_await Routine::Until([] { return false; });
  ++*held;
}

TEST_F(TaskTest, AStoppedRoutineLetsGoAtOnce) {
  Routines routines;
  const auto held = std::make_shared<int>();
  const auto id = routines.Start(HoldWhileRunning(held));
  EXPECT_EQ(held.use_count(), 2);
  routines.Stop(id);
  EXPECT_EQ(held.use_count(), 1);
}

Routine FailAtOnce() {
  throw std::runtime_error("no first step");
  // Makes this a coroutine, as in Fail above.
  co_return;
}

TEST_F(TaskTest, TheErrorOfARoutineIsToldThoughItIsStoppedAtOnce) {
  Routines routines;
  routines.Start(FailAtOnce());
  // The error arose inside Start; stopping right after must not swallow it before it is logged.
  routines.StopAll();
  ExpectException("no first step");
}

Routine StopItself(Routines* all, std::shared_ptr<int> steps, int last) {
  // The wait stands in the loop's increment, so the body runs once before the first wait. After
  // StopAll the routine still reaches that wait, but must not come back from it.
  for (;; co_await Routine::Frame())
    if (++*steps == last) all->StopAll();
}

TEST_F(TaskTest, ARoutineThatStopsItselfGoesNoFurther) {
  // With 1 the routine stops itself while Start is still running it, with 2 during the first Step.
  // The three frames would push the count past `last` if it went on.
  for (const int last : {1, 2}) {
    Routines routines;
    const auto steps = std::make_shared<int>();
    routines.Start(StopItself(&routines, steps, last));
    for (int frame = 0; frame < 3; ++frame) {
      Step();
      routines.Step();
    }
    EXPECT_TRUE(routines.IsEmpty());
    EXPECT_EQ(*steps, last);
  }
}

TEST_F(TaskTest, AnErrorInAConditionReachesWhoWaits) {
  // The throwing condition ends its own wait with the error, while `other` is completed as usual.
  const auto failing = WaitUntil([]() -> bool { throw std::runtime_error("gone"); });
  const auto other = NextFrame();
  Step();
  Step();
  EXPECT_TRUE(other.IsCompleted());
  EXPECT_THROW(failing.Result(), std::runtime_error);
}

// Tasks that wait, complete, are dropped and destroyed in random order leave nothing behind.
TEST_F(TaskTest, TenThousandRandomStepsLeaveNothingBehind) {
  // The fixed seed makes a failure repeatable.
  std::mt19937 random(1);
  std::vector<Completion<int>> completions(100);
  std::vector<Task<int>> held;
  std::vector<std::shared_ptr<Screen>> screens;
  for (int i = 0; i < 10000; ++i) {
    auto& completion = completions[random() % completions.size()];
    switch (random() % 8) {
      case 0:
        completion.Set(i);
        break;
      case 1:
        // Destroys the old completion, and with it the coroutines that still wait for it.
        completion = Completion<int>();
        break;
      case 2:
        held.push_back(Twice(Twice(completion.Get())));
        break;
      case 3:
        Detach(Write(&log, "", completion.Get(), ""));
        // Gives tasks in `held` additional awaiters, so that erasing one below may or may not be
        // the last hold on it.
        if (!held.empty()) Detach(Write(&log, "", held[random() % held.size()], ""));
        break;
      case 4:
        if (!held.empty()) held.erase(held.begin() + random() % held.size());
        break;
      case 5: {
        screens.push_back(std::make_shared<Screen>(&log));
        Detach(screens.back()->Show());
        Detach(screens.back()->WaitForItself());
        break;
      }
      case 6:
        if (!screens.empty()) {
          screens.back()->Destroy();
          screens.pop_back();
        }
        break;
      default:
        Step();
    }
  }
  // Each screen is held by its own WaitForItself, so clearing the vector alone wouldn't free it.
  // The last Step lets Show finish; the fixture then checks the coroutine count.
  for (auto& screen : screens) screen->Destroy();
  screens.clear();
  Step();
}

TEST_F(TaskTest, TheLogKeepsOnlyTheBeginningOfAnEndlessLine) {
  GetContext().Log().Log(std::string(1'000'000, 'a'));
  EXPECT_EQ(GetContext().Log().Lines().back().text, std::string(100'000, 'a'));
}

}  // namespace
}  // namespace base
