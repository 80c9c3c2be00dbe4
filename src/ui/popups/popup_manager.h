#pragma once
#include <boost/describe/class.hpp>

#include "base/ordered_map.h"
#include "ui/popups/popup.h"

namespace ui {

// How many app starts were counted for each popup since it was first there.
struct PopupsData {
  base::OrderedMap<std::string, std::int32_t> appStartsSinceRegistration;
};
BOOST_DESCRIBE_STRUCT(PopupsData, (), (appStartsSinceRegistration))

struct PopupsConstants {
  // The file of a PopupsData.
  static constexpr auto AppStartCountersDataPath = "Popups/AppStartCounters.json";
};

// Lets a developer see what comes at other counts.
class IPopupManagerDebugger {
 public:
  virtual ~IPopupManagerDebugger() = default;
  virtual void SetAllAppStartCount(std::int32_t newValue) = 0;
  virtual void SetAppStartCount(const std::string& popupName, std::int32_t newValue) = 0;
  virtual void SetGameStartCount(std::int32_t newValue) = 0;
};

// Asks the popups in the order of the remote settings, however they were registered, and shows one after the other.
class PopupManager : public IPopupManager, public IPopupManagerDebugger {
 public:
  using DataSource = foundation::IMutableDataSource<PopupsData>;

  PopupManager(DataSource& popupsDataSource, Popup::ConfigSource& popupConfigDataSource,
               foundation::ILoggerFactory& loggerFactory);

  // In place of an earlier one of the same name.
  void RegisterPopup(std::shared_ptr<IPopup> popup) override;
  // Only the first call of a run counts.
  void IncrementAppStartCount() override;
  void IncrementGameStartCount() override { ++gameStartCounter_; }
  base::Task<> ShowPopups(std::string source) override;

  void SetAllAppStartCount(std::int32_t newValue) override;
  void SetAppStartCount(const std::string& popupName, std::int32_t newValue) override;
  void SetGameStartCount(std::int32_t newValue) override { gameStartCounter_ = newValue; }

 private:
  TriggerCondition Now(const std::string& popupName) const;
  bool IsDue(IPopup& popup) const;
  void LogInfo(const std::string& message) const;

  DataSource& popupsDataSource_;
  Popup::ConfigSource& popupConfigDataSource_;
  base::OrderedMap<std::string, std::shared_ptr<IPopup>> registeredPopups_;
  foundation::ILogger& logger_;
  PopupsData popupsData_;
  bool appStartIncremented_ = false;
  std::int32_t gameStartCounter_ = 0;
};

}  // namespace ui
