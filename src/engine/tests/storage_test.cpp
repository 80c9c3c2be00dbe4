#include "base/testing/context_test.h"
#include "base/testing/temporary_folder.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "engine/storage/preferences.h"
#include "engine/storage/resources.h"

namespace engine {
namespace {

class StorageTest : public base::testing::ContextTest {
 protected:
  base::testing::TemporaryFolder folder_;
  std::filesystem::path file_ = folder_.Path() / "files/preferences.json";
};

TEST_F(StorageTest, PreferencesKeepTypesAndValues) {
  {
    Preferences preferences(file_);
    preferences.SetInt("starts", -2147483647 - 1);
    preferences.SetFloat("volume", 0.1f);
    preferences.SetFloat("whole", 3);
    preferences.SetString("name", "Zoë \"7\"\n");
    preferences.SetString("gone", "x");
    preferences.DeleteKey("gone");
  }
  Preferences preferences(file_);
  EXPECT_EQ(preferences.GetInt("starts"), -2147483647 - 1);
  EXPECT_EQ(preferences.GetFloat("volume"), 0.1f);
  EXPECT_EQ(preferences.GetFloat("whole"), 3);
  EXPECT_EQ(preferences.GetString("name"), "Zoë \"7\"\n");
  EXPECT_FALSE(preferences.HasKey("gone"));
  EXPECT_EQ(preferences.GetInt("name", 5), 5) << "another kind reads as missing";
  preferences.DeleteAll();
  EXPECT_FALSE(preferences.HasKey("name"));
}

// A process that is killed leaves behind what is on the disk at that moment.
TEST_F(StorageTest, PreferencesReachTheDiskAsWholeFrames) {
  Preferences preferences(file_);
  const auto onDisk = [&] { return Preferences(file_).GetInt("cards") * 100 + Preferences(file_).GetInt("tricks"); };
  preferences.SetInt("cards", 1);
  preferences.SetInt("tricks", 1);
  EXPECT_EQ(onDisk(), 0);
  Step();
  preferences.SetInt("cards", 2);
  Step();
  EXPECT_EQ(onDisk(), 101) << "the frame that ended last is on its way, the one before is there";
  preferences.SetInt("tricks", 2);
  preferences.Save();
  EXPECT_EQ(onDisk(), 202);
  Step();
  Step();
  EXPECT_EQ(onDisk(), 202) << "no older snapshot after a newer one";
}

TEST_F(StorageTest, DamagedPreferencesAreToldAndForgotten) {
  WriteFileAtomically(file_, R"({"starts": 3, "na)");
  Preferences preferences(file_);
  EXPECT_EQ(preferences.GetInt("starts", 7), 7);
  EXPECT_TRUE(GetContext().Log().Contains("preferences.json"));
  preferences.SetInt("starts", 8);
  preferences.Save();
  EXPECT_EQ(Preferences(file_).GetInt("starts"), 8);
}

TEST_F(StorageTest, FilesAreReplacedWholeOrNotAtAll) {
  WriteFileAtomically(file_, "old");
  std::filesystem::create_directories(file_.string() + ".new");  // the new one can't be written
  EXPECT_THROW(WriteFileAtomically(file_, "new"), std::filesystem::filesystem_error);
  EXPECT_EQ(ReadFile(file_), "old");
  EXPECT_EQ(ReadFile(folder_.Path() / "none"), std::nullopt);
}

TEST_F(StorageTest, ResourcesAreFoundByPathWithoutExtension) {
  WriteFileAtomically(folder_.Path() / "resources/AppData.json", "{}");
  WriteFileAtomically(folder_.Path() / "resources/levels/first.txt", "one");
  WriteFileAtomically(folder_.Path() / "secret.txt", "mine");
  const Resources resources(folder_.Path() / "resources");
  EXPECT_EQ(resources.LoadText("AppData"), "{}");
  EXPECT_EQ(resources.LoadText("levels/first"), "one");
  for (const char* missing : {"", "levels", "levels/second", "../secret", "levels/../../secret"})
    EXPECT_EQ(resources.LoadText(missing), std::nullopt) << missing;
}

TEST_F(StorageTest, FoldersAreFoundFromTheProgram) {
  const auto folders = Folders::Find("velmor");
  EXPECT_EQ(std::filesystem::canonical("assets"), folders.assets);
  EXPECT_TRUE(folders.Streaming().is_absolute());
  EXPECT_TRUE(folders.persistent.is_absolute());
}

}  // namespace
}  // namespace engine
