/*
 * Opens the text of a bundle on the first request and keeps the resulting template for later ones.
 */
#include "campaigns/files/asset_bundle_file.h"

#include "campaigns/creatives/i_live_ops_popup.h"
#include "campaigns/files/popup_types.h"
#include "engine/scene/bundle.h"

namespace campaigns {

base::Task<PopupTemplate> AssetBundleFile::LoadAsync(std::string popupName) {
  if (!popup_) popup_ = Open(text_, popupName);
  co_return popup_;
}

PopupTemplate AssetBundleFile::Open(std::string_view text, const std::string& popupName) {
  const std::shared_ptr<engine::Templates> templates = engine::OpenBundle(text, PopupTypes());
  // Asked for only so that a missing popup fails here, before popup_ is set, and not when it is
  // shown.
  templates->Prototype(popupName).Get<ILiveOpsPopup>();
  // The template shares ownership of the opened bundle, so it still works after the file is gone.
  return [templates, popupName](engine::SceneObject& parent) -> engine::SceneObject& {
    return templates->Instantiate(popupName, parent);
  };
}

}  // namespace campaigns
