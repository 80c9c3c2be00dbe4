#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/ui/text.h"
#include "ui/screens/ui_screen.h"

namespace ui {

// A question, or a message with one button. A key is translated; without one the plain text is shown.
struct SimplePopupIntent {
  bool hasNoButton = false;
  std::string title{};
  std::string message{};
  std::string yesButtonText{};
  std::string noButtonText{};
  std::string titleKey{};
  std::string messageKey{};
  std::string yesButtonTextKey{};
  std::string noButtonTextKey{};
  std::function<void()> yesButtonAction{};
  std::function<void()> noButtonAction{};
  std::optional<UIScreenAnalyticsEvent> screenShownEvent{};
};

// Shows it. Closed in another way than by a button, it counts as no; as yes, if there is no such button.
class SimplePopup : public UIScreen<SimplePopupIntent> {
 public:
  engine::Ref<engine::Text> title;
  engine::Ref<engine::Text> text;
  engine::Ref<engine::Text> yesButtonText;
  engine::Ref<engine::Text> noButtonText;
  engine::Ref<engine::SceneObject> yesButton;
  engine::Ref<engine::SceneObject> noButton;

  void YesButtonClicked() { Answer(true); }
  void NoButtonClicked() { Answer(false); }

  void OnScreenLoading() override;
  void OnClose() override;
  std::optional<UIScreenAnalyticsEvent> ScreenShownEvent() const override { return Intent().screenShownEvent; }

 private:
  void FillTexts();
  void Answer(bool yes);

  bool answer_ = false;
  base::Subscription textsChanged_;
};
BOOST_DESCRIBE_STRUCT(SimplePopup, (UIScreen<SimplePopupIntent>),
                      (title, text, yesButtonText, noButtonText, yesButton, noButton))

}  // namespace ui
