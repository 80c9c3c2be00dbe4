#pragma once
#include <deque>
#include <functional>
#include <memory>

#include "base/task.h"
#include "campaigns/client_part.h"
#include "campaigns/creatives/creative.h"
#include "campaigns/creatives/creative_container.h"
#include "campaigns/files/live_ops_file.h"
#include "campaigns/files/picture_loader.h"

namespace campaigns {

// What the player's acts mean for a creative depends on where that came from.
using CreateLayoutInteractivity = std::function<std::shared_ptr<ILayoutInteractivity>(const CreativeModel& model)>;

// Turns models into creatives, one after the other, and puts them into a container until they are closed. One that
// fails holds up nobody.
class CreativeProcessor final : public ClientPart {
 public:
  CreativeProcessor(const base::Kept& client, ILiveOpsFileDownloader& files, PictureLoader& pictures,
                    PopupServices services, CreateLayoutInteractivity createLayoutInteractivity,
                    ICreativeContainer& container);

  // Begins in a later frame: whoever brings a model may still have others to bring first. Null waits for its
  // turn, too, and arrives as no creative.
  void ProcessCreativeModel(CreativeModelPtr model);
  const std::deque<CreativeModelPtr>& CreativeModelsQueue() const { return queue_; }

 private:
  base::Task<> ProcessQueue();
  base::Task<> Process(CreativeModelPtr model);
  // Its pictures, then its file: nothing if that can't be had.
  base::Task<std::shared_ptr<ILiveOpsFile>> Fetch(CreativeModelPtr model);

  ILiveOpsFileDownloader& files_;
  PictureLoader& pictures_;
  PopupServices services_;
  CreateLayoutInteractivity createLayoutInteractivity_;
  ICreativeContainer& container_;
  std::deque<CreativeModelPtr> queue_;
};

}  // namespace campaigns
