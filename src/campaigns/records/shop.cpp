/*
 * Converts prices and dates of the shop and gathers the store ids whose prices have to be known,
 * taking both the normal and the sale price of an item.
 */
#include "campaigns/records/shop.h"

#include <algorithm>

namespace campaigns {

std::int32_t ShopItemPrice::GameCurrency() const {
  // 2^31 is exact as a float, while the largest int32 isn't. Between these bounds the cast drops
  // the fraction, 12.9 to 12; a number too large for the type would make it undefined, so the
  // bounds, what lies beyond them and NaN give 0.
  constexpr float tooMuch = 2147483648.0f;
  return currency > -tooMuch && currency < tooMuch ? static_cast<std::int32_t>(currency) : 0;
}

base::DateTime CatalogPreset::ValidTo() const { return DateOf(validTo); }

std::vector<std::string> Shop::StoreProductIds() const {
  std::vector<std::string> ids;
  for (const auto& [name, section] : sections) {
    for (const ShopItem& item : section.items) AddStoreProductIds(item, ids);
  }
  return ids;
}

void AddStoreProductIds(const ShopItem& item, std::vector<std::string>& ids) {
  if (item.priceType != PriceType::PriceReal) return;
  const auto add = [&](const std::optional<ShopItemPrice>& price) {
    if (!price || price->storeProductId.empty() || std::ranges::count(ids, price->storeProductId)) return;
    ids.push_back(price->storeProductId);
  };
  add(item.price);
  if (item.sale) add(item.sale->price);
}

}  // namespace campaigns
