#pragma once
#include "engine/i_web.h"

namespace foundation {

// Sends a request and asks again where the answer points, but follows no redirect that asks for a page instead of
// taking what was sent: whatever that page says, nothing has arrived. Secrets stay with the server that they are for.
// A server that needs more than a minute, or sends more than 10 MB, has given no answer.
base::Task<engine::WebResponse> Exchange(engine::WebRequest request);

}  // namespace foundation
