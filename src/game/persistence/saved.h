#pragma once
#include <string>
#include <utility>

#include "game/i_save.h"

namespace game {

// One value in the save: read once, written at every change.
template <class T>
class Saved {
 public:
  Saved(ISave& save, std::string key, T otherwise)
      : save_(save), key_(std::move(key)), value_(save.Get<T>(key_, otherwise)) {}
  Saved(const Saved&) = delete;

  operator T() const { return value_; }
  Saved& operator=(T value) {
    if (value != value_) save_.Set(key_, value_ = value);
    return *this;
  }

 private:
  ISave& save_;
  std::string key_;
  T value_;
};

}  // namespace game
