#include "engine/graphics/sdl_display.h"

#include <SDL.h>
#include <SDL_image.h>

#include <cmath>
#include <stdexcept>
#include <string_view>

#include "engine/graphics/only_changes.h"

namespace engine {
namespace {

// The video system stays up as long as any display or texture.
struct Video {
  Video() {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw std::runtime_error(SDL_GetError());
  }
  ~Video() { SDL_QuitSubSystem(SDL_INIT_VIDEO); }
  Video(const Video&) = delete;
};

bool IsOffscreen() { return SDL_GetCurrentVideoDriver() == std::string_view("offscreen"); }

// Opens when something is first needed of it.
class Device {
 public:
  struct Wish {
    std::string title;
    std::filesystem::path icon;
    Rect place;  // on the desktop
    Uint32 windowFlags, rendererFlags;
  };

  explicit Device(Wish wish) : wish_(std::move(wish)) {}
  ~Device() {
    SDL_DestroyRenderer(renderer_);
    SDL_DestroyWindow(window_);
  }
  Device(const Device&) = delete;

  int texturesLost = 0;  // so often

  SDL_Window* Window() {
    Open();
    return window_;
  }
  SDL_Renderer* Renderer() {
    Open();
    return renderer_;
  }

  void Open() {
    if (renderer_) return;
    const Rect& place = wish_.place;
    const int width = int(place.width), height = int(place.height);
    // Without the word OpenGL the window would be closed again and another one opened.
    const Uint32 flags = wish_.windowFlags | SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI;
    const auto create = [&] {
      return SDL_CreateWindow(wish_.title.c_str(), int(place.x), int(place.y), width, height, flags);
    };
    window_ = create();
    // Some remote desktops have OpenGL only so, which SDL must know from the beginning.
    if (!window_ && SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1") && SDL_VideoInit(nullptr) == 0) window_ = create();
    if (window_) renderer_ = SDL_CreateRenderer(window_, -1, wish_.rendererFlags);
    if (!renderer_) throw std::runtime_error(std::string("no display: ") + SDL_GetError());
    SDL_SetWindowMinimumSize(window_, width / 3, height / 3);
    if (SDL_Surface* icon = IMG_Load(wish_.icon.c_str())) {
      SDL_SetWindowIcon(window_, icon);
      SDL_FreeSurface(icon);
    }
  }

  Vector2 PointSize() const {
    if (!window_) return wish_.place.Size();
    int width = 0, height = 0;
    SDL_GetWindowSize(window_, &width, &height);
    return {float(width), float(height)};
  }
  Vector2 PixelSize() const {
    if (!renderer_) return wish_.place.Size();
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(renderer_, &width, &height);
    return {float(width), float(height)};
  }

 private:
  Video video_;
  Wish wish_;
  SDL_Window* window_ = nullptr;
  SDL_Renderer* renderer_ = nullptr;
};

SDL_BlendMode PremultipliedBlend() {
  return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                    SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

// Takes memory only when something is written into it or drawn from it.
class SdlTexture : public Texture {
 public:
  SdlTexture(std::shared_ptr<Device> device, int width, int height, SDL_TextureAccess access = SDL_TEXTUREACCESS_STATIC)
      : Texture(width, height), device_(std::move(device)), access_(access) {}
  ~SdlTexture() override { Drop(); }

  SDL_Texture* Handle() {
    if (std::exchange(losses_, device_->texturesLost) != device_->texturesLost) Drop();
    if (texture_) return texture_;
    texture_ = SDL_CreateTexture(device_->Renderer(), SDL_PIXELFORMAT_RGBA32, access_, int(Size().x), int(Size().y));
    if (!texture_) throw std::runtime_error(SDL_GetError());
    // Where no shaders are, Debian 12's SDL has just switched all textures off and doesn't know it.
    SDL_GL_BindTexture(texture_, nullptr, nullptr);
    SDL_SetTextureBlendMode(texture_, PremultipliedBlend());
    SDL_SetTextureScaleMode(texture_, SDL_ScaleModeLinear);
    return texture_;
  }

 private:
  void Replace(int x, int y, const Image& image) override {
    SDL_Rect area{x, y, image.width, image.height};
    SDL_UpdateTexture(Handle(), &area, image.pixels.data(), image.width * int(sizeof image.pixels[0]));
  }
  void Drop() {
    if (texture_) SDL_DestroyTexture(std::exchange(texture_, nullptr));
  }

  std::shared_ptr<Device> device_;
  SDL_TextureAccess access_;
  SDL_Texture* texture_ = nullptr;
  int losses_ = 0;  // of the device, that it knows of
};

class Display : public SdlDisplay {
 public:
  explicit Display(std::shared_ptr<Device> device) : device_(std::move(device)) {}

  SDL_Window* Window() const override { return device_->Window(); }

  Vector2 PixelSize() const override { return device_->PixelSize(); }
  Vector2 PointSize() const override { return device_->PointSize(); }
  bool IsSeen() const override { return true; }
  void Open() override { device_->Open(); }
  void Hide() override { SDL_HideWindow(device_->Window()); }

  TexturePtr MakeTexture(int width, int height) override {
    return std::make_shared<SdlTexture>(device_, width, height);
  }
  int LargestTexture() override {
    SDL_RendererInfo facts{};
    SDL_GetRendererInfo(device_->Renderer(), &facts);
    // None where the processor draws.
    return facts.max_texture_width > 0 ? facts.max_texture_width : SdlDisplay::LargestTexture();
  }

  bool Show(const Frame& frame) override {
    Draw(frame);
    SDL_RenderPresent(device_->Renderer());
    if (IsOffscreen()) Finish();
    return true;
  }

  void RenewTextures() override { ++device_->texturesLost; }

  Image Capture(const Frame& frame) override {
    Draw(frame);
    Vector2 size = PixelSize();
    Image image(int(size.x), int(size.y));
    SDL_RenderReadPixels(device_->Renderer(), nullptr, SDL_PIXELFORMAT_RGBA32, image.pixels.data(),
                         image.width * int(sizeof image.pixels[0]));
    for (std::uint32_t& pixel : image.pixels) pixel |= 0xFF000000;
    return image;
  }

  TexturePtr Keep(const Frame& frame) override {
    const Vector2 size = PixelSize();
    // Some remote desktops draw on nothing but the window.
    const bool canDraw = SDL_RenderTargetSupported(device_->Renderer());
    if (!canDraw || std::max(size.x, size.y) > float(LargestTexture())) return nullptr;
    const auto kept = std::make_shared<SdlTexture>(device_, int(size.x), int(size.y), SDL_TEXTUREACCESS_TARGET);
    if (SDL_SetRenderTarget(device_->Renderer(), kept->Handle()) != 0) return nullptr;
    Draw(frame);
    SDL_SetRenderTarget(device_->Renderer(), nullptr);
    return kept;
  }

 private:
  // Without a window nothing is ever swapped, and the driver would keep the commands of all frames. A pixel that is
  // read makes it carry them out.
  void Finish() {
    const SDL_Rect corner{0, 0, 1, 1};
    std::uint32_t pixel = 0;
    SDL_RenderReadPixels(device_->Renderer(), &corner, SDL_PIXELFORMAT_RGBA32, &pixel, sizeof pixel);
  }

  void Draw(const Frame& frame) {
    SDL_Renderer* renderer = device_->Renderer();
    auto part = [](float share) { return Uint8(std::lround(std::clamp(share, 0.f, 1.f) * 255)); };
    Color back = frame.background;
    SDL_RenderSetClipRect(renderer, nullptr);
    SDL_SetRenderDrawColor(renderer, part(back.r), part(back.g), part(back.b), 255);
    SDL_RenderClear(renderer);

    Vector2 scale = PixelSize() / frame.size;
    positions_.clear();
    for (const Vertex& vertex : frame.vertices)
      positions_.push_back({vertex.position.x * scale.x, (frame.size.y - vertex.position.y) * scale.y});

    for (const Frame::Batch& batch : frame.batches) {
      if (batch.indexCount == 0) continue;  // a round clip has left nothing of it
      SetClip(batch.clip, frame.size, scale);
      const Vertex* first = &frame.vertices[std::size_t(batch.firstVertex)];
      SDL_RenderGeometryRaw(renderer, static_cast<SdlTexture&>(*batch.texture).Handle(),
                            &positions_[std::size_t(batch.firstVertex)].x, sizeof(Vector2),
                            reinterpret_cast<const SDL_Color*>(&first->color), sizeof(Vertex), &first->texture.x,
                            sizeof(Vertex), batch.vertexCount, &frame.indices[std::size_t(batch.firstIndex)],
                            batch.indexCount, sizeof(int));
    }
  }

  void SetClip(Rect clip, Vector2 size, Vector2 scale) {
    int left = int(std::lround(clip.x * scale.x)), right = int(std::lround(clip.Max().x * scale.x));
    int top = int(std::lround((size.y - clip.Max().y) * scale.y)),
        bottom = int(std::lround((size.y - clip.y) * scale.y));
    SDL_Rect area{left, top, right - left, bottom - top};
    SDL_RenderSetClipRect(device_->Renderer(), &area);
  }

  std::shared_ptr<Device> device_;
  std::vector<Vector2> positions_;
};

class PictureDisplay : public Display {
 public:
  using Display::Display;
  bool Show(const Frame&) override { return true; }
};

std::shared_ptr<Device> OffscreenDevice(Vector2 pixels) {
  // Some desktops name theirs for all.
  SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  SDL_SetHintWithPriority(SDL_HINT_RENDER_DRIVER, "opengl", SDL_HINT_OVERRIDE);
  return std::make_shared<Device>(Device::Wish{"", "", {0, 0, pixels.x, pixels.y}, 0, SDL_RENDERER_ACCELERATED});
}

// What its panels leave of the first screen. Some desktops count those of other screens, until hardly anything is left.
Rect FreeDesktop() {
  SDL_Rect whole{}, free{};
  SDL_GetDisplayBounds(0, &whole);
  SDL_GetDisplayUsableBounds(0, &free);
  const auto& [x, y, width, height] = free.h > whole.h / 2 ? free : whole;
  return {float(x), float(y), float(width), float(height)};
}

}  // namespace

Rect PlaceOnDesktop(Vector2 points, Rect free) {
  constexpr float titleBar = 44;  // and the other edges of the frame; most desktops have less
  free.height -= titleBar;
  const float whole = free.height / points.y;
  constexpr float enough = 0.75f;
  const Vector2 size = points * std::min({std::max(1.f, whole * enough), whole, free.width / points.x});
  return Rect::Around(free.Center(), {std::floor(size.x), std::floor(size.y)});
}

std::unique_ptr<SdlDisplay> SdlDisplay::OpenWindow(const std::string& title, const std::filesystem::path& icon,
                                                   Vector2 points) {
  // Unless told not to, SDL asks the desktop to do without shadows and transparency, and never to darken the screen.
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  // Some desktops name a renderer for all, and the one that needs no graphics card draws boxes around everything.
  SDL_SetHintWithPriority(SDL_HINT_RENDER_DRIVER, "", SDL_HINT_OVERRIDE);
  // It would also keep the click with which a player comes back from another window.
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  const Video video;
  // Where there is no desktop, SDL would draw where nobody looks, unless told to.
  if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && IsOffscreen())
    throw std::runtime_error("There is no display to open a window on. Please start this from a desktop.");
  return std::make_unique<OnlyChanges<Display>>(
      std::make_shared<Device>(Device::Wish{title, icon, PlaceOnDesktop(points, FreeDesktop()), SDL_WINDOW_RESIZABLE,
                                            SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC}));
}

std::unique_ptr<SdlDisplay> SdlDisplay::OpenOffscreen(Vector2 pixels) {
  return std::make_unique<Display>(OffscreenDevice(pixels));
}

std::unique_ptr<SdlDisplay> SdlDisplay::OpenForPictures(Vector2 pixels) {
  return std::make_unique<PictureDisplay>(OffscreenDevice(pixels));
}

}  // namespace engine
