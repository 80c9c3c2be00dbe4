#pragma once
#include <string>

#include "foundation/i_session_info_provider.h"
#include "game/i_save.h"

namespace game {

// How long the player has played since the first start: all sessions that ended with a normal quit, and this one.
class SessionLengthProvider {
 public:
  SessionLengthProvider(const foundation::ISessionInfoProvider& sessionInfo, ISave& save)
      : sessionInfo_(sessionInfo), save_(save) {}

  float GetSessionLength() const;  // seconds
  std::string GetSessionLengthString() const;
  // On quitting.
  void SaveSessionLength();

 private:
  const foundation::ISessionInfoProvider& sessionInfo_;
  ISave& save_;
};

}  // namespace game
