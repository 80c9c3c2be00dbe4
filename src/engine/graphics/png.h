#pragma once
#include <string>

#include "engine/graphics/image.h"

namespace engine {

// What WritePng puts into a file.
std::string PngOf(const Image& image);

}  // namespace engine
