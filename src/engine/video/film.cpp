/*
 * Unpacks a WebM film with VP8 or VP9 pictures and Opus sound. The constructor reads the file,
 * turns the whole sound into one clip and keeps the pictures packed; MakePictures then unpacks a
 * few at each call, moving next_ forward. Pictures build on earlier ones, so while the film is
 * seen its pieces go through the one decoder in order, even those whose picture is dropped. Bad
 * input ends in a std::runtime_error.
 */
#include "engine/video/film.h"

#include <opus/opus.h>
#include <vpx/vp8dx.h>
#include <vpx/vpx_decoder.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>
#include <string>

#include "engine/storage/files.h"

namespace engine {

namespace {

// What is beyond these is no film for a phone, and would take all its memory.
constexpr double longestFilm = 300;  // seconds
constexpr unsigned largestSide = 4096;

constexpr std::size_t picturesAtOnce = 3;

// ---- Sound

using Samples = std::vector<std::int16_t>;

Samples Unpack(const std::vector<WebmFilm::Piece>& sound) {
  // An Opus packet holds at most 120 ms, so a part has room for a whole one.
  constexpr int longestPiece = AudioClip::rate * 120 / 1000;
  int error = OPUS_OK;
  const std::unique_ptr<OpusDecoder, decltype(&opus_decoder_destroy)> decoder(
      opus_decoder_create(AudioClip::rate, 2, &error), &opus_decoder_destroy);
  if (!decoder) throw std::runtime_error(opus_strerror(error));
  Samples samples;
  std::array<std::int16_t, 2 * longestPiece> part{};
  for (const auto& piece : sound) {
    const int count =
        opus_decode(decoder.get(), piece.bytes.data(), opus_int32(piece.bytes.size()), part.data(), longestPiece, 0);
    if (count < 0) throw std::runtime_error(std::string("The film's sound is damaged: ") + opus_strerror(count));
    // The count is for one channel, and left and right alternate.
    samples.insert(samples.end(), part.begin(), part.begin() + 2 * count);
    // Asked in the loop, so an endless sound is stopped before it fills the memory.
    if (double(samples.size()) > 2 * AudioClip::rate * longestFilm) throw std::runtime_error("The film is too long");
  }
  return samples;
}

// Begins with the film.
Samples UnpackSound(const WebmFilm& film) {
  if (film.sound.empty()) return {};
  auto samples = Unpack(film.sound);
  // Bounded, as a damaged time could otherwise ask for a huge stretch of silence.
  const double start = std::clamp(film.sound.front().time - film.soundDelay, -longestFilm, longestFilm);
  // Rounded before it is doubled, so the count is even and left stays left. At 48000 Hz a start of
  // -0.0065 cuts 312 pairs, which are 624 values.
  const auto count = 2 * std::size_t(std::lround(std::abs(start) * AudioClip::rate));
  if (start < 0)
    samples.erase(samples.begin(), samples.begin() + std::ptrdiff_t(std::min(count, samples.size())));
  else
    samples.insert(samples.begin(), count, 0);
  return samples;
}

// The last picture stays as long as the one before it.
double LengthOf(const std::vector<WebmFilm::Piece>& pictures) {
  const double last = pictures.back().time;
  // Pictures at 1.96 and 2 make a length of 2.04.
  return pictures.size() < 2 ? last : 2 * last - pictures[pictures.size() - 2].time;
}

// ---- Pictures

// How strongly the two colour differences change red, green and blue; all times 256, with the range of light that films
// use (16 to 235) stretched.
struct ColourSpace {
  int redOfV, greenOfU, greenOfV, blueOfU;
};
constexpr ColourSpace standard{409, -100, -208, 516}, highDefinition{459, -55, -136, 541};

// Shifts out the factor of 256; without the bounds, a too bright colour would spill into its
// neighbour.
std::uint32_t Clamped(int value) { return std::uint32_t(std::clamp(value >> 8, 0, 255)); }

const std::uint8_t* RowOf(const vpx_image_t& image, int plane, int y) {
  // A row may be longer in memory than it is wide, so rows are counted by the stride.
  return image.planes[plane] + std::ptrdiff_t(y) * image.stride[plane];
}

// Each value twice: the colours have half the size of the light. Stretched first, a row takes half the time.
void Stretch(const std::uint8_t* from, std::vector<std::int16_t>& to) {
  for (std::size_t x = 0; x < to.size() / 2; ++x) to[2 * x] = to[2 * x + 1] = std::int16_t(from[x] - 128);
}

Image ToImage(const vpx_image_t& from, Image image) {
  const auto space = from.cs == VPX_CS_BT_709 ? highDefinition : standard;
  const int width = int(from.d_w), height = int(from.d_h);
  // An image of the right size is written over, which spares an allocation.
  if (image.width != width || image.height != height) image = Image(width, height);
  std::vector<std::int16_t> blueness((from.d_w + 1) / 2 * 2), redness(blueness.size());
  for (int y = 0; y < image.height; ++y) {
    const auto* light = RowOf(from, VPX_PLANE_Y, y);
    Stretch(RowOf(from, VPX_PLANE_U, y / 2), blueness);
    Stretch(RowOf(from, VPX_PLANE_V, y / 2), redness);
    auto* row = &image.At(0, y);
    for (int x = 0; x < image.width; ++x) {
      // 298 / 256 stretches 16 to 235 over 0 to 255, and 128 rounds: light 235 gives 65390, which
      // is 255 after the shift.
      const int grey = 298 * (light[x] - 16) + 128, u = blueness[std::size_t(x)], v = redness[std::size_t(x)];
      row[x] = 0xFF000000 | Clamped(grey + space.blueOfU * u) << 16 |
               Clamped(grey + space.greenOfU * u + space.greenOfV * v) << 8 | Clamped(grey + space.redOfV * v);
    }
  }
  return image;
}

}  // namespace

struct Film::Decoder {
  explicit Decoder(WebmFilm::Coding coding)
      : interface(coding == WebmFilm::Coding::Vp8 ? vpx_codec_vp8_dx() : vpx_codec_vp9_dx()) {
    if (vpx_codec_dec_init(&context, interface, nullptr, 0) != VPX_CODEC_OK)
      throw std::runtime_error("The film can't be unpacked");
  }
  ~Decoder() { vpx_codec_destroy(&context); }
  Decoder(const Decoder&) = delete;

