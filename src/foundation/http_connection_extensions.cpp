/*
 * Turns records into query texts, and answers that could not be read into log messages.
 * TellUnreadable joins the method, the status name, the path and the content, passes the text
 * through WithoutTokens and gives it to the Http logger and to the context's log. WithoutTokens
 * looks for the names, and SecretAfterName tells it how far the value behind each one reaches, in
 * a query or in JSON. Nothing is kept between calls.
 */
#include "foundation/http_connection_extensions.h"

#include <curl/curl.h>

#include <boost/describe/enum.hpp>
#include <cctype>
#include <memory>

#include "base/context.h"
#include "foundation/json_serializer.h"
#include "foundation/logger_factory.h"

namespace foundation {

namespace {

enum class HttpStatusCode {
  Continue = 100,
  SwitchingProtocols,
  OK = 200,
  Created,
  Accepted,
  NonAuthoritativeInformation,
  NoContent,
  ResetContent,
  PartialContent,
  MultipleChoices = 300,
  MovedPermanently,
  Found,
  SeeOther,
  NotModified,
  UseProxy,
  TemporaryRedirect = 307,
  PermanentRedirect,
  BadRequest = 400,
  Unauthorized,
  PaymentRequired,
  Forbidden,
  NotFound,
  MethodNotAllowed,
  NotAcceptable,
  ProxyAuthenticationRequired,
  RequestTimeout,
  Conflict,
  Gone,
  LengthRequired,
  PreconditionFailed,
  RequestEntityTooLarge,
  RequestUriTooLong,
  UnsupportedMediaType,
  RequestedRangeNotSatisfiable,
  ExpectationFailed,
  UnprocessableEntity = 422,
  UpgradeRequired = 426,
  TooManyRequests = 429,
  InternalServerError = 500,
  NotImplemented,
  BadGateway,
  ServiceUnavailable,
  GatewayTimeout,
  HttpVersionNotSupported
};
// Boost.Describe knows just the enumerators listed here, so a status added to the enum has to be
// added to this list too.
BOOST_DESCRIBE_ENUM(HttpStatusCode, Continue, SwitchingProtocols, OK, Created, Accepted, NonAuthoritativeInformation,
                    NoContent, ResetContent, PartialContent, MultipleChoices, MovedPermanently, Found, SeeOther,
                    NotModified, UseProxy, TemporaryRedirect, PermanentRedirect, BadRequest, Unauthorized,
                    PaymentRequired, Forbidden, NotFound, MethodNotAllowed, NotAcceptable, ProxyAuthenticationRequired,
                    RequestTimeout, Conflict, Gone, LengthRequired, PreconditionFailed, RequestEntityTooLarge,
                    RequestUriTooLong, UnsupportedMediaType, RequestedRangeNotSatisfiable, ExpectationFailed,
                    UnprocessableEntity, UpgradeRequired, TooManyRequests, InternalServerError, NotImplemented,
                    BadGateway, ServiceUnavailable, GatewayTimeout, HttpVersionNotSupported)

std::string Encoded(const std::string& text) {
  // curl allocates the escaped text, so it has to go back through curl_free. The returned string
  // is a copy, made before that happens.
  const std::unique_ptr<char, decltype(&curl_free)> encoded(curl_easy_escape(nullptr, text.data(), int(text.size())),
                                                            &curl_free);
  // curl gives null on failure, which becomes an empty text here.
  return encoded ? encoded.get() : "";
}

// Where the secret begins and ends, for a text that goes on after its name at `start`. Nothing to hide: an empty part.
std::pair<std::size_t, std::size_t> SecretAfterName(std::string_view text, std::size_t start) {
  // Ends at text.size() instead of npos, so that the positions can be compared and passed to
  // substr without further checks.
  const auto after = [&](std::string_view characters, std::size_t from) {
    return std::min(text.find_first_not_of(characters, from), text.size());
  };
  if (start < text.size() && text[start] == '=')
    return {start + 1, std::min(text.find_first_of("&\" \r\n", start), text.size())};
  // JSON inside a text of a JSON document has its quotation marks behind backslashes.
  const auto colon = after(" \t\r\n", after("\\\"", start));
  // Without a quotation mark, backslash or blank after the name, `colon` stays at `start`. That is
  // the case for "tokens", where the name goes on.
  if (colon == start || colon == text.size() || text[colon] != ':') return {start, start};
  const auto value = after(" \t\r\n", colon + 1);
  const auto quote = after("\\", value);
  // A value without quotation marks, such as a number, ends at a comma, a bracket or a blank. A
  // null stays visible, as it hides nothing.
  if (quote == text.size() || text[quote] != '"') {
    const auto end = std::min(text.find_first_of(",}] \t\r\n", value), text.size());
    return text.substr(value, end - value) == "null" ? std::pair(value, value) : std::pair(value, end);
  }
  // The number of backslashes before the opening mark, which the closing one must have too: 0 in
  // plain JSON, 1 in JSON inside a text.
  const auto depth = quote - value;
  for (auto end = text.find('"', quote + 1); end != text.npos; end = text.find('"', end + 1)) {
    // With a depth of 1 the count is taken modulo 4: 1 backslash closes the value, 3 belong to a
    // mark within it, and 5 close a value that itself ends in a backslash.
    const auto backslashes = end - 1 - text.find_last_not_of('\\', end - 1);
    // More of them belong to the text, in pairs, or make the mark a part of it.
    if (backslashes % (2 * depth + 2) == depth) return {quote + 1, end - depth};
  }
  // The closing mark is missing, as in a text that was cut, so all the rest counts as secret.
  return {quote + 1, text.size()};
}

}  // namespace

ILogger& GetHttpLogger(ILoggerFactory& factory) { return factory.GetLogger({LoggingConstants::SdkTag, "Http"}); }

std::string_view TextOf(HttpMethod method) {
  // Indexed by the enum's value, so the order must be that of HttpMethod.
  constexpr std::string_view texts[] = {"GET", "POST", "PUT", "DELETE", "HEAD", "OPTIONS", "TRACE"};
  return texts[std::size_t(method)];
}

std::string StatusName(std::int32_t statusCode) { return base::EnumText(HttpStatusCode(statusCode)); }

std::string QueryOf(const base::Json& object) {
  std::string query;
  for (const auto& [name, value] : object.items()) {
    if (!query.empty()) query += "&";
    // A string goes in as it is, since WriteJson would put quotation marks around it. {"a": "x y",
    // "n": 5} becomes "a=x%20y&n=5".
    query += Encoded(name) + "=" + Encoded(value.is_string() ? value.get<std::string>() : base::WriteJson(value));
  }
  return query;
}

void TellUnreadable(const HttpResponse<>& response, HttpMethod method, std::string_view path,
                    const base::Problems& problems) {
  std::string message = "Failed to deserialize response (method: ";
  message.append(TextOf(method)).append(", status code: ").append(StatusName(response.statusCode));
  message.append(", uri: ").append(path).append(") as JSON: ").append(response.content);
  // Done on the joined text, because the query in the path can hold a token just as the content
  // can.
  message = WithoutTokens(message);
  if (auto* log = GetHttpLogger(LoggerFactory::Default()).Error()) log->Log(message);
  base::Context::Current().Log().Exception(message + "\n" + JsonSerializer::Describe(problems));
}

std::string WithoutTokens(std::string_view text) {
  constexpr std::string_view name = "token";
  const auto isSame = [](unsigned char a, unsigned char b) { return std::tolower(a) == b; };
  std::string shown;
  // All before this position is already in `shown` or replaced. For "?token=abc&x=1" the secret is
  // 7 to 10: "?token=" and "***" are appended, and copying goes on at "&".
  std::size_t copied = 0;
  for (auto found = text.begin();
       (found = std::search(found, text.end(), name.begin(), name.end(), isSame)) != text.end();) {
    const auto [start, end] = SecretAfterName(text, std::size_t(found - text.begin()) + name.size());
    if (start != end) shown.append(text.substr(copied, start - copied)).append("***");
    if (start != end) copied = end;
    // Goes on behind the value, so that a name inside a secret isn't taken for another one. An
    // empty part still ends behind the name found, so the search moves on.
    found = text.begin() + std::ptrdiff_t(end);
  }
  return shown.append(text.substr(copied));
}

}  // namespace foundation
