#pragma once
#include <map>
#include <string>

#include "campaigns/records/shop.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"

namespace campaigns {

// Says what kind of thing a reward is, by the picture on its object.
class RewardPicture : public engine::Component {
 public:
  std::map<std::string, engine::SpritePtr> pictures;  // by the item's type; another one shows what the template does

  void ShowKind(const std::string& itemType);
};
BOOST_DESCRIBE_STRUCT(RewardPicture, (engine::Component), (pictures))

// A place for one reward. In its template it is switched off until it has one.
class RewardsItemComponent : public engine::Component {
 public:
  engine::Ref<engine::Text> rewardText;
  engine::Ref<RewardPicture> picture;  // may be missing, like the next one
  engine::Ref<engine::Text> nameText;

  void Populate(std::int64_t reward, const std::string& itemType);
};
BOOST_DESCRIBE_STRUCT(RewardsItemComponent, (engine::Component), (rewardText, picture, nameText))

}  // namespace campaigns
