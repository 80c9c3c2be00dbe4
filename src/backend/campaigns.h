#pragma once
#include <filesystem>
#include <map>
#include <string>

#include "backend/server.h"
#include "base/json.h"

namespace backend {

// What the live-ops service can show the player: the popups in assets/campaigns/, each folder a bundle, and samples of
// campaigns that fill them.
class Campaigns {
 public:
  explicit Campaigns(std::filesystem::path folder) : folder_(std::move(folder)) {}

  // The answer to a request with triggers: those called "sample_…" bring a creative.
  base::Json Answer(const Request& request);
  // "sample_offer", "lasting_creative" or "piggy_bank". Null if there is none.
  base::Json Sample(const std::string& name, const Request& request);

  // What lies under "bundles/", by its name there.
  const std::map<std::string, std::string>& BundleFiles();

 private:
  void Pack();
  void Complete(base::Json& part, const Request& request);

  std::filesystem::path folder_;
  std::map<std::string, std::string> files_;
  std::map<std::string, base::Json> places_;  // by the template's name
};

}  // namespace backend
