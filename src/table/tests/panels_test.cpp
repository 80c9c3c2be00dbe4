/*
 * Drives the faces, bids, target and team score of the table's panels and reads the result from
 * the scene objects that a player would see. The fixture finds the panels in a popup scene and
 * prepares each player icon before use, since an icon needs its animations, haptics and emoji
 * settings first. Reactions are only requested by the Play calls; an Update picks one and a
 * following frame brings it into the animator's state. The tests therefore step the engine between
 * a request and its check.
 */
#include <gmock/gmock.h>

#include "engine/testing/engine_test.h"
#include "engine/texts/texts.h"
#include "table/panels/players_icons_emoji_animator.h"
#include "table/panels/score_element.h"
#include "table/testing/popup_scene.h"

namespace table {
namespace {

using ::testing::AnyOf;
using ::testing::ElementsAre;

class PanelsTest : public engine::testing::EngineTest {
 protected:
  PanelsTest() {
    // The texts go into the context before the scene is built, which is why scene_ is an optional
    // filled here and not a plain member.
    GetContext().Set(std::make_shared<engine::Texts>("assets/texts"));
    scene_.emplace(GetEngine());
  }

  PlayerIconElement& IconAt(const char* place, const EmojiAnimationsConfig& config) {
    auto& icon = scene_->hud->FindChild("Area/" + std::string(place))->Get<PlayerIconElement>();
    icon.Init(scene_->animations, scene_->haptics, config, 7, false);
    return icon;
  }
  // Collects the icons in seat order, South, West, North, East, so seats 0 and 2 are partners, as
  // are 1 and 3. It appends to icons_, so call it once in a test. The fixed seed makes the choice
  // among moods repeatable.
  PlayersIconsEmojiAnimator Faces(const EmojiAnimationsConfig& config) {
    for (const char* place : {"South", "Band/Seats/West", "Band/Seats/North", "Band/Seats/East"})
      icons_.push_back(&IconAt(place, config));
    return {{icons_[0]->EmojiAnimator(), icons_[1]->EmojiAnimator(), icons_[2]->EmojiAnimator(),
             icons_[3]->EmojiAnimator()},
            config,
            std::make_shared<base::SeededRandom>(3)};
  }
  // What the faces show, by seat, once they have had a frame for it.
  std::vector<std::string> Moods(PlayersIconsEmojiAnimator& faces) {
    faces.Update();
    StepFor(0.1);
    std::vector<std::string> moods;
    for (const auto* icon : icons_) moods.emplace_back(icon->animator->CurrentState().name);
    return moods;
  }

