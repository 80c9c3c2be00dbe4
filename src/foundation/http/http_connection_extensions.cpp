/*
 * Holds what the templates of the header need without knowing their types: names for methods and
 * statuses, the query text of a JSON object, and the report about a response that can't be parsed.
 * The report goes to the HTTP logger and to the context's log, after tokens have been taken out.
 */
#include "foundation/http/http_connection_extensions.h"

#include <map>
#include <vector>

#include "base/context.h"
#include "foundation/data/json_serializer.h"
#include "foundation/http/address.h"
#include "foundation/http/without_tokens.h"
#include "foundation/logger_factory.h"

namespace foundation {

namespace {

// Statuses that follow each other, behind the number of the first.
const std::map<std::int32_t, std::vector<std::string>> statusNames{
    {100, {"Continue", "SwitchingProtocols", "Processing", "EarlyHints"}},
    {200,
     {"OK", "Created", "Accepted", "NonAuthoritativeInformation", "NoContent", "ResetContent", "PartialContent",
      "MultiStatus", "AlreadyReported"}},
    {226, {"IMUsed"}},
    {300, {"MultipleChoices", "MovedPermanently", "Found", "SeeOther", "NotModified", "UseProxy"}},
    {307, {"TemporaryRedirect", "PermanentRedirect"}},
    {400,
     {"BadRequest", "Unauthorized", "PaymentRequired", "Forbidden", "NotFound", "MethodNotAllowed", "NotAcceptable",
      "ProxyAuthenticationRequired", "RequestTimeout", "Conflict", "Gone", "LengthRequired", "PreconditionFailed",
      "RequestEntityTooLarge", "RequestUriTooLong", "UnsupportedMediaType", "RequestedRangeNotSatisfiable",
      "ExpectationFailed"}},
    {421, {"MisdirectedRequest", "UnprocessableEntity", "Locked", "FailedDependency"}},
    {426, {"UpgradeRequired"}},
    {428, {"PreconditionRequired", "TooManyRequests"}},
    {431, {"RequestHeaderFieldsTooLarge"}},
    {451, {"UnavailableForLegalReasons"}},
    {500,
     {"InternalServerError", "NotImplemented", "BadGateway", "ServiceUnavailable", "GatewayTimeout",
      "HttpVersionNotSupported", "VariantAlsoNegotiates", "InsufficientStorage", "LoopDetected"}},
    {510, {"NotExtended", "NetworkAuthenticationRequired"}},
};

}  // namespace

ILogger& GetHttpLogger(ILoggerFactory& factory) { return factory.GetLogger({LoggingConstants::SdkTag, "Http"}); }

// The method's value is the index, unchecked: the texts must keep the order of HttpMethod, and a
// new method needs its text here.
std::string_view TextOf(HttpMethod method) {
  constexpr std::string_view texts[] = {"GET", "POST", "PUT", "DELETE", "HEAD", "OPTIONS", "TRACE"};
  return texts[std::size_t(method)];
}

// For 404 the entry of 400 gives index 4, "NotFound". A status below the first number turns into a
// huge index, as the difference is negative, and fails the same test as one behind the last name.
// 418 is such a case: the entry of 400 ends at 417 and the next starts at 421, so the result is
// "418".
std::string StatusName(std::int32_t statusCode) {
  for (const auto& [first, names] : statusNames)
    if (const auto index = std::size_t(statusCode - first); index < names.size()) return names[index];
  return std::to_string(statusCode);
}

std::string QueryOf(const base::Json& object) {
  std::string query;
  for (const auto& [name, value] : object.items()) {
    if (!query.empty()) query += "&";
    query += Address::Encoded(name) + "=";
    // A string goes in without its JSON quotes: "a b" becomes "a%20b". Other values are written as
    // JSON first, so 2 becomes "2" and [1,2] becomes "%5B1%2C2%5D".
    query += Address::Encoded(value.is_string() ? value.get<std::string>() : base::WriteJson(value));
  }
  return query;
}

void TellUnreadable(const HttpResponse<>& response, HttpMethod method, std::string_view path,
                    const base::Problems& problems) {
  std::string message = "Failed to deserialize response (method: ";
  message.append(TextOf(method)).append(", status code: ").append(StatusName(response.statusCode));
  message.append(", uri: ").append(path).append(") as JSON: ").append(response.content);
  // Done before either log gets the message, since the path and the content may hold tokens.
  message = WithoutTokens(message);
  if (auto* log = GetHttpLogger(LoggerFactory::Default()).Error()) log->Log(message);
  // The problems are added after that step, so they rely on Describe to leave out the quoted
  // input. This log is written even when the HTTP logger has no Error log.
  base::Context::Current().Log().Exception(message + "\n" + JsonSerializer::Describe(problems));
}

}  // namespace foundation
