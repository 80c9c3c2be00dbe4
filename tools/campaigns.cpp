// Draws what a campaign can show, without a display: the real client fetches each sample from the game's own servers.
// Beside the pictures lie the bundles as they would be put on a server, and what a layout can fill in each popup.
//
//   campaigns [<width>x<height>] [<language>] <folder>
//
// The folder "without_a_shop" shows the same as this game does, which sells nothing for money.

#include "backend/campaigns.h"

#include <iostream>

#include "ads/no_ads.h"
#include "backend/door.h"
#include "campaigns/creatives/lasting_creative_loader.h"
#include "campaigns/files/popup_types.h"
#include "campaigns/live_ops.h"
#include "campaigns/live_ops_process_delegate.h"
#include "campaigns/popups/gift_chain.h"
#include "campaigns/popups/live_ops_popup_component.h"
#include "campaigns/register_components.h"
#include "campaigns/requests/request_builder.h"
#include "engine/scene/bundle.h"
#include "engine/storage/files.h"
#include "engine/ui/canvas.h"
#include "engine/ui/picture.h"
#include "engine/web/web.h"
#include "film.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/persistent_folder.h"
#include "studio.h"
#include "ui/localization_utils.h"
#include "ui/register_components.h"

namespace {

using base::DateTime;

// Plays through sample campaigns in a real client and keeps a still picture of each, then writes
// the bundles and their popup manifests. main supplies a clock that is set by hand; Draw puts a
// backend in the same process behind the web service, builds one engine and runs an Exhibition
// twice, with different shops. An Exhibition sets the day, triggers a campaign, steps the engine
// until the client has loaded it, and films its popup. Backend and client must agree on the date,
// so both are given the same clock.
const auto thursday = DateTime::Utc(2027, 1, 7, 18, 30);

// Sells whatever it is asked for.
class SampleShop final : public campaigns::ILiveOpsProcessDelegate {
 public:
  bool HasCachedRewardedVideo() override { return true; }
  base::Task<bool> MakePurchase(campaigns::ShopItem) override { return base::Task<bool>::FromResult(true); }
  campaigns::LiveOpsStoreProductMetadata GetStoreProductMetadata(const std::string& product) override {
    const auto price = base::Decimal::Of(PriceOf(product));
    // The language decides where the currency sign goes: "1.99" becomes "€1.99" and "1,99" becomes
    // "1,99 €". These prices are far below a thousand, so a comma can only be the decimal one.
    const auto number = ui::LocalizationUtils::GetLocalizedNumber(price, "F2");
    return {number.find(',') == number.npos ? "€" + number : number + " €", price, "EUR"};
  }
  std::string GetTranslation(const std::string&) override { return {}; }

 private:
  // Only the ending of the product's name counts, and a name with neither ending costs 1.99.
  static std::string_view PriceOf(const std::string& product) {
    if (product.ends_with(".gift")) return "0.99";
    return product.ends_with(".long_evening") ? "2.99" : "1.99";
  }
};

// One client and all that it is given to show.
class Exhibition {
 public:
  Exhibition(engine::Engine& engine, base::ManualClock& clock,
             std::shared_ptr<campaigns::ILiveOpsProcessDelegate> processDelegate, const std::filesystem::path& folder)
      : engine_(engine),
        clock_(clock),
        film_(engine, folder),
        liveOps_(std::make_shared<campaigns::LiveOps>(
            campaigns::LiveOps::Setup{.appId = "com.velmor.game", .processDelegate = std::move(processDelegate)})) {
    // Must come before Init, so that the client starts on the sample day. It also takes the clock
    // back for the second exhibition, as the first one leaves it two days later.
    clock_.Set(thursday);
    // Nobody waits for Init here; it goes on during the frames that the first StepUntil makes.
    Detach(liveOps_->Init("00000000-0000-4000-8000-000000000024"));
  }
  ~Exhibition() { liveOps_->Destroy(); }

  // The clock only moves forward in here, from Thursday to Saturday. The piggy bank is taken on
  // the first and on the last of these days, under two names, to show how it has changed.
  void Shoot() {
    ShootCampaign("picture", "CampaignPicture");
    ShootCampaign("offer", "CampaignOffer");
    ShootCampaign("quit", "CampaignOffer_quit");
    ShootPiggyBank("CampaignPiggyBank");
    clock_.Set(thursday.AddDays(1));
    ShootCampaign("chain", "CampaignChain", 2);
    clock_.Set(thursday.AddDays(2));
    ShootPiggyBank("CampaignPiggyBank_full");
    ShootLastingCreative();
  }

 private:
  void ShootCampaign(const std::string& trigger, const std::string& name, int purchases = 0) {
    liveOps_->Trigger({"sample_" + trigger});
    // Waits for any creative at all and then takes the front one, so an earlier campaign must have
    // left the list before the next is triggered.
    StepUntil([this] { return !liveOps_->Creatives().empty(); });
    Shoot(*liveOps_->Creatives().front(), name, purchases);
  }

  void ShootPiggyBank(const std::string& name) {
    // The loader's list has the icon first and the popup second; `at` throws if either is absent.
    const auto pair = WaitFor(liveOps_->LoadPiggyBankCreativesAsync());
    Shoot(*pair.at(0), name + "Icon");
    Shoot(*pair.at(1), name);
  }

  void ShootLastingCreative() {
    for (const auto& lasting : WaitFor(liveOps_->LastingCreativeLoader().LoadLastingCreatives())) {
      Shoot(*lasting->Icon(), "CampaignIcon");
      Shoot(*lasting->ShopCreative(), "CampaignShop");
    }
  }

