/*
 * Creates the ad screen or banner under the root of the current scene and passes clicks on to the
 * caller. A full-screen ad is created for each Watch, while one banner is kept between calls.
 */
#include "sdk/ad_display.h"

#include "engine/engine.h"
#include "sdk/ad_screen.h"

namespace sdk {

namespace {

template <class T>
T& Open(const char* name) {
  return engine::Instantiate(name, engine::Engine::Current().Scene().Root()).Get<T>();
}

}  // namespace

base::Task<bool> AdDisplay::Watch(AdFormat format, const std::string& creative, std::function<void()> clicked) {
  auto& screen = Open<AdScreen>("Advertisement");
  screen.clicked.SubscribeForever(std::move(clicked));
  return screen.Play(creative, format == AdFormat::Rewarded);
}

void AdDisplay::ShowBanner(BannerPlace place, std::function<void()> clicked) {
  // A banner already shown is used again and only gets the new handler and place.
  if (!banner_) banner_ = Open<AdBanner>("AdvertisementBanner");
  banner_->clicked = std::move(clicked);
  banner_->SetPlace(place);
}

void AdDisplay::HideBanner() {
  if (banner_) banner_->Close();
  banner_ = {};
}

}  // namespace sdk
