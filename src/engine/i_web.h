#pragma once
#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "base/cancellation.h"
#include "base/task.h"

namespace engine {

struct WebRequest {
  std::string url;  // http or https
  std::string verb = "GET";
  std::vector<std::pair<std::string, std::string>> headers = {};  // sent in this order
  std::string body = {};
  // Seconds of frames: a minimised window costs a request none of its time.
  double timeout = 0;                  // 0: as long as it takes
  double longestSilence = 0;           // without a byte of the answer; 0: any number
  std::int64_t maxBytes = 0;           // of the answer, unpacked; 0: any number
  base::CancellationToken token = {};  // a cancelled request ends with the error Cancelled
  // All headers go along, also to another host: who sends secrets in them, goes there by itself.
  bool followsRedirects = true;
};

enum class WebResult {
  Success,
  ConnectionError,      // no answer, or not the whole of it
  ProtocolError,        // the answer says so: 400 and above; its body can be read
  DataProcessingError,  // an answer that can't be unpacked or is too long
};

struct WebResponse {
  WebResult result = WebResult::Success;
  std::int64_t code = 0;  // 0: there was no answer
  std::string error = {};
  std::string bytes = {};
  std::string redirect = {};  // the address to ask instead, if redirects were not followed

  // The bytes as UTF-8, without the mark that some servers put first.
  std::string Text() const { return bytes.starts_with("\xEF\xBB\xBF") ? bytes.substr(3) : bytes; }
};

struct Cancelled : std::runtime_error {
  Cancelled() : std::runtime_error("Cancelled") {}
};

// A request on its way.
struct WebCall {
  base::Task<WebResponse> response;  // ends on a later frame than the one that sent it
  std::shared_ptr<const float> progress;

  bool IsDone() const { return response.IsCompleted(); }
  // Of the answer, from 0 to 1.
  float Progress() const { return *progress; }
};

// Sends requests, any number at once. Whatever goes wrong is told in the response.
class IWeb {
 public:
  virtual ~IWeb() = default;
  virtual WebCall Send(WebRequest request) = 0;
};

}  // namespace engine
