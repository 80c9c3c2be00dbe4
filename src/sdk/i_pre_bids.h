#pragma once
#include <any>
#include <functional>
#include <string>

namespace sdk {

// What is for sale: a place on a screen. An interstitial has no size.
struct PreBidRequest {
  std::string slotId;
  int width = 0;
  int height = 0;
  std::string mediationName{};  // who will hear of the bid
};

// Asks for a bid before the mediation does. What it answers is for the mediation only.
class IPreBids {
 public:
  using Answer = std::function<void(const std::any& answer)>;

  virtual ~IPreBids() = default;
  virtual void Start(const std::string& appKey) = 0;
  virtual void SetLogging(bool isEnabled) = 0;
  virtual void SetTestMode(bool isEnabled) = 0;
  virtual void Load(const PreBidRequest& request, Answer succeeded, Answer failed) = 0;
};

}  // namespace sdk
