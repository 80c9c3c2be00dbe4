/*
 * Writes common facts into events: app, time, network and session go into the data, the round's id
 * and the memory figures into the payload. The round's id lives in the proxy's analytics data, not
 * in the decorator.
 */
#include "analytics/standard_decorators.h"

#include <stdexcept>

#include "base/context.h"
#include "engine/device/device.h"

namespace analytics {
namespace {

void Add(EventValues& values, const char* key, base::EventValue value) {
  // A key that is taken throws; what was added before it stays in the event.
  if (!values.Add(key, std::move(value)))
    throw std::invalid_argument(std::string("the event has a ") + key + " already");
}

}  // namespace

void AnalyticsTrackerDecorator::DecorateEvent(AnalyticsEvent& event) {
  const auto& device = base::Context::Current().Get<engine::Device>().Facts();
  Add(event.data, "app_version", device.appVersion);
  Add(event.data, "created_at", proxy_->GetDateTimeNowUtc().ToText(base::DateTime::Decimals::Seven));
  Add(event.data, "offline", device.reachability == engine::Reachability::None);
  if (const auto session = proxy_->GetSessionInfo()) Add(event.data, "session_number", session->sessionNumber);
}

void GameRoundIdDecorator::DecorateEvent(AnalyticsEvent& event) {
  // The order matters: the new id is stored before it is read, so Game_Start carries it, and
  // emptied after, so Game_End still does.
  if (event.name == "Game_Start") SetGameRoundId(base::Context::Current().Randomness().NextId());
  if (const auto id = GameRoundId(); !id.empty()) event.payload.Set("game_round_id", id);
  if (event.name == "Game_End") SetGameRoundId("");
}

void GameRoundIdDecorator::SetGameRoundId(std::string id) {
  // Reads the whole record and changes one field, so the others are written back as they were.
  auto data = proxy_->GetAnalyticsData();
  data.gameRoundId = std::move(id);
  proxy_->SetAnalyticsData(data);
}

void MemoryInfoDecorator::DecorateEvent(AnalyticsEvent& event) {
  const auto memory = proxy_->GetMemoryInfo();
  Add(event.payload, "memory_total", memory.TotalMemoryMb());
  Add(event.payload, "memory_available", memory.AvailableMemoryMb());
  Add(event.payload, "memory_is_low", memory.isLowMemory);
}

}  // namespace analytics
