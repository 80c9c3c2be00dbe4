// One typeface of the system: which letter stands where, and what it looks like.
#pragma once

#include <ft2build.h>
#include <hb.h>
#include FT_FREETYPE_H

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/image.h"
#include "engine/math.h"

namespace engine {

class FontFace {
 public:
  // Lengths are for a size of 1; y points up.
  struct Letter {
    unsigned glyph;
    std::size_t byte;  // where it begins in the text
    float advance;
    Vector2 offset;
  };

  // Throws, with the name of the package to install, if the file is missing.
  FontFace(const std::string& path, const std::string& package);

  float Ascent() const { return ascent_; }
  float Descent() const { return descent_; }
  bool Has(hb_codepoint_t character) const;
  // The letters of a part of the text, kerned; the typeface may join some of them into one.
  std::vector<Letter> Shape(std::string_view text, std::size_t from, std::size_t to, bool mayJoin) const;
  // White on nothing; the area is where the pixels lie about the pen, for a size of 1. Empty for a space.
  Image Draw(unsigned glyph, int pixels, Rect& area) const;

 private:
  template <auto free>
  struct Free {
    template <class T>
    void operator()(T* thing) const {
      free(thing);
    }
  };

  std::unique_ptr<std::remove_pointer_t<FT_Library>, Free<FT_Done_FreeType>> library_;
  std::unique_ptr<std::remove_pointer_t<FT_Face>, Free<FT_Done_Face>> face_;
  std::unique_ptr<hb_font_t, Free<hb_font_destroy>> font_;
  float unitsPerEm_ = 1;
  float ascent_ = 0, descent_ = 0;
};

}  // namespace engine
