/*
 * Leads the player through the consent platform's form and counts the purposes in the text that
 * comes back. The platform answers through a scene object made at first need. ShowPopup waits
 * there first for the consent info and then for the form's text, which the later questions about
 * consent read.
 */
#include "ads/consent/google_cmp_manager.h"

#include "ads/consent/tc_string.h"
#include "base/waits.h"
#include "engine/device/plugins.h"
#include "engine/engine.h"
#include "foundation/logger_factory.h"

namespace ads {

namespace {

void Log(foundation::ILogHandler* log, const std::string& message) {
  if (log) log->Log("[QLXSDK][GoogleCMP] " + message);
}

}  // namespace

void GoogleCMPCallback::OnRequestConsentInfoUpdateFinished(std::string message) {
  Log(foundation::Log::Logger().Info(), "OnRequestConsentInfoUpdateFinished: " + message);
  consentInfoUpdated.Set();
}

void GoogleCMPCallback::OnFormPresentationFinished(std::string tcString) {
  Log(foundation::Log::Logger().Info(), "OnFormPresentationFinished: \"" + tcString + "\"");
  formPresented(tcString);
}

GoogleCmpManager::GoogleCmpManager()
    : platform_(base::Context::Current().Get<engine::Plugins>().Get<sdk::IConsentPlatform>()) {}

GoogleCMPCallback& GoogleCmpManager::Callback() {
  if (!callback_) {
    callback_ = engine::Engine::Current().Scene().Lasting().AddChild("GoogleCMPCallback").Add<GoogleCMPCallback>();
    // The platform may have finished before this object existed, and its call then reached nobody.
    // Without this line ShowPopup would wait forever.
    if (platform_.RequestConsentInfoUpdateFinished()) callback_->consentInfoUpdated.Set();
  }
  return *callback_;
}

// Whoever asks wants to hear more.
bool GoogleCmpManager::ConsentRequired() {
  Callback();
  return platform_.ConsentRequired();
}

base::Task<> GoogleCmpManager::ShowPopup() {
  co_await Callback().consentInfoUpdated.Get();
  // Listening starts before the form is shown, so that an answer given during the call isn't lost.
  const auto answer = base::Next(Callback().formPresented);
  platform_.ShowPopup();
  tcString_ = co_await answer;
}

int GoogleCmpManager::PurposesConsentsCount() const {
  // A text that can't be read counts as 0 purposes, which means no consent. The empty text before
  // the first answer is such a one, and is logged too.
  const auto count = CountPurposesConsents(tcString_);
  if (!count) Log(foundation::Log::Logger().Warning(), "Exception during TCString parsing: \"" + tcString_ + "\"");
  return count.value_or(0);
}

}  // namespace ads
