/*
 * Gets a product's price from the store by way of the delegate and writes it into a text or its
 * localized sentence. A price string with characters that the typefaces lack is replaced by one
 * built from the currency code and the number.
 */
#include "campaigns/popups/price_text.h"

#include <boost/algorithm/string/join.hpp>
#include <boost/algorithm/string/replace.hpp>

#include "base/context.h"
#include "campaigns/popups/process_delegate.h"
#include "engine/engine.h"
#include "engine/ui/localized_text.h"
#include "ui/localization_utils.h"

namespace campaigns {

namespace {

// With the currency's code where no typeface has its sign.
std::string PriceText(const LiveOpsStoreProductMetadata& product) {
  const auto missing = engine::Engine::Current().Graphics().Texts().MissingIn(product.localizedPriceString);
  if (missing.empty()) return product.localizedPriceString;
  const auto mark = ui::LocalizationUtils::GetLocalizedText("number.decimal_mark", ".");
  // The rebuilt number takes the player's decimal mark: 4.99 with "EUR" and a comma becomes "EUR
  // 4,99".
  const auto price = boost::replace_all_copy(product.localizedPrice.ToText(), ".", mark);
  auto text = product.isoCurrencyCode + " " + price;
  base::Context::Current().Log().Log("Missing characters " + boost::join(missing, ",") + " in string " + text);
  return text;
}

}  // namespace

bool ShowPrice(engine::Text& text, const std::optional<ShopItemPrice>& price,
               ILiveOpsProcessDelegate& processDelegate) {
  // Without a price the store isn't asked. The empty result is still written below, so an earlier
  // price doesn't stay in the text.
  const auto shown = price ? PriceText(processDelegate.GetStoreProductMetadata(price->storeProductId)) : "";
  auto* sentence = text.Object().Find<engine::LocalizedText>();
  if (sentence && !sentence->term.empty())
    sentence->SetParameter("PRICE", shown);
  else
    text.SetText(shown);
  return !shown.empty();
}

}  // namespace campaigns
