/*
 * Holds a map from creative id to the position reached and its end, read from a file at
 * construction, and writes these positions into the layouts of incoming models. Whatever position
 * the server sent is overwritten. Populating gathers its changes behind one flag and saves them at
 * the end, while an increment is saved at once.
 */
#include "campaigns/creatives/sequential_offers_positions.h"

#include <string>

#include "base/context.h"
#include "foundation/data/file_data_source.h"

namespace campaigns {

namespace {

// Joins characters 0 to 9 and 11 to 18 with a space, so a text like 2030-05-01T12:30:00Z becomes
// 2030-05-01 12:30:00. A text shorter than 11 characters would make substr throw.
std::string TextOf(const std::optional<base::DateTime>& date) {
  return date ? date->ToText().substr(0, 10) + " " + date->ToText().substr(11, 8) : "null";
}

}  // namespace

// A file that is absent or can't be read gives an empty map, and all sequences begin at 0. The
// data is read through the cache, so the cache must stay declared before it.
SequentialOffersPositions::SequentialOffersPositions(ILiveOpsLogger& logger)
    : logger_(logger),
      cache_(logger, foundation::PersistentPath("LiveOps/SequentialOffersCurrentPositionsData.json")),
      data_(cache_.LoadData().value_or(SequentialOffersCurrentPositionsData())) {}

void SequentialOffersPositions::Populate(LiveOpsCampaignsResponse& response) {
  // Done first, so that an id whose time is over starts again at 0 instead of taking up its old
  // position.
  RemoveExpiredPositions();
  // These have no end here, so their positions are kept without a limit.
  for (auto& model : response.creatives) Populate(model, model.id, std::nullopt);
  if (response.lastingCreatives) Populate(*response.lastingCreatives);
  TryApplyChanges();
}

void SequentialOffersPositions::Populate(std::vector<LastingCreativeModel>& lastingCreatives) {
  for (auto& model : lastingCreatives)
    for (auto* creative : {&model.iconCreativeModel, &model.creativeModel, &model.shopCreativeModel})
      if (*creative) Populate(**creative, std::int32_t(model.id), model.ValidTo());
  TryApplyChanges();
}

void SequentialOffersPositions::Populate(CreativeModel& model, std::int32_t creativeId, Date validTo) {
  for (auto& element : model.layout) {
    auto* offers = std::get_if<ElementLayout<SequentialOffersLayoutValue>>(&element);
    // Only a creative with a filled sequence gets an entry in the map; others leave no trace
    // there.
    if (!offers || !offers->value) continue;
    offers->value->currentPosition = GetOrCreatePosition(creativeId, validTo);
    Log("Set sequential offers current position for Creative {0} to {1}.",
        {creativeId, offers->value->currentPosition});
  }
}

void SequentialOffersPositions::RemoveExpiredPositions() {
  const auto now = base::Context::Current().Clock().UtcNow();
  const auto isOver = [&](const auto& entry) {
    const auto& validTo = entry.second.validTo;
    // An end equal to now still counts as valid, as it does in LastingCreativeContainer.
    if (!validTo || *validTo >= now) return false;
    Log("Removed expired current position for creative id {0}", {entry.first});
    return true;
  };
  if (std::erase_if(data_.currentPositionDatas, isOver) > 0) cacheChanges_ = true;
}

// A new id starts at 0. A known one keeps its position even if its end has changed: at position 2
// with an end on the 1st, a model that says the 5th gives 2 again and only moves the end. If
// nothing differs, it returns early and no write is due.
std::uint32_t SequentialOffersPositions::GetOrCreatePosition(std::int32_t creativeId, Date validTo) {
  const auto [entry, isNew] = data_.currentPositionDatas.try_emplace(creativeId);
  auto& known = entry->second;
  if (isNew) {
    Log("Add new current position for creative id {0} - valid until {1}", {creativeId, TextOf(validTo)});
  } else if (known.validTo != validTo) {
    Log("Update expiration time, server value changed for creative id {0} - previous valid until {1} - new valid "
        "until {2}",
        {creativeId, TextOf(known.validTo), TextOf(validTo)});
  } else {
    return known.currentPosition;
  }
  known.validTo = validTo;
  cacheChanges_ = true;
  return known.currentPosition;
}

void SequentialOffersPositions::IncrementPosition(std::int32_t creativeId) {
  const auto found = data_.currentPositionDatas.find(creativeId);
  // Entries come only from populating or from the file; an id that is in neither is ignored.
  if (found == data_.currentPositionDatas.end()) return;
  // Models that were already filled keep the old number until they are populated again.
  const auto position = ++found->second.currentPosition;
  cache_.CacheData(data_);
  Log("Increment current position for creative id {0} - position {1}", {creativeId, position});
}

void SequentialOffersPositions::TryApplyChanges() {
  // Reading the flag also clears it, so when one Populate() has called another, the outer call
  // doesn't write the same data twice.
  if (std::exchange(cacheChanges_, false)) cache_.CacheData(data_);
}

void SequentialOffersPositions::Log(std::string_view format, std::initializer_list<base::FormatArgument> arguments) {
  if (logger_.Enabled()) logger_.Log("[QLXLiveOps][SequentialOffers] " + base::FormatText(format, arguments));
}

}  // namespace campaigns
