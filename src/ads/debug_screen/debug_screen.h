/*
 * Declares the testers' screen as a component: the public fields are the widgets it fills, and the
 * public methods answer touches. The methods that steer the ads go through the manager, so they
 * need a screen opened by Show. Two panels, one for each kind of ad, do the work on the ad units
 * and tell this screen when a show begins and ends.
 */
#pragma once
#include <string>

#include "ads/debug_screen/debug_screen_ads.h"
#include "engine/ui/interface.h"
#include "ui/stagework/toggle.h"

namespace ads {

// Shows testers what advertising is doing, and lets them steer it.
class DebugScreen : public engine::Component, public engine::IBackHandler {
 public:
  using Toggle = engine::Ref<ui::stagework::Toggle>;

  engine::Ref<engine::Text> packageVersionText;
  engine::Ref<engine::Text> currentPlatformText;
  engine::Ref<engine::Text> primaryMediationText;
  engine::Ref<engine::Text> idfa;
  engine::Ref<engine::Text> idfaStatus;
  engine::Ref<engine::Text> infoText;  // a short message
  engine::Ref<engine::Text> timeNowText;
  // Seconds since the screen was opened: now, and when a show began and ended.
  engine::Ref<engine::Text> timeCounterText;
  // Both panels write into this text and the next, so they tell of the latest show of either kind.
  engine::Ref<engine::Text> timeCounterBeforeShowText;
  engine::Ref<engine::Text> timeCounterAfterShowText;
  // Names what a touch will do, not the present state: "Hide Banner" while the banner should be
  // shown.
  engine::Ref<engine::Text> toggleBannerAdsText;
  Toggle mediationLogsToggle;
  Toggle fakeAdsEnabledToggle;
  Toggle fakeAdsAutoLoadToggle;
  // On while the rules for interstitials are bypassed.
  Toggle freqRulesToggle;
  Toggle metaTestModeToggle;
  // Start uses both panels without a check, so the layout must set them.
  engine::Ref<DebugScreenAds> interstitials;
  engine::Ref<DebugScreenAds> rewardedVideos;

  // Only in debug mode.
  static void Show(AdManager& manager);

  // ---- What testers do
  void Close() { Object().Destroy(); }
  bool BackPressed() override;
  void ShowMediationDebugger();
  void ToggleBannerAd();
  void MediationLogs(bool isOn) { manager_->SetDebugLogsEnabled(isOn); }
  void EnableFakeAds(bool isOn) { manager_->FakeAds().SetEnabled(isOn); }
  void EnableFakeAdsAutoLoad(bool isOn) { manager_->FakeAds().SetAutoLoad(isOn); }
  void SetRules(bool isOn);
  void SetMetaTestMode(bool isOn);
  void IdfaButtonPressed();

 protected:
  void Start() override;
  void Update(float seconds) override;

 private:
  void FillTexts();
  void RestoreToggles();
  // Calls the update at once and then again after each period, in seconds.
  base::Routine Repeat(double period, std::function<void()> update);
  void UpdateBannerText();

  base::Task<> UpdateIdfaStatus();
  base::Task<> AskForIdfaOrCopyIt();
  void ShowMessage(const std::string& message);
  base::Routine HideMessage();

  // Null until Show sets it, right after the object is made.
  AdManager* manager_ = nullptr;
  double timeCounter_ = 0;
  // The routine that will hide the present message; a new message stops it first.
  base::Routines::Id message_;
  // Two subscriptions for each panel, kept here so that they last as long as the screen.
  std::vector<base::Subscription> shows_;
};
// Only the fields named here can be found by reflection, so a new widget has to be added to this
// list as well.
BOOST_DESCRIBE_STRUCT(DebugScreen, (engine::Component),
                      (packageVersionText, currentPlatformText, primaryMediationText, idfa, idfaStatus, infoText,
                       timeNowText, timeCounterText, timeCounterBeforeShowText, timeCounterAfterShowText,
                       toggleBannerAdsText, mediationLogsToggle, fakeAdsEnabledToggle, fakeAdsAutoLoadToggle,
                       freqRulesToggle, metaTestModeToggle, interstitials, rewardedVideos))

}  // namespace ads
