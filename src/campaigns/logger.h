#pragma once
#include <string_view>

namespace campaigns {

// What the client does, line by line. Each message brings its tags itself: "[QLXLiveOps][Http] Request …".
class ILiveOpsLogger {
 public:
  virtual ~ILiveOpsLogger() = default;

  virtual bool Enabled() const = 0;
  virtual void SetEnabled(bool isEnabled) = 0;

  // Only while enabled: ask before you make up a long one.
  virtual void Log(std::string_view message) = 0;
  virtual void LogError(std::string_view message) = 0;
};

// Writes to the console. It is also enabled while the game's log is at its highest level.
class EngineLiveOpsLogger final : public ILiveOpsLogger {
 public:
  explicit EngineLiveOpsLogger(bool isEnabled) : isEnabled_(isEnabled) {}

  bool Enabled() const override;
  void SetEnabled(bool isEnabled) override { isEnabled_ = isEnabled; }
  void Log(std::string_view message) override;
  void LogError(std::string_view message) override;

 private:
  bool isEnabled_;
};

}  // namespace campaigns
