/*
 * Keeps the registered popups and their counts, and shows those that are due. App starts are
 * counted for each popup, loaded once by the constructor and saved when they change; game starts
 * are one number for all popups, held in memory and back at 0 in each run. Both go to the popup,
 * which decides for itself. Popups have to be registered before IncrementAppStartCount, which
 * counts only those present and works once.
 */
#include "ui/popups/popup_manager.h"

#include <boost/algorithm/string/join.hpp>
#include <boost/range/adaptor/map.hpp>

#include "base/number_format.h"

namespace ui {

PopupManager::PopupManager(DataSource& popupsDataSource, Popup::ConfigSource& popupConfigDataSource,
                           foundation::ILoggerFactory& loggerFactory)
    : popupsDataSource_(popupsDataSource),
      popupConfigDataSource_(popupConfigDataSource),
      logger_(GetPopupsLogger<PopupManager>(loggerFactory)),
      popupsData_(popupsDataSource.Load().result) {}

void PopupManager::LogInfo(const std::string& message) const {
  if (auto* info = logger_.Info()) info->Log(message);
}

void PopupManager::RegisterPopup(std::shared_ptr<IPopup> popup) {
  // Read before the pointer is moved away, since the arguments of one call have no fixed order of
  // evaluation.
  const auto name = popup->Name();
  registeredPopups_.Set(name, std::move(popup));
}

// ---- Counting

void PopupManager::IncrementAppStartCount() {
  if (std::exchange(appStartIncremented_, true)) return;
  for (const auto& [name, popup] : registeredPopups_) {
    // Makes an entry at 0 even for a popup that then declines to count, so that SetAppStartCount
    // can find it.
    auto& count = popupsData_.appStartsSinceRegistration[name];
    if (popup->ShouldIncrementAppStartCount(count)) ++count;
  }
  popupsDataSource_.Save(popupsData_);
}

void PopupManager::SetAllAppStartCount(std::int32_t newValue) {
  // Reaches each stored count, also those of popups that are not registered in this run.
  for (auto& [name, count] : popupsData_.appStartsSinceRegistration) count = newValue;
  popupsDataSource_.Save(popupsData_);
}

void PopupManager::SetAppStartCount(const std::string& popupName, std::int32_t newValue) {
  auto& counts = popupsData_.appStartsSinceRegistration;
  if (counts.contains(popupName)) {
    counts.Set(popupName, newValue);
    popupsDataSource_.Save(popupsData_);
  } else if (auto* error = logger_.Error()) {
    error->Log("Popup \"" + popupName + "\" is not registered");
  }
}

// ---- Showing

base::Task<> PopupManager::ShowPopups(std::string source) {
  // A copy, so the order stays the same while the pass waits for popups to end.
  const auto order = popupConfigDataSource_.Load().result.order;
  LogInfo("ShowPopups(\"" + source + "\")");
  LogInfo("Registered popups: " + boost::join(registeredPopups_ | boost::adaptors::map_keys, ", "));
  LogInfo("Popup order: " + boost::join(order, ", "));
  for (const auto& name : order) {
    const auto found = registeredPopups_.find(name);
    if (found == registeredPopups_.end()) {
      LogInfo("Popup \"" + name + "\" is not registered");
      continue;
    }
    // It may be replaced while it shows.
    const auto popup = found->second;
    // Asked only when its turn comes, so counts that changed while an earlier popup was showing
    // are taken into account.
    if (IsDue(*popup)) co_await popup->Show(source);
  }
}

TriggerCondition PopupManager::Now(const std::string& popupName) const {
  const auto& counts = popupsData_.appStartsSinceRegistration;
  const auto found = counts.find(popupName);
  // A popup without a stored count is judged as if at app start 0.
  return {found == counts.end() ? 0 : found->second, gameStartCounter_};
}

bool PopupManager::IsDue(IPopup& popup) const {
  const bool isDue = popup.ShouldShow(Now(popup.Name()));
  LogInfo("ShouldShow \"" + popup.Name() + "\": " + base::BoolText(isDue));
  return isDue;
}

}  // namespace ui
