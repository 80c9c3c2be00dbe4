#include "ads/register_components.h"

#include "ads/advertising_id/advertising_id_plugin.h"
#include "ads/consent/google_cmp_manager.h"
#include "ads/providers/plugin_ad_provider.h"
#include "ads/shows/ad_blocker.h"
#include "engine/scene/component_types.h"

namespace ads {

void RegisterComponents(engine::ComponentTypes& types) {
  types.Add<AdvertisingIdPluginCallback>(
      "ads.AdvertisingIdPluginCallback",
      {{"OnSuccess", &AdvertisingIdPluginCallback::OnSuccess}, {"OnError", &AdvertisingIdPluginCallback::OnError}});
  types.Add<AdBlocker>("ads.AdBlocker");
  types.Add<GoogleCMPCallback>(
      "ads.GoogleCMPCallback",
      {{"OnRequestConsentInfoUpdateFinished", &GoogleCMPCallback::OnRequestConsentInfoUpdateFinished},
       {"OnFormPresentationFinished", &GoogleCMPCallback::OnFormPresentationFinished}});
  types.Add<CallbackHelper>("ads.CallbackHelper", {{"MessageFromNative", &CallbackHelper::MessageFromNative}});
}

}  // namespace ads
