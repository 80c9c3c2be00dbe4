/*
 * Decides from the remote settings whether a popup is due. They are loaded anew for each question,
 * not kept. A popup that is not configured there neither counts app starts nor shows.
 */
#include "ui/popups/popup.h"

#include <algorithm>
#include <boost/algorithm/string/join.hpp>
#include <boost/range/adaptor/transformed.hpp>

namespace ui {
namespace {

bool Contains(const auto& list, const auto& value) { return std::ranges::find(list, value) != list.end(); }

std::string ListOf(const std::vector<std::int32_t>& counts) {
  return boost::join(counts | boost::adaptors::transformed([](auto count) { return std::to_string(count); }), ", ");
}

}  // namespace

// Both halves are needed: a place in the order without conditions is not enough, nor are
// conditions without a place in the order.
bool PopupTriggerConfig::IsPopupConfigured(const std::string& popupName) const {
  const auto trigger = triggers.find(popupName);
  return Contains(order, popupName) && trigger != triggers.end() && !trigger->second.conditions.empty();
}

PopupTriggerConfig Popup::Config() const {
  return popupConfigDataSource_ ? popupConfigDataSource_->Load().result : PopupTriggerConfig();
}

bool Popup::ShouldIncrementAppStartCount(std::int32_t) { return Config().IsPopupConfigured(Name()); }

bool Popup::ShouldShow(const TriggerCondition& now) {
  // One copy serves the whole check, so at() below finds the trigger that IsPopupConfigured has
  // just seen.
  const auto config = Config();
  if (!config.IsPopupConfigured(Name())) return false;
  return std::ranges::any_of(config.triggers.at(Name()).conditions, [&](const Condition& condition) {
    if (auto* info = Logger().Info())
      info->Log("AppStart: " + std::to_string(now.appStart) + " in [" + ListOf(condition.appStarts) +
                "], GameStart: " + std::to_string(now.gameStart) + " in [" + ListOf(condition.gameStarts) + "]");
    // With app starts [3, 5] and game starts [1], the counts 5 and 1 match, while 4 and 1 do not.
    return Contains(condition.appStarts, now.appStart) && Contains(condition.gameStarts, now.gameStart);
  });
}

}  // namespace ui
