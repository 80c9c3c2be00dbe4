/*
 * Holds what a player writes and follows it until an answer comes. Text stays in memory at first;
 * Send stores it in the preferences, and from then on each change is stored as well. An arrival
 * empties both parts, which deletes their keys, while a failure leaves them, so the stored message
 * key marks a letter that still has to arrive.
 */
#include "support/letter.h"

#include <boost/algorithm/string/trim.hpp>

#include "base/context.h"

namespace support {
namespace {

constexpr auto messageKey = "help_request", emailKey = "help_request_email";

}  // namespace

Letter::Letter()
    : preferences_(base::Context::Current().Get<engine::IPreferences>()),
      message_(preferences_.GetString(messageKey)),
      email_(preferences_.GetString(emailKey)) {}

bool Letter::WasSent() const { return preferences_.HasKey(messageKey); }

void Letter::Set(std::string& part, std::string text) {
  part = std::move(text);
  if (WasSent()) Keep();
}

// One without a message is none.
void Letter::Keep() const {
  const auto keep = [this](const char* key, const std::string& text) {
    message_.empty() ? preferences_.DeleteKey(key) : preferences_.SetString(key, text);
  };
  keep(messageKey, message_);
  keep(emailKey, email_);
}

bool Letter::CanBeSent() const { return !isOnItsWay_ && !boost::trim_copy(message_).empty(); }

void Letter::Send(const sdk::SupportProvider& provider, std::vector<sdk::SupportField> customFields) {
  if (!CanBeSent()) return;
  sdk::SupportRequest request{.subject = "Velmor help request",
                              .commentBody = boost::trim_copy(message_),
                              .customFields = std::move(customFields)};
  if (const auto address = boost::trim_copy(email_); !address.empty()) request.email = address;
  if (provider.user) request.name = provider.user->name;
  isOnItsWay_ = true;
  // Stored before the request goes out, so that an app killed while waiting finds the letter at
  // its next start.
  Keep();
  Detach(WaitForAnswer(provider.CreateRequest(request)));
}

base::Task<> Letter::WaitForAnswer(base::Task<sdk::SupportAnswer> sent) {
  const bool hasArrived = !(co_await sent).isError;
  // Reset before the listeners are told, because the form they redraw asks IsOnItsWay and
  // CanBeSent.
  isOnItsWay_ = false;
  if (hasArrived) {
    message_ = email_ = "";
    Keep();
  }
  answered(hasArrived);
}

}  // namespace support
