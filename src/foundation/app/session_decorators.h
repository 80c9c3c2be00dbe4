#pragma once
#include "analytics/i_analytics_components.h"
#include "analytics/i_event_names.h"
#include "foundation/i_session_info_provider.h"

namespace foundation {

// Says with every event in which session it happened.
class SessionNumberDecorator final : public analytics::IAnalyticsDecorator {
 public:
  explicit SessionNumberDecorator(const ISessionInfoProvider& sessionInfoProvider)
      : sessionInfoProvider_(sessionInfoProvider) {}
  // Throws std::invalid_argument if somebody else has said it already.
  void DecorateEvent(analytics::AnalyticsEvent& event) override;

 private:
  const ISessionInfoProvider& sessionInfoProvider_;
};

// Says with the events about sessions which screen the player saw last.
class LastShownScreenDecorator final : public analytics::IAnalyticsDecorator {
 public:
  void DecorateEvent(analytics::AnalyticsEvent& event) override;

 private:
  base::EventValue lastShownScreenName_ = analytics::VelmorScreenNames::AppStart;
};

}  // namespace foundation
