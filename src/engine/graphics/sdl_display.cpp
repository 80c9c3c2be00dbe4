#include "engine/graphics/sdl_display.h"

#include <SDL.h>

#include <cmath>
#include <stdexcept>
#include <string_view>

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

struct Device {
  Video video;
  SDL_Window* window = nullptr;
  SDL_Renderer* renderer = nullptr;

  Device(const char* title, int width, int height, Uint32 windowFlags, Uint32 rendererFlags) {
    constexpr int anywhere = SDL_WINDOWPOS_CENTERED;
    window = SDL_CreateWindow(title, anywhere, anywhere, width, height, windowFlags | SDL_WINDOW_ALLOW_HIGHDPI);
    if (window) renderer = SDL_CreateRenderer(window, -1, rendererFlags);
    if (renderer) return;
    std::string error = SDL_GetError();
    SDL_DestroyWindow(window);
    throw std::runtime_error("no display: " + error);
  }
  ~Device() {
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
  }
  Device(const Device&) = delete;
};

SDL_BlendMode PremultipliedBlend() {
  return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                    SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

// Takes memory only when something is written into it or drawn from it.
class SdlTexture : public Texture {
 public:
  SdlTexture(std::shared_ptr<Device> device, int width, int height)
      : Texture(width, height), device_(std::move(device)) {}
  ~SdlTexture() override {
    if (texture_) SDL_DestroyTexture(texture_);
  }

  void Write(int x, int y, const Image& image) override {
    SDL_Rect area{x, y, image.width, image.height};
    SDL_UpdateTexture(Handle(), &area, image.pixels.data(), image.width * int(sizeof image.pixels[0]));
  }

  SDL_Texture* Handle() {
    if (texture_) return texture_;
    texture_ = SDL_CreateTexture(device_->renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, int(Size().x),
                                 int(Size().y));
    if (!texture_) throw std::runtime_error(SDL_GetError());
    SDL_SetTextureBlendMode(texture_, PremultipliedBlend());
    SDL_SetTextureScaleMode(texture_, SDL_ScaleModeLinear);
    return texture_;
  }

 private:
  std::shared_ptr<Device> device_;
  SDL_Texture* texture_ = nullptr;
};

class Display : public SdlDisplay {
 public:
  explicit Display(std::shared_ptr<Device> device) : device_(std::move(device)) {}

  SDL_Window* Window() const override { return device_->window; }

  Vector2 PixelSize() const override {
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(device_->renderer, &width, &height);
    return {float(width), float(height)};
  }

  Vector2 PointSize() const override {
    int width = 0, height = 0;
    SDL_GetWindowSize(device_->window, &width, &height);
    return {float(width), float(height)};
  }

  bool IsSeen() const override { return true; }

  TexturePtr MakeTexture(int width, int height) override {
    return std::make_shared<SdlTexture>(device_, width, height);
  }

  void Show(const Frame& frame) override {
    Draw(frame);
    SDL_RenderPresent(device_->renderer);
    if (!IsShown()) Finish();
  }

  Image Capture(const Frame& frame) override {
    Draw(frame);
    Vector2 size = PixelSize();
    Image image(int(size.x), int(size.y));
    SDL_RenderReadPixels(device_->renderer, nullptr, SDL_PIXELFORMAT_RGBA32, image.pixels.data(),
                         image.width * int(sizeof image.pixels[0]));
    for (std::uint32_t& pixel : image.pixels) pixel |= 0xFF000000;
    return image;
  }

 private:
  bool IsShown() const { return SDL_GetCurrentVideoDriver() != std::string_view("offscreen"); }

  // Without a window nothing is ever swapped, and the driver would keep the commands of all frames. A pixel that is
  // read makes it carry them out.
  void Finish() {
    const SDL_Rect corner{0, 0, 1, 1};
    std::uint32_t pixel = 0;
    SDL_RenderReadPixels(device_->renderer, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, sizeof pixel);
  }

  void Draw(const Frame& frame) {
    SDL_Renderer* renderer = device_->renderer;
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
    SDL_RenderSetClipRect(device_->renderer, &area);
  }

  std::shared_ptr<Device> device_;
  std::vector<Vector2> positions_;
};

// The largest size of the same shape that leaves some of the desktop free.
Vector2 FittedToDesktop(Vector2 points) {
  SDL_Rect desktop;
  if (SDL_GetDisplayUsableBounds(0, &desktop) != 0) return points;
  constexpr float share = 0.94f;
  return points * std::min({1.f, float(desktop.w) * share / points.x, float(desktop.h) * share / points.y});
}

}  // namespace

std::unique_ptr<SdlDisplay> SdlDisplay::OpenWindow(const std::string& title, Vector2 points) {
  Video video;
  Vector2 size = FittedToDesktop(points);
  auto device = std::make_shared<Device>(title.c_str(), int(size.x), int(size.y), SDL_WINDOW_RESIZABLE,
                                         SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
  SDL_SetWindowMinimumSize(device->window, int(size.x / 3), int(size.y / 3));
  return std::make_unique<Display>(std::move(device));
}

std::unique_ptr<SdlDisplay> SdlDisplay::OpenOffscreen(Vector2 pixels) {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");
  return std::make_unique<Display>(
      std::make_shared<Device>("", int(pixels.x), int(pixels.y), SDL_WINDOW_OPENGL, Uint32(SDL_RENDERER_ACCELERATED)));
}

}  // namespace engine
