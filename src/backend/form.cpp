/*
 * Compares a JSON body with a form and describes the first difference in words. Mismatch handles
 * single values and lists and passes objects to MismatchOfMembers, which calls it again for each
 * member; the path grows on the way down and ends up in the message.
 */
#include "backend/form.h"

namespace backend {

namespace {

using base::Json;

// Splits "token|null" into the name "token" and its mark. A name can carry one mark only, as both
// are looked for at the very end. The name points into the given text, which must outlive it.
struct Member {
  explicit Member(std::string_view text)
      : name(text.substr(0, text.find_first_of("|?"))),
        mayBeNull(text.ends_with("|null")),
        mayMiss(text.ends_with("?")) {}

  std::string_view name;
  bool mayBeNull;
  bool mayMiss;
};

bool Is(const Json& value, std::string_view kind) {
  if (kind == "text") return value.is_string();
  if (kind == "number") return value.is_number();
  if (kind == "integer") return value.is_number_integer();
  if (kind == "boolean") return value.is_boolean();
  // A kind that isn't known here matches nothing, so a misspelt one in a form refuses every value.
  return kind == "anything";
}

std::string KindOf(const Json& value) {
  if (value.is_null()) return "null";
  if (value.is_object()) return "an object";
  if (value.is_array()) return "a list";
  if (value.is_string()) return "a text";
  return value.is_boolean() ? "a boolean" : "the number " + value.dump();
}

std::string Inside(const std::string& path, std::string_view name) {
  return (path.empty() ? "" : path + ".") + "\"" + std::string(name) + "\"";
}

}  // namespace

Form::Problem Form::Mismatch(const std::string& body) const {
  const auto reading = base::ParseJson(body);
  return reading ? Mismatch(reading.value) : Problem("the body is no JSON");
}

Form::Problem Form::Mismatch(const Json& value, const Json& form, const std::string& path) {
  const auto wrong = (path.empty() ? "the body" : path) + " is " + KindOf(value);
  if (form.is_string()) return Is(value, form.get<std::string>()) ? std::nullopt : Problem(wrong);
  if (form.type() != value.type()) return wrong;
  if (form.is_object()) return MismatchOfMembers(value, form, path);
  // The form's first element holds for all elements, and an empty list passes.
  for (std::size_t i = 0; i < value.size(); ++i)
    if (auto problem = Mismatch(value[i], form[0], path + "[" + std::to_string(i) + "]")) return problem;
  return std::nullopt;
}

Form::Problem Form::MismatchOfMembers(const Json& object, const Json& form, const std::string& path) {
  // Walks through the body in step with the form, which is how the order gets checked.
  auto next = object.begin();
  const auto check = [&](const Member& expected, const Json& inner) -> Problem {
    const auto& value = *next;
    const auto where = Inside(path, next.key());
    ++next;
    return value.is_null() && expected.mayBeNull ? std::nullopt : Mismatch(value, inner, where);
  };
  for (const auto& [text, inner] : form.items()) {
    const Member expected(text);
    const bool takesAll = expected.name == "*";
    if (!takesAll && (next == object.end() || next.key() != expected.name)) {
      if (expected.mayMiss) continue;
      const bool isThere = object.contains(expected.name);
      return Inside(path, expected.name) + (isThere ? " stands in the wrong place" : " is missing");
    }
    // Runs once for a named member, but for "*" until the body ends. So "*" may match nothing, and
    // has to come last in a form.
    do {
      if (next == object.end()) break;
      if (auto problem = check(expected, inner)) return problem;
    } while (takesAll);
  }
  if (next == object.end()) return std::nullopt;
  return Inside(path, next.key()) + " is unknown, or stands in the wrong place";
}

}  // namespace backend
