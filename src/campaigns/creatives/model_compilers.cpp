/*
 * Writes the campaign's id and config reference over those of each creative that is present, so
 * that a creative seen alone still leads back to its campaign.
 */
#include "campaigns/creatives/model_compilers.h"

namespace campaigns {

// The id is narrowed to 32 bits just as SequentialOffersPositions narrows its keys, so both name
// the same entry.
void CompileLastingCreativeModel(LastingCreativeModel& model) {
  for (auto* creative : {&model.iconCreativeModel, &model.creativeModel, &model.shopCreativeModel}) {
    if (!*creative) continue;
    (*creative)->id = std::int32_t(model.id);
    (*creative)->variantId = model.variantId;
    (*creative)->configRef = model.configRef;
  }
}

void CompilePiggyBankModel(PiggyBankModel& model) {
  for (auto* creative : {&model.piggyIconCreativeModel, &model.piggyCreativeModel}) {
    if (!*creative) continue;
    (*creative)->id = model.id;
    (*creative)->configRef = model.configRef;
    for (auto& element : (*creative)->layout)
      if (auto* bank = std::get_if<ElementLayout<PiggyBankContainerLayoutValue>>(&element); bank && bank->value)
        bank->value->optIn = model.piggyBankOptIn;
  }
}

}  // namespace campaigns
