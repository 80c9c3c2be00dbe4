#include "support/request_form.h"

#include <boost/algorithm/string/trim.hpp>

namespace support {

void RequestForm::Begin(const std::string& text, const std::string& itsEmail) {
  if (message->text.empty()) message->SetText(text);
  if (email->text.empty()) email->SetText(itsEmail);
  ShowWhetherItCanBeSent();
}

bool RequestForm::EndWriting() {
  for (const auto& field : {message, email})
    if (field->IsEditing()) {
      field->EndEdit();
      return true;
    }
  return false;
}

bool RequestForm::CanBeSent() const { return !isOnItsWay_ && !boost::trim_copy(message->text).empty(); }

void RequestForm::ShowWhetherItCanBeSent() { sendButton->SetInteractive(CanBeSent()); }

base::Task<bool> RequestForm::Send(const sdk::SupportProvider& provider, std::vector<sdk::SupportField> customFields) {
  if (!CanBeSent()) return base::Task<bool>::FromResult(false);
  sdk::SupportRequest request{.subject = "Velmor help request",
                              .commentBody = boost::trim_copy(message->text),
                              .customFields = std::move(customFields)};
  if (const auto address = boost::trim_copy(email->text); !address.empty()) request.email = address;
  if (provider.user) request.name = provider.user->name;
  isOnItsWay_ = true;
  failure->SetActive(false);
  ShowWhetherItCanBeSent();
  return Arrived(provider.CreateRequest(request));
}

base::Task<bool> RequestForm::Arrived(base::Task<sdk::SupportAnswer> sent) {
  const auto answer = co_await sent;
  if (!IsAlive()) co_return !answer.isError;
  isOnItsWay_ = false;
  failure->SetActive(answer.isError);
  ShowWhetherItCanBeSent();
  co_return !answer.isError;
}

}  // namespace support
