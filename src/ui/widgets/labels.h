#pragma once
#include <string>
#include <string_view>

#include "engine/ui/text.h"

namespace ui {

// For labels of which some show a term in the player's language and others a text as it is.
void SetLabel(engine::Text& label, const std::string& termOrText);
// Replaces {[KEY]}.
void SetLabelParameter(engine::Text& label, std::string_view key, std::string_view value);

}  // namespace ui
