#include <gmock/gmock.h>

#include "backend/campaigns.h"
#include "backend/door.h"
#include "campaigns/data_cache.h"
#include "campaigns/live_ops_creatives.h"
#include "campaigns/popups/basic_elements.h"
#include "campaigns/triggers/triggers_facade.h"
#include "engine/testing/engine_test.h"
#include "engine/testing/scripted_web.h"
#include "engine/texts/texts.h"
#include "foundation/testing/persistent_folder.h"

namespace campaigns {
namespace {

using ::testing::ElementsAre;

struct Triggers : ITriggersFacade {
  TriggerRequest SendTrigger(Trigger trigger) override {
    sent.push_back(trigger.key);
    return {base::Task<>::FromResult()};
  }
  std::vector<TriggerRequest> SendTriggers(std::vector<Trigger>) override { return {}; }

  std::vector<std::string> sent;
};

struct Host : ILiveOpsProcessDelegate {
  bool HasCachedRewardedVideo() override { return true; }
  base::Task<bool> MakePurchase(ShopItem) override { co_return true; }
  LiveOpsStoreProductMetadata GetStoreProductMetadata(const std::string&) override { return {}; }
  std::string GetTranslation(const std::string&) override { return {}; }
};

struct Client : base::Kept {
  EngineLiveOpsLogger logger{false};
  Triggers triggers;
  std::string openedLink;
  LiveOpsCreatives creatives{*this,
                             logger,
                             triggers,
                             {.processDelegate = std::make_shared<Host>(),
                              .openAppLink = [this](const std::string& link) { openedLink = link; }}};
};

// The samples of the service, on their whole way from its answers to the screen.
class SamplesTest : public engine::testing::EngineTest {
 protected:
  SamplesTest() {
    GetContext().Set(std::make_shared<engine::Texts>("assets/texts"));
    const auto door =
        std::make_shared<backend::Door>(web, std::make_shared<backend::Server>(), [this] { return Clock().UtcNow(); });
    GetContext().Set<engine::IWeb>(door);
    client = std::make_shared<Client>();
  }
  ~SamplesTest() override { client->Destroy(); }

  template <class T>
  T Sample(const std::string& name) {
    return JSON::Deserialize<T>(base::WriteJson(samples.Sample(name, Clock().UtcNow())));
  }
  engine::SceneObject& Show(const CreativePtr& creative) {
    const auto popup = StepUntil(creative->ShowPopupAsync());
    return dynamic_cast<engine::Component&>(*popup).Object();
  }
  template <class T>
  void TapOnThe(engine::SceneObject& popup) {
    Step();
    TapOn(popup.FindBelow<T>()->Object());
  }

  engine::testing::ScriptedWeb web;
  backend::Campaigns samples{"assets/campaigns"};
  foundation::testing::PersistentFolder folder;
  std::shared_ptr<Client> client;
};

TEST_F(SamplesTest, CampaignsCanBeSeenAndClosed) {
  LiveOpsCampaignsResponse answer;
  for (const char* name : {"sample_picture", "sample_offer", "sample_quit", "sample_chain"})
    answer.creatives.push_back(Sample<CreativeModel>(name));
  client->creatives.Distribute(answer);
  auto& container = client->creatives.Campaigns();
  StepUntil([&] { return container.Creatives().size() == 4; });

  auto& picture = Show(container.Creatives()[0]);
  TapOnThe<AppLinkButtonPopupComponent>(picture);
  EXPECT_EQ(client->openedLink, "https://velmor.example/winter");
  for (const auto& creative : container.Creatives()) TapOnThe<CreativeCloseComponent>(Show(creative));
  EXPECT_TRUE(container.Creatives().empty());
  EXPECT_EQ(client->triggers.sent, std::vector<std::string>(5, "creative_action"));
}

TEST_F(SamplesTest, TheIconOfALastingOneAsksForItsPopup) {
  client->creatives.Distribute(
      {.creatives = {}, .lastingCreatives = {{Sample<LastingCreativeModel>("lasting_creative")}}});
  const auto all = StepUntil(client->creatives.LastingCreativeLoader().LoadLastingCreatives());
  ASSERT_EQ(all.size(), 1u);
  bool isAskedFor = false;
  all[0]->creativeDisplayRequested.SubscribeForever([&] { isAskedFor = true; });
  TapOnThe<LiveOpsCreativeIconButtonComponent>(Show(all[0]->Icon()));
  EXPECT_TRUE(isAskedFor);
  Show(all[0]->ShopCreative());
}

TEST_F(SamplesTest, ThePiggyBankComesWithItsIcon) {
  const auto pair = client->creatives.PiggyBanks().GetPiggyCreatives();
  auto piggyBank = Sample<PiggyBankModel>("piggy_bank");
  piggyBank.piggyBankOptIn.required = true;
  client->creatives.Distribute(piggyBank);
  ASSERT_EQ(StepUntil(pair).size(), 2u);
  for (const auto& creative : pair.Result()) Show(creative);
  EXPECT_TRUE(StepUntil(pair)[1]->Model().layout.size() > 1);
}

}  // namespace
}  // namespace campaigns
