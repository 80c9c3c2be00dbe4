#pragma once
#include <memory>
#include <string>

namespace sdk {

// The number that the phone gives to all apps of one maker.
class IAppSetUtility {
 public:
  virtual ~IAppSetUtility() = default;
  // Of an earlier question; empty before.
  virtual std::string GetCachedAppSetId() = 0;
  // Ends with this message to the scene object of this name, and the id as its text.
  virtual void GetAppSetId(std::string object, std::string operation) = 0;
  static std::shared_ptr<IAppSetUtility> Simulated();
};

// Knows its number from the start.
struct SimulatedAppSet final : IAppSetUtility {
  std::string cached = "00000000-0000-4000-8000-000000000002";
  std::string found = cached;  // the answer to a question, on the next frame
  bool isSilent = false;
  int questions = 0;

  std::string GetCachedAppSetId() override { return cached; }
  void GetAppSetId(std::string object, std::string operation) override;
};

}  // namespace sdk
