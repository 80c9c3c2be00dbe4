/*
 * Feeds the downloader scripted answers and checks what lands in its folder. Download steps the
 * context until the task is done and gives back the file's text, while CountFiles shows whether
 * anything was left behind. The tests cover shared requests, the number that run at once, giving
 * up, unpacking and the choice of local names.
 */
#include "liveops/file_downloader.h"

#include <zlib.h>

#include "base/testing/context_test.h"
#include "base/testing/temporary_folder.h"
#include "engine/storage/files.h"
#include "engine/testing/memory_resources.h"
#include "engine/testing/scripted_web.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/persistent_folder.h"

namespace liveops {
namespace {

namespace fs = std::filesystem;

class FileDownloaderTest : public base::testing::ContextTest {
 protected:
  void SetUp() override {
    GetContext().Set<engine::IWeb>(web_);
    GetContext().Set<engine::IResources>(resources_);
  }

  // "none" means that the download gave no path, "no file" that it gave one with nothing readable
  // behind it.
  std::string Read(const IFileDownloader::LocalPath& path) {
    return path ? engine::ReadFile(*path).value_or("no file") : "none";
  }
  std::string Download(const std::string& url) { return Read(StepUntil(downloader_.Download(url))); }
  std::size_t CountFiles() {
    const auto folder = folder_.Path() / "FileDownloader";
    return fs::exists(folder) ? std::size_t(std::distance(fs::directory_iterator(folder), {})) : 0;
  }

  static std::string Packed(const std::string& text) {
    const base::testing::TemporaryFolder folder;
    const auto path = folder.Path() / "packed.gz";
    const auto file = gzopen(path.c_str(), "wb");
    gzwrite(file, text.data(), unsigned(text.size()));
    // Closing writes the rest of the stream, so it must come before the file is read. The folder
    // lasts only until the function returns.
    gzclose(file);
    return engine::ReadFile(path).value();
  }

