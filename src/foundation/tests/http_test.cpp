/*
 * Runs the HTTP layer against real servers on the loopback address, mostly one that picks a canned
 * answer by the request's path, and checks both what goes out and what is made of the answer. The
 * fixture puts a web into the context; tests send through a connection or a data source, and
 * Finish pumps that web and the context until the task ends. Echoing paths return the raw request
 * as content, so a test can read its own request byte by byte. Other tests look at the log, at
 * registered handlers and at WithoutTokens, which needs no server.
 */
#include <cstdlib>
#include <future>
#include <mutex>

#include "base/testing/context_test.h"
#include "engine/testing/loopback_server.h"
#include "engine/testing/scripted_web.h"
#include "engine/web/web.h"
#include "foundation/http/engine_http_connection.h"
#include "foundation/http/http_data_source.h"
#include "foundation/http/without_tokens.h"
#include "foundation/logger_factory.h"

namespace foundation {

// The record sent with requests. Its defaults hold spaces and an ampersand, which must be escaped
// in an address but not in JSON, and an empty optional, which is written as null in both.
struct Question {
  std::string cardName = "queen & king";
  std::int32_t count = 2;
  std::optional<std::string> token;
};
// Lists the fields for reflection, so a new field has to be added here as well to be sent. On the
// wire cardName becomes card_name.
BOOST_DESCRIBE_STRUCT(Question, (), (cardName, count, token))

struct Answer {
  std::string text;
};
BOOST_DESCRIBE_STRUCT(Answer, (), (text))

struct Refusal {
  std::int64_t code = 0;
};
BOOST_DESCRIBE_STRUCT(Refusal, (), (code))

namespace {

using engine::testing::LoopbackServer;

// {"text": "unpacked"}, packed by zlib.
constexpr char packed[] =
    "\170\332\253\126\052\111\255\050\121\262\122\120\052\315\053\110\114\316\116\115\121\252\005\000\107\244\006\353";

// A connection to a real server, whose answer depends on the path.
class HttpTest : public base::testing::ContextTest {
 protected:
  HttpTest() {
    // Keeps a proxy named in the environment from catching requests to the loopback address.
    setenv("no_proxy", "127.0.0.1", 1);
    // connection_ is already built at this point; it finds the web in the context later, which
    // also lets a test swap in another one.
    GetContext().Set<engine::IWeb>(web_);
  }

  // An answer needs both the network and the context's steps to reach its task, so the two
  // alternate. The limit of 1000 rounds keeps a request that never ends from hanging the run.
  // Result throws if the task was cancelled.
  template <class T>
  T Finish(base::Task<T> task) {
    for (int frame = 0; frame < 1000 && !task.IsCompleted(); ++frame) {
      web_->Wait(10);
      Step();
    }
    return task.Result();
  }
  HttpResponse<Answer, Refusal> Ask(const std::string& path) {
    return Finish(Post<Answer, Refusal>(connection_, path, Question()));
  }

