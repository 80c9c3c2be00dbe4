/*
 * Tests a queue of records that lives in one file as a ring behind a 40-byte header. They check
 * the exact bytes, then kill the queue between writes, damage single spots and finally scatter
 * random bytes over the file. After each blow the file is opened again, repaired if it isn't
 * whole, and its records are compared with a plain list kept beside it. Positions in the header
 * count from the start of the file, so the first record begins at 40.
 */
#include "analytics/upload/binary_queue.h"

#include <gtest/gtest.h>

#include <deque>
#include <optional>

#include "analytics/bytes.h"
#include "base/seeded_random.h"
#include "base/testing/context_test.h"
#include "base/testing/temporary_folder.h"
#include "engine/storage/files.h"

namespace analytics {
namespace {

using Records = std::deque<std::string>;
using Numbers = std::vector<std::int64_t>;

// Not derived from std::exception, so a handler for those inside the queue can't swallow it by
// mistake.
struct Killed {};

// Its process dies before the given write.
class MortalQueue : public BinaryQueue {
 public:
  using BinaryQueue::BinaryQueue;
  // The number of writes that still succeed: 0 fails at the next one, 2 lets two through. A
  // negative number only moves further from zero, so the queue then lives on.
  int writesLeft = -1;

 protected:
  void Write(std::int64_t offset, std::string_view bytes) override {
    if (writesLeft-- == 0) throw Killed();
    BinaryQueue::Write(offset, bytes);
  }
};

struct BinaryQueueTest : base::testing::ContextTest {
  // The size matters only for a new file. Tests also open small rings again with the default and
  // still find their records.
  std::unique_ptr<MortalQueue> Open(std::int64_t size = 102'400) {
    auto queue = std::make_unique<MortalQueue>(path, size);
    queue->Initialize();
    return queue;
  }
  static Records All(const BinaryQueue& queue) {
    Records records;
    queue.ForEach([&](std::string_view record) { records.emplace_back(record); });
    return records;
  }
  std::string File() const { return engine::ReadFile(path).value(); }
  // Size, first start, end of the run, last end, count.
  Numbers Header() const {
    const auto file = File();
    ByteReader reader(file);
    Numbers numbers;
    for (int i = 0; i < 5; ++i) numbers.push_back(reader.Number<std::int64_t>());
    return numbers;
  }
  void SetHeader(const Numbers& numbers) {
    std::string header;
    for (const auto number : numbers) header += Bytes(number);
    Change(0, header);
  }
  // Overwrites bytes in place by reading the whole file and writing it back, so the other bytes
  // stay as they are.
  void Change(std::int64_t offset, const std::string& bytes) {
    engine::WriteFile(path, File().replace(std::size_t(offset), bytes.size(), bytes));
  }