  foundation::testing::PersistentFolder folder_;
  std::shared_ptr<engine::testing::ScriptedWeb> web_ = std::make_shared<engine::testing::ScriptedWeb>();
  std::shared_ptr<engine::testing::MemoryResources> resources_ = std::make_shared<engine::testing::MemoryResources>();
  foundation::LoggerFactory loggers_;
  FileDownloader downloader_{loggers_};
};

TEST_F(FileDownloaderTest, AnAddressIsDownloadedOnce) {
  web_->Answer("seeds", 200, "1 2 3");
  std::vector<float> heard;
  const auto first = downloader_.Download("https://host/seeds.txt?v=1", [&](float part) { heard.push_back(part); });
  // Asked for before anything has been stepped, so the two calls share one request. The query
  // belongs to the address: v=2, further down, is a new download and finds no answer.
  const auto second = downloader_.Download("https://host/seeds.txt?v=1");
  EXPECT_EQ(Read(StepUntil(first)), "1 2 3");
  EXPECT_EQ(StepUntil(second), first.Result());
  EXPECT_EQ(heard.back(), 1);
  EXPECT_EQ(Download("https://host/seeds.txt?v=1"), "1 2 3");
  EXPECT_EQ(web_->requests.size(), 1u);
  EXPECT_EQ(Download("https://host/seeds.txt?v=2"), "none") << "a failure leaves nothing behind";
  EXPECT_EQ(CountFiles(), 1u);
  EXPECT_EQ(Download(""), "none");
  EXPECT_EQ(Download("https://host/seeds." + std::string(250, 't')), "none") << "no disk takes such a name";
}

TEST_F(FileDownloaderTest, AtMostThreeAtATime) {
  std::vector<base::Task<IFileDownloader::LocalPath>> tasks;
  for (const char* name : {"a", "b", "c", "d", "e"}) {
    web_->Answer(name, 200, name, 3);
    tasks.push_back(downloader_.Download(std::string("http://host/") + name));
  }
  // Nothing has been stepped yet: three requests are out and two wait until a place is free.
  EXPECT_EQ(web_->requests.size(), 3u);
  for (const auto& task : tasks) EXPECT_NE(Read(StepUntil(task)), "none");
  EXPECT_EQ(web_->requests.size(), 5u);
}

TEST_F(FileDownloaderTest, SilentOnesGiveTheirPlacesToOthers) {
  for (int i = 0; i < 3; ++i) {
    web_->NeverAnswer("silent");
    base::Detach(downloader_.Download("http://host/silent" + std::to_string(i)));
  }
  web_->Answer("film", 200, "a film");
  const auto film = downloader_.Download("http://host/film");
  // The silent requests hold all three places. The result is read without further stepping, so 61
  // seconds must cover both their being given up and the film.
  StepFor(61);
  EXPECT_EQ(Read(film.Result()), "a film");
}

TEST_F(FileDownloaderTest, UnpacksWholeStreamsOnly) {
  const auto packed = Packed("a text that is worth packing, worth packing, worth packing");
  web_->Answer("good.gz", 200, packed);
  web_->Answer("cut.gz", 200, packed.substr(0, packed.size() / 2));
  web_->Answer("page.gz", 200, "<html>Please log in</html>");
  // Small when packed but 20,000,001 bytes when unpacked, and refused.
  web_->Answer("vast.gz", 200, Packed(std::string(20'000'001, ' ')));
  EXPECT_EQ(Download("http://host/vast.gz"), "none");
  // Streams set one after another are joined, an empty one adds nothing and the zeros at the end
  // are ignored. With good.gz that makes the two files counted below.
  web_->Answer("several.gz", 200, Packed("one, ") + Packed("") + Packed("two") + std::string(512, '\0'));
  EXPECT_EQ(Download("http://host/several.gz"), "one, two");
  EXPECT_TRUE(Download("http://host/good.gz").starts_with("a text that is"));
  EXPECT_EQ(Download("http://host/cut.gz"), "none");
  EXPECT_EQ(Download("http://host/page.gz"), "none");
  EXPECT_EQ(CountFiles(), 2u);
  web_->Answer("cut.gz", 200, packed);
  EXPECT_NE(Download("http://host/cut.gz"), "none") << "is asked for again";
}

TEST_F(FileDownloaderTest, ServersCannotNameOurFiles) {
  engine::WriteFile(folder_.Path() / "Seeds/own.txt", "ours");
  // The resources do hold texts under ../secret and /etc/passwd, so "none" shows that the
  // downloader turned the names down, not that nothing was found.
  resources_->texts = {{"BuiltInConfigs/xp", "built in"}, {"../secret", "secret"}, {"/etc/passwd", "secret"}};
  const auto own = (folder_.Path() / "Seeds/own.txt").native();
  const std::pair<std::string, std::string> cases[] = {
      {own, "ours"},
      {"/etc/hostname", "none"},
      {folder_.Path().native() + "/../../etc/hostname", "none"},
      {"resources://BuiltInConfigs/xp", "built in"},
      {"resources://../secret", "none"},
      {"resources:///etc/passwd", "none"},
  };
  for (const auto& [url, text] : cases) EXPECT_EQ(Download(url), text) << url;

  const auto name = [&](const std::string& url) { return fs::path(*downloader_.GetFilePath(url)); };
  // The ending comes from the path; taken from the whole address it would be .d.
  EXPECT_EQ(name("http://host/a.json?b=c.d").extension(), ".json");
  // Decoded, %2F is a slash and %2e a dot. Normalising the path first shows that each name stays
  // directly in the folder, whichever form is kept.
  for (const char* url : {"http://host/a.b%2F..%2F..%2Fx", "http://host/%2e%2e%2f.x%2fy.z", "http://host.com"})
    EXPECT_EQ(name(url).lexically_normal().parent_path(), folder_.Path() / "FileDownloader") << url;
}

}  // namespace
}  // namespace liveops
