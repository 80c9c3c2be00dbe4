/*
 * Finds the kind of a record in its JSON and, for writing, rebuilds the object with the kind added
 * before the other members.
 */
#include "base/record_kinds.h"

#include "base/json.h"

namespace base::forms {

namespace {
constexpr const char* memberName = "type";
}

// The view points into the text inside `record` and mustn't outlive it; a missing kind, or one
// that is no text, gives an empty view.
std::string_view KindIn(const Json& record) {
  const auto kind = record.is_object() ? record.find(memberName) : record.end();
  return kind != record.end() && kind->is_string() ? kind->get_ref<const std::string&>() : std::string_view();
}

void PutKind(Json& record, std::string_view kind) {
  Json named;
  MakeObject(named, record.size() + 1);
  AddTo(named, memberName) = kind;
  for (auto& [name, value] : record.get_ref<Json::object_t&>()) AddTo(named, name) = std::move(value);
  record = std::move(named);
}

}  // namespace base::forms
