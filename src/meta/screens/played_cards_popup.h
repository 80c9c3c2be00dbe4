#pragma once
#include "meta/screens/remaining_cards_screen_controller.h"
#include "ui/screens/ui_screen.h"

namespace analytics {
class IAnalytics;
}

namespace meta {

struct PlayedCardsPopupIntent {
  std::vector<game::Card> remainingCards;  // in all four hands
  ui::DarkenerController& darkenerController;
  analytics::IAnalytics& analytics;
};

// Which cards are still out. A tap beside it closes it, too.
class PlayedCardsPopup : public ui::UIScreen<PlayedCardsPopupIntent> {
 public:
  engine::Ref<RemainingCardsScreenController> screenController;

  void OnScreenLoading() override;
  void OnClose() override;
  base::Task<> StartCloseAnimation() override;
  std::optional<ui::UIScreenAnalyticsEvent> ScreenShownEvent() const override;

  void OnCloseButtonPressed() { Close(); }

 private:
  base::Subscription darkenerPressed_;
};
BOOST_DESCRIBE_STRUCT(PlayedCardsPopup, (ui::UIScreen<PlayedCardsPopupIntent>), (screenController))

}  // namespace meta
