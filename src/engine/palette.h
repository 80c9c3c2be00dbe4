#pragma once
#include <map>
#include <string>

#include "engine/math.h"

namespace engine {

// The colours that have names: assets/settings/colors.json. The context's palette is what ColorFromText() knows.
struct Palette {
  std::map<std::string, Color, std::less<>> colors;
};

}  // namespace engine
