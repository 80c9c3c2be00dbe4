#pragma once
#include <cstdint>
#include <string>

#include "base/number_format.h"

namespace table {

// Points as they are gained and lost, with a real minus: +52, −70, 0.
inline std::string SignedText(std::int32_t points) { return base::FormatNumber(points, "+#;−#;0"); }

}  // namespace table
