#pragma once
#include "meta/avatars/avatar_selection_popup.h"
#include "table/logic/running_game.h"

namespace table {

// The player's own face at the table. Who taps on it chooses another.
class PlayersFace : public GamePart {
 public:
  using GamePart::GamePart;

  void TryEnableAvatarsInput();
  void TryDisableAvatarsInput();
  base::Task<> ShowAvatarSelectionPopup();
  // Once for each player: their face can be changed.
  base::Task<> ShowAvatarsFtueFlow();

  // While it is open.
  meta::AvatarSelectionPopup* AvatarSelectionPopup() const { return popup_.Get(); }

 private:
  base::Subscription tap_;
  engine::Ref<meta::AvatarSelectionPopup> popup_;
};

}  // namespace table
