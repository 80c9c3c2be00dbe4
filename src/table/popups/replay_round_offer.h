#pragma once
#include "table/popups/result_intents.h"
#include "ui/widgets/ad_button.h"
#include "ui/widgets/tooltip_controller.h"

namespace table {

// The button that plays the round once more, in a popup at its end.
class ReplayRoundOffer : public engine::Component {
 public:
  engine::Ref<ui::AdButton> replayRoundButton;
  engine::Ref<ui::PowerupTooltipController> replayRoundTooltip;

  // Only who lost the round, and the game if that has ended, may play it again.
  void SetUp(const RoundResultPopupIntent& intent);
  bool IsOffered() const { return replayRoundButton->Object().IsActiveSelf(); }
  // Explains itself the first time.
  void ShowFtue();
  // True when the round may be replayed. Else the player has been told why not, or has watched no ad.
  base::Task<bool> Request();

 private:
  std::shared_ptr<meta::IReplayRound> addOn_;
  meta::IRewardedAdItemProvider* provider_ = nullptr;
};
BOOST_DESCRIBE_STRUCT(ReplayRoundOffer, (engine::Component), (replayRoundButton, replayRoundTooltip))

}  // namespace table
