/*
 * Drives the won-game panel through a test engine, from a made-up ranking to the labels,
 * positions, sounds and vibrations a player would notice. Show fills the panel's widget and steps
 * it once, Climb starts the whole show on the same panel, and shorter tests play the widget's
 * AnimatePlayerChange alone. The player is drawn by a separate element lying over the list, so
 * RowAt reads the rivals and PlayersRow the player. Nothing moves unless a test steps the time, so
 * the order of Show, Climb, steps and taps decides what is seen.
 */
#include <gmock/gmock.h>

#include "device/register_components.h"
#include "device/sound/sound_manager.h"
#include "device/testing/silent_device.h"
#include "engine/storage/files.h"
#include "engine/testing/engine_test.h"
#include "leaderboards/ranking/progress_leaderboard_animation_controller.h"
#include "leaderboards/register_components.h"
#include "meta/testing/fixed_avatars.h"
#include "ui/register_components.h"

namespace leaderboards {
namespace {

using engine::SceneObject;
using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::Not;

// The panel after a won game, with rivals called "Rival 1" and so on.
class RankingTest : public engine::testing::EngineTest {
 protected:
  // The component types are registered before Instantiate builds the panel, which is then asked
  // for its controller.
  RankingTest() {
    ui::RegisterComponents(GetEngine().Types());
    device::RegisterComponents(GetEngine().Types());
    RegisterComponents(GetEngine().Types());
    auto& screen = Root().AddChild("Screen");
    screen.Add<engine::Canvas>();
    panel_ = engine::Instantiate("LeaderboardWidget", screen).Get<ProgressLeaderboardAnimationController>();
  }

  // Gives every place from 1 to count a score of 500 minus its rank. Rivals are numbered apart
  // from the places, so whoever stands below the player has a number one less than the place: with
  // playersRank 7, place 6 is "Rival 6" and place 8 is "Rival 7".
  void Show(std::int32_t playersRank, std::int32_t count = 50) {
    Ranking ranking;
    for (std::int32_t rank = 1, rival = 1; rank <= count; ++rank)
      ranking[rank] = {rank == playersRank ? "You" : "Rival " + std::to_string(rival++), "ash", rank, 500 - rank};
    Widget().Init(ranking, avatars_, playersRank);
    Step();
  }
  void Climb(std::int32_t rank) { panel_->ShowAnim(10, rank, 777, haptics_); }
  void TapTheScreen() { Tap({540, 1000}); }

  // "Rival 3" as the list shows it, or nothing while it doesn't.
  std::string RowAt(int index) {
    // The index counts from 0, so index 6 is the seventh place. A row whose body is less than half
    // opaque counts as not shown, which is how the gap kept for the player reads as empty.
    const auto* item = List().ItemAt(index);
    if (!item || item->FindChild("Body")->Get<engine::CanvasGroup>().alpha < 0.5f) return {};
    const auto& row = item->Get<LeaderboardElementView>();
    return row.rankLabel->text + " " + row.nameLabel->text;
  }
  // The score keeps its markup, so expected texts contain the mspace tags.
  std::string PlayersRow() {
    const auto& row = *Widget().playerElement;
    return row.rankLabel->text + " " + row.nameLabel->text + " " + row.scoreLabel->text;
  }
  float HeightOf(const SceneObject& object) { return PointOf(object).y; }

  LeaderboardWidget& Widget() { return *panel_->widget; }
  VirtualScrollRect& List() { return *Widget().list; }

