#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/event.h"
#include "base/kept.h"
#include "base/task.h"
#include "campaigns/creatives/i_live_ops_popup.h"
#include "campaigns/files/live_ops_file.h"
#include "campaigns/logger.h"
#include "campaigns/records/creative.h"
#include "engine/scene/ref.h"

namespace campaigns {

using CreativeModelPtr = std::shared_ptr<CreativeModel>;

// Copies a popup into the scene and returns its root. A host that has a place for icons or a shop's lines brings its
// own.
using InstantiatePrefab = std::function<engine::SceneObject&(const PopupTemplate& popup, const CreativeModel& model)>;
// Above all screens.
engine::SceneObject& InstantiateAboveAll(const PopupTemplate& popup, const CreativeModel& model);

// What all creatives are shown with.
struct PopupServices {
  ILiveOpsProcessDelegate& processDelegate;
  ILiveOpsLogger& logger;
  InstantiatePrefab instantiatePrefab = InstantiateAboveAll;
};

// A popup that a campaign may show: what fills it, the file with its template and, while it is open, the popup itself.
class Creative final : public base::Kept {
 public:
  Creative(CreativeModelPtr model, std::shared_ptr<ILiveOpsFile> file,
           std::shared_ptr<ILayoutInteractivity> layoutInteractivity, PopupServices services);

  const CreativeModel& Model() const { return *model_; }
  // All that are in the layout, those of sequences first.
  std::vector<OfferContainerLayoutValue> GetOffers() const;

  // So that the popup comes at once when it is shown. What goes wrong is told in the log.
  base::Task<> PreLoadPopupAsync();
  // Nothing if it can't be shown or is closed for good. One that is open is returned as it is.
  base::Task<engine::Ref<ILiveOpsPopup>> ShowPopupAsync();
  // For good, shown or not. The player's closing does the same.
  void Close();

  base::Event<> displayed;
  base::Event<> closed;

 private:
  base::Task<PopupTemplate> LoadPopup();
  void Show(const PopupTemplate& popup);
  void TellFailure(const char* action) const;

  CreativeModelPtr model_;
  std::shared_ptr<ILiveOpsFile> file_;  // none once it is closed
  std::shared_ptr<ILayoutInteractivity> layoutInteractivity_;
  PopupServices services_;
  std::optional<base::Task<PopupTemplate>> loadPopup_;
  engine::Ref<engine::SceneObject> popup_;
};

using CreativePtr = std::shared_ptr<Creative>;

}  // namespace campaigns
