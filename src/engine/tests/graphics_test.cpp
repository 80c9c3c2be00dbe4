/*
 * Checks how pictures and texts become triangles, batches and pixels. Most tests use the Graphics
 * on a RecordingDisplay that the fixture builds at the first call of Draws(): they draw with its
 * Painter, then read the vertices, batches and clips of the same frame through Drawn() and
 * Bounds(). The pictures come from a temporary folder, so a test writes its own files before it
 * first draws. Where pixels count, a Graphics on a small offscreen SdlDisplay is captured instead.
 * In rectangles y grows upwards, in captured images downwards.
 */
#include "engine/graphics/graphics.h"

#include <fstream>

#include "base/testing/context_test.h"
#include "base/testing/temporary_folder.h"
#include "engine/graphics/only_changes.h"
#include "engine/graphics/png.h"
#include "engine/graphics/recording_display.h"
#include "engine/graphics/sdl_display.h"

namespace engine {
namespace {

// Some pictures in a folder that goes with the test.
class GraphicsTest : public base::testing::ContextTest {
 protected:
  GraphicsTest() {
    std::filesystem::create_directories(folder_.Path() / "parts/surfaces");
    WriteFile("red.svg", R"(<svg viewBox="0 0 20 10"><path fill="#F00" d="M0 0H20V10H0Z"/></svg>)");
    WriteFile("parts/surfaces/panel.svg", R"(<svg viewBox="0 0 30 34"><circle cx="15" cy="15" r="15"/></svg>)");
    // The fourth number belongs to the lower edge: the circle ends 4 above the bottom of its 34
    // high picture, and this strip is the overhang.
    WriteFile("parts/surfaces.json",
              R"({"surfaces": {"panel": {"slices": [10, 10, 10, 14], "overhang": [0, 0, 0, 4], "text": "#000"}}})");
    WriteFile("pictures.json", R"({"detail": {"red": 0.5}, "inlined": ["red"]})");
  }

  void WriteFile(const std::string& name, const std::string& text) { std::ofstream(folder_.Path() / name) << text; }

  // Built on demand and not in the constructor, so that a test can still add files to the folder.
  // One frame is shown before the test gets to draw.
  Graphics& Draws() {
    if (!graphics_) {
      auto display = std::make_unique<RecordingDisplay>(Vector2{100, 200});
      graphics_.emplace(std::move(display), folder_.Path());
      graphics_->Canvas().Begin({100, 200});
      graphics_->Show();
      graphics_->Canvas();  // later frames have their pictures together
    }
    return *graphics_;
  }
  // Calling Canvas() again within a frame keeps what was drawn, which lets a test look at the
  // frame between two drawings.
  const Frame& Drawn() { return Draws().Canvas().Drawn(); }
  const Sprite& Art(const std::string& name) { return *Draws().Art().Get(name); }
  // Spans the vertices of everything drawn since Begin, so a test that measures a second picture
  // must begin anew. With nothing drawn, at(0) throws and the test fails.
  Rect Bounds() {
    Vector2 min = Drawn().vertices.at(0).position, max = min;
    for (const Vertex& vertex : Drawn().vertices) {
      min = {std::min(min.x, vertex.position.x), std::min(min.y, vertex.position.y)};
      max = {std::max(max.x, vertex.position.x), std::max(max.y, vertex.position.y)};
    }
    return Rect::Between(min, max);
  }

  // Declared before graphics_ and therefore destroyed after it: the folder is there as long as the
  // Graphics that reads from it.
  base::testing::TemporaryFolder folder_;
  std::optional<Graphics> graphics_;
};

TEST_F(GraphicsTest, OneTextureAndClipIsOneBatch) {
  Painter& painter = Draws().Canvas();
  painter.Draw(Art("red"), {0, 0, 20, 10});
  painter.Draw(Art("parts/surfaces/panel"), {0, 0, 50, 50});
  // Neither the other picture nor its colour or way of blending may start a new batch.
  painter.Draw(Art("white"), {0, 0, 9, 9}, black, Blend::Light);
  EXPECT_EQ(1u, Drawn().batches.size());

  painter.PushClip({10, 10, 50, 50});
  painter.PushClip({40, 0, 50, 50});
  painter.Draw(Art("red"), {0, 0, 20, 10});
  // 10 to 60 and 40 to 90 leave 40 to 60 across, 10 to 60 and 0 to 50 leave 10 to 50 upwards. The
  // picture itself lies left of this clip and still gets its batch; only an empty clip drops a
  // drawing.
  EXPECT_EQ((Rect{40, 10, 20, 40}), Drawn().batches.at(1).clip);
  painter.PushClip({90, 90, 5, 5});
  painter.Draw(Art("red"), {0, 0, 20, 10});
  EXPECT_EQ(2u, Drawn().batches.size()) << "nothing shows through an empty clip";
}

TEST_F(GraphicsTest, TheBodyFillsTheRectangleAndEdgesKeepTheirSize) {
  Draws().Canvas().Draw(Art("parts/surfaces/panel"), {10, 20, 60, 80});
  // The overhang of 4 hangs out below the rectangle: 20 - 4 = 16, and 80 + 4 = 84 high.
  EXPECT_EQ((Rect{10, 16, 60, 84}), Bounds());
  const auto& vertices = Drawn().vertices;
  // A grid of four by four, row by row from below, so 5 and 10 are the inner corners. The lower
  // left one is 10 from the left and 14 above 16, the upper right one 10 from both 70 and 100.
  ASSERT_EQ(16u, vertices.size());
  EXPECT_EQ((Vector2{20, 30}), vertices[5].position);
  EXPECT_EQ((Vector2{60, 90}), vertices[10].position);
}

TEST_F(GraphicsTest, PartsAndPiesStayWithinTheRectangle) {
  Painter& painter = Draws().Canvas();
  // The part reaches up to 200 but the picture ends at 50, so the part is cut there.
  painter.DrawPart(Art("red"), {0, 0, 100, 50}, {25, 0, 50, 200});
  EXPECT_EQ((Rect{25, 0, 50, 50}), Bounds());
  painter.Begin({100, 200});
  // Starts at the top, at 90 degrees, and goes a quarter of a turn clockwise because the share is
  // negative. That leaves the upper right quarter around the center (50, 25).
  painter.DrawPie(Art("red"), {0, 0, 100, 50}, 90, -0.25f);
  Rect pie = Bounds();
  EXPECT_NEAR(50, pie.x, 0.01f);
  EXPECT_NEAR(25, pie.y, 0.01f);
  EXPECT_NEAR(50, pie.width, 0.01f);
}

TEST_F(GraphicsTest, NothingShowsOutsideARoundClip) {
  Painter& painter = Draws().Canvas();
  // The second rectangle holds an ellipse around (20, 10) with radii of 20 and 10. The picture
  // spans 20 to 100 across, and only its share up to the ellipse's right end at 40 may remain.
  painter.PushClip({0, 0, 100, 100}, {0, 0, 40, 20});
  painter.Draw(Art("red"), {20, 0, 80, 100});
  EXPECT_NEAR(40, Bounds().Max().x, 0.1f);
  for (int index : Drawn().indices) {
    // Moves the ellipse onto a circle of radius 1, where a point is inside if its squared distance
    // is at most 1; the rest is for rounding.
    const auto place = (Drawn().vertices[std::size_t(index)].position - Vector2{20, 10}) / Vector2{20, 10};
    EXPECT_LT(place.x * place.x + place.y * place.y, 1.01f);
  }
  painter.PopClip();
  painter.Draw(Art("red"), {0, 0, 90, 90});
  // The clipped picture from before still counts in Bounds() but ends at 40, so 90 comes from the
  // new one.
  EXPECT_EQ(90, Bounds().Max().x);
}

TEST_F(GraphicsTest, OnlyATiltedPictureIsDrawnInPieces) {
  Matrix4 lens;
  // Divides by 1 + 0.01 z, so what lies farther away gets smaller.
  lens.rows[3] = {0, 0, 0.01f, 1};
  Draws().Canvas().SetTransform(lens * Matrix4::Turned({0, 180, 0}));
  Draws().Canvas().Draw(Art("red"), {-50, -50, 100, 100});
  // Half a turn leaves z at 0 everywhere. The divisor is 1 at each corner, and four vertices are
  // exact.
  EXPECT_EQ(Drawn().vertices.size(), 4u) << "the back of a card that lies flat";
  Draws().Canvas().Begin({100, 200});
  Draws().Canvas().SetTransform(lens * Matrix4::Turned({0, 45, 0}));
  Draws().Canvas().Draw(Art("red"), {-50, -50, 100, 100});
  // Vertices have flat positions, and two triangles across a trapezoid would bend the picture at
  // their diagonal. Many small pieces follow the perspective closely.
  EXPECT_GT(Drawn().vertices.size(), 20u);
  const auto& vertices = Drawn().vertices;
  // The left edge gets z = 35.4 and is divided by 1.354, which moves y from -50 to about -37. The
  // right edge is divided by 0.646 and ends at x = 54.7.
  EXPECT_GT(vertices.front().position.y, -50) << "the left edge turned away from the player";
  EXPECT_LT(vertices.back().position.x, 60);
}

TEST_F(GraphicsTest, MissingAndBrokenPicturesShowAndAreToldOnce) {
  WriteFile("broken.svg", "<svg");
  WriteFile("photo.png", "no picture");
  SpritePtr nothing = Draws().Art().Get("nothing");
  EXPECT_EQ(nothing, Draws().Art().Get("nothing"));
  EXPECT_TRUE(nothing->texture);
  EXPECT_TRUE(Art("broken").texture && Art("photo").texture);
  EXPECT_TRUE(Draws().Art().Read("no picture")->texture);
  // One each for the missing file, the two broken ones and the text given to Read.
  EXPECT_EQ(4u, GetContext().Log().Count(base::ConsoleLevel::Error));
}

// A small file may hold a picture that fills the memory: its head says so.
TEST(ReadImage, RefusesLargePicturesByTheirHead) {
  std::string png = PngOf(Image(4, 2, 0xFF0000FF));
  EXPECT_EQ(ReadImage(png).Size(), (Vector2{4, 2}));
  // A PNG has its height in bytes 20 to 23, highest first, so this turns 2 into 0x2702 = 9986. The
  // pixels that follow are still those of the small picture; the refusal must come from the head
  // alone.
  png[22] = 0x27;
  // The length is given because the bytes contain zeros, where a plain literal would end. The
  // width is 0x3000 = 12288. Cut to 14 bytes, the head ends before its size and must be refused
  // without reading on.
  const std::string jpeg("\xFF\xD8\xFF\xE0\0\x04\xFF\xC0\xFF\xFF\xC2\0\x11\x08\0\x10\x30\0\x03", 19);
  const std::pair<std::string, std::string> cases[] = {{png, "9986 pixels"},
                                                       {jpeg, "12288 pixels"},
                                                       {jpeg.substr(0, 14), "no PNG or JPEG"},
                                                       {"GIF89a", "no PNG or JPEG"}};
  for (const auto& [bytes, reason] : cases) {
    try {
      ReadImage(bytes);
      ADD_FAILURE() << reason;
    } catch (const std::runtime_error& error) {
      EXPECT_TRUE(std::string(error.what()).starts_with(reason)) << error.what();
    }
  }
}

TEST_F(GraphicsTest, SpritesStayValidWhenPicturesAreMadeAgain) {
  SpritePtr red = Draws().Art().Get("red");
  auto before = red->texture;
  Draws().Fit(1.1f);
  Draws().Canvas();
  // Canvas() comes after each Fit, so that the pictures had their chance to be made again before
  // the textures are compared.
  EXPECT_EQ(before, red->texture) << "a small change isn't worth it";
  Draws().Fit(2);
  Draws().Canvas();
  EXPECT_NE(before, red->texture);
  // The texture has more pixels now, but the size that layouts work with stays that of the SVG.
  // Whoever holds the SpritePtr needn't ask again.
  EXPECT_EQ((Vector2{20, 10}), red->size);
}

TEST_F(GraphicsTest, OldHardwareGetsTexturesThatItCanTake) {
  struct OldDisplay : RecordingDisplay {
    int LargestTexture() override { return 2048; }
  };
  // Has a Graphics of its own because Draws() would put a plain RecordingDisplay under it.
  Graphics graphics(std::make_unique<OldDisplay>(), folder_.Path());
  graphics.Canvas();
  graphics.Show();
  graphics.Fit(4);
  graphics.Canvas();
  const Vector2 size = graphics.Art().Get("red")->texture->Size();
  EXPECT_LE(std::max(size.x, size.y), 2048);
}

TEST_F(GraphicsTest, AGreyPictureLeavesTheColouredOneItsPixels) {
  Pictures& pictures = Draws().Art();
  // So large that it has a texture of its own.
  pictures.Add("sky", R"(<svg viewBox="0 0 1000 1000"></svg>)");
  Draws().Canvas();
  pictures.Add("new", R"(<svg viewBox="0 0 1 1"></svg>)");
  const SpritePtr grey = pictures.GetGrey("sky");
  Draws().Canvas();
  // In a shared texture the grey pixels would take the place of the coloured ones, and both
  // sprites would show grey.
  EXPECT_NE(grey->texture, pictures.Get("sky")->texture);
}

TEST_F(GraphicsTest, WrapsAlignsAndShrinks) {
  Fonts& fonts = Draws().Texts();
  TextStyle style{.size = 40};
  Vector2 one = fonts.Measure("word", style), two = fonts.Measure("word word", style);
  // More than twice as wide because of the space between the words.
  EXPECT_GT(two.x, 2 * one.x);
  EXPECT_FLOAT_EQ(50, one.y);

  Vector2 box{one.x + 2, 300};
  TextLayout layout = fonts.Layout("word word\nword", style, box);
  // The box has room for one word, so the first line wraps at its space and the line break makes
  // the third line. At 50 each they are 150 high.
  EXPECT_EQ(3, layout.LineCount());
  EXPECT_FLOAT_EQ(150, layout.Size().y);
  EXPECT_FLOAT_EQ(one.x, layout.Size().x) << "the space at the end of a line takes no room";
  // Without a space to wrap at, a word too wide for the box is broken inside.
  EXPECT_EQ(2, fonts.Layout("wordword", style, box).LineCount());
  // Three words would fit into the first line and leave the fourth alone. Two and two is chosen
  // instead, and the widest line is as wide as two words.
  EXPECT_FLOAT_EQ(two.x, fonts.Measure("word word word word", style, two.x * 1.9f).x) << "no word stands alone";
  const auto paragraphs =
      fonts.Layout("word word word\n<link=all>word word word word</link>", style, {two.x * 1.9f, 300});
  // A link has one area for each line it covers; the last one must hold two words, not one.
  EXPECT_FLOAT_EQ(two.x, paragraphs.Links().back().area.width) << "a full line before doesn't change that";

  style.shrinks = true;
  // At size 40 each word needs a line of its own, 150 in all where 60 are free.
  TextLayout small = fonts.Layout("word word word", style, {one.x * 1.5f, 60});
  EXPECT_LT(small.FontSize(), 40);
  EXPECT_LE(small.Size().x, one.x * 1.5f);
  EXPECT_LE(small.Size().y, 60);

  for (auto [horizontal, vertical, x, y] :
       {std::tuple{HorizontalAlignment::Left, VerticalAlignment::Bottom, 0.f, 0.f},
        std::tuple{HorizontalAlignment::Right, VerticalAlignment::Top, 200 - one.x, 150.f}}) {
    TextStyle aligned{.size = 40, .horizontal = horizontal, .vertical = vertical};
    Draws().Canvas().Begin({200, 200});
    fonts.Layout("word", aligned, {200, 200}).Draw(Draws().Canvas(), {});
    // Compares centers, as the letters don't fill the box of their line. The line is 50 high, so
    // at the top it starts at 200 - 50 = 150.
    EXPECT_TRUE((Rect{x, y, one.x, 50}).GrownBy(1).Contains(Bounds().Center()));
  }
}

TEST_F(GraphicsTest, ReadsMarksAndLeavesOthersAsText) {
  Fonts& fonts = Draws().Texts();
  TextStyle style{.size = 40};
  auto width = [&](const char* text) { return fonts.Measure(text, style).x; };
  EXPECT_FLOAT_EQ(width("11:11"), width("<color=#F00>11</color>:11"));
  // 0.6em of size 40 is 24, the same fixed step for each digit.
  EXPECT_FLOAT_EQ(width("<mspace=0.6em>111</mspace>"), width("<mspace=24>000</mspace>"));
  EXPECT_FLOAT_EQ(width("a") * 2, width("<size=200%>a</size>"));
  EXPECT_FLOAT_EQ(40 * 0.95f * 2, width("<sprite index=0>"));
  // From here on: a lone bracket, an unknown mark and an end without a beginning are shown as they
  // are written, and so take room.
  EXPECT_GT(width("1 < 2"), width("1  2"));
  EXPECT_GT(width("<wrong>"), width("<>"));
  EXPECT_GT(width("a</b>"), width("a"));
  EXPECT_EQ(100, fonts.Measure("a<br>b", style).y);
  EXPECT_EQ(0, fonts.Measure("", style).x);

  TextLayout huge = fonts.Layout("<size=20000>W", style, {100, 100});
  // The letter's area has its full size, while its texture stays small and is stretched.
  EXPECT_GT(huge.Letters().at(0).area.height, 10'000);
  EXPECT_LT(huge.Letters().at(0).sprite->texture->Size().x, 3000) << "a text must not fill the memory";
  EXPECT_EQ(fonts.Layout(std::string(1'000'000, 'W'), style, {100, 100}).Letters().size(), 50'000u);
  // Each letter gets a line of its own. With numbers this large, adding a letter's width may
  // change nothing, so the wrapping must not wait for progress.
  EXPECT_EQ(fonts.Layout("a <size=1e9>b</size> c <size=2e9>d", style, {100, 100}).LineCount(), 4) << "and ends";
  EXPECT_EQ(fonts.Layout("<size=-1e20>W", style, {100, 100}).Letters().size(), 1u);

  TextLayout layout = fonts.Layout("see <link=\"terms\">our terms</link>", {.size = 40}, {120, 200});
  ASSERT_EQ(3, layout.LineCount());
  // "our" and "terms" stand on two lines, so the one link has two areas with the same id.
  ASSERT_EQ(2u, layout.Links().size());
  EXPECT_EQ("terms", layout.LinkAt({50, 100})->id);
  // Higher up, at the line of "see", which is outside the link.
  EXPECT_EQ(nullptr, layout.LinkAt({50, 140}));
}

// None on a machine that can't draw.
std::unique_ptr<IDisplay> SmallDisplay() {
  try {
    return SdlDisplay::OpenOffscreen({100, 100});
  } catch (const std::exception&) {
    return nullptr;
  }
}

TEST_F(GraphicsTest, PicturesAreReadyInTheFrameThatFirstShowsThem) {
  // So large that several workers share it.
  WriteFile("sky.svg", R"(<svg viewBox="0 0 1000 1000"><path fill="#0F0" d="M0 0H1000V1000H0Z"/>
                          <path fill="#F00" d="M0 500H1000V1000H0Z"/></svg>)");
  auto display = SmallDisplay();
  if (!display) GTEST_SKIP();
  Graphics graphics(std::move(display), folder_.Path());
  const auto center = [&](const char* name, int y) {
    graphics.Canvas().Begin({100, 100});
    graphics.Canvas().Draw(*graphics.Art().Get(name), {0, 0, 100, 100});
    graphics.Show();
    // Red is the lowest byte, so 0x0000FF is red and 0x00FF00 green; the mask drops the alpha.
    // Rows count from the top as in the SVG, whose lower half is red.
    return graphics.Capture().At(50, y) & 0xFFFFFF;
  };
  EXPECT_EQ(0x0000FFu, center("red", 50));
  // Asked for and shown in the same frame with no Step between, so Show may not go ahead with an
  // unfinished picture.
  EXPECT_EQ(0x00FF00u, center("sky", 40));
  EXPECT_EQ(0x0000FFu, center("sky", 60));
  for (int frame = 0; frame < 3; ++frame) {
    Step();  // brings what the workers made meanwhile
    EXPECT_EQ(0x0000FFu, center("red", 50));
  }
  graphics.Fit(3);
  EXPECT_EQ(0x00FF00u, center("sky", 40)) << "also in another density";
}

TEST_F(GraphicsTest, WhatADriverHasLostIsMadeAgain) {
  // So large that it has a texture of its own.
  WriteFile("sky.svg", R"(<svg viewBox="0 0 1000 1000"><path fill="#F00" d="M0 0H1000V1000H0Z"/></svg>)");
  auto display = SmallDisplay();
  if (!display) GTEST_SKIP();
  Graphics graphics(std::move(display), folder_.Path());
  // Made from pixels in memory, without a file to read again: its pixels must be kept somewhere to
  // survive RenewTextures.
  const SpritePtr photo = graphics.Art().Make(Image(1, 1, 0xFF00FF00));
  const auto draw = [&] {
    Painter& painter = graphics.Canvas();
    painter.Begin({100, 100});
    painter.Draw(*graphics.Art().Get("sky"), {0, 0, 50, 100});
    painter.Draw(*photo, {50, 0, 50, 100});
    graphics.Show();
    const Image image = graphics.Capture();
    return std::pair(image.At(25, 50), image.At(75, 50));
  };
  const std::pair seen(0xFF0000FFu, 0xFF00FF00u);
  for (int frame = 0; frame < 3; ++frame) EXPECT_EQ(draw(), seen);
  graphics.RenewTextures();
  Step();  // brings what the workers made meanwhile
  // The same SpritePtr for the photo as before the loss must show the new texture.
  EXPECT_EQ(draw(), seen);
}

TEST(WindowTest, LiesWithItsTitleBarInWhatPanelsLeaveFree) {
  constexpr Vector2 points{540, 1170};
  constexpr float titleBar = 41;
  // Screens of several sizes, with panels at different edges, one beside another screen, and one
  // so narrow that the width sets the limit: 300 wide allows 650 high.
  for (const Rect free : {Rect{0, 0, 1366, 728},
                          {31, 0, 1335, 768},
                          {1920, 312, 1366, 728},
                          {0, 40, 1920, 1040},
                          {0, 0, 3840, 2120},
                          {0, 0, 300, 2000}}) {
    const Rect window = PlaceOnDesktop(points, free);
    const Rect frame{window.x, window.y, window.width, window.height + titleBar};
    EXPECT_EQ(frame, Intersection(frame, free));
    // The tolerance leaves room for whole pixels.
    EXPECT_NEAR(window.width / window.height, points.x / points.y, 0.002);
    // On the 2120 high screen the wanted 1170 would be just 0.55, so the window must also grow
    // beyond its points.
    EXPECT_GT(std::max(window.width / free.width, window.height / free.height), 0.7) << "and is large enough";
  }
}

TEST_F(GraphicsTest, OnlyADifferentPictureIsDrawn) {
  OnlyChanges<RecordingDisplay> display;
  const auto texture = display.MakeTexture(1, 1);
  Frame frame{
      .size = {100, 100}, .vertices = {{}, {}, {}}, .indices = {0, 1, 2}, .batches = {{texture, {}, 0, 3, 0, 3}}};
  EXPECT_TRUE(display.Show(frame));
  // A copy counts as the same picture: contents are compared, not addresses.
  EXPECT_FALSE(display.Show(Frame(frame)));
  for (const std::function<void()>& change : std::initializer_list<std::function<void()>>{
           [&] { frame.vertices[1].color[3] = 1; },
           [&] { texture->Write(0, 0, Image(1, 1)); },
           [&] { display.Refresh(); },
       }) {
    change();
    EXPECT_TRUE(display.Show(frame));
    EXPECT_FALSE(display.Show(frame));
  }
}

TEST_F(GraphicsTest, ADisplayBlendsTintsAndTurnsTheRightWay) {
  auto display = SmallDisplay();
  if (!display) GTEST_SKIP();
  Graphics graphics(std::move(display), folder_.Path());
  Painter& painter = graphics.Canvas();
  const Sprite& plain = *graphics.Art().Get("white");
  // 200 units on 100 pixels: a pixel is two units wide, and y = 0 to 100 is the lower half, rows
  // 50 to 99.
  painter.Begin({200, 200}, Color::Hex(0x204060));
  painter.Draw(plain, {0, 0, 100, 100}, Color::Hex(0xFF0000, 0.5f));
  painter.Draw(plain, {100, 0, 100, 100}, Color::Hex(0x808080, 0.5f), Blend::Light);
  painter.Draw(*graphics.Art().GetGrey("red"), {100, 100, 100, 100});
  // Pixels 0 to 25 from the left and from the top. The red picture covers the whole upper half, so
  // (40, 10) and (10, 40) prove both edges of the clip, and the grey quarter must stay.
  painter.PushClip({0, 150, 50, 50});
  painter.Draw(*graphics.Art().Get("red"), {0, 100, 200, 100});

  Image image = graphics.Capture();
  auto expect = [&](std::uint32_t rgb, int x, int y) {
    std::uint32_t pixel = image.At(x, y);
    // rgb has red in its highest byte, the captured pixel in its lowest, so the two shift in
    // opposite directions.
    for (int part = 0; part < 3; ++part)
      EXPECT_NEAR(int(rgb >> (16 - 8 * part) & 255), int(pixel >> 8 * part & 255), 2) << "part " << part;
  };
  // Half of red over the background: (0x20 + 0xFF) / 2 is about 0x90, and 0x40 and 0x60 are
  // halved.
  expect(0x902030, 25, 75);
  // Light adds to the background: half of 0x80 is 0x40 more in each part.
  expect(0x6080A0, 75, 75);
  expect(0xFF0000, 10, 10);
  expect(0x353535, 75, 25);
  expect(0x204060, 40, 10);
  expect(0x204060, 10, 40);

  const Sprite kept = graphics.Keep();
  // The clip was not popped. Begin has to drop it, or the kept picture would show in one corner
  // only.
  painter.Begin({200, 200});
  painter.Draw(kept, {0, 0, 200, 200});
  EXPECT_EQ(graphics.Capture().pixels, image.pixels) << "also when it was kept";
}

TEST_F(GraphicsTest, ADisplayNeedsNothingOfNewerHardware) {
  const auto features = {"GL_ARB_shader_objects", "GL_EXT_framebuffer_object"};
  for (const char* feature : features) setenv(feature, "0", 1);  // what SDL finds on some remote desktops
  // No GTEST_SKIP here: it would return before the variables are unset, and later tests in this
  // process would find them.
  if (auto display = SmallDisplay()) {
    Graphics graphics(std::move(display), folder_.Path());
    // Two colours, so that a second frame which still shows the first one is noticed.
    for (const std::uint32_t color : {0xFF0000FFu, 0xFF00FF00u}) {
      graphics.Canvas().Begin({100, 100});
      graphics.Canvas().Draw(*graphics.Art().Make(Image(1, 1, color)), {0, 0, 100, 100});
      EXPECT_EQ(graphics.Capture().At(50, 50), color);
    }
    EXPECT_EQ(graphics.Keep().texture, nullptr) << "nothing can be drawn on but the window";
  }
  for (const char* feature : features) unsetenv(feature);
}

}  // namespace
}  // namespace engine
