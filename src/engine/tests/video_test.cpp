/*
 * Decodes two short films and plays them in a scene. The first tests use Film directly, asking for
 * pictures until the end, also with files that were cut or altered. The others put a VideoPlayer
 * on an object and advance time by fixed steps, so that the pictures seen and the events told can
 * be compared exactly.
 */
#include <gmock/gmock.h>

#include "base/random.h"
#include "base/testing/temporary_folder.h"
#include "engine/storage/files.h"
#include "engine/testing/engine_test.h"
#include "engine/video/film.h"
#include "engine/video/video_player.h"

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::Lt;
using ::testing::SizeIs;

// Each is half a second of red and half a second of blue, in ten pictures.
constexpr auto silent = "src/engine/tests/films/vp8_silent.webm";
constexpr auto withSound = "src/engine/tests/films/vp9_with_sound.webm";

// Offers two images to be filled, one in the film's size of 64 by 48 and one that doesn't match.
// The loop ends because the film reaches its end or throws.
std::vector<FilmPicture> AllPictures(Film& film) {
  std::vector<FilmPicture> all;
  while (!film.IsAtEnd())
    std::ranges::move(film.MakePictures(0, {Image(64, 48), Image(3, 2)}), std::back_inserter(all));
  return all;
}

TEST(Film, UnpacksPicturesAndSound) {
  for (const char* file : {silent, withSound}) {
    Film film(file);
    const auto pictures = AllPictures(film);
    ASSERT_THAT(pictures, SizeIs(10));
    EXPECT_NEAR(film.Length(), 1, 0.02);
    // Compares pointers, not texts, which works because the list holds these very constants.
    EXPECT_EQ(film.Sound()->samples.empty(), file == silent);
    EXPECT_EQ(pictures.front().image.Size(), (Vector2{64, 48}));
    // Red is the lowest byte of a pixel, then come green, blue and alpha. Compression isn't exact,
    // so the colours are compared with some tolerance.
    const auto red = pictures.front().image.At(32, 24), blue = pictures.back().image.At(32, 24);
    EXPECT_GT(red & 0xFF, 240u);
    EXPECT_LT(red >> 8 & 0xFFFF, 0x1000u);
    EXPECT_GT(blue >> 16, 0xFFF0u);
    EXPECT_LT(blue & 0xFF, 16u);
  }
}

// Whatever is wrong is thrown, and nothing worse happens.
TEST(Film, DamagedFilesEndWithAnError) {
  const base::testing::TemporaryFolder folder;
  const auto path = folder.Path() / "damaged.webm";
  // True if the whole film could be unpacked, false if it threw a standard exception. A crash or
  // an endless loop would end the test itself.
  const auto play = [&](const std::string& bytes) {
    WriteFile(path, bytes);
    try {
      Film film(path);
      AllPictures(film);
      return true;
    } catch (const std::exception&) {
      return false;
    }
  };
  // A fixed seed damages the same bits in each run, so a failure can be repeated.
  base::RepeatableRandom random(1);
  for (const char* file : {silent, withSound}) {
    const auto whole = ReadFile(file).value();
    EXPECT_TRUE(play(whole));
    // The steps grow with the length: 0, 1, 2 up to 10, then 12, 14. The beginning is thus cut at
    // nearly each byte and the long rest more rarely.
    for (std::size_t length = 0; length < whole.size() - 1; length += 1 + length / 10)
      EXPECT_FALSE(play(whole.substr(0, length))) << length;
    // A flipped bit may merely change a colour, so some damaged films may play through, but not
    // all 300.
    int survivors = 0;
    for (int i = 0; i < 300; ++i) {
      auto bytes = whole;
      for (int flips = random.Next(1, 5); flips > 0; --flips)
        bytes[std::size_t(random.Next(int(bytes.size())))] ^= char(1 << random.Next(8));
      survivors += play(bytes);
    }
    EXPECT_THAT(survivors, Lt(300));
  }

  // The last block is now another track's, and ends where its pieces should begin.
  auto cut = ReadFile(silent).value();
  cut.replace(715, 8, {'\x85', '\x85', 0, 0, 2, 1, '\xEC', '\x8F'});
  EXPECT_FALSE(play(cut));
}

struct VideoPlayerTest : testing::EngineTest {
  VideoPlayerTest() {
    // Both events go into one list, which shows their order and number too.
    player.ended.SubscribeForever([this] { news.emplace_back("ended"); });
    player.failed.SubscribeForever([this](const std::string& why) { news.push_back(why); });
  }

  // What is seen in each frame until the film is over.
  std::vector<int> Watch(double secondsPerFrame) {
    std::vector<int> seen;
    // The limit of 1000 frames stops a film that never ends from blocking the tests. The picture
    // after the last Step is added separately, as the loop leaves before noting it.
    for (player.Play(); player.IsPlaying() && seen.size() < 1000; Step(secondsPerFrame)) seen.push_back(player.Frame());
    seen.push_back(player.Frame());
    return seen;
  }

  VideoPlayer& player = Root().AddChild("Film").Add<VideoPlayer>();
  std::vector<std::string> news;
};

TEST_F(VideoPlayerTest, PlaysAFilmTheSameWayEachTime) {
  Step();
  for (const char* file : {silent, withSound}) {
    news.clear();
    player.url = std::string("file://") + file;
    const auto seen = Watch(1.0 / 60);
    EXPECT_NEAR(double(seen.size()), 63, 3) << "a second, and the frames in which it was read";
    // -1 is what Frame gives before the first picture; 0 to 9 are the ten pictures, none of which
    // may be skipped at this rate.
    for (int number = -1; number < 10; ++number) EXPECT_TRUE(std::ranges::count(seen, number)) << number;
    EXPECT_TRUE(std::ranges::is_sorted(seen));
    EXPECT_EQ(Watch(1.0 / 60), seen);
    EXPECT_THAT(news, ElementsAre("ended", "ended"));
  }
}

TEST_F(VideoPlayerTest, LeavesOutPicturesThatComeTooLateButNotTheLast) {
  Step();
  player.url = withSound;
  // A frame of 0.25 seconds spans more than two pictures of 0.1 seconds each, so some must be left
  // out, yet the film has to finish on number 9.
  const auto seen = Watch(0.25);
  EXPECT_THAT(seen, SizeIs(Lt(12)));
  EXPECT_EQ(seen.back(), 9);
}

TEST_F(VideoPlayerTest, SaysWhyAFilmCannotBePlayed) {
  Step();
  player.url = "file:///no/such/film.webm";
  Watch(0.1);
  // This file exists but is no film, so the reason is a different one. Neither attempt may report
  // "ended".
  player.url = "file://assets/settings/colors.json";
  Watch(0.1);
  EXPECT_THAT(news, ElementsAre(HasSubstr("/no/such/film.webm"), "The film is damaged or cut short"));
}

TEST_F(VideoPlayerTest, StopsWithItsObject) {
  Step();
  player.url = withSound;
  player.Play();
  StepFor(0.3);
  player.Object().SetActive(false);
  EXPECT_FALSE(player.IsPlaying());
  // Longer than the rest of the film, so a player that had gone on would have reported its end.
  StepFor(1.5);
  EXPECT_THAT(news, SizeIs(0));
}

}  // namespace
}  // namespace engine
