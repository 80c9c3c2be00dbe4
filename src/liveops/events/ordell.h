#pragma once
#include <boost/describe.hpp>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "foundation/http/engine_http_connection.h"
#include "foundation/i_app_info_provider.h"
#include "foundation/i_data_source.h"
#include "liveops/i_event_model.h"

namespace liveops::events {

namespace OrdellDataConstants {
inline constexpr const char* LogTag = "Ordell";
inline constexpr const char* OrdellAppDataFileName = "OrdellAppData";
}  // namespace OrdellDataConstants

// Where the server is, a resource of the app.
struct OrdellAppData {
  std::string serverUrlProduction;
  std::string serverUrlStaging;
  std::string initEndpoint = "api/v3/init";
  std::string eventsEndpoint = "api/v3/events/current";

  // Throws std::out_of_range for an environment that doesn't exist.
  const std::string& GetOrdellBaseUri(foundation::Environment environment) const;
};
BOOST_DESCRIBE_STRUCT(OrdellAppData, (), (serverUrlProduction, serverUrlStaging, initEndpoint, eventsEndpoint))

enum class Platform { Android, Ios, Other };
BOOST_DESCRIBE_ENUM(Platform, Android, Ios, Other)
inline base::EnumTexts TextsOf(Platform) { return {{{"Android", "android"}, {"Ios", "ios"}, {"Other", "other"}}}; }

// Something about the player, or something that happened: {"key": "level", "arguments": {"value": 4}}
struct Attribute {
  std::string key;
  base::OrderedMap<std::string, base::Json> arguments;
};
BOOST_DESCRIBE_STRUCT(Attribute, (), (key, arguments))

// Who asks. The same for both requests.
struct OrdellRequest {
  std::string appId;
  std::string installId;
  std::optional<std::string> accountId;
  std::string appVersion;
  Platform platform = Platform::Android;
  std::string languageCode;
  std::string sdkVersion = "1.0.0-rc.14";
  std::string utcOffset;
  std::string idfv;
  std::optional<std::vector<Attribute>> attributes;  // nobody fills these in yet
  std::optional<std::vector<Attribute>> triggers;

  static constexpr base::Dialect dialect{.nulls = base::Dialect::LeftOut};
  static OrdellRequest Of(const foundation::IAppInfoProvider& appInfo, Platform platform);
};
BOOST_DESCRIBE_STRUCT(OrdellRequest, (),
                      (appId, installId, accountId, appVersion, platform, languageCode, sdkVersion, utcOffset, idfv,
                       attributes, triggers))

// Which events there are. An answer without either list says nothing.
struct LoadEventsResponse {
  std::optional<std::vector<EventModel>> events;
  std::optional<std::vector<OnboardingEventModel>> onboardingEvents;

  bool IsEmpty() const { return !events && !onboardingEvents; }
};
BOOST_DESCRIBE_STRUCT(LoadEventsResponse, (), (events, onboardingEvents))

struct InitResponse : LoadEventsResponse {};
BOOST_DESCRIBE_STRUCT(InitResponse, (LoadEventsResponse), ())

// The server that announces timed events. It is asked once at the start, and later by who wants to know.
class Ordell {
 public:
  // All requests tell of the app as it is at this moment.
  Ordell(const foundation::IAppInfoProvider& appInfo, foundation::ILoggerFactory& loggerFactory,
         Platform platform = Platform::Android);
  ~Ordell();

  void Initialize();
  // Ends with the first answer, whatever it is.
  base::Task<> InitializationTask() const { return initialized_.Get(); }

  // Load repeats the last answer, LoadAsync asks for another one.
  foundation::IAsyncDataSource<InitResponse>& InitDataSource() { return *initDataSource_; }
  foundation::IAsyncDataSource<LoadEventsResponse>& EventsDataSource() { return *eventsDataSource_; }

  // The first answer as it came; nothing if there was none.
  base::Task<std::optional<std::string>> LoadInitContent() const;

 private:
  class InitConnection;
  base::Task<> LoadInit();

  foundation::ILogger& logger_;
  Platform platform_;
  std::unique_ptr<foundation::IHttpConnection> connection_;
  std::unique_ptr<InitConnection> initConnection_;
  std::shared_ptr<foundation::IAsyncDataSource<InitResponse>> initDataSource_;
  std::shared_ptr<foundation::IAsyncDataSource<LoadEventsResponse>> eventsDataSource_;
  base::Completion<> initialized_;
};

}  // namespace liveops::events
