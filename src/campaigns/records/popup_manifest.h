/*
 * Describes a popup template as records: its name and type, the tree of its elements with their
 * kinds and descriptions, and the bundle files for the platforms. PopupManifest is the root; its
 * layout is a list of BaseElementManifest, which can nest further elements, and its bundles name
 * the files. It shares ManifestCreativeType with the creatives, so both use the same texts for a
 * popup's type.
 */
#pragma once
#include <boost/describe.hpp>
#include <optional>
#include <string>
#include <vector>

#include "base/record.h"
#include "campaigns/records/creative.h"

// What a popup's template has places for, told to those who write layouts.
namespace campaigns {

// Wider than the kinds in AnyElementLayout: Container, Button and CreativeIconButton have no
// layout value there.
enum class ElementTypeManifest {
  Text,
  Container,
  Button,
  OfferContainer,
  AppLinkButton,
  PiggyOfferContainer,
  PiggyBankContainer,
  Timer,
  TextLocalised,
  CreativeClose,
  CreativeIconButton,
  Picture,
  SequentialOffers
};
BOOST_DESCRIBE_ENUM(ElementTypeManifest, Text, Container, Button, OfferContainer, AppLinkButton, PiggyOfferContainer,
                    PiggyBankContainer, Timer, TextLocalised, CreativeClose, CreativeIconButton, Picture,
                    SequentialOffers)
inline base::EnumTexts TextsOf(ElementTypeManifest) {
  // Where a kind also has a layout value, the text equals that value's static type, for instance
  // offer_container_group for SequentialOffers. Change the two together.
  return {{{"Text", "text"},
           {"Container", "container"},
           {"Button", "button"},
           {"OfferContainer", "offer_container"},
           {"AppLinkButton", "app_link_button"},
           {"PiggyOfferContainer", "piggy_offer_container"},
           {"PiggyBankContainer", "piggy_bank_container"},
           {"Timer", "timer"},
           {"TextLocalised", "text_localised"},
           {"CreativeClose", "creative_close"},
           {"CreativeIconButton", "creative_icon_button"},
           {"Picture", "picture"},
           {"SequentialOffers", "offer_container_group"}}};
}

struct BaseElementManifest {
  std::string internalName;
  std::string description;
  ElementTypeManifest type{};
  // The list may hold this same type since a vector keeps its elements apart from the struct; a
  // direct member of the type itself would have no finite size.
  std::optional<std::vector<BaseElementManifest>> components;  // only a container has them
};
BOOST_DESCRIBE_STRUCT(BaseElementManifest, (), (internalName, description, type, components))

enum class FilePlatformType { Ios = 9, Android = 13 };
BOOST_DESCRIBE_ENUM(FilePlatformType, Ios, Android)
inline base::EnumTexts TextsOf(FilePlatformType) { return {{{"Ios", "ios"}, {"Android", "android"}}}; }

struct FileModel {
  // Named outright, as empty braces would give 0, which is neither of the two enumerators.
  FilePlatformType platform = FilePlatformType::Android;
  std::string fileName;
  std::string manifestFileName;
};
BOOST_DESCRIBE_STRUCT(FileModel, (), (platform, fileName, manifestFileName))

enum class BundleType { AssetBundle, Addressable };
BOOST_DESCRIBE_ENUM(BundleType, AssetBundle, Addressable)
inline base::EnumTexts TextsOf(BundleType) {
  return {{{"AssetBundle", "asset_bundle"}, {"Addressable", "addressable"}}};
}

struct BundlesModel {
  BundleType type{};
  std::vector<FileModel> files;
};
BOOST_DESCRIBE_STRUCT(BundlesModel, (), (type, files))

struct PopupManifest {
  std::string name;
  ManifestCreativeType type{};
  std::string previewFileName;
  std::vector<BaseElementManifest> layout;
  BundlesModel bundles;
  std::string minSupportedVersion;

  // Keys are in snake case, such as min_supported_version for minSupportedVersion. The names below
  // cover two keys that this rule doesn't yield: previewFileName would otherwise be
  // preview_file_name.
  static constexpr base::Dialect dialect{.names = base::Dialect::SnakeCase, .nulls = base::Dialect::LeftOut};
  static constexpr base::Named names[] = {{"name", "internal_name"}, {"previewFileName", "preview_image"}};
};
BOOST_DESCRIBE_STRUCT(PopupManifest, (), (name, type, previewFileName, layout, bundles, minSupportedVersion))

}  // namespace campaigns
