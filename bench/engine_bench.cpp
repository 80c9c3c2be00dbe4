// What drawing costs: collecting a full table, showing it, and making all pictures at the start.

#include <SDL.h>
#include <benchmark/benchmark.h>

#include "base/context.h"
#include "engine/engine.h"
#include "engine/graphics/graphics.h"
#include "engine/graphics/recording_display.h"
#include "engine/graphics/sdl_display.h"
#include "engine/space/sprite_renderer.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"
#include "table/card_faces.h"

using namespace engine;

namespace {

// Size of the painted area, and of the offscreen displays as well.
constexpr Vector2 canvas{1080, 2340};

// Draws a fixed picture of 150 interface elements, the cards and 20 texts straight through the
// Painter, without a scene. The display is handed in, so the same drawing can be merely recorded
// or really shown.
class FullTable {
 public:
  explicit FullTable(std::unique_ptr<IDisplay> display) : graphics_(std::move(display), "assets/art") {
    // The faces must be added before the names are gone through, for the loop below finds the
    // cards by "_of_" in their names.
    table::AddCardFaces(graphics_.Art(), "assets/art");
    graphics_.Fit(1);
    for (const std::string& name : graphics_.Art().Names()) {
      if (name.find("_of_") != name.npos) cards_.push_back(graphics_.Art().Get(name));
      // Draw takes the remainder by the size of elements_, so at least one name has to pass this
      // test.
      if (name.starts_with("parts/") && !name.ends_with("/table")) elements_.push_back(graphics_.Art().Get(name));
    }
    for (int i = 0; i < 20; ++i)
      texts_.push_back(graphics_.Texts().Layout("Round " + std::to_string(i) + ": 250 points", {}, {500, 60}));
  }

  // Collects the whole picture anew at each call and returns the painter's own frame by reference,
  // not a copy.
  const Frame& Draw() {
    Painter& painter = graphics_.Canvas();
    painter.Begin(canvas);
    for (std::size_t i = 0; i < 150; ++i) painter.Draw(*elements_[i % elements_.size()], Spot(i, {120, 90}));
    for (std::size_t i = 0; i < cards_.size(); ++i) {
      // The depth is the card's index, so no two cards share one. The scale of 0.7 turns the 250
      // by 350 rectangle into 175 by 245.
      painter.SetTransform(Matrix4::Of({Spot(i, {}).Min(), {0, 0, float(i)}, {0.7f, 0.7f, 1}}));
      painter.Draw(*cards_[i], {-125, -175, 250, 350});
    }
    // Otherwise the texts would be drawn with the place and scale of the last card.
    painter.SetTransform({});
    for (std::size_t i = 0; i < texts_.size(); ++i) texts_[i].Draw(painter, Spot(i, {}).Min());
    return painter.Drawn();
  }

  void Show() {
    Draw();
    graphics_.Show();
  }
  // All pictures are made and in their places: the first frame has others.
  void Settle() {
    Show();
    Show();
  }
  IDisplay& Display() { return graphics_.Display(); }
  // As if the window had changed: whatever is drawn is made again.
  void Forget(float pixelsPerUnit) { graphics_.Art().FindPlaces(pixelsPerUnit); }

 private:
  // Scatters things over the canvas without chance, so that each run draws the same. For i = 10
  // the corner is (970 % 900, 2110 % 2100) = (70, 10).
  static Rect Spot(std::size_t i, Vector2 size) { return {float(i * 97 % 900), float(i * 211 % 2100), size.x, size.y}; }

