#include "engine/graphics/graphics.h"

namespace engine {

Graphics::Graphics(std::unique_ptr<IDisplay> display, const std::filesystem::path& art)
    : display_(std::move(display)), atlas_(*display_, 1), pictures_(atlas_, art), fonts_(atlas_, pictures_) {}

Painter& Graphics::Canvas() {
  if (!pictures_.HavePlaces(pixelsPerUnit_)) pictures_.FindPlaces(pixelsPerUnit_);
  return painter_;
}

bool Graphics::Show() {
  pictures_.MakeDrawn();
  const bool isNew = display_->Show(painter_.Drawn());
  pictures_.MakeMore();
  return isNew;
}

Image Graphics::Capture() {
  pictures_.MakeDrawn();
  return display_->Capture(painter_.Drawn());
}

Sprite Graphics::Keep() {
  pictures_.MakeDrawn();
  Sprite kept;
  kept.size = display_->PixelSize();
  kept.texture = display_->Keep(painter_.Drawn());
  kept.place = {0, 0, 1, 1};
  return kept;
}

void Graphics::Fit(float pixelsPerUnit) {
  painter_.SetPixel(1 / pixelsPerUnit);
  // A picture a little too large or too small looks as good, and pulling at a window must not make all anew each frame.
  constexpr float tolerance = 1.15f;
  float change = pixelsPerUnit / pixelsPerUnit_;
  bool isMuch = change > tolerance || change < 1 / tolerance;
  if (isMuch || !pictures_.HavePlaces(pixelsPerUnit_)) pixelsPerUnit_ = pixelsPerUnit;
}

void Graphics::RenewTextures() {
  display_->RenewTextures();
  pictures_.RenewTextures();
}

}  // namespace engine
