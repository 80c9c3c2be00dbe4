#pragma once
#include <string>

#include "campaigns/records/popup_manifest.h"

namespace campaigns {

// What it means for a creative that the player acts on an element of its popup.
class ILayoutInteractivity {
 public:
  virtual ~ILayoutInteractivity() = default;
  virtual void Interact(const std::string& internalName, ElementTypeManifest type) = 0;
};

}  // namespace campaigns
