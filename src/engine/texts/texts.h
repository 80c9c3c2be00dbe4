#pragma once
#include <boost/describe/class.hpp>
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/event.h"

namespace engine {

struct Language {
  std::string name;
  std::string code;  // "de", "pt-BR"
  bool disabled = false;
};
BOOST_DESCRIBE_STRUCT(Language, (), (name, code, disabled))

// Everything the player reads, by key and in every language.
class Texts {
 public:
  using Table = std::map<std::string, std::string, std::less<>>;
  using Parameters = std::vector<std::pair<std::string, std::string>>;

  Texts() = default;
  // A folder with languages.json and one table for each language, named after its code.
  explicit Texts(const std::filesystem::path& folder);
  Texts(const Texts&) = delete;
  Texts& operator=(const Texts&) = delete;

  // Disabled ones included.
  const std::vector<Language>& Languages() const { return languages_; }
  // Of exactly this code; none if there is no such language.
  const Language* FindLanguage(std::string_view code) const;

  const std::string& CurrentLanguage() const { return current_; }
  // Takes "de" for "de-AT". False, and nothing changes, if there is no such language or it is disabled.
  bool SetCurrentLanguage(std::string_view code);

  // In the current language or the one named; in English where that has no such key; nothing if neither has it. A
  // parameter's value replaces {[ITS NAME]}.
  std::optional<std::string> Translate(std::string_view key, const Parameters& parameters = {},
                                       std::string_view code = {}) const;

  // Adds to a language, or replaces, what came later than the program.
  void Add(std::string_view code, const Table& table);

  // Whoever shows a text has to ask for it again.
  base::Event<> changed;

 private:
  std::vector<Language> languages_;
  std::map<std::string, Table, std::less<>> tables_;
  std::string current_ = "en";
};

}  // namespace engine