  // Null if the piece only prepares others.
  const vpx_image_t* Unpack(const std::vector<std::uint8_t>& piece) {
    const auto size = unsigned(piece.size());
    vpx_codec_stream_info_t info{.sz = sizeof info, .w = 0, .h = 0, .is_kf = 0};
    // Looked at before unpacking, so too large a picture is refused before the decoder makes room
    // for it. A piece that carries no size leaves 0 and passes.
    vpx_codec_peek_stream_info(interface, piece.data(), size, &info);
    const bool isTooLarge = info.w > largestSide || info.h > largestSide;
    if (isTooLarge || vpx_codec_decode(&context, piece.data(), size, nullptr, 0) != VPX_CODEC_OK)
      throw std::runtime_error("A picture of the film is damaged");
    vpx_codec_iter_t next = nullptr;
    const auto* image = vpx_codec_get_frame(&context, &next);
    // ToImage counts on colours of half the width and half the height.
    if (image && image->fmt != VPX_IMG_FMT_I420) throw std::runtime_error("The film has an unusual kind of pictures");
    return image;
  }

  vpx_codec_iface_t* interface;
  vpx_codec_ctx_t context{};
};

Film::Film(const std::filesystem::path& file, bool isSeen) : isSeen_(isSeen) {
  const auto bytes = ReadFile(file);
  if (!bytes) throw std::runtime_error("There is no film " + file.native());
  packed_ = ReadWebm(*bytes);
  auto samples = UnpackSound(packed_);
  const double length = std::max(LengthOf(packed_.pictures), double(samples.size()) / 2 / AudioClip::rate);
  // Written this way round, it also refuses a length that is not a number.
  if (!(length < longestFilm)) throw std::runtime_error("The film is too long");
  sound_ = std::make_shared<AudioClip>(file.filename(), length, std::move(samples));
  packed_.sound.clear();
  decoder_ = std::make_unique<Decoder>(packed_.coding);
}

Film::~Film() = default;

std::vector<FilmPicture> Film::MakePictures(double now, std::vector<Image> spare) {
  const auto& pieces = packed_.pictures;
  std::vector<FilmPicture> pictures;
  while (!IsAtEnd() && pictures.size() < picturesAtOnce) {
    const auto number = next_++;
    const auto* unpacked = isSeen_ ? decoder_->Unpack(pieces[number].bytes) : nullptr;
    // With pictures at 0, 0.04 and 0.08 and now at 0.05, the first is over because the second has
    // begun, and the second is kept. The film's last picture is not over however late it is.
    const bool isOver = !IsAtEnd() && pieces[next_].time <= now;
    if (isOver || (isSeen_ && !unpacked)) continue;
    auto& picture = pictures.emplace_back(int(number), pieces[number].time);
    if (!unpacked) continue;
    if (!spare.empty()) {
      picture.image = std::move(spare.back());
      spare.pop_back();
    }
    picture.image = ToImage(*unpacked, std::move(picture.image));
  }
  return pictures;
}

}  // namespace engine
