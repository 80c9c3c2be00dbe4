/*
 * Runs waiting coroutines on the main thread, frame by frame. A wait is a question stored beside
 * its completion; RunDueWaits and RunEndOfFrameWaits ask the questions of their lists.
 * Continuations handed to ResumeLater are queued in ready_ and not resumed on the spot; Drain
 * resumes them at the end of each stage. Step shows the order of the stages.
 */
#include "base/context.h"

#include <mutex>
#include <stdexcept>

#include "base/attempt.h"
#include "base/waits.h"
#include "base/worker_pool.h"

namespace base {

namespace {
// Contexts nest: a new one remembers its predecessor and puts it back when it dies, so they must
// be destroyed in reverse order.
Context* current = nullptr;
}

struct Context::Posted {
  std::vector<std::function<void()>> Take() {
    std::lock_guard lock(mutex);
    // Empties the list in one go, so the functions run without the lock and may post again.
    return std::exchange(functions, {});
  }
  bool IsEmpty() {
    std::lock_guard lock(mutex);
    return functions.empty();
  }
  std::mutex mutex;
  std::vector<std::function<void()>> functions;
};

Context::Context(ContextOptions options)
    : previous_(std::exchange(current, this)),
      clock_(options.clock ? std::move(options.clock) : std::make_shared<SystemClock>()),
      random_(options.random ? std::move(options.random) : std::make_shared<SystemRandom>()),
      posted_(std::make_unique<Posted>()),
      workers_(std::make_unique<WorkerPool>(options.workers)) {}

Context::~Context() {
  // Flows go before the instances they may be using. An instance may start waits or make other
  // instances while it dies, hence the loop; the context stays current until all are gone.
  DropWaits();
  while (!instances_.empty()) {
    std::exchange(instances_, {});
    DropWaits();
  }
  current = previous_;
}

void Context::DropWaits() {
  // Dropped coroutines may still ask the context for things, and may leave new waits behind.
  do {
    workers_->Stop();
    // These locals die at the end of the round, before the condition is checked, so whatever their
    // coroutines leave behind is seen and dropped in another round.
    const auto ready = std::exchange(ready_, {});
    const auto waits = std::exchange(waits_, {});
    const auto endOfFrame = std::exchange(endOfFrameWaits_, {});
    const auto posted = posted_->Take();
  } while (!ready_.empty() || !waits_.empty() || !endOfFrameWaits_.empty() || !posted_->IsEmpty() ||
           workers_->HasWork());
}

Context& Context::Current() {
  if (!current) throw std::logic_error("no context exists");
  return *current;
}

bool Context::Exists() { return current != nullptr; }

void Context::Post(std::function<void()> function) {
  std::lock_guard lock(posted_->mutex);
  posted_->functions.push_back(std::move(function));
}

void Context::Submit(std::function<void()> work, std::function<void()> done) {
  workers_->Submit(std::move(work), std::move(done));
}

void Context::BeginFrame(double seconds) {
  frames_.Advance(seconds);
  workers_->Collect();
  // What these functions post themselves has to wait for the next frame. One that throws is logged
  // and doesn't stop the others.
  for (auto& function : posted_->Take()) Attempt("what was posted", function);
  Drain();
}

void Context::RunDueWaits() {
  CompleteDue(waits_);
  Drain();
}

void Context::RunEndOfFrameWaits() {
  CompleteDue(endOfFrameWaits_);
  Drain();
}

void Context::Drain() {
  while (!ready_.empty()) {
    auto next = std::move(ready_.front());
    // Removed before it resumes, because a resumed flow may add to the queue; such additions still
    // run in this drain.
    ready_.pop_front();
    next.Resume();
  }
}

void Context::Step(double seconds) {
  PassRealTime(seconds);
  BeginFrame(seconds);
  RunDueWaits();
  RunEndOfFrameWaits();
}

void Context::PassRealTime(double seconds) {
  frames_.realTime += seconds;
  clock_->Pass(seconds);
}

void Context::ResumeLater(std::vector<Continuation> waiters) {
  for (auto& waiter : waiters) ready_.push_back(std::move(waiter));
}

Task<> Context::AddWait(std::vector<Wait>& waits, std::function<bool()> isOver) {
  // The task is taken at once, since the next wait added may move the elements of the vector.
  return waits.emplace_back(Wait{std::move(isOver), {}}).completion.Get();
}

void Context::CompleteDue(std::vector<Wait>& waits) {
  // Asking may start new waits: they are asked from the next frame on.
  auto asked = std::exchange(waits, {});
  std::vector<Wait> open;
  for (auto& wait : asked) {
    try {
      if (wait.isOver())
        wait.completion.Set();
      else
        open.push_back(std::move(wait));
    } catch (...) {  // for instance about something that is gone: that concerns who waits, not the frame
      wait.completion.SetError(std::current_exception());
    }
  }
  // Older waits stay ahead of those added while asking, so they are asked in the order they began.
  open.insert(open.end(), std::make_move_iterator(waits.begin()), std::make_move_iterator(waits.end()));
  waits = std::move(open);
}

namespace detail {

void ResumeLater(std::vector<Continuation> waiters) {
  if (!waiters.empty()) Context::Current().ResumeLater(std::move(waiters));
}

void ReportUnobserved(std::exception_ptr error) noexcept {
  // Without a context Current() would throw, and leaving a noexcept function that way ends the
  // program.
  if (Context::Exists()) Context::Current().Log().Exception(error);
}

}  // namespace detail

Task<> NextFrame() {
  auto& context = Context::Current();
  // Remembers the number of the frame it began in: a wait begun in frame 7 isn't over when asked
  // in frame 7, but is in frame 8.
  return context.AddWait(context.waits_, [&frames = context.Frames(), started = context.Frames().frame] {
    return frames.frame > started;
  });
}

Task<> EndOfFrame() {
  auto& context = Context::Current();
  // Over as soon as it is asked, but this list is asked only at the end of a frame.
  return context.AddWait(context.endOfFrameWaits_, [] { return true; });
}

namespace {
// The smallest part of a frame is not worth another frame: sums of many deltas are a little off.
constexpr double tolerance = 1e-6;

std::function<bool()> Passed(const double& time, double seconds, CancellationToken token) {
  // The end is fixed now, while the time is read through the reference at each asking, so it must
  // outlive the wait. A delay of 0.5 begun at 2.0 is over from 2.499999 on. Cancelling ends the
  // wait early without an error, so the flow has to check its token.
  return [&time, end = time + seconds - tolerance, token = std::move(token)] {
    return time >= end || token.IsCancelled();
  };
}
}  // namespace

Task<> Delay(double seconds, CancellationToken token) {
  auto& context = Context::Current();
  return context.AddWait(context.waits_, Passed(context.Frames().time, seconds, std::move(token)));
}

Task<> DelayUnscaled(double seconds, CancellationToken token) {
  auto& context = Context::Current();
  return context.AddWait(context.waits_, Passed(context.Frames().unscaledTime, seconds, std::move(token)));
}

Task<> DelayRealtime(double seconds, CancellationToken token) {
  auto& context = Context::Current();
  return context.AddWait(context.waits_, Passed(context.Frames().realTime, seconds, std::move(token)));
}

Task<> WaitUntil(std::function<bool()> isOver) {
  auto& context = Context::Current();
  return context.AddWait(context.waits_, std::move(isOver));
}

}  // namespace base
