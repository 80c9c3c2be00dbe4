#include "ui/widgets/labels.h"

#include <boost/algorithm/string/replace.hpp>

#include "base/context.h"
#include "engine/texts/texts.h"
#include "engine/ui/localized_text.h"

namespace ui {

void SetLabel(engine::Text& label, const std::string& termOrText) {
  auto* localized = label.Object().Find<engine::LocalizedText>();
  const bool isTerm = localized && base::Context::Current().Get<engine::Texts>().Translate(termOrText);
  if (localized) localized->SetTerm(isTerm ? termOrText : "");
  if (!isTerm) label.SetText(termOrText);
}

// A term is translated anew whenever its label appears, so that one has to remember the value.
void SetLabelParameter(engine::Text& label, std::string_view key, std::string_view value) {
  if (auto* localized = label.Object().Find<engine::LocalizedText>())
    localized->SetParameter(std::string(key), std::string(value));
  boost::replace_all(label.text, "{[" + std::string(key) + "]}", value);
}

}  // namespace ui