  const base::testing::TemporaryFolder folder;
  const std::filesystem::path path = folder.Path() / "queue";
};

TEST_F(BinaryQueueTest, LaysRecordsOutAsAlways) {
  const auto fresh = Open();
  EXPECT_EQ(File().size(), 102'440u);
  EXPECT_EQ(Header(), (Numbers{102'400, 40, 40, 40, 0}));
  fresh->Add(std::string(96, 'a'));
  EXPECT_EQ(Header(), (Numbers{102'400, 40, 140, 140, 1}));
  // A record is its length in four bytes, lowest first, and then its content: 96 is 0x60, and 96 +
  // 4 moves the end from 40 to 140.
  EXPECT_EQ(File().substr(40, 5), std::string("\x60\0\0\0a", 5));

  // The record's 4 length bytes make these 200 and 1,000 long, and the file ends at 102,440. The
  // first doesn't fit behind 102,400 and goes to 40 to 240, while the end of the run stays. The
  // second would end exactly at the file's end, and the size is doubled. The third wraps although
  // the queue is empty, because it starts at 102,000.
  const struct {
    Numbers before;
    std::size_t record;
    Numbers after;
  } cases[] = {
      {{102'400, 60'000, 102'400, 102'400, 1}, 196, {102'400, 60'000, 102'400, 240, 2}},  // to the start
      {{102'400, 40, 101'440, 101'440, 1}, 996, {204'800, 40, 102'440, 102'440, 2}},      // exactly full
      {{102'400, 102'000, 102'000, 102'000, 0}, 996, {102'400, 102'000, 102'000, 1'040, 1}},
  };
  for (const auto& each : cases) {
    SetHeader(each.before);
    const auto start = each.before[1], end = each.before[3];
    // The header claims one record, so a length is written that fills the whole stretch between
    // start and end.
    if (end > start) Change(start, Bytes(std::int32_t(end - start - 4)));
    Open()->Add(std::string(each.record, 'b'));
    EXPECT_EQ(Header(), each.after);
  }
}

TEST_F(BinaryQueueTest, RefusesToTakeWhatIsNotThere) {
  const auto queue = Open();
  queue->Add("one");
  EXPECT_THROW(queue->Dequeue(2), std::out_of_range);
  EXPECT_THROW(queue->Dequeue(-1), std::invalid_argument);
  // Taking none is allowed and changes nothing, also after the two refused calls.
  queue->Dequeue(0);
  EXPECT_EQ(All(*queue), Records{"one"});
  EXPECT_EQ(queue->DequeueDebugData(),
            "bufferSize: 102400 firstElementStart: 40 lastUnringedElementEnd: 47 lastElementEnd: 47 elementCount: 1 "
            "file.Position: 40 fileSize: 102440 dequeueCount: 0");
}

// Small rings, so that they wrap, grow and do both at once all the time. Each step may be the process's last, before
// any of its writes.
TEST_F(BinaryQueueTest, LosesNothingWhenKilledBetweenAnyTwoWrites) {
  base::SeededRandom random(1);
  for (const int longest : {1, 7, 20, 40, 64, 100, 300, 1000}) {
    for (int run = 0; run < 60; ++run) {
      std::filesystem::remove(path);
      Records expected;
      auto queue = Open(64 + random.Next(200));
      for (int step = 0; step < 120; ++step) {
        // In about one step of eight the process dies before its first, second or third write,
        // unless the step needs fewer writes than that.
        if (random.Next(8) == 0) queue->writesLeft = random.Next(3);
        Records changed = expected;
        try {
          if (random.Next(100) < 60) {
            changed.emplace_back(1 + random.Next(longest), char('a' + step % 26));
            queue->Add(changed.back());
          } else {
            const int count = random.Next(int(expected.size()) + 1);
            changed.erase(changed.begin(), changed.begin() + count);
            queue->Dequeue(count);
          }
          // Skipped when the step was killed, so an interrupted change must look as if it had
          // never begun. This holds only if the last write of a change is the one that makes it
          // visible.
          expected = changed;
        } catch (const Killed&) {
          queue = Open();
          // A kill must not even leave anything to repair.
          EXPECT_TRUE(queue->IsWhole());
        }
        // A step that needed fewer writes leaves some of the count over, which would otherwise
        // strike in a later step.
        queue->writesLeft = -1;
        ASSERT_EQ(All(*queue), expected) << "records up to " << longest << ", run " << run << ", step " << step;
      }
    }
  }
}

TEST_F(BinaryQueueTest, ADamagedSpotCostsOnlyWhatLiesBehindIt) {
  {
    const auto queue = Open(1000);
    // Each letter's record has its own length, from 50 for a to 68 for s. Five are dropped before
    // n, so q, r and s find room at the start of the ring, and f to s remain, 14 in all.
    for (char letter = 'a'; letter <= 's'; ++letter) {
      if (letter == 'n') queue->Dequeue(5);
      queue->Add(std::string(std::size_t(letter) - 47, letter));
    }
  }
  const std::string whole = File();
  ASSERT_EQ(whole.substr(44, 1), "q") << "the ring's start has the last three";
  const auto lengthOf = [&](char letter) { return std::int64_t(whole.find(letter)) - 4; };
  const auto cutAt = [&](char letter) { std::filesystem::resize_file(path, whole.find(letter) + 5); };

  // Behind a bad length the rest of that run is lost, but a bad spot in f to p doesn't touch q, r
  // and s, which lie at the start of the file. Byte 2 of a length adds 65,536, and 0x80 in byte 3
  // makes it negative. Offset 32 holds the count, 14 or 0x0e. Cutting the file in r also takes f
  // to p, which lie behind it, so only q is left.
  const struct {
    std::function<void()> damage;
    const char* left;
  } cases[] = {{[&] { Change(lengthOf('i') + 2, "\1"); }, "fghqrs"},  // too long
               {[&] { Change(lengthOf('i'), "\x10"); }, "fghiqrs"},   // too short, and so is its record
               {[&] { Change(lengthOf('i') + 3, "\x80"); }, "fghqrs"},
               {[&] { Change(lengthOf('r') + 2, "\1"); }, "fghijklmnopq"},
               {[&] { Change(32, "\x0d"); }, "fghijklmnopqrs"},  // one less than there are
               {[&] { Change(32, "\x0f"); }, "fghijklmnopqrs"},
               {[&] { cutAt('k'); }, "fghijqrs"},
               {[&] { cutAt('r'); }, "q"}};
  for (const auto& [damage, left] : cases) {
    engine::WriteFile(path, whole);
    damage();
    MortalQueue queue(path, 1000);
    queue.Initialize();
    if (!queue.IsWhole()) queue.Repair();
    queue.Add("t");
    std::string letters;
    for (const auto& record : All(*Open())) letters += record[0];
    EXPECT_EQ(letters, std::string(left) + "t");
  }
}

// Whatever is in the file: it is refused, or what comes later is kept.
TEST_F(BinaryQueueTest, IsNeverLedAstrayByADamagedFile) {
  {
    const auto queue = Open(400);
    for (int i = 0; i < 12; ++i) queue->Add(std::string(20 + i, char('a' + i)));
    queue->Dequeue(8);
    for (int i = 0; i < 6; ++i) queue->Add(std::string(30, char('n' + i)));
    EXPECT_LT(Header()[3], Header()[1]) << "the test wants a ring that has wrapped";
  }
  const std::string whole = File();
  base::SeededRandom random(1);
  int refused = 0;
  for (int run = 0; run < 1000; ++run) {
    std::string damaged = whole;
    // Even runs hit only the header, where a single byte matters most; odd runs hit any place. One
    // to three bytes are changed, and every fiftieth run also cuts the file short.
    const int range = run % 2 ? int(whole.size()) : 40;
    for (int i = random.Next(3); i >= 0; --i) damaged[std::size_t(random.Next(range))] = char(random.Next(256));
    if (run % 50 == 0) damaged.resize(std::size_t(random.Next(int(whole.size()))));
    engine::WriteFile(path, damaged);
    std::optional<Records> before;
    try {
      const auto queue = Open();
      if (!queue->IsWhole()) queue->Repair();
      // What the repaired queue returns is taken as the truth from here on, not the original
      // records. The test asks only that it stays consistent with itself.
      before = All(*queue);
    } catch (const std::exception&) {
      ++refused;
      continue;
    }
    for (int i = 0; i < 20; ++i) {
      before->push_back(std::string(1 + random.Next(60), 'z'));
      // Each change is made by a newly opened queue, so everything it needs must come from the
      // file.
      Open()->Add(before->back());
      if (i % 4 == 0) {
        Open()->Dequeue(2);
        before->erase(before->begin(), before->begin() + 2);
      }
    }
    ASSERT_EQ(All(*Open()), *before) << run;
  }
  // Guards the test itself: some damage must be refused, but most files must be opened, or the
  // loop above would prove little.
  EXPECT_GT(refused, 10);
  EXPECT_LT(refused, 500);
}

}  // namespace
}  // namespace analytics
