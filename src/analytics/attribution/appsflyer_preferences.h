/*
 * Adds typed reads and writes to the engine's preferences, which themselves hold ints and strings
 * here. Truth values go through ints, exact numbers through their text, and objects through JSON,
 * while the arrow operator hands out the plain preferences for the rest. The wrapper owns nothing:
 * copies of it work on the same store, which must outlive them.
 */
#pragma once
#include <string>

#include "analytics/attribution/appsflyer_keys.h"
#include "base/context.h"
#include "base/decimal.h"
#include "engine/i_preferences.h"
#include "foundation/data/json_serializer.h"
#include "foundation/logger_factory.h"

namespace analytics {

// Values that preferences have no kind for: 1 and 0, exact numbers, and JSON.
class AppsflyerPreferences {
 public:
  explicit AppsflyerPreferences(engine::IPreferences& preferences) : preferences_(preferences) {}

  engine::IPreferences* operator->() const { return &preferences_; }

  // Any stored number but 1 reads as false.
  bool GetBool(const char* key) const { return preferences_.GetInt(key) == 1; }
  void SetBool(const char* key, bool value) { preferences_.SetInt(key, value); }

  // An amount that was never stored counts as zero, so sums can start without a first write.
  base::Decimal GetDecimal(const char* key) const { return base::Decimal::Of(preferences_.GetString(key, "0.0")); }
  // Kept as text, since a float would round, and sums added up over many ads would drift.
  void SetDecimal(const char* key, const base::Decimal& value) { preferences_.SetString(key, value.ToText()); }

  // What can't be read is told in the log, and reads as missing.
  template <class T>
  T GetObject(const char* key, T otherwise = {}) const {
    // A key that was never written is no error, so it gives the fallback without a line in the
    // log.
    if (!preferences_.HasKey(key)) return otherwise;
    try {
      return foundation::JsonSerializer::FromText<T>(preferences_.GetString(key));
    } catch (const foundation::JsonError&) {
      foundation::Log::Error("[QLXSDK] Failed to deserialize json from IPreferences for key \"" + std::string(key) +
                             "\"");
      base::Context::Current().Log().Exception(std::current_exception());
      return otherwise;
    }
  }
  template <class T>
  void SetObject(const char* key, const T& value) {
    preferences_.SetString(key, foundation::JsonSerializer::ToText(value, false));
  }

 private:
  engine::IPreferences& preferences_;
};

}  // namespace analytics
