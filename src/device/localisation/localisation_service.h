#pragma once
#include <functional>
#include <string>
#include <vector>

#include "device/i_localisation_service.h"
#include "engine/texts/texts.h"
#include "foundation/i_data_source.h"
#include "liveops/i_config_info.h"
#include "liveops/i_file_downloader.h"

namespace device {

class LocalisationService final : public ILocalisationService {
 public:
  explicit LocalisationService(engine::Texts& texts) : texts_(texts) {}

  std::string CurrentLanguageCode() const override { return texts_.CurrentLanguage(); }
  void SetCurrentLanguageCode(const std::string& code) { texts_.SetCurrentLanguage(code); }
  // Without disabled ones.
  std::vector<std::string> SupportedLanguageCodes() const;
  std::optional<std::string> GetTranslation(const std::string& key,
                                            const std::string& languageCode = {}) const override;

 private:
  engine::Texts& texts_;
};

// Where newer translations are; empty without any.
struct LocalizationConfigInfo : liveops::ConfigInfo {};
BOOST_DESCRIBE_STRUCT(LocalizationConfigInfo, (liveops::ConfigInfo), ())

// Tells whoever fetches translations where they are, each time the remote settings say so.
class HostLocalisationProxy {
 public:
  using Callback = std::function<void(const std::string& url)>;

  explicit HostLocalisationProxy(foundation::IDataSource<LocalizationConfigInfo>& source);
  void RegisterFetchedLocalizationUrl(Callback callback) { callback_ = std::move(callback); }

 private:
  Callback callback_;
  base::Subscription updated_;
};

// Puts fetched translations over those that came with the app: {"de": {"common.yes": "Ja"}}. The last ones stay for
// starts without a network. When the settings name none any more, they go with the end of the run.
class FetchedTexts {
 public:
  using Text = std::optional<std::string>;
  static constexpr auto StoredPath = "Localisation/FetchedTexts.json";

  FetchedTexts(engine::Texts& texts, HostLocalisationProxy& proxy, liveops::IFileDownloader& downloader,
               foundation::IMutableDataSource<Text>& stored);
  void Initialize();

 private:
  base::Task<> Fetch(std::string url);
  bool Add(const std::string& text);

  engine::Texts& texts_;
  HostLocalisationProxy& proxy_;
  liveops::IFileDownloader& downloader_;
  foundation::IMutableDataSource<Text>& stored_;
  std::string url_;  // the last one named
};

}  // namespace device
