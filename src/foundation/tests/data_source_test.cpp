/*
 * Tests how records are kept in files, resources and memory, and how a debug table can replace
 * what a source loads. Each test gets its own folder and its own resources through the context.
 * Many write through one source and read through a fresh one or from the file itself, so a value
 * held in memory can't hide a missing write. Failures are expected to come back as an error code
 * along with a usable default. One test forks, so it needs a POSIX system.
 */
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <thread>

#include "base/ordered_map.h"
#include "base/testing/context_test.h"
#include "engine/storage/files.h"
#include "engine/testing/memory_resources.h"
#include "foundation/data/data_source_overrides.h"
#include "foundation/data/file_data_source.h"
#include "foundation/testing/persistent_folder.h"

namespace foundation {

// Covers the three shapes that matter for the JSON: a plain value, one that may be absent and a
// list.
struct Progress {
  std::int32_t level = 1;
  std::optional<std::string> name;
  std::vector<std::int32_t> scores;
};
// Makes the fields visible to code that walks through members. A new field has to be added to this
// list as well, or it is not part of the description.
BOOST_DESCRIBE_STRUCT(Progress, (), (level, name, scores))

namespace {

class DataSourceTest : public base::testing::ContextTest {
 protected:
  void SetUp() override { base::Context::Current().Set<engine::IResources>(resources_); }

  // Gives "none" for a file that can't be read, so a test can check for absence with a plain
  // comparison.
  std::string Text(const std::string& file) { return engine::ReadFile(folder_.Path() / file).value_or("none"); }
  std::size_t CountExceptions() { return GetContext().Log().Count(base::ConsoleLevel::Exception); }

