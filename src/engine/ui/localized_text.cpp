/*
 * Keeps the Text beside it filled with the translation of a term: a new term or parameter, another
 * language and being enabled all lead to Refresh.
 */
#include "engine/ui/localized_text.h"

#include "engine/engine.h"
#include "engine/texts/texts.h"
#include "engine/ui/text.h"

namespace engine {

void LocalizedText::SetTerm(std::string newTerm) {
  term = std::move(newTerm);
  Refresh();
}

void LocalizedText::SetParameter(const std::string& key, std::string value) {
  parameters[key] = std::move(value);
  Refresh();
}

void LocalizedText::Enabled() {
  languageChanged_ = base::Context::Current().Get<Texts>().changed.Subscribe([this] { Refresh(); });
  Refresh();
}

void LocalizedText::Refresh() {
  auto* shown = Object().Find<Text>();
  // Without a term the Text keeps whatever it shows.
  if (!shown || term.empty()) return;
  const Texts::Parameters values(parameters.begin(), parameters.end());
  const auto text = base::Context::Current().Get<Texts>().Translate(term, values);
  shown->text = text.value_or(isEmptyIfMissing ? "" : term);
}

}  // namespace engine
