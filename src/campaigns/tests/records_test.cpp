/*
 * Turns JSON text into the campaign records and back, and checks what survives. Read parses text
 * with Wire and fails the test if the reader reports a problem; ThereAndBack writes a record and
 * sends the text through Read again, so that a loop can expect the same of a record before and
 * after the trip. Other tests pin down late dates, the exact text of a request and the treatment
 * of unknown types.
 */
#include <gtest/gtest.h>

#include "base/json.h"
#include "base/record_json.h"
#include "campaigns/records/messages.h"
#include "campaigns/records/wire.h"

namespace campaigns {
namespace {

// EXPECT rather than ASSERT, as gtest's ASSERT needs a function that returns void. After a problem
// the test therefore goes on with whatever could be read.
template <class T>
T Read(std::string_view text) {
  auto reading = base::ReadText<T>(text, Wire);
  EXPECT_EQ(base::TextOf(reading.problems), "");
  return reading.value;
}

template <class T>
T ThereAndBack(const T& record) {
  return Read<T>(base::WriteText(record, Wire));
}

// The values "hologram", "smell" and "sideways" have to be read without a reported problem. The
// test picks elements by position, 0 to 6, so a new one belongs at the end.
constexpr std::string_view strangeCreative = R"({
  "id": 7, "type": "hologram", "internal_name": "Offer",
  "layout": [
    {"type": "smell", "internal_name": "nose", "value": {"scent": "pine"}},
    {"type": "text", "internal_name": "title", "value": {"text": "Hello"}},
    {"type": "offer_container", "internal_name": "sold", "value": {
      "price_type": "store_product", "price": {"store_product_id": "full", "value": 3},
      "sale": {"price": {"store_product_id": "less"}, "items_rounding_type": "sideways"}}},
    {"type": "offer_container", "internal_name": "again", "value": {
      "price_type": "store_product", "price": {"store_product_id": "full"}, "sale": null}},
    {"type": "offer_container", "internal_name": "coins", "value": {
      "price_type": "in_game_currency", "price": {"store_product_id": "never"}}},
    {"type": "timer", "internal_name": "timer", "value": {}},
    {"type": "creative_close", "internal_name": "close"}
  ]})";

TEST(CreativeModel, KeepsWhatThisVersionDoesntKnow) {
  for (const CreativeModel& model :
       {Read<CreativeModel>(strangeCreative), ThereAndBack(Read<CreativeModel>(strangeCreative))}) {
    EXPECT_EQ(model.creativeType, ManifestCreativeType::None);
    ASSERT_EQ(model.layout.size(), 7u);
    EXPECT_EQ(std::get<FallbackElementLayout>(model.layout[0]).kind, "smell");
    EXPECT_EQ(InternalNameOf(model.layout[0]), "nose");
    EXPECT_EQ(std::get<ElementLayout<TextLayoutValue>>(model.layout[1]).value->text, "Hello");
    EXPECT_EQ(std::get<ElementLayout<TimerLayoutValue>>(model.layout[5]).value->TimeStamp(), base::DateTime());
    EXPECT_FALSE(std::get<ElementLayout<CreativeCloseLayoutValue>>(model.layout[6]).value);
    // "full" stands in two offers and is listed once, "less" comes from the sale, and "never"
    // stays out because its offer is priced in game currency.
    EXPECT_EQ(model.StoreProductIds(), (std::vector<std::string>{"full", "less"}));
  }
}

TEST(TimerLayoutValue, StaysInTheCalendar) {
  // A thousand times the seconds that stand for 11 January 2027 in the Shop test. Taken as seconds
  // it lies some 57,000 years ahead, so the year has to stop at 9999.
  const std::int64_t milliseconds = 1'799'625'600'000;
  EXPECT_EQ(TimerLayoutValue{milliseconds}.TimeStamp().Year(), 9999);
}

TEST(CatalogPreset, OutlastsTheYear2038) {
  // Above 2,147,483,647, the most that a signed 32-bit number of seconds can hold.
  const Shop shop = Read<Shop>(R"({"preset": {"valid_to": 4102444800}})");
  EXPECT_EQ(shop.preset->ValidTo(), base::DateTime::Utc(2100, 1, 1));
}

TEST(LastingCreativeModel, MayStayForEver) {
  // The last second of the year 9999 in UTC; one more would need a fifth digit.
  EXPECT_EQ(Read<LastingCreativeModel>(R"({"valid_to": 253402300799})").ValidTo()->Year(), 9999);
}

TEST(Shop, ReadsBackWhatItHasWritten) {
  const Shop shop = Read<Shop>(R"({"id": 5, "preset": {"valid_to": 1799625600}, "sections": {"aids": {"items": [
      {"price_type": "barter", "remaining_purchases": 1, "product": {"content": [
        {"uuid": "chest", "item_type": "gacha_box", "payload": {"chest_jwt": "a1", "tiers": [1]}},
        {"uuid": "hint", "quantity": 3, "payload": null}]}}]}}})");
  for (const Shop& read : {shop, ThereAndBack(shop)}) {
    EXPECT_EQ(read.preset->ValidTo(), base::DateTime::Utc(2027, 1, 11));
    EXPECT_FALSE(read.preset->key);
    const ShopItem& item = read.sections.at("aids").items.at(0);
    EXPECT_EQ(item.priceType, PriceType::None);
    // A payload is kept as text, whatever its shape, but without the spaces between its tokens. A
    // null payload becomes empty text, and must still be empty after the trip.
    EXPECT_EQ(item.itemProduct->itemContent.at(0).payload.text, R"({"chest_jwt":"a1","tiers":[1]})");
    EXPECT_EQ(item.itemProduct->itemContent.at(1).payload.text, "");
  }
}

TEST(LiveOpsRequest, HasItsMembersInOrderAndNullsForWhatIsMissing) {
  LiveOpsRequest request;
  request.appId = "app";
  request.languageCode = "en-US";
  request.attributes = {{"total_wins", {std::int64_t{5'000'000'000}}}};
  // Compared as text, so the order of members counts. Unset strings are written as "" and unset
  // triggers as null, and five billion, too big for 32 bits, must come out as a plain integer.
  EXPECT_EQ(base::WriteText(request, Wire),
            R"({"app_id":"app","install_id":"","account_id":"","app_version":"","platform":"android",)"
            R"("language_code":"en-US","sdk_version":"","utc_offset":"","idfv":"",)"
            R"("attributes":[{"key":"total_wins","arguments":{"value":5000000000}}],"triggers":null})");
}

TEST(EventModel, PassesOverActivitiesOfTypesThatNobodyKnows) {
  const auto event = Read<EventModel>(
      R"({"event_id": 1, "start_at": 5, "activities": [{"type": "race"}, {"type": "regatta"}, {"type": "leagues"}]})");
  // Activities() leaves out the regatta while the field keeps all three, so an index into one
  // doesn't fit the other.
  ASSERT_EQ(event.Activities().size(), 2u);
  EXPECT_EQ(event.Activities()[0].type, ActivityType::Race);
  EXPECT_EQ(event.activities.size(), 3u);
}

}  // namespace
}  // namespace campaigns
