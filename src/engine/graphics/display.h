// Where a frame goes: a window, a picture without a window, or nowhere at all.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/graphics/image.h"
#include "engine/math.h"

namespace engine {

// Pixels that a display keeps ready for drawing. It may outlive the display.
class Texture {
 public:
  Texture(int width, int height) : size_{float(width), float(height)} {}
  virtual ~Texture() = default;

  Vector2 Size() const { return size_; }
  // Replaces a part; x and y are its upper left corner.
  virtual void Write(int x, int y, const Image& image) = 0;

 private:
  Vector2 size_;
};

using TexturePtr = std::shared_ptr<Texture>;

// The colour is multiplied by its alpha; with alpha 0 it adds light to what is behind.
struct Vertex {
  Vector2 position;
  std::array<std::uint8_t, 4> color;
  Vector2 texture;  // from 0 to 1, from the upper left corner
};

// All that one frame shows, in drawing order. Positions count from the lower left corner of the screen.
struct Frame {
  // Triangles of one texture within one clip: a single call to the hardware.
  struct Batch {
    TexturePtr texture;  // may outlive the sprite that was drawn
    Rect clip;
    int firstVertex, vertexCount;
    int firstIndex, indexCount;  // the indices count from firstVertex
  };

  Vector2 size;
  Color background = black;
  std::vector<Vertex> vertices;
  std::vector<int> indices;
  std::vector<Batch> batches;
};

class IDisplay {
 public:
  virtual ~IDisplay() = default;

  virtual Vector2 PixelSize() const = 0;
  // In the units in which the system reports pointer and window; differs from pixels on dense screens.
  virtual Vector2 PointSize() const = 0;
  // False where nobody will ever see a pixel, so that nobody need make one.
  virtual bool IsSeen() const = 0;
  // A display may open late, which takes it longer than anything else; the first frame does it at the latest. Throws if
  // there is none.
  virtual void Open() {}

  virtual TexturePtr MakeTexture(int width, int height) = 0;
  virtual void Show(const Frame& frame) = 0;
  // The same frame as a picture, without showing it.
  virtual Image Capture(const Frame& frame) = 0;
};

}  // namespace engine
