/*
 * Runs LiveOps against a scripted web, with resources and preferences held in memory and a
 * persistent folder for what it writes. The constructor puts the services into the context before
 * there is a client; Start makes one and begins its Init. Asked and Said then read the requests
 * that the web has recorded. The services belong to the fixture and not to the client, so a second
 * Start in the same test finds what the first client left.
 */
#pragma once
#include <gmock/gmock.h>

#include <memory>
#include <string>
#include <vector>

#include "backend/door.h"
#include "base/json.h"
#include "base/testing/context_test.h"
#include "campaigns/live_ops.h"
#include "engine/storage/memory_preferences.h"
#include "engine/testing/memory_resources.h"
#include "engine/testing/scripted_web.h"
#include "foundation/testing/persistent_folder.h"

namespace campaigns {

// The client over a web that the test speaks for; what it keeps is there after a restart.
class ClientTest : public base::testing::ContextTest {
 protected:
  ClientTest() {
    GetContext().Set<engine::IWeb>(web);
    GetContext().Set<engine::IResources>(resources);
    GetContext().Set<engine::IPreferences>(std::make_shared<engine::MemoryPreferences>());
    resources->texts["QLXLiveOpsConfig"] = R"({"production_settings": {"server_url": "https://live.test/"}})";
  }
  // Runs before the members go, so the client ends while its web and folder are still there.
  ~ClientTest() override { Kill(); }

  // Ends the client before it, so two never run at once. The result refers to a member, which the
  // next Start overwrites.
  const base::Task<>& Start(Platform platform = Platform::Android) {
    Kill();
    liveOps = std::make_shared<LiveOps>(LiveOps::Setup{.appId = "com.velmor.game", .platform = platform});
    return announced = liveOps->Init("5b0c7e0e-3f52-4c1d-9a86-0d6f2b1e7a43");
  }
  void StartAndAnnounce() {
    // Scripted before Init begins, so that its request finds an answer.
    web->Answer("init", 200, "{}");
    StepUntil(Start());
  }
  // May be called without a client or twice, since the pointer is cleared after Destroy.
  void Kill() {
    if (liveOps) liveOps->Destroy();
    liveOps = nullptr;
  }

  // Seconds pass quickly.
  void Pass(int seconds) {
    for (; seconds > 0; --seconds) Step(1);
  }
  int Asked(std::string_view path) const {
    return int(std::ranges::count_if(web->requests, [&](const auto& each) { return each.url.ends_with(path); }));
  }
  // What the last request to this path said.
  base::Json Said(std::string_view path) const {
    // Searched from the newest back; without a match the result is a null Json.
    for (auto request = web->requests.rbegin(); request != web->requests.rend(); ++request)
      if (request->url.ends_with(path)) return base::ParseJson(request->body).value;
    return nullptr;
  }

  std::shared_ptr<engine::testing::ScriptedWeb> web = std::make_shared<engine::testing::ScriptedWeb>();
  std::shared_ptr<engine::testing::MemoryResources> resources = std::make_shared<engine::testing::MemoryResources>();
  foundation::testing::PersistentFolder folder;
  std::shared_ptr<LiveOps> liveOps;
  base::Task<> announced = base::Task<>::FromResult();
};

}  // namespace campaigns
