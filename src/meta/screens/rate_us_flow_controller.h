#pragma once
#include <boost/describe/class.hpp>

#include "base/record.h"
#include "foundation/i_data_source.h"
#include "game/flow/game_events.h"
#include "game/i_save.h"

namespace meta {

struct RateUsFlowConfig {
  bool enabled = false;
  std::int32_t triggerWinCount = 0;
  std::int32_t cooldownWinCount = 0;
  std::int32_t customPopupCap = 0;
  std::int32_t nativePopupCap = 0;

  static constexpr base::Named names[] = {{"customPopupCap", "cap_custom_rate_us"},
                                          {"nativePopupCap", "cap_native_ios_rate_us"}};
};
BOOST_DESCRIBE_STRUCT(RateUsFlowConfig, (),
                      (enabled, triggerWinCount, cooldownWinCount, customPopupCap, nativePopupCap))

struct RateUsFlowState {
  bool shouldShowNextTime = false;
  std::int32_t customShownCounter = 0;
  std::int32_t nativeShownCounter = 0;
  std::int32_t winCount = 0;  // since the last time that an ask was due

  static constexpr base::Named names[] = {{"shouldShowNextTime", "ShouldShowNextTime"},
                                          {"customShownCounter", "CustomShownCounter"},
                                          {"nativeShownCounter", "NativeShownCounter"},
                                          {"winCount", "WinCount"}};
};
BOOST_DESCRIBE_STRUCT(RateUsFlowState, (), (shouldShowNextTime, customShownCounter, nativeShownCounter, winCount))

// Counts the player's wins and knows when to ask for a rating: with our own screen at first, later with the store's
// question. It hears the end of every game, and outlives them all.
class RateUsFlowController : public game::IEventHandler<game::GameFinishEvent> {
 public:
  using ConfigSource = foundation::IDataSource<RateUsFlowConfig>;

  static constexpr auto StateKey = "rate_us_flow.state";

  RateUsFlowController(ConfigSource& configSource, game::ISave& save);

  void Init() { ApplyRemoteConfig(); }
  // Again once the fetched settings count.
  void ApplyRemoteConfig();

  const RateUsFlowConfig& Config() const { return config_; }
  const RateUsFlowState& State() const { return state_; }
  // For others who would ask; the counting here goes on in any case.
  bool Enabled() const { return config_.enabled; }

  // An ask is due and can be sent.
  bool WillShowRateUs() const;
  bool CanShowCustomRateUs() const { return state_.customShownCounter < config_.customPopupCap; }
  bool CanShowNativeRateUs() const { return state_.nativeShownCounter < config_.nativePopupCap; }

  void IncrementCustomPopupCounter() { Set(&RateUsFlowState::customShownCounter, state_.customShownCounter + 1); }
  void IncrementNativePopupCounter() { Set(&RateUsFlowState::nativeShownCounter, state_.nativeShownCounter + 1); }
  void MarkCustomPopupAsShown() { Set(&RateUsFlowState::customShownCounter, config_.customPopupCap); }
  void MarkNativePopupAsShown() { Set(&RateUsFlowState::nativeShownCounter, config_.nativePopupCap); }
  void MarkFlowAsShown() { Set(&RateUsFlowState::shouldShowNextTime, false); }
  // The player has said enough.
  void MarkFlowAsComplete();

  void OnEventHandler(const game::GameFinishEvent& event) override;

 private:
  template <class T>
  void Set(T RateUsFlowState::* member, T value) {
    state_.*member = value;
    Save();
  }
  void UpdateTriggerConditions();
  // The wins that make the next ask due; 0: there is none.
  std::int32_t NextStep() const;
  void Save() { save_.Set(StateKey, state_); }

  ConfigSource& configSource_;
  game::ISave& save_;
  RateUsFlowConfig config_;
  RateUsFlowState state_;
};

}  // namespace meta
