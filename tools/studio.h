// Where the tools that draw find themselves: without a display, in the size and language asked for.
#pragma once
#include <algorithm>
#include <cstdio>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "base/context.h"
#include "engine/device/device.h"
#include "engine/engine.h"
#include "engine/graphics/sdl_display.h"
#include "engine/storage/memory_preferences.h"
#include "engine/storage/resources.h"
#include "engine/texts/texts.h"

class Studio {
 public:
  Studio(int count, char** arguments, base::ContextOptions options = {}) : context_(std::move(options)) {
    context_.Log().EchoTo(true);
    const auto texts = std::make_shared<engine::Texts>("assets/texts");
    context_.Set(texts);
    context_.Set<engine::IResources>(std::make_shared<engine::Resources>("assets/resources"));
    context_.Set<engine::IPreferences>(std::make_shared<engine::MemoryPreferences>());
    for (int index = 1; index < count; ++index) {
      engine::Vector2 size;
      if (std::sscanf(arguments[index], "%fx%f", &size.x, &size.y) == 2)
        pixels = size;
      else if (!texts->SetCurrentLanguage(arguments[index]))
        words.emplace_back(arguments[index]);
    }
  }

  // As on a phone, with its status bar above and its gesture bar below.
  void AddBars() {
    auto& facts = context_.Get<engine::Device>().Facts();
    const float unit = std::min(pixels.x / 1080, pixels.y / 1920);
    facts.pixelSize = pixels;
    facts.safeArea = {0, 48 * unit, pixels.x, pixels.y - 148 * unit};
  }

  engine::EngineOptions EngineOptions() const {
    return {.assets = "assets", .display = engine::SdlDisplay::OpenForPictures(pixels)};
  }

  engine::Vector2 pixels{1080, 2340};
  std::vector<std::string> words;  // the arguments that are neither a size nor a language

 private:
  base::Context context_;
};
