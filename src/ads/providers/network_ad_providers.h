/*
 * Gives each network its names, its platform class and, where it bids, its own form of bidding
 * request; the flow of loading and showing comes from the base classes, except for Google, which
 * overrides it to call its own SDK. The names serve different readers: logs, the scene object that
 * hears the network, and the platform's class lookup. They are therefore not interchangeable, even
 * where they look alike.
 */
#pragma once
#include "ads/providers/auction/native_bks_ad_provider.h"
#include "ads/rules/ads_config_manager.h"
#include "engine/i_preferences.h"
#include "sdk/google_ads.h"

// The networks that are asked beside the main provider.
namespace ads {

// The only one that also has rewarded videos.
class GoogleAdProvider final : public PluginAdProvider {
 public:
  // Kept as a reference, so the SDK object must outlive the provider.
  explicit GoogleAdProvider(sdk::IGoogleAds& google) : google_(google) {}

  std::string Name() const override { return "google"; }
  base::Task<> Init() override;

 protected:
  std::string NameForLogs() const override { return "Google"; }
  // CreateCallbackHelper gives this name to the scene object that hears the messages.
  std::string CallbackHelperName() const override { return "HalvesterGoogleAdProviderCallbacks"; }
  void Load(AdType type, const std::string& adUnitId, float cpmFloor, const AdUnitData& settings) override;
  void Display(AdType type, const std::string& adUnitId) override;

 private:
  sdk::IGoogleAds& google_;
};

// Needs no settings for its publisher id, which it cuts out of the ad unit id.
class MetaAdProvider final : public NativeBksAdProvider {
 public:
  // Its ads are tests then, which pay nothing: 1 is on.
  static constexpr const char* IsInTestModePrefsKey = "QLX_AdManager_Meta_IsInTestMode";

  MetaAdProvider(sdk::INativeAds& nativeAds, IProxy& proxy, const engine::IPreferences& preferences)
      : NativeBksAdProvider(nativeAds, proxy), preferences_(preferences) {}

  std::string Name() const override { return "meta"; }

 protected:
  std::string NameForLogs() const override { return "Meta"; }
  std::string CallbackHelperName() const override { return "HalvesterMetaAdProviderCallbacks"; }
  // The network is created from this text, so the compiler can't notice when it no longer fits the
  // class in the app.
  std::string AndroidClassName() const override { return "com.halvester.metaadprovider.MetaAdProvider"; }
  std::string BksName() const override { return "facebook"; }
  // Read from the preferences at each call, so a switch takes effect without a new provider. Any
  // value but 1 means off.
  bool TestMode() const override { return preferences_.GetInt(IsInTestModePrefsKey) == 1; }
  base::Json CreateBiddingRequest(const BidRequest& request) const override;

 private:
  const engine::IPreferences& preferences_;
};

// Holds the config manager rather than the app id, because the id is looked up anew for each
// request and so follows a changed config.
class LiftoffAdProvider final : public NativeBksAdProvider {
 public:
  LiftoffAdProvider(sdk::INativeAds& nativeAds, IProxy& proxy, const AdsConfigManager& configManager)
      : NativeBksAdProvider(nativeAds, proxy), configManager_(configManager) {}

  std::string Name() const override { return "liftoff"; }

 protected:
  std::string NameForLogs() const override { return "Liftoff"; }
  std::string CallbackHelperName() const override { return "HalvesterLiftoffAdProviderCallbacks"; }
  std::string AndroidClassName() const override { return "com.halvester.liftoffadprovider.LiftoffAdProvider"; }
  // Differs from Name(), as does Meta's "facebook", so one can't stand in for the other.
  std::string BksName() const override { return "vungle"; }
  base::Json CreateBiddingRequest(const BidRequest& request) const override;

 private:
  const AdsConfigManager& configManager_;
};

// Adds names alone. Test mode stays off by the base's default, and a request for a rewarded video
// is answered with a failure.
class InMobiAdProvider final : public NativeAdProvider {
 public:
  using NativeAdProvider::NativeAdProvider;
  std::string Name() const override { return "inmobi"; }

 protected:
  std::string NameForLogs() const override { return "InMobi"; }
  // The base uses this twice, for the scene object and for the network's Configure, so both sides
  // agree as long as it comes from here.
  std::string CallbackHelperName() const override { return "HalvesterInMobiAdProviderCallbacks"; }
  std::string AndroidClassName() const override { return "com.halvester.inmobiadprovider.InMobiAdProvider"; }
};

// Like InMobi, it inherits the constructor too. A network that needs settings or preferences has
// to declare its own, as Meta and Liftoff do.
class BidMachineAdProvider final : public NativeAdProvider {
 public:
  using NativeAdProvider::NativeAdProvider;
  std::string Name() const override { return "bidmachine"; }

 protected:
  std::string NameForLogs() const override { return "BidMachine"; }
  std::string CallbackHelperName() const override { return "HalvesterBidMachineAdProviderCallbacks"; }
  std::string AndroidClassName() const override { return "com.halvester.bidmachineadprovider.BidMachineAdProvider"; }
};

}  // namespace ads
