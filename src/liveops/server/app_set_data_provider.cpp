#include "liveops/server/app_set_data_provider.h"

#include "base/waits.h"
#include "engine/device/plugins.h"
#include "engine/engine.h"
#include "sdk/app_set.h"

namespace liveops::server {

std::unique_ptr<IAppSetIdProvider> AppSetDataProvider::Create() {
  return std::make_unique<AndroidAppSetDataProvider>();
}

base::Task<std::string> AndroidAppSetDataProvider::GetAppSetId() {
  if (!appSetId_.empty()) return base::Task<std::string>::FromResult(appSetId_);
  if (!pending_ || pending_->IsCompleted()) pending_ = Fetch();
  return *pending_;
}

base::Task<std::string> AndroidAppSetDataProvider::Fetch() {
  constexpr double longestWait = 10;
  auto& phone = base::Context::Current().Get<engine::Plugins>().Get<sdk::IAppSetUtility>();
  appSetId_ = phone.GetCachedAppSetId();
  if (!appSetId_.empty()) co_return appSetId_;

  phone.GetAppSetId(ReceiverName, "OnCompleted");
  auto& root = engine::Engine::Current().Scene().Root();
  const engine::Ref receiver = root.AddChild(ReceiverName).Add<AppSetDataReceiver>();
  const auto received = base::Next(receiver->receivedAppSetId);
  const base::CancellationSource answered;
  co_await base::WhenAny(received, base::DelayRealtime(longestWait, answered.Token()));
  answered.Cancel();
  if (received.IsCompleted()) appSetId_ = received.Result();
  if (receiver) receiver->Object().Destroy();
  co_return appSetId_;
}

}  // namespace liveops::server
