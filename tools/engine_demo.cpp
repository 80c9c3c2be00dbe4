// The shortest way to see how the engine is used: 52 cards on the velvet.
//
//   engine_demo                                      in a window
//   engine_demo --shots <folder> <width>x<height>    without a display, as PNG files

#include <algorithm>
#include <cstdio>
#include <iostream>
#include <random>

#include "engine/audio/audio_source.h"
#include "engine/graphics/sdl_display.h"
#include "engine/movement/timeline.h"
#include "engine/services.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/picture.h"
#include "engine/window.h"
#include "film.h"
#include "table/card_faces.h"

using namespace engine;

namespace {

// Deals a deck of cards that can be tapped and dragged, as a small tour of the engine. main
// provides the services, opens a window or an offscreen display, and adds a DemoTable to the
// scene's template. The table creates its cards and subscribes to its buttons first, and then runs
// Deal as a routine, which gathers, shuffles and sends out the cards through their FlyTo and Turn.
// Offscreen, Shoot plays the part of the finger and saves pictures. Sound is the shared helper by
// which cards and table play clips by name.
struct Sound : AudioSource {
  Sound() : AudioSource(base::Context::Current().Get<Audio>()) {}
  void Play(const char* name) {
    SetClip(base::Context::Current().Get<Audio>().Clip(name));
    AudioSource::Play();
  }
};

// A tap turns it, and a finger takes it along.
class DemoCard : public Component, public IClickHandler, public IDragHandler {
 public:
  SpritePtr front, back;

  void Turn(bool up) {
    // Lets Deal turn every card face down without asking which ones are up.
    if (isUp_ == up) return;
    isUp_ = up;
    // Finishing the earlier turn runs its callback too, so its picture is changed now and not in
    // the middle of the new turn.
    if (turning_) turning_->CompleteWithCallbacks();
    auto& face = *Object().FindChild("Face");
    turning_ = MakeTimeline();
    // The picture changes at 90 degrees, when the card is seen edge-on. It then jumps to -90 and
    // turns on to 0, so the new side is never mirrored.
    turning_->Append(RotateTo(face, {0, 90, 0}, 0.12f).With(Ease::InSine)).Append([this, up, &face] {
      face.Get<Picture>().sprite = up ? front : back;
      face.SetRotation({0, -90, 0});
    });
    turning_->Append(RotateTo(face, {}, 0.12f).With(Ease::OutSine)).Play();
  }
  void FlyTo(Vector2 place, float angle = 0) {
    // The card that flew last lies on top, which gives the piles and the fan their order.
    Object().MoveToFront();
    PlayTween(MoveAnchoredTo(Object(), place, 0.4f).With(Ease::OutCubic));
    PlayTween(RotateTo(Object(), {0, 0, angle}, 0.4f));
    // The object's own picture is the shadow, apart from its Face. At the zero position all cards
    // lie on one another, so it fades out there and returns elsewhere.
    PlayTween(FadeTo(Object().Get<Picture>(), place == Vector2{} ? 0 : 1, 0.4f));  // fifty shadows are a hole
  }

  void PointerClicked(const PointerEvent& event) override {
    // Measured from where the finger went down: a move by (12, 16) is exactly 20 and still counts
    // as a tap.
    if (Distance(event.position, event.pressPosition) > 20) return;  // it was dragged
    Turn(!isUp_);
    sound_.Play("card_flip");
  }
  void DragBegan(const PointerEvent&) override { Object().MoveToFront(); }
  void Dragged(const PointerEvent& event) override {
    // Adds the finger's movement instead of taking its position, so the card stays held at the
    // point where it was touched.
    Object().SetAnchoredPosition(Object().AnchoredPosition() + event.moved);
  }

 private:
  bool isUp_ = false;
  TimelinePtr turning_;
  Sound sound_;
};

// Deals twelve cards into a fan and the others onto four piles; a tap beside them asks whether to do it again.
class DemoTable : public Component {
 protected:
  void Created() override {
    auto& art = Engine::Current().Graphics().Art();
    for (const game::Card card : game::Deck::CreateUspcc().cards) {
      cards_.push_back(&Instantiate("EngineDemoCard", *Object().FindChild("Cards")).Add<DemoCard>());
      cards_.back()->front = art.Get(table::CardPicture(card));
      cards_.back()->back = art.Get("cards/back");
    }
    popup_ = Object().FindChild("Popup");
    Object().FindChild("Velvet")->Get<Button>().clicked.SubscribeForever([this] { Ask(); });
    popup_->FindChild("Panel/Yes")->Get<Button>().clicked.SubscribeForever([this] {
      popup_->SetActive(false);
      // A deal that is still running would otherwise go on sending the same cards about beside the
      // new one.
      StopRoutines();
      StartRoutine(Deal());
    });
  }
  void Start() override { StartRoutine(Deal()); }

