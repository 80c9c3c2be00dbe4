#pragma once
#include <memory>
#include <utility>

namespace base {

// A flag that flows read after each wait; it never unwinds them. A default token is never cancelled.
class CancellationToken {
 public:
  CancellationToken() = default;
  bool IsCancelled() const { return isCancelled_ && *isCancelled_; }

 private:
  friend class CancellationSource;
  explicit CancellationToken(std::shared_ptr<const bool> isCancelled) : isCancelled_(std::move(isCancelled)) {}

  std::shared_ptr<const bool> isCancelled_;
};

// Cancels its token by hand.
class CancellationSource {
 public:
  void Cancel() const { *isCancelled_ = true; }
  bool IsCancelled() const { return *isCancelled_; }
  CancellationToken Token() const { return CancellationToken(isCancelled_); }

 private:
  std::shared_ptr<bool> isCancelled_ = std::make_shared<bool>(false);
};

}  // namespace base
