// Displays that draw through SDL's renderer.
#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "engine/graphics/display.h"

struct SDL_Window;

namespace engine {

// They open with the first frame.
class SdlDisplay : public IDisplay {
 public:
  // A resizable window that fits the desktop; its icon is a drawing in a file. While its picture stays the same it
  // draws nothing.
  static std::unique_ptr<SdlDisplay> OpenWindow(const std::string& title, const std::filesystem::path& icon = {},
                                                Vector2 points = {540, 1170});
  // The same pictures without a screen.
  static std::unique_ptr<SdlDisplay> OpenOffscreen(Vector2 pixels = {1080, 2340});
  // Draws only what is captured: for pictures of moments that are many frames apart.
  static std::unique_ptr<SdlDisplay> OpenForPictures(Vector2 pixels = {1080, 2340});

  virtual SDL_Window* Window() const = 0;
};

// Where a window of this size in points, with its title bar, lies in what a desktop has free; y counts from the top. It
// keeps its shape, smaller where it must be, and larger on dense screens, where the system counts pixels.
Rect PlaceOnDesktop(Vector2 points, Rect free);

}  // namespace engine
