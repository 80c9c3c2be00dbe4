/*
 * Runs the web client against a server on the same machine whose answers follow from the path
 * asked for, and at the end a scripted web without any network. A test sends a request and then
 * steps frames until the call is done, as outcomes arrive in frames and not within Send. Two tests
 * hold an answer back, one with a promise the server waits on, the other with semaphores inside
 * the name lookup, to show that frames go on meanwhile.
 */
#include "engine/web/web.h"

#include <dlfcn.h>
#include <netdb.h>
#include <zlib.h>

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <future>
#include <semaphore>

#include "base/testing/context_test.h"
#include "engine/testing/loopback_server.h"
#include "engine/testing/scripted_web.h"

namespace {
// The lookup releases the first when it begins, the test releases the second to let it end. Both
// start at 0, so whoever acquires has to wait for the other side.
std::binary_semaphore wasAsked(0), mayAnswer(0);
// Atomic, since the lookup may run on another thread than the test that reads it.
std::atomic<bool> wasWaitedFor = false;
}  // namespace

// In place of the system's, with one name that takes a while.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* wish, addrinfo** found) {
  // RTLD_NEXT finds the definition that comes after this one; calling getaddrinfo by name would
  // end up here again.
  static const auto system = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
  // The name may be null when only a service is asked for, and a string_view can't be made from
  // null.
  if (!name || name != std::string_view("slow.invalid")) return system(name, service, wish, found);
  wasAsked.release();
  // The limit lets a test that never releases mayAnswer fail instead of hanging.
  if (!mayAnswer.try_acquire_for(std::chrono::seconds(10))) wasWaitedFor = true;
  return EAI_AGAIN;
}

namespace engine {
namespace {

using testing::LoopbackServer;

// Makes the zlib format, which is what HTTP means by "deflate".
std::string Packed(const std::string& text) {
  // Room for the worst case; compress then puts the real length into size, and the rest is cut
  // off.
  std::string packed(compressBound(text.size()), '\0');
  uLongf size = packed.size();
  compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(text.data()), text.size());
  packed.resize(size);
  return packed;
}

class WebTest : public base::testing::ContextTest {
 protected:
  // Keeps a proxy set in the environment from getting between the client and the local server. The
  // 1 overwrites a value that is already there.
  WebTest() { setenv("no_proxy", "*", 1); }

  // Frames that wait for the network, up to the answer.
  WebResponse Finish(const WebCall& call) {
    // The count ends the loop even if the call never gets done.
    for (int frame = 0; frame < 1000 && !call.IsDone(); ++frame) {
      web_.Wait(10);
      Step();
    }
    return call.response.Result();
  }
  WebResponse Get(const std::string& path) { return Finish(web_.Send({.url = server_.Url(path)})); }

