#pragma once
#include <memory>
#include <utility>
#include <vector>

namespace base {

// A flag that flows read after each wait; it never unwinds them. A default token is never cancelled.
class CancellationToken {
 public:
  CancellationToken() = default;
  bool IsCancelled() const { return state_ && state_->IsCancelled(); }

 private:
  friend class CancellationSource;
  struct State {
    bool cancelled = false;
    std::vector<CancellationToken> linked;
    bool IsCancelled() const {
      if (cancelled) return true;
      for (const auto& token : linked)
        if (token.IsCancelled()) return true;
      return false;
    }
  };
  explicit CancellationToken(std::shared_ptr<State> state) : state_(std::move(state)) {}
  std::shared_ptr<State> state_;
};

// Cancels its token by hand, or as soon as one of the linked tokens is cancelled.
class CancellationSource {
 public:
  CancellationSource() = default;
  explicit CancellationSource(std::vector<CancellationToken> linked) { state_->linked = std::move(linked); }
  void Cancel() const { state_->cancelled = true; }
  bool IsCancelled() const { return state_->IsCancelled(); }
  CancellationToken Token() const { return CancellationToken(state_); }

 private:
  std::shared_ptr<CancellationToken::State> state_ = std::make_shared<CancellationToken::State>();
};

}  // namespace base
