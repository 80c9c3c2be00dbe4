#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace sdk {

// Makes short links whole, and counts them for whoever placed them.
class IDeepLinkResolver {
 public:
  using Resolved = std::function<void(const std::string& url)>;

  virtual ~IDeepLinkResolver() = default;
  // Answers once, on the main thread.
  virtual void ProcessAndResolveDeeplink(const std::string& url, Resolved resolved) = 0;
  static std::shared_ptr<IDeepLinkResolver> Simulated();
};

// Takes every link for a whole one.
struct SimulatedDeepLinkResolver final : IDeepLinkResolver {
  std::vector<std::string> processed;

  void ProcessAndResolveDeeplink(const std::string& url, Resolved resolved) override {
    processed.push_back(url);
    resolved(url);
  }
};

inline std::shared_ptr<IDeepLinkResolver> IDeepLinkResolver::Simulated() {
  return std::make_shared<SimulatedDeepLinkResolver>();
}

}  // namespace sdk
