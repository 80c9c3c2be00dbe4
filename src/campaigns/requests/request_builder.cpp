/*
 * Gathers app, device and user facts into the request that the handlers send. The app id, platform
 * and UTC offset are fixed when the builder is made, while the user's id, attributes and the
 * language are read anew by each Build, so a repeated attempt carries the latest values.
 */
#include "campaigns/requests/request_builder.h"

#include <algorithm>
#include <utility>

#include "base/context.h"
#include "engine/device/device.h"
#include "foundation/app/device_info_provider.h"

namespace campaigns {

namespace {

const engine::DeviceFacts& Device() { return base::Context::Current().Get<engine::Device>().Facts(); }

// "en-US"; for Chinese the script, wherever the phone is from: "zh-Hant".
std::string LanguageCode() {
  const auto locale = foundation::DeviceInfoProvider().LanguageCode();
  // Two or more hyphens mean a region follows the script, so the text is cut before the second:
  // "zh-Hant-TW" becomes "zh-Hant".
  if (std::ranges::count(locale, '-') > 1) return locale.substr(0, locale.find('-', locale.find('-') + 1));
  if (!locale.starts_with("zh")) return locale;
  const auto isOneOf = [&](std::initializer_list<std::string_view> languages) {
    return std::ranges::any_of(languages, [](auto language) { return Device().systemLanguage.starts_with(language); });
  };
  // The device's own language decides here, by prefix: with "zh-HK" the result is "zh-Hant".
  if (isOneOf({"zh-Hans", "zh-CN", "zh-SG"})) return "zh-Hans";
  if (isOneOf({"zh-Hant", "zh-TW", "zh-HK", "zh-MO"})) return "zh-Hant";
  return locale;
}

}  // namespace

LiveOpsRequestBuilder::LiveOpsRequestBuilder(const LiveOpsUser& user, std::string appId, Platform platform)
    : user_(user), appId_(std::move(appId)), platform_(platform) {
  const auto& clock = base::Context::Current().Clock();
  utcOffset_ = clock.Zone().OffsetAt(clock.UtcNow()).ToText();
}

LiveOpsRequest LiveOpsRequestBuilder::Build() const {
  LiveOpsRequest request;
  request.appId = appId_;
  request.installId = user_.installId;
  request.accountId = user_.UserId();
  request.appVersion = Device().appVersion;
  request.platform = platform_;
  request.languageCode = LanguageCode();
  request.sdkVersion = LiveOpsVersion::Version;
  request.utcOffset = utcOffset_;
  request.idfv = Device().uniqueId;
  // Travels as {"key":"current_level","arguments":{"value":7}}.
  for (const auto& [key, value] : user_.Attributes()) request.attributes.push_back({key, {value}});
  return request;
}

}  // namespace campaigns
