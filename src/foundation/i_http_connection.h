#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "base/cancellation.h"
#include "base/task.h"

namespace foundation {

enum class HttpMethod { Get, Post, Put, Delete, Head, Options, Trace };

constexpr bool IsSuccess(std::int32_t statusCode) { return statusCode >= 200 && statusCode <= 299; }

template <class TData = void, class TError = void>
struct HttpResponse;

// An answer of any status; 0 if there was none.
template <>
struct HttpResponse<void, void> {
  std::int32_t statusCode = 0;
  std::string content{};
};

// An answer that was read: as data if the request succeeded, as an error if it was to blame itself (400 to 499).
template <class TData, class TError>
struct HttpResponse : HttpResponse<> {
  std::optional<TData> data{};
  std::optional<TError> errorData{};

  bool IsSuccessful() const { return IsSuccess(statusCode) && data; }
};

// Speaks to one server. http_connection_extensions.h has the verbs for records.
class IHttpConnection {
 public:
  virtual ~IHttpConnection() = default;
  // The path is relative to the server's address; one that begins with "/" replaces the path there. Fails only when it
  // is cancelled.
  virtual base::Task<HttpResponse<>> Send(std::string path, std::string data, HttpMethod method,
                                          base::CancellationToken cancellationToken = {}) = 0;
};

}  // namespace foundation
