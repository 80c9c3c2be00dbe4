/*
 * Drives the game server client through whole connections against scripted answers, and checks
 * which requests go out, when, and what they leave in the app's state. The first fixture joins the
 * real request builder, HTTP connection and config provider to fakes for what lies around them. A
 * test queues answers, calls Connect and then steps the clock, since waits and retries move only
 * with it. An answer queued for "init" serves "install_init" as well. A smaller fixture at the end
 * checks how the app set number is asked for, shared between callers and given up.
 */
#include "liveops/server/game_server.h"

#include <gmock/gmock.h>

#include "ads/testing/fake_advertising_id_manager.h"
#include "analytics/testing/fake_attribution_manager.h"
#include "analytics/testing/recording_analytics.h"
#include "backend/door.h"
#include "engine/device/device.h"
#include "engine/device/plugins.h"
#include "engine/testing/engine_test.h"
#include "engine/testing/memory_resources.h"
#include "engine/testing/scripted_web.h"
#include "foundation/app/device_info_provider.h"
#include "foundation/app/system_date_time_provider.h"
#include "foundation/http/engine_http_connection.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/fake_app_info_provider.h"
#include "foundation/testing/fake_lifecycle_events.h"
#include "foundation/testing/fake_session_info_provider.h"
#include "foundation/testing/persistent_folder.h"
#include "liveops/file_downloader.h"
#include "liveops/register_components.h"
#include "liveops/remote_config_provider.h"
#include "sdk/app_set.h"
#include "sdk/installed_apps.h"

namespace liveops::server {
namespace {

using ::testing::ElementsAre;
using ::testing::EndsWith;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

// The client over a web that the test speaks for.
struct GameServerTest : base::testing::ContextTest {
  GameServerTest() {
    // The members are already built when this body runs, so the web and the resources are in place
    // before the first request, but not before the constructors.
    GetContext().Set<engine::IWeb>(web);
    GetContext().Set<engine::IResources>(resources);
    loggers.Settings().SetLogLevel(foundation::LogLevel::Info);
    remoteConfig->Initialize();
    appInfo.baseUri = "https://velmor.invalid";
  }
  // Members are destroyed after this body, so the client is shut down while the services it was
  // given still exist.
  ~GameServerTest() override { server->Destroy(); }

  // Carries neither settings nor update_required; the second connection in
  // AnAnswerKeepsWhatNobodyKnows depends on that.
  static inline const std::string taken = R"({"account":{"public_id":"JUNE","country":"DE"},"token":"june.1"})";
  // The HTTP status is 422 for every refusal, so the client can tell them apart only by the code
  // in the body.
  void Refuse(int code) { web->Answer("init", 422, R"({"code":)" + std::to_string(code) + R"(,"message":"no"})"); }

  // What was asked: "init", or "install_init" of who has no token.
  std::vector<std::string> Asked() const {
    std::vector<std::string> paths;
    // Takes what follows the last slash, so /api/v4/init gives "init". Without a slash rfind
    // returns npos, npos + 1 wraps to 0, and the whole url is kept.
    for (const auto& request : web->requests) paths.push_back(request.url.substr(request.url.rfind('/') + 1));
    return paths;
  }
  // at() throws if that request was not sent, which fails the test at once instead of reading past
  // the end.
  base::Json Body(std::size_t request) const { return base::ParseJson(web->requests.at(request).body).value; }
  // Minutes pass quickly.
  void Pass(int seconds) {
    // One frame per second rather than one long step, so that a wait which ends midway is acted on
    // in its own second. The counts below rest on this.
    for (int second = 0; second < seconds; ++second) Step(1);
  }

