#pragma once

#include <optional>

#include "base/task.h"

namespace analytics {

// Asks once in a process whether Firebase can run here. In the context.
class FirebaseInitializer {
 public:
  static FirebaseInitializer& Instance();

  // The same answer for everybody, also for those who come while the first one waits.
  base::Task<bool> Init();
  bool IsFirebaseAvailable() const { return check_ && check_->IsCompleted() && check_->Result(); }

 private:
  static base::Task<bool> Check();

  std::optional<base::Task<bool>> check_;
};

}  // namespace analytics
