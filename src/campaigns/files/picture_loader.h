#pragma once
#include <filesystem>
#include <memory>
#include <optional>
#include <string>

#include "base/task.h"
#include "campaigns/client_part.h"
#include "campaigns/logger.h"

namespace engine {
struct Image;
struct Sprite;
}  // namespace engine

namespace campaigns {

// Fetches the pictures that layouts name. Each stays on the device, under the last part of its address: two that end
// alike show the same one.
class PictureLoader final : public ClientPart {
 public:
  PictureLoader(const base::Kept& client, ILiveOpsLogger& logger) : ClientPart(client), logger_(logger) {}

  // Nothing if it can't be had, which is tried once.
  base::Task<std::shared_ptr<const engine::Sprite>> LoadPictureAsync(std::string url);

 private:
  using Picture = std::shared_ptr<const engine::Image>;

  base::Task<Picture> LoadStored(std::filesystem::path path);
  base::Task<Picture> Download(std::string url);
  base::Task<> Store(Picture picture, std::filesystem::path path);

  ILiveOpsLogger& logger_;
};

}  // namespace campaigns
