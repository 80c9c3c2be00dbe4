/*
 * Looks up translations by key and language, and lays fetched tables over those already in the
 * texts. A url goes from the settings' update through the proxy's callback to Fetch, which
 * downloads, reads and adds the file. Initialize adds the stored text before it registers for
 * urls, so that newer tables land on top of it.
 */
#include "device/localisation/localisation_service.h"

#include <map>

#include "base/context.h"
#include "engine/storage/files.h"
#include "liveops/file_downloader.h"

namespace device {

std::vector<std::string> LocalisationService::SupportedLanguageCodes() const {
  std::vector<std::string> codes;
  for (const auto& language : texts_.Languages())
    if (!language.disabled) codes.push_back(language.code);
  return codes;
}

std::optional<std::string> LocalisationService::GetTranslation(const std::string& key,
                                                               const std::string& languageCode) const {
  const auto* language = texts_.FindLanguage(languageCode);
  // For "pt-BR" the hyphen is at 2, which leaves "pt". Without a hyphen find gives npos and substr
  // the whole code, so the same lookup just misses again.
  if (!language) language = texts_.FindLanguage(languageCode.substr(0, languageCode.find('-')));
  return texts_.Translate(key, {}, language ? language->code : "");
}

HostLocalisationProxy::HostLocalisationProxy(foundation::IDataSource<LocalizationConfigInfo>& source) {
  updated_ = source.Updated().Subscribe([this](const LocalizationConfigInfo& info) {
    if (callback_) callback_(info.url);
  });
}

FetchedTexts::FetchedTexts(engine::Texts& texts, HostLocalisationProxy& proxy, liveops::IFileDownloader& downloader,
                           foundation::IMutableDataSource<Text>& stored)
    : texts_(texts), proxy_(proxy), downloader_(downloader), stored_(stored) {}

void FetchedTexts::Initialize() {
  if (const auto text = stored_.Load().result) Add(*text);
  proxy_.RegisterFetchedLocalizationUrl([this](const std::string& url) { base::Detach(Fetch(url)); });
}

base::Task<> FetchedTexts::Fetch(std::string url) {
  // Set before the first wait, so that a download that ends late can see below that another url,
  // or an empty one, has replaced its own.
  url_ = url;
  if (url.empty()) co_return void(stored_.Save(std::nullopt));
  const auto path = co_await downloader_.Download(url);
  const auto text = path ? engine::ReadFile(*path) : std::nullopt;
  if (!text || url != url_) co_return;
  if (Add(*text)) {
    // Stored only once it could be read, so an unreadable file doesn't replace the last good one.
    stored_.Save(text);
  } else {
    liveops::ForgetDownload(downloader_, url);
  }
}

bool FetchedTexts::Add(const std::string& text) {
  const auto reading = base::ReadText<std::map<std::string, engine::Texts::Table>>(text);
  if (!reading) {
    base::Context::Current().Log().Error("The fetched translations can't be read: " + base::TextOf(reading.problems));
    return false;
  }
  for (const auto& [language, table] : reading.value) texts_.Add(language, table);
  return true;
}

}  // namespace device
