#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/device/plugins.h"

namespace engine {

// The options that the program was started with.
class ICommandLinePlugin {
 public:
  virtual ~ICommandLinePlugin() = default;
  // Nothing if it was started without this option.
  virtual std::optional<std::string> Get(std::string_view name) = 0;
  static std::shared_ptr<ICommandLinePlugin> Simulated();
};

class ILanguageCodePlugin {
 public:
  virtual ~ILanguageCodePlugin() = default;
  virtual std::string GetDefaultLocale() = 0;
  static std::shared_ptr<ILanguageCodePlugin> Simulated();
};

struct NativeMemoryInfo {
  std::int64_t totalMem = 0;  // in bytes
  std::int64_t availMem = 0;
  bool lowMemory = false;
};

class IMemoryPlugin {
 public:
  virtual ~IMemoryPlugin() = default;
  virtual NativeMemoryInfo GetMemoryInfo() = 0;
  static std::shared_ptr<IMemoryPlugin> Simulated();
};

class IStartupTimePlugin {
 public:
  virtual ~IStartupTimePlugin() = default;
  virtual std::int64_t GetElapsedTimeSinceInitMs() = 0;
  virtual std::int64_t GetElapsedTimeSinceProcessStartMs() = 0;
  static std::shared_ptr<IStartupTimePlugin> Simulated();
};

// How much the native services themselves log.
class ILogPlugin {
 public:
  virtual ~ILogPlugin() = default;
  virtual void SetLogLevel(int level) = 0;
  static std::shared_ptr<ILogPlugin> Simulated();
};

// A dialog of the system. It answers with the message OnOkAction or OnCancelAction to the scene object named
// NativePopupAndroidCallback.
class INativePopupPlugin {
 public:
  virtual ~INativePopupPlugin() = default;
  // Without a second button there is only the first.
  virtual void ShowPopup(std::string title, std::string message, std::string yes, std::optional<std::string> no) = 0;
  static std::shared_ptr<INativePopupPlugin> Simulated();
};

// Asks for a review in the store and sends the named message when that is over, whatever came of it.
class IReviewPlugin {
 public:
  virtual ~IReviewPlugin() = default;
  virtual void RequestReview(std::string object, std::string operation) = 0;
  static std::shared_ptr<IReviewPlugin> Simulated();
};

}  // namespace engine
