/*
 * Runs queued commands in a coroutine that shares its State with the Scheduler. The loop can thus
 * outlive its owner: the destructor stops the run, and the loop ends when it next checks.
 */
#include "table/scheduler.h"

#include <exception>
#include <utility>

#include "base/context.h"
#include "base/waits.h"

namespace table {

struct Scheduler::State {
  const Dispatcher& dispatcher;
  std::deque<Command> queue{};
  bool isRunning = false;
  bool isPlaying = false;
  // Tells loops apart. After a Stop and a quick Run isRunning is true again, and just the number
  // ends the old loop.
  int run = 0;
  base::Completion<bool> ended = base::Completion<bool>::Completed(true);
  base::CancellationSource cancellation{};

  // The new source is in place before the old one is cancelled, so whoever reacts by asking for a
  // token gets a live one.
  void Cancel() { std::exchange(cancellation, base::CancellationSource()).Cancel(); }
  void Stop() {
    // A second Stop does nothing, so the end is set once a run.
    if (!std::exchange(isRunning, false)) return;
    Cancel();
    ended.Set(true);
  }
};

Scheduler::Scheduler(const Dispatcher& dispatcher) : state_(std::make_shared<State>(State{dispatcher})) {}
Scheduler::~Scheduler() { state_->Stop(); }

void Scheduler::Schedule(Command command) { state_->queue.push_back(std::move(command)); }

void Scheduler::Run(bool stopWhenQueueEmpty) {
  if (state_->isRunning) return;
  state_->isRunning = state_->isPlaying = true;
  state_->ended = {};
  Detach(Play(state_, ++state_->run, stopWhenQueueEmpty));
}

void Scheduler::SetPaused(bool isPaused) {
  if (state_->isRunning) state_->isPlaying = !isPaused;
}

void Scheduler::Stop() { state_->Stop(); }

void Scheduler::Clear() {
  state_->queue.clear();
  state_->Cancel();
}

bool Scheduler::IsRunning() const { return state_->isRunning; }
base::CancellationToken Scheduler::CancellationToken() const { return state_->cancellation.Token(); }
base::Task<bool> Scheduler::AsyncWaitCompletion() const { return state_->ended.Get(); }

base::Task<> Scheduler::Play(std::shared_ptr<State> state, int run, bool stopWhenQueueEmpty) {
  const auto isCurrent = [&] { return state->isRunning && state->run == run; };
  while (isCurrent()) {
    co_await base::NextFrame();
    if (!isCurrent() || !state->isPlaying) continue;
    if (!state->queue.empty()) {
      // Taken out first, since a handler may call Clear while its command is shown.
      const auto command = std::move(state->queue.front());
      state->queue.pop_front();
      try {
        co_await state->dispatcher.Dispatch(command, state->cancellation.Token());
      } catch (...) {
        base::Context::Current().Log().Exception(std::current_exception(), "showing a command");
      }
    }
    if (stopWhenQueueEmpty && isCurrent() && state->queue.empty()) state->Stop();
  }
}

}  // namespace table
