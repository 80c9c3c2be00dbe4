/*
 * Runs the app's notifications against a simulated Android notification centre, a simulated source
 * of push messages and a scripted web. App is one run of the app; the fixture keeps what outlasts
 * it, namely the phone's state and the stored record, so calling Start again acts as a restart.
 * The tests follow the push token to the server, the permission, messages from the server,
 * notifications the app schedules itself, and the popups that ask for permission. Time moves only
 * when a test steps it.
 */
#include <gmock/gmock.h>

#include "analytics/testing/recording_analytics.h"
#include "base/json.h"
#include "device/notifications/local_notifications.h"
#include "device/notifications/no_notifications.h"
#include "device/notifications/permissions.h"
#include "device/notifications/push_notifications.h"
#include "device/notifications/push_notifications_popups.h"
#include "device/notifications/remote_push_notifications.h"
#include "device/register_components.h"
#include "engine/device/plugins.h"
#include "engine/testing/engine_test.h"
#include "engine/testing/scripted_web.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/fake_app_info_provider.h"
#include "foundation/testing/fake_lifecycle_events.h"
#include "foundation/testing/memory_data_source.h"

namespace device {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using Permission = sdk::PermissionToPost;
using Status = PermissionStatus;

// A run of the app on this phone. What it stores lasts.
struct App {
  // Members are built in the order they are declared and take references to earlier ones, so info
  // and life must stay above proxy, and notifications last.
  App(foundation::ILoggerFactory& loggers, HostPushNotificationsProxy::DataSource& data)
      : proxy(loggers, info, life, data) {}

  foundation::testing::FakeAppInfoProvider info;
  foundation::testing::FakeLifecycleEvents life;
  analytics::testing::RecordingAnalytics analytics;
  HostPushNotificationsProxy proxy;
  AndroidPushNotificationsPermissions permissions{proxy};
  AndroidLocalNotifications local{proxy, foundation::LoggerFactory::Default()};
  AndroidRemotePushNotifications remote{proxy, permissions, foundation::LoggerFactory::Default()};
  PushTokenSender sender{proxy, foundation::LoggerFactory::Default()};
  PushNotifications notifications{analytics, permissions, remote, local, sender, foundation::LoggerFactory::Default()};
};

struct NotificationsTest : engine::testing::EngineTest {
  NotificationsTest() {
    RegisterComponents(GetEngine().Types());
    GetContext().Set<engine::IWeb>(web);
    plugins.Set<sdk::INotificationCenter>(center);
    plugins.Set<sdk::INotificationManager>(manager);
    // Several tests look for messages in the log, so those from Info up have to get through.
    loggers.Settings().SetLogLevel(foundation::LogLevel::Info);
  }

  App& Start() {
    // A wait left over would go on in an App that no longer exists.
    GetContext().DropWaits();  // of the run before
    // The new run is built before the old one is destroyed. References into the old one, such as
    // an earlier result of Start, are invalid afterwards.
    app = std::make_unique<App>(loggers, data);
    app->notifications.Init();
    Step();
    return *app;
  }
  // "token, level" of each upload since the last question.
  std::vector<std::string> Uploads() {
    std::vector<std::string> uploads;
    // Takes the requests out, so the next call sees just the newer ones.
    for (const auto& request : std::exchange(web->requests, {})) {
      EXPECT_EQ(request.url, "http://server/api/push_tokens/submit");
      const auto body = base::ParseJson(request.body).value;
      // Written as JSON, which keeps an empty token ("") apart from none (null).
      uploads.push_back(body["push_token"].dump() + ", " + body["permission_level"].get<std::string>());
    }
    return uploads;
  }
  Status Answer(bool isAllowed) {
    // The phone's answer has to be in place before the question, which is then stepped until it is
    // done.
    center->ask = [isAllowed] { return base::Task<bool>::FromResult(isAllowed); };
    StepUntil(app->notifications.AskForPermissionsAsync());
    return app->notifications.PermissionStatus();
  }

