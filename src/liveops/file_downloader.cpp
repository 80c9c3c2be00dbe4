/*
 * Fetches files over the web and keeps them on disk under names computed from their addresses, so
 * that a file's existence is the whole record of what is cached. Download answers directly for
 * local paths and cached files; the rest goes through DownloadQueued, which joins equal requests
 * and limits how many run together, to DownloadNow, which writes what DownloadBytes received.
 * Texts among the app's resources are copied by GetFilePath instead. DownloadQueued changes its
 * counters and map without a lock, so its calls must share one thread.
 */
#include "liveops/file_downloader.h"

#define ZLIB_CONST
#include <zlib.h>

#include <algorithm>
#include <array>
#include <boost/algorithm/string/case_conv.hpp>
#include <memory>
#include <stdexcept>
#include <system_error>
#include <utility>

#include "base/number_format.h"
#include "base/sha256.h"
#include "base/waits.h"
#include "engine/engine.h"
#include "engine/i_web.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "foundation/data/file_data_source.h"
#include "foundation/http/address.h"
#include "foundation/http/without_tokens.h"

namespace liveops {

namespace fs = std::filesystem;

namespace {

// This answer is logged as an error, other failed ones only as information.
constexpr std::int64_t unprocessableContent = 422;
constexpr double longestSilence = 60;            // seconds, after which others want the place
constexpr std::size_t largestFile = 20'000'000;  // also unpacked
constexpr std::size_t longestName = 200;  // of a file: disks take 255 letters, and its fresh version has a longer one

void Log(foundation::ILogHandler* log, const std::string& before, const std::string& url,
         const std::string& after = {}) {
  if (log) log->Log(before + " `" + foundation::WithoutTokens(url) + "`" + after);
}

// A gzip stream starts with the bytes 1F 8B. The size is checked first, since nothing may be left
// behind a stream's end.
bool IsPacked(const Bytef* bytes, std::size_t size) { return size >= 2 && bytes[0] == 0x1F && bytes[1] == 0x8B; }

// A file may consist of several streams.
std::string Unpacked(const std::string& bytes) {
  // The zeroes are needed: inflateInit2 reads the allocator fields, and null there selects zlib's
  // own.
  z_stream stream{};
  // Adding 16 makes zlib expect a gzip header and refuse a bare zlib stream.
  constexpr int gzip = 16 + MAX_WBITS;
  if (inflateInit2(&stream, gzip) != Z_OK) throw std::bad_alloc();
  // Frees zlib's state on the throws below as well.
  const std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, &inflateEnd);
  stream.next_in = reinterpret_cast<const Bytef*>(bytes.data());
  stream.avail_in = uInt(bytes.size());
  std::string unpacked;
  std::array<char, 65536> part{};
  for (int state = Z_OK; state != Z_STREAM_END;) {
    stream.next_out = reinterpret_cast<Bytef*>(part.data());
    stream.avail_out = uInt(part.size());
    state = inflate(&stream, Z_NO_FLUSH);
    // When the input ends before the stream does, inflate can't progress and returns Z_BUF_ERROR,
    // so a cut file ends here too.
    if (state != Z_OK && state != Z_STREAM_END) throw std::runtime_error("the gzip stream is damaged or cut");
    unpacked.append(part.data(), part.size() - stream.avail_out);
    // Checked after each part, so a small file that unpacks to a huge one is stopped at most 65536
    // bytes past the limit.
    if (unpacked.size() > largestFile) throw std::length_error("unpacked, it is too large");
    // Another gzip header right behind means one more stream: inflateReset keeps the input
    // position and gives Z_OK, so the loop goes on appending. Other trailing bytes are ignored.
    if (state == Z_STREAM_END && IsPacked(stream.next_in, stream.avail_in)) state = inflateReset(&stream);
  }
  return unpacked;
}

// Compares whole path elements: a..b passes, but a/../b is refused even though it would stay
// inside.
bool LeadsOut(const fs::path& path) {
  return path.is_absolute() || std::ranges::find(path, fs::path("..")) != path.end();
}

bool IsBelow(const fs::path& folder, const fs::path& path) {
  std::error_code unknown;
  // Links and dots are resolved before comparing: below /data/files, the path /data/files/../other
  // becomes /data/other, and its relative form ../other leads out.
  const auto way = fs::weakly_canonical(path, unknown).lexically_relative(fs::weakly_canonical(folder, unknown));
  return !unknown && !way.empty() && !LeadsOut(way);
}

}  // namespace

