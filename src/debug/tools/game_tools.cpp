/*
 * Registers the game's own tools with the method repository: popup counters, the date of the next
 * start, a test notification and the list of analytics events. The functions run later, when a
 * tester uses their rows, and reach the services through references or pointers taken from the
 * context. Those services therefore have to live as long as the methods can be called.
 */
#include "debug/tools/game_tools.h"

#include <ranges>

#include "base/context.h"
#include "debug/analytics_debugger_sink.h"
#include "debug/rows.h"
#include "debug/tools/debug_method.h"
#include "device/notifications/i_push_notifications.h"
#include "foundation/app/system_date_time_provider.h"
#include "foundation/data/file_data_source.h"
#include "ui/popups/popup_manager.h"

namespace debug {
namespace {

constexpr int shownEvents = 50;

// Only writes the settings to storage; the clock of the running app isn't touched here.
void SetDateOfNextStart(const foundation::DateTimeSettings& settings) {
  foundation::PersistentDataSource<foundation::DateTimeSettings>(
      foundation::DateTimeProviderConstants::DateTimeSettingsDataPath)
      .Save(settings);
}

void StartAt(const std::string& text) {
  const auto date = base::DateTime::Parse(text);
  // Thrown for the caller to handle: the Execute button logs it, and no settings are saved.
  if (!date) throw std::invalid_argument("a date looks like 2026-12-31 or 2026-12-31T18:30:00");
  SetDateOfNextStart({true, date->WithKind(base::DateTimeKind::Utc)});
}

// The pointers are copied into the coroutine's frame, but what they point to must still exist when
// the permission is answered.
base::Task<> Notify(device::IPushNotifications* notifications, const foundation::IDateTimeProvider* dates) {
  // The right side runs only if permission isn't there yet, so a tester who has agreed isn't asked
  // again.
  const bool isAllowed = notifications->PermissionStatus() == device::PermissionStatus::Authorized ||
                         co_await notifications->AskForPermissionsAsync();
  if (!isAllowed) co_return;
  device::CategoryRequest category("debug");
  category.showInForeground = true;
  // The category is set up first because the notification refers to it by its id.
  notifications->SetupCategories({category});
  notifications->ScheduleNotification(
      {.categoryId = category.categoryId, .title = "Velmor", .body = "Five seconds have passed."},
      dates->UtcNow().AddSeconds(5));
}

// The newest first.
Elements ListEvents() {
  Elements rows;
  // Reversing before taking keeps the newest: of 60 events it shows the 60th down to the 11th.
  for (const auto& event :
       AnalyticsDebuggerSink::Instance()->LoggedEvents() | std::views::reverse | std::views::take(shownEvents)) {
    // Eight characters from position 11 are the time: 2026-12-31T18:30:00 gives 18:30:00.
    const auto label =
        std::make_shared<ui::elements::Label>(event.timestamp.ToText().substr(11, 8) + "  " + event.name);
    label->textToCopy = event.data;
    rows.push_back(label);
  }
  return rows;
}

}  // namespace

// Call it once per repository, which doesn't look for duplicates and would list each tool again.
void RegisterGameTools(const DebugPanelContext& context) {
  auto& methods = DebugMethodRepository::Instance();
  auto& popups = context.popupManager;
  methods.Register("Popups", "App starts that all popups have counted",
                   [&popups](std::int32_t starts) { popups.SetAllAppStartCount(starts); }, {"starts"});
  methods.Register("Popups", "App starts that one popup has counted",
                   [&popups](std::string name, std::int32_t starts) { popups.SetAppStartCount(name, starts); },
                   {"popup", "starts"});
  methods.Register("Popups", "Games started in this run",
                   [&popups](std::int32_t games) { popups.SetGameStartCount(games); }, {"games"});

  // Has no parameters and returns text, so it is shown as a value and read anew each time its tab
  // is drawn.
  methods.Register("Date", "Now", [&dates = context.dates] { return dates.UtcNow().ToText().substr(0, 19); });
  methods.Register("Date", "Next start on another date", StartAt, {"date"});
  // Saves default settings over whatever date was stored before.
  methods.Register("Date", "Next start on the true date", [] { SetDateOfNextStart({}); });

  methods.Register(
      "Notifications", "Notify in five seconds",
      [notifications = &context.notifications, dates = &context.dates] { return Notify(notifications, dates); });

  // The drawer runs each time the tab is drawn, so events sent since then appear on the next
  // drawing.
  methods.RegisterDrawer("Analytics", "Events", ListEvents);
}

}  // namespace debug
