#pragma once
#include <boost/describe/class.hpp>
#include <string>

#include "base/record.h"

namespace liveops {

// Says that a section of the settings is a file of its own, and where.
struct ConfigInfo {
  std::string url;
};
BOOST_DESCRIBE_STRUCT(ConfigInfo, (), (url))

}  // namespace liveops
