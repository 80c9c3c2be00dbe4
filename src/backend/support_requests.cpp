// What players write to those who help them. Nobody reads it here.
#include "backend/form.h"
#include "backend/server.h"
#include "backend/services.h"

namespace backend {

namespace {

// Both ends belong to the range, so eleven ids are known.
constexpr std::int64_t firstField = 4100000000101, lastField = 4100000000111;

const Form supportBody(R"({"subject": "text", "comment_body": "text", "email|null": "text", "name|null": "text",
                    "custom_fields": [{"id": "integer", "value": "text"}]})");

Response RefuseSupport(const std::string& message) { return Response::Json({{"message", message}}, 422); }

// Counts lastId up only after the form and the field ids have passed, so a refused request uses up
// no number.
Response Take(const Request& request, std::int64_t& lastId) {
  if (const auto problem = supportBody.Mismatch(request.body)) return RefuseSupport(*problem);
  const auto document = base::ParseJson(request.body).value;
  // The form has made sure that each id is an integer, so get cannot throw here.
  for (const auto& field : document["custom_fields"])
    if (const auto id = field["id"].get<std::int64_t>(); id < firstField || id > lastField)
      return RefuseSupport("There is no field " + std::to_string(id));
  return Response::Json({{"id", ++lastId}}, 201);
}

}  // namespace

void AddSupportRequests(Server& server) {
  // The lambda owns the counter and the server's lock guards it. The first accepted request gets
  // 1042, and a new Server begins there again.
  server.Serve("POST velmor.invalid/api/support/requests",
               [lastId = std::int64_t(1041)](const Request& request) mutable { return Take(request, lastId); });
}

}  // namespace backend
