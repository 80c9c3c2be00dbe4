#pragma once
#include <optional>
#include <string>

#include "campaigns/records/shop.h"
#include "engine/ui/text.h"

namespace campaigns {

class ILiveOpsProcessDelegate;

// Writes what the phone's store asks for a product: alone, or into the sentence that the text has in place of
// {[PRICE]}. False if there is no price to show.
bool ShowPrice(engine::Text& text, const std::optional<ShopItemPrice>& price, ILiveOpsProcessDelegate& processDelegate);

}  // namespace campaigns
