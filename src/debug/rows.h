// Short words for the rows of a tab.
#pragma once
#include <type_traits>

#include "base/number_in.h"
#include "ui/elements/element_models.h"

namespace debug {

using ui::elements::Elements;
using Row = std::shared_ptr<ui::elements::IElementModel>;
using ContentType = ui::elements::InputField::ContentType;

inline Row Text(std::string text) { return std::make_shared<ui::elements::Label>(std::move(text)); }
// "{0}" in the format is what a tap copies.
inline Row Copyable(std::string format, std::string value) {
  return std::make_shared<ui::elements::Label>(std::move(format), std::move(value));
}
inline Row Button(std::string label, std::function<void()> clicked) {
  return std::make_shared<ui::elements::Button>(std::move(label), std::move(clicked));
}
inline Row Toggle(std::string label, bool isOn, std::function<void(bool)> changed) {
  return std::make_shared<ui::elements::Toggle>(std::move(label), isOn, std::move(changed));
}
// The callback gets the place of the option in the list, from 0, not its text: with options "1" to
// "12", choosing "3" gives 2, and the caller has to turn that back.
inline Row Dropdown(std::string label, std::vector<std::string> options, int current, std::function<void(int)> chosen) {
  // The element passes a second argument as well, which is dropped here so that callers need only
  // take the index.
  return std::make_shared<ui::elements::Dropdown>(std::move(label), std::move(options), current,
                                                  [chosen = std::move(chosen)](int index, auto&) { chosen(index); });
}
// What is no number is forgotten.
template <class T = int>
Row Number(std::string label, std::string shown, std::type_identity_t<std::function<void(T)>> entered,
           ContentType type = ContentType::IntegerNumber) {
  // T is named by the caller or is int; type_identity_t keeps it from being deduced from the
  // callback, so a plain lambda fits. The content type goes to the field and does not change T.
  return std::make_shared<ui::elements::InputField>(std::move(label), type, std::move(shown),
                                                    [entered = std::move(entered)](const std::string& text) {
                                                      // A text that does not parse as T leaves the value
                                                      // entered before it in force.
                                                      if (const auto value = base::NumberIn<T>(text)) entered(*value);
                                                    });
}

}  // namespace debug
