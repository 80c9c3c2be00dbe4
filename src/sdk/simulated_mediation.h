/*
 * Declares a mediation that stands before a single ad network, so that the code above it can be
 * run and its requests read afterwards. The network comes from outside and may be shared with
 * others, who set its mood and display. Events reach the subscribers of Started and Reported;
 * calls holds the requests in text, in the manner of a log.
 */
#pragma once
#include "sdk/ad_network.h"

namespace sdk {

// Mediates between one network and nobody else, and writes down what it is asked: "load interstitial evening".
class SimulatedMediation final : public IMediation {
 public:
  // The network must not be null: loading, showing and asking for readiness use it unchecked. Its
  // display, though, may be missing.
  explicit SimulatedMediation(std::shared_ptr<AdNetwork> network) : network_(std::move(network)) {}

  bool isSilent = false;  // it never starts
  std::vector<std::string> calls;

  base::Event<>& Started() override { return started_; }
  // The reference is to an event held by a shared pointer; a caller who keeps it must not outlive
  // the mediation by relying on that.
  base::Event<const AdReport&>& Reported() override { return *reported_; }

  void SetUserId(const std::string& userId) override;
  void SetVerboseLogging(bool isEnabled) override;
  void SetMuted(bool isMuted) override;
  void SetExtraParameter(const std::string& key, const std::string& value) override;
  void Start(std::optional<std::vector<std::string>> adUnitIds) override;

  void SetExtraParameter(AdFormat format, const std::string& adUnitId, const std::string& key,
                         const std::string& value) override;
  void SetLocalExtraParameter(AdFormat format, const std::string& adUnitId, const std::string& key,
                              std::any value) override;
  void Load(AdFormat format, const std::string& adUnitId) override;
  bool IsReady(AdFormat format, const std::string& adUnitId) const override;
  void Show(AdFormat format, const std::string& adUnitId) override;

  void CreateBanner(const std::string& adUnitId, BannerPlace place) override;
  void ShowBanner(const std::string& adUnitId) override;
  void HideBanner(const std::string& adUnitId) override;
  void DestroyBanner(const std::string& adUnitId) override;

  // Without a display it counts as no tablet.
  bool IsTablet() const override { return network_->display && network_->display->IsTablet(); }
  void ShowMediationDebugger() override;

 private:
  void Note(std::initializer_list<std::string_view> words);
  // Each call makes a new callback, but all of them raise the same event.
  AdNetwork::Tell Tell() const;

  std::shared_ptr<AdNetwork> network_;
  base::Event<> started_;
  // The network may still have something to tell when the mediation is gone.
  std::shared_ptr<base::Event<const AdReport&>> reported_ = std::make_shared<base::Event<const AdReport&>>();
  // The banners created and not yet destroyed, by ad unit; hiding one leaves it here, so it can be
  // shown again.
  std::map<std::string, BannerPlace> banners_;
};

}  // namespace sdk
