/*
 * Collects what a request tells about player, phone and app, and turns it into the numbered fields
 * of the service. GetFields gathers values by title, the built-in ones first and then those of the
 * added getters. Translate reads the ids from the CSV and joins both by title: what has a value
 * and an id is passed on, and mismatches are logged without stopping the rest.
 */
#include "support/ticket_fields.h"

#include <algorithm>
#include <boost/algorithm/string.hpp>
#include <set>
#include <stdexcept>

#include "ads/i_advertising_id_manager.h"
#include "base/context.h"
#include "base/number_format.h"
#include "base/number_in.h"
#include "device/i_localisation_service.h"
#include "engine/device/device.h"
#include "foundation/i_app_info_provider.h"
#include "foundation/i_device_info_provider.h"
#include "foundation/i_logger.h"

namespace support {
namespace {

// The service fills these in itself.
const std::set<std::string, std::less<>> fieldsToIgnore{"Subject", "Description", "Status", "Type",    "Priority",
                                                        "Group",   "Assignee",    "Title",  "Category"};

// "(UTC+01:00) Europe/Berlin"
std::string TimeZone(const std::string& name) {
  const auto& clock = base::Context::Current().Clock();
  const auto offset = clock.Zone().OffsetAt(clock.UtcNow());
  const bool isBehind = offset < base::TimeSpan();
  // The sign is written here and the offset made positive, so that the first five characters are
  // hours and minutes: three and a half hours behind gives "(UTC-03:30)".
  return (isBehind ? "(UTC-" : "(UTC+") + (isBehind ? -offset : offset).ToText().substr(0, 5) + ") " + name;
}

using Cells = std::vector<std::string>;

Cells Split(const std::string& text, char separator) {
  Cells parts;
  boost::split(parts, text, [separator](char letter) { return letter == separator; });
  // Drops empty parts, so blank lines and a final line break make no rows. Cells move up as well:
  // "a,,b" has two.
  std::erase(parts, "");
  return parts;
}

void Log(foundation::ILogHandler* log, const std::string& message) {
  if (log) log->Log(message);
}

// By title. A field whose id is none, or another one's, has none.
using Ids = base::OrderedMap<std::string, std::optional<std::int64_t>>;

Ids ReadIds(const std::string& csv, foundation::ILogger& logger) {
  Ids ids;
  const auto lines = Split(csv, '\n');
  const auto header = lines.empty() ? Cells() : Split(lines.front(), ',');
  // Equals header.size() if the column isn't found, which the next line tests.
  const auto column = std::size_t(std::ranges::find(header, "Field ID") - header.begin());
  const bool hasIds = column < header.size();
  if (!hasIds) Log(logger.Error(), "The list of ticket fields has no column \"Field ID\".");
  std::set<std::int64_t> taken;
  for (std::size_t line = 1; line < lines.size(); ++line) {
    const auto row = Split(lines[line], ',');
    if (row.empty() || fieldsToIgnore.contains(row[0])) continue;
    auto id = column < row.size() ? base::NumberIn<std::int64_t>(row[column]) : std::nullopt;
    // The id is tested before it is used, and insert reports false for a number already taken:
    // with 11 in two rows, the second gets none. A list without the column skips this, as it was
    // logged once above.
    if (hasIds && (!id || !taken.insert(*id).second)) {
      Log(logger.Error(), "The ticket field '" + row[0] + "' has no id of its own in the CSV.");
      id = std::nullopt;
    }
    // Added even without an id, so that Translate doesn't also report the title as missing from
    // the CSV.
    ids.Add(row[0], id);
  }
  return ids;
}

}  // namespace

// ---- What there is to tell

void ZendeskFieldsProvider::AddCustomField(const std::string& title, Getter getter) {
  // Refuses built-in titles as well as added ones. The check runs the getters registered so far,
  // so they must be ready to be called by then.
  if (GetFields().contains(title)) throw std::invalid_argument("a request has a field \"" + title + "\" already");
  customFields_.Add(title, std::move(getter));
}

TicketFields ZendeskFieldsProvider::GetFields() const {
  const auto& device = base::Context::Current().Get<engine::Device>().Facts();
  TicketFields fields{
      {"User", appInfo_.ExternalId()},
      {"IDFV", device.uniqueId},
      {"Device", device.model},
      {"OS", device.operatingSystem},
      {"TimeZone", TimeZone(device.timeZone)},
      {"IDFA", advertisingId_.AdvertisingId()},
      {"Screen", std::to_string(deviceInfo_.ScreenWidth()) + "x" + std::to_string(deviceInfo_.ScreenHeight()) + " " +
                     base::NumberText(deviceInfo_.Dpi()) + " dpi"},
      {"Region", appInfo_.CurrentLanguageCode()},
      {"Version", appInfo_.AppVersion().ToString() + " (" + appInfo_.BuildNumber() + ")"},
      {"Language", localisation_.CurrentLanguageCode()}};
  // Getters are asked at each call, so a request carries the values of its own moment.
  for (const auto& [title, getter] : customFields_) fields.Add(title, getter());
  return fields;
}

// ---- How the service knows it

std::vector<sdk::SupportField> Translate(const TicketFields& fields, const std::optional<std::string>& csv,
                                         foundation::ILogger& logger) {
  std::vector<sdk::SupportField> translated;
  if (!csv) {
    Log(logger.Warning(),
        "The list of ticket fields failed to load. Download it from the Zendesk console and name it in the template of "
        "the support desk.");
    return translated;
  }
  const auto ids = ReadIds(*csv, logger);
  // A title that has a value but no id is passed over in silence, since ReadIds has already logged
  // the reason.
  for (const auto& [title, id] : ids) {
    const auto field = fields.find(title);
    if (field == fields.end())
      Log(logger.Warning(),
          "Field '" + title + "' exists in CSV but is not provided in code. Add it via AddCustomField if needed.");
    else if (id)
      translated.push_back({*id, field->second});
  }
  for (const auto& [title, value] : fields)
    if (!ids.contains(title))
      Log(logger.Error(), "Custom field '" + title + "' is defined in code but missing from CSV.");
  return translated;
}

}  // namespace support
