#pragma once
#include <algorithm>
#include <initializer_list>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/json_fwd.h"
#include "game/kernel/value.h"

namespace game {

// Values of any type by name, in the order they were first set. A lookup names the type it wants and gets its default
// when the key is missing or holds anything else. A copy shares the objects and records of its source.
class KeyContainer {
 public:
  struct Entry {
    std::string key;
    Value value;
  };

  KeyContainer() = default;
  KeyContainer(std::initializer_list<Entry> entries) : entries_(entries) {}

  void Set(std::string_view key, Value value);
  void Add(std::string_view key, Value value);  // throws when the key is there
  bool Remove(std::string_view key);

  bool ContainsKey(std::string_view key) const { return ValueOf(key) != nullptr; }
  template <class T>
  bool ContainsKey(std::string_view key) const {
    const Value* value = ValueOf(key);
    return value && value->Is<T>();
  }

  template <class T>
  Value::Found<T> Get(std::string_view key, Value::Found<T> otherwise = {}) const {
    if (const Value* value = ValueOf(key))
      if (auto found = value->As<T>()) return *std::move(found);
    return otherwise;
  }

  // The held record or object itself, to read or change in place; null when there is none.
  template <class T>
  T* Find(std::string_view key) const {
    const Value* value = ValueOf(key);
    return value ? value->Find<T>() : nullptr;
  }

  // For keys whose type is fixed: nothing when the key is missing, an error when it holds another type. Only an
  // enumeration and a 32-bit integer are read as each other.
  template <class T>
  std::optional<Value::Found<T>> TryGet(std::string_view key) const {
    const Value* value = ValueOf(key);
    if (!value) return std::nullopt;
    if (auto found = value->As<T>()) return found;
    if constexpr (std::is_enum_v<T>) {
      if (auto* number = value->Find<std::int32_t>()) return static_cast<T>(*number);
    } else if constexpr (std::same_as<T, std::int32_t>) {
      if (auto* enumerator = std::get_if<Value::Enumerator>(&value->Get())) return enumerator->number;
    }
    throw std::logic_error("'" + std::string(key) + "' holds a value of another type");
  }

  const Value* ValueOf(std::string_view key) const;
  std::vector<std::string> Keys() const;
  int Count() const { return static_cast<int>(entries_.size()); }
  auto begin() const { return entries_.begin(); }
  auto end() const { return entries_.end(); }

 private:
  std::vector<Entry> entries_;
};

// A game's or a feature's configuration.
class Config : public KeyContainer {};

// Everything a running game must remember.
class Model : public KeyContainer {};

// Objects in the order they were added, found by type; the first that fits answers.
template <class TValue>
class FlatContainer {
 public:
  void Add(std::shared_ptr<TValue> item) { items_.push_back(std::move(item)); }

  template <class T>
  T* Get() const {
    for (auto& item : items_)
      if (auto* found = dynamic_cast<T*>(item.get())) return found;
    return nullptr;
  }
  template <class T>
  bool Contains() const {
    return Get<T>() != nullptr;
  }

  int Count() const { return static_cast<int>(items_.size()); }
  auto begin() const { return items_.begin(); }
  auto end() const { return items_.end(); }

 private:
  std::vector<std::shared_ptr<TValue>> items_;
};

}  // namespace game

// Written as it is; read back with the types that the game's keys have.
template <>
struct base::JsonForm<game::Config> {
  static void Write(const game::Config& config, Json& json, const JsonWriter& writer);
  static void Read(game::Config& config, const Json& json, JsonReader& reader);
};
