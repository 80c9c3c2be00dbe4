#pragma once
#include <boost/describe.hpp>
#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "base/date_time.h"
#include "base/number_format.h"
#include "base/record.h"
#include "campaigns/data_cache.h"
#include "campaigns/records/messages.h"

namespace campaigns {

struct SequentialOffersCurrentPositionData {
  std::uint32_t currentPosition = 0;
  std::optional<base::DateTime> validTo;
};
BOOST_DESCRIBE_STRUCT(SequentialOffersCurrentPositionData, (), (currentPosition, validTo))

struct SequentialOffersCurrentPositionsData {
  std::map<std::int32_t, SequentialOffersCurrentPositionData> currentPositionDatas;  // by the creative's id

  static constexpr base::Dialect dialect{.names = base::Dialect::Declared};
};
BOOST_DESCRIBE_STRUCT(SequentialOffersCurrentPositionsData, (), (currentPositionDatas))

// Remembers which offer of a sequence the player has reached, until the campaign is over.
class SequentialOffersPositions {
 public:
  explicit SequentialOffersPositions(ILiveOpsLogger& logger);

  // Puts them in place of what the server thinks, and forgets those that are over.
  void Populate(LiveOpsCampaignsResponse& response);
  // All creatives of a lasting one share its position.
  void Populate(std::vector<LastingCreativeModel>& lastingCreatives);
  // The player has bought an offer.
  void IncrementPosition(std::int32_t creativeId);

 private:
  using Date = std::optional<base::DateTime>;

  void RemoveExpiredPositions();
  void Populate(CreativeModel& model, std::int32_t creativeId, Date validTo);
  std::uint32_t GetOrCreatePosition(std::int32_t creativeId, Date validTo);
  void TryApplyChanges();
  void Log(std::string_view format, std::initializer_list<base::FormatArgument> arguments);

  ILiveOpsLogger& logger_;
  FileDataCache<SequentialOffersCurrentPositionsData> cache_;
  SequentialOffersCurrentPositionsData data_;
  bool cacheChanges_ = false;
};

}  // namespace campaigns
