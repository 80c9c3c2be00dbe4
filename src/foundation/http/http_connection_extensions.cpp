#include "foundation/http/http_connection_extensions.h"

#include <boost/describe/enum.hpp>

#include "base/context.h"
#include "foundation/data/json_serializer.h"
#include "foundation/http/address.h"
#include "foundation/http/without_tokens.h"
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
BOOST_DESCRIBE_ENUM(HttpStatusCode, Continue, SwitchingProtocols, OK, Created, Accepted, NonAuthoritativeInformation,
                    NoContent, ResetContent, PartialContent, MultipleChoices, MovedPermanently, Found, SeeOther,
                    NotModified, UseProxy, TemporaryRedirect, PermanentRedirect, BadRequest, Unauthorized,
                    PaymentRequired, Forbidden, NotFound, MethodNotAllowed, NotAcceptable, ProxyAuthenticationRequired,
                    RequestTimeout, Conflict, Gone, LengthRequired, PreconditionFailed, RequestEntityTooLarge,
                    RequestUriTooLong, UnsupportedMediaType, RequestedRangeNotSatisfiable, ExpectationFailed,
                    UnprocessableEntity, UpgradeRequired, TooManyRequests, InternalServerError, NotImplemented,
                    BadGateway, ServiceUnavailable, GatewayTimeout, HttpVersionNotSupported)

}  // namespace

ILogger& GetHttpLogger(ILoggerFactory& factory) { return factory.GetLogger({LoggingConstants::SdkTag, "Http"}); }

std::string_view TextOf(HttpMethod method) {
  constexpr std::string_view texts[] = {"GET", "POST", "PUT", "DELETE", "HEAD", "OPTIONS", "TRACE"};
  return texts[std::size_t(method)];
}

std::string StatusName(std::int32_t statusCode) { return base::EnumText(HttpStatusCode(statusCode)); }

std::string QueryOf(const base::Json& object) {
  std::string query;
  for (const auto& [name, value] : object.items()) {
    if (!query.empty()) query += "&";
    query += Address::Encoded(name) + "=";
    query += Address::Encoded(value.is_string() ? value.get<std::string>() : base::WriteJson(value));
  }
  return query;
}

void TellUnreadable(const HttpResponse<>& response, HttpMethod method, std::string_view path,
                    const base::Problems& problems) {
  std::string message = "Failed to deserialize response (method: ";
  message.append(TextOf(method)).append(", status code: ").append(StatusName(response.statusCode));
  message.append(", uri: ").append(path).append(") as JSON: ").append(response.content);
  message = WithoutTokens(message);
  if (auto* log = GetHttpLogger(LoggerFactory::Default()).Error()) log->Log(message);
  base::Context::Current().Log().Exception(message + "\n" + JsonSerializer::Describe(problems));
}

}  // namespace foundation
