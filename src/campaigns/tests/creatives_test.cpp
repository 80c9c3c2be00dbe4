/*
 * Follows creatives from the models in an answer to popups that can be shown, without real files
 * or pictures from the web. A model goes into a processor's queue, Files and File stand for its
 * download, and the finished creative lands in the container that the processor was made for.
 * Client holds one set of these parts, and Restart replaces it while the folder stays, so whatever
 * is found afterwards was read from disk. The address and the name of a model decide how it fares:
 * "broken" has no file, "Missing" fails to load and "Torn" fails when shown.
 */
#include <gmock/gmock.h>

#include <set>

#include "base/waits.h"
#include "campaigns/creatives/cache_creatives_container_proxy.h"
#include "campaigns/creatives/creative_processor.h"
#include "campaigns/creatives/lasting_creative_loader.h"
#include "campaigns/live_ops_creatives.h"
#include "campaigns/popups/layout_interactivity.h"
#include "campaigns/popups/process_delegate.h"
#include "campaigns/triggers/triggers_facade.h"
#include "engine/testing/engine_test.h"
#include "engine/testing/scripted_web.h"
#include "foundation/testing/persistent_folder.h"

namespace campaigns {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

// Fails for "Torn" only after its object is already in the scene, so there is something to clear
// away.
struct Popup : engine::Component, ILiveOpsPopup {
  void Show(const CreativeModel& model, std::shared_ptr<ILayoutInteractivity>, ILiveOpsProcessDelegate&,
            ILiveOpsLogger&) override {
    if (model.internalName == "Torn") throw std::runtime_error("torn");
  }
};

struct File : ILiveOpsFile {
  base::Task<PopupTemplate> LoadAsync(std::string popupName) override {
    // Waiting a frame keeps a load unfinished when the call returns, so that tests can start a
    // second one beside it.
    co_await base::NextFrame();
    if (popupName == "Missing") throw std::runtime_error("no such popup");
    co_return [popupName](engine::SceneObject& parent) -> engine::SceneObject& {
      auto& root = parent.AddChild(popupName);
      root.Add<Popup>();
      return root;
    };
  }
};

// Has a file for every address but "broken".
struct Files : ILiveOpsFileDownloader {
  base::Task<std::shared_ptr<ILiveOpsFile>> DownloadFileAsync(DownloadFileModel model) override {
    co_await base::NextFrame();
    // A failed download is a null file and not an exception.
    if (model.assetBundle.assetBundleUrl == "broken") co_return nullptr;
    co_return std::make_shared<File>();
  }
};

struct Host : ILiveOpsProcessDelegate {
  bool HasCachedRewardedVideo() override { return false; }
  base::Task<bool> MakePurchase(ShopItem) override { co_return false; }
  LiveOpsStoreProductMetadata GetStoreProductMetadata(const std::string&) override { return {}; }
  std::string GetTranslation(const std::string&) override { return {}; }
};

// All between an answer and its creatives, for one run of the program.
struct Client : base::Kept {
  CreativeProcessor ProcessorFor(ICreativeContainer& container) {
    return {*this, files, pictures, {host, logger}, [](const auto&) { return nullptr; }, container};
  }

