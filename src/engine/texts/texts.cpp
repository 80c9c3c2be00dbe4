/*
 * Loads one table of texts for each language listed and looks keys up in at most two of them, the
 * wanted language and then the fallback. A new current language or added texts raise the changed
 * event.
 */
#include "engine/texts/texts.h"

#include "engine/storage/files.h"

namespace engine {

namespace {

constexpr std::string_view fallback = "en";

void Replace(std::string& text, const std::string& placeholder, std::string_view value) {
  // Goes on behind the inserted value, so a value that contains the placeholder itself can't keep
  // the loop running.
  for (auto at = text.find(placeholder); at != text.npos; at = text.find(placeholder, at + value.size()))
    text.replace(at, placeholder.size(), value);
}

}  // namespace

Texts::Texts(const std::filesystem::path& folder)
    : languages_(ReadJson<std::vector<Language>>(folder / "languages.json")) {
  for (const auto& language : languages_) tables_[language.code] = ReadJson<Table>(folder / (language.code + ".json"));
}

const Language* Texts::FindLanguage(std::string_view code) const {
  for (const auto& language : languages_)
    if (language.code == code) return &language;
  return nullptr;
}

bool Texts::SetCurrentLanguage(std::string_view code) {
  const auto* language = FindLanguage(code);
  // "de-AT" is cut to "de"; without a hyphen the whole code is searched once more. A disabled
  // exact match isn't swapped for the shorter code.
  if (!language) language = FindLanguage(code.substr(0, code.find('-')));
  if (!language || language->disabled) return false;
  if (language->code == current_) return true;
  current_ = language->code;
  changed();
  return true;
}

std::optional<std::string> Texts::Translate(std::string_view key, const Parameters& parameters,
                                            std::string_view code) const {
  for (const auto language : {code.empty() ? std::string_view(current_) : code, fallback}) {
    const auto table = tables_.find(language);
    if (table == tables_.end()) continue;
    const auto found = table->second.find(key);
    if (found == table->second.end()) continue;
    // A copy, so the table keeps its placeholders.
    auto text = found->second;
    for (const auto& [name, value] : parameters) Replace(text, "{[" + name + "]}", value);
    return text;
  }
  return std::nullopt;
}

void Texts::Add(std::string_view code, const Table& table) {
  // Makes a table for a code that isn't listed, too; Translate finds it by name, but it can't
  // become current.
  auto& ours = tables_[std::string(code)];
  for (const auto& [key, text] : table) ours[key] = text;
  changed();
}

}  // namespace engine
