/*
 * Plays the game as a player would, by touching what the screen shows. PlayUntil alternates
 * between GoesOn, which watches whether the game advances and counts finished ones, and Act, which
 * chooses a touch, a pause or the back key. Look offers the targets, drawn from Buttons and Cards,
 * and Act prefers those touched least so far. Every touch and wait runs the engine frame by frame
 * through Frame, which also measures the work. Errors in the log and standstills end up in
 * Trouble, and the counts in findings_.
 */
#include "host/testing/robot.h"

#include <time.h>

#include <algorithm>
#include <cmath>

#include "base/context.h"
#include "debug/debug_panel.h"
#include "engine/ui/graphic.h"
#include "engine/ui/interface.h"
#include "engine/ui/picture.h"
#include "game/model/round.h"
#include "game/rules/scoring.h"
#include "table/card_input_handler.h"
#include "table/screen/game_screen.h"
#include "ui/popups/are_you_sure_popup.h"
#include "ui/stagework/i_components.h"

namespace host::testing {
namespace {

// In seconds: longer than any show takes.
constexpr double longestStandstill = 60;
// Nothing ends a game in which both sides keep losing. Whoever has played so long wants another one, and gets it.
constexpr double hopelessGame = 30 * 60;
// In the game's time, like the two above. From hopelessGame on, the robot may leave; this limit
// catches a game that still hasn't ended.
constexpr double longestGame = 2 * 60 * 60;

// How far the player's game has come: another number after every card and every bid.
std::int64_t ProgressOf(const game::Game* game) {
  if (!game) return 0;
  // Three numbers in one: the game's address above bit 20, the number of rounds above bit 10, and
  // below that the bids and cards of the last round. In round 3 with 4 bids and 9 cards, 3072 + 13
  // is added to the game's part. The result is only compared for being different, so its size
  // means nothing.
  std::int64_t progress = std::int64_t(game) << 20;
  const auto rounds = game::GameModel(*game->model).Rounds();
  if (!rounds || rounds->empty()) return progress;
  const auto& round = rounds->back();
  progress += std::int64_t(rounds->size()) << 10;
  if (const auto* auction = round->Auction()) progress += std::int64_t(auction->contracts.size());
  if (const auto* tricks = round->Tricks())
    for (const auto& trick : *tricks) progress += std::int64_t(trick.plays.size());
  return progress;
}

// What this thread has worked, in seconds.
double Work() {
  // The thread's own processor time, so that waiting, or other programs on the machine, don't make
  // a frame look slow.
  timespec work{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &work);
  return double(work.tv_sec) + double(work.tv_nsec) * 1e-9;
}

// The game's own screens don't say where they are in the scene.
bool IsOfGame(const auto& button) { return !button.what.starts_with("Scene/"); }

// An object counts as above itself. Without an object below, the answer is false.
bool IsAbove(const engine::SceneObject& object, const engine::SceneObject* below) {
  while (below && below != &object) below = below->Parent();
  return below;
}

// Whoever is asked whether he is sure can also say no. Other popups may have nothing but a yes.
bool LeavesGame(const engine::SceneObject& button) {
  return button.Path().ends_with("Tutorial/Safe/Skip") ||
         (button.Name() == "Yes" && button.FindAbove<ui::AreYouSurePopup>());
}

}  // namespace

Robot::Robot(engine::Engine& engine, std::int32_t seed, RobotHabits habits)
    : engine_(engine), application_(*engine.Scene().Find<Application>()), habits_(habits), random_(seed) {
  mayLeave_ = Percent() < 50;  // or it would never see the end of the tutorial
  subscriptions_.push_back(base::Context::Current().Log().written.Subscribe([this](const base::ConsoleLine& line) {
    const bool isOfServer = line.text.starts_with("[QLXSDK]") || line.text.starts_with("[QLXLiveOps]") ||
                            line.text.starts_with("Failed to deserialize response");
    // Expected errors are given as parts of the text, not as whole lines.
    const bool isExpected = std::ranges::any_of(
        habits_.expectedErrors, [&](const auto& error) { return line.text.find(error) != line.text.npos; });
    if (line.level >= base::ConsoleLevel::Error && !(isOfServer && habits_.forgivesServers) && !isExpected)
      Trouble(line.text);
  }));
  // Screens are counted in the same map as touched targets, by their names.
  subscriptions_.push_back(application_.navigation->screenPushed.Subscribe(
      [this](const ui::UIScreenWithoutIntent& screen) { ++findings_.visits[screen.Name()]; }));
}

// ---- The game

void Robot::PlayGames(int count, const std::function<void()>& afterEach) {
  // The count is that of all games this robot has finished, not of this call alone: after two
  // games, PlayGames(3) plays one more.
  int games = findings_.games;
  PlayUntil([&] {
    // The exchange notes the new number while comparing the old one, so afterEach runs once when a
    // game has been added.
    if (std::exchange(games, findings_.games) != findings_.games && afterEach) afterEach();
    return games >= count;
  });
}

void Robot::PlayUntil(const std::function<bool()>& isOver) {
  // Both clocks start here, or the time between two calls would count as a standstill.
  lastProgress_ = lastStart_ = engine_.Time().time;
  while (!isOver() && GoesOn()) {
    // Before the first game, a popup may ask something, or the phone.
    if (application_.navigation->Top() || !Buttons().empty()) Act();
    Wait(habits_.secondsBetweenTouches);
  }
}

bool Robot::GoesOn() {
  const double now = engine_.Time().time;
  const auto& game = application_.Controller().game;
  // A game counts as played only when another takes its place after it was finished; one that was
  // left halfway doesn't. This must come before game_ and wasFinished_ are brought up to date
  // below, as it needs their values from the last call.
  if (game != game_ && std::exchange(wasFinished_, false)) {
    ++findings_.games;
    mayLeave_ = true;
  }
  if (std::exchange(game_, game) != game) lastStart_ = now;
  if (now - lastStart_ > hopelessGame) mayLeave_ = true;
  wasFinished_ = game && game->rules.IsFinished();
  // Any change counts as progress, a new game included, since its address is part of the number.
  if (const auto progress = ProgressOf(game.get()); std::exchange(progress_, progress) != progress) lastProgress_ = now;
  const bool standsStill = now - lastProgress_ > longestStandstill;
  if (!standsStill && now - lastStart_ < longestGame) return true;
  Trouble((standsStill ? "The game stands still: " : "The game doesn't end: ") + DescribeGame() + "; " +
          DescribeScreen());
  return false;
}

// Reads like "round 2, 4 bids, trick 5, 3 cards, 40 : 62". PanelTester compares these texts to see
// whether the game has moved, so every bid and every card has to change them, and the text may
// never be empty.
std::string Robot::DescribeGame() const {
  const auto& game = application_.Controller().game;
  if (!game) return "before the first game";
  const auto rounds = game::GameModel(*game->model).Rounds();
  if (!rounds || rounds->empty()) return "before the first round";
  std::string text = "round " + std::to_string(rounds->size());
  if (const auto* auction = rounds->back()->Auction())
    text += ", " + std::to_string(auction->contracts.size()) + " bids";
  if (const auto* tricks = rounds->back()->Tricks(); tricks && !tricks->empty())
    text += ", trick " + std::to_string(tricks->size()) + ", " + std::to_string(tricks->back().plays.size()) + " cards";
  if (const auto* scoring = game->rules.GetAddOn<game::ScoringAddOn>())
    text += ", " + std::to_string(scoring->TeamTotalScore(0)) + " : " + std::to_string(scoring->TeamTotalScore(1));
  return text;
}

std::string Robot::DescribeScreen() {
  std::string text = "open:";
  for (const auto& screen : application_.navigation->Stack()) text += " " + screen->Name();
  text += "; to be touched: " + std::to_string(Cards().size()) + " cards";
  for (const auto& button : Buttons()) text += ", " + button.what;
  text += "; before:";
  for (const auto& act : lastActs_) text += " " + act + ";";
  return text;
}

// ---- Hands

void Robot::Act() {
  // The habits are chances in percent. A pause or the back key takes the place of a touch, so each
  // call does one thing at most.
  if (Percent() < habits_.pause) return Pause(random_.Next(1, 600));
  if (Percent() < habits_.backKey) return PressBackKey();
  auto targets = Look();
  if (targets.empty()) return;
  const auto touched = [this](const Target& target) { return findings_.visits[target.what]; };
  // Keeps only the targets with the fewest visits and draws one of them. With buttons touched 4, 1
  // and 1 times, the first is dropped and chance decides between the other two. That way the robot
  // gets around instead of pressing the same button.
  const int least = touched(*std::ranges::min_element(targets, {}, touched));
  std::erase_if(targets, [&](const Target& target) { return touched(target) > least; });
  Touch(targets[std::size_t(random_.Next(int(targets.size())))]);
}

// When the game stands still, what was done before tells why.
void Robot::Remember(const std::string& act) {
  // After 15 seconds without progress nothing more is noted. Otherwise the helpless touches during
  // the standstill would push out of the 60 places those that led to it.
  if (engine_.Time().time - lastProgress_ > longestStandstill / 4) return;
  lastActs_.push_back(act);
  if (lastActs_.size() > 60) lastActs_.pop_front();
}

void Robot::Pause(int seconds) {
  Remember("a pause of " + std::to_string(seconds) + " s");
  engine_.Suspend(seconds);
}

void Robot::PressBackKey() {
  Remember("the back key");
  engine_.Input().PressKey(engine::Key::Escape);
}

void Robot::Touch(const Target& target) {
  ++findings_.touches;
  ++findings_.visits[target.what];
  Remember(target.what);
  // Having left one game, the robot has to finish the next, or find it hopeless, before it may
  // leave again.
  if (target.leavesGame) mayLeave_ = false;
  // Press and release are given a frame each, so that the engine sees them one after the other.
  engine_.Input().Press(target.point);
  Frame();
  // PullToTable releases the finger itself, so the rest of the touch is left out.
  if (target.isCard && Percent() < habits_.drag) return PullToTable(target.point);
  engine_.Input().Release(target.point);
  Frame();
  engine_.Input().Type("a");  // whatever it has touched, perhaps it can be written in
}

void Robot::PullToTable(engine::Vector2 card) {
  const auto table = engine_.Camera().ScreenSize() / 2;
  // The finger moves in steps with a frame after each, as a drag and not as a jump. From x = 100
  // to a table at 600 it passes 200, 350, 500 and 600.
  for (const float way : {0.2f, 0.5f, 0.8f, 1.f}) {
    engine_.Input().Move(card + (table - card) * way);
    Frame();
  }
  engine_.Input().Release(table);
  Frame();
}

// ---- Eyes

// What lies over the game comes first; its own buttons rarely lead on.
std::vector<Robot::Target> Robot::Look() {
  // An ad in progress counts as not being at the table, even if the game's screen is on top.
  const bool isAtTable = dynamic_cast<const table::GameScreen*>(application_.navigation->Top()) &&
                         !application_.Host().AdManager().AdInProgress();
  auto buttons = Buttons();
  // A curious robot gets all the buttons and no cards. How often that happens depends on whether
  // it sits at the table.
  if (IsCurious(buttons, isAtTable ? habits_.sideways : habits_.curious)) return buttons;
  // An ad that waits to be closed hides the table.
  for (const auto& button : buttons)
    if (button.isGolden && !IsOfGame(button)) return {button};
  if (!isAtTable) {
    // Where a golden button shows the way, the others are left out. Without one, all of them stay.
    if (std::ranges::any_of(buttons, &Target::isGolden))
      std::erase_if(buttons, [](const Target& button) { return !button.isGolden; });
    return buttons;
  }
  auto cards = Cards();
  if (cards.empty() && Percent() < habits_.impatient)
    cards.push_back({"the table", engine_.Camera().ScreenSize() / 2});  // to say "go on"
  return cards;
}

// What is new is touched at once.
bool Robot::IsCurious(const std::vector<Target>& buttons, int percent) {
  const auto isNew = [this](const Target& button) { return findings_.visits[button.what] == 0; };
  // A percentage of 0 switches off curiosity altogether, even for new buttons. With any higher
  // one, a single button never touched before is enough.
  return Percent() < percent || (percent > 0 && std::ranges::any_of(buttons, isNew));
}

std::vector<Robot::Target> Robot::Buttons() {
  std::vector<Target> buttons;
  // A button is golden if it shows this very picture; nothing else marks it.
  const auto gold = engine_.Graphics().Art().Get("parts/surfaces/button_gold_normal");
  const auto& content = *application_.navigation->content;
  for (auto* handler : engine_.Scene().Running<engine::IClickHandler>()) {
    const auto* interactive = dynamic_cast<const ui::stagework::IInteractive*>(handler);
    if (interactive && !interactive->IsInteractive()) continue;
    const auto& object = dynamic_cast<const engine::Component&>(*handler).Object();
    if (object.FindAbove<debug::DebugPanel>()) continue;  // no player has it
    const auto point = engine_.Camera().ToScreen(object.ToWorld().Point(object.Area().Center())).XY();
    const auto hits = engine_.Interface().Pointer().HitsAt(point);
    // What is hit is often a label or picture inside the button, so anything below the object will
    // do. If something else lies in front, a player couldn't touch the button, and it is left out.
    if (hits.empty() || !IsAbove(object, &hits.front().graphic->Object())) continue;
    auto name = object.Path();
    // Cuts off the path of the navigation's content and the slash after it. Objects elsewhere keep
    // their full path, and by its beginning IsOfGame tells the two apart.
    if (IsAbove(content, &object)) name.erase(0, content.Path().size() + 1);
    const bool leavesGame = LeavesGame(object);
    // Left out here and not in Act, so that the way out isn't even considered, nor noticed as new
    // by IsCurious.
    if (leavesGame && !mayLeave_) continue;
    const auto* picture = object.Find<engine::Picture>();
    buttons.push_back({.what = std::move(name),
                       .point = point,
                       .isGolden = picture && picture->sprite == gold,
                       .leavesGame = leavesGame});
  }
  return buttons;
}

std::vector<Robot::Target> Robot::Cards() {
  std::vector<Target> cards;
  // Cards that are locked, face down or shaded can't be played. The rest all bear the same name
  // and so have the same number of visits, which leaves the choice among them to chance.
  for (const auto* card : engine_.Scene().Running<table::CardView>())
    if (!card->CardLocked() && card->IsFaceUp() && !card->shading->Object().IsActive())
      if (const auto point = VisiblePartOf(*card)) cards.push_back({"a card", *point, false, true});
  return cards;
}

// The cards of a hand cover each other.
std::optional<engine::Vector2> Robot::VisiblePartOf(const table::CardView& card) const {
  const table::CardInputHandler finger;
  const auto box = card.Bounds();
  // Shares of the card's width, counted from its middle: on a card 100 wide, -0.4 is 40 to one
  // side. The middle is tried first, then places near both edges, then those between. The first
  // place where the finger meets this card and no other is taken; a card without one isn't
  // offered.
  for (const float place : {0.f, -0.4f, 0.4f, -0.2f, 0.2f}) {
    const auto point = engine_.Camera().ToScreen(box.center + engine::Vector3{place * box.size.x, 0, 0}).XY();
    if (finger.RaycastClickAt(point) == &card) return point;
  }
  return std::nullopt;
}

// ---- Time

void Robot::Wait(double seconds) {
  // The frame length is drawn once for each wait and also holds for the frames of the touch that
  // follows. Percent() 0 gives the shortest frame, 99 the longest. With frames of 0.25 s, a wait
  // of one second takes four.
  secondsPerFrame_ = std::lerp(habits_.shortestFrame, habits_.longestFrame, Percent() / 99.0);
  for (double passed = 0; passed < seconds; passed += secondsPerFrame_) Frame();
}

void Robot::Frame() {
  const double start = Work();
  engine_.Step(secondsPerFrame_);
  const double took = Work() - start;
  if (took <= findings_.worstFrame) return;
  findings_.worstFrame = took;
  // The last act noted is the likeliest reason for the slow frame. Before any act, it is the start
  // itself.
  findings_.worstMoment = lastActs_.empty() ? "the start" : lastActs_.back();
}

}  // namespace host::testing