  // The order of these members matters: the processors and the loader are built from references to
  // those above them, and members are initialised from top to bottom.
  EngineLiveOpsLogger logger{false};
  Files files;
  Host host;
  PictureLoader pictures{*this, logger};
  SequentialOffersPositions positions{logger};
  CreativeContainer creatives;
  CreativeProcessor processor = ProcessorFor(creatives);
  PiggyBankCreativeContainer piggyBanks;
  CreativeProcessor piggyBankProcessor = ProcessorFor(piggyBanks);
  LastingCreativeContainer lastingCreatives{*this, logger};
  CreativeProcessor lastingCreativeProcessor = ProcessorFor(lastingCreatives);
  LastingCreativeLoader loader{*this, lastingCreatives, lastingCreativeProcessor, positions, logger};
};

// The address is read by Files alone, so anything but "broken" will do; some tests use it as the
// name too.
CreativeModel Model(std::string name, std::string url = "whole") {
  CreativeModel model;
  model.internalName = std::move(name);
  model.downloadFileModel.assetBundle.assetBundleUrl = std::move(url);
  return model;
}

CreativeModel Chain(std::int32_t id, int offers = 1) {
  auto model = Model("Chain");
  model.id = id;
  // The 9 is a position as a server might send it. It differs from the positions that the tests
  // expect, so one that was not overwritten would be noticed.
  SequentialOffersLayoutValue value{9, std::vector<OfferContainerLayoutValue>(std::size_t(offers))};
  for (auto& offer : value.offers) offer.label = "chained";
  model.layout.emplace_back(ElementLayout<SequentialOffersLayoutValue>{"offers", value});
  return model;
}

// Needs the chain as the first element of the layout: at() throws on an empty layout, and get() on
// an element of another type.
std::uint32_t PositionIn(const CreativeModel& model) {
  return std::get<ElementLayout<SequentialOffersLayoutValue>>(model.layout.at(0)).value->currentPosition;
}

// The address concerns only the main creative; the icon can always be fetched. The chain's own id
// stays 0 and the icon gets no configRef, so a test can see that both are taken over from the
// lasting model.
LastingCreativeModel Lasting(std::uint32_t id, std::string url = "whole") {
  LastingCreativeModel model;
  model.id = id;
  model.configRef = "winter";
  model.creativeModel = Chain(0);
  model.creativeModel->downloadFileModel.assetBundle.assetBundleUrl = std::move(url);
  model.iconCreativeModel = Model("Icon");
  return model;
}

// A null creative becomes "none", as half of a pair may be missing.
std::vector<std::string> Names(const std::vector<CreativePtr>& creatives) {
  std::vector<std::string> names;
  for (const auto& creative : creatives) names.push_back(creative ? creative->Model().internalName : "none");
  return names;
}

class CreativesTest : public engine::testing::EngineTest {
 protected:
  CreativesTest() {
    GetContext().Set<engine::IWeb>(std::make_shared<engine::testing::ScriptedWeb>());
    Restart();
  }
  ~CreativesTest() override { client->Destroy(); }

  // The old client is destroyed before the new one is made, so two never share the folder. Context
  // and scene stay as they are.
  void Restart() {
    if (client) client->Destroy();
    client = std::make_shared<Client>();
  }
  void Process(CreativeModel model) { client->processor.ProcessCreativeModel(std::make_shared<CreativeModel>(model)); }
  // Waits until the queue is empty and takes the newest creative. The model must therefore have a
  // file: after a broken one back() would give an older creative, or be undefined on an empty
  // container.
  CreativePtr Make(CreativeModel model) {
    Process(std::move(model));
    StepUntil([&] { return client->processor.CreativeModelsQueue().empty(); });
    return client->creatives.Creatives().back();
  }
  std::vector<std::uint32_t> LoadedIds() {
    std::vector<std::uint32_t> ids;
    for (const auto& lasting : StepUntil(client->loader.LoadLastingCreatives())) ids.push_back(lasting->Model().id);
    return ids;
  }

