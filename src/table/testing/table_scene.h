#pragma once
#include <algorithm>
#include <vector>

#include "device/testing/silent_device.h"
#include "engine/engine.h"
#include "engine/ui/canvas.h"
#include "game/flow/game_actions.h"
#include "game/kernel/game.h"
#include "table/card_faces.h"
#include "table/game_view.h"
#include "table/register_components.h"
#include "ui/register_components.h"

namespace table::testing {

// A table without a game behind it: the velvet, and whatever somebody tells it to show.
class TableScene {
 public:
  explicit TableScene(engine::Engine& engine) : engine_(engine) {
    ui::RegisterComponents(engine.Types());
    RegisterComponents(engine.Types());
    AddCardFaces(engine.Graphics().Art(), engine.Assets() / "art");
    auto& screen = AddCanvas("Screen", {engine::SortingLayer::BackgroundUi, 0});
    positions_ = Instantiate("TableBackground", screen).Get<Background>().gameElementsPositions;
    cardInput = std::make_shared<CardInputHandler>();

    auto& dark = Instantiate("TableDarkener", AddCanvas("Dark", {engine::SortingLayer::Scene, -2}));
    auto& banner = Instantiate("TheRestAreMine", AddCanvas("Banner", {engine::SortingLayer::Ui, 0}));
    banner_ = {
        banner.FindChild("Banner")->Find<engine::ClipPlayer>(),
        banner.FindChild("Confetti"),
        {.confettiDelay = 0.1f, .fadeOutDelay = 1.6f, .radialGlowFadeDuration = 0.3f, .completeAnimationDelay = 0},
        dark.Find<ui::DarkenerController>()};

    game->Register<game::PlayAction>(plays);
    game->actions.Enable<game::PlayAction>();
    NewRound();
  }
  // What still moves would tell the sounds of its end.
  ~TableScene() { animations->KillAllAnimations(); }
  TableScene(const TableScene&) = delete;

  // In place of the present table.
  GameView& NewRound() {
    if (view) view->Object().Destroy();
    view = Instantiate("GameView", engine_.Scene().Root()).Get<GameView>();
    view->Init({positions_, animations, cardInput, tooltips, &sounds, &haptics, banner_});
    view->SetPlayerController(std::make_shared<game::PlayerController>(0, *game));
    return *view;
  }

  // A whole deck by seat. The player has six black cards, three diamonds and four hearts; the others can lead the
  // seven, the king and the ten of hearts.
  static game::HandsBySeat Hands() {
    using C = game::Card;
    game::HandsBySeat hands{
        {0,
         {C::SixOfDiamonds(), C::TenOfDiamonds(), C::KingOfDiamonds(), C::FiveOfClubs(), C::EightOfClubs(),
          C::QueenOfClubs(), C::ThreeOfHearts(), C::NineOfHearts(), C::JackOfHearts(), C::AceOfHearts(),
          C::FourOfSpades(), C::TenOfSpades(), C::QueenOfSpades()}},
        {1, {C::SevenOfHearts()}},
        {2, {C::KingOfHearts()}},
        {3, {C::TenOfHearts()}}};
    int seat = 0;
    for (const auto card : game::Deck::CreateUspcc().cards) {
      const auto has = [&](const auto& hand) { return std::ranges::find(hand.second, card) != hand.second.end(); };
      if (std::ranges::none_of(hands, has)) hands[1 + seat++ % 3].push_back(card);
    }
    return hands;
  }

  // What the player has sent.
  struct Plays : game::PlayAction {
    using PlayAction::PlayAction;
    std::vector<game::Card> sent;
    game::PlayActionResult Execute(std::int32_t seat, const game::PlayInput& input) override {
      sent.push_back(input.card);
      return {{seat, input.card}};
    }
  };

  std::shared_ptr<game::Game> game = std::make_shared<game::Game>(std::make_shared<game::Config>());
  std::shared_ptr<Plays> plays = std::make_shared<Plays>(*game);
  engine::Ref<GameView> view;
  std::shared_ptr<AnimationManager> animations = std::make_shared<AnimationManager>();
  std::shared_ptr<CardInputHandler> cardInput;
  ITooltipController* tooltips = nullptr;  // counts from the next round on
  device::testing::SilentSounds sounds;
  device::testing::StillHaptics haptics;

 private:
  engine::SceneObject& AddCanvas(const std::string& name, engine::Sorting sorting) {
    auto& object = engine_.Scene().Root().AddChild(name);
    object.Add<engine::Canvas>().sorting = sorting;
    return object;
  }

  engine::Engine& engine_;
  engine::Ref<UIGameElementsPositions> positions_;
  TheRestAreMine banner_;
};

}  // namespace table::testing
