/*
 * Gathers the creatives of a load and watches how long they are valid. Arrivals are matched to
 * their parts by the model's address, and both an arrival and a removal may be what ends the load,
 * so both finish in TryFinishLoading(). After that, a watcher for each lasting creative compares
 * the clock with its end in every frame. Expiry is only announced; the entry leaves when one of
 * its creatives is closed or a new collection replaces it.
 */
#include "campaigns/creatives/lasting_creative_container.h"

#include <algorithm>
#include <string>
#include <utility>

#include "base/waits.h"

namespace campaigns {

namespace {

const std::string tag = "[QLXLiveOps][LastingCreative]";

}  // namespace

void LastingCreativeContainer::EnqueueLastingCreatives(Collection lastingCreatives) {
  lastingCreatives_ = std::move(lastingCreatives);
  isLoading_ = true;
  // An empty collection has nothing to wait for and is finished here at once.
  TryFinishLoading();
}

std::vector<CreativePtr> LastingCreativeContainer::Creatives() const {
  std::vector<CreativePtr> all;
  for (const auto& lasting : lastingCreatives_)
    for (const auto* creative : {&lasting->Creative(), &lasting->Icon(), &lasting->ShopCreative()})
      if (*creative) all.push_back(*creative);
  return all;
}

void LastingCreativeContainer::EnqueueCreative(CreativePtr creative) {
  for (const auto& lasting : lastingCreatives_)
    if (auto* part = lasting->PartOf(creative->Model())) part->creative = creative;
  TryFinishLoading();
}

void LastingCreativeContainer::LeaveOut(const CreativeModel& model) {
  // One missing part takes the whole lasting creative with it: if only the shop line fails, the
  // icon and the popup go, too. Parts that arrive for it afterwards match nothing and are dropped.
  std::erase_if(lastingCreatives_, [&](const LastingCreativePtr& each) { return each->PartOf(model) != nullptr; });
  TryFinishLoading();
}

void LastingCreativeContainer::TryFinishLoading() {
  // Once the flag is down, later arrivals and removals stop here, so the watchers are started once
  // for each load.
  if (!isLoading_ || !std::ranges::all_of(lastingCreatives_, &LastingCreative::IsLoaded)) return;
  isLoading_ = false;
  // A copy, because listeners of an expiry may change the collection while these loops run.
  const auto all = lastingCreatives_;
  for (const auto& lasting : all) base::Detach(WatchExpiration(lasting));
  Log(" New lastingCreatives collection loaded, Num LastingCreatives {0}", {all.size()});
  for (const auto& lasting : all)
    Log(" LastingCreative loaded, Creative \"{0}\", Icon \"{1}\", ShopCreative \"{2}\"",
        {lasting->Creative()->Model().internalName, lasting->Icon()->Model().internalName,
         lasting->ShopCreative() ? lasting->ShopCreative()->Model().internalName : "NONE"});
}

// What becomes of their time stands in the log even where nobody looks for mistakes.
base::Task<> LastingCreativeContainer::WatchExpiration(LastingCreativePtr lastingCreative) {
  const auto tell = [](const std::string& news) { base::Context::Current().Log().Log(tag + news); };
  const auto id = std::to_string(lastingCreative->Model().id);
  const auto validTo = lastingCreative->Model().ValidTo();
  // Without an end there is nothing to watch, and it stays until it is closed or replaced.
  if (!validTo) {
    tell("[Expiration] Lasting creative received with default valid to. Id: " + id);
    co_return;
  }
  Log("[Expiration] New lasting creative expiration added. Id: {0}, ValidTo: {1}", {id, validTo->ToText()});
  // Asked anew in each frame, since it may be closed or replaced during the wait. The end itself
  // still counts as valid: with an end of 12:00:00, it expires in the first frame after that.
  const auto isHere = [&] { return std::ranges::count(lastingCreatives_, lastingCreative) > 0; };
  while (IsAlive() && isHere() && base::Context::Current().Clock().UtcNow() <= *validTo) co_await base::NextFrame();
  if (!IsAlive()) co_return;
  // One that left before its time is not announced as expired; only the end of the watch is
  // logged.
  if (isHere()) {
    lastingCreative->SetExpired();
    tell(" Expirable item expired. LastingCreative.");
  }
  tell(" Lasting creative expiration removed. Id: " + id);
}

void LastingCreativeContainer::Log(std::string_view format,
                                   std::initializer_list<base::FormatArgument> arguments) const {
  if (logger_.Enabled()) logger_.Log(tag + base::FormatText(format, arguments));
}

}  // namespace campaigns
