#pragma once
#include <string>

namespace meta {

// The player's seat at the table, where a chosen face is shown at once.
class IPlayerIcon {
 public:
  virtual ~IPlayerIcon() = default;
  // By the name of its picture.
  virtual void SetStaticAvatar(const std::string& icon) = 0;
};

}  // namespace meta
