// Who the player is, and the game's settings.
#include <algorithm>
#include <cctype>

#include "backend/documents.h"
#include "backend/form.h"
#include "backend/services.h"
#include "backend/tokens.h"

namespace backend {

namespace {

using base::Json;

// Without braces, so that installBody can add members after these. Form checks the order too, so
// moving a line here changes which bodies are accepted.
const std::string aboutTheDevice = R"(
  "token|null": "text", "app_version": "text", "idfv": "text", "device_model": "text", "os": "text",
  "language_code": "text", "idfa": "text", "session_id": "integer",
  "screen": {"height": "text", "width": "text", "dpi": "number"}, "utc_offset": "text",
  "attribution": {"adjust": {"media_source|null": "text", "campaign|null": "text", "raw|null": {"*|null": "text"}}},
  "installed_applications": ["text"], "custom_attributes": {"*": "text"}, "install_mode": "text", "set_app_id": "text",
  "build_variant": "text", "ram_capacity": "integer"
)";
// Both forms are built from the text above when the program starts, so it has to be defined before
// them in this file.
const Form initBody("{" + aboutTheDevice + "}");
const Form installBody("{" + aboutTheDevice + R"(, "app_id": "text", "install_id": "text", "external_id": "text"})");

// The first part of the install id in capitals.
Json AccountOf(std::string installId) {
  // "3f2a-91bc" becomes "3F2A". Without a hyphen the whole id stays, as npos is larger than its
  // size.
  installId.resize(std::min(installId.find('-'), installId.size()));
  std::ranges::transform(installId, installId.begin(), [](unsigned char c) { return std::toupper(c); });
  return {{"public_id", installId}};
}

// They pay nothing, so they come only where nobody else has an ad.
void LeaveOnlyFilms(Json& ads) {
  ads.erase("interstitial_adslots");
  ads.erase("newcomers_cpm_restrictions");
  ads["ads_enable_rewarded_instead_interstitial"] = false;
}

// At the first start; at the third who said no is asked again.
void AskForNotifications(Json& popups) {
  // Puts the popup at the end of the order and replaces its conditions. The settings are read anew
  // for each answer, so the entries don't pile up.
  const auto askAt = [&popups](int appStart, const char* popup) {
    popups["order"].push_back(popup);
    popups["triggers"][popup]["conditions"] =
        Json::array({{{"app_starts", Json::array({appStart})}, {"game_starts", Json::array({0})}}});
  };
  askAt(1, "Allow_Notifications");
  askAt(3, "PushNotifications_Retry_OptIn");
}

// Those that came with the game: a fetched document replaces them whole.
Json Settings(const Options& options) {
  auto settings = ReadDocument(options.assets / "resources/RemoteConfig.json");
  // Any value of options.ads brings in the second document; "films" then trims it below. Without
  // one, an empty object leaves the settings as they are.
  const auto ads = options.ads ? ReadDocument(options.assets / "settings/remote_config_with_ads.json") : Json::object();
  if (!settings.is_object() || !ads.is_object()) return nullptr;  // the game keeps those that it has
  // Members of the ads document replace those of the same name whole, without merging what is
  // inside. The two changes below must come after this, or the document could overwrite them.
  settings.update(ads);
  if (options.ads == "films") LeaveOnlyFilms(settings["ad_remote_config"]);
  if (options.asksForNotifications) AskForNotifications(settings["popups"]);
  return settings;
}

Response InstallInit(const Request& request, const Options& options) {
  if (const auto problem = installBody.Mismatch(request.body)) return Malformed(*problem);
  // The form has made sure that the id is there and is a text, so it can be read without another
  // check.
  const auto installId = base::ParseJson(request.body).value["install_id"].get<std::string>();
  return Response::Json({{"account", AccountOf(installId)},
                         {"settings", Settings(options)},
                         {"token", Token{installId, request.now}.ToText()}});
}

Response Init(const Request& request, const Options& options) {
  if (const auto problem = initBody.Mismatch(request.body)) return Malformed(*problem);
  const auto token = base::ParseJson(request.body).value["token"];
  // The form allows a null token; it goes on as an empty text, and Token::Refuse decides about it.
  const auto text = token.is_null() ? "" : token.get<std::string>();
  if (const auto refusal = Token::Refuse(text, options)) return *refusal;
  // Parse's result is used unchecked. This relies on Refuse having turned down every text that
  // Parse can't read.
  return Response::Json({{"account", AccountOf(Token::Parse(text)->installId)}, {"settings", Settings(options)}});
}

}  // namespace

void AddGameServer(Server& server) {
  // The handlers keep a reference to the options, which must live as long as they do.
  const auto& options = server.Options();
  server.Serve("POST velmor.invalid/api/v4/install_init",
               [&options](const Request& request) { return InstallInit(request, options); });
  server.Serve("POST velmor.invalid/api/v4/init",
               [&options](const Request& request) { return Init(request, options); });
}

}  // namespace backend
