#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <utility>
#include <variant>

namespace game {

// What containers share instead of copying, and find under each of its base classes.
class Object {
 public:
  virtual ~Object() = default;
};

template <class T>
concept Shared = std::derived_from<T, Object>;

// A value of any type that is found again only as that very type: no int32 is an int64, an enumeration or a bool. Plain
// values are equal by value; shared objects, and records of any other type, by identity.
class Value {
 public:
  struct Enumerator {
    std::type_index type;
    std::int32_t number;
    bool operator==(const Enumerator&) const = default;
  };
  using Held = std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, double, std::string, Enumerator,
                            std::shared_ptr<Object>>;

  // What a lookup as T gives: a shared object itself, anything else as a copy.
  template <class T>
  using Found = std::conditional_t<Shared<T>, std::shared_ptr<T>, T>;

  Value() = default;
  Value(const Value& other);
  Value(Value&& other) noexcept;
  Value& operator=(const Value& other);
  Value& operator=(Value&& other) noexcept;
  ~Value();

  Value(const char* text) : held_(std::string(text)) {}
  Value(std::string_view text) : held_(std::string(text)) {}
  Value(std::shared_ptr<Object> object);
  template <Shared T>
  Value(std::shared_ptr<T> object) : Value(std::shared_ptr<Object>(std::move(object))) {}
  template <class T>
    requires(!std::same_as<T, Value> && !Shared<T>)
  Value(T value) : held_(Hold(std::move(value))) {}

  bool IsAbsent() const { return held_.index() == 0; }
  bool operator==(const Value& other) const;
  const Held& Get() const { return held_; }

  template <class T>
  bool Is() const {
    if constexpr (std::is_enum_v<T>)
      return As<T>().has_value();
    else
      return Find<T>() != nullptr;
  }

  // The held value itself, or null. Whoever holds a copy of this value sees changes made through it, unless it is
  // plain.
  template <class T>
    requires(!std::is_enum_v<T>)
  T* Find() const {
    if constexpr (IsPlain<T>) {
      return const_cast<T*>(std::get_if<T>(&held_));
    } else {
      auto* object = std::get_if<std::shared_ptr<Object>>(&held_);
      if (!object) return nullptr;
      if constexpr (Shared<T>) {
        return dynamic_cast<T*>(object->get());
      } else {
        auto* record = dynamic_cast<Record<T>*>(object->get());
        return record ? &record->value : nullptr;
      }
    }
  }

  template <class T>
  std::optional<Found<T>> As() const {
    if constexpr (std::is_enum_v<T>) {
      auto* enumerator = std::get_if<Enumerator>(&held_);
      if (enumerator && enumerator->type == typeid(T)) return static_cast<T>(enumerator->number);
    } else if (T* found = Find<T>()) {
      if constexpr (Shared<T>)
        return std::shared_ptr<T>(std::get<std::shared_ptr<Object>>(held_), found);
      else
        return *found;
    }
    return std::nullopt;
  }

 private:
  template <class T>
  struct Record final : Object {
    explicit Record(T v) : value(std::move(v)) {}
    T value;
  };

  template <class T>
  static constexpr bool IsPlain =
      std::same_as<T, bool> || std::same_as<T, std::int32_t> || std::same_as<T, std::int64_t> ||
      std::same_as<T, float> || std::same_as<T, double> || std::same_as<T, std::string>;

  template <class T>
  static auto Hold(T value) {
    if constexpr (IsPlain<T>)
      return value;
    else if constexpr (std::is_enum_v<T>)
      return Enumerator{typeid(T), static_cast<std::int32_t>(value)};
    else
      return std::shared_ptr<Object>(std::make_shared<Record<T>>(std::move(value)));
  }

  Held held_;
};

}  // namespace game
