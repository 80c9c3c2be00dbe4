/*
 * Packs each subfolder of the campaigns folder except the pictures into a bundle, serves bundles
 * and pictures, and fills campaign samples with what is only known when a request comes. Answer
 * picks samples by trigger name, Sample reads them anew from disk, and Complete writes addresses
 * and times into them. Sample and BundleFiles both start Pack on first use. Its two maps belong
 * together: one leads from a template to an address, the other from the name in that address to
 * the text.
 */
#include "backend/campaigns.h"

#include <algorithm>
#include <memory>

#include "backend/documents.h"
#include "backend/services.h"
#include "engine/graphics/png.h"
#include "engine/scene/bundle.h"
#include "engine/storage/files.h"

namespace backend {

namespace {

using base::Json;

const std::string campaignsPlace = "liveops.velmor.invalid/";

// Full on Saturday.
int SavedSinceMonday(const Request& request) {
  // The day that has begun counts in full: Friday gives 5 * 95 = 475, and Saturday's 6 * 95 = 570
  // is cut to 500.
  constexpr int coinsADay = 95, coinsInAll = 500;
  return std::min(int((request.now - request.Monday()).TotalDays() + 1) * coinsADay, coinsInAll);
}

std::string NameIn(const Request& request) { return request.address.substr(request.address.rfind('/') + 1); }

}  // namespace

// ---- Samples

Json Campaigns::Answer(const Request& request) {
  auto creatives = Json::array();
  const auto question = base::ParseJson(request.body).value;
  for (const auto& trigger : question["triggers"]) {
    const std::string name = trigger["key"];
    auto creative = name.starts_with("sample_") ? Sample(name, request) : Json();
    if (!creative.is_null()) creatives.push_back(std::move(creative));
  }
  // The lasting creative goes along whatever the triggers are.
  return {{"creatives", creatives}, {"lasting_creatives", Json::array({Sample("lasting_creative", request)})}};
}

Json Campaigns::Sample(const std::string& name, const Request& request) {
  if (places_.empty()) Pack();
  const auto samples = ReadDocument(folder_ / "samples.json");
  auto sample = samples.contains(name) ? samples[name] : Json();
  Complete(sample, request);
  return sample;
}

// What depends on the day and on the bundles stands as null in the file.
void Campaigns::Complete(Json& part, const Request& request) {
  for (const auto& [name, value] : part.items()) {
    // Tested before the names, so an object or list is searched further and never overwritten,
    // even if it is called "timer".
    if (value.is_structured()) {
      Complete(value, request);
    } else if (name == "file") {
      // The address hangs on "internal_name" in the same object, and Pack must have filled places_
      // by now; Sample sees to that.
      value = places_[part["internal_name"]];
    } else if (name == "timer" || name == "valid_to") {
      value = request.Monday().AddDays(7).UnixSeconds();
    } else if (name == "accumulated_amount") {
      value = SavedSinceMonday(request);
    }
  }
}

// ---- Bundles

const std::map<std::string, std::string>& Campaigns::BundleFiles() {
  if (files_.empty()) Pack();
  return files_;
}

// Who has read a manifest never asks for it again: what changes gets another address.
void Campaigns::Pack() {
  for (const auto& entry : std::filesystem::directory_iterator(folder_)) {
    if (!entry.is_directory() || entry.path().filename() == "pictures") continue;
    const auto bundle = engine::PackBundle(entry.path());
    const auto name = bundle.name + "." + bundle.hash.substr(0, 8);
    files_[name + ".json"] = bundle.text;
    files_[name + ".manifest.json"] =
        base::WriteJson({{"bundles", Json::array({{{"name", bundle.name}, {"hash", bundle.hash}}})}});
    const auto address = "https://" + campaignsPlace + "bundles/" + name;
    const Json file{{"asset_bundle", {{"manifest_url", address + ".manifest.json"}, {"url", address + ".json"}}}};
    const auto contents = base::ParseJson(bundle.text).value;
    // All templates of a bundle share one address. If two bundles hold a template of the same
    // name, the one packed later wins.
    for (const auto& [popup, tree] : contents["templates"].items()) places_[popup] = file;
  }
}

// ---- What is fetched

void AddCampaignFiles(Server& server) {
  const auto folder = server.Options().assets / "campaigns";
  // This Campaigns is not the one that AddLiveOps makes. Addresses handed out there are found here
  // only if both have packed the same folder contents, since the hash is part of the name.
  server.Serve("GET " + campaignsPlace + "bundles/",
               [campaigns = std::make_shared<Campaigns>(folder)](const Request& request) {
                 const auto& files = campaigns->BundleFiles();
                 const auto found = files.find(NameIn(request));
                 return found == files.end() ? Response{404} : Response{200, found->second};
               });
  server.Serve("GET " + campaignsPlace + "pictures/", [folder](const Request& request) {
    const auto name = std::filesystem::path(NameIn(request)).replace_extension(".svg");
    const auto text = engine::ReadFile(folder / "pictures" / name);
    if (!text) return Response{404};
    // The drawing is put off until draw is called, so the text is copied into it. The size is that
    // of the SVG's view, with fractions cut off.
    return Response{
        .type = "image/png", .draw = [text = *text] {
          const auto drawing = engine::ReadSvg(text);
          return engine::PngOf(engine::Rasterize(drawing, int(drawing.view.width), int(drawing.view.height)));
        }};
  });
}

}  // namespace backend
