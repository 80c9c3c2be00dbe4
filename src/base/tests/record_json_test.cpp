/*
 * Exercises the conversion between described records and JSON in both directions, and the JSON
 * parser and writer beneath it. The records at the top cover the kinds of members, and the tests
 * write them, read them back and compare text. Reading doesn't stop at a wrong value: it collects
 * problems with their paths and leaves the default in place. The last tests check limits on
 * nesting and size, which turn excessive documents into errors. A dialect passed to the calls
 * chooses names, nulls and enum forms, unless the record declares its own.
 */
#include <gtest/gtest.h>

#include <array>
#include <deque>
#include <map>
#include <set>

#include "base/date_time.h"
#include "base/decimal.h"
#include "base/event_value.h"
#include "base/json.h"
#include "base/ordered_map.h"

namespace base {
namespace {

// The gap before 5 keeps numbers and positions apart: North has to be written as 5, not 2.
enum class Seat { None, West, North = 5 };
BOOST_DESCRIBE_ENUM(Seat, None, West, North)

enum class Sale { None, Percent, Fixed };
// The texts below apply even where other enums are written as numbers, so Percent becomes
// "percent_off" in the default dialect. The value after them is the fallback for input that
// matches no enumerator.
BOOST_DESCRIBE_ENUM(Sale, None, Percent, Fixed)
EnumTexts TextsOf(Sale) { return {{{"Percent", "percent_off"}, {"Fixed", "fixed_price"}}, Sale::None}; }

struct Item {
  std::string itemType = "coins";
  int64_t quantity = 1;
  std::optional<float> factor;
  bool operator==(const Item&) const = default;
};
// The conversion sees just the members listed here; the empty parentheses mean no described base.
BOOST_DESCRIBE_STRUCT(Item, (), (itemType, quantity, factor))

struct Offer : Item {
  Seat seat = Seat::West;
  Sale sale = Sale::Percent;
  DateTime endsAt;
  Decimal price;
  std::vector<Item> items;
  std::array<double, 2> range{};
  std::map<Seat, std::string> namesOfSeats;
  EventValues attributes;
  std::set<int> levels;
  std::unique_ptr<Offer> next;
  std::shared_ptr<Item> bonus;
  Json payload;
  static constexpr Named names[] = {{"endsAt", "END"}};
};
// Members of the base come first, so an Offer starts with itemType, quantity and factor. A new
// member must be added here as well, or it is neither written nor read.
BOOST_DESCRIBE_STRUCT(Offer, (Item),
                      (seat, sale, endsAt, price, items, range, namesOfSeats, attributes, levels, next, bonus, payload))

// An interface with two records behind it, told apart by their member "type".
struct Prize {
  virtual ~Prize() = default;
};
// `type` is an ordinary member whose default identifies the record, so writing the record also
// writes what Read later needs to choose the class.
struct Coins : Prize {
  std::string type = "coins";
  int count = 0;
};
BOOST_DESCRIBE_STRUCT(Coins, (), (type, count))
struct Hat : Prize {
  std::string type = "hat";
  std::string colour;
};
BOOST_DESCRIBE_STRUCT(Hat, (), (type, colour))
}  // namespace

// Must stand before the first use of this form, thus before Table is described and converted; a
// specialisation declared after its implicit instantiation is ill-formed.
template <>
struct JsonForm<std::unique_ptr<Prize>> {
  // A null pointer matches neither cast, so `json` is left as it came, and the tests expect null
  // for it.
  static void Write(const std::unique_ptr<Prize>& prize, Json& json, const JsonWriter& writer) {
    if (auto* coins = dynamic_cast<const Coins*>(prize.get())) writer.Write(*coins, json);
    if (auto* hat = dynamic_cast<const Hat*>(prize.get())) writer.Write(*hat, json);
  }
  static void Read(std::unique_ptr<Prize>& prize, const Json& json, JsonReader& reader) {
    const Json* type = FindPart(json, "type");
    if (type && *type == "coins") return ReadAs<Coins>(prize, json, reader);
    if (type && *type == "hat") return ReadAs<Hat>(prize, json, reader);
    // Reached for an object without a known type, such as {"type":"car"}; the pointer then keeps
    // its value. A JSON null reports no problem in the test below, it just empties the pointer.
    reader.FailExpecting("a prize", json);
  }
  template <class T>
  static void ReadAs(std::unique_ptr<Prize>& prize, const Json& json, JsonReader& reader) {
    // The record is filled first and then handed over even if a member was wrong:
    // {"type":"coins","count":"x"} still gives Coins, with count 0 and one problem.
    auto record = std::make_unique<T>();
    reader.Read(*record, json);
    prize = std::move(record);
  }
};

namespace {

// `prize` starts out as a Hat so that reading null into it has something to clear.
struct Table {
  std::unique_ptr<Prize> prize = std::make_unique<Hat>();
  std::vector<std::unique_ptr<Prize>> others;
  std::deque<bool> ready;
  char trump = 'S';
};
BOOST_DESCRIBE_STRUCT(Table, (), (prize, others, ready, trump))

struct Account {
  int userId = 0;
  // Takes in the members that match no other field, and writes them out again beside `userId` and
  // `item` instead of as an object of their own.
  Extension others;
  std::optional<Item> item;
  // Outranks the dialect passed to the call, also for the records nested in this one.
  static constexpr Dialect dialect{.names = Dialect::SnakeCase, .nulls = Dialect::LeftOut};
};
BOOST_DESCRIBE_STRUCT(Account, (), (userId, others, item))

TEST(RecordJson, WritesEveryKindOfMemberAndReadsItBack) {
  Offer offer;
  offer.itemType = "ge\"ms";
  offer.factor = 0.1f;
  offer.seat = Seat::North;
  offer.endsAt = DateTime::Utc(2026, 12, 31);
  offer.price = Decimal::Of("4.99");
  offer.items = {{}, {"hat", -2, 420}};
  offer.range = {0.25, 1e300};
  offer.namesOfSeats = {{Seat::West, "Ann"}, {Seat::North, "Bob"}};
  offer.attributes = {{"z", true}, {"a", nullptr}, {"m", 7}};
  offer.levels = {3, 1};
  // A default Offer inside the first shows how each untouched member is written, down to `next`
  // being null, which ends the chain.
  offer.next = std::make_unique<Offer>();
  offer.payload = {{"free", {1, "two"}}};

  const std::string text = WriteText(offer);
  EXPECT_EQ(text,
            R"({"itemType":"ge\"ms","quantity":1,"factor":0.1,"seat":5,"sale":"percent_off",)"
            R"("END":"2026-12-31T00:00:00Z","price":4.99,"items":[{"itemType":"coins","quantity":1,"factor":null},)"
            R"({"itemType":"hat","quantity":-2,"factor":420.0}],"range":[0.25,1e+300],)"
            R"("namesOfSeats":{"West":"Ann","North":"Bob"},"attributes":{"z":true,"a":null,"m":7},"levels":[1,3],)"
            R"("next":{"itemType":"coins","quantity":1,"factor":null,"seat":1,"sale":"percent_off",)"
            R"("END":"0001-01-01T00:00:00","price":0.0,"items":[],"range":[0.0,0.0],"namesOfSeats":{},)"
            R"("attributes":{},"levels":[],"next":null,"bonus":null,"payload":null},)"
            R"("bonus":null,"payload":{"free":[1,"two"]}})");

