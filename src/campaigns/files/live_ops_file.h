#pragma once
#include <functional>
#include <memory>
#include <string>

#include "base/task.h"
#include "campaigns/records/creative.h"

namespace engine {
class SceneObject;
}

namespace campaigns {

// Makes a copy of a popup below a parent and returns its root.
using PopupTemplate = std::function<engine::SceneObject&(engine::SceneObject& parent)>;

// Holds the template of a popup. It is kept in memory by those who show that.
class ILiveOpsFile {
 public:
  virtual ~ILiveOpsFile() = default;
  // Whoever comes later gets the template that was loaded first, whatever name he gives.
  virtual base::Task<PopupTemplate> LoadAsync(std::string popupName) = 0;
};

class ILiveOpsFileDownloader {
 public:
  virtual ~ILiveOpsFileDownloader() = default;
  // Nothing if it can't be had.
  virtual base::Task<std::shared_ptr<ILiveOpsFile>> DownloadFileAsync(DownloadFileModel model) = 0;
};

}  // namespace campaigns
