#pragma once
#include <boost/describe/enumerators.hpp>
#include <boost/mp11/algorithm.hpp>
#include <string>
#include <type_traits>
#include <utility>

#include "game/i_save.h"

namespace game {

// One value in the save: read once, written at every change.
template <class T>
class Saved {
 public:
  Saved(ISave& save, std::string key, T otherwise)
      : save_(save), key_(std::move(key)), value_(save.Get<T>(key_, otherwise)) {
    if (!IsValid(value_)) value_ = otherwise;
  }
  Saved(const Saved&) = delete;

  operator T() const { return value_; }
  Saved& operator=(T value) {
    if (value != value_) save_.Set(key_, value_ = value);
    return *this;
  }

 private:
  // The save keeps enumerations as numbers, which may be any.
  static bool IsValid(const T& value) {
    if constexpr (std::is_enum_v<T>) {
      bool isEnumerator = false;
      boost::mp11::mp_for_each<boost::describe::describe_enumerators<T>>(
          [&](auto known) { isEnumerator |= known.value == value; });
      return isEnumerator;
    }
    return true;
  }

  ISave& save_;
  std::string key_;
  T value_;
};

}  // namespace game
