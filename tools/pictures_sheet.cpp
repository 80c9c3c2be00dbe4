// Draws every picture, the cards and a sample of the texts into PNG files, without a display.
//
//   pictures_sheet [folder for the results] [pixels per unit]

#include <iostream>

#include "base/context.h"
#include "engine/graphics/graphics.h"
#include "engine/graphics/sdl_display.h"
#include "table/card_faces.h"

using namespace engine;

namespace {

// Lays out the art on pages of 1080 by 2340 units, with y growing upwards. A page is a pass from
// Begin, which starts a frame and paints the table, to End, which writes the PNG file and prints
// how much was drawn. main opens the offscreen display, adds the card faces to the art and fits
// the canvas to the pixels before Sheet draws the pictures, the cards and the surfaces with text.
constexpr Vector2 canvas{1080, 2340};

class Sheet {
 public:
  Sheet(Graphics& graphics, std::filesystem::path folder) : graphics_(graphics), folder_(std::move(folder)) {}

  void DrawPictures() {
    std::vector<std::string> names = graphics_.Art().Names();
    // Cards have a page of their own, and the table is already the ground of each page.
    std::erase_if(names, [](const std::string& name) { return name.starts_with("cards/") || name.ends_with("table"); });
    constexpr int across = 8, down = 15;
    for (std::size_t first = 0, page = 1; first < names.size(); first += across * down, ++page) {
      Begin();
      for (std::size_t i = first; i < std::min(names.size(), first + across * down); ++i) {
        std::size_t place = i - first;
        // Place 0 starts at {12, 2186}; place 9 is in column 1 of row 1, at {144, 2032}. The
        // lowest row starts at y 30.
        Vector2 corner{float(place % across) * 132 + 12, canvas.y - float(place / across + 1) * 154};
        SpritePtr sprite = graphics_.Art().Get(names[i]);
        // Only shrinks: 224 by 100 becomes 112 by 50, while a small picture keeps its size.
        Vector2 size = sprite->size * std::min(1.f, 112 / std::max(sprite->size.x, sprite->size.y));
        // A copy, because the sprite is shared through the art and must keep its slices and
        // overhang for other drawing.
        Sprite whole = *sprite;
        whole.overhang = {};
        whole.slices = {};
        Painter().Draw(whole, Rect::Around(corner + Vector2{62, 88}, size));
        Write(names[i].substr(names[i].rfind('/') + 1), {corner.x, corner.y, 124, 30}, white, {.size = 15});
      }
      End("pictures_" + std::to_string(page));
    }
  }

  void DrawCards() {
    Begin();
    int row = 0;
    for (const char* suit : {"spades", "hearts", "clubs", "diamonds"}) {
      int column = 0;
      for (const char* rank : {"ace", "2", "3", "4", "5", "6", "7", "8", "9", "10", "jack", "queen", "king"}) {
        // Seven cards go in a row, so a suit takes two rows and row advances by 2. The eighth row
        // starts at y 610, above the big cards, which end at 410.
        Rect place{12 + float(column % 7) * 151, canvas.y - 225 - float(row + column / 7) * 215, 145, 203};
        DrawCard(std::string(rank) + "_of_" + suit, place);
        ++column;
      }
      row += 2;
    }
    Rect big{40, 60, 250, 350};
    DrawCard("king_of_hearts", big);
    DrawCard("back", big.MovedBy({280, 0}));
    // Turned in its plane and in space, where rims and seams would show.
    Painter().SetTransform(Matrix4::Moved({730, 240}) * Matrix4::Turned({0, 0, 12}));
    // Centred on the origin, so that the turn goes around the middle of the card.
    DrawCard("queen_of_spades", {-125, -175, 250, 350});
    Matrix4 lens;
    // Makes w = 1 + 0.001 z, so a point at depth 100 is divided by 1.1. The lens stands between
    // turn and move, to act on depth around the middle of the card.
    lens.rows[3] = {0, 0, 0.001f, 1};
    Painter().SetTransform(Matrix4::Moved({950, 240}) * lens * Matrix4::Turned({0, 55, 0}));
    DrawCard("ace_of_spades", {-125, -175, 250, 350});
    End("cards");
  }

