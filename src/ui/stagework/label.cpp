/*
 * Finds the text component on the label's object when it is initialised; Text and SetText rely on
 * it.
 */
#include "ui/stagework/label.h"

namespace ui::stagework {

void Label::Initialize() {
  VisualComponent::Initialize();
  textComponent_ = Object().Find<engine::Text>();
}

}  // namespace ui::stagework
