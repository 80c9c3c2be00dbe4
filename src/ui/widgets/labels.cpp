#include "ui/widgets/labels.h"

#include <boost/algorithm/string/replace.hpp>

#include "engine/ui/localized_text.h"

namespace ui {

void SetLabel(engine::Text& label, const std::string& termOrText) {
  if (auto* localized = label.Object().Find<engine::LocalizedText>())
    localized->SetTerm(termOrText);
  else
    label.SetText(termOrText);
}

// A localised label makes its text anew whenever it appears, so that one has to remember the value.
void SetLabelParameter(engine::Text& label, std::string_view key, std::string_view value) {
  if (auto* localized = label.Object().Find<engine::LocalizedText>())
    localized->SetParameter(std::string(key), std::string(value));
  else
    boost::replace_all(label.text, "{[" + std::string(key) + "]}", value);
}

}  // namespace ui