  Graphics graphics_;
  std::vector<SpritePtr> cards_, elements_;
  std::vector<TextLayout> texts_;
};

void CollectFullTable(benchmark::State& state) {
  base::Context context;
  FullTable table(std::make_unique<RecordingDisplay>());
  for (auto _ : state) benchmark::DoNotOptimize(table.Draw().vertices.data());
  // The counters come from further drawings after the loop, which are not timed.
  state.counters["batches"] = double(table.Draw().batches.size());
  state.counters["vertices"] = double(table.Draw().vertices.size());
}
BENCHMARK(CollectFullTable)->Unit(benchmark::kMicrosecond);

void ShowFullTable(benchmark::State& state) {
  base::Context context;
  FullTable table(SdlDisplay::OpenOffscreen(canvas));
  table.Settle();
  for (auto _ : state) table.Show();
}
BENCHMARK(ShowFullTable)->Unit(benchmark::kMillisecond)->UseRealTime();

// What a game that is left costs beside its next frame.
void KeepFullTable(benchmark::State& state) {
  base::Context context;
  FullTable table(SdlDisplay::OpenOffscreen(canvas));
  table.Settle();
  // Draws the table again and hands that frame to the display to keep. As Show draws too, an
  // iteration here collects the table twice, which counts when it is compared with ShowFullTable.
  const auto kept = [&] { return table.Display().Keep(table.Draw()); };
  for (auto _ : state) {
    benchmark::DoNotOptimize(kept());
    table.Show();
  }
}
BENCHMARK(KeepFullTable)->Unit(benchmark::kMillisecond)->UseRealTime();

// The same triangles in one call each frame, with nothing of ours around it.
void ShowFullTableBare(benchmark::State& state) {
  base::Context context;
  FullTable table(SdlDisplay::OpenOffscreen(canvas));
  table.Settle();
  // Refers to the painter's frame, so the table must not draw again before the vertices and
  // indices below are copied.
  const Frame& frame = table.Draw();
  const Vector2 size = frame.batches.at(0).texture->Size();
  // The cast holds only because this table was made with an SdlDisplay, a few lines above.
  SDL_Renderer* renderer = SDL_GetRenderer(static_cast<SdlDisplay&>(table.Display()).Window());
  // One texture, as large as that of the first batch, stands for the textures of all batches, so
  // that a single call can draw everything.
  SDL_Texture* texture =
      SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, int(size.x), int(size.y));
  SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
  SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);

  std::vector<SDL_Vertex> vertices;
  std::vector<int> indices;
  // SDL counts y from the top, the engine from the bottom: y = 0 becomes 2340. All vertices are
  // made white, whatever colour they had.
  for (const Vertex& v : frame.vertices)
    vertices.push_back({{v.position.x, canvas.y - v.position.y}, {255, 255, 255, 255}, {v.texture.x, v.texture.y}});
  // Indices count from the first vertex of their batch, but one call needs them to count from the
  // start of the list. With firstVertex 100, index 2 becomes 102.
  for (const Frame::Batch& batch : frame.batches)
    for (int i = 0; i < batch.indexCount; ++i)
      indices.push_back(batch.firstVertex + frame.indices[std::size_t(batch.firstIndex + i)]);

  for (auto _ : state) {
    SDL_RenderClear(renderer);
    SDL_RenderGeometry(renderer, texture, vertices.data(), int(vertices.size()), indices.data(), int(indices.size()));
    SDL_RenderPresent(renderer);
    // Without a window the driver carries out its commands only when somebody wants to see what they gave.
    const SDL_Rect corner{0, 0, 1, 1};
    std::uint32_t pixel = 0;
    SDL_RenderReadPixels(renderer, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, sizeof pixel);
  }
  SDL_DestroyTexture(texture);
}
BENCHMARK(ShowFullTableBare)->Unit(benchmark::kMillisecond)->UseRealTime();

// A whole frame of the engine at such a table: what moves, the layouts, and everything drawn into batches.
class TableScene {
 public:
  TableScene() : engine_({}) {
    // AddCard is called for the names found in the art, so the faces have to be there first.
    table::AddCardFaces(engine_.Graphics().Art(), "assets/art");
    auto& canvas = engine_.Scene().Root().AddChild("Canvas");
    canvas.Add<Canvas>().sorting = {SortingLayer::Ui, 0};
    canvas.Add<InputReceiver>();
    for (int i = 0; i < 15; ++i) AddRow(canvas, i);
    for (const std::string& name : engine_.Graphics().Art().Names())
      if (name.find("_of_") != name.npos) AddCard(name);
    // Takes the first frame before any timing, so that what only a new scene needs is not
    // measured.
    engine_.Step();
  }

