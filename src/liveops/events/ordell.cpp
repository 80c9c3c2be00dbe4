/*
 * Sets up the requests to the event server: one that is sent at the start and one for the events
 * alone. The constructor reads the server's addresses from a resource, fills in one request and
 * builds both data sources from it. The init source goes through InitConnection, which notes the
 * raw text on the way, so that LoadInitContent can return it once the first load is over.
 */
#include "liveops/events/ordell.h"

#include <stdexcept>

#include "base/context.h"
#include "foundation/data/data_source_overrides.h"
#include "foundation/http/http_data_source.h"

namespace liveops::events {

namespace {

// A developer may have put a fixed answer in place of the server's.
template <class T>
std::shared_ptr<foundation::IAsyncDataSource<T>> Post(foundation::IHttpConnection& connection, std::string endpoint,
                                                      const OrdellRequest& request) {
  using Source = foundation::HttpDataSource<T, OrdellRequest>;
  // The HTTP source is wrapped, so callers see one interface whether the answer is a fixed one or
  // comes from the server.
  return std::make_shared<foundation::OverridableDataSourceDecorator<T>>(
      std::make_shared<Source>(connection, std::move(endpoint), foundation::HttpMethod::Post, request));
}

}  // namespace

const std::string& OrdellAppData::GetOrdellBaseUri(foundation::Environment environment) const {
  switch (environment) {
    case foundation::Environment::Production:
      return serverUrlProduction;
    case foundation::Environment::Staging:
      return serverUrlStaging;
  }
  // Reached by a value that has no case above, such as a number cast to the enum. A new
  // environment needs its own case, or the constructor of Ordell throws here.
  throw std::out_of_range("there is no such environment: " + std::to_string(int(environment)));
}

OrdellRequest OrdellRequest::Of(const foundation::IAppInfoProvider& appInfo, Platform platform) {
  const auto& clock = base::Context::Current().Clock();
  const auto account = appInfo.AccountInfo();
  OrdellRequest request;
  request.appId = appInfo.AppId();
  request.installId = appInfo.InstallId();
  // Without an account, accountId keeps its default.
  if (account) request.accountId = account->publicId;
  request.appVersion = appInfo.AppVersion().ToString();
  request.platform = platform;
  request.languageCode = appInfo.CurrentLanguageCode();
  // The offset is the one that holds at this moment, so it follows daylight saving time: a clock
  // in Berlin gives one hour in winter and two in summer.
  request.utcOffset = clock.Zone().OffsetAt(clock.UtcNow()).ToText();
  request.idfv = appInfo.Idfv();
  return request;
}

// Keeps the text of the last answer.
class Ordell::InitConnection final : public foundation::IHttpConnection {
 public:
  InitConnection(foundation::IHttpConnection& connection, foundation::ILogger& logger)
      : connection_(connection), logger_(logger) {}

  base::Task<foundation::HttpResponse<>> Send(std::string path, std::string data, foundation::HttpMethod method,
                                              base::CancellationToken cancellationToken) override {
    auto response = co_await connection_.Send(std::move(path), std::move(data), method, std::move(cancellationToken));
    // Status code 0 leaves no text, even if an earlier answer had some. Any other code keeps the
    // body, so the text of a 500 is kept as well. It is copied, since the response itself goes on
    // to the caller.
    content = response.statusCode == 0 ? std::nullopt : std::optional(response.content);
    if (auto* log = logger_.Error(); log && !foundation::IsSuccess(response.statusCode))
      log->Log("Failed to load init response. Status code: " + std::to_string(response.statusCode));
    co_return response;
  }

  std::optional<std::string> content;

 private:
  foundation::IHttpConnection& connection_;
  foundation::ILogger& logger_;
};

Ordell::Ordell(const foundation::IAppInfoProvider& appInfo, foundation::ILoggerFactory& loggerFactory,
               Platform platform)
    : logger_(loggerFactory.GetLogger<Ordell>({foundation::LoggingConstants::SdkTag, OrdellDataConstants::LogTag})),
      platform_(platform) {
  const auto app =
      foundation::ResourcesDataSource<OrdellAppData>(OrdellDataConstants::OrdellAppDataFileName).Load().result;
  const auto request = OrdellRequest::Of(appInfo, platform);
  connection_ =
      std::make_unique<foundation::EngineHttpConnection>(app.GetOrdellBaseUri(appInfo.Environment()), &loggerFactory);
  // Holds a reference to the connection made just above, so that one has to exist first and must
  // not be replaced later.
  initConnection_ = std::make_unique<InitConnection>(*connection_, logger_);
  initDataSource_ = Post<InitResponse>(*initConnection_, app.initEndpoint, request);
  // Uses the plain connection, so an answer with events never overwrites the kept init text.
  eventsDataSource_ = Post<LoadEventsResponse>(*connection_, app.eventsEndpoint, request);
}

// Defined here, where InitConnection is a complete type, as its deletion through the smart pointer
// needs that.
Ordell::~Ordell() = default;

void Ordell::Initialize() {
  if (platform_ == Platform::Other) {
    if (auto* log = logger_.Error())
      log->Log(
          "Current build platform (Other) is not supported. Please switch target build platform to IOS or "
          "Android.");
    return;
  }
  // Not waited for: Initialize returns while the request is still under way.
  Detach(LoadInit());
}

base::Task<> Ordell::LoadInit() {
  // The result isn't looked at, so a load that returns an error sets initialized_ as well, and
  // those who wait for it go on.
  co_await initDataSource_->LoadAsync();
  initialized_.Set();
}

base::Task<std::optional<std::string>> Ordell::LoadInitContent() const {
  // Before this is done the text may be missing just because no answer has come yet.
  co_await InitializationTask();
  co_return initConnection_->content;
}

}  // namespace liveops::events
