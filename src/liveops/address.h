#pragma once
#include <string>
#include <utility>
#include <vector>

namespace liveops {

// The parts of an address, percent signs decoded; empty where it has none or is no address.
std::string PathOf(const std::string& url);
std::vector<std::pair<std::string, std::string>> QueryOf(const std::string& url);

}  // namespace liveops
