#include "engine/graphics/pictures.h"

#include <cmath>
#include <fstream>
#include <optional>
#include <sstream>

#include "base/context.h"
#include "base/record_json.h"
#include "base/worker_pool.h"

namespace engine {
namespace {

constexpr const char* missing = "missing";

std::string ReadFile(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error("can't be read");
  return std::move(std::ostringstream() << file.rdbuf()).str();
}

void Report(const std::string& trouble) { base::Context::Current().Log().Error(trouble); }

// How the game stretches a picture.
struct Surface {
  Edges overhang;
  std::optional<Edges> slices;
  std::string scalesWith;
};
BOOST_DESCRIBE_STRUCT(Surface, (), (overhang, slices, scalesWith))

struct Surfaces {
  std::map<std::string, Surface> surfaces;
};
BOOST_DESCRIBE_STRUCT(Surfaces, (), (surfaces))

struct Settings {
  std::map<std::string, float> detail;
  std::vector<std::string> inlined;
};
BOOST_DESCRIBE_STRUCT(Settings, (), (detail, inlined))

template <class T>
T ReadSettings(const std::filesystem::path& path) {
  if (!std::filesystem::exists(path)) return {};
  auto [value, problems] = base::ReadText<T>(ReadFile(path), {.names = base::Dialect::SnakeCase});
  if (!problems.empty()) Report(path.string() + ": " + base::TextOf(problems));
  return value;
}

// As bright as before to the eye.
Image InGrey(Image image) {
  for (std::uint32_t& pixel : image.pixels) {
    std::uint32_t light = ((pixel & 255) * 54 + (pixel >> 8 & 255) * 183 + (pixel >> 16 & 255) * 19) >> 8;
    pixel = (pixel & 0xFF000000) | light * 0x010101;
  }
  return image;
}

constexpr const char* missingSource =
    R"(<svg viewBox="0 0 64 64"><path fill="#F0F" d="M0 0H64V64H0Z"/><path d="M0 0H32V64H64V32H0Z"/></svg>)";
constexpr const char* whiteSource = R"(<svg viewBox="0 0 4 4"><path fill="#FFF" d="M0 0H4V4H0Z"/></svg>)";

}  // namespace

struct Pictures::Drawing {
  std::string source;
  Svg svg;  // looks into the source
  Image photo;
  float detail = 1;                   // pixels for each pixel of the display, when it is drawn at its own size
  const Drawing* coloured = nullptr;  // whose grey form this is
  std::shared_ptr<Sprite> sprite = std::make_shared<Sprite>();

