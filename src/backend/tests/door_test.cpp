/*
 * Checks the door through which web requests pass: those for velmor.invalid and the hosts below it
 * are answered by a Server in the program or sent to another address, while the rest go to the
 * ordinary web. Most tests use a scripted web that records what leaves the program, and one sends
 * real HTTP over loopback. Time comes from the test's clock and moves only when a test steps it,
 * apart from the real waiting in the loopback test.
 */
#include "backend/door.h"

#include <gmock/gmock.h>

#include "backend/http.h"
#include "base/testing/context_test.h"
#include "engine/testing/loopback_server.h"
#include "engine/testing/scripted_web.h"
#include "engine/web/web.h"

namespace backend {
namespace {

using ::testing::Contains;
using ::testing::IsEmpty;
using ::testing::Pair;

struct DoorTest : base::testing::ContextTest {
  // The service answers with the date it was given, which shows whether the game's clock reached
  // it.
  DoorTest() {
    server->Serve("GET velmor.invalid/hello",
                  [](const Request& request) { return Response{200, request.now.ToText()}; });
  }
  // An empty address keeps requests in the program, and any other one sends them there through the
  // web.
  Door To(std::string address) {
    return Door(web, server, [this] { return Clock().UtcNow(); }, std::move(address));
  }

  engine::testing::ScriptedWeb web;
  std::shared_ptr<Server> server = std::make_shared<Server>();
  Door door = To("");
};

TEST_F(DoorTest, TheProgramAnswersItself) {
  const auto call = door.Send({.url = "https://velmor.invalid/hello"});
  EXPECT_FALSE(call.IsDone()) << "only on a later frame";
  EXPECT_EQ(StepUntil(call.response).bytes, "2026-01-15T12:00:00Z");
  // Nobody serves this host, but it is below velmor.invalid, so the 404 comes from the server and
  // nothing goes outside.
  EXPECT_EQ(StepUntil(door.Send({.url = "https://cdn.velmor.invalid/hello"}).response).code, 404);
  EXPECT_THAT(web.requests, IsEmpty());
}

TEST_F(DoorTest, EverybodyElseIsOutside) {
  // Each address holds the name where it doesn't make the host ours: in the path, after other
  // letters without a dot, before a further domain, under another scheme, or as the user name
  // before "@". A plain search for the text would take them all in.
  for (const char* url :
       {"https://example.org/velmor.invalid", "https://notvelmor.invalid/", "https://velmor.invalid.org",
        "ftp://velmor.invalid/hello", "https://velmor.invalid@example.org/"})
    Detach(door.Send({.url = url}).response);
  EXPECT_EQ(web.requests.size(), 5u);
  Step();
}

TEST_F(DoorTest, WithAnAddressAllGoesThereUnderTheNameThatWasAskedFor) {
  // The slash at the end of the address must not be doubled in front of the path.
  Door far = To("http://127.0.0.1:8080/");
  Detach(far.Send({.url = "https://cdn.velmor.invalid/events/week.json?a=1"}).response);
  ASSERT_EQ(web.requests.size(), 1u);
  EXPECT_EQ(web.requests[0].url, "http://127.0.0.1:8080/events/week.json?a=1");
  EXPECT_THAT(web.requests[0].headers, Contains(Pair("Host", "cdn.velmor.invalid")));
  // The game's date travels along, since the server computes its answers from it and not from its
  // own clock.
  EXPECT_THAT(web.requests[0].headers, Contains(Pair("Date", "Thu, 15 Jan 2026 12:00:00 GMT")));
  Step();
}

TEST_F(DoorTest, ARedirectStaysAmongItsHosts) {
  Door far = To("http://127.0.0.1:8080");
  const auto moved = [&](const char* from, const char* to) {
    web.Answer(from, {engine::WebResult::Success, 308, {}, {}, to});
  };
  // The target names one of our hosts, so it too must be sent to the address instead of being
  // looked up outside.
  moved("8080/week", "http://cdn.velmor.invalid:8080/new/week");
  web.Answer("8080/new/week", 200);
  EXPECT_EQ(StepUntil(far.Send({.url = "https://cdn.velmor.invalid/week"}).response).code, 200);
  moved("8080/init", "http://127.0.0.1:8080/new/init");
  const auto call = far.Send({.url = "https://velmor.invalid/init", .verb = "POST", .followsRedirects = false});
  // A caller that follows redirects itself gets the target under the host it asked for, without
  // the address or its port.
  EXPECT_EQ(StepUntil(call.response).redirect, "https://velmor.invalid/new/init");
  moved("8080/letter", "https://velmor.invalid/post");
  web.Answer("8080/post", 201);
  const auto letter = far.Send({.url = "https://velmor.invalid/letter", .verb = "POST", .body = "Help!"});
  EXPECT_EQ(StepUntil(letter.response).code, 201);
  // A 308 keeps verb and body, so the letter must arrive whole at the second place.
  EXPECT_EQ(web.requests.back().body, "Help!");
  // Eleven redirects lead back to their own start, and following them must end in an error instead
  // of going on for ever.
  for (int times = 0; times <= 10; ++times) moved("8080/circle", "https://velmor.invalid/circle");
  const auto endless = far.Send({.url = "https://velmor.invalid/circle"});
  EXPECT_EQ(StepUntil(endless.response).result, engine::WebResult::ProtocolError);
}

TEST_F(DoorTest, AnswersAreTheSameOverHttp) {
  // A proxy set in the environment could otherwise take the requests meant for this machine.
  setenv("no_proxy", "127.0.0.1", 1);
  server->Serve("POST cdn.velmor.invalid/", [](const Request& request) {
    return Response{201, request.address + " " + request.body + " " + request.now.ToText()};
  });
  server->Serve("GET velmor.invalid/never", [](const Request&) { return Response{0}; });
  const engine::testing::LoopbackServer loopback([&](const auto& request) { return AnswerHttp(*server, request); });
  engine::Web realWeb;
  // With an address the door needs no server of its own, so it gets none.
  Door far(realWeb, nullptr, [this] { return Clock().UtcNow(); }, loopback.Url(""));
  const auto ask = [&](engine::WebRequest request) {
    const auto call = far.Send(std::move(request));
    // Sockets don't follow the test's clock, so real waiting on the web alternates with frames.
    for (; !call.IsDone(); Step()) realWeb.Wait(10);
    return call.response.Result();
  };
  const auto answer = ask({.url = "https://cdn.velmor.invalid/films?a=1", .verb = "POST", .body = "{}"});
  EXPECT_EQ(answer.code, 201);
  // Host, query, body and date must all survive the way over HTTP.
  EXPECT_EQ(answer.bytes, "cdn.velmor.invalid/films?a=1 {} 2026-01-15T12:00:00Z");
  // Status 0 stands for no answer at all, which a client sees as a broken connection.
  EXPECT_EQ(ask({.url = "https://velmor.invalid/never"}).result, engine::WebResult::ConnectionError);
}

TEST_F(DoorTest, AnswersCanBeLateOrMissing) {
  server->Serve("GET velmor.invalid/late", [](const Request&) { return Response{.seconds = 5}; });
  server->Serve("GET velmor.invalid/never", [](const Request&) { return Response{0}; });
  const auto late = door.Send({.url = "https://velmor.invalid/late"}).response;
  const auto impatient = door.Send({.url = "https://velmor.invalid/late", .timeout = 2}).response;
  const base::CancellationSource source;
  const auto cancelled = door.Send({.url = "https://velmor.invalid/late", .token = source.Token()}).response;
  EXPECT_EQ(StepUntil(door.Send({.url = "https://velmor.invalid/never"}).response).code, 0);
  // Real time without frames doesn't use up the timeout of 2: after these 2.5 seconds and one
  // stepped second the call is still open, and the next stepped second ends it.
  GetContext().PassRealTime(2.5);  // minimised
  StepFor(1);
  EXPECT_FALSE(impatient.IsCompleted());
  StepFor(1);
  EXPECT_FALSE(late.IsCompleted());
  EXPECT_EQ(impatient.Result().result, engine::WebResult::ConnectionError);
  // The answer is not due yet, so the call ends by being cancelled, while the other late one still
  // arrives.
  source.Cancel();
  EXPECT_THROW(StepUntil(cancelled), engine::Cancelled);
  EXPECT_EQ(StepUntil(late).code, 200);
}

}  // namespace
}  // namespace backend
