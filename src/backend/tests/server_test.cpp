/*
 * Checks how the server picks a service, that slow drawings don't hold up other requests, and how
 * a form words the first mismatch it finds. The server tests register small services that answer
 * with a fixed word, so the body tells which one was chosen.
 */
#include "backend/server.h"

#include <gtest/gtest.h>

#include "backend/form.h"

namespace backend {
namespace {

TEST(Server, FindsWhoAnswersForAPlaceAndForAllBelowOne) {
  Server server;
  // Makes a service that answers with the given word.
  const auto say = [](const char* word) { return [word](const Request&) { return Response{200, word}; }; };
  server.Serve("GET films.velmor.invalid/", say("film"));
  server.Serve("GET films.velmor.invalid/lists/", say("list"));
  server.Serve("GET films.velmor.invalid/lists/all", say("all"));
  const auto ask = [&](const char* address, const char* verb = "GET") {
    const auto response = server.Answer({verb, address});
    // Gives the word on success and the status as text otherwise, so one comparison covers both.
    return response.status == 200 ? response.body : std::to_string(response.status);
  };
  EXPECT_EQ(ask("films.velmor.invalid/trick.webm"), "film");
  EXPECT_EQ(ask("films.velmor.invalid/lists/new?page=/2"), "list");
  // The query is cut off before the lookup. With it the exact place would not match, and "lists/"
  // would answer instead.
  EXPECT_EQ(ask("films.velmor.invalid/lists/all?page=2"), "all");
  EXPECT_EQ(ask("films.velmor.invalid/trick.webm", "POST"), "404");
  EXPECT_EQ(ask("velmor.invalid/trick.webm"), "404");
  // The key shrinks to "/" here, and that last slash must go too before the search can end.
  EXPECT_EQ(ask("velmor.invalid/trick.webm", "/"), "404") << "whoever forgets the verb keeps nobody waiting";
}

TEST(Server, NobodyWaitsForADrawing) {
  Server server;
  server.Serve("GET velmor.invalid/word", [](const Request&) { return Response{200, "a word"}; });
  server.Serve("GET velmor.invalid/drawing", [&](const Request&) {
    // The drawing asks the same server again. If the lock were still held, this call would never
    // return.
    return Response{.draw = [&] { return "drawn after " + server.Answer({"GET", "velmor.invalid/word"}).body; }};
  });
  EXPECT_EQ(server.Answer({"GET", "velmor.invalid/drawing"}).body, "drawn after a word");
}

TEST(Form, SaysWhatIsWrongWithABody) {
  // "|null" allows null, "?" lets a field be absent, "*" stands for any name, and the one item of
  // a list describes each of its items.
  const Form form(R"({"token|null": "text", "screen": {"dpi": "number"}, "tags": ["text"], "email?": "text",
                      "fields": {"*|null": "text"}, "count": "integer"})");
  const auto check = [&](const std::string& body) { return form.Mismatch(body).value_or("fits"); };
  // 420.0 fits "number", which takes whole and broken numbers alike.
  EXPECT_EQ(check(R"({"token":null,"screen":{"dpi":420.0},"tags":["a"],"fields":{"b":null,"c":"d"},"count":1})"),
            "fits");
  EXPECT_EQ(check(R"({"token":"","screen":{"dpi":1},"tags":[],"email":"e","fields":{},"count":1})"), "fits");

  EXPECT_EQ(check("{"), "the body is no JSON");
  EXPECT_EQ(check("[]"), "the body is a list");
  EXPECT_EQ(check("{}"), R"("token" is missing)");
  // Fields must come in the order of the form, so a token after the screen is refused although it
  // is there.
  EXPECT_EQ(check(R"({"screen":{},"token":""})"), R"("token" stands in the wrong place)");
  // The tags are missing too, but only the first problem in order is told.
  EXPECT_EQ(check(R"({"token":"","screen":{"dpi":"420"}})"), R"("screen"."dpi" is a text)");
  EXPECT_EQ(check(R"({"token":"","screen":null})"), R"("screen" is null)");
  EXPECT_EQ(check(R"({"token":"","screen":{"dpi":1},"tags":["a",2]})"), R"("tags"[1] is the number 2)");
  EXPECT_EQ(check(R"({"token":"","screen":{"dpi":1,"height":2}})"),
            R"("screen"."height" is unknown, or stands in the wrong place)");
  // An integer may not have a fraction, though the same value would fit "number".
  EXPECT_EQ(check(R"({"token":"","screen":{"dpi":1},"tags":[],"fields":{},"count":1.5})"),
            R"("count" is the number 1.5)");
}

}  // namespace
}  // namespace backend