  foundation::LoggerFactory& loggers = foundation::LoggerFactory::Default();
  engine::Plugins& plugins = GetContext().Get<engine::Plugins>();
  std::shared_ptr<engine::testing::ScriptedWeb> web = std::make_shared<engine::testing::ScriptedWeb>();
  std::shared_ptr<sdk::SimulatedNotificationCenter> center = std::make_shared<sdk::SimulatedNotificationCenter>();
  std::shared_ptr<sdk::SimulatedNotificationManager> manager = std::make_shared<sdk::SimulatedNotificationManager>();
  // A fresh install begins with an empty token, not with none; the difference decides whether the
  // first upload is sent.
  foundation::testing::MemoryDataSource<HostPushNotificationsData> data{HostPushNotificationsProxy::DefaultData()};
  std::unique_ptr<App> app;
};

// ---- The token

TEST_F(NotificationsTest, TheServerHearsOfEachChangeOfTheTokenOrThePermission) {
  Start();
  StepFor(0.1);
  // The empty token goes out at the start, the real one as soon as the phone delivers it.
  EXPECT_THAT(Uploads(), ElementsAre(R"("", NotDetermined)", R"("simulated-push-token-1", NotDetermined)"));
  EXPECT_EQ(data.record.pushToken, "simulated-push-token-1");

  EXPECT_EQ(Answer(false), Status::Denied);
  // A refusal withdraws the token from the server.
  EXPECT_THAT(Uploads(), ElementsAre("null, Denied"));
  // A new token that arrives after the refusal isn't sent in this run, but the next run reports
  // it.
  manager->token = "another";
  manager->RequestToken();
  Step();
  EXPECT_THAT(Uploads(), IsEmpty());

  Start();
  StepFor(0.1);
  EXPECT_THAT(Uploads(), ElementsAre(R"("another", Denied)"));
  // As if the player had allowed it in the phone's settings: the app notices when it gets the
  // focus back, and sends the token without further steps.
  center->SetPermission(Permission::Allowed);
  app->life.focus(true);
  EXPECT_THAT(Uploads(), ElementsAre(R"("another", Authorized)"));
  EXPECT_THAT(app->analytics.Texts(), ElementsAre(HasSubstr("PushNotification_Permission_Authorized")));
}

TEST_F(NotificationsTest, AnInstallThatMovedOverWithoutATokenSendsNothingUntilThereIsOne) {
  // None at all, unlike the empty token of a fresh install, so there is nothing to upload at the
  // start.
  data.record.pushToken = std::nullopt;
  manager->failures = 3;
  Start();
  // Three requests fail and the fourth succeeds, somewhere between 17 and 19 seconds after the
  // start.
  StepFor(17);
  EXPECT_THAT(Uploads(), IsEmpty());
  StepFor(2);
  EXPECT_EQ(manager->requests, 4);
  EXPECT_THAT(Uploads(), ElementsAre(R"("simulated-push-token-1", NotDetermined)"));
}

TEST_F(NotificationsTest, GivesUpAfterThreeMoreRequestsForAToken) {
  manager->failures = 100;
  Start();
  StepFor(60);
  // The first request and three repeats, however long the app goes on running.
  EXPECT_EQ(manager->requests, 4);
}

TEST_F(NotificationsTest, TheTokenIsSentAndNeverLogged) {
  Start();
  StepFor(0.1);
  // The last upload is the one with the token; the one before it had an empty token. The
  // comparison also fixes the order of the fields.
  EXPECT_EQ(web->requests.back().body,
            R"({"app_id":"app","install_id":"install-id","push_token":"simulated-push-token-1",)"
            R"("permission_level":"NotDetermined","os":"Android OS 13","build_variant":"default"})");
  EXPECT_TRUE(GetContext().Log().Contains(R"("push_token":"***")"));
  // Searched without the number at the end, so no simulated token may show up anywhere in the log.
  EXPECT_FALSE(GetContext().Log().Contains("simulated-push-token"));
}

// ---- The permission

TEST_F(NotificationsTest, WhatThePhoneSaysOfThePermissionCountsOnceThePlayerWasAsked) {
  Start();
  const auto statusOf = [&](Permission permission) {
    center->SetPermission(permission);
    return app->notifications.PermissionStatus();
  };
  // Before the app has asked, even a permission that the phone grants counts as undecided.
  EXPECT_EQ(statusOf(Permission::Allowed), Status::NotDetermined);
  // Written straight into the record, as if an earlier run had asked; the new run then starts with
  // it.
  data.record.permissionWasRequested = true;
  Start();
  // Having asked isn't enough: while the phone itself has no answer, the status stays undecided.
  EXPECT_EQ(statusOf(Permission::NotRequested), Status::NotDetermined);
  EXPECT_EQ(statusOf(Permission::RequestPending), Status::NotDetermined);
  EXPECT_EQ(statusOf(Permission::Allowed), Status::Authorized);
  EXPECT_EQ(statusOf(Permission::Denied), Status::Denied);
  EXPECT_EQ(statusOf(Permission::DeniedDontAskAgain), Status::Denied);
  EXPECT_EQ(statusOf(Permission::NotificationsBlockedForApp), Status::Denied);
}

// ---- From the server

constexpr auto message = R"({"notification_id": 7, "channel_id": "news", "data": {"a": {"template_id": 12}}})";

TEST_F(NotificationsTest, ATappedNotificationIsToldOnceAndToLateSubscribersToo) {
  // There before the start, as when a tap on the notification opens the app.
  manager->lastIntent = message;
  Start();
  // Coming back to the app finds the same intent again, which must not count as a second tap.
  app->life.focus(false);
  app->life.focus(true);
  EXPECT_THAT(app->analytics.Texts(), ElementsAre(HasSubstr("PushNotification_Opened")));
  std::vector<NotificationData> opened;
  const auto late = app->notifications.OnPushNotificationOpened().Subscribe(
      [&](const NotificationData& notification) { opened.push_back(notification); });
  ASSERT_EQ(opened.size(), 1u);
  // The numeric id becomes text, channel_id becomes the category, and the entries of the object
  // inside data end up directly in the payload.
  EXPECT_EQ(opened[0].notificationId, "7");
  EXPECT_EQ(opened[0].categoryId, "news");
  EXPECT_EQ(opened[0].payload.at("template_id").ToText(), "12");
}

TEST_F(NotificationsTest, MessagesCountOnlyWithThePermission) {
  Start();
  // Without permission the message is logged and dropped; after the yes below the same message
  // counts.
  sdk::SimulatedNotificationManager::Receive(message);
  Step();
  EXPECT_TRUE(GetContext().Log().Contains("Skipping OnPushNotificationReceived, permission status: NotDetermined"));
  Answer(true);
  // The player's answer leaves an event of its own, which would spoil the comparison.
  app->analytics.events.clear();
  sdk::SimulatedNotificationManager::Receive(message);
  Step();
  EXPECT_THAT(app->analytics.Texts(), ElementsAre(HasSubstr("PushNotification_Received")));
}

TEST_F(NotificationsTest, OfADamagedMessageCountsWhatCanBeRead) {
  ExpectException("A notification");
  std::vector<NotificationData> opened;
  // The first text breaks off, so not even its id can be read and -1 takes its place. The second
  // has a good id, but data that isn't an object, so just the payload is lost. Both are still told
  // as opened.
  for (const auto* text : {"{\"notification_id\"", R"({"notification_id": 8, "data": "a"})"}) {
    manager->lastIntent = text;
    Start();
    const auto last = app->notifications.OnPushNotificationOpened().Subscribe(
        [&](const NotificationData& notification) { opened.push_back(notification); });
  }
  ASSERT_EQ(opened.size(), 2u);
  EXPECT_EQ(opened[0].notificationId, "-1");
  EXPECT_EQ(opened[1].notificationId, "8");
  EXPECT_TRUE(opened[1].payload.empty());
  EXPECT_TRUE(GetContext().Log().Contains("Failed to deserialize notification intent data."));
}

TEST_F(NotificationsTest, AMessageMayBringNothingAlong) {
  std::string opened;
  // Null for data, or for an entry in it, must not keep the id from arriving. Each run tells its
  // notification once, which adds up to "89".
  for (const auto* text :
       {R"({"notification_id": 8, "data": null})", R"({"notification_id": 9, "data": {"a": null}})"}) {
    manager->lastIntent = text;
    Start();
    const auto last = app->notifications.OnPushNotificationOpened().Subscribe(
        [&](const NotificationData& notification) { opened += notification.notificationId; });
  }
  EXPECT_EQ(opened, "89");
}

// ---- By the app itself

TEST_F(NotificationsTest, PostsInTimeWhatWasScheduled) {
  Start();
  Answer(true);
  app->notifications.SetupCategories({CategoryRequest("races")});
  std::vector<std::string> received;
  const auto heard = app->local.OnNotificationReceived().Subscribe(
      [&](const NotificationData& notification) { received.push_back(notification.notificationId); });
  NotificationRequest request{.categoryId = "races", .title = "Velmor", .body = "The race is over"};
  request.payload = {{"race", 3}};
  const auto now = Clock().UtcNow();
  // Due at 10 and 15 seconds, with an id for each time. The one due at 12 is cancelled, so it must
  // not appear between them.
  const auto ids =
      app->notifications.ScheduleNotification(request, {now.AddSeconds(10), base::TimeSpan::FromSeconds(5), 2});
  const auto cancelled = app->notifications.ScheduleNotification(request, now.AddSeconds(12));
  app->notifications.Cancel(cancelled[0]);
  // Just short of the first date; the next steps lead to 10.1 and 15.1 seconds, right after each
  // of the two.
  StepFor(9.9);
  EXPECT_THAT(received, IsEmpty());
  StepFor(0.2);
  EXPECT_THAT(received, ElementsAre(ids[0]));
  StepFor(5);
  EXPECT_EQ(received, ids);

  std::vector<std::string> payloads;
  const auto opened = app->local.OnNotificationOpened().Subscribe(
      [&](const NotificationData& notification) { payloads.push_back(notification.payload.at("race").ToText()); });
  // The phone counts with numbers where the app has texts. The tap is told at the next focus, and
  // the second focus must not tell it again.
  center->Tap(std::stoi(ids[1]));
  app->life.focus(true);
  app->life.focus(true);
  EXPECT_THAT(payloads, ElementsAre("3"));

  // An id that isn't a number is logged instead of throwing.
  app->notifications.Cancel("first");
  EXPECT_TRUE(GetContext().Log().Contains("Failed to cancel notification with id 'first'"));
}

TEST_F(NotificationsTest, NotificationsOfOneMomentAreDistinct) {
  Start();
  // A day ahead, so nothing falls due during the test.
  const auto date = Clock().UtcNow().AddDays(1);
  const auto hour = base::TimeSpan::FromHours(1);
  for (int call = 0; call < 20; ++call) app->notifications.ScheduleNotification({"a", "", ""}, {date, hour, 80});
  // 80 repeats are asked for, but one call schedules no more than 50. The 20 calls share their
  // dates and texts, so ids made from those alone would collide and lower the count.
  EXPECT_EQ(center->scheduled.size(), 20u * 50);
  EXPECT_GT(center->scheduled.begin()->first, 0);
  app->notifications.CancelAll();
  // Without a number of repeats there is a single entry, and the phone does the repeating by its
  // interval.
  app->notifications.ScheduleNotification({"a", "", ""}, {date, hour});
  ASSERT_EQ(center->scheduled.size(), 1u);
  EXPECT_EQ(center->scheduled.begin()->second.notification.repeatInterval, hour);
  app->notifications.CancelAll();
}

TEST_F(NotificationsTest, NewCategoriesReplaceTheOldOnesOfAnotherRunToo) {
  const auto setUp = [this](std::initializer_list<const char*> ids) {
    std::vector<CategoryRequest> categories;
    for (const auto* id : ids) categories.emplace_back(id);
    // A new run each time, so what is to be removed has to come from the stored record, not from
    // memory.
    Start().notifications.SetupCategories(categories);
    std::vector<std::string> channels;
    for (const auto& [id, channel] : center->channels) channels.push_back(id);
    return channels;
  };
  setUp({"a", "b", "fcm_fallback_notification_channel"});
  // The channel "a" of the run before is gone. The fallback channel stays although the new list
  // lacks it, and the record below doesn't name it.
  EXPECT_THAT(setUp({"b", "c"}), ElementsAre("b", "c", "fcm_fallback_notification_channel"));
  EXPECT_THAT(data.record.registeredCategoryIds, ElementsAre("b", "c"));
  // An empty list is refused with a message and leaves the channels as they are.
  EXPECT_THAT(setUp({}), ElementsAre("b", "c", "fcm_fallback_notification_channel"));
  EXPECT_TRUE(GetContext().Log().Contains("You should specify at least one category"));
}

// ---- The popups

struct NotificationPopupsTest : NotificationsTest {
  struct Texts : ui::ILocalizationHelper {
    std::string GetLocalizedString(const std::string&, const std::string&, bool,
                                   const std::string& otherwise) const override {
      // Gives back the text built into the caller, so the tests can compare that one.
      return otherwise;
    }
  } texts;
  struct Dialog : ui::INativePopup {
    // Answers at once, without a player, and keeps the title and the yes button for the test.
    base::Task<bool> ShowPopup(std::string title, std::string, std::string yes, std::optional<std::string>) override {
      shown = title + ": " + yes;
      return base::Task<bool>::FromResult(answer);
    }
    bool answer = true;
    std::string shown;
  } dialog;
  // Both popups have the same condition, {1, 0}, so any difference between them comes from the
  // permission.
  foundation::testing::MemoryDataSource<ui::PopupTriggerConfig> triggers{
      {.order = {"Allow_Notifications", "PushNotifications_Retry_OptIn"},
       .triggers = {{"Allow_Notifications", {{{{1}, {0}}}}}, {"PushNotifications_Retry_OptIn", {{{{1}, {0}}}}}}}};
  foundation::testing::MemoryDataSource<PushNotificationsPopupConfig> config;
  // The popups hold on to this run. Calling Start again in such a test would leave them with
  // references to a destroyed App.
  App& running = Start();
  PushNotificationsPopup ask{&triggers, config, loggers, running.notifications};
  PushNotificationsRetryPopup retry{&triggers, loggers, running.notifications, texts, dialog};
};

TEST_F(NotificationPopupsTest, OneAsksWhoHasntDecidedAndOneWhoSaidNo) {
  const ui::TriggerCondition due{1, 0};
  // Asks both at the same moment: first the popup for the undecided, then the one for those who
  // refused.
  const auto shown = [&] { return std::pair(ask.ShouldShow(due), retry.ShouldShow(due)); };
  EXPECT_EQ(shown(), std::pair(true, false));
  // The permission would allow it, but the condition isn't met.
  EXPECT_FALSE(ask.ShouldShow({2, 0}));
  StepUntil(ask.Show("App_Start"));
  EXPECT_EQ(shown(), std::pair(false, false)) << "the phone's owner says yes";
  // Takes effect without a change of focus: the popups see the phone's present state.
  center->SetPermission(Permission::Denied);
  EXPECT_EQ(shown(), std::pair(false, true));
}

TEST_F(NotificationPopupsTest, WhoSaidNoIsLedToThePhonesSettings) {
  Answer(false);
  // Closing the dialog with no must not open the settings; yes opens them once.
  dialog.answer = false;
  StepUntil(retry.Show("App_Start"));
  EXPECT_EQ(dialog.shown, "Notifications not Available: Settings");
  EXPECT_EQ(center->settingsOpened, 0);
  dialog.answer = true;
  StepUntil(retry.Show("App_Start"));
  EXPECT_EQ(center->settingsOpened, 1);
}

}  // namespace
}  // namespace device
