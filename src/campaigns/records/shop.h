/*
 * Holds the catalogue records: contents, products, prices, sales, items in sections, and the shop
 * above them. An item carries its normal price and optional sale data that may have a price of its
 * own; CurrentPrice chooses between them. Shop::StoreProductIds walks the sections and hands each
 * item to AddStoreProductIds, which creatives use as well, so both follow the same rule for
 * real-money prices. The enums have their texts in TextsOf, with None as the common fallback.
 */
#pragma once
#include <boost/describe.hpp>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/date_time.h"
#include "base/ordered_map.h"
#include "base/record.h"
#include "campaigns/records/wire.h"

// What the service sells: the catalogue, and the items that offers are made of.
namespace campaigns {

// ---- What one gets

struct ItemContent {
  static constexpr std::string_view GachaChestType = "gacha_box";

  std::string uuid;
  std::string itemType;
  std::int32_t quantity = 0;
  Payload payload;
};
BOOST_DESCRIBE_STRUCT(ItemContent, (), (uuid, itemType, quantity, payload))

struct CachedItemContent : ItemContent {
  // The backup items are plain ItemContent, so they can't have backups of their own.
  std::vector<ItemContent> backup;
};
BOOST_DESCRIBE_STRUCT(CachedItemContent, (ItemContent), (backup))

struct ItemProduct {
  std::string imageUrl;
  std::string displayNameKey;
  std::vector<CachedItemContent> itemContent;

  static constexpr base::Named names[] = {{"itemContent", "content"}};
};
BOOST_DESCRIBE_STRUCT(ItemProduct, (), (imageUrl, displayNameKey, itemContent))

// ---- What one pays. A text that nobody knows reads as None everywhere.

enum class PriceType { None, PriceReal, PriceInGame, Ads, Cash, Free };
BOOST_DESCRIBE_ENUM(PriceType, None, PriceReal, PriceInGame, Ads, Cash, Free)
inline base::EnumTexts TextsOf(PriceType) {
  // The text for real money is store_product. AddStoreProductIds passes over items of the other
  // types, whatever store id their price holds.
  return {{{"PriceReal", "store_product"},
           {"PriceInGame", "in_game_currency"},
           {"Ads", "ads"},
           {"Cash", "cash"},
           {"Free", "free"}},
          PriceType::None};
}

enum class SaleType { None, PriceCut, MoreValue, ExtraAmount };
BOOST_DESCRIBE_ENUM(SaleType, None, PriceCut, MoreValue, ExtraAmount)
inline base::EnumTexts TextsOf(SaleType) {
  return {{{"PriceCut", "price_cut"}, {"MoreValue", "more_value"}, {"ExtraAmount", "extra_amount"}}, SaleType::None};
}

enum class ProductType { None, CashProduct, GameProduct };
BOOST_DESCRIBE_ENUM(ProductType, None, CashProduct, GameProduct)
inline base::EnumTexts TextsOf(ProductType) {
  return {{{"CashProduct", "cash_product"}, {"GameProduct", "game_product"}}, ProductType::None};
}

enum class RoundingType { None, RoundUp, MathRound, RoundDown };
BOOST_DESCRIBE_ENUM(RoundingType, None, RoundUp, MathRound, RoundDown)
inline base::EnumTexts TextsOf(RoundingType) {
  return {{{"RoundUp", "round_up"}, {"MathRound", "math_round"}, {"RoundDown", "round_down"}}, RoundingType::None};
}

struct ShopItemPrice {
  std::string storeProductId;  // for real money
  // One number for both uses: UsdCurrency returns it as it is and GameCurrency drops the fraction,
  // so 4.99 gives 4.99 and 4. This struct doesn't tell which of them applies.
  float currency = 0;