  foundation::testing::PersistentFolder folder;
  std::shared_ptr<Client> client;
};

// ---- One creative

TEST_F(CreativesTest, CreativesComeInTheOrderOfTheirModels) {
  // Each download takes a frame, so nothing is there right after queueing. The broken one leaves
  // no gap and doesn't hold up the one behind it.
  for (const char* url : {"whole", "broken", "whole"}) Process(Model(url, url));
  EXPECT_THAT(client->creatives.Creatives(), IsEmpty());
  StepUntil([&] { return client->processor.CreativeModelsQueue().empty(); });
  EXPECT_THAT(Names(client->creatives.Creatives()), ElementsAre("whole", "whole"));
}

TEST_F(CreativesTest, APopupIsOpenOnceAndClosesForGood) {
  const auto creative = Make(Model("Offer"));
  int displayed = 0;
  creative->displayed.SubscribeForever([&] { ++displayed; });
  // The second call comes while the first still loads. It joins it, so both get the same popup and
  // displayed is raised once.
  const auto first = creative->ShowPopupAsync(), second = creative->ShowPopupAsync();
  const auto popup = StepUntil(second);
  EXPECT_TRUE(popup && first.Result() == popup);
  EXPECT_EQ(displayed, 1);

  popup->closed();
  StepFor(0.2);
  // The reference turns false when its object is destroyed, so this checks the popup as well as
  // the scene.
  EXPECT_FALSE(popup || GetScene().FindObject("Offer"));
  EXPECT_THAT(client->creatives.Creatives(), IsEmpty());
  // A closed creative still answers, but with no popup.
  EXPECT_FALSE(StepUntil(creative->ShowPopupAsync()));
}

TEST_F(CreativesTest, ClosesWithItsPopupThoughNobodyHoldsIt) {
  auto creative = Make(Model("Offer"));
  const auto popup = StepUntil(creative->ShowPopupAsync());
  // The exchange takes the test's own pointer away, and the temporary keeps the creative alive
  // until the call is over. After that neither the test nor the container holds it, and closing
  // must still work.
  client->creatives.ReleaseCreative(*std::exchange(creative, nullptr));
  popup->closed();
  Step();
  EXPECT_FALSE(popup);
}

TEST_F(CreativesTest, APopupThatFailsLeavesNothingBehind) {
  ExpectException("torn");
  ExpectException("no such popup");
  // "Missing" fails while loading and "Torn" only in Show, after its object was added. Both must
  // end alike: a null popup, a line in the log and no object in the scene.
  for (const char* name : {"Torn", "Missing"}) {
    const auto creative = Make(Model(name));
    StepUntil(creative->PreLoadPopupAsync());
    EXPECT_FALSE(StepUntil(creative->ShowPopupAsync()));
    Step();
    EXPECT_FALSE(GetScene().FindObject(name));
    EXPECT_TRUE(GetContext().Log().Contains("Failed to instantiate popup \"" + std::string(name) + "\""));
    creative->Close();
  }
  EXPECT_THAT(client->creatives.Creatives(), IsEmpty());
}

TEST_F(CreativesTest, ListsTheOffersOfChainsFirst) {
  auto model = Chain(1, 3);
  model.layout.insert(model.layout.begin(), ElementLayout<OfferContainerLayoutValue>{"offer", {{}}});
  const auto offers = Make(model)->GetOffers();
  // Three offers of the chain and the single one placed before it in the layout.
  ASSERT_EQ(offers.size(), 4u);
  EXPECT_EQ(offers[0].label + offers[3].label, "chained");
}

TEST_F(CreativesTest, WritesDownWhatWasNeverShown) {
  FileDataCache<CreativesCache> cache(client->logger, folder.Path() / "creatives.json");
  CreativeContainer container;
  CacheCreativesContainerProxy proxy(container, cache);
  // Make also leaves these in the client's own container; the proxy wraps a separate one and
  // writes to the cache.
  for (const int id : {1, 2, 3}) proxy.EnqueueCreative(Make(Chain(id)));
  // Showing the second takes it out of the file, which leaves the ids 1 and 3, so index 1 holds 3.
  StepUntil(proxy.Creatives()[1]->ShowPopupAsync());
  const auto undisplayed = cache.LoadData()->creatives;
  ASSERT_EQ(undisplayed.size(), 2u);
  EXPECT_EQ(undisplayed[1].id, 3);
}

// ---- Piggy banks

TEST_F(CreativesTest, APiggyBankIsAPairOrNothing) {
  const auto process = [&](const char* url) {
    client->piggyBankProcessor.ProcessCreativeModel(std::make_shared<CreativeModel>(Model(url, url)));
  };
  // All three requests are made before there is a model, and are served in the order in which they
  // were made.
  const auto first = client->piggyBanks.GetPiggyCreatives(), second = client->piggyBanks.GetPiggyCreatives(),
             third = client->piggyBanks.GetPiggyCreatives();
  // Taken two at a time, icon before bank: icon and bank fill the first request, a broken icon and
  // a bank the second, and two broken ones give the third an empty list. "unexpected" comes when
  // no request is left and doesn't enter the container.
  for (const char* url : {"icon", "bank", "broken", "bank", "broken", "broken", "unexpected"}) process(url);
  EXPECT_THAT(Names(StepUntil(first)), ElementsAre("icon", "bank"));
  EXPECT_THAT(Names(StepUntil(second)), ElementsAre("none", "bank"));
  EXPECT_THAT(StepUntil(third), IsEmpty());
  StepUntil([&] { return client->piggyBankProcessor.CreativeModelsQueue().empty(); });
  EXPECT_THAT(Names(client->piggyBanks.Creatives()), ElementsAre("icon", "bank", "bank"));
  for (const auto& creative : client->piggyBanks.Creatives()) creative->Close();
  EXPECT_THAT(client->piggyBanks.Creatives(), IsEmpty());
}

TEST_F(CreativesTest, ARefusalWaitsForThePiggyBankBeforeIt) {
  struct Nobody : ITriggersFacade {
    TriggerRequest SendTrigger(Trigger) override { return {base::Task<>::FromResult()}; }
    std::vector<TriggerRequest> SendTriggers(std::vector<Trigger>) override { return {}; }
  } nobody;
  LiveOpsCreatives creatives(*client, client->logger, nobody,
                             {std::make_shared<Host>(), {}, InstantiateAboveAll, std::make_shared<Files>()});
  const auto first = creatives.PiggyBanks().GetPiggyCreatives(), second = creatives.PiggyBanks().GetPiggyCreatives();
  PiggyBankModel model;
  model.piggyIconCreativeModel = Model("icon");
  model.piggyCreativeModel = Model("bank");
  creatives.Distribute(model);
  // A refusal has nothing to download and could be answered at once, but the pair before it still
  // needs frames. If it didn't wait, it would go to the first request and the pair to the second.
  creatives.Distribute(std::optional<PiggyBankModel>());
  EXPECT_THAT(Names(StepUntil(first)), ElementsAre("icon", "bank"));
  EXPECT_THAT(StepUntil(second), IsEmpty());
}

// ---- Lasting creatives

TEST_F(CreativesTest, LastingCreativesAreThereAfterAKill) {
  EXPECT_THAT(LoadedIds(), IsEmpty());
  const LiveOpsCampaignsResponse answer{.creatives = {}, .lastingCreatives = {{Lasting(1), Lasting(2)}}};
  client->loader.Distribute(answer);
  // No frame passes after Distribute, so the answer must be on disk by the time the client ends.
  Restart();
  EXPECT_THAT(LoadedIds(), ElementsAre(1, 2));
  const auto& first = *client->lastingCreatives.LastingCreatives()[0];
  // Made with id 0 and without a configRef: both values come from the lasting model.
  EXPECT_EQ(first.Creative()->Model().id, 1);
  EXPECT_EQ(first.Icon()->Model().configRef, "winter");
  EXPECT_FALSE(first.ShopCreative());

  client->loader.Distribute(answer);
  // An answer without lasting creatives leaves those of this run alone, yet it replaces the file.
  // The next run therefore starts with none.
  client->loader.Distribute({});
  EXPECT_THAT(LoadedIds(), ElementsAre(1, 2)) << "an answer that doesn't speak of them";
  Restart();
  EXPECT_THAT(LoadedIds(), IsEmpty()) << "but the file holds the last answer whole";
}

TEST_F(CreativesTest, AFailedOneIsLeftOutAndLoadsWaitForEachOther) {
  client->loader.Distribute({.creatives = {}, .lastingCreatives = {{Lasting(1), Lasting(2, "broken"), Lasting(3)}}});
  // Both loads begin before a frame has passed. The second stays incomplete when the first is
  // done, so they run one after the other.
  const auto first = client->loader.LoadLastingCreatives(), second = client->loader.LoadLastingCreatives();
  EXPECT_EQ(StepUntil(first).size(), 2u);
  EXPECT_FALSE(second.IsCompleted());
  EXPECT_EQ(StepUntil(second).size(), 2u);
  // The second load replaces what the first put into the container and adds nothing to it: two
  // lasting creatives, each with a main creative and an icon, make four.
  EXPECT_EQ(client->lastingCreatives.LastingCreatives(), second.Result());
  EXPECT_EQ(client->lastingCreatives.Creatives().size(), 4u);

  // Closing only the icon is enough to remove the lasting creative it belongs to.
  second.Result()[0]->Icon()->Close();
  EXPECT_EQ(client->lastingCreatives.LastingCreatives().size(), 1u) << "it goes as a whole";
  base::Detach(client->loader.LoadLastingCreatives());  // leaves nothing behind when the client ends first
}

TEST_F(CreativesTest, APictureThatCantBeReadCostsOnlyItsOwnCreative) {
  // A folder in the place of the picture makes reading it fail with an exception, which is a
  // different case from a picture that isn't there.
  engine::MakeFolder(folder.Path() / "LiveOps/Pictures/evening.png");
  ExpectException("read the file");
  auto damaged = Lasting(1);
  // The damaged picture is in the icon only, yet the whole of the first lasting creative is left
  // out. The second must still load.
  damaged.iconCreativeModel->layout.emplace_back(
      ElementLayout<PictureLayoutValue>{"picture", {{"https://a/evening.png", nullptr}}});
  client->loader.Distribute({.creatives = {}, .lastingCreatives = {{damaged, Lasting(2)}}});
  EXPECT_THAT(LoadedIds(), ElementsAre(2));
}

TEST_F(CreativesTest, ExpiresOnceItsTimeIsOver) {
  // The first is over by a second, the next two have a minute left, and the fourth has no end set.
  const auto now = std::uint32_t(Clock().UtcNow().UnixSeconds());
  auto over = Lasting(1), open = Lasting(2), closed = Lasting(3), endless = Lasting(4);
  over.validTo = now - 1;
  open.validTo = closed.validTo = now + 60;
  client->loader.Distribute({.creatives = {}, .lastingCreatives = {{over, open, closed, endless}}});
  const auto all = StepUntil(client->loader.LoadLastingCreatives());
  const auto expired = [&] {
    // One character for each, in the order of the answer, so a single comparison covers all four.
    std::string text;
    for (const auto& lasting : all) text += lasting->IsExpired() ? 'x' : '-';
    return text;
  };
  EXPECT_EQ(expired(), "x---");
  // Closed before its time is up, so it doesn't expire later along with the second, which has the
  // same end.
  all[2]->Creative()->Close();
  StepFor(59);
  EXPECT_EQ(expired(), "x---");
  // The 60 seconds are counted from before the loading, so after 59 the end is still ahead and one
  // more second passes it.
  StepFor(1);
  EXPECT_EQ(expired(), "xx--");
}

// ---- Positions in chains

TEST_F(CreativesTest, RemembersThePlaceInAChainUntilItsCampaignIsOver) {
  const auto now = std::uint32_t(Clock().UtcNow().UnixSeconds());
  LiveOpsCampaignsResponse answer{.creatives = {Chain(5)}, .lastingCreatives = {{Lasting(7)}}};
  answer.lastingCreatives->at(0).validTo = now + 60;
  // Populates the same answer again each time, so what the previous call wrote into it must be
  // overwritten.
  const auto positions = [&] {
    client->positions.Populate(answer);
    return std::pair(PositionIn(answer.creatives[0]), PositionIn(*answer.lastingCreatives->at(0).creativeModel));
  };
  EXPECT_EQ(positions(), std::pair(0u, 0u)) << "whatever the server thinks";
  // 5 moves on twice and 7 once, which gives 2 and 1 after the restart. 8 is in no answer and does
  // no harm. The lasting chain is counted under 7, the id of the lasting creative, and not under
  // that of its model.
  for (const int id : {5, 5, 7, 8}) client->positions.IncrementPosition(id);
  Restart();
  EXPECT_EQ(positions(), std::pair(2u, 1u));

  client->loader.Distribute({.creatives = {}, .lastingCreatives = {{Lasting(7)}}});
  const auto lasting = StepUntil(client->loader.LoadLastingCreatives());
  // The loader fills in the position too, so the creative doesn't start with the 9 of its model.
  EXPECT_EQ(PositionIn(lasting.at(0)->Creative()->Model()), 1u);

  EXPECT_EQ(positions().second, 1u);
  // The lasting campaign ends 60 seconds after now, so 61 are enough to forget its position. The
  // other chain has no such end and stays at 2.
  GetContext().PassRealTime(61);
  EXPECT_EQ(positions(), std::pair(2u, 0u));
}

}  // namespace
}  // namespace campaigns
