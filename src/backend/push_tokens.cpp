// Where the game's phones can be reached. Nothing is sent there.
#include "backend/form.h"
#include "backend/services.h"
#include "backend/tokens.h"

namespace backend {

namespace {

const Form tokenBody(R"({"app_id": "text", "install_id": "text", "push_token|null": "text", "permission_level": "text",
                    "os": "text", "build_variant": "text"})");

Response Submit(const Request& request) {
  if (const auto problem = tokenBody.Mismatch(request.body)) return Malformed(*problem);
  return {};
}

}  // namespace

void AddPushTokens(Server& server) { server.Serve("POST velmor.invalid/api/push_tokens/submit", Submit); }

}  // namespace backend
