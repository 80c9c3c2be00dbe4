/*
 * Checks the life of scene objects and their components: which callbacks come, in which order, and
 * what holds when a callback changes the tree it is called from. Witness components write their
 * calls into one shared list, which a test empties with Taken before it looks at the next stretch.
 * Player components carry a state of their own instead and check their transitions while a random
 * play rearranges the tree. Further tests cover routines, lookup and placement, where the expected
 * numbers follow from the parents' position, turn, scale and anchors.
 */
#include "engine/scene/scene.h"

#include <random>

#include "base/waits.h"
#include "engine/testing/engine_test.h"

namespace engine {
namespace {

using Calls = std::vector<std::string>;

// Writes down what happens to it, and does what the test wants done at that moment.
struct Witness : Component {
  // May stay null: then nothing is written, but the reaction still runs.
  Calls* calls = nullptr;
  std::string reactsTo;
  std::function<void(Witness&)> reaction;

  // Writes the call down before reacting, so whatever the reaction causes stands after it in the
  // list. While reactsTo is empty, no call matches.
  void Note(const std::string& call) {
    if (calls) calls->push_back(Name() + "." + call);
    if (call == reactsTo) reaction(*this);
  }
  void Created() override { Note("Created"); }
  void Enabled() override { Note("Enabled"); }
  void Start() override { Note("Start"); }
  void Update(float) override { Note("Update"); }
  void LateUpdate() override { Note("LateUpdate"); }
  void Resized() override { Note("Resized"); }
  void Paused(bool isPaused) override { Note(isPaused ? "Paused" : "Resumed"); }
  void Quitting() override { Note("Quitting"); }
  void Disabled() override { Note("Disabled"); }
  void Destroyed() override { Note("Destroyed"); }
};

class SceneTest : public testing::EngineTest {
 protected:
  // A parent with two children that isn't in the scene yet.
  std::shared_ptr<SceneObject> Family() {
    // Outside the scene nobody has heard Created yet, so a test can still set a reaction to it.
    auto parent = GetScene().MakeDetached("P");
    AddWitness(*parent);
    AddWitness(parent->AddChild("A"));
    AddWitness(parent->AddChild("B"));
    return parent;
  }
  Witness& AddWitness(SceneObject& object) {
    auto witness = std::make_unique<Witness>();
    // Set before Attach, so that calls made while attaching are written down too.
    witness->calls = &calls;
    return static_cast<Witness&>(object.Attach(std::move(witness)));
  }
  Witness& Add(std::string name) { return AddWitness(Root().AddChild(std::move(name))); }
  // A witness has one reaction, and setting another replaces it.
  void React(Witness& witness, std::string call, std::function<void(Witness&)> reaction) {
    witness.reactsTo = std::move(call);
    witness.reaction = std::move(reaction);
  }
  // Leaves an empty list behind, so the next comparison sees just the calls made since.
  Calls Taken() { return std::exchange(calls, {}); }