  std::shared_ptr<engine::testing::ScriptedWeb> web = std::make_shared<engine::testing::ScriptedWeb>();
  std::shared_ptr<engine::testing::MemoryResources> resources = std::make_shared<engine::testing::MemoryResources>();
  foundation::testing::PersistentFolder folder;
  foundation::LoggerFactory loggers;
  foundation::testing::FakeLifecycleEvents lifecycle;
  foundation::testing::FakeAppInfoProvider appInfo;
  foundation::testing::FakeSessionInfoProvider session;
  foundation::DeviceInfoProvider deviceInfo;
  foundation::StartupTimeProvider startupTime;
  foundation::SystemDateTimeProvider dates;
  ads::testing::FakeAdvertisingIdManager advertisingId;
  analytics::testing::FakeAttributionManager attribution;
  analytics::testing::RecordingAnalytics analytics;
  FileDownloader downloader{loggers};
  RemoteConfigRegistry registry;
  std::unique_ptr<RemoteConfigProvider> remoteConfig = RemoteConfigProvider::Create(loggers, registry, downloader);

  AndroidAppSetDataProvider appSet;
  AndroidCrossPromotionDataProvider otherApps{loggers};
  GameServerRequestBuilder builder{advertisingId, otherApps, appSet, session, deviceInfo, appInfo, attribution};
  foundation::EngineHttpConnection connection{"https://velmor.invalid/api/v4/", &loggers};
  std::shared_ptr<GameServer> server = std::make_shared<GameServer>(
      GameServer::Services{builder, connection, *remoteConfig, appInfo, analytics, dates, startupTime}, loggers,
      lifecycle, advertisingId, attribution);
};

// ---- What is said

TEST_F(GameServerTest, TheServerUnderstandsBothRequests) {
  const auto answers = std::make_shared<backend::Server>();
  // The door answers by means of the backend's server and gets the scripted web for the rest, so a
  // request that it does not take would show up in web->requests.
  GetContext().Set<engine::IWeb>(std::make_shared<backend::Door>(*web, answers, [this] { return dates.UtcNow(); }));
  appInfo.installId = "5b0c7e0e-3f52-4c1d-9a86-0d6f2b1e7a43";
  // The label without a value is there on purpose: a null among the attribution data must not
  // spoil the request.
  attribution.attribution = {"Card Friends", "winter", {{{"Network", "Card Friends"}, {"ClickLabel", std::nullopt}}}};
  int fetched = 0;
  remoteConfig->ConfigFetched().SubscribeForever([&] { ++fetched; });

  // There is no token yet, so this is the install request. The token it brings turns the next
  // Connect into the other kind, and both have then been understood.
  StepUntil(server->Connect());
  EXPECT_EQ(appInfo.gameServerToken, "5b0c7e0e-3f52-4c1d-9a86-0d6f2b1e7a43.1768478400");
  // The public id is the first eight characters of the install id in capitals: 5b0c7e0e becomes
  // 5B0C7E0E.
  EXPECT_EQ(appInfo.accountInfo->publicId, "5B0C7E0E");
  EXPECT_EQ(fetched, 1);
  StepUntil(server->Connect());
  EXPECT_EQ(fetched, 2);
  EXPECT_THAT(web->requests, IsEmpty()) << "nothing went outside";
}

TEST_F(GameServerTest, TellsWhatIsKnownOfTheInstall) {
  // The provider of other apps was built with the fixture, so this list counts only because it is
  // read later. It names two apps and the phone has one of them, so only that one may be reported.
  resources->texts["CrossPromoApps"] = R"([{"bundle_id":"com.velmor.hearts","url_scheme":"hearts"},
                                           {"bundle_id":"com.velmor.chess","url_scheme":"chess"}])";
  const auto phone = std::make_shared<sdk::SimulatedInstalledApps>();
  phone->installed = {"com.velmor.hearts"};
  GetContext().Get<engine::Plugins>().Set<sdk::IInstalledAppsPlugin>(phone);
  // Minus 330 minutes must come out as -05:30:00, with one sign for hours and minutes together.
  Clock().SetZone(base::TimeZone::Fixed(base::TimeSpan::FromMinutes(-5 * 60 - 30)));
  web->Answer("install_init", 200, taken);
  StepUntil(server->Connect());

