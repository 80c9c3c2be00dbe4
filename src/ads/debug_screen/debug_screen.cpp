/*
 * Opens the testers' screen and keeps it up to date. Show hands the manager to the new object;
 * Start then fills the texts, sets the toggles and begins the routines that refresh both ad panels
 * and the clock. Toggles act on the manager or write a preference. The tasks around the
 * advertising id can outlast the screen, so they check that it is alive after each wait.
 */
#include "ads/debug_screen/debug_screen.h"

#include "ads/i_advertising_id_manager.h"
#include "ads/known/log.h"
#include "ads/providers/network_ad_providers.h"
#include "engine/device/device.h"
#include "engine/engine.h"

namespace ads {

namespace {

constexpr const char* stackVersion = "20.0.0-rc.12";
constexpr double secondsBetweenLooks = 0.8;

engine::IPreferences& Preferences() { return base::Context::Current().Get<engine::IPreferences>(); }

}  // namespace

void DebugScreen::Show(AdManager& manager) {
  if (!manager.Proxy().DebugMode()) return LogError("Failed to show debug screen. Not an internal test user.");
  auto& object = engine::Instantiate("HalvesterAdsDebugScreen", engine::Engine::Current().Scene().Root());
  object.Get<DebugScreen>().manager_ = &manager;
}

// ---- What it shows

void DebugScreen::Start() {
  // Only Show sets the manager. A screen made in another way stops here, though Update still
  // counts its seconds.
  if (!manager_) return;
  FillTexts();
  RestoreToggles();
  for (const auto& ads : {interstitials, rewardedVideos}) {
    ads->Init(*manager_);
    const auto note = [this](const engine::Ref<engine::Text>& text) {
      // The text is captured by value, since the parameter is gone by the time a show begins. The
      // handler copies the counter as it stands at that moment.
      return [this, text] { text->text = timeCounterText->text; };
    };
    shows_.push_back(ads->showBegan.Subscribe(note(timeCounterBeforeShowText)));
    shows_.push_back(ads->showEnded.Subscribe(note(timeCounterAfterShowText)));
    // The reference binds to the panel itself and not to the loop's variable, which is gone while
    // the routine still runs.
    StartRoutine(Repeat(secondsBetweenLooks, [&ads = *ads] { ads.Refresh(); }));
  }
  StartRoutine(Repeat(1, [this] {
    const auto now = base::Context::Current().Clock().LocalNow();
    timeNowText->text = base::FormatText("{0:D2}:{1:D2}:{2:D2}", {now.Hour(), now.Minute(), now.Second()});
  }));
  Detach(UpdateIdfaStatus());
}

void DebugScreen::FillTexts() {
  // Null before the start of the ads; the name then stays empty.
  const auto* provider = manager_->MainProvider();
  packageVersionText->text = std::string("Version: ") + AdManager::Version + " Adquill " + stackVersion;
  currentPlatformText->text = "Platform: Android";
  primaryMediationText->text = "Primary mediation: " + (provider ? provider->Name() : "");
  UpdateBannerText();
}

void DebugScreen::RestoreToggles() {
  const auto restore = [](const Toggle& toggle, bool isOn) {
    // Without notice to the handlers, or restoring a toggle would write back the value that was
    // just read. A toggle that the layout lacks is skipped.
    if (toggle) toggle->SetIsOnWithoutNotify(isOn, true);
  };
  // On means that the rules are bypassed, not that they apply.
  restore(freqRulesToggle, Preferences().GetInt(InterstitialController::RulesBypassPrefsKey) == 1);
  restore(fakeAdsEnabledToggle, manager_->FakeAds().IsEnabled());
  restore(fakeAdsAutoLoadToggle, manager_->FakeAds().AutoLoad());
  restore(mediationLogsToggle, manager_->DebugLogsEnabled());
  restore(metaTestModeToggle, Preferences().GetInt(MetaAdProvider::IsInTestModePrefsKey) == 1);
}

void DebugScreen::Update(float seconds) {
  timeCounter_ += seconds;
  // One decimal place: 12.34 seconds are shown as 12.3.
  timeCounterText->text = base::FormatText("{0:0.0}", {timeCounter_});
}

base::Routine DebugScreen::Repeat(double period, std::function<void()> update) {
  for (;;) {
    // Updates before the first wait, so the texts are right as soon as the screen opens. The loop
    // has no end of its own.
    update();
    co_await base::Routine::Seconds(period);
  }
}

// ---- What testers do

bool DebugScreen::BackPressed() {
  Close();
  return true;
}

void DebugScreen::ShowMediationDebugger() {
  if (auto* provider = manager_->MainProvider()) provider->ShowMediationDebugger();
}

void DebugScreen::ToggleBannerAd() {
  auto& banner = manager_->Banner();
  banner.ShouldBeShown() ? banner.Hide() : banner.showAgain();
  UpdateBannerText();
}

void DebugScreen::UpdateBannerText() {
  toggleBannerAdsText->text = manager_->Banner().ShouldBeShown() ? "Hide Banner" : "Show Banner";
}

// Stored as 1 or 0; RestoreToggles takes only 1 for on.
void DebugScreen::SetRules(bool isOn) { Preferences().SetInt(InterstitialController::RulesBypassPrefsKey, isOn); }
void DebugScreen::SetMetaTestMode(bool isOn) { Preferences().SetInt(MetaAdProvider::IsInTestModePrefsKey, isOn); }

// ---- The advertising id

void DebugScreen::IdfaButtonPressed() { Detach(AskForIdfaOrCopyIt()); }

base::Task<> DebugScreen::UpdateIdfaStatus() {
  auto& proxy = manager_->Proxy().IDFA();
  const auto id = co_await proxy.Get();
  // The screen may have been closed during the wait, and its texts with it.
  if (!IsAlive()) co_return;
  idfa->text = "IDFA: " + id;
  idfaStatus->text = "IDFA Status: " + proxy.Status();
}

base::Task<> DebugScreen::AskForIdfaOrCopyIt() {
  auto& proxy = manager_->Proxy().IDFA();
  const auto id = co_await proxy.Get();
  if (!IsAlive()) co_return;
  // A real id is copied and that is all. The zero id means there is none to use, so permission is
  // asked for and both lines are read anew.
  if (id != AdvertisingIdConstants::ZeroAdvertisingId) {
    base::Context::Current().Get<engine::Device>().SetClipboard(id);
    co_return ShowMessage("Copied to clipboard");
  }
  co_await proxy.RequestAuthorization();
  if (!IsAlive()) co_return;
  // Awaited, so that the message comes only after the new texts are in place.
  co_await UpdateIdfaStatus();
  if (IsAlive()) ShowMessage("IDFA status updated");
}

void DebugScreen::ShowMessage(const std::string& message) {
  infoText->text = message;
  // The routine of an earlier message must stop first, or it would hide this one too soon: with
  // messages at 0 and 0.7 seconds, the second would vanish at 1 second, after only 0.3.
  StopRoutine(message_);
  message_ = StartRoutine(HideMessage());
}

base::Routine DebugScreen::HideMessage() {
  infoText->Object().SetActive(true);
  co_await base::Routine::Seconds(1);
  infoText->Object().SetActive(false);
}

}  // namespace ads
