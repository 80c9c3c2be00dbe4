// What a running film costs: less than 1 ms of a frame on the main thread (Frame with a film less Frame without one),
// and a few on a worker for each of its pictures.

#include <benchmark/benchmark.h>

#include "base/worker_pool.h"
#include "engine/engine.h"
#include "engine/graphics/sdl_display.h"
#include "engine/ui/canvas.h"
#include "engine/ui/picture.h"
#include "engine/video/film.h"
#include "engine/video/video_player.h"

namespace {

using namespace engine;

constexpr auto file = "assets/films/a_trick_well_played.webm";

void Frame(benchmark::State& state) {
  base::Context context;
  Engine engine({.display = SdlDisplay::OpenForPictures()});
  auto& canvas = engine.Scene().Root().AddChild("Canvas");
  canvas.Add<Canvas>();
  auto& screen = canvas.AddChild("Film");
  screen.SetRectInParent(RectPlacement::Filling());
  auto& player = screen.Add<VideoPlayer>();
  screen.Add<Picture>().sprite = player.Target();
  player.url = file;
  engine.Step();
  for (auto _ : state) {
    if (state.range(0) && !player.IsPlaying()) player.Play();
    engine.Step();
    state.PauseTiming();
    context.Workers().Finish();
    state.ResumeTiming();
  }
}
BENCHMARK(Frame)->ArgName("film")->Arg(0)->Arg(1)->Iterations(1000)->Unit(benchmark::kMillisecond);

void MakePictures(benchmark::State& state) {
  std::int64_t pictures = 0;
  for (auto _ : state) {
    state.PauseTiming();
    Film film(file);
    state.ResumeTiming();
    while (!film.IsAtEnd()) pictures += std::int64_t(film.MakePictures(0).size());
  }
  state.SetItemsProcessed(pictures);
}
BENCHMARK(MakePictures)->Unit(benchmark::kMillisecond);

void Open(benchmark::State& state) {
  for (auto _ : state) Film film(file);
}
BENCHMARK(Open)->Unit(benchmark::kMillisecond);

}  // namespace
