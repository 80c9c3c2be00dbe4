/*
 * Defines the values that a popup layout can carry and the variant that holds one element of
 * whatever kind. Each value type states its kind in a static type text, which ElementLayout passes
 * on, and an element pairs the value with an internal name. Code that handles an element asks the
 * variant for the alternative it wants, or uses InternalNameOf when the name is enough. A new kind
 * needs a value type with such a text and a place in AnyElementLayout.
 */
#pragma once
#include <boost/describe.hpp>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "base/date_time.h"
#include "base/record_kinds.h"
#include "campaigns/records/shop.h"

namespace engine {
// A declaration is enough, since the picture is held through a shared_ptr, which may point to an
// incomplete type.
struct Sprite;
}

// What fills the elements of a popup's template: each value has a kind and goes to the element of its name.
namespace campaigns {

struct TextLayoutValue {
  static constexpr std::string_view type = "text";
  std::string text;
};
BOOST_DESCRIBE_STRUCT(TextLayoutValue, (), (text))

struct TextLocalisedLayoutValue {
  static constexpr std::string_view type = "text_localised";
  std::string textKey;
};
BOOST_DESCRIBE_STRUCT(TextLocalisedLayoutValue, (), (textKey))

struct OfferContainerLayoutValue : ShopItem {
  static constexpr std::string_view type = "offer_container";
};
BOOST_DESCRIBE_STRUCT(OfferContainerLayoutValue, (ShopItem), ())

struct PiggyOfferContainerLayoutValue : OfferContainerLayoutValue {
  // Hides the text inherited from OfferContainerLayoutValue, so the two kinds stay distinct though
  // their members are the same.
  static constexpr std::string_view type = "piggy_offer_container";
};
BOOST_DESCRIBE_STRUCT(PiggyOfferContainerLayoutValue, (OfferContainerLayoutValue), ())

struct AppLinkButtonLayoutValue {
  static constexpr std::string_view type = "app_link_button";
  std::string appLink;
};
BOOST_DESCRIBE_STRUCT(AppLinkButtonLayoutValue, (), (appLink))

struct PiggyBankOptIn {
  bool required = false;
  bool optedIn = false;

  // Not required gives false whatever optedIn says; required with optedIn still false gives true.
  bool IsPending() const { return required && !optedIn; }
};
BOOST_DESCRIBE_STRUCT(PiggyBankOptIn, (), (required, optedIn))

struct PiggyBankContainerLayoutValue {
  static constexpr std::string_view type = "piggy_bank_container";
  std::uint32_t accumulatedAmount = 0;
  std::uint32_t maxAmount = 0;
  std::uint32_t minAmount = 0;  // from here on it can be broken
  PiggyBankOptIn optIn;         // that of the bank, which doesn't travel here

  static constexpr base::Named names[] = {{"minAmount", "min_break_amount"}};
};
// optIn isn't listed, so code that walks the described members neither fills nor writes it; it has
// to be set separately.
BOOST_DESCRIBE_STRUCT(PiggyBankContainerLayoutValue, (), (accumulatedAmount, maxAmount, minAmount))

struct CreativeCloseLayoutValue {
  static constexpr std::string_view type = "creative_close";
};
BOOST_DESCRIBE_STRUCT(CreativeCloseLayoutValue, (), ())

struct TimerLayoutValue {
  static constexpr std::string_view type = "timer";
  std::optional<std::int64_t> timeStampUnix;

  base::DateTime TimeStamp() const;  // the zero date without one
  static constexpr base::Named names[] = {{"timeStampUnix", "timer"}};
};
BOOST_DESCRIBE_STRUCT(TimerLayoutValue, (), (timeStampUnix))

struct PictureLayoutValue {
  static constexpr std::string_view type = "picture";
  std::string url;
  std::shared_ptr<const engine::Sprite> picture;  // once it is there
};
// Lists the url alone; the loaded sprite is run-time state and isn't part of the described record.
BOOST_DESCRIBE_STRUCT(PictureLayoutValue, (), (url))

struct SequentialOffersLayoutValue {
  static constexpr std::string_view type = "offer_container_group";
  std::uint32_t currentPosition = 0;
  std::vector<OfferContainerLayoutValue> offers;

  static constexpr base::Named names[] = {{"offers", "products"}};
};
BOOST_DESCRIBE_STRUCT(SequentialOffersLayoutValue, (), (currentPosition, offers))

// ---- Elements

// Of a kind that this version doesn't know.
struct FallbackElementLayout {
  // Keeps the text of the unknown kind. As the first alternative of AnyElementLayout, this struct
  // is also what a default-made variant holds.
  std::string kind;
  std::string internalName;

  static constexpr base::Named names[] = {{"kind", "type"}};
};
BOOST_DESCRIBE_STRUCT(FallbackElementLayout, (), (kind, internalName))

template <class TValue>
struct ElementLayout {
  using Value = TValue;
  static constexpr std::string_view type = TValue::type;

  std::string internalName;
  // May be missing while the name is there, so check it before use.
  std::optional<TValue> value;

  // Described inside the class because the outside macro can't take a template.
  BOOST_DESCRIBE_CLASS(ElementLayout, (), (internalName, value), (), ())
};

using AnyElementLayout =
    std::variant<FallbackElementLayout, ElementLayout<TextLayoutValue>, ElementLayout<TextLocalisedLayoutValue>,
                 ElementLayout<OfferContainerLayoutValue>, ElementLayout<AppLinkButtonLayoutValue>,
                 ElementLayout<PiggyOfferContainerLayoutValue>, ElementLayout<PiggyBankContainerLayoutValue>,
                 ElementLayout<CreativeCloseLayoutValue>, ElementLayout<TimerLayoutValue>,
                 ElementLayout<PictureLayoutValue>, ElementLayout<SequentialOffersLayoutValue>>;

// The reference points into the element, so it must not be used after the element is gone or has
// been assigned anew.
const std::string& InternalNameOf(const AnyElementLayout& element);

}  // namespace campaigns
