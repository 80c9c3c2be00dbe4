#pragma once
#include <string>
#include <vector>

#include "campaigns/creatives/i_live_ops_popup.h"
#include "campaigns/records/popup_manifest.h"
#include "engine/scene/component.h"

namespace campaigns {

// The root of a popup's template: knows which elements are below it.
class LiveOpsPopupComponent : public engine::Component, public ILiveOpsPopup {
 public:
  ManifestCreativeType creativeType{};
  std::string openSound;
  std::string closeSound;

  void Show(const CreativeModel& model, std::shared_ptr<ILayoutInteractivity> layoutInteractivity,
            ILiveOpsProcessDelegate& processDelegate, ILiveOpsLogger& logger) override;

  // What a layout can fill, containers with what is in them.
  std::vector<BaseElementManifest> GetLayout() const;

 private:
  void Close();

  std::vector<base::Subscription> closers_;
};
BOOST_DESCRIBE_STRUCT(LiveOpsPopupComponent, (engine::Component), (creativeType, openSound, closeSound))

}  // namespace campaigns
