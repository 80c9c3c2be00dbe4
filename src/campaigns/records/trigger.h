#pragma once
#include <boost/describe.hpp>
#include <memory>
#include <string>

#include "base/event_value.h"

namespace campaigns {

struct ShopItem;

// Something that happened, told under a name: {"level_up", {{"level", 3}}}.
struct Trigger {
  using TriggerArguments = base::EventValues;

  std::string key;
  TriggerArguments arguments = {};
  std::shared_ptr<const ShopItem> shopItem = nullptr;  // what was bought; it doesn't travel
};
BOOST_DESCRIBE_STRUCT(Trigger, (), (key, arguments))

}  // namespace campaigns