  Calls calls;
};

TEST_F(SceneTest, CallsEverybodyInOrder) {
  auto family = Family();
  family->FindChild("B")->SetActive(false);
  EXPECT_EQ(Taken(), Calls{});

  family->SetParent(Root());
  // Everybody is created before anybody is enabled, parents first. B is inactive and isn't even
  // created yet; Start waits for the next frame.
  EXPECT_EQ(Taken(), (Calls{"P.Created", "A.Created", "P.Enabled", "A.Enabled"}));
  Step();
  EXPECT_EQ(Taken(), (Calls{"P.Start", "A.Start", "P.Update", "A.Update", "P.LateUpdate", "A.LateUpdate"}));

  family->FindChild("B")->SetActive(true);
  EXPECT_EQ(Taken(), (Calls{"B.Created", "B.Enabled"}));
  family->SetActive(false);
  EXPECT_EQ(Taken(), (Calls{"P.Disabled", "A.Disabled", "B.Disabled"}));
  Step();
  EXPECT_EQ(Taken(), Calls{});

  family->SetActive(true);
  // Created comes once in a life, so coming back brings Enabled alone.
  EXPECT_EQ(Taken(), (Calls{"P.Enabled", "A.Enabled", "B.Enabled"}));
  GetEngine().SetPaused(true);
  EXPECT_EQ(Taken(), (Calls{"P.Paused", "A.Paused", "B.Paused"}));

  GetEngine().Shutdown();
  // Each stage passes through the whole tree before the next begins, so nobody is destroyed while
  // another is still enabled.
  EXPECT_EQ(Taken(), (Calls{"P.Quitting", "A.Quitting", "B.Quitting", "P.Disabled", "A.Disabled", "B.Disabled",
                            "P.Destroyed", "A.Destroyed", "B.Destroyed"}));
}

TEST_F(SceneTest, DestroysAtTheEndOfTheFrame) {
  auto& witness = Add("A");
  const Ref<Witness> ref = witness;
  Step();
  Taken();

  React(witness, "Update", [&](Witness& self) {
    self.Object().Destroy();
    EXPECT_TRUE(ref) << "until the end of the frame";
    EXPECT_TRUE(Root().Children().empty());
    EXPECT_EQ(self.Object().Parent(), &Root());
  });
  // Keep holds the memory beyond destruction, while ref tells whether the component still lives.
  const auto kept = ref.Keep();
  Step();
  // There is no LateUpdate: whoever is destroyed in Update takes no further part in the frame.
  EXPECT_EQ(Taken(), (Calls{"A.Update", "A.Disabled", "A.Destroyed"}));
  EXPECT_FALSE(ref);
  EXPECT_THROW(ref->Name(), Destroyed);
  EXPECT_THROW(Ref<Witness>()->Name(), std::logic_error) << "which was never set";
  EXPECT_EQ(kept->Name(), "A") << "what is kept can still be read";
  // On an object that is kept but destroyed, these calls reach no component any more.
  kept->Object().SetActive(true);
  kept->Object().Destroy();
  Step();
  EXPECT_EQ(Taken(), Calls{});
}

// Runs sixteen rounds: for eight callbacks, A destroys its parent either at the end of the frame
// or at once. Whichever way it goes, A must hear Created and Destroyed exactly once.
TEST_F(SceneTest, SurvivesDestructionInsideAnyCallback) {
  for (const std::string call :
       {"Created", "Enabled", "Start", "Update", "LateUpdate", "Disabled", "Destroyed", "Resized"}) {
    for (const bool atOnce : {false, true}) {
      SCOPED_TRACE(call + (atOnce ? " at once" : ""));
      auto family = Family();
      const Ref<SceneObject> parent = *family, sibling = *family->FindChild("B");
      family->FindChild("A")->SetRectInParent({});
      React(family->FindChild("A")->Get<Witness>(), call, [&](Witness&) {
        // Using a reference to something destroyed throws, so this asks first.
        if (!parent) return;
        atOnce ? parent->DestroyNow() : parent->Destroy();
      });
      // The temporary pointer holds the family until SetParent returns; afterwards the test owns
      // none of it.
      std::exchange(family, nullptr)->SetParent(Root());
      Step();
      // Sets off the rounds for Disabled and Destroyed, if the family has lived so long. The
      // reaction to Disabled can destroy the parent, so the next line asks again.
      if (parent) parent->FindChild("A")->SetActive(false);
      if (parent) parent->Destroy();
      Step();
      EXPECT_FALSE(parent);
      EXPECT_FALSE(sibling);
      EXPECT_EQ(std::count(calls.begin(), calls.end(), "A.Created"), 1);
      EXPECT_EQ(std::count(calls.begin(), calls.end(), "A.Destroyed"), 1);
      Taken();
    }
  }
}

TEST_F(SceneTest, GoesOnAfterAnErrorInACallback) {
  React(Add("Bad"), "Update", [](Witness&) { throw std::runtime_error("no luck"); });
  Add("Good");
  Step();
  // The last entry shows that the neighbour still got its turn and that the later stage of the
  // frame still ran.
  EXPECT_EQ(calls.back(), "Good.LateUpdate");
  ExpectException("Scene/Bad: Update");
}

TEST_F(SceneTest, StartsWhoeverIsMadeByAStartInTheSameFrame) {
  React(Add("A"), "Start", [&](Witness&) { Add("B"); });
  Step();
  EXPECT_NE(std::find(calls.begin(), calls.end(), "B.Update"), calls.end());
}

// Whatever callbacks do to the tree, every component hears of its life in the right order.
struct Player : Component {
  // New until Created, then Off and On by turns, and Gone at last, which is reached from Off
  // alone. An enabled player must therefore hear Disabled before Destroyed.
  enum State { New, Off, On, Gone } state = New;
  bool hasStarted = false;
  std::function<void(SceneObject&)>* play = nullptr;

