/*
 * Reports intent data that couldn't be read in two places: the context's log gets an exception
 * that describes the problems, while the given logger gets the text itself, passed through
 * WithoutTokens first.
 */
#include "device/notifications/phone.h"

#include "base/context.h"
#include "foundation/data/json_serializer.h"
#include "foundation/http/without_tokens.h"

namespace device {

void TellUnreadable(const std::string& intentData, const base::Problems& problems, foundation::ILogger& logger) {
  using foundation::JsonError, foundation::JsonSerializer;
  base::Context::Current().Log().Exception(std::make_exception_ptr(JsonError(JsonSerializer::Describe(problems))),
                                           "A notification");
  if (auto* error = logger.Error())
    error->Log("Failed to deserialize notification intent data. Probably it contains wrong json string.Intent data: " +
               foundation::WithoutTokens(intentData));
}

}  // namespace device