  std::string Answer(const std::string& request) {
    // What stands between the first two spaces: in "GET /echo HTTP/1.1" they are at 3 and 9, so
    // this takes 5 letters from 4 on.
    const auto path =
        request.substr(request.find(' ') + 1, request.find(' ', request.find(' ') + 1) - request.find(' ') - 1);
    if (path == "/echo") return LoopbackServer::Reply("200 OK", request);
    if (path == "/empty") return LoopbackServer::Reply("204 No Content", "");
    if (path == "/missing") return LoopbackServer::Reply("404 Not Found", R"({"why": "gone"})");
    if (path == "/moved") return LoopbackServer::Reply("302 Found", "", "Location: /empty\r\n");
    if (path == "/astray") return LoopbackServer::Reply("302 Found", "", "Location: file:///etc/passwd\r\n");
    if (path == "/round") return LoopbackServer::Reply("302 Found", "", "Location: /round\r\n");
    // Promises 100 bytes and sends 4, so the body can't be completed.
    if (path == "/broken") return "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf";
    if (path == "/packed")
      return LoopbackServer::Reply("200 OK", Packed(std::string(100'000, 'a')), "Content-Encoding: deflate\r\n");
    if (path == "/garbled") return LoopbackServer::Reply("200 OK", "not packed", "Content-Encoding: gzip\r\n");
    if (path == "/slow") released_.wait();
    // No bytes at all, for paths not listed above and for /slow once it is let go.
    return "";
  }

  std::promise<void> release_;
  // Shared, because several requests wait for the one promise. The order of these members matters:
  // the server's handler uses this future, and as members are destroyed in reverse, the server
  // goes before it.
  std::shared_future<void> released_ = release_.get_future();
  LoopbackServer server_{[this](const std::string& request) { return Answer(request); }};
  Web web_;
};

// The server sends the request back as the body, so the bytes of the response are what went over
// the wire.
TEST_F(WebTest, SendsWhatItWasGiven) {
  const auto response =
      Finish(web_.Send({.url = server_.Url("/echo"),
                        .verb = "POST",
                        .headers = {{"Content-Type", "application/json"}, {"Signature", "s"}, {"X", ""}},
                        .body = R"({"a": 1})"}));
  EXPECT_EQ(response.result, WebResult::Success);
  EXPECT_EQ(response.code, 200);
  EXPECT_TRUE(response.bytes.starts_with("POST /echo HTTP/1.1\r\n"));
  // The headers keep their order, and one with an empty value is sent rather than dropped.
  EXPECT_NE(response.bytes.find("Content-Type: application/json\r\nSignature: s\r\nX:\r\n"), std::string::npos);
  EXPECT_TRUE(response.bytes.ends_with("\r\n\r\n{\"a\": 1}"));

  const auto put = Finish(web_.Send({.url = server_.Url("/echo"), .verb = "PUT", .body = "x"}));
  EXPECT_TRUE(put.bytes.starts_with("PUT ") && put.bytes.ends_with("\r\n\r\nx"));
}

TEST_F(WebTest, TellsWhatCameOfIt) {
  // Redirects are followed, so /moved ends with the 204 of /empty, while /round, which leads to
  // itself, is given up with its last 302. Where no whole answer came, the code is 0, even if a
  // status line had arrived as in /broken. An error status keeps its body.
  const struct {
    const char* path;
    WebResult result;
    std::int64_t code;
    std::string bytes;
  } cases[] = {
      {"/empty", WebResult::Success, 204, ""},
      {"/moved", WebResult::Success, 204, ""},
      {"/missing", WebResult::ProtocolError, 404, R"({"why": "gone"})"},
      {"/round", WebResult::ProtocolError, 302, ""},
      {"/astray", WebResult::ConnectionError, 0, ""},
      {"/broken", WebResult::ConnectionError, 0, ""},
      {"/hangs up", WebResult::ConnectionError, 0, ""},
      {"/packed", WebResult::Success, 200, std::string(100'000, 'a')},
      {"/garbled", WebResult::DataProcessingError, 200, ""},
  };
  for (const auto& each : cases) {
    const auto response = Get(each.path);
    EXPECT_EQ(response.result, each.result) << each.path << ": " << response.error;
    EXPECT_EQ(response.code, each.code) << each.path;
    // EXPECT_EQ would print both texts on a mismatch, 100,000 letters each for /packed.
    EXPECT_TRUE(response.bytes == each.bytes) << each.path;
    EXPECT_EQ(response.error.empty(), each.result == WebResult::Success) << each.path;
  }
}

TEST_F(WebTest, RefusesWhatCantBeSent) {
  std::string closed;
  {
    // The server is a temporary and gone at the end of this statement; its address stays, with
    // nobody listening there.
    closed = LoopbackServer([](const auto&) { return ""; }).Url();
  }
  // The last two carry line breaks, which would end the line they stand in and smuggle in another:
  // the token would become two headers.
  const WebRequest requests[] = {
      {.url = closed},
      {.url = "file:///etc/passwd"},
      {.url = "no address"},
      {.url = server_.Url("/echo"), .verb = "GET /x HTTP/1.1\r\n"},
      {.url = server_.Url("/echo"), .headers = {{"Token", "a\r\nAdmin: yes"}}},
  };
  for (const auto& request : requests) {
    const auto call = web_.Send(request);
    EXPECT_FALSE(call.IsDone()) << "never within the call";
    const auto response = Finish(call);
    EXPECT_EQ(response.result, WebResult::ConnectionError) << request.url;
    EXPECT_EQ(response.code, 0);
  }
}

// The limit is one less than the 100,000 letters of the unpacked text, though far fewer bytes
// travel, so it is the unpacked size that counts. Nothing of a text that is too long is handed
// over.
TEST_F(WebTest, LongAnswersAreCutOffWhereAsked) {
  const auto response = Finish(web_.Send({.url = server_.Url("/packed"), .maxBytes = 99'999}));
  EXPECT_EQ(response.result, WebResult::DataProcessingError);
  EXPECT_EQ(response.bytes, "");
}

TEST_F(WebTest, SlowRequestsHoldUpNobodyAndEndWhenAsked) {
  base::CancellationSource source;
  const auto slow = web_.Send({.url = server_.Url("/slow"), .timeout = 10});
  const auto silent = web_.Send({.url = server_.Url("/slow"), .longestSilence = 5});
  const auto cancelled = web_.Send({.url = server_.Url("/slow"), .token = source.Token()});
  EXPECT_EQ(Get("/echo").code, 200);
  EXPECT_FALSE(slow.IsDone());

  source.Cancel();
  Step();
  EXPECT_THROW(cancelled.response.Result(), Cancelled);

  // Real time counts towards neither limit, only the stepped time does: 4 leaves both calls open,
  // 4 + 1 reaches the silence of 5, and 5 more the timeout of 10.
  GetContext().PassRealTime(100);
  StepFor(4);
  EXPECT_FALSE(silent.IsDone()) << "a minimised window hasn't cost it its time";
  StepFor(1);
  EXPECT_TRUE(silent.IsDone());
  EXPECT_FALSE(slow.IsDone());
  StepFor(5);
  EXPECT_EQ(slow.response.Result().result, WebResult::ConnectionError);
  // The server's handlers still wait for this, though their calls have ended.
  release_.set_value();
}

TEST_F(WebTest, NoFrameWaitsForASlowNameServer) {
  base::CancellationSource source;
  const auto call = web_.Send({.url = "http://slow.invalid/", .token = source.Token()});
  Step();
  // Cancelling before the lookup has begun would show nothing about a frame that meets a slow one.
  ASSERT_TRUE(wasAsked.try_acquire_for(std::chrono::seconds(10)));
  source.Cancel();
  Step();
  EXPECT_THROW(call.response.Result(), Cancelled);
  // Has to be checked before mayAnswer is released: a frame stuck in the lookup would have sat out
  // the ten seconds and set this.
  EXPECT_FALSE(wasWaitedFor);
  mayAnswer.release();
}

TEST_F(WebTest, ScriptedAnswersTakeFrames) {
  testing::ScriptedWeb web;
  // Answers for a path are used up in the order given: the first request gets the 404 in the third
  // frame, the second gets silence, and the third finds nothing left and fails in the next frame.
  web.Answer("/events", 404, "none", 3);
  web.NeverAnswer("/events");
  base::CancellationSource source;
  const auto first = web.Send({.url = "https://game/events"});
  const auto second = web.Send({.url = "https://game/events", .token = source.Token()});
  const auto third = web.Send({.url = "https://game/events"});
  Step();
  EXPECT_EQ(third.response.Result().code, 0);
  Step();
  EXPECT_FALSE(first.IsDone());
  Step();
  EXPECT_EQ(first.response.Result().result, WebResult::ProtocolError);
  StepFor(100);
  EXPECT_FALSE(second.IsDone());
  source.Cancel();
  Step();
  EXPECT_THROW(second.response.Result(), Cancelled);
}

}  // namespace
}  // namespace engine
