#pragma once
#include "foundation/i_session_info_provider.h"

namespace foundation {

class ISessionService : public ISessionInfoProvider {
 public:
  // Away for longer than this, the player begins another session.
  static constexpr int SessionTimeoutInSeconds = 300;

  // Begins or continues a session; from then on it follows the app's life.
  virtual void Initialize() = 0;
};

}  // namespace foundation
