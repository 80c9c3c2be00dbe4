#pragma once
#include "ui/stagework/button.h"

namespace ui::stagework {

// Opens for a while when its button is clicked.
class Tooltip : public VisualComponent {
 public:
  // Which clicks open it; they can be added.
  enum DisplayOptions : int { Interactive = 2, NonInteractive = 4 };

  engine::Ref<Button> button;
  int displayOptions = Interactive;
  float openDuration = 2;
  Sequence opened;
  Sequence closed;

  void Initialize() override;
  void Tick(float deltaTime) override;
  bool NeedsTicks() const override { return remainingDuration_ > 0 || VisualComponent::NeedsTicks(); }

 private:
  void Open(DisplayOptions clicked);

  float remainingDuration_ = 0;
  base::Subscription clicked_;
  base::Subscription clickedNonInteractive_;
};
BOOST_DESCRIBE_STRUCT(Tooltip, (VisualComponent), (button, displayOptions, openDuration, opened, closed))

}  // namespace ui::stagework
