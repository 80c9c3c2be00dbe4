#include "host/testing/robot.h"

#include <time.h>

#include <algorithm>
#include <cmath>

#include "base/context.h"
#include "engine/ui/graphic.h"
#include "engine/ui/interface.h"
#include "engine/ui/picture.h"
#include "game/model/round.h"
#include "table/card_input_handler.h"
#include "table/screen/game_screen.h"
#include "ui/stagework/i_components.h"

namespace host::testing {
namespace {

// Longer than any show takes.
constexpr double patience = 60;

// How far the player's game has come: another number after every card and every bid.
std::int64_t ProgressOf(const game::Game* game) {
  if (!game) return 0;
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
  timespec work{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &work);
  return double(work.tv_sec) + double(work.tv_nsec) * 1e-9;
}

bool IsAbove(const engine::SceneObject& object, const engine::SceneObject* below) {
  while (below && below != &object) below = below->Parent();
  return below;
}

}  // namespace

Robot::Robot(engine::Engine& engine, std::int32_t seed, RobotHabits habits)
    : engine_(engine), habits_(habits), random_(seed) {
  log_ = base::Context::Current().Log().written.Subscribe([this](const base::ConsoleLine& line) {
    if (line.level >= base::ConsoleLevel::Error) Trouble(line.text);
  });
}

void Robot::PlayGames(int count, const std::function<void()>& afterEach) {
  const auto& application = *engine_.Scene().Find<Application>();
  std::shared_ptr<game::Game> game;
  bool wasFinished = false;
  PlayUntil([&] {
    const auto& present = application.Controller().game;
    if (game != present && std::exchange(wasFinished, false)) {
      ++findings_.games;
      if (afterEach) afterEach();
    }
    game = present;
    if (game) wasFinished = game->rules.IsFinished();
    return findings_.games >= count;
  });
}

void Robot::PlayUntil(const std::function<bool()>& isOver) {
  const auto& application = *engine_.Scene().Find<Application>();
  const auto& clock = engine_.Time();
  std::int64_t progress = -1;
  double lastProgress = clock.time;
  while (!isOver()) {
    if (application.navigation->Top()) Act();  // before the first game, a popup may ask something
    Wait(habits_.secondsBetweenTouches);
    const auto now = ProgressOf(application.Controller().game.get());
    if (std::exchange(progress, now) != now) lastProgress = clock.time;
    if (clock.time - lastProgress > patience) return Trouble("the game stands still; " + DescribeScreen());
  }
}

void Robot::Act() {
  if (Percent() < habits_.pause) return engine_.Suspend(random_.Next(1, 600));
  if (Percent() < habits_.backKey) {
    engine_.Input().PressKey(engine::Key::Escape);
    return engine_.Input().ReleaseKey(engine::Key::Escape);
  }
  const auto targets = Look();
  if (!targets.empty()) Touch(targets[std::size_t(random_.Next(int(targets.size())))]);
}

void Robot::Touch(const Target& target) {
  ++findings_.touches;
  lastTouch_ = target.what;
  engine_.Input().Press(target.point);
  Frame();
  engine_.Input().Release(target.point);
  Frame();
}

// What lies over the game comes first; its own buttons rarely lead on.
std::vector<Robot::Target> Robot::Look() {
  const bool isAtTable = dynamic_cast<const table::GameScreen*>(engine_.Scene().Find<Application>()->navigation->Top());
  if (isAtTable && Percent() < habits_.sideways) return Buttons();
  if (!isAtTable) {
    auto buttons = Buttons();
    if (Percent() >= habits_.curious && std::ranges::any_of(buttons, &Target::isGolden))
      std::erase_if(buttons, [](const Target& button) { return !button.isGolden; });
    return buttons;
  }
  auto cards = Cards();
  if (cards.empty() && Percent() < habits_.impatient)
    cards.push_back({"the table", engine_.Camera().ScreenSize() / 2});  // to say "go on"
  return cards;
}

std::vector<Robot::Target> Robot::Buttons() {
  std::vector<Target> buttons;
  const auto gold = engine_.Graphics().Art().Get("parts/surfaces/button_gold_normal");
  for (auto* handler : engine_.Scene().Running<engine::IClickHandler>()) {
    const auto* interactive = dynamic_cast<const ui::stagework::IInteractive*>(handler);
    if (interactive && !interactive->IsInteractive()) continue;
    const auto& object = dynamic_cast<const engine::Component&>(*handler).Object();
    const auto point = engine_.Camera().ToScreen(object.ToWorld().Point(object.Area().Center())).XY();
    if (object.Path().ends_with("Popup/Panel/Buttons/Yes") && Percent() >= habits_.leave) continue;
    const auto hits = engine_.Interface().Pointer().HitsAt(point);
    if (hits.empty() || !IsAbove(object, &hits.front().graphic->Object())) continue;
    const auto* picture = object.Find<engine::Picture>();
    buttons.push_back({object.Path(), point, picture && picture->sprite == gold});
  }
  return buttons;
}

std::vector<Robot::Target> Robot::Cards() {
  std::vector<Target> cards;
  for (const auto* card : engine_.Scene().Running<table::CardView>())
    if (!card->CardLocked() && card->IsFaceUp() && !card->shading->Object().IsActive())
      if (const auto point = VisiblePartOf(*card)) cards.push_back({card->Object().Path(), *point});
  return cards;
}

// The cards of a hand cover each other.
std::optional<engine::Vector2> Robot::VisiblePartOf(const table::CardView& card) const {
  const table::CardInputHandler finger;
  const auto box = card.Bounds();
  for (const float place : {0.f, -0.4f, 0.4f, -0.2f, 0.2f}) {
    const auto point = engine_.Camera().ToScreen(box.center + engine::Vector3{place * box.size.x, 0, 0}).XY();
    if (engine_.Interface().Pointer().HitsAt(point).empty() && finger.RaycastClickAt(point) == &card) return point;
  }
  return std::nullopt;
}

void Robot::Wait(double seconds) {
  secondsPerFrame_ = std::lerp(habits_.shortestFrame, habits_.longestFrame, Percent() / 99.0);
  for (double passed = 0; passed < seconds; passed += secondsPerFrame_) Frame();
}

void Robot::Frame() {
  const double start = Work();
  engine_.Step(secondsPerFrame_);
  const double took = Work() - start;
  if (took <= findings_.worstFrame) return;
  findings_.worstFrame = took;
  findings_.worstMoment = lastTouch_;
}

std::string Robot::DescribeScreen() const {
  std::string text = "last touched: " + lastTouch_ + "; open:";
  for (const auto* screen : engine_.Scene().Running<ui::UIScreenWithoutIntent>()) text += " " + screen->Name();
  return text;
}

void Robot::Trouble(std::string text) { findings_.troubles.push_back(std::move(text)); }

}  // namespace host::testing
