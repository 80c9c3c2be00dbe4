/*
 * Checks that uploaded events land in a file, one a line and each only once, whatever is sent
 * again. The fixture builds bodies from one example event, sends them to a Server that writes to a
 * temporary folder, and reads the ids back from the file. Restarting that Server shows what it can
 * recover from the file alone.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "backend/tests/examples.h"
#include "base/testing/full_disk.h"
#include "base/testing/temporary_folder.h"

namespace backend {
namespace {

using base::Json;
using ::testing::ElementsAre;
using ::testing::HasSubstr;

// The two tokens differ only in the install id before the dot, so equal event ids must be told
// apart by it.
constexpr auto anna = "5b0c7e0e-3f52-4c1d-9a86-0d6f2b1e7a43.1768240863";
constexpr auto ben = "00000000-3f52-4c1d-9a86-0d6f2b1e7a43.1768240863";

struct EventUploadsTest : ::testing::Test {
  // The events are copies of one example with other ids, so nothing but the id distinguishes them.
  Json Body(const std::string& token, std::initializer_list<int> ids) const {
    Json body{{"wifi", true}, {"token", token}, {"events", Json::array()}};
    for (const int id : ids) {
      body["events"].push_back(event);
      body["events"].back()["id"] = id;
    }
    return body;
  }
  Response Send(const Json& body) {
    return server->Answer({"POST", "velmor.invalid/api/v4/events/log", base::WriteJson(body)});
  }
  std::vector<int> Kept() const {
    std::vector<int> ids;
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);)
      if (const auto kept = base::ParseJson(line).value; kept.is_object()) ids.push_back(kept.at("id"));
    return ids;
  }
  std::unique_ptr<Server> Start() const { return std::make_unique<Server>(Options{.events = file}); }

  const Json event = Example("event.json");
  const base::testing::TemporaryFolder folder;
  const std::filesystem::path file = folder.Path() / "events";
  // Members are made in the order they are declared: Start needs the file's path, and that needs
  // the folder.
  std::unique_ptr<Server> server = Start();
};

TEST_F(EventUploadsTest, KeepsEachEventOnce) {
  EXPECT_EQ(Send(Body(anna, {1, 2})).status, 200);
  EXPECT_EQ(Send(Body(anna, {1, 2, 3})).status, 200);
  EXPECT_EQ(Send(Body(ben, {1})).status, 200);
  server = nullptr;
  // Half a line without an end, as a program leaves it when it stops while writing.
  std::ofstream(file, std::ios::app) << R"({"id": 9, "created)";
  server = Start();
  // The new server can know 2 and 3 only from the file, and must not join 4 to the broken line.
  EXPECT_EQ(Send(Body(anna, {2, 3, 4})).status, 200);
  EXPECT_THAT(Kept(), ElementsAre(1, 2, 3, 1, 4));
}

TEST_F(EventUploadsTest, WhatTheDiskDoesntTakeComesAgain) {
  EXPECT_EQ(Send(Body(anna, {1})).status, 200);
  {
    // One event is in the file, and the limit is two and a half times its size: one more fits
    // whole and the next is cut off.
    const base::testing::FullDisk disk(std::filesystem::file_size(file) * 5 / 2);
    EXPECT_EQ(Send(Body(anna, {2, 3, 4})).status, 503);
  }
  // The client sends everything again after a 503, so the event that did fit must not be kept
  // twice.
  EXPECT_EQ(Send(Body(anna, {2, 3, 4})).status, 200);
  EXPECT_THAT(Kept(), ElementsAre(1, 2, 3, 4));
  // A file that can't be opened is reported at the start, before any event could be lost.
  EXPECT_THROW(Server({.events = folder.Path() / "no folder" / "events"}), std::runtime_error);
}

TEST_F(EventUploadsTest, SaysWhatIsWrong) {
  EXPECT_THAT(Send(Body("", {1})).body, HasSubstr("2000"));
  EXPECT_THAT(Send(Body("somebody", {1})).body, HasSubstr("2020"));
  auto body = Body(anna, {1, 2});
  body["events"][1].erase("created_at");
  const auto answer = Send(body);
  EXPECT_EQ(answer.status, 400);
  EXPECT_THAT(answer.body, HasSubstr(R"(\"events\"[1].\"created_at\" is missing)"));
  // One bad event refuses the whole body, so even the good one before it is not kept.
  EXPECT_THAT(Kept(), ElementsAre());
}

}  // namespace
}  // namespace backend
