/*
 * Exercises the game kernel: running actions, delivering their results, events and view commands,
 * switching states, registering features and asking win conditions. Small listeners append to one
 * shared string, so a single comparison shows who heard what and in which order. Several tests
 * change the listeners, or destroy the game itself, in the middle of a delivery to pin down what
 * the kernel must survive.
 */
#include <gtest/gtest.h>

#include "game/kernel/game.h"

namespace game {
namespace {

struct Played {
  int seat;
  int value;
};

class PlayNumber : public IPlayerAction<int, Played> {
 public:
  Played Execute(std::int32_t seat, const int& input) override { return {seat, input}; }
};

// It has no seat to act for, so it reports -1. Its value 0 is what the listeners write down, as in
// "c0".
class Deal : public IGameAction<Played> {
 public:
  Played Execute() override { return {-1, 0}; }
};

// Writes down what it hears; a test may add what happens then.
class Ear : public IActionHandler<Played>, public IEventHandler<int>, public ICommandHandler<int> {
 public:
  Ear(std::string name, std::string& heard) : name_(std::move(name)), heard_(heard) {}
  void Handle(const Played& played) override { Note(std::to_string(played.value)); }
  void OnEventHandler(const int& event) override { Note("e" + std::to_string(event)); }
  void OnCommand(const int& command) override { Note("c" + std::to_string(command)); }

  std::function<void()> then;

 private:
  void Note(const std::string& what) {
    // The entry is written before the hook runs, so a hook that ends the game still leaves its
    // trace.
    heard_ += name_ + what + " ";
    if (then) then();
  }

  std::string name_;
  std::string& heard_;
};

class KernelTest : public ::testing::Test {
 protected:
  std::shared_ptr<Game> game_ = std::make_shared<Game>(std::make_shared<Config>());
  // This has to be declared before the listeners, which keep a reference to it.
  std::string heard_;
  Ear a_{"a", heard_}, b_{"b", heard_}, c_{"c", heard_};
};

TEST_F(KernelTest, AnActionRunsOnlyWhileItIsAllowed) {
  auto play = [&] { return game_->actions.Execute<PlayNumber>(1, 7).has_value(); };
  // Enabling an action that is not yet registered has no lasting effect, so it must be enabled
  // again after Register.
  game_->actions.Enable<PlayNumber>();
  game_->Register(std::make_shared<PlayNumber>());
  EXPECT_FALSE(play()) << "enabled before it was registered";

  // Enables are counted: two of them less one Disable still leave the action allowed.
  game_->actions.Enable<PlayNumber>();
  game_->actions.Enable<PlayNumber>();
  game_->actions.Disable<PlayNumber>();
  EXPECT_TRUE(play());
  game_->actions.RegisterValidator<PlayNumber>([] { return false; });
  EXPECT_FALSE(play());
  // A new validator takes the place of the old one. If both were asked, the first would go on
  // refusing.
  game_->actions.RegisterValidator<PlayNumber>([] { return true; });
  EXPECT_TRUE(play());
  game_->actions.DisablePlayerActions();
  EXPECT_FALSE(play());

  // A game action needs no Enable, just registration, and DisablePlayerActions above does not stop
  // it.
  EXPECT_FALSE(game_->actions.Execute<Deal>());
  game_->Register(std::make_shared<Deal>());
  EXPECT_TRUE(game_->actions.Execute<Deal>());
}

TEST_F(KernelTest, ResultsGoToEverybodyFirstAndThenToTheActionsOwnHandlers) {
  game_->Register(std::make_shared<Deal>());
  // General handlers hear first, in the order they joined: c, then b, whose second registration is
  // ignored. The action's own handlers follow, a and b. So b is heard twice, once from each list.
  game_->actions.RegisterHandler<Deal>(a_);
  game_->actions.RegisterHandler<Deal>(b_);
  game_->actions.RegisterHandler(c_);
  game_->actions.RegisterHandler(b_);
  game_->actions.RegisterHandler(b_);
  game_->actions.Execute<Deal>();
  EXPECT_EQ(heard_, "c0 b0 a0 b0 ");

  // Who leaves or joins during a delivery doesn't change it.
  heard_.clear();
  // c hears first and takes b out, yet b still gets both of its calls in the running delivery. The
  // next delivery shows that one call removed b from both lists.
  c_.then = [&] {
    game_->actions.UnregisterHandler(b_);
    c_.then = nullptr;
  };
  game_->actions.Execute<Deal>();
  EXPECT_EQ(heard_, "c0 b0 a0 b0 ");
  heard_.clear();
  game_->actions.Execute<Deal>();
  EXPECT_EQ(heard_, "c0 a0 ");
}

TEST_F(KernelTest, EventsAndCommandsReachThoseWhoAreThere) {
  // Event subscriptions are not merged, so a hears the first event twice. Command handlers are: b
  // registers twice and hears the command once.
  game_->Subscribe(a_);
  game_->Subscribe(a_);
  game_->Register(b_);
  game_->Register(b_);
  auto gone = std::make_unique<Ear>("x", heard_);
  game_->Subscribe(*gone);
  game_->Register(*gone);
  // The listener dies without signing off, and nothing may be delivered to it afterwards.
  gone.reset();

  game_->events.Invoke(1);
  game_->views.SendCommand(2);
  game_->views.SendCommand(std::string("nobody hears this"));
  // This takes away one of a's two subscriptions, which is why event 3 is heard once.
  game_->events.UnregisterHandler(a_);
  game_->events.Invoke(3);
  EXPECT_EQ(heard_, "ae1 ae1 bc2 ae3 ");
}

TEST_F(KernelTest, AListenerMayDieOrEndTheGameDuringADelivery) {
  auto gone = std::make_unique<Ear>("x", heard_);
  game_->Register(std::make_shared<Deal>());
  game_->actions.RegisterHandler(a_);
  game_->actions.RegisterHandler(*gone);
  game_->actions.RegisterHandler<Deal>(b_);
  // The second listener and the game both go while the first is being served. The dead listener
  // must be skipped, and b, next in line, must still be reached.
  a_.then = [&] {
    gone.reset();
    game_.reset();
  };
  game_->actions.Execute<Deal>();
  EXPECT_EQ(heard_, "a0 b0 ");
}

TEST_F(KernelTest, AControllerActsForItsSeatAndOutlivesItsGame) {
  auto controller = std::make_shared<PlayerController>(2, *game_);
  game_->Register(2, controller);
  game_->Register(std::make_shared<PlayNumber>());
  EXPECT_FALSE(controller->Send<PlayNumber>(5));
  game_->actions.Enable<PlayNumber>();
  EXPECT_TRUE(controller->Send<PlayNumber>(5));
  game_->input.Send(2, 1);
  // The controller was built from a reference to the game, but must refuse to send once the game
  // is gone instead of touching it.
  game_.reset();
  EXPECT_FALSE(controller->Send<PlayNumber>(5));
}

class Second;

class First : public State {
 public:
  First(Game& game, std::string& log) : State(game), log_(log) {}
  void OnEnter() override {
    log_ += "+1 ";
    // The switch happens at once: this state is left and the next one entered before the call
    // returns, so "on" is logged after "+2".
    Parent().SwitchTo<Second>();
    log_ += "on ";
  }
  void OnExit() override {
    State::OnExit();
    log_ += "-1 ";
  }

