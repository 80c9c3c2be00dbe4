/*
 * Checks how bundles and pictures are fetched, checked and kept, with a scripted web for the
 * answers and a real folder for the files. A bundle takes two requests, first its manifest and
 * then the bundle, whose hash must be the one the manifest names; a picture takes one. Asked
 * empties the list of requests, so each check tells what went to the web since the last one and
 * what came from memory or disk. Restart replaces the fetcher and keeps the folder.
 */
#include <gmock/gmock.h>

#include "base/waits.h"
#include "campaigns/files/asset_bundle_downloader.h"
#include "campaigns/files/picture_loader.h"
#include "engine/graphics/png.h"
#include "engine/graphics/sprite.h"
#include "engine/scene/bundle.h"
#include "engine/testing/engine_test.h"
#include "engine/testing/scripted_web.h"
#include "foundation/testing/persistent_folder.h"

namespace campaigns {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

// What is fetched by one run of the program.
struct Fetcher : base::Kept {
  EngineLiveOpsLogger logger{false};
  AssetBundleDownloader bundles{*this, logger};
  PictureLoader pictures{*this, logger};
};

class FilesTest : public engine::testing::EngineTest {
 protected:
  FilesTest() {
    GetContext().Set<engine::IWeb>(web);
    Restart();
  }
  ~FilesTest() override { client->Destroy(); }

  void Restart() {
    if (client) client->Destroy();
    client = std::make_shared<Fetcher>();
  }
  // What was asked for since the last call.
  std::vector<std::string> Asked() {
    std::vector<std::string> urls;
    for (const auto& request : std::exchange(web->requests, {})) urls.push_back(request.url);
    return urls;
  }

  static DownloadFileModel At(const std::string& address) { return {{address + ".manifest", address}}; }
  // The hash is worked out from the text itself, so a bundle passes only if the very same text is
  // served for it.
  static std::string ManifestOf(const std::string& bundle) {
    return R"({"bundles": [{"name": "offer", "hash": ")" + engine::HashOfBundle(bundle) + R"("}]})";
  }
  // Enough for one whole download; scripted answers are used up in order, so those added before it
  // come first.
  void Serve(const std::string& bundle) {
    web->Answer(".manifest", 200, ManifestOf(bundle));
    web->Answer("offer", 200, bundle);
  }

  std::shared_ptr<engine::testing::ScriptedWeb> web = std::make_shared<engine::testing::ScriptedWeb>();
  foundation::testing::PersistentFolder folder;
  std::shared_ptr<Fetcher> client;
};

TEST_F(FilesTest, FetchesABundleOnceInItsLife) {
  Serve("a bundle");
  // The second call comes while the first is under way and shares its result, so the web sees one
  // manifest and one bundle.
  const auto first = client->bundles.DownloadFileAsync(At("https://a/offer")),
             second = client->bundles.DownloadFileAsync(At("https://a/offer"));
  EXPECT_TRUE(StepUntil(second) && second.Result() == first.Result());
  EXPECT_THAT(Asked(), ElementsAre("https://a/offer.manifest", "https://a/offer"));
  Restart();
  EXPECT_TRUE(StepUntil(client->bundles.DownloadFileAsync(At("https://a/offer"))));
  // A new fetcher has nothing in memory, so the bundle comes from disk, and not even the manifest
  // is asked for.
  EXPECT_THAT(Asked(), IsEmpty());
}

TEST_F(FilesTest, AsksAgainUntilThereIsAnAnswer) {
  web->Answer(".manifest", 404);
  // The body is a good manifest, so it is the status that makes this a failure.
  web->Answer(".manifest", 500, ManifestOf("a bundle"));
  web->NeverAnswer(".manifest");
  Serve("a bundle");
  const double start = GetEngine().Time().realTime;
  EXPECT_TRUE(StepUntil(client->bundles.DownloadFileAsync(At("https://a/offer"))));
  // Three failed manifests, the good one and the bundle.
  EXPECT_EQ(Asked().size(), 5u);
  // The unanswered request is given up after 10 seconds, and each of the three failures is
  // followed by a pause of half a second: 11.5 in all.
  EXPECT_NEAR(GetEngine().Time().realTime - start, 10 + 3 * 0.5, 0.2);
}

TEST_F(FilesTest, WhatIsNoBundleIsNeitherKeptNorInTheWay) {
  const auto isThere = [&](const std::string& address) {
    return StepUntil(client->bundles.DownloadFileAsync(At(address))) != nullptr;
  };
  // A page in place of a manifest, a manifest without the bundle, and a hash that is really a
  // path. One request for each shows that the bundle was not even asked for.
  for (const char* manifest : {"<html>Welcome to our hotel!</html>", R"({"bundles": []})",
                               R"({"bundles": [{"name": "offer", "hash": "../../../preferences"}]})"}) {
    web->Answer(".manifest", 200, manifest);
    EXPECT_FALSE(isThere("https://a/offer")) << manifest;
    EXPECT_EQ(Asked().size(), 1u);
  }
  web->Answer(".manifest", 200, ManifestOf("a bundle"));
  web->Answer("offer", 200, "another bundle");
  EXPECT_FALSE(isThere("https://a/offer"));
  // None of these is a web address, so they add no request: the two counted below are the manifest
  // and the bundle with the wrong hash.
  for (const char* address : {"", "offer", "file:///etc/passwd"}) EXPECT_FALSE(isThere(address)) << address;
  EXPECT_EQ(Asked().size(), 2u);

  Serve("a bundle");
  EXPECT_TRUE(isThere("https://a/offer")) << "its manifest was asked for anew";
}

TEST_F(FilesTest, KeepsPicturesUnderTheLastPartOfTheirAddress) {
  const auto load = [&](const std::string& url) { return StepUntil(client->pictures.LoadPictureAsync(url)); };
  const auto png = engine::PngOf(engine::Image(4, 2, 0xFF0000FF));
  web->Answer("evening.png", 200, png);
  EXPECT_EQ(load("https://a/long/evening.png?v=2")->size, (engine::Vector2{4, 2}));
  // The query is no part of the name and the host doesn't count, so this address finds the picture
  // stored by the one before.
  EXPECT_TRUE(load("https://b/evening.png"));
  EXPECT_EQ(Asked().size(), 1u);

  const auto stored = folder.Path() / "LiveOps/Pictures/evening.png";
  // The stored file can't be read as a picture, so the first load fetches it again and the second
  // finds it whole: one request for two loads.
  engine::WriteFile(stored, "half a pic");
  web->Answer("evening.png", 200, png);
  EXPECT_TRUE(load("https://a/evening.png"));
  EXPECT_TRUE(load("https://a/evening.png"));
  EXPECT_EQ(Asked().size(), 1u) << "a damaged one was replaced";

  web->Answer("page.png", 200, "<html></html>");
  for (const char* url : {"https://a/page.png", "https://a/missing.png", "https://a/", "https://a/%2E%2E", "picture"})
    EXPECT_FALSE(load(url)) << url;
  // Only page.png and missing.png are asked for. The others have no usable last part, "%2E%2E"
  // being "..", or are no web address.
  EXPECT_EQ(Asked().size(), 2u);
}

}  // namespace
}  // namespace campaigns