  // Whatever dialect carried the record, writing the result in the default one must give the same
  // text. Nulls left out do no harm to members that are null by default, but the null under "a" in
  // `attributes` has to survive.
  for (const Dialect& dialect : {Dialect{}, Dialect{Dialect::SnakeCase, Dialect::LeftOut, Dialect::Texts, true}}) {
    const auto [read, problems] = ReadText<Offer>(WriteText(offer, dialect), dialect);
    EXPECT_EQ(TextOf(problems), "");
    EXPECT_EQ(WriteText(read), text);
  }
}

TEST(RecordJson, SpeaksTheDialectAskedForUnlessTheRecordInsists) {
  const Dialect file{.names = Dialect::SnakeCase, .nulls = Dialect::LeftOut, .enums = Dialect::Texts, .indented = true};
  EXPECT_EQ(WriteText(Item{}, file), "{\n  \"item_type\": \"coins\",\n  \"quantity\": 1\n}");
  EXPECT_EQ(WriteText(Seat::North, file), "\"North\"");
  // The call asks for nulls and declared names, yet the text has "user_id" and no "factor": the
  // dialect of Account wins, and Item inside it follows.
  EXPECT_EQ(WriteText(Account{.userId = 1, .others = {}, .item = Item{}}, {.nulls = Dialect::Written}),
            R"({"user_id":1,"item":{"item_type":"coins","quantity":1}})");

  struct {
    std::string_view declared, snake;
  } names[] = {{"_dateTimeOverride", "date_time_override"},
               {"__twice", "twice"},
               {"Classic250Score", "classic250_score"},
               {"ABCValue", "abc_value"},
               {"userID", "user_id"},
               {"already_so", "already_so"},
               {"two words", "two_words"},
               {"HTTP_Code", "http_code"},
               {"_", ""}};
  // Leading underscores go, a run of capitals counts as one word (ABCValue gives abc_value), and
  // digits stay with the word before them (classic250_score). A name of underscores alone ends up
  // empty.
  for (const auto& [declared, snake] : names) {
    // The field is built by hand with no record behind it, since just its name is used.
    EXPECT_EQ(Field(declared, nullptr, 0, anyFormOf<int>).NameIn({.names = Dialect::SnakeCase}), snake);
  }
}

TEST(RecordJson, KeepsUnknownMembersWhereTheRecordHasAPlaceForThem) {
  // "others" in the input is no way into the extension: it is kept as an unknown member of that
  // name. The keys inside "foo" aren't converted either.
  const auto account = ReadText<Account>(R"({"foo":{"userId":1},"user_id":7,"others":2})");
  EXPECT_EQ(WriteText(account.value), R"({"user_id":7,"foo":{"userId":1},"others":2})");
  // Item has no place for unknown members, so "foo" is dropped without counting as a problem.
  EXPECT_TRUE(ReadText<Item>(R"({"foo":1})"));
}

TEST(RecordJson, TellsWhatWasWrongAndKeepsTheDefaultThere) {
  // Three oddities here aren't problems: the null for itemType keeps "coins", "gift" becomes the
  // fallback None, and the third number is more than `range` holds. 1e39 is one, as it exceeds the
  // largest float, about 3.4e38.
  const auto [offer, problems] = ReadText<Offer>(
      R"({"itemType":null,"quantity":1.5,"factor":1e39,"seat":"East","sale":"gift","END":"soon","price":"x",)"
      R"("items":[{"quantity":"12"},{"quantity":99999999999999999999}],"next":{"levels":{}},"range":[1,2,3]})");
  EXPECT_EQ(offer.itemType, "coins");
  EXPECT_EQ(offer.quantity, 1);
  EXPECT_EQ(offer.factor, std::nullopt);
  EXPECT_EQ(offer.seat, Seat::West);
  EXPECT_EQ(offer.sale, Sale::None);
  // A number in quotes is accepted if the whole text is a number.
  EXPECT_EQ(offer.items.at(0).quantity, 12);
  EXPECT_TRUE(offer.next) << "only a part of it was wrong";
  // A short array fills from the front and leaves the rest at zero.
  EXPECT_EQ((ReadText<std::array<int, 3>>("[1,2]").value), (std::array{1, 2, 0}));
  const std::map<std::string, int> readable{{"one", 1}};
  // An entry whose value can't be read is left out of the map, not added with a default.
  EXPECT_EQ((ReadText<std::map<std::string, int>>(R"({"one":1,"two":"2 or so"})").value), readable);
  std::string paths;
  for (const Problem& problem : problems) paths += problem.path + " ";
  // Paths use the names in the JSON, hence END and not endsAt, and count elements from 0.
  EXPECT_EQ(paths, "quantity factor seat END price items[1].quantity next.levels ");
  EXPECT_EQ(problems[0].message, "expected an integer of 64 bits, found 1.5");
}

TEST(RecordJson, WhatBelongsToNoEnumeratorIsTheFallbackOrAsStrictAsAsked) {
  for (const char* text : {"9", "1.5", R"("9")", R"("gift")", "true", "[]", "{}"}) {
    const auto [sale, problems] = ReadText<Sale>(text);
    EXPECT_TRUE(sale == Sale::None && problems.empty()) << text;
  }
  // Enumerators are recognised by number too, although Sale is written as text.
  EXPECT_EQ(ReadText<Sale>("2").value, Sale::Fixed);
  // Seat has no fallback, so by default the number 9 is kept as it is, quoted or not. With this
  // flag it becomes a problem.
  constexpr Dialect strict{.onlyEnumerators = true};
  for (const char* text : {"9", R"("9")"}) {
    EXPECT_EQ(ReadText<Seat>(text).value, Seat(9)) << "another version may know it";
    EXPECT_FALSE(ReadText<Seat>(text, strict)) << text;
  }
  EXPECT_EQ(ReadText<std::vector<Seat>>(R"(["West", 5])", strict).value.at(1), Seat::North);
}

TEST(RecordJson, ReadsFlagsInAllTheirForms) {
  // std::deque<bool> holds real bools that can be filled by reference, unlike std::vector<bool>
  // with its packed bits.
  const auto [flags, problems] =
      ReadText<std::deque<bool>>(R"([true, 1, "true", "True", "1", false, 0, "FALSE", "0"])");
  EXPECT_EQ(TextOf(problems), "");
  EXPECT_EQ(WriteText(flags), "[true,true,true,true,true,false,false,false,false]");
  for (const char* wrong : {R"("yes")", "0.5", "[]", R"("")"}) EXPECT_FALSE(ReadText<bool>(wrong)) << wrong;
}

TEST(RecordJson, ANullEmptiesOnlyWhatCanBeAbsent) {
  Item item{"hat", 5, 2.0f};
  // Neither null is a problem: the string can't be absent and stays "hat", while the optional is
  // emptied.
  EXPECT_TRUE(Fill(item, {{"itemType", nullptr}, {"factor", nullptr}}).empty());
  EXPECT_EQ(item, (Item{"hat", 5, {}}));
}

TEST(RecordJson, FieldsAreFoundAndSetByName) {
  Offer offer;
  std::string names;
  for (const Field& field : FieldsOf<Offer>()) {
    // Name() is the declared name, so the list below has endsAt where the JSON has END.
    names += field.Name() + " ";
    if (field.Name() == "quantity") EXPECT_TRUE(field.Set(&offer, 9).empty());
    if (field.Name() == "seat") *field.As<Seat>(&offer) = Seat::None;
    // Asking for the wrong type gives a null pointer, not a reinterpreted member.
    if (field.Name() == "itemType") EXPECT_EQ(field.As<int>(&offer), nullptr);
  }
  EXPECT_EQ(names,
            "itemType quantity factor seat sale endsAt price items range namesOfSeats attributes levels next bonus "
            "payload ");
  EXPECT_EQ(offer.quantity, 9);
  EXPECT_EQ(offer.seat, Seat::None);
  EXPECT_EQ(EnumText(Sale::Fixed), "fixed_price");
  EXPECT_EQ(EnumFromText<Seat>("North"), Seat::North);
  EXPECT_EQ(EnumFromText<Seat>("East"), std::nullopt);
}

TEST(RecordJson, ATypeMayBringItsOwnForm) {
  const auto [table, problems] = ReadText<Table>(
      R"({"prize":null,"others":[{"type":"hat","colour":"red"},{"type":"car"},{"type":"coins","count":"x"}],)"
      R"("ready":[true,false],"trump":"H"})");
  // The failed second prize keeps its place in the vector as null, so later indices still match
  // the document.
  EXPECT_EQ(TextOf(problems),
            "others[1]: expected a prize, found an object; "
            "others[2].count: expected an integer of 32 bits, found \"x\"");
  EXPECT_EQ(WriteText(table),
            R"({"prize":null,"others":[{"type":"hat","colour":"red"},null,{"type":"coins","count":0}],)"
            R"("ready":[true,false],"trump":"H"})");
}

TEST(Json, RefusesWhatIsBrokenOrTooDeepWithoutThrowing) {
  // The last case is 101 levels deep, one more than the parser takes; the 100 levels below must
  // pass. 1e999 is refused because it exceeds the range of a double.
  for (const std::string& text :
       {std::string(), std::string("{"), std::string("[1,]"), std::string("1e999"), std::string("{\"a\":1}x"),
        std::string("\"\xff\""), std::string(1'000'000, '['), std::string(101, '[') + std::string(101, ']')}) {
    const auto document = ParseJson(text);
    EXPECT_FALSE(document) << text.substr(0, 20);
    EXPECT_FALSE(TextOf(document.problems).empty());
  }
  EXPECT_TRUE(ParseJson(std::string(100, '[') + std::string(100, ']')));
  // For a repeated key the last value wins but the first position stays: "a" is still written
  // before "b".
  EXPECT_EQ(WriteJson(ParseJson(R"({"a":1,"b":2,"a":{"c":3,"c":4}})").value), R"({"a":{"c":4},"b":2})");
  // Writing is more lenient than parsing: the incomplete UTF-8 sequence becomes U+FFFD, where the
  // parser refused a bad byte above.
  EXPECT_EQ(WriteJson("cut \xc3"), "\"cut \xef\xbf\xbd\"");
}

TEST(Json, FindsAPartByItsPath) {
  const Json document = {{"configs", {{"ads", {{"delay", 2}}}}}, {"list", {1}}};
  // Comparing addresses shows that the result points into the document and isn't a copy.
  EXPECT_EQ(FindPart(document, ""), &document);
  EXPECT_EQ(*FindPart(document, "configs.ads.delay"), 2);
  // Paths lead through objects alone: no steps into numbers or arrays, and an empty part between
  // two dots matches nothing.
  for (const char* path : {"ads", "configs.ads.delay.x", "list.0", "configs..ads"}) {
    EXPECT_EQ(FindPart(document, path), nullptr) << path;
  }
}

TEST(Json, LongDocumentsTakeNoLongerThanTheirSize) {
  std::string text = "{";
  for (int i = 0; i < 20'000; ++i) text += '"' + std::to_string(i) + "\":" + std::to_string(i) + ',';
  // Overwrites the last comma, which would make the document invalid.
  text.back() = '}';
  const auto map = ReadText<OrderedMap<int, int>>(text);
  EXPECT_TRUE(map);
  EXPECT_EQ(map.value.at(19'999), 19'999);

  // Each empty object takes two characters in the text but a full Item in memory, so the number of
  // records is limited: 100,000 pass, one more fails.
  const auto read = [](std::size_t items) { return FromJson<std::vector<Item>>(Json::array_t(items, Json::object())); };
  EXPECT_TRUE(read(100'000));
  EXPECT_FALSE(read(100'001)) << "records take far more memory than their text";
}

TEST(Json, ADocumentOrRecordNestedTooDeeplyIsAnErrorNotACrash) {
  Json deep;
  Offer offer;
  for (int i = 0; i < 1000; ++i) {
    deep = Json::array({std::move(deep)});
    auto next = std::make_unique<Offer>(std::move(offer));
    // A moved-from Offer has unspecified strings and vectors, so it is reset before it becomes the
    // new outermost one.
    offer = Offer();
    offer.next = std::move(next);
  }
  // Writing has no list of problems to return, so too much depth is thrown.
  EXPECT_THROW(WriteJson(deep), std::length_error);
  EXPECT_THROW(WriteText(offer), std::length_error);
}

}  // namespace
}  // namespace base
