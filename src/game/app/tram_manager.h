#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>

#include "base/event.h"
#include "base/record.h"
#include "foundation/i_data_source.h"
#include "game/i_save.h"

namespace game {

// What the settings screen offers of the autocomplete. Games only care for the player's choice.
struct TramConfig {
  static constexpr std::int32_t MinHandSize = 2;
  static constexpr std::int32_t MaxHandSize = 5;

  bool enabled = false;
  bool showToggle = false;
};
BOOST_DESCRIBE_STRUCT(TramConfig, (), (enabled, showToggle))

struct TramState {
  bool ftueShown = false;  // the tip that explains the button

  static constexpr base::Named names[] = {{"ftueShown", "FtueShown"}};
};
BOOST_DESCRIBE_STRUCT(TramState, (), (ftueShown))

// What the app knows of the autocomplete outside its games.
class TramManager {
 public:
  static constexpr auto StateSaveKey = "tram_state";

  TramManager(foundation::IDataSource<TramConfig>& configSource, ISave& save)
      : configSource_(configSource),
        save_(save),
        updated_(configSource.Updated().Subscribe([this](const TramConfig& remote) { UpdateConfig(remote); })) {}

  void Init() {
    state_ = save_.Get<TramState>(StateSaveKey);
    config_ = configSource_.Load().result;
  }
  void UpdateConfig(const TramConfig& remote) { config_ = remote; }

  const TramConfig& Config() const { return config_; }
  const TramState& State() const { return state_; }
  bool Enabled() const { return config_.enabled; }
  // Whether the player may switch it on and off.
  bool SettingsEnabled() const { return config_.enabled && config_.showToggle; }

  bool ShouldShowFtue() const { return !state_.ftueShown; }
  void MarkFtueAsShown() {
    state_.ftueShown = true;
    Save();
  }
  void Save() { save_.Set(StateSaveKey, state_); }

 private:
  foundation::IDataSource<TramConfig>& configSource_;
  ISave& save_;
  TramConfig config_;
  TramState state_;
  base::Subscription updated_;
};

}  // namespace game
