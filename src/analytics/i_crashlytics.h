#pragma once
#include <string>

namespace analytics {

// Notes that go into the report if the app crashes. A key keeps its last value.
class ICrashlytics {
 public:
  virtual ~ICrashlytics() = default;
  virtual void SetMetadata(const std::string& key, const std::string& value) = 0;
};

// Nobody reports crashes.
class NoCrashlytics : public ICrashlytics {
 public:
  void SetMetadata(const std::string&, const std::string&) override {}
};

}  // namespace analytics