  const auto body = Body(0);
  // Comparing the written text pins down the order of the members and their types too: height and
  // width are strings, dpi is a number.
  EXPECT_EQ(base::WriteJson(body["screen"]), R"({"height":"2340","width":"1080","dpi":420.0})");
  EXPECT_EQ(base::WriteJson(body["installed_applications"]), R"(["com.velmor.hearts"])");
  EXPECT_EQ(body["utc_offset"], "-05:30:00");
  EXPECT_EQ(body["set_app_id"], "00000000-0000-4000-8000-000000000002");
  EXPECT_TRUE(body["token"].is_null());
  EXPECT_EQ(body["external_id"], "external-id");
}

TEST_F(GameServerTest, AnAnswerKeepsWhatNobodyKnows) {
  web->Answer("init", 200, R"({"account":{"public_id":"JUNE","country":"DE"},"settings":"{}","server_time":1,
    "progress":{"xp":2350,"table":"oak","updated_at":4102444800},"update_required":{"type":"soft"},"token":"june.1"})");
  StepUntil(server->Connect());
  // A member without a field of its own ends up in extensionData instead of being dropped.
  EXPECT_EQ(appInfo.accountInfo->extensionData.members["country"], "DE");
  EXPECT_EQ(appInfo.updateRequest->type, "soft");
  EXPECT_TRUE(GetContext().Log().Contains("Fetched config: {}")) << "settings may also come as a text";
  web->Answer("init", 200, taken);
  StepUntil(server->Connect());
  // An answer without update_required clears the earlier request, so the app doesn't go on asking
  // for an update that is no longer wanted.
  EXPECT_FALSE(appInfo.updateRequest);
  EXPECT_TRUE(GetContext().Log().Contains("Fetched config is null"));
}

// ---- How long it tries

TEST_F(GameServerTest, TriesAgainAfterEverLongerWaits) {
  const auto connection = server->Connect();
  std::vector<int> waits;
  // Starts at 1 because Connect sends the first request before any frame has passed. Starting at 0
  // would record a wait of 0 seconds.
  std::size_t requests = 1;
  for (int second = 0, last = 0; waits.size() < 14; ++second) {
    if (web->requests.size() != requests) {
      waits.push_back(second - last);
      last = second;
      requests = web->requests.size();
    }
    Step(1);
  }
  // Each answer takes a frame, which is a second here.
  EXPECT_THAT(waits, ElementsAre(11, 21, 31, 41, 51, 61, 71, 81, 91, 101, 111, 121, 121, 121));
  web->Answer("init", 200, taken);
  // Fourteen waits mean fifteen requests so far. The sixteenth goes out 121 seconds after the
  // fifteenth, and its answer takes one more frame.
  Pass(122);
  EXPECT_TRUE(connection.IsCompleted());
  const auto texts = analytics.Texts();
  ASSERT_EQ(texts.size(), 16u);
  EXPECT_THAT(texts[0], HasSubstr("Install_Init_Call_Completed"));
  // Each attempt is reported, failed ones too. The code is 0 when the web gave no answer.
  EXPECT_THAT(texts[0], HasSubstr("http_code: 0, count: 1,"));
  EXPECT_THAT(texts[15], HasSubstr("http_code: 200, count: 16,"));
}

TEST_F(GameServerTest, WhoComesWhileItConnectsWaitsForTheSameAnswer) {
  const auto first = server->Connect(), second = server->Connect();
  EXPECT_TRUE(GetContext().Log().Contains("Join the existing connection attempt"));
  web->Answer("init", 200, taken);
  // The first request finds no answer queued in time, the second goes out after 11 seconds, and
  // its answer takes the twelfth.
  Pass(12);
  EXPECT_TRUE(first.IsCompleted() && second.IsCompleted());
  // The first try and its retry. Two separate attempts would have sent more.
  EXPECT_EQ(web->requests.size(), 2u);
}

