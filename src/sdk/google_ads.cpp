/*
 * Notes each request as text, then hands it to the ad network, whose reports come back through
 * Tell as messages to a scene object.
 */
#include "sdk/google_ads.h"

#include "base/number_format.h"
#include "base/record_json.h"
#include "sdk/ad_messages.h"
#include "sdk/write_down.h"

namespace sdk {

void SimulatedGoogleAds::Request(AdFormat format, const std::string& adUnitId, float cpmFloor) {
  WriteDown(calls, "load " + base::EnumText(format) + " " + adUnitId + " " + base::NumberText(cpmFloor));
  // The network doesn't get cpmFloor, which only the note shows. Tell is static, so late reports
  // need nothing of this object.
  network_->Load(format, adUnitId, Tell);
}

void SimulatedGoogleAds::Show(AdFormat format, const std::string& adUnitId) {
  WriteDown(calls, "show " + base::EnumText(format) + " " + adUnitId);
  network_->Show(format, adUnitId, Tell);
}

// It never says that an ad has expired.
void SimulatedGoogleAds::Tell(const AdReport& report) {
  if (report.news != AdNews::Expired) SendAdNews("HalvesterGoogleAdProviderCallbacks", report);
}

}  // namespace sdk
