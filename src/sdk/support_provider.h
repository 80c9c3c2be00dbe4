#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/task.h"

// The way to those who help players.
namespace sdk {

struct SupportField {
  std::int64_t id = 0;  // as the service knows it
  std::string value;
};
BOOST_DESCRIBE_STRUCT(SupportField, (), (id, value))

struct SupportRequest {
  std::string subject;
  std::string commentBody;
  std::optional<std::string> email{};
  std::optional<std::string> name{};
  std::vector<SupportField> customFields{};
};
BOOST_DESCRIBE_STRUCT(SupportRequest, (), (subject, commentBody, email, name, customFields))

struct SupportAnswer {
  bool isError = false;
  std::string body;
};

struct SupportUser {
  std::string email;
  std::string name;
};

class SupportProvider {
 public:
  explicit SupportProvider(std::string server) : address_(std::move(server) + "/api/support/requests") {}

  // Whom the app has named; forgotten with the end of the program.
  std::optional<SupportUser> user;

  // Ends after half a minute at the latest. Only what the service says to have taken has arrived.
  base::Task<SupportAnswer> CreateRequest(const SupportRequest& request) const;

 private:
  std::string address_;
};

}  // namespace sdk
