/*
 * Holds the records of creatives, the popups that a campaign can show, along with those of the
 * lobby and the piggy bank. CreativeModel is the common part: it joins a bundle to load with the
 * layout that fills the template, and the lasting and piggy records carry it as optional members.
 * The description macros list the members for Boost.Describe, while names and TextsOf give texts
 * that differ from the C++ names. A new member or enumerator therefore has to be entered in these
 * lists too.
 */
#pragma once
#include <boost/describe.hpp>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/date_time.h"
#include "base/record.h"
#include "campaigns/records/layout.h"

// What a campaign shows: popups made of a template and the values that fill it.
namespace campaigns {

enum class ManifestCreativeType {
  None,
  Offer,
  Piggy,
  PiggyIcon,
  Generic,
  CreativeIcon,
  ShopCreative,
  QuitOffer,
  SequentialOffer
};
BOOST_DESCRIBE_ENUM(ManifestCreativeType, None, Offer, Piggy, PiggyIcon, Generic, CreativeIcon, ShopCreative, QuitOffer,
                    SequentialOffer)
inline base::EnumTexts TextsOf(ManifestCreativeType) {
  // None has no text in the table and serves as the fallback instead.
  return {{{"Offer", "offer"},
           {"Piggy", "piggy"},
           {"PiggyIcon", "piggy_icon"},
           {"Generic", "generic"},
           {"CreativeIcon", "creative_icon"},
           {"ShopCreative", "shop_creative"},
           {"QuitOffer", "quit_offer"},
           {"SequentialOffer", "sequential_offer"}},
          ManifestCreativeType::None};
}

struct DownloadAssetBundleModel {
  std::string assetBundleManifestUrl;
  std::string assetBundleUrl;

  static constexpr base::Named names[] = {{"assetBundleManifestUrl", "manifest_url"}, {"assetBundleUrl", "url"}};
};
BOOST_DESCRIBE_STRUCT(DownloadAssetBundleModel, (), (assetBundleManifestUrl, assetBundleUrl))

struct DownloadFileModel {
  DownloadAssetBundleModel assetBundle;
};
BOOST_DESCRIBE_STRUCT(DownloadFileModel, (), (assetBundle))

struct CreativeModel {
  std::int32_t id = 0;
  std::uint32_t variantId = 0;
  std::string configRef;
  std::string internalName;  // the template's in its bundle
  ManifestCreativeType creativeType{};
  DownloadFileModel downloadFileModel;
  // An element's kind is held by the variant, so a reader has to ask for the alternative it wants,
  // as StoreProductIds does with get_if for offers.
  std::vector<AnyElementLayout> layout;

  // What the phone's store must know the prices of, each once.
  std::vector<std::string> StoreProductIds() const;
  static constexpr base::Named names[] = {{"creativeType", "type"}, {"downloadFileModel", "file"}};
};
BOOST_DESCRIBE_STRUCT(CreativeModel, (),
                      (id, variantId, configRef, internalName, creativeType, downloadFileModel, layout))

// Those that have come and weren't shown yet.
struct CreativesCache {
  std::vector<CreativeModel> creatives;
};
BOOST_DESCRIBE_STRUCT(CreativesCache, (), (creatives))

// ---- One that stays for a while, with an icon in the lobby

enum class LobbyPosition { None, Right, Left };
BOOST_DESCRIBE_ENUM(LobbyPosition, None, Right, Left)
inline base::EnumTexts TextsOf(LobbyPosition) { return {{{"Right", "right"}, {"Left", "left"}}, LobbyPosition::None}; }

struct LastingCreativeModel {
  std::uint32_t id = 0;
  std::uint32_t variantId = 0;
  std::string configRef;
  campaigns::LobbyPosition lobbyPosition{};
  std::optional<CreativeModel> creativeModel;
  std::optional<CreativeModel> iconCreativeModel;
  std::optional<CreativeModel> shopCreativeModel;
  // Optional because a missing end differs from 0: without a value ValidTo returns nullopt, while
  // 0 is converted to a date like other numbers.
  std::optional<std::int64_t> validTo;  // seconds since 1970

  std::optional<base::DateTime> ValidTo() const;
  static constexpr base::Named names[] = {
      {"creativeModel", "creative"}, {"iconCreativeModel", "icon"}, {"shopCreativeModel", "shop_creative"}};
};
BOOST_DESCRIBE_STRUCT(LastingCreativeModel, (),
                      (id, variantId, configRef, lobbyPosition, creativeModel, iconCreativeModel, shopCreativeModel,
                       validTo))

// ---- The pig that one fills by playing and may break

struct PiggyBankModel {
  std::int32_t id = 0;
  std::string configRef;
  // The bank's own opt-in state. PiggyBankContainerLayoutValue has a field for it too, but one
  // that isn't among its described members.
  PiggyBankOptIn piggyBankOptIn;
  std::optional<CreativeModel> piggyCreativeModel;
  std::optional<CreativeModel> piggyIconCreativeModel;

  static constexpr base::Named names[] = {
      {"piggyBankOptIn", "opt_in"}, {"piggyCreativeModel", "piggy"}, {"piggyIconCreativeModel", "icon"}};
};
BOOST_DESCRIBE_STRUCT(PiggyBankModel, (), (id, configRef, piggyBankOptIn, piggyCreativeModel, piggyIconCreativeModel))

}  // namespace campaigns
