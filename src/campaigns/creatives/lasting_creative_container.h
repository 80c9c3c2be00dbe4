#pragma once
#include <string_view>
#include <vector>

#include "base/number_format.h"
#include "base/task.h"
#include "campaigns/client_part.h"
#include "campaigns/creatives/creative_container.h"
#include "campaigns/creatives/lasting_creative.h"

namespace campaigns {

// Holds the lasting creatives of the latest load, each until its time is over for good: one of its creatives was
// closed.
class LastingCreativeContainer final : public ICreativeContainer, public ClientPart {
 public:
  using Collection = std::vector<LastingCreativePtr>;

  LastingCreativeContainer(const base::Kept& client, ILiveOpsLogger& logger) : ClientPart(client), logger_(logger) {}

  const Collection& LastingCreatives() const { return lastingCreatives_; }
  // They take the place of all that were here.
  void EnqueueLastingCreatives(Collection lastingCreatives);
  // Until their creatives have come. Those that can't be made are left out.
  bool IsLoading() const { return isLoading_; }

  std::vector<CreativePtr> Creatives() const override;
  // One that belongs to nobody here is dropped.
  void EnqueueCreative(CreativePtr creative) override;
  void ReleaseCreative(const Creative& creative) override { LeaveOut(creative.Model()); }
  void LeaveOut(const CreativeModel& model) override;

 private:
  void TryFinishLoading();
  // Until it has expired or isn't here any more.
  base::Task<> WatchExpiration(LastingCreativePtr lastingCreative);
  void Log(std::string_view format, std::initializer_list<base::FormatArgument> arguments) const;

  ILiveOpsLogger& logger_;
  Collection lastingCreatives_;
  bool isLoading_ = false;
};

}  // namespace campaigns
