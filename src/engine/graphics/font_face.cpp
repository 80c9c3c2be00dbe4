/*
 * Opens one font file in two libraries: HarfBuzz chooses and places the glyphs of a text, FreeType
 * draws them. A glyph number from Shape is what Draw takes. Lengths are divided by the units per
 * em or by the pixel size, so that callers can scale them to any size.
 */
#include "engine/graphics/font_face.h"

#include <stdexcept>

namespace engine {

FontFace::FontFace(const std::string& path, const std::string& package) {
  FT_Library library = nullptr;
  FT_Face face = nullptr;
  if (FT_Init_FreeType(&library) != 0) throw std::runtime_error("FreeType doesn't start");
  // Held at once, so that a throw below still frees it. Declared before the face, it is also
  // destroyed after it, as FreeType requires.
  library_.reset(library);
  if (FT_New_Face(library, path.c_str(), 0, &face) != 0)
    throw std::runtime_error("The typeface " + path + " is missing; install the package " + package);
  face_.reset(face);

  hb_blob_t* blob = hb_blob_create_from_file(path.c_str());
  hb_face_t* shapes = hb_face_create(blob, 0);
  font_.reset(hb_font_create(shapes));
  unitsPerEm_ = float(hb_face_get_upem(shapes));
  // The font keeps a reference to the face and the face to the blob, so the local ones can go.
  hb_face_destroy(shapes);
  hb_blob_destroy(blob);

  hb_font_extents_t extents;
  hb_font_get_h_extents(font_.get(), &extents);
  ascent_ = float(extents.ascender) / unitsPerEm_;
  // HarfBuzz counts upwards, so a descender of -250 in 1000 units becomes 0.25.
  descent_ = float(-extents.descender) / unitsPerEm_;
}

bool FontFace::Has(hb_codepoint_t character) const {
  hb_codepoint_t glyph;
  return hb_font_get_nominal_glyph(font_.get(), character, &glyph);
}

std::vector<FontFace::Letter> FontFace::Shape(std::string_view text, std::size_t from, std::size_t to,
                                              bool mayJoin) const {
  std::unique_ptr<hb_buffer_t, Free<hb_buffer_destroy>> buffer(hb_buffer_create());
  // The whole text goes in, so that letters next to the part can influence its shapes and clusters
  // count bytes from the start of the text.
  hb_buffer_add_utf8(buffer.get(), text.data(), int(text.size()), unsigned(from), int(to - from));
  hb_buffer_guess_segment_properties(buffer.get());
  const hb_feature_t joining{HB_TAG('l', 'i', 'g', 'a'), mayJoin, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
  hb_shape(font_.get(), buffer.get(), &joining, 1);

  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer.get(), &count);
  const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer.get(), &count);
  std::vector<Letter> letters;
  for (unsigned i = 0; i < count; ++i) {
    const hb_glyph_position_t& position = positions[i];
    letters.push_back({infos[i].codepoint, infos[i].cluster, float(position.x_advance) / unitsPerEm_,
                       Vector2{float(position.x_offset), float(position.y_offset)} / unitsPerEm_});
  }
  return letters;
}

Image FontFace::Draw(unsigned glyph, int pixels, Rect& area) const {
  // This changes the shared face despite the const, so two threads must not draw with one FontFace
  // at once.
  FT_Set_Pixel_Sizes(face_.get(), 0, unsigned(pixels));
  FT_GlyphSlot slot = face_->glyph;
  area = {};
  if (FT_Load_Glyph(face_.get(), glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0 ||
      FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0)
    return {};

  const FT_Bitmap& bitmap = slot->bitmap;
  Image image(int(bitmap.width), int(bitmap.rows));
  // A coverage of 0x80 becomes 0x80808080, which is white multiplied by its alpha. Rows lie pitch
  // bytes apart, which may be more than the width.
  for (int y = 0; y < image.height; ++y)
    for (int x = 0; x < image.width; ++x) image.At(x, y) = bitmap.buffer[y * bitmap.pitch + x] * 0x01010101u;
  float scale = 1 / float(pixels);
  // The lower edge counts from the baseline: at 50 pixels, a glyph of 50 rows with its top at 40
  // begins at -0.2.
  area = {float(slot->bitmap_left) * scale, float(slot->bitmap_top - image.height) * scale, float(image.width) * scale,
          float(image.height) * scale};
  return image;
}

}  // namespace engine
