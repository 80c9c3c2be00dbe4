#pragma once
#include <any>
#include <optional>
#include <string>
#include <vector>

#include "base/event.h"
#include "sdk/i_ad_report.h"

namespace sdk {

enum class BannerPlace { TopCenter, BottomCenter };

// Finds for each ad unit the network that pays most, and shows its ad.
class IMediation {
 public:
  virtual ~IMediation() = default;

  // ---- What it tells
  virtual base::Event<>& Started() = 0;
  virtual base::Event<const AdReport&>& Reported() = 0;

  // ---- Before the start
  virtual void SetUserId(const std::string& userId) = 0;
  virtual void SetVerboseLogging(bool isEnabled) = 0;
  virtual void SetMuted(bool isMuted) = 0;
  virtual void SetExtraParameter(const std::string& key, const std::string& value) = 0;
  // Without a list all ad units take part.
  virtual void Start(std::optional<std::vector<std::string>> adUnitIds) = 0;

  // ---- Ads
  virtual void SetExtraParameter(AdFormat format, const std::string& adUnitId, const std::string& key,
                                 const std::string& value) = 0;
  // For things of other services, which it knows.
  virtual void SetLocalExtraParameter(AdFormat format, const std::string& adUnitId, const std::string& key,
                                      std::any value) = 0;
  virtual void Load(AdFormat format, const std::string& adUnitId) = 0;
  virtual bool IsReady(AdFormat format, const std::string& adUnitId) const = 0;
  virtual void Show(AdFormat format, const std::string& adUnitId) = 0;

  // ---- Banners: a new one loads at once and is hidden
  virtual void CreateBanner(const std::string& adUnitId, BannerPlace place) = 0;
  virtual void ShowBanner(const std::string& adUnitId) = 0;
  virtual void HideBanner(const std::string& adUnitId) = 0;
  virtual void DestroyBanner(const std::string& adUnitId) = 0;

  virtual bool IsTablet() const = 0;
  virtual void ShowMediationDebugger() = 0;
};

}  // namespace sdk
