#pragma once
#include <boost/describe.hpp>
#include <string>

#include "base/event_value.h"

namespace campaigns {

// Something that happened, told under a name: {"level_up", {{"level", 3}}}.
struct Trigger {
  using TriggerArguments = base::EventValues;

  std::string key;
  TriggerArguments arguments = {};
};
BOOST_DESCRIBE_STRUCT(Trigger, (), (key, arguments))

}  // namespace campaigns
