/*
 * Fills a text with the host's translation and an image with its picture.
 */
#include "campaigns/popups/basic_elements.h"

#include "campaigns/popups/process_delegate.h"

namespace campaigns {

void EngineTextLocalisedPopupComponent::PopulateInternal(const TextLocalisedLayoutValue& value,
                                                         ILiveOpsProcessDelegate& processDelegate) {
  text->SetText(processDelegate.GetTranslation(value.textKey));
}

void PictureComponent::PopulateInternal(const PictureLayoutValue& value, ILiveOpsProcessDelegate&) {
  image->sprite = value.picture;
  // Without a picture the whole object is hidden, and a later value with one shows it again.
  image->Object().SetActive(value.picture != nullptr);
}

}  // namespace campaigns
