#include "engine/graphics/graphics.h"

namespace engine {

Graphics::Graphics(std::unique_ptr<IDisplay> display, const std::filesystem::path& art)
    : display_(std::move(display)), atlas_(*display_, 1), pictures_(atlas_, art), fonts_(atlas_, pictures_) {}

void Graphics::Fit(float pixelsPerUnit) {
  // A picture a little too large or too small looks as good, and pulling at a window must not make all anew each frame.
  constexpr float tolerance = 1.15f;
  float change = pixelsPerUnit / atlas_.PixelsPerUnit();
  if (isMade_ && change < tolerance && change > 1 / tolerance) return;
  pictures_.Make(pixelsPerUnit);
  isMade_ = true;
}

}  // namespace engine
