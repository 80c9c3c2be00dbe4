/*
 * Keeps named pictures and gets their pixels into the atlas when they are needed. The constructor
 * reads the sources, and FindPlaces gives them textures and places, at first without pixels.
 * Painting marks a sprite as drawn; MakeDrawn makes the marked ones at once, while MakeMore has
 * workers make others a few at a time. Callers hold shared sprites that are changed in place, so a
 * new source or a new atlas reaches them without another Get. While havePlaces_ is false,
 * FindPlaces has to run before anything is filled.
 */
#include "engine/graphics/pictures.h"

#include <atomic>
#include <cmath>
#include <deque>
#include <iterator>
#include <optional>
#include <stdexcept>
#include <utility>

#include "base/context.h"
#include "base/record_json.h"
#include "base/worker_pool.h"
#include "engine/storage/files.h"

namespace engine {
namespace {

constexpr const char* missing = "missing";

void Report(const std::string& trouble) { base::Context::Current().Log().Error(trouble); }

// How the game stretches a picture.
struct SurfaceShape {
  Edges overhang;
  std::optional<Edges> slices;
  std::string scalesWith;
};
BOOST_DESCRIBE_STRUCT(SurfaceShape, (), (overhang, slices, scalesWith))

struct Surfaces {
  std::map<std::string, SurfaceShape> surfaces;
};
BOOST_DESCRIBE_STRUCT(Surfaces, (), (surfaces))

struct Settings {
  std::map<std::string, float> detail;
  std::vector<std::string> inlined;
};
BOOST_DESCRIBE_STRUCT(Settings, (), (detail, inlined))

template <class T>
T ReadSettings(const std::filesystem::path& path) {
  return std::filesystem::exists(path) ? ReadJson<T>(path, {.names = base::Dialect::SnakeCase}) : T{};
}

// As bright as before to the eye.
Image InGrey(Image image) {
  for (std::uint32_t& pixel : image.pixels) {
    // The weights add up to 256, so the shift divides: white stays 255 and pure red becomes 53. A
    // mean of colours that don't exceed alpha doesn't exceed it either, so the pixel stays
    // premultiplied.
    std::uint32_t light = ((pixel & 255) * 54 + (pixel >> 8 & 255) * 183 + (pixel >> 16 & 255) * 19) >> 8;
    pixel = (pixel & 0xFF000000) | light * 0x010101;
  }
  return image;
}

// Add falls back on this outside its try block, so it must stay a drawing that ReadSvg accepts.
constexpr const char* missingSource =
    R"(<svg viewBox="0 0 64 64"><path fill="#F0F" d="M0 0H64V64H0Z"/><path d="M0 0H32V64H64V32H0Z"/></svg>)";
constexpr const char* whiteSource = R"(<svg viewBox="0 0 4 4"><path fill="#FFF" d="M0 0H4V4H0Z"/></svg>)";

}  // namespace

// Never changes, so that workers can read it.
struct Pictures::Source {
  // Must not move or change once svg is read, as svg points into it.
  std::string text;
  Svg svg{};  // looks into the text
  Image photo{};
};

struct Pictures::Drawing {
  std::shared_ptr<const Source> source;
  float detail = 1;  // pixels for each pixel of the display, when it is drawn at its own size
  bool isGrey = false;
  bool isOrdered = false;
  bool isMade = false;
  std::shared_ptr<Sprite> sprite = std::make_shared<Sprite>();

  // Somebody holds it, and may soon draw it.
  bool IsWanted() const { return sprite.use_count() > 1; }
  // A size of 24 at 2 pixels per unit and a detail of 0.5 gives 24 pixels; a photo keeps its own
  // size at any scale.
  Vector2 PixelSize(float pixelsPerUnit) const {
    if (source->photo.width) return source->photo.Size();
    const Vector2 size = sprite->size * (pixelsPerUnit * detail);
    return {std::max(1.f, std::round(size.x)), std::max(1.f, std::round(size.y))};
  }
};

// All that is needed to make the pixels of a drawing, whatever becomes of that meanwhile.
struct Pictures::Order {
  std::shared_ptr<const Source> source;
  Vector2 size;
  bool isGrey;

