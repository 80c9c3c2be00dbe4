#pragma once
#include <cstdint>

#include "engine/ui/localized_text.h"
#include "engine/ui/text.h"
#include "ui/localization_utils.h"
#include "ui/widgets/tooltip_controller.h"

namespace table {

// One score: a team's total, or the one that wins the game.
class ScoreElement : public engine::Component {
 public:
  engine::Ref<engine::Text> scoreText;
  // What it means; may be missing.
  engine::Ref<ui::TooltipController> tooltip;
  engine::Ref<engine::LocalizedText> tooltipScoreText;  // its parameter SCORE

  void SetScore(std::int32_t score) { scoreText->SetText(ui::LocalizationUtils::GetLocalizedNumber(score)); }
  void SetTooltipScore() { tooltipScoreText->SetParameter("SCORE", scoreText->text); }
};
BOOST_DESCRIBE_STRUCT(ScoreElement, (engine::Component), (scoreText, tooltip, tooltipScoreText))

}  // namespace table
