#pragma once
#include <cstdint>
#include <string>

#include "base/number_format.h"
#include "engine/ui/text.h"

namespace table {

// Points as they are gained and lost, with a real minus: +52, −70, 0.
inline std::string SignedText(std::int32_t points) { return base::FormatNumber(points, "+#;−#;0"); }

// A score lies on a ground of its own, which comes and goes with it.
inline void ShowScore(const engine::Text& score, bool isShown) { score.Object().Parent()->SetActive(isShown); }

}  // namespace table