TEST_F(GameServerTest, ARefusedTokenMakesRoomForANewOne) {
  appInfo.gameServerToken = "old";
  Refuse(2020);
  const auto connection = server->Connect();
  // Long enough for the refusal to arrive, but not for the retry, so the missing token is seen
  // between the two requests.
  Pass(2);
  EXPECT_FALSE(appInfo.gameServerToken);
  web->Answer("init", 200, taken);
  StepUntil(connection);
  // Without a token the retry turns into an install request.
  EXPECT_THAT(Asked(), ElementsAre("init", "install_init"));
  EXPECT_EQ(appInfo.gameServerToken, "june.1");
  EXPECT_THAT(analytics.Texts()[0], HasSubstr("error: 2020"));
}

TEST_F(GameServerTest, ABannedPlayerIsLeftInPeace) {
  appInfo.gameServerToken = "old";
  Refuse(3002);
  // The connection ends here although it was refused: this code is final, so there is no retry
  // and, unlike with 2020, the token stays.
  StepUntil(server->Connect());
  Pass(60);
  EXPECT_EQ(web->requests.size(), 1u);
  EXPECT_EQ(appInfo.gameServerToken, "old");
}

TEST_F(GameServerTest, RubbishIsNoAnswer) {
  // An answer with status 200 that cannot be read counts as a failed attempt and is tried again
  // like any other. The exception is announced because the client logs it.
  ExpectException("Failed to deserialize response");
  web->Answer("init", 200, "<html>");
  web->Answer("init", 200, taken);
  StepUntil(server->Connect());
  EXPECT_EQ(web->requests.size(), 2u);
}

TEST_F(GameServerTest, WhoFallsSilentIsAskedAgain) {
  web->NeverAnswer("init");
  const auto connection = server->Connect();
  // Queued after Connect, when the silent request is already on its way, so it serves the retry.
  // Giving up on the first request, the wait and the answer must all fit into the 75 seconds.
  web->Answer("init", 200, taken);
  Pass(75);
  EXPECT_TRUE(connection.IsCompleted());
}

TEST_F(GameServerTest, WithoutAnAddressThereIsNoAnswer) {
  foundation::EngineHttpConnection nowhere("", &loggers);
  const auto lost = std::make_shared<GameServer>(
      GameServer::Services{builder, nowhere, *remoteConfig, appInfo, analytics, dates, startupTime}, loggers, lifecycle,
      advertisingId, attribution);
  const auto connection = lost->Connect();
  Pass(15);
  EXPECT_FALSE(connection.IsCompleted());
  // One request at the start and one after 11 seconds; the third would follow 21 seconds later. A
  // missing address is retried like any other failure.
  EXPECT_EQ(web->requests.size(), 2u);
  // The fixture destroys only its own client, and this one would still be waiting to retry.
  lost->Destroy();
}

TEST_F(GameServerTest, AnErrorEndsTheConnectionAndNotAllLaterOnes) {
  advertisingId.error = "no such class";
  // The error comes from collecting the facts for the request, and it reaches the caller instead
  // of leading to a retry. The next Connect must start afresh and not join the attempt that
  // failed.
  EXPECT_THROW(StepUntil(server->Connect()), std::runtime_error);
  advertisingId.error.clear();
  web->Answer("init", 200, taken);
  StepUntil(server->Connect());
}

// ---- What makes it connect again

