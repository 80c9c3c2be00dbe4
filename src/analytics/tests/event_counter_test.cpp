/*
 * Runs an EventCounter on a real folder and checks what survives kills, updates, damage and a file
 * that can't be opened. Start makes a new counter on the same folder while older ones in the test
 * still live, so whatever it knows must come from the file and can't be owed to a destructor. File
 * and SetFile go round the counter to compare or replace the raw bytes.
 */
#include "analytics/event_counter.h"

#include <gtest/gtest.h>

#include <fstream>
#include <iterator>

#include "base/testing/context_test.h"
#include "base/testing/temporary_folder.h"

namespace analytics {
namespace {

namespace fs = std::filesystem;

class EventCounterTest : public base::testing::ContextTest {
 protected:
  // The next run of the app, whatever became of the last one.
  EventCounter Start(bool updating = false) {
    return EventCounter(folder_, [updating] { return updating; });
  }
  std::string File() const {
    std::ifstream file(path_, std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(file), {});
  }
  void SetFile(const std::string& content) const {
    fs::create_directories(folder_);
    std::ofstream(path_, std::ios::binary) << content;
  }

  // folder_ is made from temporary_ and path_ from folder_, so the order of these members matters.
  const base::testing::TemporaryFolder temporary_;
  const fs::path folder_ = temporary_.Path() / "counts";  // not there yet
  const fs::path path_ = folder_ / "qlx_analytics_event_counts";
};

TEST_F(EventCounterTest, CountsOnAfterAKillAtAnyMoment) {
  EventCounter killed = Start();
  for (int i = 1; i <= 300; ++i) {
    killed.IncrementCount("Card_Played");
    if (i == 7) killed.IncrementCount("Game_End");
    if (i % 50 == 0) EXPECT_EQ(Start().TryGetEventCount("Card_Played"), i);
  }
  // The length is given because the text holds zero bytes, which would otherwise end it.
  EXPECT_EQ(File(), std::string("\1\1\2\0\0\0\13Card_Played\10Game_End\x2c\1\0\0\1\0\0\0", 35));
  EXPECT_EQ(Start().TryGetEventCount("Match_win"), std::nullopt);
}

TEST_F(EventCounterTest, AnUpdatedInstallCountsOnlyWhatWasSeeded) {
  EventCounter updated = Start(true);
  updated.IncrementCount("Card_Played");
  EXPECT_FALSE(updated.TryGetEventCount("Card_Played"));
  // The run after the update still has no count for a name that was not seeded. Seeded with 9, one
  // more makes 10.
  EventCounter later = Start();
  later.IncrementCount("Card_Played");
  EXPECT_FALSE(later.TryGetEventCount("Card_Played"));
  later.SetEventCount("Card_Played", 9);
  later.IncrementCount("Card_Played");
  EXPECT_EQ(Start().TryGetEventCount("Card_Played"), 10);
}

TEST_F(EventCounterTest, StartsAfreshFromADamagedFile) {
  EventCounter first = Start();
  first.SetEventCount("Card_Played", 3);
  first.SetEventCount(std::string(200, 'x'), 4);
  const std::string whole = File();

  std::vector<std::string> damaged = {"", "\2" + whole.substr(1), std::string("\1\1\xff\xff\xff\x7f", 6) + whole,
                                      std::string("\1\1\1\0\0\0\xff\xff\xff\xff\xff\xff\xff\xff", 14),
                                      std::string("\1\1\2\0\0\0\1a\1a\1\0\0\0\2\0\0\0", 18)};
  // Cuts at 1, 14, 27 and so on. Some leave the name Card_Played whole, yet nothing may be
  // salvaged from them.
  for (std::size_t length = 1; length < whole.size(); length += 13) damaged.push_back(whole.substr(0, length));
  ExpectException("event counts");
  for (const std::string& content : damaged) {
    SetFile(content);
    EventCounter counter = Start();
    EXPECT_FALSE(counter.TryGetEventCount("Card_Played"));
    counter.IncrementCount("Game_End");
    counter.IncrementCount("Game_End");
    EXPECT_EQ(Start().TryGetEventCount("Game_End"), 2);
    // The size of a file with Game_End alone, so nothing of the old content is left.
    EXPECT_EQ(File().size(), 19u);
  }
}

TEST_F(EventCounterTest, CountsOnWhateverBecomesOfItsFile) {
  EventCounter counter = Start();
  counter.IncrementCount("Card_Played");
  // Emptied behind the counter's back: it goes on from the 1 it remembers, not from the file.
  fs::resize_file(path_, 0);
  counter.IncrementCount("Card_Played");
  EXPECT_EQ(counter.TryGetEventCount("Card_Played"), 2);
}

TEST_F(EventCounterTest, LeavesAloneWhatItCannotOpen) {
  // A folder in the file's place can't be opened as a file, and must not be cleared away like
  // damaged content.
  fs::create_directories(path_);
  EventCounter counter = Start();
  ExpectException("event counts");
  counter.IncrementCount("Card_Played");
  EXPECT_FALSE(counter.TryGetEventCount("Card_Played"));
  EXPECT_TRUE(fs::is_directory(path_));
}

}  // namespace
}  // namespace analytics
