// Shows every movement of the cards without a game and without a display: a dozen frames in a row of each, in one
// picture.
//
//   table_movements [<width>x<height>] <folder>

#include <cstdio>
#include <functional>
#include <iostream>

#include "engine/graphics/sdl_display.h"
#include "table/testing/table_scene.h"

using game::Card;

namespace {

constexpr int across = 6, rows = 2;

class Film {
 public:
  Film(engine::Engine& engine, std::filesystem::path folder) : engine_(engine), folder_(std::move(folder)) {}

  // A dozen frames, so many seconds apart.
  void Shoot(const std::string& name, double interval) {
    engine::Image strip;
    for (int shot = 0; shot < across * rows; ++shot) {
      Step(interval);
      const auto frame = engine_.Capture();
      const int scale = std::max(frame.width / 360, 1), width = frame.width / scale, height = frame.height / scale;
      if (strip.pixels.empty()) strip = engine::Image(width * across, height * rows);
      Paste(frame, scale, strip, width * (shot % across), height * (shot / across));
    }
    WritePng(strip, folder_ / (name + ".png"));
  }

  void Still(const std::string& name) { WritePng(engine_.Capture(), folder_ / (name + ".png")); }

  void Step(double seconds) {
    for (double passed = 0; passed < seconds - 1e-6; passed += 1.0 / 60) engine_.Step();
  }

 private:
  static void Paste(const engine::Image& from, int scale, engine::Image& to, int left, int top) {
    for (int y = 0; y < from.height / scale; ++y)
      for (int x = 0; x < from.width / scale; ++x)
        to.At(left + x, top + y) = Average(from, x * scale, y * scale, scale);
  }

  static std::uint32_t Average(const engine::Image& image, int left, int top, int scale) {
    std::uint32_t sums[4]{};
    for (int y = 0; y < scale; ++y)
      for (int x = 0; x < scale; ++x)
        for (int part = 0; part < 4; ++part) sums[part] += image.At(left + x, top + y) >> 8 * part & 255;
    std::uint32_t pixel = 0;
    for (int part = 0; part < 4; ++part) pixel |= sums[part] / std::uint32_t(scale * scale) << 8 * part;
    return pixel;
  }

  engine::Engine& engine_;
  std::filesystem::path folder_;
};

void ShowAll(engine::Engine& engine, const std::filesystem::path& folder) {
  table::testing::TableScene scene(engine);
  auto& table = *scene.view;
  Film film(engine, folder);

  Detach(table.Deal(scene.Hands(), 3, {}));
  film.Shoot("deal", 0.3);
  film.Step(1);
  Detach(table.FlipThisPlayerCards());
  film.Shoot("flip", 0.07);
  film.Step(1);
  film.Still("hand");

  const auto hands = scene.Hands();
  Detach(table.PlayCard(1, Card::SevenOfHearts(), true, false));
  film.Shoot("play", 0.034);
}

}  // namespace

int main(int count, char** arguments) {
  engine::Vector2 pixels{1080, 2340};
  if (count < 2 || (count == 3 && std::sscanf(arguments[1], "%fx%f", &pixels.x, &pixels.y) != 2)) {
    std::cerr << "table_movements [<width>x<height>] <folder>\n";
    return 2;
  }
  base::Context context;
  context.Log().EchoTo(true);
  const std::filesystem::path folder = arguments[count - 1];
  create_directories(folder);
  engine::EngineOptions options;
  options.display = engine::SdlDisplay::OpenOffscreen(pixels);
  engine::Engine engine(std::move(options));
  table::AddCardFaces(engine.Graphics().Art(), engine.Assets() / "art");
  ShowAll(engine, folder);
}
