#pragma once
#include <list>
#include <vector>

#include "base/event.h"
#include "base/task.h"
#include "campaigns/creatives/creative.h"

// Where finished creatives wait until they are closed.
namespace campaigns {

class ICreativeContainer {
 public:
  virtual ~ICreativeContainer() = default;

  virtual std::vector<CreativePtr> Creatives() const = 0;
  virtual void EnqueueCreative(CreativePtr creative) = 0;
  // It was closed.
  virtual void ReleaseCreative(const Creative& creative) = 0;
  // One that was expected couldn't be made.
  virtual void LeaveOut(const CreativeModel& /*model*/) {}
};

class CreativeContainer final : public ICreativeContainer {
 public:
  base::Event<const CreativePtr&> creativeReceived;

  std::vector<CreativePtr> Creatives() const override { return creatives_; }
  void EnqueueCreative(CreativePtr creative) override;
  void ReleaseCreative(const Creative& creative) override;

 private:
  std::vector<CreativePtr> creatives_;
};

// Piggy banks come as pairs: the icon for the lobby and the popup.
class PiggyBankCreativeContainer final : public ICreativeContainer {
 public:
  static constexpr int PiggyCreativesAmount = 2;
  using Pair = std::vector<CreativePtr>;

  // The next two that come, also if one is absent; none if both are.
  base::Task<Pair> GetPiggyCreatives() { return pairs_.emplace_back().whole.Get(); }

  std::vector<CreativePtr> Creatives() const override;
  // Nobody waits for one beyond the pairs that were asked for.
  void EnqueueCreative(CreativePtr creative) override;
  void ReleaseCreative(const Creative& creative) override;
  void LeaveOut(const CreativeModel&) override { EnqueueCreative(nullptr); }

 private:
  struct Expected {
    int missing = PiggyCreativesAmount;
    Pair creatives;
    base::Completion<Pair> whole;
  };
  std::list<Expected> pairs_;
};

}  // namespace campaigns
