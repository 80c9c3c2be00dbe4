#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "base/json.h"

namespace backend {

// What the body of a request must look like, itself written as JSON:
//
//   {"token|null": "text", "screen": {"dpi": "number"}, "tags": ["text"], "email?": "text", "fields": {"*": "text"}}
//
// "|null" after a name: may be null. "?": may be missing. "*": members of any names. The kinds are text, number,
// integer, boolean and anything.
class Form {
 public:
  explicit Form(std::string_view text) : form_(base::ParseJson(text).value) {}

  // What is wrong with a body: "\"screen\".\"dpi\" is a text". Nothing if names, order and kinds are as they must be.
  std::optional<std::string> Mismatch(const base::Json& body) const { return Mismatch(body, form_, ""); }
  std::optional<std::string> Mismatch(const std::string& body) const;

 private:
  using Problem = std::optional<std::string>;
  static Problem Mismatch(const base::Json& value, const base::Json& form, const std::string& path);
  static Problem MismatchOfMembers(const base::Json& object, const base::Json& form, const std::string& path);

  base::Json form_;
};

}  // namespace backend
