/*
 * Finds out how dense and how large the screen is. Dpi looks for the device model in the remote
 * overrides, then in a table of known models, and falls back on what the device reports. The
 * overrides live in the context and are filled in once the proxy is ready, so the answer can
 * change while the program runs, and callers that keep results have to ask again.
 */
#include "ui/adaptation/qlx_screen.h"

#include <unordered_map>

#include "base/context.h"
#include "engine/device/device.h"
#include "ui/tech_art_proxy.h"

namespace ui {
namespace {

using Densities = std::unordered_map<std::string, float>;

// One row covers the models from first to last, both included. The family ends with the comma, so
// that adding the number gives the full model name.
struct Models {
  const char* family;
  int first, last;
  float dpi;
};

// Devices that don't tell.
constexpr Models known[] = {
    {"iPad1,", 1, 2, 132},    {"iPad2,", 1, 4, 132},

    {"iPad2,", 5, 7, 163},    {"iPhone1,", 1, 2, 163},  {"iPhone2,", 1, 1, 163},  {"iPod1,", 1, 1, 163},
    {"iPod2,", 1, 1, 163},    {"iPod3,", 1, 1, 163},

    {"iPad3,", 1, 6, 264},    {"iPad4,", 1, 3, 264},    {"iPad4,", 7, 9, 264},    {"iPad6,", 3, 4, 264},
    {"iPad6,", 7, 8, 264},    {"iPad6,", 11, 12, 264},  {"iPad7,", 1, 6, 264},    {"iPad7,", 11, 12, 264},
    {"iPad8,", 1, 12, 264},   {"iPad11,", 3, 4, 264},   {"iPad11,", 6, 7, 264},   {"iPad12,", 1, 2, 264},
    {"iPad13,", 1, 2, 264},   {"iPad13,", 4, 11, 264},  {"iPad13,", 16, 19, 264}, {"iPad14,", 3, 6, 264},

    {"iPad4,", 4, 6, 326},    {"iPad5,", 1, 4, 326},    {"iPad11,", 1, 2, 326},   {"iPad14,", 1, 2, 326},
    {"iPhone3,", 1, 3, 326},  {"iPhone4,", 1, 1, 326},  {"iPhone5,", 1, 4, 326},  {"iPhone6,", 1, 2, 326},
    {"iPhone7,", 2, 2, 326},  {"iPhone8,", 1, 1, 326},  {"iPhone8,", 4, 4, 326},  {"iPhone9,", 1, 1, 326},
    {"iPhone9,", 3, 3, 326},  {"iPhone10,", 1, 1, 326}, {"iPhone10,", 4, 4, 326}, {"iPhone11,", 8, 8, 326},
    {"iPhone12,", 1, 1, 326}, {"iPhone12,", 8, 8, 326}, {"iPhone14,", 6, 6, 326}, {"iPod4,", 1, 1, 326},
    {"iPod5,", 1, 1, 326},    {"iPod7,", 1, 1, 326},    {"iPod9,", 1, 1, 326},

    {"iPhone7,", 1, 1, 401},  {"iPhone8,", 2, 2, 401},  {"iPhone9,", 2, 2, 401},  {"iPhone9,", 4, 4, 401},
    {"iPhone10,", 2, 2, 401}, {"iPhone10,", 5, 5, 401},

    {"iPhone10,", 3, 3, 458}, {"iPhone10,", 6, 6, 458}, {"iPhone11,", 2, 2, 458}, {"iPhone11,", 4, 4, 458},
    {"iPhone11,", 6, 6, 458}, {"iPhone12,", 3, 3, 458}, {"iPhone12,", 5, 5, 458}, {"iPhone13,", 4, 4, 458},
    {"iPhone14,", 3, 3, 458}, {"iPhone14,", 8, 8, 458},

    {"iPhone13,", 2, 3, 460}, {"iPhone14,", 2, 2, 460}, {"iPhone14,", 5, 5, 460}, {"iPhone14,", 7, 7, 460},
    {"iPhone15,", 2, 5, 460}, {"iPhone16,", 1, 2, 460}, {"iPhone17,", 1, 4, 460}, {"iPhone18,", 1, 4, 460},

    {"iPhone13,", 1, 1, 476}, {"iPhone14,", 4, 4, 476},
};

Densities ListKnown() {
  Densities densities;
  // The row {"iPad1,", 1, 2, 132} becomes the entries "iPad1,1" and "iPad1,2". If two rows
  // overlapped, the earlier one would win, as emplace keeps an existing key.
  for (const auto& [family, first, last, dpi] : known)
    for (int model = first; model <= last; ++model) densities.emplace(family + std::to_string(model), dpi);
  return densities;
}

// What the remote settings say, once they can be asked.
struct Overrides {
  bool initialized = false;
  // Empty until the proxy is ready, so that lookups fall through to the table.
  DpiOverridesConfig densities;
  base::Subscription remoteConfigUpdated;

  // Called at each Dpi, since the proxy may come later than the first question. Until it is there
  // and initialized this does nothing and tries again next time; afterwards the flag keeps it from
  // subscribing twice.
  void Initialize() {
    auto* proxy = TechArtProxy::Instance();
    if (initialized || !proxy || !proxy->Initialized()) return;
    initialized = true;
    remoteConfigUpdated =
        proxy->RemoteConfigUpdated().Subscribe([this, proxy] { densities = proxy->GetDpiOverrides(); });
    // The subscription reports just later updates, so the present values are fetched here.
    densities = proxy->GetDpiOverrides();
  }
};

const engine::DeviceFacts& Facts() { return base::Context::Current().Get<engine::Device>().Facts(); }

}  // namespace

float QLXScreen::Dpi() {
  // Built at the first call and kept, because the table doesn't change.
  static const Densities densities = ListKnown();
  auto& overrides = base::Context::Current().Get<Overrides>();
  overrides.Initialize();
  const auto& facts = Facts();
  const auto told = overrides.densities.find(facts.model);
  // Values below 1 count as not set, which also keeps zero and negative overrides out of the
  // divisions by dpi. An override of 0 for "iPhone11,8" leaves the 326 of the table.
  if (told != overrides.densities.end() && told->second >= 1) return told->second;
  const auto found = densities.find(facts.model);
  return found != densities.end() ? found->second : facts.dpi;
}

float DeviceDisplay::Width() { return Facts().pixelSize.x; }
float DeviceDisplay::Height() { return Facts().pixelSize.y; }

}  // namespace ui