FileDownloader::FileDownloader(foundation::ILoggerFactory& loggerFactory, fs::path downloadPath)
    : logger_(loggerFactory.GetLogger({foundation::LoggingConstants::SdkTag, "FileDownloader"})),
      downloadPath_(downloadPath.empty() ? foundation::PersistentPath("FileDownloader") : std::move(downloadPath)) {}

// Tells where the file belongs, not that it is there; callers check that themselves.
IFileDownloader::LocalPath FileDownloader::GetFilePath(std::string url) {
  if (url.empty()) {
    if (auto* log = logger_.Error()) log->Log("URL is null or empty");
    return std::nullopt;
  }
  const auto path = PathFor(url);
  if (path.filename().native().size() > longestName) {
    Log(logger_.Error(), "Failed to cache file", url, " with error: its ending is too long");
    return std::nullopt;
  }
  // Copied anew on each call, so a text that changed with the app replaces the older copy of the
  // same name.
  if (url.starts_with(ResourcesScheme)) CopyResource(std::string_view(url).substr(ResourcesScheme.size()), path);
  return path.native();
}

bool FileDownloader::IsDownloaded(const std::string& url) {
  const auto path = GetFilePath(url);
  return path && fs::exists(*path);
}

// Servers choose the address: of its text only what follows the last dot gets into the name.
fs::path FileDownloader::PathFor(const std::string& url) const {
  auto name = boost::to_upper_copy(base::Sha256Text(url));
  // A slash behind the last dot means there is no ending: an address ending in v1.2/pack gets the
  // hash alone, one ending in v1/pack.json gets the hash and .json.
  const auto lastDot = url.find_last_of("./");
  if (lastDot != url.npos && url[lastDot] == '.' && lastDot + 1 < url.size()) {
    const auto path = foundation::Address(url).Path();
    // Only the part behind the last slash is used, so the ending can't lead into another folder.
    const auto extension = fs::path(path.substr(path.rfind('/') + 1)).extension().native();
    name += extension.empty() ? "." : extension;
  }
  return downloadPath_ / name;
}

void FileDownloader::CopyResource(std::string_view name, const fs::path& path) const {
  // A name that leads out is treated like a missing resource: nothing is written, and an earlier
  // copy stays.
  const auto text = LeadsOut(name) ? std::nullopt : foundation::LoadResource(name);
  if (!text) return;
  try {
    engine::WriteFileAtomically(path, *text);
  } catch (const std::exception& error) {
    Log(logger_.Error(), "Failed to cache file", std::string(name), std::string(" with error: ") + error.what());
  }
}

base::Task<IFileDownloader::LocalPath> FileDownloader::Download(std::string url, Progress progress) {
  if (url.starts_with('/')) co_return FindLocalFile(url);
  const auto path = GetFilePath(url);
  if (!path) co_return std::nullopt;
  Log(logger_.Info(), "File", url, " cached path is `" + *path + "`");
  const bool isCached = fs::exists(*path);
  Log(logger_.Info(), "File", url, isCached ? " is cached" : " is not cached. Downloading...");
  // progress isn't called for a cached file.
  if (isCached) co_return path;
  co_return co_await DownloadQueued(std::move(url), std::move(progress));
}

IFileDownloader::LocalPath FileDownloader::FindLocalFile(const std::string& url) const {
  // Without folders in the context only downloadPath_ counts. A path outside gets the same answer
  // as a missing file.
  const auto* folders = base::Context::Current().Find<engine::Folders>();
  const bool isOurs = IsBelow(downloadPath_, url) ||
                      (folders && (IsBelow(folders->persistent, url) || IsBelow(folders->Streaming(), url)));
  if (isOurs && fs::exists(url)) {
    Log(logger_.Info(), "File", url, " is already a local path");
    return url;
  }
  Log(logger_.Error(), "File", url, " is already a local path, but it does not exist");
  return std::nullopt;
}

