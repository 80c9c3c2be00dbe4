/*
 * Makes typed calls out of an IHttpConnection that knows only texts. Get and Post choose the
 * method, and Send puts the request into the query or the body. Parsed waits for the answer, lets
 * ReadResponse fill in the data or the error, and logs what didn't fit. Such a misfit doesn't fail
 * the task: the response keeps its status and raw content, so callers must check that the part
 * they want is there.
 */
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "base/json.h"
#include "base/waits.h"
#include "foundation/i_http_connection.h"
#include "foundation/i_logger.h"

namespace foundation {

// Records as they are spoken to servers: members in snake case, absent ones as null.
inline constexpr base::Dialect HttpDialect{.names = base::Dialect::SnakeCase, .nulls = base::Dialect::Written};

ILogger& GetHttpLogger(ILoggerFactory& factory);

std::string_view TextOf(HttpMethod method);
// "NotFound", or the number of a status that has no name.
std::string StatusName(std::int32_t statusCode);
// The members of an object as "name=value&other=value".
std::string QueryOf(const base::Json& object);
void TellUnreadable(const HttpResponse<>& response, HttpMethod method, std::string_view path,
                    const base::Problems& problems);

// A member userId of 7 becomes "user_id=7". The type has to become a JSON object, as QueryOf walks
// through its members. The "?" is left to the caller.
template <class T>
std::string GetQuery(const T& queryObject) {
  return QueryOf(base::ToJson(queryObject, HttpDialect));
}

// With all that doesn't fit: the response has neither data nor error then.
template <class TResult, class TError>
base::Reading<HttpResponse<TResult, TError>> ReadResponse(HttpResponse<> response) {
  // The response moves in first and is parsed from there, so its raw content remains for the log.
  base::Reading<HttpResponse<TResult, TError>> result{{std::move(response)}, {}};
  const auto read = [&result]<class T>(std::optional<T>& part) {
    // No content is no problem: a 204 just leaves the part absent. The same goes for the text
    // "null", as an optional is read.
    if (result.value.content.empty()) return;
    auto reading = base::ReadText<std::optional<T>>(result.value.content, HttpDialect);
    if (reading) part = std::move(reading.value);
    result.problems = std::move(reading.problems);
  };
  const auto status = result.value.statusCode;
  // At most one of the two is read, so one can't overwrite the problems of the other. A 404 fills
  // errorData; the content of a 500 isn't parsed and stays as text.
  if (IsSuccess(status)) read(result.value.data);
  if (status >= 400 && status <= 499) read(result.value.errorData);
  return result;
}

// What can't be read is told in the log.
template <class TResult, class TError>
base::Task<HttpResponse<TResult, TError>> Parsed(base::Task<HttpResponse<>> response, std::string path,
                                                 HttpMethod method) {
  constexpr std::size_t mostInAFrame = 100'000;
  auto answer = co_await response;
  // Has to be known before the next line moves the answer away. Content of exactly 100,000 bytes
  // is still parsed at once; one byte more goes to a worker.
  const bool isLong = answer.content.size() > mostInAFrame;
  // Owns the answer, so a worker shares nothing with this coroutine. It can run only once, as it
  // gives the answer away.
  auto read = [answer = std::move(answer)]() mutable { return ReadResponse<TResult, TError>(std::move(answer)); };
  auto [parsed, problems] = isLong ? co_await base::RunOnWorker(std::move(read)) : read();
  // Told here and not within read, which may run on a worker.
  if (!problems.empty()) TellUnreadable(parsed, method, path, problems);
  co_return std::move(parsed);
}

// The connection must live until the task ends: EngineHttpConnection still uses its members after
// the wait.
template <class TResult, class TError>
base::Task<HttpResponse<TResult, TError>> Send(IHttpConnection& connection, std::string path, HttpMethod method,
                                               base::CancellationToken cancellationToken = {}) {
  // The path is copied and not moved: Parsed needs it too, and the order in which arguments are
  // evaluated isn't fixed.
  return Parsed<TResult, TError>(connection.Send(path, "", method, std::move(cancellationToken)), path, method);
}

// The request goes into the address of a GET and is the body of everything else.
template <class TResult, class TError, class TRequest>
base::Task<HttpResponse<TResult, TError>> Send(IHttpConnection& connection, std::string path, HttpMethod method,
                                               const TRequest& request, base::CancellationToken cancellationToken) {
  // This is no coroutine: the request is turned into text before the function returns, so the
  // caller needn't keep it for the length of the task.
  const bool isGet = method == HttpMethod::Get;
  // The path must come without a query of its own. "users" with an id of 7 becomes "users?id=7",
  // which is also the path that the logs show.
  if (isGet) path += "?" + GetQuery(request);
  auto body = isGet ? "" : base::WriteText(request, HttpDialect);
  return Parsed<TResult, TError>(connection.Send(path, std::move(body), method, std::move(cancellationToken)), path,
                                 method);
}

template <class TResult, class TError>
auto Get(IHttpConnection& connection, std::string path, base::CancellationToken cancellationToken = {}) {
  return Send<TResult, TError>(connection, std::move(path), HttpMethod::Get, std::move(cancellationToken));
}
// The type of the request is deduced, so a caller names only the other two: Get<Result,
// Error>(connection, path, request).
template <class TResult, class TError, class TRequest>
auto Get(IHttpConnection& connection, std::string path, const TRequest& request,
         base::CancellationToken cancellationToken = {}) {
  return Send<TResult, TError>(connection, std::move(path), HttpMethod::Get, request, std::move(cancellationToken));
}
// Sends an empty body, not "null" or "{}".
template <class TResult, class TError>
auto Post(IHttpConnection& connection, std::string path, base::CancellationToken cancellationToken = {}) {
  return Send<TResult, TError>(connection, std::move(path), HttpMethod::Post, std::move(cancellationToken));
}
template <class TResult, class TError, class TRequest>
auto Post(IHttpConnection& connection, std::string path, const TRequest& request,
          base::CancellationToken cancellationToken = {}) {
  return Send<TResult, TError>(connection, std::move(path), HttpMethod::Post, request, std::move(cancellationToken));
}

}  // namespace foundation
