#pragma once
#include "ui/elements/element_models.h"

namespace debug {

class DebugPanel;

// One achievement at a time, and games in which some can be earned. What was chosen lasts as long as the panel.
class Achievements {
 public:
  ui::elements::Elements Rows(DebugPanel& panel);

 private:
  int activeAchievementNumber_ = 0;
  int incrementValue_ = 0;
};

}  // namespace debug