base::Task<IFileDownloader::LocalPath> FileDownloader::DownloadQueued(std::string url, Progress progress) {
  // A second request for an address shares the first one's result, and its own progress is not
  // used.
  if (const auto queued = queuedDownloads_.find(url); queued != queuedDownloads_.end()) {
    Log(logger_.Info(), "File", url, " is already being downloaded");
    co_return co_await queued->second.Get();
  }
  // Entered before the wait for a place, so that requests made meanwhile join this one. The wait
  // is a loop because one end wakes all who wait: with 3 places and two waiting, the first takes
  // the free place and the second finds 3 active again.
  queuedDownloads_[url];
  while (activeDownloads_ >= settings_.maxConcurrentDownloads) co_await downloadEnded_.Get();

  ++activeDownloads_;
  auto path = co_await DownloadNow(url, std::move(progress));
  --activeDownloads_;
  // Leaves the map before anybody wakes, so that a request made after a failure starts a new
  // download instead of joining the finished one.
  const auto task = queuedDownloads_.extract(url).mapped();
  // The fresh completion is in place before the old one is set, so whoever finds no room waits for
  // the next end.
  std::exchange(downloadEnded_, {}).Set();
  task.Set(path);
  co_return path;
}

base::Task<IFileDownloader::LocalPath> FileDownloader::DownloadNow(std::string url, Progress progress) {
  Log(logger_.Info(), "Starting download", url);
  std::string problem;
  try {
    auto bytes = co_await DownloadBytes(url, std::move(progress));
    // DownloadBytes has already logged the reason.
    if (!bytes) co_return std::nullopt;
    const auto path = PathFor(url);
    // The test looks at the whole address: with anything behind .gz the bytes are stored as they
    // came. An unpacked file still keeps its .gz name.
    co_await base::RunOnWorker([path, isPacked = url.ends_with(".gz"), bytes = std::move(*bytes)] {
      // Whatever exists under this name counts as downloaded, so half a file must not appear.
      // Unpacking comes before the write, so a damaged stream creates no file.
      engine::WriteFileAtomically(path, isPacked ? Unpacked(bytes) : bytes, engine::SafeFrom::PowerFailure);
    });
    co_return path.native();
  } catch (const std::exception& error) {
    problem = error.what();
  }
  Log(logger_.Error(), "Failed to cache file", url, " with error: " + problem);
  co_return std::nullopt;
}

base::Task<std::optional<std::string>> FileDownloader::DownloadBytes(std::string url, Progress progress) {
  auto& context = base::Context::Current();
  const double start = context.Frames().realTime;
  auto call = context.Get<engine::IWeb>().Send(
      {.url = url, .longestSilence = longestSilence, .maxBytes = std::int64_t(largestFile)});
  while (progress && !call.IsDone()) {
    progress(call.Progress());
    co_await base::DelayUnscaled(0.1);
  }
  auto response = co_await std::move(call.response);
  // The loop may have missed the last bytes or never have run, so the final state is reported
  // here.
  if (progress) progress(call.Progress());
  if (auto* log = logger_.Info())
    log->Log("Downloaded `" + foundation::WithoutTokens(url) + "` " + std::to_string(response.bytes.size()) +
             " bytes in " + base::NumberText(context.Frames().realTime - start) + " seconds");
  // The code is checked besides the result, so that the body of an error answer isn't kept as the
  // file.
  if (response.result == engine::WebResult::Success && response.code >= 200 && response.code <= 299)
    co_return std::move(response.bytes);
  Log(response.code == unprocessableContent ? logger_.Error() : logger_.Info(), "Failed to download", url,
      " with error: " + response.error);
  co_return std::nullopt;
}

void ForgetDownload(IFileDownloader& fileDownloader, const std::string& url) {
  std::error_code ignored;
  // A file that is missing or can't be removed is no error here.
  if (const auto path = fileDownloader.GetFilePath(url)) fs::remove(*path, ignored);
}

namespace {

// Gives null both when the download failed and when its file can't be read.
base::Task<engine::SpritePtr> ReadSprite(base::Task<IFileDownloader::LocalPath> download) {
  const auto path = co_await download;
  const auto bytes = path ? engine::ReadFile(*path) : std::nullopt;
  co_return bytes ? engine::Engine::Current().Graphics().Art().Read(*bytes) : nullptr;
}

}  // namespace

// Not a coroutine itself: the downloader is used only during this call, and ReadSprite holds just
// the task.
base::Task<engine::SpritePtr> DownloadSprite(IFileDownloader& fileDownloader, std::string url,
                                             IFileDownloader::Progress progress) {
  return ReadSprite(fileDownloader.Download(std::move(url), std::move(progress)));
}

}  // namespace liveops
