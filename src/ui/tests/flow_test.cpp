/*
 * Runs the state machine with states that write down what is done to them: + for enter, - for
 * exit, ( for suspend and ) for resume. Triggers, navigation and pops ask for a change, and Story
 * gives machine and engine a few ticks to carry it out before it takes the text. A layer opened
 * from a state suspends that state, and leaving the layer resumes it. Another test counts scene
 * objects instead, to see that a state's assets come and go with it.
 */
#include "foundation/logger_factory.h"
#include "ui/flow/app_state_machine.h"
#include "ui/tests/ui_test.h"

namespace ui::flow {
namespace {

class FlowTest : public testing::UiTest {
 protected:
  struct Told : AppState {
    Told(FlowTest& test, std::string name, std::vector<AssetSource> assets = {})
        : AppState(std::move(assets)), story(test.story_), name(std::move(name)) {}
    // The mark is written before the wait, so the story shows that an entry has begun, while the
    // entry itself lasts into another frame. Exit works the same way, which leaves room for a test
    // to interfere halfway.
    base::Task<> Enter() override {
      story += "+" + name + " ";
      co_await base::NextFrame();
    }
    base::Task<> Exit() override {
      story += "-" + name + " ";
      co_await base::NextFrame();
    }
    void Suspend() override { story += "(" + name + " "; }
    void Resume() override { story += ")" + name + " "; }

    std::string& story;
    std::string name;
  };
  AppStatePtr State(std::string name, std::vector<AssetSource> assets = {}) {
    return std::make_shared<Told>(*this, std::move(name), std::move(assets));
  }
  static AppStateTriggerPtr Trigger() { return std::make_shared<AppStateTrigger>(); }
  // What has happened since the last question, a few ticks later.
  std::string Story() {
    // Tick moves the machine, and Step moves the engine, whose frames the states wait for. Four
    // rounds have to cover the longest chain below, in which a layer closes and the state under it
    // changes too.
    for (int i = 0; i < 4; ++i) {
      machine_->Tick(0.1f);
      Step();
    }
    return std::exchange(story_, {});
  }

  std::string story_;
  foundation::LoggerFactory loggers_;
  // Declared last and so destroyed first: it was given loggers_, and its states hold a reference
  // to story_.
  std::shared_ptr<AppStateMachine> machine_ = std::make_shared<AppStateMachine>(loggers_);
};

TEST_F(FlowTest, TriggersLeadThroughStatesAndLayers) {
  const auto hall = State("hall"), shop = State("shop"), help = State("help"), attic = State("attic");
  const auto buy = Trigger(), ask = Trigger(), close = Trigger(), leave = Trigger();
  // help is both where this layer begins and the state from which close leaves it.
  const auto helping = AppStateLayerBuilder(help, "Help").Exit(help, close).Build();
  const auto lobby = AppStateLayerBuilder(hall, "Lobby")
                         .Connect(hall, shop, buy)
                         .Connect(shop, *helping, ask)
                         .Connect(shop, hall, leave)
                         .Build();
  const auto closed = AppStateLayerBuilder(attic, "Attic").Build();
  // Of these three layers the last one, lobby, is where Start begins, with hall.
  machine_->AddLayers({closed, helping, lobby});
  base::Detach(machine_->Start());
  EXPECT_EQ(Story(), "+hall ");
  buy->Fire();
  EXPECT_EQ(story_, "");  // not before the next tick
  EXPECT_EQ(Story(), "-hall +shop ");
  // No connection leads to the layer of attic, and the state after it belongs to no layer at all,
  // so both are refused. help is accepted without ask being fired, because shop is connected to
  // its layer.
  EXPECT_FALSE(machine_->NavigateTo(attic));
  EXPECT_FALSE(machine_->NavigateTo(State("elsewhere")));
  EXPECT_TRUE(machine_->NavigateTo(help));
  EXPECT_EQ(Story(), "(shop +help ");
  close->Fire();
  EXPECT_EQ(Story(), "-help )shop ");
  ask->Fire();
  EXPECT_EQ(Story(), "(shop +help ");
  // The connection belongs to shop, which is suspended at this moment. The layer above is closed
  // first, shop resumes, and then shop gives way to hall.
  leave->Fire();  // below the help
  EXPECT_EQ(Story(), "-help )shop -shop +hall ");
  base::Detach(machine_->PopLayer());
  // hall leaves and enters once, not twice: the second pop arrives during the first and adds no
  // round of its own.
  base::Detach(machine_->PopLayer());  // while it leaves
  EXPECT_EQ(Story(), "-hall +hall ");
}

TEST_F(FlowTest, AStateShowsItsAssetsWhileItLasts) {
  auto& ownerOfAll = Make(R"({"rect": {}})");
  auto& onceOnly = ownerOfAll.AddChild("Firework");
  // The first source names something to be made under ownerOfAll, the second hands over an object
  // that is already there. Both go when bright ends, but only the first comes back with it, so the
  // children number 2, then 0, then 1.
  const auto bright = State("bright", {AssetSource("Darkener", ownerOfAll), AssetSource(onceOnly)}),
             dark = State("dark");
  const auto go = Trigger();
  machine_->AddLayers(
      {AppStateLayerBuilder(bright, "Light").Connect(bright, dark, go).Connect(dark, bright, go).Build()});
  base::Detach(machine_->Start());
  EXPECT_EQ(ownerOfAll.Children().size(), 2u);
  go->Fire();
  Story();
  EXPECT_EQ(ownerOfAll.Children().size(), 0u);
  go->Fire();
  Story();
  base::Detach(machine_->PopLayer());  // and begins again
  EXPECT_EQ(ownerOfAll.Children().size(), 1u);
}

TEST_F(FlowTest, OneChangeFollowsTheOther) {
  const auto hall = State("hall"), shop = State("shop"), cellar = State("cellar");
  const auto any = Trigger();
  machine_->AddLayers({AppStateLayerBuilder(hall, "House")
                           .Connect(hall, shop, any)
                           .Connect(shop, cellar, any)
                           .Connect(cellar, hall, any)
                           .Build()});
  base::Detach(machine_->Start());
  EXPECT_TRUE(machine_->IsTransitionInProgress());
  // hall is still entering, yet the request is accepted and waits its turn: hall finishes its
  // entry before it leaves for shop.
  EXPECT_TRUE(machine_->NavigateTo(shop));
  EXPECT_EQ(story_, "+hall ");
  // "+hall " appears again because the line above read the story without taking it.
  EXPECT_EQ(Story(), "+hall -hall +shop ");
  EXPECT_FALSE(machine_->IsTransitionInProgress());
}

}  // namespace
}  // namespace ui::flow
