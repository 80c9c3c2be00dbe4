#pragma once
#include <boost/describe/class.hpp>
#include <memory>
#include <string>
#include <vector>

#include "foundation/i_logger.h"

namespace liveops::server {

struct CrossPromotionAppInfo {
  std::string bundleId;
  std::string urlScheme;
};
BOOST_DESCRIBE_STRUCT(CrossPromotionAppInfo, (), (bundleId, urlScheme))

// Which of the maker's other apps the player has. They are named in the resource "CrossPromoApps".
class CrossPromotionDataProvider {
 public:
  explicit CrossPromotionDataProvider(foundation::ILoggerFactory& loggerFactory);
  virtual ~CrossPromotionDataProvider() = default;
  // The one for this platform.
  static std::unique_ptr<CrossPromotionDataProvider> Create(foundation::ILoggerFactory& loggerFactory);

  static std::vector<CrossPromotionAppInfo> GetApps();
  // By their bundle ids.
  std::vector<std::string> GetInstalledApps() const;

 protected:
  virtual bool IsInstalled(const std::string& bundleId, const std::string& url) const = 0;

 private:
  foundation::ILogger& logger_;
};

// Of a platform that tells nothing.
class DefaultCrossPromotionDataProvider final : public CrossPromotionDataProvider {
 public:
  using CrossPromotionDataProvider::CrossPromotionDataProvider;

 protected:
  bool IsInstalled(const std::string&, const std::string&) const override { return false; }
};

class AndroidCrossPromotionDataProvider final : public CrossPromotionDataProvider {
 public:
  using CrossPromotionDataProvider::CrossPromotionDataProvider;

 protected:
  bool IsInstalled(const std::string& bundleId, const std::string& url) const override;
};

}  // namespace liveops::server
