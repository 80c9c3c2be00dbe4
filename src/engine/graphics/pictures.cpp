#include "engine/graphics/pictures.h"

#include <atomic>
#include <cmath>
#include <fstream>
#include <nlohmann/json.hpp>
#include <sstream>
#include <thread>

namespace engine {
namespace {

using nlohmann::json;

constexpr const char* missing = "missing";

std::string ReadFile(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error("can't be read");
  return std::move(std::ostringstream() << file.rdbuf()).str();
}

Edges EdgesOf(const json& numbers) {
  return {numbers.at(0).get<float>(), numbers.at(1).get<float>(), numbers.at(2).get<float>(),
          numbers.at(3).get<float>()};
}

// Runs work(0) to work(count - 1) on all cores and returns when all have ended.
template <class Work>
void OnAllCores(std::size_t count, const Work& work) {
  std::atomic<std::size_t> next = 0;
  auto worker = [&] {
    for (std::size_t i; (i = next++) < count;) work(i);
  };
  std::vector<std::jthread> helpers(std::clamp(std::thread::hardware_concurrency(), 1u, 8u) - 1);
  for (std::jthread& helper : helpers) helper = std::jthread(worker);
  worker();
}

constexpr const char* missingSource =
    R"(<svg viewBox="0 0 64 64"><path fill="#F0F" d="M0 0H64V64H0Z"/><path d="M0 0H32V64H64V32H0Z"/></svg>)";
constexpr const char* whiteSource = R"(<svg viewBox="0 0 4 4"><path fill="#FFF" d="M0 0H4V4H0Z"/></svg>)";

}  // namespace

struct Pictures::Drawing {
  std::string source;
  Svg svg;  // looks into the source
  Image photo;
  float detail = 1;  // pixels for each pixel of the display, when it is drawn at its own size
  std::shared_ptr<Sprite> sprite = std::make_shared<Sprite>();

  Image Pixels(float pixelsPerUnit) const {
    if (photo.width) return photo;
    Vector2 size = sprite->size * (pixelsPerUnit * detail);
    return Rasterize(svg, std::max(1, int(std::lround(size.x))), std::max(1, int(std::lround(size.y))));
  }
};

Pictures::Pictures(Atlas& atlas, std::filesystem::path folder, Report report)
    : atlas_(atlas), folder_(std::move(folder)), report_(std::move(report)) {
  Add(missing, missingSource);
  Add("white", whiteSource);
  ReadFolder();
  ReadSettings("parts/surfaces.json", [this](const json& file) {
    for (const auto& [name, surface] : file.at("surfaces").items()) {
      Sprite& sprite = *Find("parts/surfaces/" + name).sprite;
      if (surface.contains("overhang")) sprite.overhang = EdgesOf(surface["overhang"]);
      if (surface.contains("slices")) sprite.slices = EdgesOf(surface["slices"]);
      sprite.scalesWithHeight = surface.value("scales_with", "") == "height";
    }
  });
  ReadSettings("pictures.json", [this](const json& file) {
    for (const auto& [name, detail] : file.at("detail").items()) Find(name).detail = detail;
    file.at("inline").get_to(inline_);
  });
}

Pictures::~Pictures() = default;

void Pictures::ReadFolder() {
  std::error_code error;
  for (const auto& file : std::filesystem::recursive_directory_iterator(folder_, error)) {
    std::filesystem::path path = file.path();
    std::string kind = path.extension();
    std::string name = path.lexically_relative(folder_).replace_extension().generic_string();
    if (kind == ".svg") Add(name, ReadFile(path));
    if (kind == ".png" || kind == ".jpg") AddPhoto(name, ReadFile(path));
  }
  if (error) report_("No pictures in " + folder_.string() + ": " + error.message());
}

void Pictures::ReadSettings(const std::string& file, const std::function<void(const nlohmann::json&)>& use) {
  std::filesystem::path path = folder_ / file;
  if (!std::filesystem::exists(path)) return;
  try {
    use(json::parse(ReadFile(path)));
  } catch (const std::exception& fault) {
    report_(path.string() + ": " + fault.what());
  }
}

void Pictures::Add(const std::string& name, std::string svg) {
  Drawing& drawing = drawings_[name];
  drawing.source = std::move(svg);
  try {
    drawing.svg = ReadSvg(drawing.source);
  } catch (const std::exception& fault) {
    report_("Picture " + name + ": " + fault.what());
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
    report_("Picture " + name + ": " + fault.what());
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
  if (atlas_.Display().IsSeen())
    OnAllCores(drawings.size(), [&](std::size_t i) { images[i] = PixelsOrMissing(*drawings[i], pixelsPerUnit); });

  std::size_t pixels = 0;
  for (const Image& image : images) pixels += image.pixels.size();
  atlas_.Clear(pixelsPerUnit, pixels);
  for (std::size_t i = 0; i < drawings.size(); ++i) {
    std::tie(drawings[i]->sprite->texture, drawings[i]->sprite->place) = atlas_.Add(images[i]);
  }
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
  if (unknown_.emplace(name).second) report_("There is no picture " + std::string(name));
  return drawings_.find(missing)->second;
}

SpritePtr Pictures::Get(std::string_view name) { return Find(name).sprite; }

bool Pictures::Has(std::string_view name) const { return drawings_.contains(name); }

const Svg& Pictures::DrawingOf(std::string_view name) { return Find(name).svg; }

std::vector<std::string> Pictures::Names() const {
  std::vector<std::string> names;
  for (const auto& [name, drawing] : drawings_) names.push_back(name);
  return names;
}

SpritePtr Pictures::Inline(std::size_t index) {
  return Get(index < inline_.size() ? inline_[index] : "inline picture " + std::to_string(index));
}

SpritePtr Pictures::Read(std::string_view bytes) {
  Image image;
  try {
    image = ReadImage(bytes);
  } catch (const std::exception& fault) {
    report_(std::string("A picture from memory: ") + fault.what());
    return Get(missing);
  }
  auto sprite = std::make_shared<Sprite>();
  sprite->size = {float(image.width), float(image.height)};
  std::tie(sprite->texture, sprite->place) = atlas_.AddApart(image);
  return sprite;
}

}  // namespace engine
