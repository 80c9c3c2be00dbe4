#pragma once
#include <memory>
#include <optional>
#include <string>

#include "campaigns/files/live_ops_file.h"

namespace engine {
class Templates;
}

namespace campaigns {

// A downloaded bundle, opened when its popup is first needed.
class AssetBundleFile final : public ILiveOpsFile {
 public:
  explicit AssetBundleFile(std::string text) : text_(std::move(text)) {}

  // Fails if the bundle has no such popup.
  base::Task<PopupTemplate> LoadAsync(std::string popupName) override;

 private:
  static PopupTemplate Open(std::string_view text, const std::string& popupName);

  std::string text_;
  PopupTemplate popup_;
};

}  // namespace campaigns
