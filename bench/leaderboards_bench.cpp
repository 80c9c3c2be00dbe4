// What the ranking of a competition costs: the worst frame while it opens, and each while it is scrolled.

#include "device/register_components.h"
#include "engine/texts/texts.h"
#include "engine/ui/canvas.h"
#include "leaderboards/ranking/leaderboard_widget.h"
#include "leaderboards/ranking/progress_leaderboard_animation_controller.h"
#include "leaderboards/register_components.h"
#include "meta/testing/fixed_avatars.h"
#include "opening.h"
#include "ui/register_components.h"

namespace {

// Holds a scene with one ranking widget that can be made, shown, scrolled and destroyed. Make has
// to come before Show, and Show before ScrollOn, for they work on the widget that Make leaves in
// widget_.
class Panel {
 public:
  Panel() {
    context_.Set(std::make_shared<engine::Texts>("assets/texts"));
    engine_ = std::make_unique<engine::Engine>(engine::EngineOptions{});
    ui::RegisterComponents(engine_->Types());
    device::RegisterComponents(engine_->Types());
    leaderboards::RegisterComponents(engine_->Types());
    screen_ = engine_->Scene().Root().AddChild("Screen");
    screen_->Add<engine::Canvas>();
    // Fifty players whose points fall with the rank, from 499 for the first to 450 for the last.
    // The avatars repeat after twelve, rank 12 taking number 0, so at least twelve are needed.
    for (std::int32_t rank = 1; rank <= 50; ++rank)
      ranking_[rank] = {"Player " + std::to_string(rank), avatars_.avatars[std::size_t(rank) % 12].name, rank,
                        500 - rank};
  }

  // As on the game screen, where it waits for the end of a game.
  void Make() {
    widget_ = engine::Instantiate("LeaderboardWidget", *screen_).Get<leaderboards::LeaderboardWidget>();
    widget_->Object().SetActive(false);
    // Gives the hidden widget twenty frames, so that the work of making it does not fall into the
    // opening.
    for (int frame = 0; frame < 20; ++frame) engine_->Step();
  }
  void Show() {
    widget_->Object().SetActive(true);
    widget_->Object().Get<leaderboards::ProgressLeaderboardAnimationController>().content->alpha = 1;
    widget_->Init(ranking_, avatars_, 25);
  }
  double OpenAndClose() {
    Make();
    // Only Show is handed over to be measured; Make is already done.
    const double worst = WorstFrame(*engine_, [this] { Show(); });
    widget_->Object().Destroy();
    // A frame for the removal, so that it does not weigh on the next opening.
    engine_->Step();
    return worst;
  }
  void ScrollOn() {
    auto& list = *widget_->list;
    // Moves on by 40 and goes back to the top once the end is reached. With a maximum of 100 the
    // calls ask for 40, 80, 120 and then 0.
    list.SetScroll(list.Scroll() < list.GetMaxScroll() ? list.Scroll() + 40 : 0);
    engine_->Step();
  }

 private:
  base::Context context_;
  meta::testing::FixedAvatars avatars_;
  leaderboards::Ranking ranking_;
  std::unique_ptr<engine::Engine> engine_;
  engine::Ref<engine::SceneObject> screen_;
  engine::Ref<leaderboards::LeaderboardWidget> widget_;
};

void OpenRanking(benchmark::State& state) {
  Panel panel;
  MeasureOpening(state, [&] { return panel.OpenAndClose(); });
}
BENCHMARK(OpenRanking)->Unit(benchmark::kMillisecond)->Iterations(50);

void ScrollRanking(benchmark::State& state) {
  Panel panel;
  panel.Make();
  panel.Show();
  // Scrolls 300 frames beforehand, so that what is needed only at first is not timed.
  for (int frame = 0; frame < 300; ++frame) panel.ScrollOn();
  for (auto _ : state) panel.ScrollOn();
}
BENCHMARK(ScrollRanking)->Unit(benchmark::kMicrosecond);

}  // namespace
