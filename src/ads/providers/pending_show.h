#pragma once
#include <functional>
#include <string>
#include <utility>

#include "base/attempt.h"

namespace ads {

// The end of the show that is under way at a provider: it comes once, whoever brings it first.
class PendingShow {
 public:
  using Finished = std::function<void(bool isRewarded)>;

  // A show of which nothing was heard since ends before the new one, and so does what begins inside that end.
  void Begin(std::string adUnitId, Finished finished) {
    while (IsPending()) End();
    adUnitId_ = std::move(adUnitId);
    finished_ = std::move(finished);
    isRewarded_ = false;
  }
  void Reward() { isRewarded_ = true; }

  // `finished` may begin the next show.
  void End() {
    if (const auto finished = std::exchange(finished_, nullptr))
      base::Attempt("the end of an ad", [&] { finished(isRewarded_); });
  }
  // Late news of another ad end nothing.
  void End(const std::string& adUnitId) {
    if (adUnitId == adUnitId_) End();
  }

  bool IsPending() const { return finished_ != nullptr; }
  const std::string& AdUnitId() const { return adUnitId_; }

 private:
  std::string adUnitId_;
  Finished finished_;
  bool isRewarded_ = false;
};

}  // namespace ads
