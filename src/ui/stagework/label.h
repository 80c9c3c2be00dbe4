#pragma once
#include "engine/ui/text.h"
#include "ui/stagework/visual_component.h"

namespace ui::stagework {

// The text on its object, which can look active or not.
class Label : public VisualComponent {
 public:
  Sequence active;
  Sequence inactive;

  void Initialize() override;
  const std::string& Text() const { return textComponent_->text; }
  void SetText(std::string value) { textComponent_->SetText(std::move(value)); }
  void SetActive(bool value) { Play(value ? active : inactive); }

 private:
  engine::Ref<engine::Text> textComponent_;
};
BOOST_DESCRIBE_STRUCT(Label, (VisualComponent), (active, inactive))

}  // namespace ui::stagework
