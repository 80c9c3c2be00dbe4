/*
 * Gives the device's time, or a set date that moves on with the real time since construction.
 */
#include "foundation/app/system_date_time_provider.h"

#include "base/context.h"
#include "foundation/data/file_data_source.h"

namespace foundation {

SystemDateTimeProvider::SystemDateTimeProvider()
    : dateTimeSettings_(
          PersistentDataSource<DateTimeSettings>(DateTimeProviderConstants::DateTimeSettingsDataPath).Load().result),
      baseTimeStamp_(base::Context::Current().Frames().realTime) {}

base::DateTime SystemDateTimeProvider::UtcNow() const {
  auto& context = base::Context::Current();
  if (!dateTimeSettings_.isOverrideEnabled) return context.Clock().UtcNow();
  // Made at second 5 and asked at second 65, it gives the set date plus 60 s.
  return dateTimeSettings_.dateTimeOverride.AddSeconds(context.Frames().realTime - baseTimeStamp_);
}

}  // namespace foundation
