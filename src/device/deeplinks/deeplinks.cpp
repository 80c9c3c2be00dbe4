/*
 * Takes links that open the app, at launch or while it runs, has a plugin resolve them, then
 * tracks the result and passes its query to the listeners. Both ways meet in ProcessDeeplink.
 */
#include "device/deeplinks/deeplinks.h"

#include "base/context.h"
#include "engine/device/device.h"
#include "engine/device/plugins.h"
#include "foundation/http/address.h"
#include "foundation/http/without_tokens.h"
#include "sdk/deep_link_resolver.h"

namespace device {

namespace {

void Log(const std::string& message, const std::string& url) {
  // Tokens are cut from the address before it reaches the log.
  base::Context::Current().Log().Log("[QLXSDK][Deeplinks] " + message + foundation::WithoutTokens(url));
}

}  // namespace

Deeplinks::Deeplinks(analytics::IAnalytics& analytics) : tracker_(analytics) {
  opened_ = base::Context::Current().Get<engine::Device>().deepLinkActivated.Subscribe(
      [this](const std::string& url) { ProcessDeeplink(url); });
}

void Deeplinks::ProcessColdStart() {
  // exchange returns the old value, so the first call gets false and goes on, and later calls
  // return here.
  if (std::exchange(isColdStartProcessed_, true)) return;
  const auto url = base::Context::Current().Get<engine::Device>().launchUrl;
  if (!url.empty()) ProcessDeeplink(url);
}

void Deeplinks::ProcessDeeplink(const std::string& url) {
  Log("Processing deeplink url ", url);
  auto& resolver = base::Context::Current().Get<engine::Plugins>().Get<sdk::IDeepLinkResolver>();
  // The callback holds this, so the object must still exist when the resolver answers.
  resolver.ProcessAndResolveDeeplink(url, [this](const std::string& resolved) { ResolveDeeplink(resolved); });
}

void Deeplinks::ResolveDeeplink(const std::string& url) {
  Log("Short link resolved ", url);
  tracker_.Track(url);
  const auto query = foundation::Address(url).Query();
  warmDeepLinkActivated_(query);
  deepLinkActivated_(query);
}

}  // namespace device
