/*
 * Writes each request down as a line of words and then passes loading and showing on to the one
 * network behind it. What the network has to tell comes back through the callback made by Tell(),
 * which raises the shared event. Banners have a step more: creating one remembers its place and
 * loads it, and only a remembered one can be shown.
 */
#include "sdk/simulated_mediation.h"

#include "base/number_format.h"
#include "sdk/write_down.h"

namespace sdk {

namespace {

std::string_view NameOf(AdFormat format) {
  // Indexed by the enumerator's value, so the order must be that of AdFormat, and a new format
  // needs a name here.
  constexpr std::string_view names[] = {"interstitial", "rewarded", "banner"};
  return names[int(format)];
}

}  // namespace

void SimulatedMediation::Note(std::initializer_list<std::string_view> words) {
  std::string call;
  // Puts a space before each word but the first: "load", "interstitial" and "evening" become "load
  // interstitial evening".
  for (const auto word : words) (call += call.empty() ? "" : " ") += word;
  WriteDown(calls, call);
}

AdNetwork::Tell SimulatedMediation::Tell() const {
  // Holds the event itself and not this object, so the callback can be called later than the
  // mediation lives.
  return [reported = reported_](const AdReport& report) {
    if (report.news != AdNews::Expired) (*reported)(report);  // whoever wants to know asks whether it is ready
  };
}

void SimulatedMediation::SetUserId(const std::string& userId) { Note({"user", userId}); }
void SimulatedMediation::SetVerboseLogging(bool isEnabled) { Note({"verbose", base::BoolText(isEnabled)}); }
void SimulatedMediation::SetMuted(bool isMuted) { Note({"muted", base::BoolText(isMuted)}); }
void SimulatedMediation::SetExtraParameter(const std::string& key, const std::string& value) {
  Note({"set", key, value});
}

void SimulatedMediation::Start(std::optional<std::vector<std::string>> adUnitIds) {
  // No list and an empty list differ: the first gives "start all", the second just "start".
  std::string call = adUnitIds ? "start" : "start all";
  for (const auto& id : adUnitIds.value_or(std::vector<std::string>())) call += " " + id;
  Note({call});
  // Raised before Start returns, so whoever wants to hear it must have subscribed earlier.
  if (!isSilent) started_();
}

void SimulatedMediation::SetExtraParameter(AdFormat format, const std::string& adUnitId, const std::string& key,
                                           const std::string& value) {
  Note({"set", NameOf(format), adUnitId, key, value});
}

void SimulatedMediation::SetLocalExtraParameter(AdFormat format, const std::string& adUnitId, const std::string& key,
                                                std::any value) {
  // The pointer form gives null for another type instead of throwing. A string literal is stored
  // as const char*, not std::string, and so is noted as "something".
  const auto* text = std::any_cast<std::string>(&value);
  Note({"set", NameOf(format), adUnitId, key, text ? *text : "something"});
}

void SimulatedMediation::Load(AdFormat format, const std::string& adUnitId) {
  Note({"load", NameOf(format), adUnitId});
  network_->Load(format, adUnitId, Tell());
}

// The network knows ads by their unit alone, so the format plays no part.
bool SimulatedMediation::IsReady(AdFormat, const std::string& adUnitId) const { return network_->IsReady(adUnitId); }

void SimulatedMediation::Show(AdFormat format, const std::string& adUnitId) {
  Note({"show", NameOf(format), adUnitId});
  network_->Show(format, adUnitId, Tell());
}

void SimulatedMediation::CreateBanner(const std::string& adUnitId, BannerPlace place) {
  Note({"create banner", adUnitId, place == BannerPlace::TopCenter ? "top" : "bottom"});
  banners_[adUnitId] = place;
  network_->Load(AdFormat::Banner, adUnitId, Tell());
}

void SimulatedMediation::ShowBanner(const std::string& adUnitId) {
  Note({"show banner", adUnitId});
  // The request is noted even when there is no screen to show it on or the banner was never
  // created.
  if (!network_->display || !banners_.contains(adUnitId)) return;
  // The click may come long after this call, so the callback takes copies, including the ad as it
  // is now.
  network_->display->ShowBanner(banners_[adUnitId], [tell = Tell(), adUnitId, ad = network_->mood.ad] {
    tell({AdFormat::Banner, AdNews::Clicked, adUnitId, ad});
  });
}

void SimulatedMediation::HideBanner(const std::string& adUnitId) {
  Note({"hide banner", adUnitId});
  if (network_->display) network_->display->HideBanner();
}

void SimulatedMediation::DestroyBanner(const std::string& adUnitId) {
  Note({"destroy banner", adUnitId});
  // The erase gives 0 for a banner that isn't there, so destroying one twice leaves whatever is on
  // the display alone.
  if (banners_.erase(adUnitId) && network_->display) network_->display->HideBanner();
}

void SimulatedMediation::ShowMediationDebugger() { Note({"debugger"}); }

}  // namespace sdk
