#pragma once
#include <cstdint>
#include <string_view>

namespace meta {

// What live operations know of the player.
class IUserAttributes {
 public:
  virtual ~IUserAttributes() = default;
  virtual void SetAttribute(std::string_view name, std::int64_t value) = 0;
};

// Nobody wants to know.
class NoUserAttributes : public IUserAttributes {
 public:
  void SetAttribute(std::string_view, std::int64_t) override {}
};

}  // namespace meta
