/*
 * Opens the leaderboard's button, tutorial and popup over a sample race and checks what they tell
 * the player and the analytics. Each test sets the fields of the race, then pushes a screen onto
 * the navigation or makes a button, and steps the time until animations are through. The screens
 * work on the fixture's own race and analytics, so tests can change the race under an open button
 * and read afterwards what a screen did to it. The last test goes through the screens in several
 * sizes and languages to find texts that don't fit.
 */
#include <gmock/gmock.h>

#include "analytics/testing/recording_analytics.h"
#include "engine/testing/engine_test.h"
#include "engine/texts/texts.h"
#include "leaderboards/ranking/leaderboard_element_view.h"
#include "leaderboards/register_components.h"
#include "leaderboards/screens/leaderboard_button.h"
#include "leaderboards/screens/leaderboard_ftue_screen.h"
#include "leaderboards/screens/leaderboard_info_popup.h"
#include "leaderboards/testing/sample_race.h"
#include "meta/testing/fixed_avatars.h"
#include "ui/register_components.h"
#include "ui/testing/navigation.h"

namespace leaderboards {
namespace {

using base::TimeSpan;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using testing::SampleRace;
using State = enum ILeaderboards::State;

class LeaderboardScreensTest : public engine::testing::EngineTest {
 protected:
  // The race starts out active; tests about its end have to set the state themselves.
  LeaderboardScreensTest() {
    GetContext().Set(std::make_shared<engine::Texts>("assets/texts"));
    ui::RegisterComponents(GetEngine().Types());
    RegisterComponents(GetEngine().Types());
    navigation_ = ui::testing::MakeNavigation(Root());
    race_.state = State::Active;
  }

  LeaderboardInfoPopupIntent Info(bool isInGame, std::string source) {
    return {.leaderboards = race_,
            .analytics = analytics_,
            .avatarsCustomisationManager = avatars_,
            .isInGame = isInGame,
            .source = std::move(source)};
  }
  // The second of stepping lets the popup settle, so callers can read its labels and scroll at
  // once.
  engine::Ref<LeaderboardInfoPopup> Open(bool isInGame, std::string source) {
    const auto popup = navigation_->Push<LeaderboardInfoPopup>(Info(isInGame, std::move(source)));
    StepFor(1);
    return popup;
  }
  // The button hangs directly below the root, since it is no screen and needs no navigation.
  LeaderboardButtonController& MakeButton() {
    auto& button = engine::Instantiate("LeaderboardButton", Root()).Get<LeaderboardButtonController>();
    button.Init(race_);
    Step();
    return button;
  }