  void Step() {
    // Turning the cards a little in each frame keeps the scene from standing still.
    for (auto* card : moving_) card->SetRotation(card->Rotation() + Vector3{0, 0, 1});
    engine_.Step();
  }
  double VertexCount() { return double(engine_.Graphics().Canvas().Drawn().vertices.size()); }
  // What an idle layout never does.
  void LayOut() {
    // The size changes at each call, from 42 to 40 and back to 42, so no text can keep the layout
    // of the frame before.
    for (auto* text : texts_) text->size = text->size == 42 ? 40 : 42;
  }

 private:
  // Fifteen rows of ten pictures make 150, as many as FullTable has elements. They lie 140 apart
  // around the middle: row 0 at -980, row 7 at 0, row 14 at 980.
  void AddRow(SceneObject& canvas, int row) {
    auto& object = canvas.AddChild("Row");
    object.SetRectInParent({.position = {0, float(row - 7) * 140}, .size = {1000, 120}});
    object.Add<RowLayout>().spacing = 8;
    for (int i = 0; i < 10; ++i) {
      auto& item = object.AddChild("Item");
      item.SetRectInParent({.size = {80, 80}});
      item.Add<Picture>().sprite = engine_.Graphics().Art().Get("parts/icons/star");
      if (i < 2) item.Add<Button>();
      // Rows 0 to 4 get two labels and the other ten rows one, 20 in all, as many as FullTable has
      // texts.
      if (i == 0 || (i == 1 && row < 5)) AddText(item);
    }
  }
  void AddText(SceneObject& item) {
    auto& label = item.AddChild("Label");
    label.SetRectInParent(RectPlacement::Filling());
    texts_.push_back(&label.Add<Text>());
    texts_.back()->text = "250 points";
  }
  void AddCard(const std::string& name) {
    auto& card = engine_.Scene().Root().AddChild(name);
    // Eight cards to a row, by the number already placed: after nine cards the next gets x = 1 - 4
    // = -3 and y = 1 - 3 = -2. The division is one of whole numbers, so the row is not a fraction.
    card.SetPosition({float(moving_.size() % 8) - 4, float(moving_.size() / 8) - 3, -1});
    card.Add<SpriteRenderer>().sprite = engine_.Graphics().Art().Get(name);
    moving_.push_back(&card);
  }

  Engine engine_;
  // These pointers lead into the scene that engine_ owns. They hold as long as no label or card is
  // removed from it.
  std::vector<Text*> texts_;
  std::vector<SceneObject*> moving_;
};

void StepFullTable(benchmark::State& state) {
  base::Context context;
  TableScene scene;
  for (auto _ : state) scene.Step();
  state.counters["vertices"] = scene.VertexCount();
}
BENCHMARK(StepFullTable)->Unit(benchmark::kMicrosecond);

void StepFullTableWithNewTexts(benchmark::State& state) {
  base::Context context;
  TableScene scene;
  for (auto _ : state) {
    scene.LayOut();
    scene.Step();
  }
}
BENCHMARK(StepFullTableWithNewTexts)->Unit(benchmark::kMicrosecond);

void MakePicturesOfFullTable(benchmark::State& state) {
  base::Context context;
  FullTable table(SdlDisplay::OpenOffscreen(canvas));
  for (auto _ : state) {
    // The argument is halved, so 1 stands for 0.5 pixels per unit and 2 for 1. Show then has to
    // make the pictures again within the timed part.
    table.Forget(float(state.range(0)) / 2);
    table.Show();
  }
}
BENCHMARK(MakePicturesOfFullTable)->Arg(1)->Arg(2)->Unit(benchmark::kMillisecond)->UseRealTime();

void LayOutText(benchmark::State& state) {
  base::Context context;
  Graphics graphics(std::make_unique<RecordingDisplay>(), "assets/art");
  for (auto _ : state)
    benchmark::DoNotOptimize(graphics.Texts().Layout(
        "Your partner takes your seat, <b>and the points of this round count</b>.", {.shrinks = true}, {400, 120}));
}
BENCHMARK(LayOutText)->Unit(benchmark::kMicrosecond);

}  // namespace
