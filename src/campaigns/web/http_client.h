#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "base/event.h"
#include "base/record_json.h"
#include "base/task.h"
#include "campaigns/records/wire.h"
#include "foundation/i_http_connection.h"

namespace campaigns {

template <class TSuccessData>
struct ResponseMessage {
  std::int32_t httpStatusCode = 0;   // 0: there was no answer
  std::optional<TSuccessData> data;  // if the answer held it

  bool IsSuccessful() const { return httpStatusCode < 300 && data; }
};

// Speaks to the live-ops service. Whatever goes wrong is told in the response.
class IHttpClient {
 public:
  using HttpMethod = foundation::HttpMethod;

  virtual ~IHttpClient() = default;

  // Where the service is; a change counts for every later request. Nothing is sent without an address.
  virtual const std::string& Url() const = 0;
  virtual void SetUrl(std::string url) = 0;

  // With the end of every request: whether it was successful.
  base::Event<bool> serverAccessed;

  template <class TSuccessData, class TRequestMessage>
  base::Task<ResponseMessage<TSuccessData>> SendAsync(std::string path, HttpMethod method,
                                                      TRequestMessage requestMessage) {
    const auto data = std::make_shared<std::optional<TSuccessData>>();
    const auto status =
        co_await Send(std::move(path), method, base::WriteText(requestMessage, Wire), [data](const std::string& body) {
          auto reading = base::ReadText<std::optional<TSuccessData>>(body, Wire);
          if (reading) *data = std::move(reading.value);
          return std::move(reading.problems);
        });
    ResponseMessage<TSuccessData> response{status, std::move(*data)};
    serverAccessed(response.IsSuccessful());
    co_return response;
  }

 protected:
  // Takes the data out of a body and says what doesn't fit. From any thread.
  using ReadData = std::function<base::Problems(const std::string& body)>;

  // Gives the status of the answer.
  virtual base::Task<std::int32_t> Send(std::string path, HttpMethod method, std::string json, ReadData readData) = 0;
};

}  // namespace campaigns
