#pragma once
#include <boost/describe/class.hpp>

#include "foundation/i_date_time_provider.h"

namespace foundation {

struct DateTimeSettings {
  bool isOverrideEnabled = false;
  base::DateTime dateTimeOverride;
};
BOOST_DESCRIBE_STRUCT(DateTimeSettings, (), (isOverrideEnabled, dateTimeOverride))

namespace DateTimeProviderConstants {
inline constexpr const char* DateTimeSettingsDataPath = "AppInfo/DateTimeSettings.json";
}

// The device's date, or one that runs on from the date in the settings file, which is read once.
class SystemDateTimeProvider final : public IDateTimeProvider {
 public:
  SystemDateTimeProvider();
  base::DateTime UtcNow() const override;

 private:
  DateTimeSettings dateTimeSettings_;
  double baseTimeStamp_;  // in seconds of real time
};

}  // namespace foundation