  Image Pixels(float pixelsPerUnit) const {
    if (coloured) return InGrey(coloured->Pixels(pixelsPerUnit));
    if (photo.width) return photo;
    Vector2 size = sprite->size * (pixelsPerUnit * detail);
    return Rasterize(svg, std::max(1, int(std::lround(size.x))), std::max(1, int(std::lround(size.y))));
  }
};

Pictures::Pictures(Atlas& atlas, const std::filesystem::path& folder) : atlas_(atlas) {
  Add(missing, missingSource);
  Add("white", whiteSource);
  ReadFolder(folder);
  for (const auto& [name, surface] : ReadSettings<Surfaces>(folder / "parts/surfaces.json").surfaces) {
    Sprite& sprite = *Find("parts/surfaces/" + name).sprite;
    sprite.overhang = surface.overhang;
    sprite.slices = surface.slices;
    sprite.scalesWithHeight = surface.scalesWith == "height";
  }
  auto settings = ReadSettings<Settings>(folder / "pictures.json");
  for (const auto& [name, detail] : settings.detail) Find(name).detail = detail;
  inlined_ = settings.inlined;
}

Pictures::~Pictures() = default;

void Pictures::ReadFolder(const std::filesystem::path& folder) {
  std::error_code error;
  for (const auto& file : std::filesystem::recursive_directory_iterator(folder, error)) {
    std::filesystem::path path = file.path();
    std::string kind = path.extension();
    std::string name = path.lexically_relative(folder).replace_extension().generic_string();
    if (kind == ".svg") Add(name, ReadFile(path));
    if (kind == ".png" || kind == ".jpg") AddPhoto(name, ReadFile(path));
  }
  if (error) Report("No pictures in " + folder.string() + ": " + error.message());
}

void Pictures::Add(const std::string& name, std::string svg) {
  areMade_ = false;
  Drawing& drawing = drawings_[name];
  drawing.source = std::move(svg);
  try {
    drawing.svg = ReadSvg(drawing.source);
  } catch (const std::exception& fault) {
    Report("Picture " + name + ": " + fault.what());
    drawing.svg = ReadSvg(missingSource);
  }
  drawing.sprite->size = drawing.svg.view.Size();
}

void Pictures::AddPhoto(const std::string& name, const std::string& bytes) {
  try {
    Image photo = ReadImage(bytes);
    Drawing& drawing = drawings_[name];
    drawing.sprite->size = {float(photo.width), float(photo.height)};
    drawing.photo = std::move(photo);
  } catch (const std::exception& fault) {
    Report("Picture " + name + ": " + fault.what());
    Add(name, missingSource);
  }
}

void Pictures::Make(float pixelsPerUnit) {
  std::vector<const Drawing*> drawings;
  for (const auto& [name, drawing] : drawings_) drawings.push_back(&drawing);
  // High ones first, as the atlas likes them; they also take longest.
  std::ranges::sort(drawings, std::greater(),
                    [](const Drawing* drawing) { return drawing->sprite->size.y * drawing->detail; });

  std::vector<Image> images(drawings.size(), Image(1, 1));
  if (atlas_.Display().IsSeen()) {
    base::WorkerPool& workers = base::Context::Current().Workers();
    for (std::size_t i = 0; i < drawings.size(); ++i)
      workers.Submit(
          [&images, i, drawing = drawings[i], pixelsPerUnit] { images[i] = PixelsOrMissing(*drawing, pixelsPerUnit); },
          [] {});
    workers.Finish();
  }

  std::vector<Atlas::Place> places = atlas_.Refill(pixelsPerUnit, images);
  for (std::size_t i = 0; i < drawings.size(); ++i)
    std::tie(drawings[i]->sprite->texture, drawings[i]->sprite->place) = places[i];
  areMade_ = true;
}

Image Pictures::PixelsOrMissing(const Drawing& drawing, float pixelsPerUnit) {
  try {
    return drawing.Pixels(pixelsPerUnit);
  } catch (const std::exception&) {
    return Rasterize(ReadSvg(missingSource), 64, 64);
  }
}

Pictures::Drawing& Pictures::Find(std::string_view name) {
  auto found = drawings_.find(name);
  if (found != drawings_.end()) return found->second;
  if (unknown_.emplace(name).second) Report("There is no picture " + std::string(name));
  return drawings_.find(missing)->second;
}

SpritePtr Pictures::Get(std::string_view name) { return Find(name).sprite; }

SpritePtr Pictures::GetGrey(std::string_view name) {
  const Drawing& coloured = Find(name);
  auto [entry, isNew] = drawings_.try_emplace(std::string(name) + " in grey");
  Drawing& grey = entry->second;
  if (!isNew) return grey.sprite;
  grey.coloured = &coloured;
  *grey.sprite = *coloured.sprite;
  if (coloured.sprite->texture && atlas_.Display().IsSeen())
    std::tie(grey.sprite->texture, grey.sprite->place) = atlas_.Add(PixelsOrMissing(grey, atlas_.PixelsPerUnit()));
  return grey.sprite;
}

bool Pictures::Has(std::string_view name) const { return drawings_.contains(name); }

const Svg& Pictures::DrawingOf(std::string_view name) { return Find(name).svg; }

std::vector<std::string> Pictures::Names() const {
  std::vector<std::string> names;
  for (const auto& [name, drawing] : drawings_) names.push_back(name);
  return names;
}

SpritePtr Pictures::Inline(std::size_t index) {
  return Get(index < inlined_.size() ? inlined_[index] : "inline picture " + std::to_string(index));
}

SpritePtr Pictures::Read(std::string_view bytes) {
  Image image;
  try {
    image = ReadImage(bytes);
  } catch (const std::exception& fault) {
    Report(std::string("A picture from memory: ") + fault.what());
    return Get(missing);
  }
  auto sprite = std::make_shared<Sprite>();
  sprite->size = {float(image.width), float(image.height)};
  std::tie(sprite->texture, sprite->place) = atlas_.AddApart(image);
  return sprite;
}

}  // namespace engine
