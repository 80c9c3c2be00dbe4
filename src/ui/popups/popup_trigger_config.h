#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

// When which popup is due, as the remote settings say it:
//
//   {"order": ["GDPR", "Rate_Us"], "triggers": {"Rate_Us": {"conditions": [{"app_starts": [3, 5], "game_starts":
//   [1]}]}}}
namespace ui {

// Holds at exactly these counts; without a list it never does.
struct Condition {
  std::vector<std::int32_t> appStarts;
  std::vector<std::int32_t> gameStarts;
};
BOOST_DESCRIBE_STRUCT(Condition, (), (appStarts, gameStarts))

// Any one of its conditions is enough.
struct PopupTrigger {
  std::vector<Condition> conditions;
};
BOOST_DESCRIBE_STRUCT(PopupTrigger, (), (conditions))

struct PopupTriggerConfig {
  std::vector<std::string> order;
  std::map<std::string, PopupTrigger> triggers;

  // In the order, and with a condition.
  bool IsPopupConfigured(const std::string& popupName) const;
};
BOOST_DESCRIBE_STRUCT(PopupTriggerConfig, (), (order, triggers))

}  // namespace ui
