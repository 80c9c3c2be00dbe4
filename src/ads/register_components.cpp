/*
 * Makes the scene components of the ads known to the engine, each under a text name and, where it
 * has them, with the methods that can be found by name. Texts and C++ names are tied together here
 * alone: a renamed method stops the build at its entry, while a changed text compiles and leaves
 * whoever uses the old one without a match. A new component or handler that is to be found by name
 * needs its entry here.
 */
#include "ads/register_components.h"

#include "ads/advertising_id/advertising_id_plugin.h"
#include "ads/consent/google_cmp_manager.h"
#include "ads/debug_screen/debug_screen.h"
#include "ads/debug_screen/debug_screen_overlay.h"
#include "ads/direct/video_canvas.h"
#include "ads/fake/fake_ad_screen.h"
#include "ads/providers/plugin_ad_provider.h"
#include "ads/shows/ad_blocker.h"
#include "engine/scene/component_types.h"

namespace ads {

void RegisterComponents(engine::ComponentTypes& types) {
  // The listed methods must be public, or their addresses couldn't be taken here.
  types.Add<AdvertisingIdPluginCallback>(
      "ads.AdvertisingIdPluginCallback",
      {{"OnSuccess", &AdvertisingIdPluginCallback::OnSuccess}, {"OnError", &AdvertisingIdPluginCallback::OnError}});
  // Has no methods to be found by name, so the type's own name is enough.
  types.Add<AdBlocker>("ads.AdBlocker");
  types.Add<GoogleCMPCallback>(
      "ads.GoogleCMPCallback",
      {{"OnRequestConsentInfoUpdateFinished", &GoogleCMPCallback::OnRequestConsentInfoUpdateFinished},
       {"OnFormPresentationFinished", &GoogleCMPCallback::OnFormPresentationFinished}});
  types.Add<FakeAdScreen>("ads.FakeAdScreen", {{"Close", &FakeAdScreen::Close},
                                               {"CloseWithNoReward", &FakeAdScreen::CloseWithNoReward},
                                               {"AdClicked", &FakeAdScreen::AdClicked}});
  // A handler left out of such a list still compiles and can be called from C++, but has no name
  // here to be found by.
  types.Add<DebugScreen>("ads.DebugScreen", {{"Close", &DebugScreen::Close},
                                             {"ShowMediationDebugger", &DebugScreen::ShowMediationDebugger},
                                             {"ToggleBannerAd", &DebugScreen::ToggleBannerAd},
                                             {"MediationLogs", &DebugScreen::MediationLogs},
                                             {"EnableFakeAds", &DebugScreen::EnableFakeAds},
                                             {"EnableFakeAdsAutoLoad", &DebugScreen::EnableFakeAdsAutoLoad},
                                             {"SetRules", &DebugScreen::SetRules},
                                             {"SetMetaTestMode", &DebugScreen::SetMetaTestMode},
                                             {"IdfaButtonPressed", &DebugScreen::IdfaButtonPressed}});
  // A type of its own beside DebugScreen, so its handlers are listed here and not there.
  types.Add<DebugScreenAds>("ads.DebugScreenAds", {{"ShowAdUnit", &DebugScreenAds::ShowAdUnit},
                                                   {"LoadOrExpireFakeAd", &DebugScreenAds::LoadOrExpireFakeAd}});
  types.Add<DebugScreenOverlayDraggableButton>("ads.DebugScreenOverlayDraggableButton");
  types.Add<VideoCanvas>("ads.VideoCanvas",
                         {{"RequestClose", &VideoCanvas::RequestClose}, {"RequestClick", &VideoCanvas::RequestClick}});
  // One type serves all plugin providers: CreateCallbackHelper adds it to an object named after
  // the network, and that object's name tells them apart, not this one. Through this method a
  // message gets to the provider's OnMessage.
  types.Add<CallbackHelper>("ads.CallbackHelper", {{"MessageFromNative", &CallbackHelper::MessageFromNative}});
}

}  // namespace ads
