// What the app will have and can do without until then. Each stands where its module belongs and starts nothing; those
// that others ask give the answer of an app without that service.
#pragma once
#include "host/composers/composer.h"

namespace host::waiting {

struct PushNotificationsComposer : Composer {};
struct GoogleCmpComposer : Composer {};

}  // namespace host::waiting
