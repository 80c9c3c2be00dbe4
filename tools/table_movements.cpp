// Shows every movement of the cards without a game and without a display: a dozen frames in a row of each, in one
// picture.
//
//   table_movements [<width>x<height>] [<language>] <folder>

#include <functional>
#include <iostream>

#include "film.h"
#include "studio.h"
#include "table/testing/table_scene.h"

using game::Card;

namespace {

// Takes one table through a round: deal, flip, three cards from the other seats, a drag by the
// player in seat 0, and the taking of the trick. Each movement needs the cards where the one
// before left them, so the order can't be changed freely.
void ShowAll(engine::Engine& engine, const std::filesystem::path& folder) {
  table::testing::TableScene scene(engine);
  auto& table = *scene.view;
  Film film(engine, folder);

  Detach(table.Deal(scene.Hands(), 3, {}));
  film.Shoot("deal", 0.15);
  film.Step(1);
  Detach(table.FlipThisPlayerCards());
  film.Shoot("flip", 0.07);
  film.Step(1);
  film.Still("hand");

  Detach(table.PlayCard(1, Card::SevenOfHearts(), true, false));
  film.Shoot("play", 0.034);
  Detach(table.PlayCard(2, Card::KingOfHearts(), false, false));
  Detach(table.EnablePlayingCardHighlight(Card::KingOfHearts()));
  film.Step(0.4);
  Detach(table.PlayCard(3, Card::TenOfHearts(), false, false));
  // The king stays highlighted after the ten, since the ten of hearts doesn't beat it.
  Detach(table.EnablePlayingCardHighlight(Card::KingOfHearts()));
  film.Step(0.4);
  Detach(table.UnlockPlayerCardMove(
      {Card::ThreeOfHearts(), Card::NineOfHearts(), Card::JackOfHearts(), Card::AceOfHearts()}));
  film.Shoot("turn", 0.034);
  film.Step(11);
  film.Still("table");
  Detach(table.ShowThisPlayerHint(Card::AceOfHearts()));
  film.Shoot("hint", 0.1);

  const auto& camera = engine.Camera();
  // Both places are turned into screen coordinates, as the pointer uses them, and are read before
  // the press, while the card still lies in the hand.
  const auto jack = camera.ToScreen(table.hands[0]->Cards()[8]->Object().WorldPosition()).XY();
  const auto place = camera.ToScreen(table.playingAreas[0]->Object().WorldPosition()).XY();
  // The card is gripped away from its centre. The same offset is added to the press and to every
  // move, so the card doesn't jump under the pointer.
  const engine::Vector2 grip{-80, 60};
  engine.Input().Press(jack + grip);
  film.Step(0.1);
  film.Shoot("drag", 0.034, [&](int shot) {
    const auto end = place + engine::Vector2(90, -140);
    // Counts from shot + 1, so the first frame has already moved and the last reaches the end:
    // with 12 frames, from 1/12 to 12/12 of the way.
    engine.Input().Move(Lerp(jack, end, float(shot + 1) / (Film::across * Film::rows)) + grip);
  });
  engine.Input().Release(engine.Input().Pointer());
  film.Step(0.034);
  // No game runs here to answer the drop, so the card that the table sent is played back to it by
  // hand. If the drop sent nothing, no card is played and the films go on.
  if (!scene.plays->sent.empty()) Detach(table.PlayCard(0, scene.plays->sent.back(), false, false));
  film.Shoot("drop", 0.034);
  Detach(table.DisablePlayingCardsHighlight(0));
  // Seat 2 takes the trick, as it played the king.
  Detach(table.TakeWonCards({2, Card::KingOfHearts()}, false));
  film.Shoot("take", 0.05);
  Detach(table.TramUsed({}));
  film.Shoot("the_rest_are_mine", 0.3);
}
}  // namespace

int main(int count, char** arguments) {
  const Studio studio(count, arguments);
  if (studio.words.size() != 1) {
    std::cerr << "table_movements [<width>x<height>] [<language>] <folder>\n";
    return 2;
  }
  engine::Engine engine(studio.EngineOptions());
  ShowAll(engine, studio.words[0]);
}
