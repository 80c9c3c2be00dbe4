// A frame of a full table: 52 cards in flight, 150 elements of the interface and 19 texts, all seen. Its goal is 1 ms.

#include <benchmark/benchmark.h>

#include "engine/engine.h"
#include "engine/space/box_collider.h"
#include "engine/space/sprite_renderer.h"
#include "engine/ui/canvas.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"

namespace {

using namespace engine;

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
  card.Add<Flight>().time = float(order);
  card.Add<SortingGroup>().sorting.order = order;
  card.Add<BoxCollider>().size = {2, 3, 0};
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
  for (auto _ : state) engine.Templates().Instantiate("Button", engine.Scene().Root()).DestroyNow();
}
BENCHMARK(ButtonFromTemplate)->Unit(benchmark::kMicrosecond);

}  // namespace
