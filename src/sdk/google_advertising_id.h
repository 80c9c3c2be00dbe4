#pragma once
#include <memory>
#include <optional>
#include <string>

namespace sdk {

// The phone's own register of advertising ids. An answer is the id, a semicolon, and whether the owner limits tracking:
// "38400000-8cf0-41bd-b23e-10b96e40000d;false".
class IGoogleAdvertisingIdPlugin {
 public:
  virtual ~IGoogleAdvertisingIdPlugin() = default;
  // Of an earlier lookup; nothing before the first one has ended.
  virtual std::optional<std::string> GetCachedAdvertisingId() = 0;
  // Ends with the message OnSuccess or OnError to the scene object AdvertisingIdPluginCallback.
  virtual void GetAdvertisingId() = 0;
  static std::shared_ptr<IGoogleAdvertisingIdPlugin> Simulated();
};

// Knows the answer from the start: its owner doesn't want to be followed.
struct SimulatedGoogleAdvertisingId final : IGoogleAdvertisingIdPlugin {
  std::optional<std::string> cached = "00000000-0000-0000-0000-000000000000;true";
  // What a lookup finds, on the next frame; nothing: an error.
  std::optional<std::string> found = cached;
  bool isSilent = false;
  int lookups = 0;

  std::optional<std::string> GetCachedAdvertisingId() override { return cached; }
  void GetAdvertisingId() override;
};

}  // namespace sdk
