#pragma once
#include <map>
#include <string>

#include "base/event.h"
#include "engine/scene/component.h"

namespace engine {

// Puts a text of the current language into the Text on the same object, and follows a change of language.
class LocalizedText : public Component {
 public:
  std::string term;
  // Their values replace {[KEY]} in the text.
  std::map<std::string, std::string> parameters;
  bool isEmptyIfMissing = false;  // else a text that there isn't shows its term, so that somebody notices

  void SetTerm(std::string newTerm);
  void SetParameter(const std::string& key, std::string value);
  // Needed only after a change of the data itself.
  void Refresh();

 protected:
  void Enabled() override;
  void Disabled() override { languageChanged_ = {}; }

 private:
  base::Subscription languageChanged_;
};
BOOST_DESCRIBE_STRUCT(LocalizedText, (Component), (term, parameters))

}  // namespace engine