  // After so many of the offers in its chain have been bought.
  void Shoot(campaigns::Creative& creative, const std::string& name, int purchases = 0) {
    const auto popup = WaitFor(creative.ShowPopupAsync());
    // The cast to a reference throws when the popup is no component, which is better here than a
    // picture of nothing.
    auto& object = dynamic_cast<engine::Component&>(*popup).Object();
    // Each purchase gets half a second of frames to move the chain on, and the component is looked
    // up again for the next one. With 2 the picture shows the chain after two purchases.
    for (; purchases; --purchases) {
      object.FindBelow<campaigns::SequentialOfferComponent>()->liveOpsOfferContainerPopupComponent->OnBuyOfferUI();
      film_.Step(0.5);
    }
    // Lets the opening movement finish, so that the still shows the popup at rest.
    film_.Step(1);
    film_.Still(name);
    creative.Close();
    film_.Step(0.2);  // its popup fades, and still asks the client meanwhile
  }

  template <class T>
  T WaitFor(base::Task<T> task) {
    // Frames have to go on while waiting, as this thread is also the one that steps the engine;
    // blocking on the task would stop both.
    StepUntil([&] { return task.IsCompleted(); });
    return task.Result();
  }
  // Asks before the first step, so something that is ready already costs no frame.
  void StepUntil(const std::function<bool()>& isReady) {
    // In frames, at sixty a second: 60 × 60 = 3600. The limit turns a campaign that never arrives
    // into an error instead of an endless run.
    constexpr int aMinute = 3600;
    for (int frame = 0; !isReady(); ++frame) {
      if (frame == aMinute) throw std::runtime_error("the servers never brought it");
      engine_.Step();
    }
  }

  // Declared first, so it is there before the client is made and goes only after the client has
  // gone.
  const foundation::testing::PersistentFolder persistentFolder_;
  engine::Engine& engine_;
  base::ManualClock& clock_;
  Film film_;
  std::shared_ptr<campaigns::LiveOps> liveOps_;
};

// ---- For whoever runs a server

void WriteManifests(const std::string& file, const std::string& bundle, const std::filesystem::path& folder) {
  const auto templates = engine::OpenBundle(bundle, campaigns::PopupTypes());
  // Names the bundle's own manifest: "gifts.json" has the stem "gifts" and so belongs to
  // "gifts.manifest.json".
  const auto stem = std::filesystem::path(file).stem().string();
  // The text is parsed a second time just for the names of its templates; the opened bundle then
  // gives the prototype for each name.
  const auto contents = base::ParseJson(bundle).value;
  for (const auto& [name, tree] : contents["templates"].items()) {
    const auto* popup = templates->Prototype(name).Find<campaigns::LiveOpsPopupComponent>();
    if (!popup) continue;  // only a part of one
    campaigns::PopupManifest manifest;
    manifest.name = name;
    manifest.type = popup->creativeType;
    // The preview carries the template's name, as the manifest file does, so the two can be
    // matched by name.
    manifest.previewFileName = name + ".png";
    manifest.layout = popup->GetLayout();
    manifest.bundles.files = {{campaigns::FilePlatformType::Android, file, stem + ".manifest.json"}};
    manifest.minSupportedVersion = campaigns::LiveOpsVersion::Version;
    engine::WriteFile(folder / (name + ".json"), base::WriteText(manifest, {.indented = true}));
  }
}

void WriteBundles(const std::filesystem::path& folder) {
  // A relative path, so the tool has to be started from the folder that contains assets.
  backend::Campaigns campaigns("assets/campaigns");
  for (const auto& [file, text] : campaigns.BundleFiles()) {
    engine::WriteFile(folder / file, text);
    // Every file is copied, but only the bundles themselves can be opened for their popups; a
    // bundle's manifest has no templates.
    if (!file.ends_with(".manifest.json")) WriteManifests(file, text, folder);
  }
}

// ---- The room for it

void MakeTable(engine::Engine& engine) {
  // Made once, since both exhibitions share the engine and its scene.
  auto& table = engine.Scene().Root().AddChild("Table");
  table.SetRectInParent(engine::RectPlacement::Filling());
  table.Add<engine::Canvas>();
  table.Add<engine::Picture>().sprite = engine.Graphics().Art().Get("parts/surfaces/table");
}

void Draw(const Studio& studio, base::ManualClock& clock) {
  auto& context = base::Context::Current();
  // Set before the engine and the clients exist, so that they find the Door when they ask for the
  // web. The Door receives the web service that was there until now, and a function that reads the
  // clock by reference; main keeps that clock alive beyond Draw.
  context.Set<engine::IWeb>(std::make_shared<backend::Door>(
      context.Get<engine::Web>(), std::make_shared<backend::Server>(), [&clock] { return clock.UtcNow(); }));

  engine::Engine engine(studio.EngineOptions());
  ui::RegisterComponents(engine.Types());
  campaigns::RegisterComponents(engine.Types());
  MakeTable(engine);

  const std::filesystem::path folder = studio.words[0];
  // A temporary, so its client is destroyed at the end of this statement, before the second one
  // starts in the same engine.
  Exhibition(engine, clock, std::make_shared<SampleShop>(), folder).Shoot();
  const ads::NoAds ads;
  Exhibition(engine, clock,
             std::make_shared<campaigns::LiveOpsProcessDelegate>(ads, foundation::LoggerFactory::Default().GetLogger()),
             folder / "without_a_shop")
      .Shoot();
  WriteBundles(folder);
}

}  // namespace

int main(int count, char** arguments) {
  const auto clock = std::make_shared<base::ManualClock>();
  // Without workers everything arrives after the same number of frames.
  Studio studio(count, arguments, {.clock = clock, .random = {}, .workers = 0});
  if (studio.words.size() != 1) {
    std::cerr << "campaigns [<width>x<height>] [<language>] <folder>\n";
    return 2;
  }
  studio.AddBars();
  Draw(studio, *clock);
}