  void DrawSurfaces() {
    Begin();
    float y = canvas.y - 60;
    Rect popup{60, y - 820, 960, 800};
    Surface("panel_cream", popup);
    Write("Leave the game?", {60, y - 160, 960, 120}, ink, {.size = 72});
    Write(
        "Your computer partner takes your seat, <b>and the points of this round count</b>. Read the "
        "<link=\"terms\"><color=#1F6B66>terms of use</color></link> if you like.",
        {130, y - 420, 820, 240}, ink, {.typeface = Typeface::Medium, .lineSpacing = 1.1f});
    Surface("button_gold_normal", {130, y - 580, 400, 128});
    Write("Stay", {130, y - 576, 400, 128}, ink, {.size = 54});
    Surface("button_quiet_normal", {560, y - 580, 390, 128});
    Write("Leave", {560, y - 576, 390, 128}, ink, {.size = 54});
    Surface("progress_track", {130, y - 680, 820, 48});
    Surface("progress_fill", {130, y - 680, 500, 48});
    Surface("toggle_track_on", {130, y - 790, 128, 72});
    Surface("toggle_knob", {192, y - 784, 60, 60});
    Surface("bid_bubble", {300, y - 790, 180, 72});
    Write("2 / 4", {300, y - 787, 180, 72}, ink, {.size = 42});

    y -= 900;
    Surface("bar_night", {0, y - 160, 1080, 160});
    Write("Bar: <sprite index=0><sprite index=1><sprite index=2><sprite index=3> ♥ ♣ ♦ ♠ ✓ AVATAR To Ty",
          {20, y - 160, 1040, 160}, cream, {.size = 42});
    y -= 180;
    for (float size : {18.f, 24.f, 34.f, 42.f, 54.f, 72.f, 120.f}) {
      // The box is 1.25 sizes high in a step of 1.3: at size 120, 150 of 156 units.
      Write("Tricks 0123456789 quickly", {20, y - size * 1.3f, 1040, size * 1.25f}, cream,
            {.size = size, .horizontal = HorizontalAlignment::Left, .wraps = false});
      y -= size * 1.3f;
    }
    Write("<mspace=0.62em>11:11\n08:47</mspace>", {20, y - 130, 200, 130}, cream, {.size = 42});
    Write("This sentence shrinks until it fits into its small box", {260, y - 130, 300, 130}, Color::Hex(0xF4B740),
          {.size = 72, .shrinks = true});
    Art("glow", {600, y - 130, 130, 130}, Color::Hex(0xF4B740), Blend::Light);
    SpritePtr star = graphics_.Art().Get("parts/icons/star");
    Painter().DrawPie(*star, {620, y - 110, 90, 90}, 90, -0.7f, cream);
    Painter().DrawPart(*star, {760, y - 110, 90, 90}, {760, y - 110, 50, 90}, cream);
    Rect face{880, y - 300, 150, 150};
    Painter().Draw(*graphics_.Art().Get("faces/avatar_iris"), face);
    // Laid over the coloured face at 0.7, so 30 percent of the colour still shows.
    Painter().Draw(*graphics_.Art().GetGrey("faces/avatar_iris"), face, white.WithAlpha(0.7f));
    // Cuts 10 units off the star at the left, right and bottom and 20 at the top; PopClip keeps
    // this from reaching later drawing.
    Painter().PushClip({880, y - 100, 70, 60});
    Painter().Draw(*star, {870, y - 110, 90, 90}, cream);
    Painter().PopClip();
    End("surfaces");
  }

 private:
  static constexpr Color ink = Color::Hex(0x22313A), cream = Color::Hex(0xFBF4E6);

  // The return type is qualified because this method hides the class name inside Sheet.
  engine::Painter& Painter() { return graphics_.Canvas(); }

  void Begin() {
    Painter().Begin(canvas);
    Art("table", {0, 0, canvas.x, canvas.y});
  }

  void Art(const std::string& name, Rect area, Color color = white, Blend blend = Blend::Over) {
    Painter().Draw(*graphics_.Art().Get("parts/surfaces/" + name), area, color, blend);
  }

  void Surface(const std::string& name, Rect area) { Art(name, area); }

  void DrawCard(const std::string& name, Rect area) {
    Art("card_shadow", area);
    Painter().Draw(*graphics_.Art().Get("cards/" + name), area);
  }

  void Write(const std::string& text, Rect area, Color color, const TextStyle& style) {
    graphics_.Texts().Layout(text, style, area.Size(), color).Draw(Painter(), area.Min());
  }

  void End(const std::string& name) {
    const Frame& frame = Painter().Drawn();
    WritePng(graphics_.Capture(), folder_ / (name + ".png"));
    std::cout << name << ": " << frame.vertices.size() << " vertices in " << frame.batches.size() << " batches\n";
  }

  // A reference: the Graphics in main has to outlive the Sheet.
  Graphics& graphics_;
  std::filesystem::path folder_;
};

}  // namespace

int main(int count, char** arguments) {
  std::filesystem::path folder = count > 1 ? arguments[1] : ".";
  float pixelsPerUnit = count > 2 ? std::stof(arguments[2]) : 1;
  std::filesystem::create_directories(folder);
  base::Context context;
  context.Log().EchoTo(true);
  // At 0.5 pixels per unit the display is 540 by 1170, and Fit below takes the same factor, so the
  // layout stays in units.
  Graphics graphics(SdlDisplay::OpenOffscreen(canvas * pixelsPerUnit), "assets/art");
  table::AddCardFaces(graphics.Art(), "assets/art");
  graphics.Fit(pixelsPerUnit);
  Sheet sheet(graphics, folder);
  sheet.DrawPictures();
  sheet.DrawCards();
  sheet.DrawSurfaces();
}
