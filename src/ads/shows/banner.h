#pragma once
#include <functional>
#include <memory>
#include <utility>

#include "ads/known/i_proxy.h"
#include "ads/providers/ad_provider.h"
#include "ads/reports/analytics_helper.h"
#include "ads/rules/banner_controller.h"

namespace ads {

// The strip that the main provider keeps on the screen while the game wants it, the controller allows it and no film of
// our own needs the whole screen. What fails there costs the strip, not the game.
class Banner {
 public:
  Banner(const AdsConfigManager& configManager, AnalyticsHelper& analytics, IProxy& proxy)
      : configManager_(configManager), analytics_(analytics), proxy_(proxy) {}

  // A wish from before is fulfilled now.
  void Start(AdProvider& provider);

  void Show() { Show(controller_->BannerPosition()); }
  void Show(BannerPosition position);
  void Hide();
  void Suppress();
  void Unsuppress();
  // How it comes back then, and for testers. The game may not want it any more.
  std::function<void()> showAgain = [this] { Show(); };

  // Somebody wants it, and there is one.
  bool ShouldBeShown() const { return shouldBeShown_; }
  bool IsShowing() const { return isShowing_; }
  const IBannerController& Controller() const { return *controller_; }
  void SetController(std::unique_ptr<IBannerController> controller) { controller_ = std::move(controller); }

  // An ad is seen in it.
  SafeEvent<const AdInfo&> wasShown;

 private:
  void Clear() const;
  void ComeBack() const;
  void OnLoaded(const AdInfo& adInfo);
  void OnClicked(const AdInfo& adInfo);

  const AdsConfigManager& configManager_;
  AnalyticsHelper& analytics_;
  IProxy& proxy_;
  std::unique_ptr<IBannerController> controller_ = std::make_unique<DefaultBannerController>(configManager_);
  AdProvider* provider_ = nullptr;
  bool shouldBeShown_ = false;
  bool isSuppressed_ = false;
  bool isShowing_ = false;
  float cpmFloor_ = -1;
};

}  // namespace ads
