/*
 * Checks what reaches the disk and when: preferences, files replaced as a whole, a background
 * writer, folder locks, and the lookup of resources and folders. Three system calls are replaced
 * for the whole program, and hooks set by a test let it look at the disk in the middle of an
 * operation or make a call fail. The hooks are global and can capture a test's locals, so a test
 * that sets one empties it again before it ends.
 */
#include <sys/file.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <cerrno>
#include <functional>
#include <latch>

#include "base/testing/context_test.h"
#include "base/testing/temporary_folder.h"
#include "engine/storage/background_writer.h"
#include "engine/storage/files.h"
#include "engine/storage/folder_lock.h"
#include "engine/storage/folders.h"
#include "engine/storage/preferences.h"
#include "engine/storage/resources.h"

namespace {
// Called while somebody waits for the disk.
std::function<void(const std::filesystem::path&)> syncing;
// Called when somebody doesn't get a lock.
std::function<void()> refused;
// Called when somebody says who may read a file, in place of a disk that listens.
std::function<void(const std::filesystem::path&)> protecting;

// Linux shows the open files of a process as links under /proc, which turns a descriptor back into
// a path.
std::filesystem::path PathOf(int file) {
  return std::filesystem::read_symlink("/proc/self/fd/" + std::to_string(file));
}
}  // namespace

// In place of the system's.
extern "C" int fsync(int file) {
  // Reports success without waiting for the disk; the hook sees the files as they are at this
  // moment.
  if (syncing) syncing(PathOf(file));
  return 0;
}
extern "C" int flock(int file, int operation) {
  // Takes the real lock through the raw system call, as calling flock here would call this
  // function again. The hook runs after a refusal and can still change errno or free the lock
  // before the caller goes on.
  const int result = int(syscall(SYS_flock, file, operation));
  if (result != 0 && refused) refused();
  return result;
}
extern "C" int fchmod(int file, mode_t mode) {
  if (!protecting) return int(syscall(SYS_fchmod, file, mode));
  protecting(PathOf(file));
  // Set after the hook, whose own file calls could overwrite errno.
  errno = EPERM;
  return -1;
}

