#pragma once

namespace ads {

// Tells the networks what they may know of the player, before they are asked for an ad.
class IPublisherSignals {
 public:
  virtual ~IPublisherSignals() = default;
  virtual void SetSignals() = 0;
  virtual void ClearSignals() = 0;
};

// They know nothing.
class NoPublisherSignals final : public IPublisherSignals {
 public:
  void SetSignals() override {}
  void ClearSignals() override {}
};

}  // namespace ads
