#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

#include "base/decimal.h"
#include "base/json_fwd.h"
#include "base/ordered_map.h"

namespace base {

// A value whose exact type counts: an int32 1 is not an int64 1. Records and lists of maps are held as documents.
class EventValue {
 public:
  using Document = std::shared_ptr<const Json>;
  using Value = std::variant<std::monostate, bool, int16_t, int32_t, int64_t, uint16_t, uint32_t, uint64_t, float,
                             double, Decimal, std::string, Document>;

  EventValue() = default;
  EventValue(const EventValue& other);
  EventValue(EventValue&& other) noexcept;
  EventValue& operator=(const EventValue& other);
  EventValue& operator=(EventValue&& other) noexcept;
  ~EventValue();

  EventValue(std::nullptr_t) {}
  template <class T>
    requires std::same_as<T, bool> || std::floating_point<T> || std::same_as<T, Decimal>
  EventValue(T value) : value_(value) {}
  template <std::integral T>
    requires(!std::same_as<T, bool> && sizeof(T) >= sizeof(int16_t))
  EventValue(T value) : value_(static_cast<Integer<T>>(value)) {}
  EventValue(std::string text) : value_(std::move(text)) {}
  EventValue(std::string_view text) : value_(std::string(text)) {}
  EventValue(const char* text) : value_(std::string(text)) {}
  template <class T>
  EventValue(const std::optional<T>& value) : EventValue() {
    if (value) *this = EventValue(*value);
  }
  // A null document is no value; texts, numbers and booleans in one become values of their own.
  template <std::same_as<Json> T>
  EventValue(const T& document) : EventValue(FromJson(document)) {}

  bool IsNull() const { return value_.index() == 0; }
  // The value, if it is exactly of this type.
  template <class T>
  const T* As() const {
    return std::get_if<T>(&value_);
  }
  const Json* AsDocument() const;
  // For std::visit.
  const Value& Get() const { return value_; }

  // "True", "-12", "0.5"; nothing for null, compact JSON for a document.
  std::string ToText() const;
  Json ToJson() const;
  // Integers come back with 64 bits and broken numbers as doubles: JSON doesn't tell their widths.
  static EventValue FromJson(const Json& json);

  bool operator==(const EventValue& other) const;

 private:
  template <class T>
  using Integer = std::conditional_t<
      std::is_signed_v<T>,
      std::conditional_t<sizeof(T) == 2, int16_t, std::conditional_t<sizeof(T) == 4, int32_t, int64_t>>,
      std::conditional_t<sizeof(T) == 2, uint16_t, std::conditional_t<sizeof(T) == 4, uint32_t, uint64_t>>>;

  Value value_;
};

// What an event says, in the order in which it was said.
using EventValues = OrderedMap<std::string, EventValue>;
extern template class OrderedMap<std::string, EventValue>;

template <>
struct JsonForm<EventValue> {
  static void Write(const EventValue& value, Json& json, const JsonWriter& writer);
  static void Read(EventValue& value, const Json& json, JsonReader& reader);
};

}  // namespace base