  // Static, with the second server handed in, because only the redirect to elsewhere needs its
  // address.
  static std::string Reply(LoopbackServer& other, const std::string& path, const std::string& request) {
    if (path == "/api/echo") return LoopbackServer::Reply("200 OK", request);
    if (path == "/api/good") return LoopbackServer::Reply("200 OK", R"({"text": "yes", "more": 1})");
    if (path == "/api/refused") return LoopbackServer::Reply("404 Not Found", R"({"code": 2000})");
    if (path == "/api/failed") return LoopbackServer::Reply("500 Internal Server Error", R"({"code": 1})");
    if (path == "/api/empty") return LoopbackServer::Reply("204 No Content", "");
    // Wrong in two ways, a number for the text and a string that never closes. The secret inside
    // lets the log test check that even broken JSON is masked.
    if (path == "/api/garbled") return LoopbackServer::Reply("200 OK", R"({"text": 1, "token": "SECRET)");
    // Promises 100 bytes and delivers 7, so the transfer ends early and counts as no answer:
    // status 0.
    if (path == "/api/cut") return "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n{\"text\"";
    if (path == "/api/silent") return "";
    if (path == "/api/long")
      return LoopbackServer::Reply("200 OK", "{\"text\": \"" + std::string(200'000, 'a') + "\"}");
    // Too big for the client, which reports status 0, while the 200,000 letters above still get
    // through.
    if (path == "/api/huge")
      return LoopbackServer::Reply("200 OK", "{\"text\": \"" + std::string(20'000'000, 'a') + "\"}");
    if (path == "/api/packed")
      return LoopbackServer::Reply("200 OK", {packed, sizeof packed - 1}, "Content-Encoding: deflate\r\n");
    // The relative location resolves against /api/moved, giving /api/good. A Get follows it; a
    // Post ends with the 302 itself.
    if (path == "/api/moved") return LoopbackServer::Reply("302 Found", "", "Location: good\r\n");
    if (path == "/api/seen") return LoopbackServer::Reply("303 See Other", "", "Location: good\r\n");
    // A 307 keeps method and body, and the echo it leads to proves that.
    if (path == "/api/moved_with_body")
      return LoopbackServer::Reply("307 Temporary Redirect", "", "Location: echo\r\n");
    if (path == "/api/elsewhere")
      return LoopbackServer::Reply("307 Temporary Redirect", "", "Location: " + other.Url("/echo") + "\r\n");
    if (path == "/api/file") return LoopbackServer::Reply("307 Moved", "", "Location: file:///etc/passwd\r\n");
    // Leads back to itself. The client stops following at some point and reports the 307.
    if (path == "/api/round") return LoopbackServer::Reply("307 Moved", "", "Location: round\r\n");
    return LoopbackServer::Reply("404 Not Found", "");
  }
  // Takes what stands between the first two spaces: in "POST /api/good HTTP/1.1" these are at 4
  // and 14, so 9 characters from 5 on. A query stays in the result, and a path with one matches
  // none of the names in Reply.
  static std::string PathOf(const std::string& request) {
    const auto start = request.find(' ') + 1;
    return request.substr(start, request.find(' ', start) - start);
  }

  // The order of these members matters: server_ answers with the address of other_, and
  // connection_ is built from the address of server_. Destruction runs the other way round, so
  // other_ outlives the server that uses it.
  std::shared_ptr<engine::Web> web_ = std::make_shared<engine::Web>();
  LoopbackServer other_{[](const std::string& request) { return LoopbackServer::Reply("200 OK", request); }};
  LoopbackServer server_{[this](const std::string& request) { return Reply(other_, PathOf(request), request); }};
  EngineHttpConnection connection_{server_.Url("/api/"), nullptr, "KEY", "BEARER", {{"X-Host", "1.5.0"}}};
};

TEST_F(HttpTest, SendsARecordInTheBodyOrTheAddress) {
  auto sent = Finish(connection_.Send("echo", R"({"a": 1})", HttpMethod::Post)).content;
  EXPECT_TRUE(sent.starts_with("POST /api/echo HTTP/1.1\r\n")) << sent;
  EXPECT_TRUE(sent.ends_with("\r\n\r\n{\"a\": 1}")) << sent;
  // Searched as one block, so these headers must follow each other in just this order.
  const auto headers = sent.find(
      "Content-Type: application/json\r\nSignature: KEY\r\nAuthorization: Bearer BEARER\r\n"
      "X-Host: 1.5.0\r\n");
  EXPECT_NE(headers, sent.npos) << sent;

  // Neither method sends the content it is given: the request ends with the blank line after its
  // headers. The path with a leading slash reaches the same address as plain "echo" did.
  for (const auto method : {HttpMethod::Get, HttpMethod::Delete}) {
    sent = Finish(connection_.Send("/api/echo", "unsent", method)).content;
    EXPECT_TRUE(sent.starts_with(std::string(TextOf(method)) + " /api/echo HTTP/1.1\r\n")) << sent;
    EXPECT_TRUE(sent.ends_with("\r\n\r\n")) << sent;
  }
  EXPECT_EQ(GetQuery(Question()), "card_name=queen%20%26%20king&count=2&token=null");

  const auto scripted = std::make_shared<engine::testing::ScriptedWeb>();
  // From here on connection_ talks to the scripted web, which records requests. Finish would pump
  // web_, hence StepUntil.
  GetContext().Set<engine::IWeb>(scripted);
  StepUntil(Post<Answer, Refusal>(connection_, "ask", Question()));
  StepUntil(Get<Answer, Refusal>(connection_, "ask", Question()));
  EXPECT_EQ(scripted->requests[0].body, R"({"card_name":"queen & king","count":2,"token":null})");
  EXPECT_TRUE(scripted->requests[1].url.ends_with("/api/ask?card_name=queen%20%26%20king&count=2&token=null"));
  EXPECT_EQ(scripted->requests[1].body, "");
}

TEST_F(HttpTest, ReadsWhateverComesBack) {
  // Only a 200 with a readable record yields a text. The 404 yields a refusal, but the 500
  // doesn't, although its body has a code too. Status 0 means that no usable answer came.
  const struct {
    const char* path;
    std::int32_t status;
    std::optional<std::string> text = {};
    std::optional<std::int64_t> refusal = {};
  } cases[] = {{"good", 200, "yes"},
               {"refused", 404, {}, 2000},
               {"failed", 500},
               {"empty", 204},
               {"packed", 200, "unpacked"},
               {"long", 200, std::string(200'000, 'a')},
               {"cut", 0},
               {"silent", 0},
               {"file", 0},
               {"round", 307},
               {"moved", 302},
               {"seen", 303},
               {"huge", 0},
               {"garbled", 200}};
  // Belongs to the garbled case, the only one that raises an error. All others, even those with
  // status 0, pass quietly.
  ExpectException("Failed to deserialize response (method: POST, status code: OK, uri: garbled) as JSON: ");
  for (const auto& each : cases) {
    const auto response = Ask(each.path);
    EXPECT_EQ(response.statusCode, each.status) << each.path;
    EXPECT_EQ(response.data ? std::optional(response.data->text) : std::nullopt, each.text) << each.path;
    EXPECT_EQ(response.errorData ? std::optional(response.errorData->code) : std::nullopt, each.refusal) << each.path;
    // Success takes a record and not just a good status: 204 and the garbled 200 both fail.
    EXPECT_EQ(response.IsSuccessful(), each.text.has_value()) << each.path;
  }
  EXPECT_EQ(Finish(connection_.Send("moved", "", HttpMethod::Get)).content, R"({"text": "yes", "more": 1})");
  // Nothing is expected to listen on port 1, and the next line has no address at all. Both end in
  // status 0 instead of an exception.
  EXPECT_EQ(Finish(EngineHttpConnection("http://127.0.0.1:1/").Send("x", "", HttpMethod::Get)).statusCode, 0);
  EXPECT_EQ(Finish(EngineHttpConnection("").Send("x", "", HttpMethod::Get)).statusCode, 0);
}

TEST_F(HttpTest, KeepsItsSecretsFromOtherServers) {
  auto sent = Finish(connection_.Send("moved_with_body", "body", HttpMethod::Post)).content;
  EXPECT_TRUE(sent.starts_with("POST /api/echo ") && sent.ends_with("body")) << sent;
  EXPECT_NE(sent.find("Signature: KEY"), sent.npos);

  // The other server gets the same method and body, but neither signature nor bearer token. X-Host
  // is no secret and travels along.
  sent = Finish(connection_.Send("elsewhere", "body", HttpMethod::Post)).content;
  EXPECT_TRUE(sent.starts_with("POST /echo ") && sent.ends_with("body")) << sent;
  EXPECT_EQ(sent.find("KEY"), sent.npos) << sent;
  EXPECT_EQ(sent.find("BEARER"), sent.npos) << sent;
  EXPECT_NE(sent.find("X-Host"), sent.npos) << sent;
}

TEST_F(HttpTest, WaitsAMinuteUnlessItIsCancelled) {
  std::promise<void> release;
  // Holds each request until the promise is kept. The future is shared because two requests wait
  // on it and the handler must be copyable.
  LoopbackServer slow([released = release.get_future().share()](const std::string&) {
    released.wait();
    return LoopbackServer::Reply("200 OK", "");
  });
  EngineHttpConnection connection(slow.Url());
  base::CancellationSource cancellation;
  const auto answer = connection.Send("slow", "", HttpMethod::Get);
  const auto cancelled = connection.Send("slow", "", HttpMethod::Get, cancellation.Token());
  // The minute passes in steps of the test's clock, not in real time. After 59 seconds both
  // requests are still open; the sixtieth ends the one that wasn't cancelled.
  for (int second = 0; second < 59; ++second) Step(1);
  EXPECT_FALSE(answer.IsCompleted() || cancelled.IsCompleted());
  cancellation.Cancel();
  EXPECT_THROW(Finish(cancelled), engine::Cancelled);
  Step(1);
  EXPECT_EQ(Finish(answer).statusCode, 0);
  // Frees the waiting handlers while their server still exists. The promise is declared before the
  // server and destroyed after it, so its end would come too late for them.
  release.set_value();
}

TEST_F(HttpTest, LogsEverythingButSecrets) {
  LoggerFactory::Default().Settings().SetLogLevel(LogLevel::Info);
  Question question;
  // A backslash and a quote in the middle: masking that stopped at the first quote would leave the
  // second half in the log.
  question.token = "SECRET\\\"SECRET";
  Finish(Post<Answer, Refusal>(connection_, "good", question));
  const auto& lines = GetContext().Log().Lines();
  ASSERT_EQ(lines.size(), 2u);
  EXPECT_EQ(lines[0].text, "[QLXSDK][Http] Request POST \"" + server_.Url("/api/") +
                               "good\"\n{\"card_name\":\"queen & king\",\"count\":2,\"token\":\"***\"}\n");
  // The time differs from run to run, so only the text before and after it is compared.
  EXPECT_TRUE(
      lines[1].text.starts_with("[QLXSDK][Http] Response POST \"" + server_.Url("/api/") + "good\" 200 OK time: "));
  EXPECT_TRUE(lines[1].text.ends_with(" ms\n{\"text\": \"yes\", \"more\": 1}"));

  Finish(EngineHttpConnection("http://127.0.0.1:1").Send("api/v3/init", "", HttpMethod::Get));
  EXPECT_TRUE(GetContext().Log().Contains("Request GET \"http://127.0.0.1:1/api/v3/init\""));

  ExpectException("garbled");
  Finish(Post<Answer, Refusal>(connection_, "garbled", question));
  // A Get carries the token in the address, which is logged too.
  Finish(Get<Answer, Refusal>(connection_, "refused", question));
  for (const char* secret : {"SECRET", "KEY", "BEARER"}) EXPECT_FALSE(GetContext().Log().Contains(secret)) << secret;
}

// A value is masked when its key ends in token, in whatever case, or is buyeruid or chest_jwt;
// token_count stays. Numbers lose their digits, null is kept, escaped JSON inside a string is
// searched as well, and a string cut short is masked to its end.
TEST(WithoutTokens, HidesTheirValuesInAnyText) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"token": "abc", "x": "y"})", R"({"token": "***", "x": "y"})"},
      {R"({"push_token" :"a\"b\\","userToken":12,"token":null})",
       R"({"push_token" :"***","userToken":***,"token":null})"},
      {R"({"settings": "{\"token\": \"ab\\\"c\", \"x\": 1}"})", R"({"settings": "{\"token\": \"***\", \"x\": 1}"})"},
      {R"({"token": "cut)", R"({"token": "***)"},
      {R"(init?a=1&access_token=abc&b=2)", R"(init?a=1&access_token=***&b=2)"},
      {R"({"user":{"buyeruid":"abc"}})", R"({"user":{"buyeruid":"***"}})"},
      {R"({"chest_jwt":"a.b.c","tier":1})", R"({"chest_jwt":"***","tier":1})"},
      {R"({"token_count": 3, "text": "a token"})", R"({"token_count": 3, "text": "a token"})"},
      {R"("token")", R"("token")"},
      {R"({"token":)", R"({"token":)"},
      {"", ""}};
  for (const auto& [text, shown] : cases) EXPECT_EQ(WithoutTokens(text), shown);
}

TEST_F(HttpTest, TellsHandlersOfEveryRequest) {
  struct Handler : IHttpConnectionHandler {
    std::string seen;
    void RequestStarted(const engine::WebRequest& request) override { seen += "+" + request.verb; }
    void RequestFinished(const engine::WebRequest& request) override { seen += "-" + request.verb; }
  } handler;
  auto& handlers = GetContext().Get<HttpConnectionHandlers>();
  handlers.RegisterHandler(handler);
  Finish(connection_.Send("good", "", HttpMethod::Get));
  // The handler lives on the stack and is registered by reference, so it has to be taken out
  // before the test ends. The request after this must leave no trace in it.
  handlers.UnregisterHandler(handler);
  Finish(connection_.Send("good", "", HttpMethod::Get));
  EXPECT_EQ(handler.seen, "+GET-GET");
}

TEST_F(HttpTest, IsASourceOfData) {
  // A failed status becomes the error code. No answer and an answer without a record both give
  // 999.
  const struct {
    const char* path;
    std::int32_t code;
    const char* text;
  } cases[] = {{"good", 0, "yes"}, {"failed", 500, ""}, {"silent", 999, ""}, {"empty", 999, ""}};
  for (const auto& each : cases) {
    HttpDataSource<Answer, Question> source(connection_, each.path, HttpMethod::Post, {});
    int updates = 0;
    source.Updated().SubscribeForever([&](const Answer&) { ++updates; });
    EXPECT_EQ(source.Load().errorCode, ErrorCode::DataSourceEmpty);
    const auto loaded = Finish(source.LoadAsync());
    EXPECT_EQ(loaded.errorCode, each.code) << each.path;
    EXPECT_EQ(loaded.result.text, each.text);
    EXPECT_EQ(source.Load().errorCode, each.code);
    // Listeners hear of each load once, even when it failed.
    EXPECT_EQ(updates, 1);
  }
}

}  // namespace
}  // namespace foundation