  std::shared_ptr<engine::testing::MemoryResources> resources_ = std::make_shared<engine::testing::MemoryResources>();
  testing::PersistentFolder folder_;
};

TEST_F(DataSourceTest, KeepsARecordInItsFile) {
  PersistentDataSource<Progress> source("Meta/Levels/Progress.json", {.level = 7, .name = {}, .scores = {}});
  EXPECT_EQ(source.Load().result.level, 7);
  EXPECT_FALSE(source.Load().IsError());
  // Neither the file nor its folders come into being before the first save.
  EXPECT_TRUE(std::filesystem::is_empty(folder_.Path())) << "loading makes nothing";

  std::vector<std::int32_t> told;
  source.Updated().SubscribeForever([&](const Progress& progress) { told.push_back(progress.level); });
  EXPECT_FALSE(source.Save({2, "Ann", {10, 20, 30}}).IsError());
  EXPECT_FALSE(source.Save({3, {}, {}}).IsError());
  EXPECT_EQ(source.Load().result.level, 3);
  EXPECT_EQ(told, (std::vector<std::int32_t>{2, 3}));

  // An absent name is left out, while an empty list is written as []. The temp file stays behind
  // with the same text as the record.
  const std::string text = "{\n  \"level\": 3,\n  \"scores\": []\n}";
  EXPECT_EQ(Text("Meta/Levels/Progress.json"), text);
  EXPECT_EQ(Text("Meta/Levels/Progress.json.temp"), text);
  for (const char* path : {"Meta/Levels", "Meta/Levels/Progress.json", "Meta/Levels/Progress.json.temp"}) {
    const auto permissions = std::filesystem::status(folder_.Path() / path).permissions();
    // Masks out the owner's bits; what remains must be empty for the folder, the record and the
    // temp file alike.
    EXPECT_EQ(permissions & (std::filesystem::perms::group_all | std::filesystem::perms::others_all),
              std::filesystem::perms::none)
        << path << " is for its owner only";
  }
}

TEST_F(DataSourceTest, GivesTheDefaultForADamagedFile) {
  // A byte order mark and an unknown member do no harm. Blank text counts as empty, while broken
  // JSON and a wrong type are parse errors. In the failing cases the result is the default, level
  // 7.
  const struct {
    const char* text;
    std::int32_t code;
  } cases[] = {{"\xEF\xBB\xBF{\"level\": 5, \"unknown\": 1}", ErrorCode::None},
               {" \r\n\t", ErrorCode::DataSourceEmpty},
               {"", ErrorCode::DataSourceEmpty},
               {"{", ErrorCode::JsonDeserializationError},
               {R"({"level": "high"})", ErrorCode::JsonDeserializationError}};
  const auto path = folder_.Path() / "Progress.json";
  FileDataSource<Progress> source(path, {.level = 7, .name = {}, .scores = {}});
  ExpectException("Progress.json");
  for (const auto& each : cases) {
    // Cleared in each round, so that the count below belongs to one load.
    GetContext().Log().Clear();
    engine::WriteFile(path, each.text);
    const auto loaded = source.Load();
    EXPECT_EQ(loaded.errorCode, each.code) << each.text;
    EXPECT_EQ(loaded.result.level, loaded.IsError() ? 7 : 5);
    EXPECT_EQ(CountExceptions(), loaded.IsError() ? 1u : 0u);
  }
}

// The record is cut off in the middle of a string, where a parser's message might quote the text.
// Looking for "SECRET" also finds a quote that holds just the end of the word.
TEST_F(DataSourceTest, NeverLogsWhatADamagedFileHeld) {
  engine::WriteFile(folder_.Path() / "Progress.json", "{\"name\": \"TOPSECRET");
  ExpectException("Progress.json");
  EXPECT_TRUE(FileDataSource<Progress>(folder_.Path() / "Progress.json").Load().IsError());
  EXPECT_FALSE(GetContext().Log().Contains("SECRET"));
}

TEST_F(DataSourceTest, DeletesTheFileOfAnAbsentRecord) {
  PersistentDataSource<std::optional<Progress>> source("Meta/Progress.json");
  int told = 0;
  source.Updated().SubscribeForever([&](const auto&) { ++told; });
  source.Save(Progress{4, {}, {}});
  EXPECT_EQ(source.Load().result->level, 4);
  // Saving nothing removes the record and its temp file, so no copy of the old data remains.
  // Subscribers aren't told: told stays at 1 from the save before.
  EXPECT_FALSE(source.Save(std::nullopt).IsError());
  EXPECT_FALSE(source.Load().result);
  EXPECT_EQ(Text("Meta/Progress.json"), "none");
  EXPECT_EQ(Text("Meta/Progress.json.temp"), "none");
  EXPECT_EQ(told, 1);
}

TEST_F(DataSourceTest, TellsWhatCantBeWritten) {
  // A bare file name without a folder is refused by its error code alone; no exception is logged.
  EXPECT_EQ(FileDataSource<Progress>("Progress.json").Save({}).errorCode, ErrorCode::InvalidPath);
  EXPECT_EQ(CountExceptions(), 0u);

  // A plain file stands where the folder would have to be, so the write fails. Updated must stay
  // silent, since nothing was saved.
  engine::WriteFile(folder_.Path() / "file", "");
  PersistentDataSource<Progress> source("file/Progress.json");
  source.Updated().SubscribeForever([](const Progress&) { FAIL(); });
  ExpectException("Progress.json");
  EXPECT_EQ(source.Save({}).errorCode, ErrorCode::FileSystemError);
  // Here a folder has the name of the record, which makes even loading fail instead of giving the
  // default as success.
  std::filesystem::create_directories(folder_.Path() / "folder.json");
  ExpectException("folder.json");
  EXPECT_EQ(PersistentDataSource<Progress>("folder.json").Load().errorCode, ErrorCode::FileSystemError);
}

TEST_F(DataSourceTest, CanWriteInTheBackground) {
  {
    // Saves are visible through this source at once, but the file appears only after a Step. The
    // last save has no Step before the scope ends, so the destructor has to write it.
    BackgroundDataSource<Progress> source("Meta/Progress.json", {7, {}, {}});
    EXPECT_EQ(source.Load().result.level, 7);
    source.Save({1, {}, {}});
    source.Save({2, {}, {}});
    EXPECT_EQ(source.Load().result.level, 2);
    EXPECT_EQ(Text("Meta/Progress.json"), "none");
    Step();
    EXPECT_EQ(PersistentDataSource<Progress>("Meta/Progress.json").Load().result.level, 2);
    source.Save({3, {}, {}});
  }
  EXPECT_EQ(PersistentDataSource<Progress>("Meta/Progress.json").Load().result.level, 3)
      << "the end waits for no frame";
  // Shows that no late write brings back an older record.
  Step();
  EXPECT_EQ(PersistentDataSource<Progress>("Meta/Progress.json").Load().result.level, 3);
}

TEST_F(DataSourceTest, KeepsATextAsItIs) {
  PersistentRawDataSource source("RemoteConfig/RemoteConfig.json", "otherwise");
  EXPECT_EQ(source.Load().result, "otherwise");
  // Unlike a JSON record, a text of blanks is a value and comes back unchanged. Only an absent one
  // gives the default.
  source.Save("  \n");
  EXPECT_EQ(source.Load().result, "  \n");
  source.Save(std::nullopt);
  EXPECT_EQ(source.Load().result, "otherwise");
}

// A process that saves without pause is killed at moments that nobody chose.
TEST_F(DataSourceTest, SurvivesAKillAtAnyMoment) {
  const auto path = folder_.Path() / "Meta/Progress.json";
  // Odd levels have 2000 scores and even ones 10, all equal to the level. The size therefore
  // changes with each save, and a mixture of two records or a cut one would show.
  const auto recordOf = [](std::int32_t level) {
    return Progress{level, {}, std::vector<std::int32_t>(std::size_t(level % 2 ? 2000 : 10), level)};
  };
  FileDataSource<Progress>(path).Save(recordOf(1));
  for (int round = 0; round < 10; ++round) {
    // The child saves in an endless loop and never returns into the test; only the signal ends it.
    const pid_t saver = fork();
    if (saver == 0) {
      FileDataSource<Progress> source(path);
      for (std::int32_t level = 2;; ++level) source.Save(recordOf(level));
    }
    // Waits until the file changes, which proves that the child is saving by now. Without this the
    // kill could come before its first save.
    const auto before = engine::ReadFile(path);
    while (engine::ReadFile(path) == before) std::this_thread::yield();
    // Shifts the moment of the kill from round to round, from no extra read in the first to 27 in
    // the last.
    for (int i = 0; i < round * 3; ++i) engine::ReadFile(path);
    kill(saver, SIGKILL);
    // Only after this is the child surely gone and can write no more while the record is loaded.
    waitpid(saver, nullptr, 0);
    const auto loaded = FileDataSource<Progress>(path).Load();
    ASSERT_FALSE(loaded.IsError());
    // The scores must fit the level of the same record; which level it is depends on the moment of
    // the kill.
    EXPECT_EQ(loaded.result.scores, recordOf(loaded.result.level).scores);
  }
}

TEST_F(DataSourceTest, ReadsTheResources) {
  resources_->texts = {{"Good", R"({"level": 4})"}, {"Bad", "{]"}};
  EXPECT_EQ(ResourcesDataSource<Progress>("Good").Load().result.level, 4);
  // A missing resource gives the default without an error. A damaged one gives the same default
  // but with an error code and a logged exception.
  const auto missing = ResourcesDataSource<Progress>("None", {9, {}, {}}).Load();
  EXPECT_EQ(missing.result.level, 9);
  EXPECT_FALSE(missing.IsError());
  ExpectException("Bad");
  const auto bad = ResourcesDataSource<Progress>("Bad", {9, {}, {}}).Load();
  EXPECT_EQ(bad.result.level, 9);
  EXPECT_EQ(bad.errorCode, ErrorCode::JsonDeserializationError);

  EXPECT_EQ(ResourcesRawDataSource("Bad").Load().result, "{]");
  EXPECT_EQ(ResourcesRawDataSource("None", "otherwise").Load().result, "otherwise");

  // There is nothing to wait for, so the result has to be ready without a frame.
  const auto nothing = NullDataSource<Progress>().LoadAsync();
  ASSERT_TRUE(nothing.IsCompleted());
  EXPECT_EQ(nothing.Result().errorCode, ErrorCode::DataSourceEmpty);
}

class OverridesTest : public DataSourceTest {
 protected:
  // Wraps a source that gives level 1, so any other level comes from an override.
  OverridableDataSourceDecorator<Progress> Source() {
    return OverridableDataSourceDecorator<Progress>(
        std::make_shared<DataAssetDataSource<Progress>>(Progress{1, {}, {}}));
  }
  // Loads both ways, because an override has to apply to Load and LoadAsync alike.
  std::int32_t LoadedLevel() {
    auto source = Source();
    const auto level = source.Load().result.level;
    EXPECT_EQ(source.LoadAsync().Result().result.level, level);
    return level;
  }
  // Puts a table with one entry into the resources and then a new repository into the context,
  // which takes the place of the one before.
  void Overrides(const std::string& entry) {
    resources_->texts["DataSourceOverrides"] = R"({"foundation::Progress": )" + entry + "}";
    GetContext().Set(std::make_shared<DataSourceOverridesRepository>());
  }
};

TEST_F(OverridesTest, ReplaceWhatASourceLoads) {
  EXPECT_EQ(LoadedLevel(), 1) << "without a table";
  EXPECT_FALSE(DataSourceOverridesRepository::Instance().IsAnyOverrideEnabled());
  // The asset path is "Configs/Progress.json", but the resource is found as "Progress", without
  // folder and extension.
  resources_->texts["Progress"] = R"({"level": 5})";
  for (const std::string type : {"json_file", "data_asset"}) {
    Overrides(R"({"is_enabled": true, "asset_path": "Configs/Progress.json", "override_type": ")" + type + "\"}");
    EXPECT_EQ(LoadedLevel(), 5) << type;
    EXPECT_TRUE(DataSourceOverridesRepository::Instance().IsAnyOverrideEnabled());
  }
  Overrides(R"({"is_enabled": false, "asset_path": "Configs/Progress.json", "override_type": "json_file"})");
  EXPECT_EQ(LoadedLevel(), 1) << "switched off";
}

// The table names an asset that the resources don't hold. The source's own record is used then,
// and the log says so.
TEST_F(OverridesTest, FallBackWhenTheirAssetIsMissing) {
  Overrides(R"({"is_enabled": true, "asset_path": "Configs/Progress.json", "override_type": "data_asset"})");
  EXPECT_EQ(LoadedLevel(), 1);
  EXPECT_TRUE(GetContext().Log().Contains("The override of foundation::Progress is missing"));
}

TEST_F(OverridesTest, AreKeptOnlyWhereTheyCanBe) {
  using Overrides = DataSourceOverridesRepository::Overrides;
  const auto type = DataSourceOverridesRepository::NameOf<Progress>();
  int changes = 0;
  // Without a source to save to, an override holds in this object alone, and Changed isn't raised.
  DataSourceOverridesRepository fixed;
  fixed.Changed().SubscribeForever([&] { ++changes; });
  fixed.AddOverride(type, {.isEnabled = true, .assetPath = {}, .guid = {}});
  EXPECT_TRUE(fixed.HasOverride<Progress>());
  EXPECT_EQ(changes, 0);

  const auto file = std::make_shared<PersistentDataSource<Overrides>>("Debug/Overrides.json");
  DataSourceOverridesRepository kept(file);
  kept.Changed().SubscribeForever([&] { ++changes; });
  kept.AddOverride(type, {.isEnabled = true, .assetPath = {}, .guid = {}});
  // A second repository on the same file sees the entry, so it was saved and not just held in
  // memory. The add and the removal each raise Changed, hence 2.
  EXPECT_TRUE(DataSourceOverridesRepository(file).HasOverride<Progress>());
  kept.RemoveOverride(type);
  EXPECT_FALSE(DataSourceOverridesRepository(file).HasOverride<Progress>());
  EXPECT_EQ(changes, 2);
}

}  // namespace
}  // namespace foundation