 private:
  void Ask() {
    popup_->SetActive(true);
    PlayTween(FadeTo(popup_->Get<CanvasGroup>(), 1, 0.15f).From(0));
    sound_.Play("popup_open");
  }

  base::Routine Deal() {
    for (auto* card : cards_) {
      card->Turn(false);
      card->FlyTo({});
    }
    // Longer than the flight of 0.4 seconds, so the deck is complete before the first card leaves
    // it.
    co_await base::Routine::Seconds(0.5);
    // Only the pointers change places; the cards themselves stay in the scene.
    std::shuffle(cards_.begin(), cards_.end(), std::mt19937(base::Context::Current().Randomness().NextBits()));
    for (std::size_t i = 0; i < cards_.size(); ++i) {
      // Twelve cards, 3.2 degrees apart, go from 17.6 to -17.6. They stand on a circle of radius
      // 1300 whose top is at y = -450; the first lands near (-393, -511).
      const float angle = 17.6f - 3.2f * float(i), radius = 1300;
      const Vector2 inFan{-std::sin(Radians(angle)) * radius, std::cos(Radians(angle)) * radius - radius - 450};
      // Card 12 starts the first pile at (-375, 500) and card 51 ends the fourth at (375, 284),
      // each row 24 lower than the one before.
      const Vector2 onPile{float(i % 4) * 250 - 375, 572 - float(i / 4) * 24};
      cards_[i]->FlyTo(i < fan ? inFan : onPile, i < fan ? angle : 0);
      if (i % 4 == 0) sound_.Play("card_deal");
      co_await base::Routine::Seconds(0.03);
    }
    for (std::size_t i = 0; i < fan; ++i) cards_[i]->Turn(true);
  }

  static constexpr std::size_t fan = 12;
  std::vector<DemoCard*> cards_;
  Ref<SceneObject> popup_;
  Sound sound_;
};

void Shoot(Engine& engine, const std::filesystem::path& folder) {
  Film film(engine, folder);
  // The three inputs come in one go, without a frame between them; the half second afterwards
  // shows what they caused.
  const auto touch = [&, middle = engine.Camera().ScreenSize() / 2](Vector2 from, Vector2 to) {
    engine.Input().Press(middle + from);
    engine.Input().Move(middle + to);
    engine.Input().Release(middle + to);
    film.Step(0.5);
  };
  film.Step(0.01);
  film.Still("1_deck");
  // Catches the deal halfway: the wait of 0.5 and 52 pauses of 0.03 take over two seconds
  // together.
  film.Step(1.4);
  film.Still("2_deal");
  film.Step(2);
  // The top card of the left pile lies at (-375, 284), so this tap turns it. The next touch drags
  // a card out of the fan, and the last one hits the bare velvet.
  touch({-375, 280}, {-375, 280});
  touch({0, -450}, {120, -50});
  film.Still("3_turned_and_dragged");
  touch({0, -900}, {0, -900});
  film.Still("4_popup");
}

}  // namespace

int main(int count, char** arguments) try {
  Vector2 pixels;
  // Both numbers of the size must be readable; with anything else a window opens.
  const bool shoots = count == 4 && std::sscanf(arguments[3], "%fx%f", &pixels.x, &pixels.y) == 2;
  const auto folders = Folders::Find("velmor_engine_demo");
  base::Context context;
  context.Log().EchoTo(true);
  // The services have to exist before the engine and are joined to it afterwards. Pictures do
  // without them.
  if (!shoots) ProvideServices(folders, {});
  Engine engine({folders.assets, shoots ? SdlDisplay::OpenOffscreen(pixels) : SdlDisplay::OpenWindow("Engine")});
  if (!shoots) JoinServices(engine);
  // Must precede the template, because the table asks for the card pictures as soon as it is
  // created.
  table::AddCardFaces(engine.Graphics().Art(), folders.assets / "art");
  engine.Templates().Instantiate("EngineDemo", engine.Scene().Root()).Add<DemoTable>();
  if (shoots)
    Shoot(engine, arguments[2]);
  else
    RunInWindow(engine);
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
