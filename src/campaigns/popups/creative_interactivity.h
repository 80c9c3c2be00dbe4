#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "campaigns/popups/layout_interactivity.h"
#include "campaigns/records/creative.h"

// What the player's acts mean, by the kind of creative: mostly a word to the service.
namespace campaigns {

class ILiveOpsLogger;
class ITriggersFacade;

// Where the player is in each chain of offers of a creative, as long as that lives.
class SequentialOffersLayoutInteractivity {
 public:
  SequentialOffersLayoutInteractivity(const CreativeModel& model, ITriggersFacade& triggersFacade,
                                      ILiveOpsLogger& logger);

  // The offer at the present position was bought. Of free ones the service hears nothing.
  void Interact(const std::string& internalName);

 private:
  struct Chain {
    std::uint32_t position = 0;
    std::vector<OfferContainerLayoutValue> offers;
  };

  std::int32_t creativeId_;
  std::map<std::string, Chain> chains_;
  ITriggersFacade& triggersFacade_;
  ILiveOpsLogger& logger_;
};

// Of campaigns and lasting creatives.
class LiveOpsLayoutInteractivity : public ILayoutInteractivity {
 public:
  struct Effects {
    std::function<void(const std::string& appLink)> openAppLink;
    std::function<void(std::int32_t creativeId)> incrementPosition;  // that in its chains, on the disk
    std::function<void(std::int32_t creativeId)> showCreative;       // the one that an icon belongs to
  };

  LiveOpsLayoutInteractivity(const CreativeModel& model, ITriggersFacade& triggersFacade, ILiveOpsLogger& logger,
                             Effects effects);

  void Interact(const std::string& internalName, ElementTypeManifest type) override;

 private:
  void OpenAppLink(const std::string& internalName) const;

  std::int32_t creativeId_;
  std::map<std::string, std::string> appLinks_;
  SequentialOffersLayoutInteractivity sequentialOffers_;
  ITriggersFacade& triggersFacade_;
  ILiveOpsLogger& logger_;
  Effects effects_;
};

class PiggyBankLayoutInteractivity : public ILayoutInteractivity {
 public:
  PiggyBankLayoutInteractivity(const CreativeModel& model, ITriggersFacade& triggersFacade, ILiveOpsLogger& logger)
      : creativeId_(model.id), triggersFacade_(triggersFacade), logger_(logger) {}

  void Interact(const std::string& internalName, ElementTypeManifest type) override;

 private:
  // Once for each element.
  void OptIn(const std::string& internalName);
  void Break(const std::string& internalName) const;

  std::int32_t creativeId_;
  std::vector<std::string> optedIn_;
  ITriggersFacade& triggersFacade_;
  ILiveOpsLogger& logger_;
};

}  // namespace campaigns
