#pragma once
#include "game/i_save.h"
#include "ui/screens/ui_screen.h"

namespace analytics {
class IAnalytics;
}
namespace game {
class SessionLengthProvider;
}

namespace meta {

struct WelcomeToVelmorPopupIntent {
  game::ISave& save;
  analytics::IAnalytics& analytics;
  const game::SessionLengthProvider& sessionLengthProvider;
};

// Greets a new player and offers the tutorial, which is the result of its close task. It stays until it is answered.
class WelcomeToVelmorPopup : public ui::UIScreen<WelcomeToVelmorPopupIntent> {
 public:
  static constexpr auto ShownKey = "wecome_popup_shown";
  static constexpr auto ResultKey = "wecome_popup_result";

  void OnScreenLoading() override;
  void OnWatchTutorialClick() { Answer(true); }
  void OnSkipTutorialClick() { Answer(false); }

 private:
  void Answer(bool watchesTutorial);
  void SendStep(const char* step) const;
};
BOOST_DESCRIBE_STRUCT(WelcomeToVelmorPopup, (ui::UIScreen<WelcomeToVelmorPopupIntent>), ())

}  // namespace meta
