#include "base/event_value.h"

#include "base/json.h"
#include "base/number_format.h"

namespace base {

// Here, so that a hundred files needn't each find out how to copy thirteen types.
EventValue::EventValue(const EventValue& other) = default;
EventValue::EventValue(EventValue&& other) noexcept = default;
EventValue& EventValue::operator=(const EventValue& other) = default;
EventValue& EventValue::operator=(EventValue&& other) noexcept = default;
EventValue::~EventValue() = default;
template class OrderedMap<std::string, EventValue>;

const Json* EventValue::AsDocument() const {
  const Document* document = As<Document>();
  return document ? document->get() : nullptr;
}

std::string EventValue::ToText() const {
  return std::visit(
      []<class T>(const T& value) -> std::string {
        if constexpr (std::same_as<T, std::monostate>) {
          return "";
        } else if constexpr (std::same_as<T, bool>) {
          return BoolText(value);
        } else if constexpr (std::integral<T>) {
          return std::to_string(value);
        } else if constexpr (std::floating_point<T>) {
          return NumberText(value);
        } else if constexpr (std::same_as<T, Decimal>) {
          return value.ToText();
        } else if constexpr (std::same_as<T, std::string>) {
          return value;
        } else {
          return WriteJson(*value);
        }
      },
      value_);
}

Json EventValue::ToJson() const {
  return std::visit(
      []<class T>(const T& value) -> Json {
        if constexpr (std::same_as<T, std::monostate>) {
          return nullptr;
        } else if constexpr (std::same_as<T, Document>) {
          return *value;
        } else {
          return base::ToJson(value);
        }
      },
      value_);
}

EventValue EventValue::FromJson(const Json& json) {
  if (json.is_null()) return {};
  if (json.is_boolean()) return json.get<bool>();
  if (json.is_string()) return json.get<std::string>();
  if (json.is_number_float()) return json.get<double>();
  if (json.is_number_unsigned() && !std::in_range<int64_t>(json.get<uint64_t>())) return json.get<uint64_t>();
  if (json.is_number_integer()) return json.get<int64_t>();
  EventValue value;
  value.value_ = std::make_shared<const Json>(json);
  return value;
}

bool EventValue::operator==(const EventValue& other) const {
  const Json* document = AsDocument();
  const Json* otherDocument = other.AsDocument();
  return document && otherDocument ? *document == *otherDocument : value_ == other.value_;
}

void JsonForm<EventValue>::Write(const EventValue& value, Json& json, const JsonWriter&) { json = value.ToJson(); }

void JsonForm<EventValue>::Read(EventValue& value, const Json& json, JsonReader&) {
  value = EventValue::FromJson(json);
}

}  // namespace base
