/*
 * Runs the client against a backend::Server inside the test and puts what it answers on the
 * engine's screen. The fixture fills the context, creates the client and waits for Init; a test
 * then sends a trigger or loads creatives, passes each to Show, and taps on parts of the popup.
 * Time and tasks move on only through the Step helpers, so whatever is awaited goes through
 * StepUntil.
 */
#include <gmock/gmock.h>

#include "backend/door.h"
#include "campaigns/creatives/lasting_creative_loader.h"
#include "campaigns/live_ops.h"
#include "campaigns/popups/basic_elements.h"
#include "campaigns/popups/process_delegate.h"
#include "engine/storage/resources.h"
#include "engine/testing/engine_test.h"
#include "engine/testing/scripted_web.h"
#include "engine/texts/texts.h"
#include "foundation/testing/persistent_folder.h"

namespace campaigns {
namespace {

// A host that agrees to everything: a video is ready and a purchase succeeds at once. Metadata and
// translations are empty, so the samples have to be shown without them.
struct Shopkeeper : ILiveOpsProcessDelegate {
  bool HasCachedRewardedVideo() override { return true; }
  base::Task<bool> MakePurchase(ShopItem) override { co_return true; }
  LiveOpsStoreProductMetadata GetStoreProductMetadata(const std::string&) override { return {}; }
  std::string GetTranslation(const std::string&) override { return {}; }
};

// The samples that the service has, on their whole way to the screen.
class SamplesTest : public engine::testing::EngineTest {
 protected:
  SamplesTest() {
    auto& context = GetContext();
    context.Set(std::make_shared<engine::Texts>("assets/texts"));
    context.Set<engine::IResources>(std::make_shared<engine::Resources>("assets/resources"));
    // The door asks for the time through a function, so it follows the test's clock instead of
    // keeping the time of its creation.
    context.Set<engine::IWeb>(
        std::make_shared<backend::Door>(web, std::make_shared<backend::Server>(), [this] { return Clock().UtcNow(); }));
    client = std::make_shared<LiveOps>(
        LiveOps::Setup{.appId = "com.velmor.game", .processDelegate = std::make_shared<Shopkeeper>()});
    StepUntil(client->Init("5b0c7e0e"));
  }
  // Runs while the web, the folder and the context are still there for the client to use.
  ~SamplesTest() override { client->Destroy(); }

  // Steps until the popup is up. The cast is to a reference, so a popup that is no engine
  // component throws std::bad_cast here.
  engine::SceneObject& Show(const CreativePtr& creative) {
    const auto popup = StepUntil(creative->ShowPopupAsync());
    return dynamic_cast<engine::Component&>(*popup).Object();
  }
  // On the part of the popup that has such a component.
  template <class T>
  void TapOnThe(engine::SceneObject& popup) {
    // The popup must have a T, since the result of FindBelow is used unchecked. Where a part may
    // be missing, the caller asks first, as ATriggerBringsAPopup does for the link button.
    StepFor(0.5);
    TapOn(popup.FindBelow<T>()->Object());
  }

  engine::testing::ScriptedWeb web;
  foundation::testing::PersistentFolder folder;
  std::shared_ptr<LiveOps> client;
};

TEST_F(SamplesTest, ATriggerBringsAPopup) {
  std::vector<std::string> links;
  client->appLinkInvoked.SubscribeForever([&](const std::string& link) { links.push_back(link); });
  for (const char* trigger : {"sample_picture", "sample_offer", "sample_quit", "sample_chain"}) {
    client->Trigger({trigger});
    // Starts listening after Trigger has returned, and so relies on the creative arriving in a
    // later step.
    const auto creative = StepUntil(base::Next(client->creativeReceived));
    auto& popup = Show(creative);
    // The link comes before the close button, which is looked up in the same popup and needs it to
    // be still there.
    if (popup.FindBelow<AppLinkButtonPopupComponent>()) TapOnThe<AppLinkButtonPopupComponent>(popup);
    TapOnThe<CreativeCloseComponent>(popup);
    EXPECT_TRUE(client->Creatives().empty()) << trigger;
  }
  // One link over all four rounds: a second sample with a link, or a tap that counts twice, would
  // fail here.
  EXPECT_EQ(links, std::vector<std::string>{"https://velmor.example/winter"});
}

TEST_F(SamplesTest, TheIconOfALastingOneAsksForItsPopup) {
  StepUntil(client->Trigger({"anything"}).task);
  StepUntil(base::Next(client->LastingCreativeLoader().lastingCreativeModelsAvailable));
  const auto all = StepUntil(client->LastingCreativeLoader().LoadLastingCreatives());
  ASSERT_EQ(all.size(), 1u);
  bool isAskedFor = false;
  // A tap on the icon merely raises this event. Opening the shop is left to the listener, which is
  // why the test shows ShopCreative itself.
  all[0]->creativeDisplayRequested.SubscribeForever([&] { isAskedFor = true; });
  TapOnThe<LiveOpsCreativeIconButtonComponent>(Show(all[0]->Icon()));
  EXPECT_TRUE(isAskedFor);
  Show(all[0]->ShopCreative());
}

TEST_F(SamplesTest, ThePiggyBankComesWithItsIcon) {
  const auto pair = StepUntil(client->LoadPiggyBankCreativesAsync());
  // ASSERT, because the next line reads the first element. The order matters too: the icon comes
  // first.
  ASSERT_EQ(pair.size(), 2u);
  EXPECT_EQ(pair[0]->Model().creativeType, ManifestCreativeType::PiggyIcon);
  for (const auto& creative : pair) Show(creative);
}

}  // namespace
}  // namespace campaigns
