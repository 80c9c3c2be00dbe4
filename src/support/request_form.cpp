/*
 * Keeps form and letter in step: typing goes into the letter, and Show brings the letter's state
 * back.
 */
#include "support/request_form.h"

namespace support {

void RequestForm::Created() {
  // The handlers look up letter_ at each change, so Show sets it before it fills the inputs.
  message->changed.SubscribeForever([this](const std::string& text) {
    letter_->SetMessage(text);
    sendButton->SetInteractive(letter_->CanBeSent());
  });
  email->changed.SubscribeForever([this](const std::string& text) { letter_->SetEmail(text); });
}

void RequestForm::Show(Letter& letter) {
  letter_ = &letter;
  message->SetText(letter.Message());
  email->SetText(letter.Email());
  for (const auto& field : {message, email}) field->SetInteractable(!letter.IsOnItsWay());
  sendButton->SetInteractive(letter.CanBeSent(), true);
  failure->SetActive(letter.CameBack());
}

// True makes HelpDesk::BackPressed stay on the page.
bool RequestForm::EndWriting() {
  for (const auto& field : {message, email})
    if (field->IsEditing()) {
      field->EndEdit();
      return true;
    }
  return false;
}

}  // namespace support