  Image Pixels() const {
    const Image rows = Rows(0, int(size.y));
    return Atlas::WithBorder({&rows, 1});
  }
  // Several workers can share a large picture.
  Image Rows(int top, int count) const {
    // A photo comes back whole whatever rows are asked for, so it must be ordered as a single
    // strip.
    Image rows = source->photo.width ? source->photo : RasterizeRows(top, count);
    return isGrey ? InGrey(std::move(rows)) : rows;
  }

 private:
  Image RasterizeRows(int top, int count) const {
    Svg part = source->svg;
    // With a view 64 high drawn 256 pixels high, the 64 rows from row 64 show the part from 16 to
    // 32.
    part.view.y += part.view.height * float(top) / size.y;
    part.view.height *= float(count) / size.y;
    try {
      return Rasterize(part, int(size.x), count);
    } catch (const std::exception&) {
      return Rasterize(ReadSvg(missingSource), int(size.x), count);
    }
  }
};

// From memory. Nobody else has its pixels.
struct Pictures::Loose : Sprite {
  Image image;
};

Pictures::Pictures(Atlas& atlas, const std::filesystem::path& folder) : atlas_(atlas) {
  // Before anything else, since Find falls back on it.
  Add(missing, missingSource);
  Add("white", whiteSource);
  // Before the settings are applied: for a name that isn't read yet, Find would return the missing
  // picture, and that one would be changed.
  ReadFolder(folder);
  for (const auto& [name, surface] : ReadSettings<Surfaces>(folder / "parts/surfaces.json").surfaces) {
    Sprite& sprite = *Find("parts/surfaces/" + name).sprite;
    sprite.overhang = surface.overhang;
    sprite.slices = surface.slices;
    sprite.scalesWithHeight = surface.scalesWith == "height";
  }
  const auto settings = ReadSettings<Settings>(folder / "pictures.json");
  for (const auto& [name, detail] : settings.detail) Find(name).detail = detail;
  inlined_ = settings.inlined;
}

Pictures::~Pictures() = default;

void Pictures::ReadFolder(const std::filesystem::path& folder) {
  std::error_code error;
  for (const auto& file : std::filesystem::recursive_directory_iterator(folder, error)) {
    std::filesystem::path path = file.path();
    std::string kind = path.extension();
    // The file parts/surfaces/card.svg in the folder becomes parts/surfaces/card. Files that
    // differ only in their kind share a name, and the one read last stays.
    std::string name = path.lexically_relative(folder).replace_extension().generic_string();
    if (kind == ".svg") Add(name, ReadFile(path).value_or(""));
    if (kind == ".png" || kind == ".jpg") AddPhoto(name, ReadFile(path).value_or(""));
  }
  if (error) Report("No pictures in " + folder.string() + ": " + error.message());
}

void Pictures::Add(const std::string& name, std::string svg) {
  // The text moves to its final place first, because the drawing read from it keeps pointing
  // there.
  const auto source = std::make_shared<Source>(std::move(svg));
  try {
    source->svg = ReadSvg(source->text);
  } catch (const std::exception& fault) {
    Report("Picture " + name + ": " + fault.what());
    source->svg = ReadSvg(missingSource);
  }
  Put(name, source, source->svg.view.Size());
}

void Pictures::AddPhoto(const std::string& name, const std::string& bytes) {
  try {
    const auto source = std::make_shared<Source>();
    source->photo = ReadImage(bytes);
    Put(name, source, source->photo.Size());
  } catch (const std::exception& fault) {
    Report("Picture " + name + ": " + fault.what());
    Add(name, missingSource);
  }
}

void Pictures::Put(const std::string& name, std::shared_ptr<const Source> source, Vector2 size) {
  // Until FindPlaces runs, this also turns away what workers made from the old source.
  havePlaces_ = false;
  Drawing& drawing = drawings_[name];
  drawing.source = std::move(source);
  drawing.isMade = false;
  drawing.sprite->size = size;
}

void Pictures::FindPlaces(float pixelsPerUnit) {
  unmade_.clear();
  for (auto& [name, drawing] : drawings_) unmade_.push_back(&drawing);
  // High ones first, as the atlas likes them; but what somebody holds is made first and lies together.
  std::ranges::sort(unmade_, std::greater(), [&](const Drawing* drawing) {
    // True sorts above false: held ones of height 20 and 50 and a free one of 90 come as 50, 20,
    // 90. The wanted ones thus form the front of the list, whose length Refill is told.
    return std::pair(drawing->IsWanted(), drawing->PixelSize(pixelsPerUnit).y);
  });
  const auto wanted = std::ranges::count_if(unmade_, &Drawing::IsWanted);
  std::vector<Vector2> sizes;
  for (const Drawing* drawing : unmade_) sizes.push_back(drawing->PixelSize(pixelsPerUnit));

  areTogether_ = atlas_.Edition() > 0;
  const auto places = areTogether_ ? atlas_.Refill(pixelsPerUnit, sizes, std::size_t(wanted))
                                   : atlas_.RefillApart(pixelsPerUnit, sizes);
  for (std::size_t i = 0; i < unmade_.size(); ++i) {
    const auto& sprite = unmade_[i]->sprite;
    unmade_[i]->isOrdered = false;
    // What has a texture of its own keeps it.
    const Vector2 whole = std::get<TexturePtr>(places[i])->Size();
    // Two more each way for the border: a picture of 2000 by 1000 alone in its texture fills 2002
    // by 1002. If the sprite already has a texture of that size, it keeps it, and pixels already
    // made needn't be made again.
    if (whole == sizes[i] + Vector2{2, 2} && sprite->texture && sprite->texture->Size() == whole) continue;
    std::tie(sprite->texture, sprite->place) = places[i];
    sprite->isDrawn = unmade_[i]->isMade = false;
  }
  havePlaces_ = true;
}

void Pictures::RenewTextures() {
  havePlaces_ = false;
  // Without this, FindPlaces could keep an old texture because its size fits.
  for (auto& [name, drawing] : drawings_) drawing.sprite->texture = nullptr;
  // Loose sprites have no source to be drawn from again, so their kept pixels go into new textures
  // here.
  for (const auto& each : loose_)
    if (const auto sprite = each.lock()) std::tie(sprite->texture, sprite->place) = atlas_.AddApart(sprite->image);
}

Pictures::Order Pictures::OrderFor(const Drawing& drawing) const {
  return {drawing.source, drawing.PixelSize(atlas_.PixelsPerUnit()), drawing.isGrey};
}

void Pictures::Fill(Drawing& drawing, const Image& image) {
  // MakeDrawn and a worker may both make the same drawing; the first to arrive fills it, and the
  // other image is dropped.
  if (std::exchange(drawing.isMade, true)) return;
  Atlas::Fill({drawing.sprite->texture, drawing.sprite->place}, image);
}

void Pictures::MakeDrawn() {
  if (unmade_.empty() || !atlas_.Display().IsSeen()) return;
  std::erase_if(unmade_, [](const Drawing* drawing) { return drawing->isMade; });

  struct Job {
    Drawing* drawing;
    Order order;
    std::vector<Image> strips = {};
    std::atomic<std::size_t> missing = 0;
    Image image = {};
  };
  // The atomic makes a Job impossible to move. A deque builds jobs in place and leaves them there,
  // which also keeps the pointers in the strips valid.
  std::deque<Job> jobs;
  for (Drawing* drawing : unmade_)
    if (drawing->sprite->isDrawn) jobs.emplace_back(drawing, OrderFor(*drawing));

  constexpr int pixelsAtOnce = 1 << 17;
  struct Strip {
    Job* job;
    std::size_t index;
    int top, count;
  };
  std::vector<Strip> strips;
  for (Job& job : jobs) {
    const int width = int(job.order.size.x), height = int(job.order.size.y);
    // At a width of 1000 a strip has 131072 / 1000 + 1 = 132 rows, so a height of 400 makes strips
    // of 132, 132, 132 and 4. The added 1 keeps the step above zero, without which the loop below
    // would not end.
    const int rows = job.order.source->photo.width ? height : pixelsAtOnce / width + 1;
    for (int top = 0; top < height; top += rows)
      strips.push_back({&job, job.missing++, top, std::min(rows, height - top)});
    job.strips.resize(job.missing);
  }
  const auto make = [&](std::size_t i) {
    const auto& [job, index, top, count] = strips[i];
    job->strips[index] = job->order.Rows(top, count);
    // Whichever worker brings the count to 0 knows that the other strips are done, and joins them.
    if (--job->missing == 0) job->image = Atlas::WithBorder(job->strips);
  };
  base::Context::Current().Workers().RunNow(strips.size(), make, [this] { atlas_.Display().Open(); });
  for (const Job& job : jobs) Fill(*job.drawing, job.image);
}

void Pictures::MakeMore() {
  if (!areTogether_) {
    havePlaces_ = false;  // the next frame tells what belongs together
    return;
  }
  // So few that nobody else waits long for a worker.
  constexpr int atOnce = 8;
  if (!atlas_.Display().IsSeen()) return;
  for (Drawing* drawing : unmade_) {
    // A later call goes on from here, as isOrdered skips what was handed out before.
    if (inWork_ == atOnce) return;
    if (std::exchange(drawing->isOrdered, true)) continue;
    ++inWork_;
    const auto image = std::make_shared<Image>();
    base::Context::Current().Submit(
        [image, order = OrderFor(*drawing)] { *image = order.Pixels(); },
        [this, drawing, image, edition = atlas_.Edition(), isAlive = std::weak_ptr(isAlive_)] {
          // Has to come before any use of this or drawing, as the Pictures may be gone by now.
          if (isAlive.expired()) return;
          --inWork_;
          // An image made for earlier places may have the wrong size, so it is dropped, though its
          // slot in inWork_ is free again. FindPlaces clears isOrdered, so the drawing can be
          // ordered anew.
          if (havePlaces_ && edition == atlas_.Edition()) Fill(*drawing, *image);
        });
  }
}

Pictures::Drawing& Pictures::Find(std::string_view name) {
  auto found = drawings_.find(name);
  if (found != drawings_.end()) return found->second;
  // The set remembers the name, so that asking again doesn't repeat the report.
  if (unknown_.emplace(name).second) Report("There is no picture " + std::string(name));
  return drawings_.find(missing)->second;
}

SpritePtr Pictures::Get(std::string_view name) { return Find(name).sprite; }

SpritePtr Pictures::GetGrey(std::string_view name) {
  const Drawing& coloured = Find(name);
  auto [entry, isNew] = drawings_.try_emplace(std::string(name) + " in grey");
  Drawing& grey = entry->second;
  if (!isNew) return grey.sprite;
  grey.source = coloured.source;
  grey.detail = coloured.detail;
  grey.isGrey = true;
  *grey.sprite = *coloured.sprite;
  grey.sprite->texture = nullptr;  // that one is the coloured picture's own
  if (havePlaces_) {
    std::tie(grey.sprite->texture, grey.sprite->place) = atlas_.FindPlace(grey.PixelSize(atlas_.PixelsPerUnit()));
    unmade_.push_back(&grey);
  }
  return grey.sprite;
}

bool Pictures::Has(std::string_view name) const { return drawings_.contains(name); }

const Svg& Pictures::DrawingOf(std::string_view name) { return Find(name).source->svg; }

std::vector<std::string> Pictures::Names() const {
  std::vector<std::string> names;
  for (const auto& [name, drawing] : drawings_) names.push_back(name);
  return names;
}

// An index beyond the list makes a name such as "inline picture 7", which Find reports as unknown
// before it gives the missing picture.
SpritePtr Pictures::Inline(std::size_t index) {
  return Get(index < inlined_.size() ? inlined_[index] : "inline picture " + std::to_string(index));
}

SpritePtr Pictures::Make(const Image& image, Vector2 size) {
  const auto sprite = std::make_shared<Loose>();
  sprite->size = size;
  sprite->image = image;
  std::tie(sprite->texture, sprite->place) = atlas_.AddApart(image);
  std::erase_if(loose_, [](const auto& each) { return each.expired(); });
  loose_.push_back(sprite);
  return sprite;
}

SpritePtr Pictures::Read(std::string_view bytes) {
  try {
    return Make(ReadImage(bytes));
  } catch (const std::exception& fault) {
    Report(std::string("A picture from memory: ") + fault.what());
    return Get(missing);
  }
}

SpritePtr Pictures::ReadDrawing(std::string_view text) {
  const Svg svg = ReadSvg(text);
  const Vector2 size = svg.view.Size();
  const auto pixels = [&](float length) {
    const float count = length * atlas_.PixelsPerUnit();
    // Comes before the rounding to int, and in this form refuses NaN too. 1500 units at 3 pixels
    // each make 4500, more than the 4000 allowed.
    if (!(count <= float(longestSide))) throw std::runtime_error("the drawing is too large");
    return std::max(1, int(std::lround(count)));
  };
  return Make(Rasterize(svg, pixels(size.x), pixels(size.y)), size);
}

}  // namespace engine
