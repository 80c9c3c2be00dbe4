#include "support/letter.h"

#include <boost/algorithm/string/trim.hpp>

namespace support {

bool Letter::CanBeSent() const { return !isOnItsWay_ && !boost::trim_copy(message).empty(); }

void Letter::Send(const sdk::SupportProvider& provider, std::vector<sdk::SupportField> customFields) {
  if (!CanBeSent()) return;
  sdk::SupportRequest request{.subject = "Velmor help request",
                              .commentBody = boost::trim_copy(message),
                              .customFields = std::move(customFields)};
  if (const auto address = boost::trim_copy(email); !address.empty()) request.email = address;
  if (provider.user) request.name = provider.user->name;
  isOnItsWay_ = true;
  Detach(WaitForAnswer(provider.CreateRequest(request)));
}

base::Task<> Letter::WaitForAnswer(base::Task<sdk::SupportAnswer> sent) {
  const bool hasArrived = !(co_await sent).isError;
  isOnItsWay_ = false;
  hasFailed_ = !hasArrived;
  if (hasArrived) message = email = "";
  answered(hasArrived);
}

}  // namespace support
