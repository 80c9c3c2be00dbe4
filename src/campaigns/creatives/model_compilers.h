#pragma once
#include "campaigns/records/creative.h"

namespace campaigns {

// The creatives inside carry the names of the whole, whatever the server wrote there.
void CompileLastingCreativeModel(LastingCreativeModel& model);
// The pig's own element also learns whether the player takes part.
void CompilePiggyBankModel(PiggyBankModel& model);

}  // namespace campaigns