  // The state changes before play runs, because play can switch off or destroy this very player
  // and so come back to Go from within. The pointer to play must be set by then.
  void Go(bool isRight, State next) {
    EXPECT_TRUE(isRight) << Name() << " went from " << state << " to " << next;
    state = next;
    (*play)(Object());
  }
  void Created() override { Go(state == New, Off); }
  void Enabled() override { Go(state == Off, On); }
  void Start() override {
    // Remembered for good: switching off and on again must not bring a second Start.
    EXPECT_FALSE(std::exchange(hasStarted, true));
    Go(state == On, On);
  }
  void Update(float) override { Go(state == On && hasStarted, On); }
  void Disabled() override { Go(state == On, Off); }
  void Destroyed() override { Go(state == Off, Gone); }
};

TEST_F(SceneTest, AnyPlayWithTheTreeLeavesItInOrder) {
  // A fixed seed gives the same sequence in every run, so a failure can be repeated.
  std::mt19937 random(1);
  int depth = 0, count = 0;
  std::vector<Ref<SceneObject>> all{Root()};
  // Does one random thing to the tree. The test calls it once a frame and the players call it from
  // inside their callbacks, so a change made here can set off callbacks that come back here.
  std::function<void(SceneObject&)> play = [&](SceneObject& self) {
    // Three calls in four do nothing, and at most four can be nested; otherwise one change could
    // set off others without end.
    if (random() % 4 || depth > 3) return;
    ++depth;
    std::erase_if(all, [](const auto& each) { return !each; });
    // A copy, since the changes below can come back here and reshape the list.
    const auto other = all[random() % all.size()];
    // The root itself is never destroyed, moved or switched. It gets the cases that work on
    // others: destroy one, toggle one, which is twice as likely, or build one, as 9 falls to the
    // default.
    constexpr int forRoot[] = {3, 4, 4, 9};
    switch (&self == &Root() ? forRoot[random() % 4] : int(random() % 12)) {
      case 0:
        self.Destroy();
        break;
      case 1:
        self.DestroyNow();
        break;
      case 2:
        self.SetActive(!self.IsActiveSelf());
        break;
      case 3:
        if (other && other != &Root()) other->Destroy();
        break;
      case 4:
        if (other && other != &Root()) other->SetActive(!other->IsActiveSelf());
        break;
      case 5:
        // SetParent throws when an object is to go below its own descendant.
        if (other && !other->IsWithin(self)) self.SetParent(*other);
        break;
      case 6:
        if (auto* player = self.Find<Player>()) player->SetEnabled(!player->IsEnabled());
        break;
      case 7:
        if (auto* player = self.Find<Player>()) player->Destroy();
        break;
      default:
        // Keeps the tree from growing without end, as 8 to 11 all come here, which is one choice
        // in three.
        if (all.size() > 60) break;
        auto made = GetScene().MakeDetached(std::to_string(++count));
        // One player for the new object itself and one for each of its two children.
        for (int i = 0; i < 3; ++i) {
          auto player = std::make_unique<Player>();
          player->play = &play;
          (i ? made->AddChild("c") : *made).Attach(std::move(player));
        }
        all.emplace_back(*made);
        made->SetParent(*other);
    }
    --depth;
  };
  for (int frame = 0; frame < 5000; ++frame) {
    // Keeps things moving even when no player is left to call it.
    play(Root());
    Step();
  }
  // Guards against a play that has died down and so checks next to nothing.
  EXPECT_GT(count, 500);
  // Shuts down while play and its list still exist, because the players' last callbacks use them.
  GetEngine().Shutdown();
}

// Counts how far its coroutines get, so a test can tell what still runs once the component is
// switched off or destroyed.
struct Ticking : Component {
  int ticks = 0;
  int after = 0;
  base::Completion<> closed{*this};

