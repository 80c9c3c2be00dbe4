/*
 * Posts the example help request to a new server, which must take it, then the same request with
 * another field id, which must be refused with that id in the message.
 */
#include <gtest/gtest.h>

#include "backend/tests/examples.h"

namespace backend {
namespace {

TEST(SupportRequests, TakesThoseWithKnownFields) {
  Server server;
  const auto send = [&](const base::Json& request) {
    return server.Answer({"POST", "velmor.invalid/api/support/requests", base::WriteJson(request)});
  };
  auto request = Example("help_request.json");
  EXPECT_EQ(send(request).body, R"({"id":1042})");
  EXPECT_EQ(send(request).status, 201);

  // Nothing else changes, so the refusal can only concern this id.
  request["custom_fields"][0]["id"] = 4100000000199;
  const auto refusal = send(request);
  EXPECT_EQ(refusal.status, 422);
  EXPECT_EQ(refusal.body, R"({"message":"There is no field 4100000000199"})");
}

}  // namespace
}  // namespace backend
