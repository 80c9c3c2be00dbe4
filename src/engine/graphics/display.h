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
  void Write(int x, int y, const Image& image) {
    ++edition_;
    Replace(x, y, image);
  }
  // Grows whenever something is written.
  int Edition() const { return edition_; }

 private:
  virtual void Replace(int x, int y, const Image& image) = 0;

  Vector2 size_;
  int edition_ = 0;
};

using TexturePtr = std::shared_ptr<Texture>;

// The colour is multiplied by its alpha; with alpha 0 it adds light to what is behind.
struct Vertex {
  Vector2 position;
  std::array<std::uint8_t, 4> color;
  Vector2 texture;  // from 0 to 1, from the upper left corner

  friend bool operator==(const Vertex&, const Vertex&) = default;
};

// All that one frame shows, in drawing order. Positions count from the lower left corner of the screen.
struct Frame {
  // Triangles of one texture within one clip: a single call to the hardware.
  struct Batch {
    TexturePtr texture;  // may outlive the sprite that was drawn
    Rect clip;
    int firstVertex, vertexCount;
    int firstIndex, indexCount;  // the indices count from firstVertex

    friend bool operator==(const Batch&, const Batch&) = default;
  };

  Vector2 size;
  Color background = black;
  std::vector<Vertex> vertices;
  std::vector<int> indices;
  std::vector<Batch> batches;

  friend bool operator==(const Frame&, const Frame&) = default;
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
  virtual void Hide() {}

  virtual TexturePtr MakeTexture(int width, int height) = 0;
  // No texture can be wider or higher. Old hardware takes only 2048.
  virtual int LargestTexture() { return 16384; }
  // False if one sees that already.
  virtual bool Show(const Frame& frame) = 0;
  // What it shows may be spoilt: the next frame is drawn, even if it is the same again.
  virtual void Refresh() {}
  // Its driver has lost all textures.
  virtual void RenewTextures() {}
  // The same frame as a picture, without showing it.
  virtual Image Capture(const Frame& frame) = 0;
  // The same as a texture, which costs less; nothing if the hardware has none that can take it.
  virtual TexturePtr Keep(const Frame& frame) = 0;
};

}  // namespace engine
