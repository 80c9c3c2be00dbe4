#pragma once
#include <memory>

namespace ads {

// The base of an object whose flows may outlive it although no shared_ptr holds it; else it would be a base::Kept. A
// flow begins with `const auto isAlive = WatchLife();` and asks isAlive() after each wait.
class Alive {
 protected:
  auto WatchLife() const {
    return [life = std::weak_ptr(life_)] { return !life.expired(); };
  }

 private:
  std::shared_ptr<const int> life_ = std::make_shared<const int>();
};

}  // namespace ads
