#pragma once
#include <algorithm>

#include "base/context.h"
#include "device/testing/silent_device.h"
#include "engine/engine.h"
#include "engine/ui/canvas.h"
#include "table/card_faces.h"
#include "table/game_view.h"
#include "table/register_components.h"
#include "ui/register_components.h"

namespace table::testing {

// A table without a game behind it: the velvet and whatever somebody tells it to show.
class TableScene {
 public:
  explicit TableScene(engine::Engine& engine) : engine_(engine) {
    ui::RegisterComponents(engine.Types());
    RegisterComponents(engine.Types());
    auto& screen = engine.Scene().Root().AddChild("Screen");
    screen.Add<engine::Canvas>().sorting.layer = engine::SortingLayer::BackgroundUi;
    screen.Add<engine::InputReceiver>();
    positions_ = Instantiate("TableBackground", screen).Get<Background>().gameElementsPositions;
    cardInput = std::make_shared<CardInputHandler>(&screen);
    NewRound();
  }

  // In place of the present table.
  GameView& NewRound() {
    if (view) view->Object().Destroy();
    view = Instantiate("GameView", engine_.Scene().Root()).Get<GameView>();
    view->Init({positions_, animations, cardInput, tooltips, &sounds, &haptics, {}});
    return *view;
  }

  // A whole deck by seat, in the order of a sorted hand.
  static game::HandsBySeat Hands() {
    using C = game::Card;
    game::HandsBySeat hands;
    hands[0] = {C::SixOfDiamonds(), C::TenOfDiamonds(), C::KingOfDiamonds(), C::FiveOfClubs(),  C::EightOfClubs(),
                C::QueenOfClubs(),  C::ThreeOfHearts(), C::NineOfHearts(),   C::JackOfHearts(), C::AceOfHearts(),
                C::FourOfSpades(),  C::TenOfSpades(),   C::QueenOfSpades()};
    int seat = 0;
    for (const auto card : game::Deck::CreateUspcc().cards)
      if (std::ranges::find(hands[0], card) == hands[0].end()) hands[1 + seat++ % 3].push_back(card);
    return hands;
  }

  engine::Ref<GameView> view;
  std::shared_ptr<AnimationManager> animations = std::make_shared<AnimationManager>();
  std::shared_ptr<CardInputHandler> cardInput;
  ITooltipController* tooltips = nullptr;  // counts from the next round
  device::testing::SilentSounds sounds;
  device::testing::StillHaptics haptics;

 private:
  engine::Engine& engine_;
  engine::Ref<UIGameElementsPositions> positions_;
};

}  // namespace table::testing
