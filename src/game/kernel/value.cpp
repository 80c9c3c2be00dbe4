#include "game/kernel/value.h"

namespace game {

// Here, so that not every file finds out anew how to copy and compare all that a value can be.
Value::Value(const Value& other) = default;
Value::Value(Value&& other) noexcept = default;
Value& Value::operator=(const Value& other) = default;
Value& Value::operator=(Value&& other) noexcept = default;
Value::~Value() = default;

Value::Value(std::shared_ptr<Object> object) {
  if (object) held_ = std::move(object);
}

bool Value::operator==(const Value& other) const { return held_ == other.held_; }

}  // namespace game