  float UsdCurrency() const { return currency; }
  // Returns 0 for NaN and for numbers that don't fit 32 bits.
  std::int32_t GameCurrency() const;  // the whole part
  static constexpr base::Named names[] = {{"currency", "value"}};
};
BOOST_DESCRIBE_STRUCT(ShopItemPrice, (), (storeProductId, currency))

struct ShopItemSaleData {
  // A sale needn't change the price: without a value here the item's own price stays current.
  std::optional<ShopItemPrice> price;
  std::int32_t percents = 0;  // 150: half as much again
  float extraAmount = 0;
  RoundingType roundingType{};

  static constexpr base::Named names[] = {{"roundingType", "items_rounding_type"}};
};
BOOST_DESCRIBE_STRUCT(ShopItemSaleData, (), (price, percents, extraAmount, roundingType))

// ---- What is sold

struct ShopItemPosition {
  std::int32_t row = 0;
  std::int32_t column = 0;
};
BOOST_DESCRIBE_STRUCT(ShopItemPosition, (), (row, column))

struct ShopItem {
  std::string catalogProductId;
  ProductType productType{};
  std::string productId;
  std::string label;
  std::string labelKey;
  ShopItemPosition position;
  PriceType priceType{};
  // May be missing, so CurrentPrice can return an empty optional. What it returns is a reference
  // into the item, which has to outlive it.
  std::optional<ShopItemPrice> price;
  std::string intentJwt;  // goes back to the server as it came
  SaleType saleType{};
  // Separate from saleType, and CurrentPrice looks at this member alone. With a price of 10 and a
  // sale price of 7 it gives 7; with a sale that has no price, 10.
  std::optional<ShopItemSaleData> sale;
  std::optional<campaigns::ItemProduct> itemProduct;
  // Unsigned, so check for 0 before taking one off: 0 - 1 would wrap to the largest value.
  std::uint32_t remainingPurchases = 0;

  // The sale's, if it has one.
  const std::optional<ShopItemPrice>& CurrentPrice() const { return sale && sale->price ? sale->price : price; }

  static constexpr base::Named names[] = {{"itemProduct", "product"}};
};
BOOST_DESCRIBE_STRUCT(ShopItem, (),
                      (catalogProductId, productType, productId, label, labelKey, position, priceType, price, intentJwt,
                       saleType, sale, itemProduct, remainingPurchases))

struct ShopSection {
  std::vector<ShopItem> items;
};
BOOST_DESCRIBE_STRUCT(ShopSection, (), (items))

enum class PresetKey { None, MoreValue, Discounted };
BOOST_DESCRIBE_ENUM(PresetKey, None, MoreValue, Discounted)
inline base::EnumTexts TextsOf(PresetKey) {
  return {{{"MoreValue", "more_value"}, {"Discounted", "discounted"}}, PresetKey::None};
}

struct CatalogPresetLocalisation {
  std::string disclaimerText;
};
BOOST_DESCRIBE_STRUCT(CatalogPresetLocalisation, (), (disclaimerText))

struct CatalogPreset {
  // There are two ways to have no known key: no value at all, or None for an unknown text.
  std::optional<PresetKey> key;
  // A plain number, not an optional: a preset that lacks it can't be told from one with 0.
  std::int64_t validTo = 0;  // seconds since 1970
  std::vector<CatalogPresetLocalisation> localisations;

  base::DateTime ValidTo() const;
};
BOOST_DESCRIBE_STRUCT(CatalogPreset, (), (key, validTo, localisations))

struct Shop {
  std::int32_t id = 0;
  std::string configRef;
  std::optional<CatalogPreset> preset;
  // The ids gathered by StoreProductIds follow the order in which this map is walked.
  base::OrderedMap<std::string, ShopSection> sections;

  // What the phone's store must know the prices of, each once.
  std::vector<std::string> StoreProductIds() const;
};
BOOST_DESCRIBE_STRUCT(Shop, (), (id, configRef, preset, sections))

// The store's ids of an item that costs real money join those that are there.
void AddStoreProductIds(const ShopItem& item, std::vector<std::string>& ids);

}  // namespace campaigns
