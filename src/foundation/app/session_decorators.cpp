/*
 * Adds session data to analytics events: the session's number to each one, the last screen's name
 * to those about the session's state.
 */
#include "foundation/app/session_decorators.h"

#include <algorithm>
#include <stdexcept>

namespace foundation {

void SessionNumberDecorator::DecorateEvent(analytics::AnalyticsEvent& event) {
  if (!event.data.Add("session_number", sessionInfoProvider_.SessionId()))
    throw std::invalid_argument(event.name + " has a session_number already");
}

void LastShownScreenDecorator::DecorateEvent(analytics::AnalyticsEvent& event) {
  const std::string key = "screen_name";
  // Remembered before the name is set below, so an event that is both carries its own screen. One
  // without a name clears the memory.
  if (event.name == analytics::AnalyticsEvents::ScreenShown) {
    const auto shown = event.data.find(key);
    lastShownScreenName_ = shown == event.data.end() ? base::EventValue() : shown->second;
  }
  if (std::ranges::count(event.categories, analytics::EventCategories::SessionState) > 0)
    event.data.Set(key, lastShownScreenName_);
}

}  // namespace foundation
