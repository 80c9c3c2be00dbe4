/*
 * Builds the intents that the menu popups are opened with, all over one set of fakes and one save.
 * A test takes an intent from here, opens the popup with it, and then reads in the public members
 * what the popup did. The intents refer back to this object, so it has to outlive the screens
 * opened with them and must stay where it is. State that survives a restart lives in the texts,
 * which a second object can share.
 */
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "analytics/testing/recording_analytics.h"
#include "device/testing/silent_device.h"
#include "foundation/testing/fake_session_info_provider.h"
#include "foundation/testing/memory_data_source.h"
#include "game/app/game_config.h"
#include "game/app/session_length_provider.h"
#include "game/kernel/save.h"
#include "meta/progress/statistics.h"
#include "meta/screens/consent_popup.h"
#include "meta/screens/rate_us_flow_controller.h"
#include "meta/screens/rate_us_flow_screen.h"
#include "meta/screens/settings_popup.h"
#include "meta/screens/stats_popup.h"
#include "meta/screens/welcome_popup.h"
#include "support/i_zendesk_manager.h"

namespace meta::testing {

// All that the menus are told, for whoever opens them without an app. Another one over the same texts is the app after
// a restart.
struct MenuServices {
  struct Sounds : device::testing::SilentSounds {
    bool isOn = true;
    bool SoundEnabled() const override { return isOn; }
    void SetSoundEnabled(bool isEnabled) override { isOn = isEnabled; }
  };
  struct SupportDesk : support::IVelmorZendeskManager {
    // Opening sets this and nothing here clears it, so a test that plays the player's return from
    // the help center has to set it back itself.
    bool isOpen = false;
    int opened = 0;
    std::vector<std::string> feedback;
    bool IsOpened() const override { return isOpen; }
    base::Task<> OpenHelpCenter() override {
      ++opened;
      isOpen = true;
      return base::Task<>::FromResult();
    }
    void SendZendeskFeedback(std::string text, std::string rating) override {
      // The rating goes first: the text "too slow" with the rating "2" is kept as "2: too slow".
      feedback.push_back(rating + ": " + text);
    }
  };
  struct Consent : foundation::IDataRegulationsInfoProvider {
    foundation::GdprConsentStatus status = foundation::GdprConsentStatus::NotDetermined;
    base::Event<foundation::GdprConsentStatus> changed;
    foundation::GdprConsentStatus GdprConsentStatus() const override { return status; }
    // The status is stored before the event is raised, so a listener that asks for it already gets
    // the new one. Setting the same status again raises the event too.
    void SetGdprConsentStatus(foundation::GdprConsentStatus newStatus) override { changed(status = newStatus); }
    base::Event<foundation::GdprConsentStatus>& GdprConsentStatusChanged() override { return changed; }
  };
  explicit MenuServices(
      std::shared_ptr<game::DictionarySave::Texts> texts = std::make_shared<game::DictionarySave::Texts>())
      : save(std::move(texts)) {
    rateUs.Init();
  }

  SettingsPopupIntent Settings() {
    return {.settings = settings,
            .statistics = statistics,
            .newGame = [this](const std::string& source) { newGames.push_back(source); },
            .soundManager = sounds,
            .save = save,
            .analytics = analytics,
            .gameConfig = gameConfig,
            .actionRegistry = actions,
            .zendeskManager = &supportDesk,
            .isHapticEnabled = true,
            .isTramSettingEnabled = true,
            .buildNumber = "1"};
  }
  StatsPopupIntent Statistics(game::ScoreTarget target, bool isHard) {
    return {statistics, target, save, analytics, isHard};
  }
  VelmorGdprPopupIntent AskForConsent() { return {consent, "App_Start", analytics}; }
  WelcomeToVelmorPopupIntent Welcome() { return {save, analytics, sessionLength}; }
  RateUsFlowScreenIntent Rating() { return {rateUs, &supportDesk, analytics}; }

  analytics::testing::RecordingAnalytics analytics;
  Sounds sounds;
  SupportDesk supportDesk;
  Consent consent;
  // Members are built in the order they are declared, and the settings, statistics, session length
  // and rating controller below are all given this save, so it has to stand above them.
  game::DictionarySave save;
  game::Settings settings{save};
  PersistentStatistics statistics{save};
  foundation::testing::FakeSessionInfoProvider session;
  game::SessionLengthProvider sessionLength{session, save};
  foundation::testing::MemoryDataSource<RateUsFlowConfig> rateUsConfig;
  RateUsFlowController rateUs{rateUsConfig, save};
  std::vector<std::string> newGames;
  // Of the running game.
  std::shared_ptr<game::Config> gameConfig;
  // Null until a test assigns it, like the config above; Settings() passes on whatever is there
  // when it is called.
  std::shared_ptr<game::ActionRegistry> actions;
};

}  // namespace meta::testing
