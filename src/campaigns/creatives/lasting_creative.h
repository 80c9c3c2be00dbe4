#pragma once
#include <array>
#include <memory>

#include "base/event.h"
#include "campaigns/creatives/creative.h"

namespace campaigns {

// A campaign that stays for a while: its icon in the lobby opens the popup, and a shop may have a line for it.
class LastingCreative {
 public:
  struct Part {
    CreativeModelPtr model;  // none: the campaign has no such part
    CreativePtr creative;    // none until it is made
  };

  // An icon and a popup must be there.
  explicit LastingCreative(LastingCreativeModel model);

  const LastingCreativeModel& Model() const { return *model_; }
  const CreativePtr& Icon() const { return parts_[0].creative; }
  const CreativePtr& Creative() const { return parts_[1].creative; }
  const CreativePtr& ShopCreative() const { return parts_[2].creative; }

  // In the order in which they are made.
  const std::array<Part, 3>& Parts() const { return parts_; }
  bool IsLoaded() const;
  // Of that very model.
  Part* PartOf(const CreativeModel& model);

  bool IsExpired() const { return isExpired_; }
  void SetExpired();
  // The player wants to see the popup.
  void TriggerIconClick() { creativeDisplayRequested(); }

  base::Event<> creativeDisplayRequested;
  base::Event<> expired;

 private:
  std::shared_ptr<LastingCreativeModel> model_;
  std::array<Part, 3> parts_;
  bool isExpired_ = false;
};

using LastingCreativePtr = std::shared_ptr<LastingCreative>;

}  // namespace campaigns