  std::optional<testing::PopupScene> scene_;
  std::vector<PlayerIconElement*> icons_;
};

// With a chance of 100 only the waiting time decides: nothing for the first 15.9 seconds, then a
// blink within the next 60 frames.
TEST_F(PanelsTest, FacesBlinkNowAndThen) {
  const auto& icon = IconAt("South", {.enabled = true, .blinkEmojiChance = 100});
  auto& face = *icon.EmojiAnimator();
  for (double second = 0; second < 15.9; second += 1.0 / 60) {
    face.Update();
    ASSERT_TRUE(face.IsIdle()) << second;
    Step();
  }
  bool hasBlinked = false;
  for (int frame = 0; frame < 60; ++frame) {
    face.Update();
    Step();
    // Gathered over all the frames, because the blink may be over before the last of them.
    hasBlinked |= face.IsBlinking();
  }
  EXPECT_TRUE(hasBlinked);
  StepFor(2);
  EXPECT_TRUE(face.IsIdle());
}

TEST_F(PanelsTest, TheMostUrgentReactionPlaysUnlessTheFaceIsBusy) {
  auto& face = *IconAt("South", {.enabled = true}).EmojiAnimator();
  const auto& machine = *scene_->hud->FindChild("Area/South")->Get<PlayerIconElement>().animator;
  // Both requests arrive before the same Update, so urgency decides between them and not the order
  // of the calls.
  face.PlayExcitedAnimation();
  face.PlaySadAnimation();
  face.Update();
  Step();
  EXPECT_TRUE(machine.Is("Sad"));
  // Asked for while the sad face still plays. Were it queued, it would show after the sad one, and
  // the face would not be idle three seconds later.
  face.PlayStarEyesAnimation();
  face.Update();
  StepFor(3);
  EXPECT_TRUE(face.IsIdle()) << "dropped, not kept";
}

TEST_F(PanelsTest, PartnersFeelTheSameInTheirOwnWay) {
  auto faces = Faces({.enabled = true});
  // Seat 2 fails its nil, so seats 0 and 2 suffer while 1 and 3 rejoice. Each pair has two moods
  // to share, and the partners must not get the same one.
  faces.PlayBustedNilEmoji(2);
  auto moods = Moods(faces);
  EXPECT_THAT(moods, ElementsAre(AnyOf("Sad", "Skeptical"), AnyOf("Excited", "StarEyes"), AnyOf("Sad", "Skeptical"),
                                 AnyOf("Excited", "StarEyes")));
  EXPECT_NE(moods[0], moods[2]);
  EXPECT_NE(moods[1], moods[3]);
  StepFor(3);
  faces.PlaySpadesBrokenEmoji(1, 1);
  EXPECT_THAT(Moods(faces), ElementsAre("Idle", "Excited", "Idle", "Idle"));
}

TEST_F(PanelsTest, CalmFacesOnlyGreetAndBid) {
  // The chances are 100, so a face that stays idle does so because enabled is not set and not by
  // luck.
  auto faces = Faces({.takeCardsEmojiChance = 100, .blinkEmojiChance = 100, .blinkEmojiCooldown = 0});
  faces.PlayTakeWonCardsEmoji(0, false);
  faces.PlayContractCompleteEmoji(1, false);
  faces.PlaySandbagPenaltyEmoji(0);
  EXPECT_THAT(Moods(faces), ElementsAre("Idle", "Idle", "Idle", "Idle"));
  faces.PlayGameStartEmoji(1);
  Detach(icons_[3]->ShowTargetBidTooltip());
  EXPECT_THAT(Moods(faces), ElementsAre("Idle", "Excited", "Idle", "Bid"));
  // Only the bid is felt; the greeting at the start of the game causes no haptics.
  EXPECT_THAT(scene_->haptics.felt, ElementsAre("bid_bubble_animation"));
}

TEST_F(PanelsTest, ASeatTellsOfItsNil) {
  auto& icon = IconAt("South", {});
  icon.AddCurrentBid(0);
  EXPECT_FALSE(icon.nilTag->IsActiveSelf());  // has yet to bid
  icon.SetTargetBid(0);
  EXPECT_EQ(icon.tooltipBidText->text, "NIL");
  EXPECT_TRUE(icon.nilTag->IsActiveSelf());
  StepUntil(icon.ShowTargetBidTooltip());
  StepUntil(icon.HideTargetBidTooltip());
  // The tag stays transparent after the tooltip has gone, until EnableBidText brings it back.
  EXPECT_EQ(icon.nilTagCanvasGroup->alpha, 0) << "the bid may have been taken back";
  StepUntil(icon.EnableBidText());
  EXPECT_EQ(icon.nilTagCanvasGroup->alpha, 1);
  icon.DisableBidText();
  EXPECT_EQ(icon.nilTagCanvasGroup->alpha, 0);
  EXPECT_EQ(&icon.GetNilBidTooltip(), icon.nilBidTooltip.Get());
  icon.SetNilPoints(200);
  // Both tooltips get the points at once, since either may be the one shown, depending on whether
  // the nil is broken.
  for (const auto& tooltip : {icon.nilBidTooltip, icon.bustedNilBidTooltip})
    EXPECT_EQ(tooltip->tooltipText->Object().Get<engine::LocalizedText>().parameters.at("POINTS"), "200");
  icon.AddCurrentBid(1);
  icon.BreakNil();
  // One trick taken against a bid of zero.
  EXPECT_EQ(icon.bidText->text, "1/0");
  EXPECT_EQ(icon.nilBackgrounds[0]->sprite, icon.brokenNilBackground);
  EXPECT_EQ(&icon.GetNilBidTooltip(), icon.bustedNilBidTooltip.Get());
  icon.Reset();
  EXPECT_FALSE(icon.nilTag->IsActiveSelf());
  StepUntil(icon.EnableBidText());
  EXPECT_EQ(icon.bidContainerCanvasGroup->alpha, 1);
}

TEST_F(PanelsTest, TheTargetTellsWhatItIs) {
  auto& target = *scene_->hud->FindChild("Area/Target");
  target.Get<ScoreElement>().SetScore(500);
  // Gives the new score a frame before the tap.
  Step();
  TapOn(target);
  StepFor(0.5);
  const auto* bubble = target.FindChild("Tooltip/Bubble");
  EXPECT_TRUE(bubble->IsActive());
  EXPECT_EQ(bubble->FindChild("Label")->Get<engine::Text>().text, "Reach 500 points\nto win the game");
  // The bubble closes by itself, without a second tap.
  StepFor(4);
  EXPECT_FALSE(bubble->IsActive());
}

TEST_F(PanelsTest, ATeamSeesWhatItsBidWasWorth) {
  auto& panel = *scene_->teamBid;
  // Reads the panel as a player does: the score text once its container is active, and the bid
  // text until then.
  const auto shown = [&] {
    const bool isDecided = panel.bidScoreTextContainer->IsActiveSelf();
    return panel.headerText->text + ": " + (isDecided ? panel.bidScoreText : panel.defaultBidText)->text;
  };
  // Target bids add up: 4 and 3 give the 7 behind the slash, and the one trick stands before it.
  panel.AddTargetBid(4);
  panel.AddTargetBid(3);
  panel.AddCurrentBid(1);
  EXPECT_EQ(shown(), "Our bid: 1/7");
  // The penalty is taken off the score: 52 with 50 gives +2, and 50 with 50 gives a plain 0. A
  // score of 0 with a penalty shows 0/0 instead of a negative number. The texts use the true minus
  // sign, not a hyphen.
  struct {
    int score, penalty;
    const char* text;
  } const cases[] = {{70, 0, "Bids Met: +70"},
                     {-70, 0, "Bids Failed: −70"},
                     {52, 50, "−50 Penalty: +2"},
                     {0, 50, "−50 Penalty: 0/0"},
                     {50, 50, "−50 Penalty: 0"}};
  for (const auto& [score, penalty, text] : cases) {
    panel.Reset();
    panel.SetBidScore(score);
    panel.AddPenalty(penalty);
    EXPECT_EQ(shown(), text);
  }
  panel.EnableOnlyTargetBid();
  EXPECT_EQ(panel.onlyTargetBidText->text, "...");
  StepUntil(panel.Show());
  // The second bounce interrupts the first. If it took the current size for its resting size, the
  // panel would not come back to a scale of 1.
  panel.Bounce();
  StepFor(0.1);
  panel.Bounce();
  StepFor(1);
  EXPECT_FLOAT_EQ(panel.Object().Scale().x, 1);
}

}  // namespace
}  // namespace table
