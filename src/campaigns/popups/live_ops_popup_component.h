#pragma once
#include <string>
#include <vector>

#include "campaigns/creatives/i_live_ops_popup.h"
#include "campaigns/records/popup_manifest.h"
#include "engine/scene/component.h"
#include "engine/ui/interface.h"

namespace campaigns {

// The root of a popup's template: knows which elements are below it.
class LiveOpsPopupComponent : public engine::Component, public ILiveOpsPopup, public engine::IBackHandler {
 public:
  ManifestCreativeType creativeType{};
  std::string openSound;
  std::string closeSound;

  void Show(const CreativeModel& model, std::shared_ptr<ILayoutInteractivity> layoutInteractivity,
            ILiveOpsProcessDelegate& processDelegate, ILiveOpsLogger& logger) override;

  // Does what its button to close does. One without, such as an icon in the lobby, leaves the key to others.
  bool BackPressed() override;

  // What a layout can fill, containers with what is in them.
  std::vector<BaseElementManifest> GetLayout() const;

 private:
  void Close();

  std::vector<base::Subscription> closers_;
};
BOOST_DESCRIBE_STRUCT(LiveOpsPopupComponent, (engine::Component), (creativeType, openSound, closeSound))

}  // namespace campaigns
