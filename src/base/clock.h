#pragma once
#include "base/date_time.h"

namespace base {

// The wall clock and where it hangs.
class IClock {
 public:
  virtual ~IClock() = default;
  virtual DateTime UtcNow() const = 0;
  virtual const TimeZone& Zone() const = 0;
  // Real time has passed; only a clock that doesn't run by itself cares.
  virtual void Pass(double /*seconds*/) {}

  DateTime LocalNow() const { return Zone().ToLocal(UtcNow()); }
};

class SystemClock : public IClock {
 public:
  DateTime UtcNow() const override { return DateTime::SystemUtcNow(); }
  const TimeZone& Zone() const override { return zone_; }

 private:
  TimeZone zone_ = TimeZone::System();
};

// Moves only with the frames, or by hand.
class ManualClock : public IClock {
 public:
  explicit ManualClock(DateTime now = DateTime::Utc(2026, 1, 15, 12)) : now_(now) {}
  DateTime UtcNow() const override { return now_; }
  const TimeZone& Zone() const override { return zone_; }
  void Pass(double seconds) override { now_ += TimeSpan::FromSeconds(seconds); }

  void Set(DateTime now) { now_ = now; }
  void SetZone(TimeZone zone) { zone_ = std::move(zone); }

 private:
  DateTime now_;
  TimeZone zone_ = TimeZone::Utc();
};

}  // namespace base
