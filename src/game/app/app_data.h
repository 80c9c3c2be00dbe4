#pragma once
#include "foundation/i_logger.h"
#include "game/persistence/saved.h"

namespace game {

// What decides which game comes next, and a few switches for developers. Each change is stored at once, but for the one
// that only this run knows.
class AppData {
 public:
  explicit AppData(ISave& save) : save_(save) {}

  bool TutorialCompleted() const { return tutorialCompleted_; }
  void SetTutorialCompleted(bool completed) { tutorialCompleted_ = completed; }
  bool BidTutorialCompleted() const { return bidTutorialCompleted_; }
  void SetBidTutorialCompleted(bool completed) { bidTutorialCompleted_ = completed; }
  bool AppsflyerDebugEnabled() const { return appsflyerDebugEnabled_; }
  void SetAppsflyerDebugEnabled(bool enabled) { appsflyerDebugEnabled_ = enabled; }
  foundation::LogLevel DebugLogLevel() const { return debugLogLevel_; }
  void SetDebugLogLevel(foundation::LogLevel level) { debugLogLevel_ = level; }
  bool DebugBotReplacesPlayer() const { return debugBotReplacesPlayer_; }
  void SetDebugBotReplacesPlayer(bool replaces) { debugBotReplacesPlayer_ = replaces; }

 private:
  ISave& save_;
  Saved<bool> tutorialCompleted_{save_, "tutorial_completed", false};
  Saved<bool> bidTutorialCompleted_{save_, "bid_tutorial_shown", false};
  Saved<bool> appsflyerDebugEnabled_{save_, "appsflyer_debug_enabled", false};
  Saved<foundation::LogLevel> debugLogLevel_{save_, "debug_log_level", foundation::LogLevel::Error};
  bool debugBotReplacesPlayer_ = false;
};

}  // namespace game
