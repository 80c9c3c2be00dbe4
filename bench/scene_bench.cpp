// A frame of a full table: 52 cards in flight, 150 elements of the interface and 19 texts, all seen. Its goal is 1 ms.

#include <benchmark/benchmark.h>

#include "engine/engine.h"
#include "engine/movement/particles.h"
#include "engine/space/box_collider.h"
#include "engine/space/sprite_renderer.h"
#include "engine/ui/canvas.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"

namespace {

using namespace engine;

// Position and rotation follow from the time alone. The path is an ellipse: at 0 the card is at
// (0, 8, -1), and a quarter of the way round, after about 1.6 seconds, at (5, 0, -1). So no card
// rests while frames are measured.
struct Flight : Component {
  float time = 0;
  void Update(float seconds) override {
    time += seconds;
    Object().SetPosition({std::sin(time) * 5, std::cos(time) * 8, -1});
    Object().SetRotation({0, time * 90, time * 30});
  }
};

void AddCard(SceneObject& table, int order) {
  auto& card = table.AddChild("Card");
  // The order is also a head start in seconds, which spreads the cards over the ellipse.
  card.Add<Flight>().time = float(order);
  card.Add<SortingGroup>().sorting.order = order;
  card.Add<BoxCollider>().size = {2, 3, 0};
  // Three sprites of one size on top of each other, which makes 156 for the 52 cards.
  for (const char* picture : {"cards/spades", "white", "white"}) {
    auto& part = card.AddChild("Part").Add<SpriteRenderer>();
    part.sprite = Engine::Current().Graphics().Art().Get(picture);
    part.size = {2, 3};
  }
}

void AddInterface(SceneObject& canvas) {
  canvas.Add<Canvas>();
  for (int i = 0; i < 150; ++i) {
    auto& element = canvas.AddChild("Element");
    element.SetRectInParent(RectPlacement::Filling({10, 10, 10, 10}));
    element.Add<Picture>();
    // Only multiples of 8 go on to a label: 0, 8 and so on up to 144, which makes the 19 texts.
    if (i % 8) continue;
    auto& label = element.AddChild("Label");
    label.SetRectInParent(RectPlacement::Filling());
    label.Add<Text>().text = "Score " + std::to_string(i);
  }
}

void FullTable(benchmark::State& state) {
  base::Context context;
  Engine engine{EngineOptions{}};
  for (int i = 0; i < 52; ++i) AddCard(engine.Scene().Root(), i);
  AddInterface(engine.Scene().Root().AddChild("Canvas"));
  // Keeps whatever only the first frame has to do out of the measured time.
  engine.Step();
  for (auto _ : state) engine.Step();
}
BENCHMARK(FullTable)->Unit(benchmark::kMicrosecond);

void ButtonFromTemplate(benchmark::State& state) {
  base::Context context;
  Engine engine{EngineOptions{}};
  engine.Templates().Add("Button", R"json({
    "rect": {"size": [300, 120]}, "components": [{"type": "engine.Picture"}, {"type": "engine.Button"}],
    "children": [{"name": "Label", "rect": {"anchorMin": [0, 0], "anchorMax": [1, 1], "size": [0, 0]},
                  "components": [{"type": "engine.Text", "text": "OK", "size": 40, "color": "#FFFFFF"}]}]})json");
  // Destroyed within the iteration, so the time covers both making and removing, and the root
  // doesn't fill up with buttons.
  for (auto _ : state) engine.Templates().Instantiate("Button", engine.Scene().Root()).DestroyNow();
}
BENCHMARK(ButtonFromTemplate)->Unit(benchmark::kMicrosecond);

// What moves, without what it is drawn with. The goal for 1,000 tweens is 200 microseconds.
void Tweens(benchmark::State& state) {
  base::Context context;
  Engine engine{EngineOptions{}};
  for (int i = 0; i < 1000; ++i) {
    auto& card = engine.Scene().Root().AddChild("Card");
    const auto timeline = MakeTimeline();
    // Endless, since a move of one second would be over after 60 iterations and the rest would
    // measure nothing.
    timeline->Append(MoveTo(card, {1, 2, 3}, 1)).SetLoops(endless, Loop::BackAndForth).Play();
  }
  for (auto _ : state) {
    // The frame is begun by hand, as only the movement is stepped here and not the engine.
    context.BeginFrame(1.0 / 60);
    engine.Movement().Step();
  }
}
BENCHMARK(Tweens)->Unit(benchmark::kMicrosecond);

void Particles(benchmark::State& state) {
  base::Context context;
  Engine engine{EngineOptions{}};
  auto& effect = engine.Scene().Root().AddChild("Effect");
  auto& emitter = effect.Add<ParticleEmitter>();
  effect.Add<ParticleRenderer>();
  emitter.loops = true;
  emitter.rate = emitter.maximum = 1000;
  // Lets the particles gather before the time counts; the counter below tells how many there were
  // in the end.
  for (int frame = 0; frame < 120; ++frame) engine.Step();
  for (auto _ : state) engine.Step();
  state.counters["particles"] = double(emitter.Particles().size());
}
BENCHMARK(Particles)->Unit(benchmark::kMicrosecond);

}  // namespace
