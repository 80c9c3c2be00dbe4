/*
 * Fills one reward's place with its formatted amount and, where the template has them, a picture
 * and a name chosen by the item's type.
 */
#include "campaigns/popups/rewards_item_component.h"

#include "ui/localization_utils.h"

namespace campaigns {

namespace {

// "campaign.reward.hint_trick", and for a single one with ".one" behind.
std::string NameOfReward(const std::string& itemType, std::int64_t count) {
  // Only a count of exactly 1 takes the ".one" key; 0 uses the general one.
  return ui::LocalizationUtils::GetLocalizedText("campaign.reward." + itemType + (count == 1 ? ".one" : ""), "");
}

}  // namespace

void RewardPicture::ShowKind(const std::string& itemType) {
  const auto found = pictures.find(itemType);
  if (found != pictures.end()) Object().Get<engine::Picture>().sprite = found->second;
}

void RewardsItemComponent::Populate(std::int64_t reward, const std::string& itemType) {
  // Nothing in this class switches the place off again.
  Object().SetActive(true);
  rewardText->SetText(ui::LocalizationUtils::GetLocalizedNumber(reward, "N0"));
  if (picture) picture->ShowKind(itemType);
  if (nameText) nameText->SetText(NameOfReward(itemType, reward));
}

}  // namespace campaigns
