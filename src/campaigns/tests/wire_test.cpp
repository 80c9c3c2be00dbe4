/*
 * Sends requests over a loopback connection to a backend::Server and compares the raw answer with
 * what the client made of it. Post drives a call to its end; Ask builds on it, looks for lost
 * values with Difference, then saves the record to a file and loads it again. The loopback handler
 * leaves the last body in a shared field that Ask reads afterwards, so calls have to go one at a
 * time.
 */
#include <cstdlib>

#include "backend/http.h"
#include "base/json.h"
#include "base/testing/context_test.h"
#include "campaigns/data_cache.h"
#include "campaigns/records/messages.h"
#include "campaigns/web/engine_http_client.h"
#include "engine/testing/loopback_server.h"
#include "engine/web/web.h"
#include "foundation/testing/persistent_folder.h"

namespace campaigns {
namespace {

using base::Json;

// What the client would lose or change of what it was told. It may add what was left out.
std::string Difference(const Json& told, const Json& known, const std::string& path = "") {
  // A null says nothing, so any value on the client's side will do, or none.
  if (told.is_null()) return "";
  if (told.is_object() && known.is_object()) {
    // Goes through the told names alone, which lets additions pass. A lost member is read as null:
    // {"a":{"b":1}} against {"a":{}} gives ".a.b is null and not 1".
    for (const auto& [name, value] : told.items())
      if (auto found = Difference(value, known.value(name, Json()), path + "." + name); !found.empty()) return found;
    return "";
  }
  // Arrays of different lengths skip this and are reported whole by the last line.
  if (told.is_array() && told.size() == known.size()) {
    for (std::size_t i = 0; i < told.size(); ++i)
      if (auto found = Difference(told[i], known[i], path + "[" + std::to_string(i) + "]"); !found.empty())
        return found;
    return "";
  }
  return told == known ? "" : path + " is " + known.dump() + " and not " + told.dump();
}

// The client and its server, with a real network between them.
struct WireTest : base::testing::ContextTest {
  WireTest() {
    // Keeps a proxy set in the environment from taking the requests meant for the loopback server.
    setenv("no_proxy", "127.0.0.1", 1);
    GetContext().Set<engine::IWeb>(web);
  }

  template <class T, class TRequest>
  ResponseMessage<T> Post(const std::string& path, const TRequest& request) {
    const auto call = client.SendAsync<T>(path, foundation::HttpMethod::Post, request);
    // Nothing else moves the call forward here, so the loop waits on the web and steps in turn.
    // The result is taken once the call is completed.
    for (; !call.IsCompleted(); Step()) web->Wait(10);
    return call.Result();
  }
  template <class T, class TRequest>
  void Ask(const std::string& path, const TRequest& request) {
    const auto response = Post<T>(path, request);
    // A failed ASSERT leaves Ask but not the test, so the remaining paths are still tried.
    ASSERT_TRUE(response.IsSuccessful()) << path << " " << answer;
    const auto& data = response.data;
    EXPECT_EQ(Difference(base::ParseJson(answer).value, base::ToJson(data, Wire)), "") << path;

    // Every path shares this one file, so CacheData has to replace what an earlier answer of
    // another type left there.
    FileDataCache<T> cache(logger, folder.Path() / "LiveOps" / "answer.json");
    cache.CacheData(data);
    EXPECT_EQ(base::WriteText(cache.LoadData(), Wire), base::WriteText(data, Wire)) << path;
  }

  // Declared before the loopback server, as is the backend, because its handler uses both: members
  // are destroyed in reverse order, so the handler goes first.
  std::string answer;
  backend::Server server;
  engine::testing::LoopbackServer loopback{[this](const std::string& text) {
    auto request = backend::ReadHttp(text);
    // Swaps everything before the first slash, the loopback host and port, for a host name and
    // leaves the path as it was.
    request.address.replace(0, request.address.find('/'), "liveops.velmor.invalid");
    const auto response = server.Answer(request);
    answer = response.body;
    return backend::WriteHttp(response);
  }};
  std::shared_ptr<engine::Web> web = std::make_shared<engine::Web>();
  foundation::testing::PersistentFolder folder;
  EngineLiveOpsLogger logger{true};
  // Takes the loopback's URL and the logger, so it has to be declared after them.
  EngineHttpClient client{loopback.Url("/"), logger};
};

TEST_F(WireTest, EveryAnswerArrivesWholeAndOutlastsTheProgram) {
  LiveOpsRequest request;
  request.attributes = {{"total_wins", {std::int64_t{51}}}};
  Ask<InitResponse>("/api/v2/init", request);
  Ask<LiveOpsResponse>("/api/v1/catalog", request);
  Ask<PiggyBankResponse>("/api/v1/piggy_banks/current", request);
  Ask<EventsCurrentResponse>("/api/v2/events/current", request);
  Ask<EventsCurrentResponse>("/api/v2/events/open_chests", OpenChestRequest{request, {{"sample.chest.a1", 5}}});
  for (const char* trigger : {"sample_picture", "sample_offer", "sample_quit", "sample_chain"}) {
    // Replaces the list, so each round sends a single trigger.
    request.triggers = {{trigger}};
    Ask<LiveOpsCampaignsResponse>("/api/v1/campaigns", request);
  }
  // Also proves that the chest was logged at all; with an empty log the next check would pass
  // without meaning anything.
  EXPECT_TRUE(GetContext().Log().Contains(R"("chest_jwt":"***")"));
  for (const char* secret : {"sample.chest", "sample.intent"}) EXPECT_FALSE(GetContext().Log().Contains(secret));
}

TEST_F(WireTest, WhatIsSentToAnotherPageHasntArrived) {
  using engine::testing::LoopbackServer;
  const LoopbackServer hotel([](const std::string& request) {
    // A client that followed the redirect with a GET would get a 200 and valid JSON, and take the
    // login page for an empty answer.
    return request.starts_with("GET") ? LoopbackServer::Reply("200 OK", "{}")
                                      : LoopbackServer::Reply("302 Found", "", "Location: /login\r\n");
  });
  client.SetUrl(hotel.Url());
  EXPECT_FALSE(Post<LiveOpsCampaignsResponse>("/api/v1/campaigns", LiveOpsRequest()).IsSuccessful());
}

}  // namespace
}  // namespace campaigns
