#pragma once
#include <filesystem>
#include <map>
#include <string>

#include "base/date_time.h"
#include "base/json.h"

namespace backend {

// What the live-ops service can show the player: the popups in assets/campaigns/, each folder a bundle, and samples of
// campaigns that fill them.
class Campaigns {
 public:
  explicit Campaigns(std::filesystem::path folder) : folder_(std::move(folder)) {}

  // "lasting_creative", "piggy_bank", or the creative that a trigger called "sample_…" brings. Null if there is none.
  base::Json Sample(const std::string& name, base::DateTime now);

  // What lies under "bundles/", by its name there.
  const std::map<std::string, std::string>& BundleFiles();

 private:
  void Pack();
  void Complete(base::Json& part, base::DateTime now);

  std::filesystem::path folder_;
  std::map<std::string, std::string> files_;
  std::map<std::string, base::Json> places_;  // by the template's name
};

}  // namespace backend