  SampleRace race_;
  analytics::testing::RecordingAnalytics analytics_;
  meta::testing::FixedAvatars avatars_;
  engine::Ref<ui::ResourcesNavigationScreen> navigation_;
};

// ---- The button

TEST_F(LeaderboardScreensTest, TheTimeLeftIsToldInItsTwoLargestParts) {
  const auto tell = [](double minutes) {
    auto text = TimeUtility::ToTimeString(TimeSpan::FromMinutes(minutes));
    // The digits are wrapped in markup for equal widths. Each search starts anew after an erasure,
    // until no tag is left.
    for (const std::string mark : {"<mspace=0.6em>", "</mspace>"})
      for (auto at = text.find(mark); at != text.npos; at = text.find(mark)) text.erase(at, mark.size());
    return text;
  };
  // What doesn't fit into two parts is dropped, not rounded: 24 hours and 3 minutes lose the
  // minutes, and 23:59:30 stays at 59 minutes.
  EXPECT_EQ(tell(24 * 60 + 3), "01d 00h");
  EXPECT_EQ(tell(23 * 60 + 59.5), "23h 59m");
  EXPECT_EQ(tell(60 - 1 / 60.), "59m 59s");
}

TEST_F(LeaderboardScreensTest, TheButtonCountsDownToTheEnd) {
  race_.timeLeft = TimeSpan::FromSeconds(61);
  auto& button = MakeButton();
  const auto& label = button.timerLabel->Object().Get<engine::Text>();
  EXPECT_THAT(label.text, HasSubstr("01</mspace>m"));
  // The time has run out while the state is still active. The label says so, yet a new time brings
  // the countdown back.
  race_.timeLeft = TimeSpan::FromSeconds(-1);  // nobody has noticed yet
  // Just over a second, so that a label renewed once a second has had its turn.
  StepFor(1.1);
  EXPECT_EQ(label.text, "Finished!");
  race_.timeLeft = TimeSpan::FromHours(1);
  StepFor(1.1);
  EXPECT_THAT(label.text, HasSubstr("01</mspace>h"));
  // Unlike the negative time above, this ends the countdown: another hour afterwards no longer
  // changes the label.
  race_.timeLeft = {};
  StepFor(1.1);
  race_.timeLeft = TimeSpan::FromHours(1);
  StepFor(1.1);
  EXPECT_EQ(label.text, "Finished!");
}

TEST_F(LeaderboardScreensTest, ATapOnTheRaysBringsTheFaceBackOnce) {
  auto& button = MakeButton();
  // Compared exactly, because a face left slightly faded or scaled would stay that way.
  const auto isAtRest = [&] {
    return !button.rays->Object().IsActive() && button.buttonBackground->alpha == 1 &&
           button.buttonBackground->Object().Scale() == engine::Vector3(1, 1, 1);
  };
  // The highlight still plays after 10.2 s and is over by 11 s, as the last part shows. Whenever
  // it is interrupted, one second must be enough to restore the button.
  for (const double seconds : {0.1, 5., 10.2}) {  // on their way in, there, on their way out
    button.AnimateRays();
    StepFor(seconds);
    EXPECT_TRUE(button.IsPlayingHighlight());
    button.HideRays();
    StepFor(1);
    EXPECT_FALSE(button.IsPlayingHighlight());
    EXPECT_TRUE(isAtRest());
  }
  button.AnimateRays();
  StepFor(11);
  EXPECT_TRUE(isAtRest());
}

TEST_F(LeaderboardScreensTest, TheLockedButtonTellsItsLevelForFiveSeconds) {
  auto& button = MakeButton();
  const auto& tooltip = *button.tooltipController;
  EXPECT_THAT(tooltip.tooltipBodyText->text, HasSubstr("level 4"));
  button.ShowUnlockTooltip();
  StepFor(3);
  // The second call starts the five seconds anew. After another 4.9 s the tooltip has been up for
  // 7.9 s in all and is still opaque; half a second later it is gone.
  button.ShowUnlockTooltip();
  EXPECT_EQ(tooltip.tooltipCanvasGroup->alpha, 1) << "it stays";
  StepFor(4.9);
  EXPECT_EQ(tooltip.tooltipCanvasGroup->alpha, 1);
  StepFor(0.5);
  EXPECT_FALSE(tooltip.tooltipRect->IsActive());
}

// ---- The screens

TEST_F(LeaderboardScreensTest, TheTutorialIsShownOnce) {
  race_.shouldShowFtue = true;
  const auto screen = navigation_->Push<LeaderboardFtueScreen>({7, "Game_Screen", analytics_, race_});
  // The flag falls as soon as the screen is pushed, so a player who leaves before dismissing it
  // doesn't get it again.
  EXPECT_FALSE(race_.shouldShowFtue);
  StepFor(1.5);
  screen->OnDismiss();
  StepUntil(screen->CloseTask());
}

TEST_F(LeaderboardScreensTest, TheRankingOpensAtThePlayer) {
  race_.playerCount = 50;
  // First, middle and last place: the ends of the list stop the scroll at 0 and at its maximum,
  // and only place 25, index 24, can have the scroll meant for it.
  for (const int rank : {1, 25, 50}) {
    race_.rank = rank;
    const auto popup = Open(true, "Game_Screen");
    const auto& list = *popup->leaderboardComponent->list;
    EXPECT_EQ(list.Scroll(), rank == 1 ? 0 : rank == 50 ? list.GetMaxScroll() : list.GetTargetScrollFromIndex(24));
    EXPECT_EQ(list.ItemAt(rank - 1)->Get<LeaderboardElementView>().nameLabel->text, "YOU");
    popup->OnCloseClicked();
    StepFor(1);
  }
  // One refresh for each of the three openings.
  EXPECT_EQ(race_.refreshed, 3);
}

TEST_F(LeaderboardScreensTest, TheEndIsToldByPlaceAndPrize) {
  race_.state = State::Finished;
  race_.timeLeft = {};
  race_.rank = 2;
  // Outside a game the finished race shows the result instead of the ranking: the second place
  // with its prize, the 17th further down with a plain text.
  auto popup = Open(false, "Confirmation_popup");
  EXPECT_EQ(popup->prizePlaceLabel->text, "You came second!");
  EXPECT_EQ(popup->prizeRewardLabel->text, "+150");
  EXPECT_FALSE(popup->leaderboardComponent->Object().IsActive());
  popup->OnContinueClicked();
  StepFor(1);

  race_.rank = 17;
  popup = Open(false, "Game_end_win");
  EXPECT_EQ(popup->lowPlaceLabel->text, "You came 17th");
  EXPECT_FALSE(popup->finishedWithPrizeState->IsActive());
  popup->OnContinueClicked();
  StepFor(1);

  // During a game the same finished race keeps the ranking visible, under a state of its own.
  popup = Open(true, "Game_Screen");
  EXPECT_TRUE(popup->finishedInGameState->IsActive());
  EXPECT_FALSE(popup->activeState->IsActive());
  EXPECT_TRUE(popup->leaderboardComponent->Object().IsActive());

  std::string words;
  // 11, 12, 13 and 111 take "th" in spite of their last digit, while 21, 22 and 23 follow it.
  for (const int place : {1, 3, 4, 11, 12, 13, 21, 22, 23, 111}) words += PlaceWord(place) + " ";
  EXPECT_EQ(words, "first third 4th 11th 12th 13th 21st 22nd 23rd 111th ");
}

TEST_F(LeaderboardScreensTest, TheAnalyticsHearHowTheCompetitionStands) {
  const auto stateTold = [&](bool isInGame, const char* source) {
    // Emptied first, so that the texts returned belong to this opening alone.
    analytics_.events.clear();
    const auto popup = Open(isInGame, source);
    popup->OnCloseClicked();
    StepFor(1);
    return analytics_.Texts();
  };
  EXPECT_THAT(stateTold(true, "Game_Screen"), ::testing::Contains(HasSubstr("active")));
  race_.state = State::Finished;
  // The state told depends on where the popup is opened as well as on the race: the same finished
  // race reads differently in a game and after one.
  EXPECT_THAT(stateTold(true, "Game_Screen"), ::testing::Contains(HasSubstr("finished_no_match")));
  EXPECT_THAT(stateTold(false, "Confirmation_popup"), ::testing::Contains(HasSubstr("finished_with_match")));
}

TEST_F(LeaderboardScreensTest, NoTextIsCutInAnyLanguage) {
  // Measures the screen on top and then removes it, so every push below needs one check after it.
  const auto check = [&](const std::string& where) {
    StepFor(1.5);
    for (auto* text : navigation_->Top()->Object().FindAllBelow<engine::Text>()) {
      // One unit of excess is tolerated in either direction.
      const auto needed = text->Layout().Size(), room = text->Object().Size();
      EXPECT_TRUE(needed.x <= room.x + 1 && needed.y <= room.y + 1) << where << ": " << text->Object().Path();
    }
    Detach(navigation_->Pop());
    StepFor(1);
  };
  for (const engine::Vector2 size : {engine::Vector2{1080, 2340}, {1536, 2048}, {1080, 1920}})
    for (const std::string language : {"en", "de"}) {
      Screen().Resize(size);
      GetContext().Get<engine::Texts>().SetCurrentLanguage(language);
      const auto on = " on " + std::to_string(int(size.x)) + " " + language;
      navigation_->Push<LeaderboardFtueScreen>({7, "Game_Screen", analytics_, race_});
      check("tutorial" + on);
      race_.state = State::Finished;
      // The second place has the prize layout and the 20th the one for low places, so both sets of
      // texts are measured.
      for (const int rank : {2, 20}) {
        race_.rank = rank;
        navigation_->Push<LeaderboardInfoPopup>(Info(false, "Confirmation_popup"));
        check("end" + on);
      }
      navigation_->Push<LeaderboardInfoPopup>(Info(true, "Game_Screen"));
      check("ranking" + on);
    }
}

}  // namespace
}  // namespace leaderboards
