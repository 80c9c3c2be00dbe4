#pragma once
#include <boost/describe.hpp>
#include <string>

#include "base/event_value.h"
#include "base/ordered_map.h"

namespace campaigns {

// Something that happened, told under a name: {"level_up", {{"level", 3}}}.
struct Trigger {
  using TriggerArguments = base::OrderedMap<std::string, base::EventValue>;

  std::string key;
  TriggerArguments arguments = {};
};
BOOST_DESCRIBE_STRUCT(Trigger, (), (key, arguments))

}  // namespace campaigns