 private:
  std::string& log_;
};

class Second : public State {
 public:
  Second(Game& game, std::string& log) : State(game), log_(log) {}
  void OnEnter() override { log_ += "+2 "; }
  void OnExit() override { log_ += "-2 "; }

 private:
  std::string& log_;
};

TEST_F(KernelTest, AStateMaySwitchWhileItIsEntered) {
  // Switching to a state that was never registered leaves the game without a current state.
  game_->states.SwitchTo<First>();
  EXPECT_EQ(game_->states.Current(), nullptr);
  auto second = std::make_shared<Second>(*game_, heard_);
  game_->Register(std::make_shared<First>(*game_, heard_));
  game_->Register(second);
  // A second state of the same type does not replace the first, as Current() shows below.
  game_->Register(std::make_shared<Second>(*game_, heard_));

  game_->states.SwitchTo<First>();
  EXPECT_EQ(game_->states.Current(), second.get());
  // Switching to the state that is already current leaves it and enters it again, giving "-2 +2".
  game_->states.SwitchTo<Second>();
  EXPECT_EQ(heard_, "+1 -1 +2 on -2 +2 ");
}

TEST_F(KernelTest, AFeatureIsFoundWhileItRegisters) {
  struct Feature : IFeature {
    // The game has to list the feature before calling this, or the lookup would find nothing.
    void Register(const Config&, Game& game) override { found = game.HasFeature<Feature>(); }
    bool found = false;
  };
  auto feature = std::make_shared<Feature>();
  game_->Register(Config(), feature);
  EXPECT_TRUE(feature->found);
}

TEST_F(KernelTest, TheFirstCompletedWinConditionAnswers) {
  struct Won : IWinCondition {
    explicit Won(int team) : winner(team) {}
    std::optional<KeyContainer> IsCompleted() override {
      if (winner < 0) return std::nullopt;
      KeyContainer result;
      result.Set("winner", winner);
      return result;
    }
    int winner;
  };
  EXPECT_FALSE(game_->rules.IsFinished());
  // The first condition is not met and the other two are; the earlier of those, with team 1, gives
  // the answer.
  game_->rules.winConditions = {std::make_shared<Won>(-1), std::make_shared<Won>(1), std::make_shared<Won>(0)};
  EXPECT_EQ(game_->rules.TryGetWinner()->Get<int>("winner"), 1);
}

}  // namespace
}  // namespace game
