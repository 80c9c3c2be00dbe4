#pragma once
#include <deque>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "base/waits.h"
#include "engine/i_web.h"

namespace engine::testing {

// A web that answers what it was told to. Every request without an answer finds no network.
class ScriptedWeb final : public IWeb {
 public:
  std::vector<WebRequest> requests;  // as they were sent

  // For the next request whose address contains `part`, after so many frames.
  void Answer(std::string part, WebResponse response, int frames = 1) {
    answers_.push_back({std::move(part), std::move(response), frames});
  }
  void Answer(std::string part, std::int64_t code, std::string body = {}, int frames = 1) {
    const auto result = code >= 400 ? WebResult::ProtocolError : WebResult::Success;
    Answer(std::move(part), {result, code, {}, std::move(body)}, frames);
  }
  // Such a request ends only by being cancelled or timed out.
  void NeverAnswer(std::string part) { answers_.push_back({std::move(part), {}, std::nullopt}); }

  WebCall Send(WebRequest request) override {
    requests.push_back(request);
    Script script{{}, {WebResult::ConnectionError, 0, "There is no network"}, 1};
    for (auto answer = answers_.begin(); answer != answers_.end(); ++answer)
      if (request.url.find(answer->part) != std::string::npos) {
        script = std::move(*answer);
        answers_.erase(answer);
        break;
      }
    auto progress = std::make_shared<float>(0.0f);
    return {Run(std::move(request), std::move(script), progress), progress};
  }

 private:
  struct Script {
    std::string part;
    WebResponse response;
    std::optional<int> frames;  // nothing: never
  };

  static base::Task<WebResponse> Run(WebRequest request, Script script, std::shared_ptr<float> progress) {
    const auto& frames = base::Context::Current().Frames();
    const auto isOver = [sentIn = frames.frame, sentAt = frames.unscaledTime, &frames, &request, &script] {
      if (frames.frame <= sentIn) return false;
      const auto hasPassed = [&](double limit) { return limit > 0 && frames.unscaledTime >= sentAt + limit; };
      const bool isLate = hasPassed(request.timeout) || hasPassed(request.longestSilence);
      if (isLate) script = {{}, {WebResult::ConnectionError, 0, "The request has timed out"}, 0};
      return request.token.IsCancelled() || (script.frames && frames.frame >= sentIn + std::uint64_t(*script.frames));
    };
    co_await base::WaitUntil(isOver);
    if (request.token.IsCancelled()) throw Cancelled();
    if (script.response.code != 0) *progress = 1;
    co_return std::move(script.response);
  }

  std::deque<Script> answers_;
};

}  // namespace engine::testing
