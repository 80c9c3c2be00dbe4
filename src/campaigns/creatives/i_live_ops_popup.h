#pragma once
#include <memory>

#include "base/event.h"

namespace campaigns {

class ILayoutInteractivity;
class ILiveOpsLogger;
class ILiveOpsProcessDelegate;
struct CreativeModel;

// Stands on the root of a popup's template. A creative copies that, shows the copy and destroys it when it closes.
class ILiveOpsPopup {
 public:
  virtual ~ILiveOpsPopup() = default;

  // Gives each element its value from the layout. Who still waits for a purchase when the popup has gone, tells the
  // interactivity all the same.
  virtual void Show(const CreativeModel& model, std::shared_ptr<ILayoutInteractivity> interactivity,
                    ILiveOpsProcessDelegate& processDelegate, ILiveOpsLogger& logger) = 0;

  // The player is done with it.
  base::Event<> closed;
};

}  // namespace campaigns