namespace engine {
namespace {

class StorageTest : public base::testing::ContextTest {
 protected:
  base::testing::TemporaryFolder folder_;
  // Built from folder_, which therefore has to be declared first.
  std::filesystem::path file_ = folder_.Path() / "files/preferences.json";
};

TEST_F(StorageTest, PreferencesKeepTypesAndValues) {
  {
    // Nothing in this block saves or steps, so it is the end of this object that writes the file.
    Preferences preferences(file_);
    // The smallest int, spelled this way because 2147483648 alone doesn't fit into an int.
    preferences.SetInt("starts", -2147483647 - 1);
    preferences.SetFloat("volume", 0.1f);
    // A float without a fraction must still come back as a float.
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
  // Opens the file anew, so it sees what a program started at this moment would see. Cards count
  // as hundreds: 101 is one of both, and a missing file gives 0.
  const auto onDisk = [&] { return Preferences(file_).GetInt("cards") * 100 + Preferences(file_).GetInt("tricks"); };
  preferences.SetInt("cards", 1);
  preferences.SetInt("tricks", 1);
  EXPECT_EQ(onDisk(), 0);
  Step();
  preferences.SetInt("cards", 2);
  Step();
  EXPECT_EQ(onDisk(), 101) << "the frame that ended last is on its way, the one before is there";
  preferences.SetInt("tricks", 2);
  // Save doesn't leave the change to the end of the frame: it is on the disk when the call
  // returns.
  preferences.Save();
  EXPECT_EQ(onDisk(), 202);
  Step();
  Step();
  EXPECT_EQ(onDisk(), 202) << "no older snapshot after a newer one";
}

TEST_F(StorageTest, DamagedPreferencesArePutAside) {
  // One is cut off in the middle, one is empty, and one is valid JSON but not an object.
  for (const std::string text : {R"({"starts": 3, "na)", "", "[]"}) {
    WriteFile(file_, text);
    Preferences preferences(file_);
    EXPECT_EQ(preferences.GetInt("starts", 7), 7);
    preferences.SetInt("starts", 8);
    preferences.Save();
    EXPECT_EQ(Preferences(file_).GetInt("starts"), 8);
  }
  EXPECT_EQ(ReadFile(file_.string() + ".unreadable1"), R"({"starts": 3, "na)");
  // The numbers go on, so a later damaged file doesn't replace an earlier one.
  EXPECT_EQ(ReadFile(file_.string() + ".unreadable3"), "[]");
  EXPECT_TRUE(GetContext().Log().Contains("preferences.json.unreadable3"));

  std::filesystem::remove(file_);
  // Even a directory in the file's place is moved aside.
  std::filesystem::create_directory(file_);
  EXPECT_FALSE(Preferences(file_).HasKey("starts"));
  EXPECT_TRUE(std::filesystem::is_directory(file_.string() + ".unreadable4"));
}

TEST_F(StorageTest, DamagedPreferencesThatCantBePutAsideStayAsTheyAre) {
  // Linux file systems commonly end names at 255 bytes: .unreadable1 would make 262, while .new
  // still fits with 254. So the old content stays because Preferences holds back, not because a
  // new file would be impossible.
  const auto file = folder_.Path() / std::string(250, 'p');  // leaves no room for a longer name
  WriteFile(file, "precious");
  Preferences preferences(file);
  preferences.SetInt("starts", 1);
  preferences.Save();
  EXPECT_EQ(preferences.GetInt("starts"), 1);
  EXPECT_EQ(ReadFile(file), "precious");
}

TEST_F(StorageTest, FilesAreReplacedWholeOrNotAtAll) {
  WriteFileAtomically(file_, "old");
  std::filesystem::create_directories(file_.string() + ".new");  // the new one can't be written
  // Fails while making the new file, before the old one has been touched.
  EXPECT_THROW(WriteFileAtomically(file_, "new"), std::filesystem::filesystem_error);
  EXPECT_EQ(ReadFile(file_), "old");
  EXPECT_EQ(ReadFile(folder_.Path() / "none"), std::nullopt);
}

// A power failure empties a file that takes another one's place before it is on the disk.
TEST_F(StorageTest, PreferencesAreOnTheDiskBeforeTheyReplaceOthers) {
  Preferences preferences(file_);
  preferences.SetInt("starts", 1);
  // Saved before the hook is set, so the list below holds the second save alone.
  preferences.Save();
  std::vector<std::string> synced;
  syncing = [&](const std::filesystem::path& path) {
    synced.push_back(path.filename());
    // The checks below belong to the first call, for the new file, while the old one is still in
    // place. The second call is for the folder that holds the names.
    if (synced.size() > 1) return;
    EXPECT_EQ(ReadFile(path), R"({"starts":2})");
    EXPECT_EQ(ReadFile(file_), R"({"starts":1})");
  };
  preferences.SetInt("starts", 2);
  preferences.Save();
  syncing = {};
  EXPECT_EQ(synced, (std::vector<std::string>{"preferences.json.new", "files"}));
}

TEST(BackgroundWriter, WritesTheLastOfWhatComesWhileTheDiskIsBusy) {
  // Declared before the writer, so it is destroyed after it.
  base::Context context;
  BackgroundWriter writer;
  std::latch begun(1), goOn(1);
  std::vector<int> written;
  writer.Write([&] {
    begun.count_down();
    goOn.wait();
    written.push_back(1);
  });
  // Without this wait the first content might still be pending when the others come, and be
  // replaced like 2 and 3.
  begun.wait();
  for (const int content : {2, 3, 4}) writer.Write([&written, content] { written.push_back(content); });
  goOn.count_down();
  writer.Finish();
  EXPECT_EQ(written, (std::vector<int>{1, 4}));
}

TEST(BackgroundWriter, WritesWhatHasComeBeforeAFailure) {
  // Declared outside the block, because a worker can use them until the writer and the context are
  // gone.
  std::latch begun(1), left(1), goOn(1);
  std::vector<int> written;
  {
    base::Context context({nullptr, nullptr, 2});
    BackgroundWriter writer;
    writer.Write([&] {
      begun.count_down();
      goOn.wait();
      throw std::runtime_error("the disk is full");
    });
    begun.wait();
    writer.Write([&] { written.push_back(2); });
    Detach(base::RunOnWorker([&] { left.count_down(); }));
    left.wait();  // the other worker has left the second content to the first
    goOn.count_down();
  }
  // The end of the block has waited for the second content, although the first one threw.
  EXPECT_EQ(written, std::vector{2});
}

TEST_F(StorageTest, AFolderIsLockedUntilItsProgramEnds) {
  const auto folder = folder_.Path() / "files";
  // Outlives the lock, so the child is still running when the folder is asked for again.
  std::unique_ptr<FILE, decltype(&pclose)> browser(nullptr, &pclose);
  {
    const FolderLock lock(folder);
    EXPECT_FALSE(lock.IsTaken());
    // With flock, two separate openings of a file exclude each other even within one process, so
    // no second program is needed here.
    EXPECT_TRUE(FolderLock(folder).IsTaken());
    refused = [] { errno = EACCES; };
    EXPECT_TRUE(FolderLock(folder).IsTaken()) << "as a Windows network drive tells it";
    refused = nullptr;
    // Started while the lock is held. A child that inherited the open file would keep the lock
    // beyond this block, and cat goes on waiting for input until pclose.
    browser.reset(popen("cat", "w"));
  }
  EXPECT_FALSE(FolderLock(folder).IsTaken()) << "what the program has started doesn't keep the lock";
}

TEST_F(StorageTest, AProgramThatStillClosesIsWaitedFor) {
  auto last = std::make_unique<FolderLock>(folder_.Path());
  // Frees the first lock as soon as the second has been refused, so another try within the allowed
  // time succeeds.
  refused = [&] { last.reset(); };
  EXPECT_FALSE(FolderLock(folder_.Path(), std::chrono::milliseconds(1)).IsTaken());
  refused = nullptr;
}

TEST_F(StorageTest, FilesAreKeptWhereNobodyChangesWhoMayReadThem) {
  bool wasEmpty = false;
  // Looks at the file when its permissions are being set, which has to come before the content.
  protecting = [&](const auto& path) { wasEmpty = is_empty(path); };
  WriteFileAtomically(file_, "mine");
  protecting = nullptr;
  EXPECT_EQ(ReadFile(file_), "mine");
  // Changing them has failed, so these permissions must stem from the creation of the file.
  EXPECT_EQ(std::filesystem::status(file_).permissions(), std::filesystem::perms(0600));
  EXPECT_TRUE(wasEmpty) << "other disks only listen when the file is there";
}

TEST_F(StorageTest, ResourcesAreFoundByPathWithoutExtension) {
  WriteFileAtomically(folder_.Path() / "resources/AppData.json", "{}");
  WriteFileAtomically(folder_.Path() / "resources/levels/first.txt", "one");
  // This file does exist, so the paths with two dots below find nothing because they leave the
  // folder.
  WriteFileAtomically(folder_.Path() / "secret.txt", "mine");
  const Resources resources(folder_.Path() / "resources");
  EXPECT_EQ(resources.LoadText("AppData"), "{}");
  EXPECT_EQ(resources.LoadText("levels/first"), "one");
  for (const char* missing : {"", "levels", "levels/second", "../secret", "levels/../../secret"})
    EXPECT_EQ(resources.LoadText(missing), std::nullopt) << missing;
}

TEST_F(StorageTest, FoldersAreFoundFromTheProgram) {
  unsetenv("XDG_DATA_HOME");
  setenv("HOME", "", 1);  // as good as none
  const auto folders = Folders::Find("velmor");
  // Taken from the working directory, where canonical throws if there is no such folder.
  EXPECT_EQ(std::filesystem::canonical("assets"), folders.assets);
  EXPECT_TRUE(folders.Streaming().is_absolute());
  // Must be absolute even though neither of the two variables gives a place.
  EXPECT_TRUE(folders.persistent.is_absolute());
}

}  // namespace
}  // namespace engine