  base::Routine Tick() {
    for (;;) {
      ++ticks;
      co_await base::Routine::Frame();
    }
  }
  base::Task<> WaitForClose() {
    co_await closed.Get();
    ++after;
  }
  // Leaves 1 or 2 behind, to tell whether it went on with the component alive or gone.
  base::Task<> Linger() {
    co_await base::NextFrame();
    after = IsAlive() ? 1 : 2;
  }
};

TEST_F(SceneTest, EndsRoutinesWithTheirComponentAndKeepsTheMemoryOfTasks) {
  auto& ticking = Root().AddChild("A").Add<Ticking>();
  Step();
  ticking.StartRoutine(ticking.Tick());
  EXPECT_EQ(ticking.ticks, 1) << "the first step runs inside the call";
  Step();
  Step();
  EXPECT_EQ(ticking.ticks, 3);
  // Switching off ends the routine for good. Switching on again doesn't bring it back, so the
  // count stays at 3.
  ticking.Object().SetActive(false);
  ticking.Object().SetActive(true);
  Step();
  EXPECT_EQ(ticking.ticks, 3);

  const auto kept = Ref<Ticking>(ticking).Keep();
  base::Detach(ticking.WaitForClose());
  base::Detach(ticking.Linger());
  ticking.Object().DestroyNow();
  Step();
  // Linger went on after the destruction and wrote 2 into memory that was still held. Had
  // WaitForClose gone on after it, this would be 3.
  EXPECT_EQ(kept->after, 2);
}

TEST_F(SceneTest, ARoutineThatWaitsForAFrameGoesOnInTheNext) {
  auto& ticking = Root().AddChild("A").Add<Ticking>();
  React(Add("B"), "Update", [&](Witness& self) {
    // Otherwise the next update of B would start a second routine and the count would run ahead.
    self.reactsTo.clear();
    ticking.StartRoutine(ticking.Tick());
  });
  Step();
  EXPECT_EQ(ticking.ticks, 1);
  Step();
  EXPECT_EQ(ticking.ticks, 2);
}

TEST_F(SceneTest, RemovesASingleComponent) {
  auto& witness = Add("A");
  auto& object = witness.Object();
  Step();
  Taken();
  witness.Destroy();
  // Lookup forgets the component at once, while its last callbacks wait for the end of the frame.
  EXPECT_EQ(object.Find<Witness>(), nullptr);
  Step();
  EXPECT_EQ(Taken(), (Calls{"A.Disabled", "A.Destroyed"}));
  EXPECT_TRUE(object.Components().empty());
}

TEST_F(SceneTest, FindsObjectsAndComponents) {
  auto& panel = Root().AddChild("Panel");
  auto& title = panel.AddChild("Title");
  auto& hidden = panel.AddChild("Hidden");
  hidden.SetActive(false);
  AddWitness(title);
  AddWitness(hidden);

  EXPECT_EQ(Root().FindChild("Panel/Title"), &title);
  EXPECT_EQ(Root().FindChild("Panel/Nothing"), nullptr);
  EXPECT_EQ(title.FindAbove<Ticking>(), nullptr);
  EXPECT_EQ(panel.FindAllBelow<Witness>().size(), 1u);
  EXPECT_EQ(panel.FindAllBelow<Witness>(Search::InactiveToo).size(), 2u);
  EXPECT_EQ(GetScene().Running<Witness>().size(), 1u);
  hidden.SetActive(true);
  EXPECT_EQ(GetScene().Running<Witness>().size(), 2u);
  EXPECT_EQ(GetScene().FindObject("Hidden"), &hidden);
  // The back is index 0, so Title moves from 0 to 1.
  hidden.MoveToBack();
  EXPECT_EQ(title.SiblingIndex(), 1);
  EXPECT_THROW(panel.SetParent(title), std::logic_error);
}

TEST_F(SceneTest, KeepsTheWorldPlacementWhenTheParentChanges) {
  auto& turned = Root().AddChild("Turned");
  turned.SetRotation({0, 0, 90});
  turned.SetPosition({1, 0, 0});
  turned.SetScale(2);
  auto& card = Root().AddChild("Card");
  card.SetPosition({3, 4, 5});

  // Seen from its new parent, the card lies at (2, 4). Turned back by 90 degrees and halved, that
  // makes (2, -1) in local terms.
  card.SetParent(turned);
  EXPECT_LT(Distance(card.WorldPosition(), {3, 4, 5}), 1e-4f);
  EXPECT_NEAR(card.Rotation().z, -90, 1e-3f);
  turned.SetPosition({2, 0, 0});
  EXPECT_LT(Distance(card.WorldPosition(), {4, 4, 5}), 1e-4f);
  // Here the local values stay instead: the 0.5 that made up for the parent's scale of 2 remains.
  card.SetParent(Root(), Keep::LocalPlacement);
  EXPECT_NEAR(card.Scale().x, 0.5f, 1e-4f);
  card.SetWorldPosition({1, 1, 1});
  EXPECT_EQ(card.Position(), Vector3(1, 1, 1));
}

TEST_F(SceneTest, ASizeThatIsRightStaysAsItIs) {
  auto& object = Root().AddChild("A");
  object.SetRectInParent({});
  for (float size = 1; size < 200; size *= 1.0371f) {
    // Setting the size twice lets rounding settle; from then on the same size must leave the
    // placement exactly equal.
    for (int time = 0; time < 2; ++time) object.SetSize({size, 100 / size});
    const auto settled = object.RectInParent();
    object.SetSize({size, 100 / size});
    EXPECT_EQ(object.RectInParent(), settled) << size;
  }
}

TEST_F(SceneTest, PlacesRectanglesByTheirAnchors) {
  auto& canvas = Root().AddChild("Canvas");
  canvas.SetRectInParent({.size = {1000, 2000}});
  auto& filling = canvas.AddChild("Filling");
  // The margins are left, top, right and bottom: 1000 - 10 - 30 = 960 wide and 2000 - 20 - 40 =
  // 1940 high.
  filling.SetRectInParent(RectPlacement::Filling({10, 20, 30, 40}));
  auto& corner = filling.AddChild("Corner");
  corner.SetRectInParent({.anchorMin = {1, 1}, .anchorMax = {1, 1}, .pivot = {1, 1}, .size = {100, 50}});
  AddWitness(filling);
  Step();
  EXPECT_EQ(std::count(calls.begin(), calls.end(), "Filling.Resized"), 1);

  EXPECT_EQ(filling.Size(), Vector2(960, 1940));
  // The corner sits at its parent's upper right, which is 500 - 30 = 470 and 1000 - 20 = 980 from
  // the middle of the canvas.
  EXPECT_EQ(corner.WorldCorners()[2], Vector3(470, 980, 0));
  // Half of 800 less the margin of 30 puts the right edge at 370, and the position is right
  // without a step.
  canvas.SetSize({800, 2000});
  EXPECT_EQ(corner.WorldPosition(), Vector3(370, 980, 0));
  Step();
  EXPECT_EQ(std::count(calls.begin(), calls.end(), "Filling.Resized"), 2);

  corner.SetWorldPosition({0, 0, 0});
  EXPECT_EQ(corner.AnchoredPosition(), Vector2(-370, -980));
  corner.SetAnchoredPosition({-10, -10});
  // Counted from the anchor at (370, 980), ten to the left and ten down.
  EXPECT_EQ(corner.WorldPosition(), Vector3(360, 970, 0));
}

}  // namespace
}  // namespace engine