TEST_F(GameServerTest, ConnectsAgainWhenTheAppWasAwayForAWhile) {
  lifecycle.pause(false);
  attribution.Change({});
  EXPECT_THAT(web->requests, IsEmpty()) << "nobody has connected yet";
  web->Answer("init", 200, taken);
  StepUntil(server->Connect());

  // Real time, not frames. After 60 seconds a return brings no request; after 70 more it does.
  GetContext().PassRealTime(60);
  lifecycle.pause(false);
  lifecycle.focus(true);
  EXPECT_EQ(web->requests.size(), 1u);
  GetContext().PassRealTime(70);
  lifecycle.pause(true);
  lifecycle.focus(false);
  EXPECT_EQ(web->requests.size(), 1u);
  // Coming back raises both events, and together they may start only one connection. The token
  // from the first answer makes it an "init".
  lifecycle.pause(false);
  lifecycle.focus(true);
  EXPECT_THAT(Asked(), ElementsAre("install_init", "init"));
  web->Answer("init", 200, taken);
  // Nothing was queued when that request went out, so it takes the 11 seconds of the retry and a
  // frame to finish.
  Pass(12);
}

TEST_F(GameServerTest, OtherFactsFollowTheRequestOnItsWay) {
  web->Answer("init", {engine::WebResult::Success, 200, {}, taken}, 5);
  const auto connection = server->Connect();
  // Two changes while the request is out. They are gathered into one further request that carries
  // both, sent once the answer is here after 5 seconds.
  advertisingId.Change("june");
  attribution.Change({"Card Friends"});
  Pass(4);
  EXPECT_EQ(web->requests.size(), 1u) << "one request at a time";
  web->Answer("init", 200, taken);
  Pass(2);
  EXPECT_TRUE(connection.IsCompleted());
  ASSERT_THAT(Asked(), ElementsAre("install_init", "init"));
  EXPECT_EQ(Body(1)["idfa"], "june");
  EXPECT_EQ(Body(1)["attribution"]["adjust"]["media_source"], "Card Friends");
  // What has been told is not told again, even after more than the longest wait.
  Pass(130);
  EXPECT_EQ(web->requests.size(), 2u);

  // This request finds no answer, so the change of the id needs no request of its own: the retry
  // after 11 seconds already carries it.
  Detach(server->Connect());
  advertisingId.Change("july");
  Pass(12);
  EXPECT_EQ(web->requests.size(), 4u) << "after a failure the next attempt tells it";
  EXPECT_EQ(Body(3)["idfa"], "july");
}

// ---- The number for all apps of one maker

struct AppSetTest : engine::testing::EngineTest {
  AppSetTest() {
    RegisterComponents(GetEngine().Types());
    // With a cached number the provider might not have to ask, and the question is what these
    // tests are about.
    phone->cached.clear();
    GetContext().Get<engine::Plugins>().Set<sdk::IAppSetUtility>(phone);
  }
  std::shared_ptr<sdk::SimulatedAppSet> phone = std::make_shared<sdk::SimulatedAppSet>();
  AndroidAppSetDataProvider provider;
};

TEST_F(AppSetTest, IsAskedForOnce) {
  // The second caller comes before the answer and the later one after it, and all three share a
  // single question.
  const auto first = provider.GetAppSetId(), second = provider.GetAppSetId();
  EXPECT_FALSE(first.IsCompleted());
  EXPECT_EQ(StepUntil(first), phone->found);
  EXPECT_EQ(StepUntil(second), phone->found);
  EXPECT_EQ(StepUntil(provider.GetAppSetId()), phone->found);
  EXPECT_EQ(phone->questions, 1);
  // The object that receives the answer is gone by the next frame, so nothing is left behind in
  // the scene.
  Step();
  EXPECT_FALSE(Root().FindChild("Host_AppSetIdReceiver"));
}

TEST_F(AppSetTest, IsEmptyWithoutAnAnswerInTime) {
  phone->isSilent = true;
  const auto id = provider.GetAppSetId();
  StepFor(9.9);
  EXPECT_FALSE(id.IsCompleted());
  // Giving up yields an empty text and no error, so whoever waits can go on without the number.
  EXPECT_EQ(StepUntil(id), "");
  phone->isSilent = false;
  // Only a number that was found is remembered; an empty result leaves the way open for a new
  // question.
  EXPECT_EQ(StepUntil(provider.GetAppSetId()), phone->found) << "another question may help";
}

}  // namespace
}  // namespace liveops::server