  engine::Ref<ProgressLeaderboardAnimationController> panel_;
  meta::testing::FixedAvatars avatars_;
  device::testing::StillHaptics haptics_;
};

// Short scores are filled up with zeros, and anything above 99999 is cut to that number and a
// plus.
TEST_F(RankingTest, AScoreHasThreeToFiveDigits) {
  EXPECT_EQ(LeaderboardElementView::ScoreText(0), "000");
  EXPECT_EQ(LeaderboardElementView::ScoreText(99), "099");
  EXPECT_EQ(LeaderboardElementView::ScoreText(99999), "99999");
  EXPECT_EQ(LeaderboardElementView::ScoreText(100000), "99999+");
}

// ---- The list

TEST_F(RankingTest, FewRowsShowAllOfALongList) {
  // With the player in first place, the rival at each later index has the index as its number,
  // which keeps the expected texts simple.
  Show(1);
  EXPECT_LT(List().ItemCount(), 20);
  const int rows = List().ItemCount();
  // Steps of 400 are no multiple of the row height 128, so rows are also checked while partly
  // scrolled out.
  for (float scroll = 0; scroll < List().GetMaxScroll(); scroll += 400) {
    List().SetScroll(scroll);
    Step();
    const int first = int(scroll / 128);
    // At scroll 400 the first index is int(3.125) = 3, expected as "4 Rival 3". Index 0 is left
    // out because the player stands there.
    for (int index = std::max(1, first); index < first + int(List().ViewportSize() / 128); ++index) {
      ASSERT_EQ(RowAt(index), std::to_string(index + 1) + " Rival " + std::to_string(index));
      // Item positions are measured from the upper edge of the viewport and fall downwards, while
      // the list's own height is that of its middle; hence the half viewport.
      ASSERT_NEAR(HeightOf(*List().ItemAt(index)),
                  HeightOf(List().Object()) + List().ViewportSize() / 2 + List().GetItemViewportPosition(float(index)),
                  0.1f);
    }
  }
  // Far more than the list can scroll, so it has to stop at its end. The middle of the last row
  // then lies half a row, 64, plus roomBelow above the lower edge.
  List().SetScroll(1e6f);
  Step();
  EXPECT_EQ(RowAt(49), "50 Rival 49");
  EXPECT_NEAR(List().GetItemViewportPosition(49), 64 + List().roomBelow - List().ViewportSize(), 0.1f);
  // The same few items served all fifty places.
  EXPECT_EQ(List().ItemCount(), rows);
}

TEST_F(RankingTest, ThePanelIsAsHighAsAShortListAndShowsThePlayerInALongOne) {
  Show(2, 5);
  EXPECT_EQ(List().ViewportSize(), 5 * List().ItemSize() + List().roomBelow);
  Show(30);
  EXPECT_GT(List().ViewportSize(), 7 * List().ItemSize());
  EXPECT_NEAR(HeightOf(Widget().playerElement->Object()), HeightOf(List().Object()), 0.1f) << "in the middle";
}

TEST_F(RankingTest, AFingerThrowsTheListAndPullsItPastItsEnd) {
  Show(1);
  // Show leaves the list locked, so this first drag must do nothing.
  Drag({540, 900}, {540, 1100});
  EXPECT_EQ(List().Scroll(), 0) << "not before the player has landed";
  List().SetInteractable(true);
  Drag({540, 700}, {540, 1100});
  // Read right at the release; whatever is added afterwards comes from the throw alone.
  const float left = List().Scroll();
  StepFor(0.5);
  EXPECT_GT(List().Scroll(), left + 100);
  // The first row has left through the top, but the player's element stops half a row below the
  // upper edge.
  EXPECT_EQ(PointOf(Widget().playerElement->Object()).y, HeightOf(List().Object()) + List().ViewportSize() / 2 - 64)
      << "it waits where the first place went";

  List().SetScroll(0);
  // Heights grow upwards, so this finger pulls the list down from its start and the scroll turns
  // negative. After the release it has to return to exactly 0.
  Press({540, 900});
  MoveTo({540, 800});
  MoveTo({540, 600});
  EXPECT_LT(List().Scroll(), -20);
  Release({540, 600});
  StepFor(1);
  EXPECT_EQ(List().Scroll(), 0);
}

// ---- The climb

TEST_F(RankingTest, AClimbTakesLongerTheFurtherItGoes) {
  Show(30);
  // Lifting and landing take the same time for any distance, so both are taken off and only the
  // travel is compared. One place takes 1 s and five take 2.5 s, while 20 and even 33 places take
  // 3 s.
  const auto seconds = [&](std::int32_t rank) {
    return Widget().AnimatePlayerChange(rank, 0)->Length() - 2 * Widget().liftDuration;
  };
  EXPECT_NEAR(seconds(30), 0, 0.001);
  EXPECT_NEAR(seconds(29), 1, 0.001);
  EXPECT_NEAR(seconds(25), 2.5, 0.001);
  EXPECT_NEAR(seconds(10), 3, 0.001);
  EXPECT_NEAR(seconds(-3), 3, 0.001);
}

TEST_F(RankingTest, RivalsMakeRoomOneAfterTheOther) {
  Show(7, 10);
  EXPECT_EQ(RowAt(6), "");
  EXPECT_EQ(RowAt(7), "8 Rival 7");
  const auto climb = Widget().AnimatePlayerChange(2, 777);
  climb->Play();
  // Five places take 2.5 s, so this is halfway. Rival 6, the nearest, has already moved from index
  // 5 to 6 and shows its arrow, while Rival 2 still holds the place the player is heading for.
  StepFor(Widget().liftDuration + 1.25);
  EXPECT_EQ(RowAt(1), "2 Rival 2") << "not passed yet";
  EXPECT_EQ(RowAt(6), "7 Rival 6");
  EXPECT_EQ(List().ItemAt(6)->FindChild("Body/Down")->Get<engine::Picture>().color.a, 1);
  EXPECT_GT(Widget().playerElement->Object().FindChild("Body")->Scale().x, 1.02f);
  StepUntil(climb->Ended());
  StepFor(0.3);
  EXPECT_EQ(PlayersRow(), "2 You <mspace=0.6em>777</mspace>");
  // Rivals 2 to 6 have each gone down by one and index 1 is the player's gap. Rival 7 was behind
  // from the start and stays eighth.
  EXPECT_THAT((std::vector{RowAt(0), RowAt(1), RowAt(2), RowAt(6), RowAt(7)}),
              ElementsAre("1 Rival 1", "", "3 Rival 2", "7 Rival 6", "8 Rival 7"));
  EXPECT_EQ(List().ItemAt(6)->FindChild("Body/Down")->Get<engine::Picture>().color.a, 0);
  EXPECT_EQ(Widget().playerElement->Object().FindChild("Body")->Scale().x, 1);
}

// ---- All of it

TEST_F(RankingTest, WhoWatchesTheClimbFeelsItsEnd) {
  Show(30);
  Climb(12);
  StepFor(7);
  EXPECT_THAT(haptics_.felt, ElementsAre("leaderboard_points_add_animation", "leaderboard_points_add_animation",
                                         "leaderboard_place_change_animation"));
}

TEST_F(RankingTest, ATapAtAnyMomentShowsTheEnd) {
  int skipped = 0;
  // The loop uses one panel throughout, so the count and the felt vibrations are cleared for each
  // moment.
  const auto counting = panel_->Skipped.Subscribe([&] { ++skipped; });
  for (const double moment : {0.1, 1.0, 2.0, 3.5, 4.5}) {
    Show(30);
    skipped = 0;
    haptics_.felt.clear();
    Climb(12);
    // Taken before the tap, to prove that skipping doesn't close the panel and only the continue
    // button does.
    const auto closed = panel_->CloseTask();
    StepFor(moment);
    TapTheScreen();
    // Checked right after the tap without another step: rows caught on their way must already be
    // back in place.
    for (int index = 0; index < 50; ++index)
      if (const auto* item = List().ItemAt(index))
        EXPECT_EQ(item->FindChild("Body")->AnchoredPosition().y, 0) << "nobody covers another, " << moment;
    StepFor(0.5);
    // A second tap finds nothing left to skip and must not be counted.
    TapTheScreen();
    EXPECT_EQ(skipped, 1) << moment;
    EXPECT_THAT(haptics_.felt, Not(Contains("leaderboard_place_change_animation"))) << moment;
    EXPECT_EQ(PlayersRow(), "12 You <mspace=0.6em>777</mspace>") << moment;
    // Index 29 is where the player started; the list has moved on to the twelfth place.
    EXPECT_EQ(RowAt(29), "") << "far away by now";
    EXPECT_EQ(RowAt(12), "13 Rival 12");
    EXPECT_EQ(panel_->trophyAnimation->trophy->alpha, 0);
    EXPECT_TRUE(List().IsInteractable());
    EXPECT_FALSE(closed.IsCompleted());
    TapOn(panel_->continueButton->Object());
    StepFor(0.2);
    EXPECT_TRUE(closed.IsCompleted()) << moment;
  }
}

TEST_F(RankingTest, WhoSkipsTheTrophiesSoonHearsNoMoreOfThem) {
  const auto audio = std::make_shared<engine::Audio>("assets", "");
  GetContext().Set(audio);
  // Long clips of one constant sample: they won't run out during the test, and the level of the
  // mix tells how much is playing.
  for (const char* sound : {"trophy_appear", "trophy_collect", "place_change"})
    audio->AddClip({sound, 5, std::vector<std::int16_t>(10 * engine::AudioClip::rate, 1000)});
  Root().Add<device::SoundManager>().soundEffects = engine::ReadJson<device::SoundEffects>("assets/sounds/sounds.json");
  const auto heard = [&] {
    std::array<float, 4> output{};
    audio->Mix(output);  // the first ones get there
    return output.back();
  };
  Show(30);
  Climb(12);
  StepFor(1);
  const float loudness = heard();
  EXPECT_GT(loudness, 0);
  TapTheScreen();
  // A sound started after the tap would make the mix louder. Those already playing may fade, but
  // have to be silent 0.7 s later.
  EXPECT_LE(heard(), loudness) << "nor of those that were still to come";
  StepFor(0.7);
  EXPECT_EQ(heard(), 0);
}

}  // namespace
}  // namespace leaderboards
