/*
 * Turns the address of a picture into a sprite, from the device if possible and otherwise from the
 * web. LoadPictureAsync derives the path, tries LoadStored, then Download, and has Store write a
 * fetched picture for the next time. Reading, decoding and writing run on a worker; logging and
 * the making of the sprite happen outside it, after IsAlive has been asked.
 */
#include "campaigns/files/picture_loader.h"

#include "base/waits.h"
#include "engine/engine.h"
#include "engine/graphics/png.h"
#include "engine/i_web.h"
#include "engine/storage/files.h"
#include "foundation/data/file_data_source.h"
#include "foundation/http/address.h"

namespace campaigns {

namespace {

// Nothing for an address that ends in no name of a file.
std::optional<std::filesystem::path> StoredPicture(const std::string& url) {
  const auto path = foundation::Address(url).Path();
  // For "/a/b/icon.png" the last slash is at 4, so the name is "icon.png". With no slash, npos + 1
  // wraps to 0 and the whole path is the name. A path that ends in a slash leaves an empty name,
  // and ".." would lead out of the folder; both are refused.
  const auto name = path.substr(path.rfind('/') + 1);
  if (name.empty() || name == "." || name == ".." || name.find('\0') != name.npos) return std::nullopt;
  return foundation::PersistentPath("LiveOps/Pictures") / name;
}

// Nothing for what is no picture, or too large a one.
std::shared_ptr<const engine::Image> Decode(const std::string& bytes) {
  try {
    return std::make_shared<engine::Image>(engine::ReadImage(bytes));
  } catch (const std::exception&) {
    return nullptr;
  }
}

}  // namespace

base::Task<engine::SpritePtr> PictureLoader::LoadPictureAsync(std::string url) {
  const auto path = StoredPicture(url);
  if (!path) {
    logger_.LogError("[QLXLiveOps][Pictures] Not the address of a picture: " + url);
    co_return nullptr;
  }
  auto picture = co_await LoadStored(*path);
  if (!picture && IsAlive()) {
    logger_.Log("[QLXLiveOps][Pictures] Picture data not found in cache " + url + " and will be downloaded.");
    picture = co_await Download(url);
    // The caller gets the picture without waiting for the disk; the shared pointer keeps the image
    // alive until it is written.
    if (picture) base::Detach(Store(picture, *path));
  }
  if (!picture || !IsAlive()) co_return nullptr;
  co_return engine::Engine::Current().Graphics().Art().Make(*picture);
}

// One that is damaged counts as missing.
base::Task<PictureLoader::Picture> PictureLoader::LoadStored(std::filesystem::path path) {
  // A missing file reaches Decode as empty bytes, so it takes the same way as a damaged one.
  const auto picture = co_await base::RunOnWorker([path] { return Decode(engine::ReadFile(path).value_or("")); });
  if (IsAlive())
    logger_.Log((picture ? "[QLXLiveOps][Pictures] Picture data loaded: "
                         : "[QLXLiveOps][Pictures] Picture data not found in cache: ") +
                path.native());
  co_return picture;
}

base::Task<PictureLoader::Picture> PictureLoader::Download(std::string url) {
  // A server that falls silent must not hold up the creatives behind this one.
  const engine::WebRequest request{.url = url, .timeout = 60, .maxBytes = 10'000'000};
  auto answer = co_await base::Context::Current().Get<engine::IWeb>().Send(request).response;
  Picture picture;
  // With any other result the picture stays null and ends in the same error as bytes that can't be
  // decoded.
  if (answer.result == engine::WebResult::Success)
    picture = co_await base::RunOnWorker([bytes = std::move(answer.bytes)] { return Decode(bytes); });
  if (!IsAlive()) co_return nullptr;
  if (picture)
    logger_.Log("[QLXLiveOps][Pictures] Picture data downloaded: " + url);
  else
    logger_.LogError("[QLXLiveOps][Pictures] Picture data download failed: " + url);
  co_return picture;
}

base::Task<> PictureLoader::Store(Picture picture, std::filesystem::path path) {
  // The file holds a PNG whatever its name says, even under "icon.jpg". That does no harm to
  // LoadStored, as Decode gets the bytes and never the name.
  co_await base::RunOnWorker([picture, path] { engine::WriteFileAtomically(path, engine::PngOf(*picture)); });
  if (IsAlive()) logger_.Log("[QLXLiveOps][Pictures] Picture data cached: " + path.native());
}

}  // namespace campaigns
