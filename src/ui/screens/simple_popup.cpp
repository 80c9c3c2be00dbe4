/*
 * Fills a yes-or-no popup from its intent, refreshes its texts whenever the engine's texts change,
 * and turns the way it closes into a result. Answer records the choice before it calls Close;
 * OnClose then passes it on as the close result and runs the matching action.
 */
#include "ui/screens/simple_popup.h"

#include "base/context.h"
#include "engine/texts/texts.h"
#include "ui/localization_utils.h"

namespace ui {

void SimplePopup::OnScreenLoading() {
  FillTexts();
  textsChanged_ = base::Context::Current().Get<engine::Texts>().changed.Subscribe([this] { FillTexts(); });
  if (noButton) noButton->SetActive(Intent().hasNoButton);
  // What counts if no button is pressed: with hasNoButton false this is true, so a plain message
  // ends as yes.
  answer_ = !Intent().hasNoButton;
}

void SimplePopup::FillTexts() {
  const auto fill = [](const engine::Ref<engine::Text>& label, const std::string& key, const std::string& plain) {
    if (!label) return;
    label->SetText(LocalizationUtils::GetLocalizedText(key, plain));
    label->Object().SetActive(!label->text.empty());  // or it would take room
  };
  const auto& intent = Intent();
  fill(title, intent.titleKey, intent.title);
  fill(text, intent.messageKey, intent.message);
  fill(yesButtonText, intent.yesButtonTextKey, intent.yesButtonText);
  fill(noButtonText, intent.noButtonTextKey, intent.noButtonText);
}

void SimplePopup::Answer(bool yes) {
  answer_ = yes;
  Close();
}

void SimplePopup::OnClose() {
  textsChanged_ = {};
  closeTaskResult = answer_;
  const auto& action = answer_ ? Intent().yesButtonAction : Intent().noButtonAction;
  if (action) action();
}

}  // namespace ui
