// What the phone asks, tells and has kept, and who helps.
#include "debug/tools/debug_method.h"
#include "engine/device/plugins.h"
#include "engine/storage/files.h"
#include "host/tests/app.h"
#include "sdk/notifications.h"
#include "sdk/permission_dialog.h"

namespace host {
namespace {

using device::PermissionStatus;
using testing::App;

struct PhoneTest : testing::AppTest {
  static PermissionStatus Permission(App& app) {
    return app.Application().Host().PushNotifications().PermissionStatus();
  }
  // Null as long as no dialog is in the scene, which the tests use to tell whether the player is
  // being asked.
  static sdk::PermissionDialog* Dialog(App& app) { return app.Engine().Scene().Find<sdk::PermissionDialog>(); }
  static void Wait(App& app, int frames) {
    for (int frame = 0; frame < frames; ++frame) app.Step();
  }
};

// Three starts share one data folder: the first asks and is refused, the second leaves the player
// in peace, and the third asks again.
TEST_F(PhoneTest, AsksForNotificationsWhenTheSettingsWantItAndAgainWhoSaidNo) {
  const testing::Circumstances asking{.arguments = {"velmor", "--notifications"}};
  {
    // The block ends this run of the app before the next one begins, so the refusal has to come
    // from the stored data.
    App app(data.Path(), asking);
    ASSERT_TRUE(Dialog(app));
    EXPECT_FALSE(app.Application().IsPlayable());
    // Escape counts as a no, and the game can be played afterwards.
    app.Engine().Input().PressKey(engine::Key::Escape);
    Wait(app, 30);
    EXPECT_TRUE(app.Application().IsPlayable());
    EXPECT_EQ(Permission(app), PermissionStatus::Denied);
  }
  {
    App app(data.Path(), asking);
    EXPECT_FALSE(Dialog(app));
  }
  App app(data.Path(), asking);  // without a screen the desktop's own dialog answers yes
  ASSERT_TRUE(Dialog(app));
  bool isNoticed = false;
  const auto noticed = app.Application().Host().PushNotifications().OnPermissionStatusChanged().Subscribe(
      [&](PermissionStatus status) { isNoticed = status == PermissionStatus::Authorized; });
  app.Engine().SetFocused(true);  // as the desktop's dialog closes
  Dialog(app)->Allow();
  app.Step();
  EXPECT_TRUE(isNoticed);
}

TEST_F(PhoneTest, ATestersNotificationAsksForThePermissionFirst) {
  App app(data.Path(), {.arguments = {"velmor", "--debug"}});
  const auto& methods = debug::DebugMethodRepository::Instance().DebugMethods();
  // The search compares the names of the methods. The first star follows the iterator, the second
  // the pointer it leads to.
  const auto& notify = **std::ranges::find(methods, "Notify in five seconds", &debug::DebugMethod::name);
  notify.run(notify);
  app.Step();
  // Without the permission the command opens the dialog instead of failing silently.
  ASSERT_TRUE(Dialog(app));
  Dialog(app)->Allow();
  bool hasCome = false;
  auto& phone = base::Context::Current().Get<engine::Plugins>().Get<sdk::INotificationCenter>();
  const auto subscription = phone.Received().Subscribe([&](const auto&) { hasCome = true; });
  // 360 frames are six seconds at 60 frames per second, one more than the notification needs.
  Wait(app, 6 * 60);
  EXPECT_TRUE(hasCome);
}

TEST_F(PhoneTest, StartsTheAppWithTheNotificationThatWasTapped) {
  const auto tap = [] {
    const auto manager = std::make_shared<sdk::SimulatedNotificationManager>();
    manager->lastIntent = R"({"notification_id": 7, "data": {"a": {"template_id": "race_over"}}})";
    // Has to be in place before the start, because the app finds the tapped notification while
    // starting.
    base::Context::Current().Get<engine::Plugins>().Set<sdk::INotificationManager>(manager);
  };
  App app(data.Path(), {.beforeTheStart = tap});
  // The test subscribes only after the start and still hears of the notification, so its opening
  // must be kept for a late listener.
  std::string opened;
  const auto subscription = app.Application().Host().PushNotifications().OnPushNotificationOpened().Subscribe(
      [&](const auto& notification) { opened = notification.payload.at("template_id").ToText(); });
  EXPECT_EQ(opened, "race_over");
}

TEST_F(PhoneTest, ARequestForHelpArrivesWithTheSeedOfTheRound) {
  App app(data.Path());
  Detach(app.Application().Host().ZendeskManager().OpenHelpCenter());
  Wait(app, 5);
  auto& desk = *app.Engine().Scene().Find<support::HelpDesk>();
  desk.Write();
  // The seed is the last of the custom fields and lets support deal the same round again.
  EXPECT_EQ(desk.customFields.back().value, std::to_string(app.Round()->Seed()));
  desk.request->message->SetText("How do I win?");
  desk.Send();
  Wait(app, 5);
  EXPECT_TRUE(desk.thanks->IsActive());
}

TEST_F(PhoneTest, WhoComesFromAnOlderVersionStaysTheSamePlayer) {
  const auto file = data.Path() / "preferences.json";
  // Read completely before the file is opened for writing, since opening it empties it.
  auto preferences = engine::ReadJson<base::Json>(file);
  preferences["QLX_Application_AppStartCount"] = 9;
  preferences["QLX_GameServer_InstallId"] = "5b0c7e0e-3f52-4c1d-9a86-0d6f2b1e7a43";
  // The stream is a temporary and closes at the end of this statement, so the app finds the
  // complete file.
  std::ofstream(file) << preferences;
  // The old count of 9 goes on as 10 and 11. If the second start moved the old data again, it
  // would also show 10.
  for (const int start : {10, 11}) {
    App app(data.Path());
    const auto& info = app.Application().Host().AppInfoProvider();
    EXPECT_EQ(info.InstallId(), "5b0c7e0e-3f52-4c1d-9a86-0d6f2b1e7a43");
    EXPECT_EQ(info.AppStartCount(), start);
  }
}

}  // namespace
}  // namespace host
