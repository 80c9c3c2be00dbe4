#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "base/record_json.h"
#include "foundation/http/engine_http_connection.h"
#include "foundation/http/http_connection_extensions.h"

namespace ads {

enum class StatusCode {
  Completed,  // there was an answer, and what was to be read of it could be read
  Failed,
};

// What came of a request: data if it was good, error data if it was to blame itself (400 to 499).
template <class TSuccessData, class TErrorData>
struct ResponseMessage {
  ads::StatusCode statusCode = StatusCode::Failed;
  std::int32_t httpStatusCode = 0;  // 0: there was no answer
  std::optional<TSuccessData> data{};
  std::optional<TErrorData> errorData{};

  // Only 200 counts.
  bool IsSuccessful() const { return httpStatusCode == 200 && statusCode == StatusCode::Completed && data; }
};

// Speaks JSON to an ad server. Whatever goes wrong is told in the response.
class EngineHttpClient {
 public:
  std::string baseUri{};  // the path of a request takes the place of its own
  std::string bearerTokenAuthorization{};

  template <class TSuccessData, class TErrorData, class TRequest>
  base::Task<ResponseMessage<TSuccessData, TErrorData>> Send(std::string path, foundation::HttpMethod method,
                                                             const TRequest& request) const {
    const auto text = base::WriteText(request, foundation::HttpDialect);
    if (method == foundation::HttpMethod::Get) path += "?" + foundation::QueryOf(base::ParseJson(text).value);
    return Exchange<TSuccessData, TErrorData>(baseUri, bearerTokenAuthorization, std::move(path), method, text);
  }

 private:
  template <class TSuccessData, class TErrorData>
  static base::Task<ResponseMessage<TSuccessData, TErrorData>> Exchange(std::string baseUri, std::string token,
                                                                        std::string path, foundation::HttpMethod method,
                                                                        std::string text) {
    ResponseMessage<TSuccessData, TErrorData> message;
    if (baseUri.empty()) co_return message;
    foundation::EngineHttpConnection connection(std::move(baseUri), nullptr, "", std::move(token));
    const auto response = co_await connection.Send(path, std::move(text), method);
    message.httpStatusCode = response.statusCode;
    if (response.statusCode == 0) co_return message;
    bool isReadable = true;
    if (response.statusCode < 400) isReadable = Read(message.data, response, path, method);
    if (response.statusCode >= 400 && response.statusCode < 500)
      isReadable = Read(message.errorData, response, path, method);
    if (isReadable) message.statusCode = StatusCode::Completed;
    co_return message;
  }

  // An empty body is an empty record.
  template <class T>
  static bool Read(std::optional<T>& data, const foundation::HttpResponse<>& response, std::string_view path,
                   foundation::HttpMethod method) {
    const bool isEmpty = response.content.find_first_not_of(" \t\r\n") == std::string::npos;
    auto reading = base::ReadText<T>(isEmpty ? "{}" : response.content, foundation::HttpDialect);
    if (reading)
      data = std::move(reading.value);
    else
      foundation::TellUnreadable(response, method, path, reading.problems);
    return bool(reading);
  }
};

}  // namespace ads
