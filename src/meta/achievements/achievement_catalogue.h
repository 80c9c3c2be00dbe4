#pragma once
#include <memory>
#include <vector>

#include "meta/achievements/achievement.h"

namespace meta {

// Makes all achievements there are, in the order of the catalogue.
std::vector<std::unique_ptr<Achievement>> MakeAchievements(const AchievementServices& services);

}  // namespace meta
