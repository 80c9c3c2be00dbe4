/*
 * Builds the rows for logging, ads, rating prompts and the engine's time scale. Labels and toggle
 * states are read from the settings while the rows are built, and the callbacks write back to the
 * same objects. The log level is part of a button's label, so its callback also refreshes the
 * panel.
 */
#include <algorithm>
#include <stdexcept>

#include "ads/velmor_ad_manager.h"
#include "base/number_format.h"
#include "base/record_json.h"
#include "debug/debug_panel.h"
#include "debug/rows.h"
#include "debug/tabs/tabs.h"
#include "engine/engine.h"
#include "foundation/logger_factory.h"
#include "meta/screens/rate_us_flow.h"
#include "ui/screens/resources_navigation_screen.h"

namespace debug {
namespace {

using foundation::LogLevel;

// Counts from the next start on, too.
void SetNextLogLevel(DebugPanel& panel) {
  auto& settings = panel.Context().loggerSettings;
  // Steps up one level at a time, and from Verbose back to Error. The cast needs enumerators that
  // follow one another without gaps, with Verbose as the last.
  const auto level =
      settings.LogLevel() == LogLevel::Verbose ? LogLevel::Error : LogLevel(int(settings.LogLevel()) + 1);
  panel.Context().appData.SetDebugLogLevel(level);
  settings.SetLogLevel(level);
  panel.Refresh();
}

void SetAttributionLogs(const DebugPanelContext& context, bool areEnabled) {
  // One call passes the switch on, the other stores it. The toggle is drawn from the stored value,
  // so the two have to change together.
  context.setAttributionLogs(areEnabled);
  context.appData.SetAppsflyerDebugEnabled(areEnabled);
}

void ShowMediationDebugger(const DebugPanelContext& context) {
  // Does nothing while there is no main provider.
  if (auto* provider = context.adNetworks.MainProvider()) provider->ShowMediationDebugger();
}

// Shows whether errors are reported.
void ThrowTestException() {
  // One tap tries two kinds of report: a logged error, then an exception that is not caught here
  // and leaves through the button's callback. The log comes first, as nothing after the throw
  // would run.
  foundation::Log::Error(
      "Exception caused by debug menu screen, don't worry it's a test exception and can't be reproduced with the real "
      "user!");
  throw std::runtime_error("Test exception (key_1 = value_1, key_2 = value_2)");
}

void ShowRateUsFlow(DebugPanel& panel) {
  const auto& context = panel.Context();
  // The flow is handed to Detach and not waited for here, so Minimize follows right away and not
  // when the popup closes.
  Detach(meta::RateUsFlowExt::ShowCustomPopup(context.rateUsFlowController, context.navigation, &context.zendeskManager,
                                              context.analytics));
  panel.Minimize();
}

}  // namespace

Elements OtherTab(DebugPanel& panel) {
  const auto& context = panel.Context();
  // A reference into the engine's own time, kept by two callbacks below, so writing to it changes
  // the running scale. What is typed is read as a whole number and raised to at least 0: -2 gives
  // 0.
  auto& timeScale = engine::Engine::Current().Time().timeScale;
  return {
      Button("LOG LEVEL: " + base::EnumText(context.loggerSettings.LogLevel()), [&panel] { SetNextLogLevel(panel); }),
      Toggle("Ads Enabled", context.adsPreferences.IsAdsEnabled(),
             [&context](bool isOn) { context.adsPreferences.SetAdsEnabled(isOn); }),
      Toggle("Detailed ad logs", context.adNetworks.DebugLogsEnabled(),
             [&context](bool isOn) { context.adNetworks.SetDebugLogsEnabled(isOn); }),
      Toggle("Appsflyer Debug Logs", context.appData.AppsflyerDebugEnabled(),
             [&context](bool isOn) { SetAttributionLogs(context, isOn); }),
      Button("Show log", [&panel] { panel.ShowLog(); }),
      Button("Show MAX mediation debugger", [&context] { ShowMediationDebugger(context); }),
      Button("Test exception", ThrowTestException),
      Button("Show Rate Us", [] { Detach(meta::RateUsFlowExt::ShowNativePopup("debug")); }),
      Button("Show Rate Us Flow", [&panel] { ShowRateUsFlow(panel); }),
      Number("Time Scale", base::NumberText(timeScale), [&timeScale](int scale) { timeScale = std::max(scale, 0); }),
      Button("Reset Time Scale", [&timeScale] { timeScale = 1; }),
  };
}

}  // namespace debug
