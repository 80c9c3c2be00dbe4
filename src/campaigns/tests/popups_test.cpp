/*
 * Opens the campaign popups, fills them from layouts written as JSON and uses them as a player
 * would. Open packs a bundle from the assets, makes the popup on the canvas and has Fill show the
 * parsed model in it. Taps and keys then reach the components, which report to Acts and buy from
 * Till. A purchase stays open until the test calls Answer, so tests can act while it is pending.
 * The events told, the products asked for and the number of closings are kept in the fixture and
 * go on counting when another popup is opened.
 */
#include <gmock/gmock.h>

#include <array>

#include "base/json.h"
#include "campaigns/files/popup_types.h"
#include "campaigns/logger.h"
#include "campaigns/popups/basic_elements.h"
#include "campaigns/popups/gift_chain.h"
#include "campaigns/popups/live_ops_popup_component.h"
#include "campaigns/popups/timer_popup_element_component.h"
#include "campaigns/register_components.h"
#include "engine/scene/bundle.h"
#include "engine/testing/engine_test.h"
#include "engine/texts/texts.h"
#include "engine/ui/canvas.h"
#include "ui/register_components.h"

namespace campaigns {
namespace {

using engine::SceneObject;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

struct Acts : ILayoutInteractivity {
  // Name and type as one text, so a single comparison covers both and the order.
  void Interact(const std::string& internalName, ElementTypeManifest type) override {
    told.push_back(internalName + ": " + base::EnumText(type));
  }
  std::vector<std::string> told;
};

// Sells what it is asked for as soon as the test says so.
struct Till : ILiveOpsProcessDelegate {
  bool HasCachedRewardedVideo() override { return hasVideo; }
  base::Task<bool> MakePurchase(ShopItem item) override {
    asked.push_back(item.catalogProductId);
    // The task is tied to the current completion and ends with the next Answer.
    return answer.Get();
  }
  // Throws only for the id set in unknown. Any other id that isn't listed gets an empty entry,
  // which stands for a product without a price.
  LiveOpsStoreProductMetadata GetStoreProductMetadata(const std::string& id) override {
    if (id == unknown) throw std::out_of_range("no such product");
    return products[id];
  }
  std::string GetTranslation(const std::string& key) override { return key; }

  // A fresh completion is put in place before the old one is set. If code that wakes up here buys
  // again at once, it waits for the next answer and not for this one.
  void Answer(bool isSold) { std::exchange(answer, {}).Set(isSold); }

  bool hasVideo = true;
  std::optional<std::string> unknown;
  std::map<std::string, LiveOpsStoreProductMetadata> products{
      {"full", {"€3", 3, "EUR"}}, {"less", {"€2", 2, "EUR"}}, {"odd", {"𐀀9", 9, "XXX"}}};
  std::vector<std::string> asked;
  base::Completion<bool> answer;
};

class PopupsTest : public engine::testing::EngineTest {
 protected:
  // The component types must be registered before a bundle is opened, since its objects name them.
  PopupsTest() {
    GetContext().Set(std::make_shared<engine::Texts>("assets/texts"));
    ui::RegisterComponents(GetEngine().Types());
    RegisterComponents(GetEngine().Types());
    canvas_.Add<engine::Canvas>();
    canvas_.Add<engine::InputReceiver>();
  }

  // Of a bundle that there is, filled with these elements.
  SceneObject& Open(const std::string& bundle, const std::string& popup, const std::string& layout) {
    // The popup before it goes at once, not at the end of a frame. The reference is already false
    // if that popup was destroyed by closing.
    if (shown_) shown_->DestroyNow();
    bundle_ = engine::OpenBundle(engine::PackBundle("assets/campaigns/" + bundle).text, PopupTypes());
    shown_ = bundle_->Instantiate(popup, canvas_);
    Fill(*shown_, layout);
    Step();
    return *shown_;
  }
  void Fill(SceneObject& popup, const std::string& layout) {
    const auto model = base::ReadText<CreativeModel>("{\"layout\": [" + layout + "]}", Wire);
    // A misspelt layout fails here instead of showing up later as an empty element.
    EXPECT_EQ(base::TextOf(model.problems), "");
    // Subscribed before Show, so that a popup which closes while it is being filled is counted
    // too.
    popup.Get<ILiveOpsPopup>().closed.SubscribeForever([this] { ++closed_; });
    popup.Get<ILiveOpsPopup>().Show(model.value, acts_, till_, logger_);
  }

  SceneObject& At(const std::string& path) { return *shown_->FindChild(path); }
  const std::string& TextAt(const std::string& path) { return At(path).Get<engine::Text>().text; }
  void TapAt(const std::string& path) {
    StepFor(0.3);
    TapOn(At(path));
  }
  // The texts of those buttons that are there.
  std::vector<std::string> Buttons(const std::string& path) {
    // The order is fixed: the price before a cut, the price, free, video. A price cut therefore
    // gives two labels, the old price first.
    std::vector<std::string> labels;
    for (const char* label :
         {"Price/Before/Text", "Price/Button/Label", "Free/Button/Label", "Video/Button/Content/Label"})
      if (At(path).FindChild(label)->IsActive()) labels.push_back(TextAt(path + "/" + label));
    return labels;
  }

  std::shared_ptr<Acts> acts_ = std::make_shared<Acts>();
  Till till_;
  EngineLiveOpsLogger logger_{false};
  int closed_ = 0;

 private:
  SceneObject& canvas_ = Root().AddChild("Popups");
  std::unique_ptr<engine::Templates> bundle_;
  engine::Ref<SceneObject> shown_;
};

std::string Offer(const std::string& item) {
  return R"({"type": "offer_container", "internal_name": "offer", "value": )" + item + "}";
}
// What the offer popup needs besides its offer. The text ends with a comma, so another element
// must follow it.
const std::string words =
    R"({"type": "text_localised", "internal_name": "title", "value": {"text_key": "campaign.offer.title"}},
    {"type": "text_localised", "internal_name": "message", "value": {"text_key": "campaign.offer.message"}},
    {"type": "creative_close", "internal_name": "close"}, )";
// With more_value the percents are the new amount in relation to the old: 150 turns 5 into 7.5 and
// 3 into 4.5, and the badge shows the 50 on top.
const std::string moreValue = Offer(R"({"catalog_product_id": "7", "price_type": "store_product",
    "price": {"store_product_id": "full"}, "sale_type": "more_value", "sale": {"percents": 150},
    "product": {"content": [{"item_type": "hint_trick", "quantity": 5}, {"item_type": "change_hand", "quantity": 3}]}})");

// ---- Offers

TEST_F(PopupsTest, AnOfferShowsWhatIsInItAndIsSoldOnce) {
  Open("campaign_offer", "CampaignOffer", words + moreValue);
  EXPECT_EQ(TextAt("Panel/Title"), "For a long evening");
  EXPECT_EQ(TextAt("Panel/Badge/Percent"), "50%");
  EXPECT_EQ(TextAt("Panel/Offer/Rewards/First/Numbers/Now"), "8");  // 7.5 and 4.5 go to the even neighbour
  EXPECT_EQ(TextAt("Panel/Offer/Rewards/First/Numbers/Before/Text"), "5");
  EXPECT_EQ(TextAt("Panel/Offer/Rewards/Second/Numbers/Now"), "4");
  EXPECT_EQ(TextAt("Panel/Offer/Rewards/Second/Name"), "new hands");
  EXPECT_FALSE(At("Panel/Offer/Rewards/Third").IsActive());

  TapAt("Panel/Offer/Buttons/Price/Button");
  // The first purchase is still pending, so the second tap asks for nothing.
  TapAt("Panel/Offer/Buttons/Price/Button");
  EXPECT_THAT(till_.asked, ElementsAre("7"));
  // After a refused purchase nothing is told, the popup stays open and the button works again.
  till_.Answer(false);
  Step();
  EXPECT_THAT(acts_->told, IsEmpty());
  EXPECT_EQ(closed_, 0);

  TapAt("Panel/Offer/Buttons/Price/Button");
  till_.Answer(true);
  Step();
  // Only now is the offer told, and the popup closes by itself.
  EXPECT_THAT(acts_->told, ElementsAre("offer: offer_container"));
  EXPECT_EQ(closed_, 1);
}

TEST_F(PopupsTest, ATextThatThisVersionDoesntHaveShowsNothing) {
  Open("campaign_offer", "CampaignOffer",
       R"({"type": "text_localised", "internal_name": "title", "value": {"text_key": "campaign.next_year.title"}})");
  EXPECT_EQ(TextAt("Panel/Title"), "");
}

TEST_F(PopupsTest, APurchaseIsToldEvenIfThePopupHasGone) {
  auto& popup = Open("campaign_offer", "CampaignOffer", words + moreValue);
  TapAt("Panel/Offer/Buttons/Price/Button");
  // The popup is destroyed between the tap and the answer, so telling the purchase must not depend
  // on its objects.
  popup.Destroy();
  Step();
  till_.Answer(true);
  Step();
  EXPECT_THAT(acts_->told, ElementsAre("offer: offer_container"));
}

TEST_F(PopupsTest, WhatAnOfferCostsStandsOnItsButton) {
  // Expected are the labels of the visible buttons. The price in "odd" starts with an uncommon
  // sign and is shown as currency code and number instead. Without a usable price, as with the
  // product that Till doesn't list, a missing price or in-game currency, there is no button at
  // all.
  const std::pair<const char*, std::vector<std::string>> cases[] = {
      {R"({"price_type": "store_product", "price": {"store_product_id": "full"}})", {"€3"}},
      {R"({"price_type": "store_product", "price": {"store_product_id": "full"}, "sale_type": "price_cut",
           "sale": {"price": {"store_product_id": "less"}}})",
       {"€3", "€2"}},
      {R"({"price_type": "store_product", "price": {"store_product_id": "odd"}})", {"XXX 9"}},
      {R"({"price_type": "store_product", "price": {"store_product_id": "unknown"}})", {}},
      {R"({"price_type": "store_product", "sale_type": "more_value"})", {}},
      {R"({"price_type": "in_game_currency", "price": {"value": 500}})", {}},
      {R"({"price_type": "free"})", {"Take it"}},
      {R"({"price_type": "ads"})", {"Watch a video"}},
  };
  for (const auto& [item, labels] : cases) {
    Open("campaign_offer", "CampaignOffer", words + Offer(item));
    EXPECT_EQ(Buttons("Panel/Offer/Buttons"), labels) << item;
  }
}

TEST_F(PopupsTest, AVideoCanBeWatchedWhileThereIsOne) {
  const std::array<std::string, 3> places[] = {{"campaign_offer", "CampaignOffer", "Panel/Offer/Buttons/Video/Button"},
                                               {"campaign_shop", "CampaignShop", "Buttons/Video/Button"}};
  for (const auto& [bundle, popup, button] : places) {
    Open(bundle, popup, words + Offer(R"({"price_type": "ads"})"));
    // Taken once for all three rounds: the same button must follow the video as it goes and comes
    // back, a frame later each time.
    const auto& watch = At(button).Get<ui::stagework::IInteractive>();
    for (const bool hasVideo : {true, false, true}) {
      till_.hasVideo = hasVideo;
      Step();
      EXPECT_EQ(watch.IsInteractive(), hasVideo) << popup;
    }
  }
}

// ---- The piggy bank

TEST_F(PopupsTest, APiggyBankOffersWhatCanBeDoneWithIt) {
  struct Case {
    PiggyBankContainerLayoutValue bank;
    std::vector<std::string> buttons;
    float progress;
  };
  // Progress starts at 0.05 and the amount fills the rest: 150 of 300 gives 0.05 + 0.95 * 0.5 =
  // 0.525. 400 of 300 stops at 1, and 0 of 0 counts as empty and not as full. The flags {true,
  // false} show Join whatever the amount; with {true, true} the bank behaves as one without flags.
  const Case cases[] = {
      {{150, 300, 200, {}}, {"Filling/Play"}, 0.525f}, {{300, 300, 200, {true, true}}, {"Full/Price/Open"}, 1},
      {{400, 300, 200, {}}, {"Full/Price/Open"}, 1},   {{0, 0, 0, {}}, {"Filling/Play"}, 0.05f},
      {{300, 300, 200, {true, false}}, {"Join"}, 1},   {{0, 300, 300, {true, false}}, {"Join"}, 0.05f}};
  for (const auto& [bank, buttons, progress] : cases) {
    Open("campaign_piggy_bank", "CampaignPiggyBank", R"({"type": "creative_close", "internal_name": "close"},
        {"type": "piggy_bank_container", "internal_name": "bank"}, {"type": "piggy_offer_container",
         "internal_name": "offer", "value": {"price_type": "store_product", "price": {"store_product_id": "full"}}})");
    // The layout above has no value for the bank, so each case is put in directly, over what Show
    // has filled in.
    At("Panel").Get<PiggyBankContainerComponent>().Populate(ElementLayout<PiggyBankContainerLayoutValue>{"bank", bank},
                                                            acts_, till_);
    std::vector<std::string> there;
    for (const char* button : {"Join", "Filling/Play", "Full/Price/Open"})
      if (At("Panel").FindChild(button)->IsActive()) there.emplace_back(button);
    EXPECT_EQ(there, buttons) << bank.accumulatedAmount;
    EXPECT_FLOAT_EQ(At("Panel/Filling/Progress").Get<SliderProgressPiggyComponent>().ProgressValue(), progress);
  }
  // Relies on the last case, whose popup is still open and shows Join. Joining tells of the bank
  // first and then closes the popup.
  TapAt("Panel/Join/Button");
  EXPECT_THAT(acts_->told, ElementsAre("bank: piggy_bank_container", "close: creative_close"));
  EXPECT_EQ(closed_, 1);
}

// ---- Chains

TEST_F(PopupsTest, AChainMovesOnAfterEachPurchaseAndBeginsAnewAfterTheLast) {
  const std::string chain = R"({"type": "text_localised", "internal_name": "title"},
      {"type": "timer", "internal_name": "timer"}, {"type": "creative_close", "internal_name": "close"},
      {"type": "offer_container_group", "internal_name": "offers", "value": {"current_position": )";
  const std::string sale = "Panel/Offers/Sale";
  // Position 4 of three products is 4 % 3 = 1, the second one, which costs €3.
  Open("campaign_chain", "CampaignChain", chain + R"(4, "products": [{"price_type": "free", "catalog_product_id": "1"},
      {"catalog_product_id": "2", "price_type": "store_product", "price": {"store_product_id": "full"}}, {}]}})");
  // A timer without a time is hidden instead of showing zero.
  EXPECT_FALSE(At("Panel/Timer").IsActive());
  // There are as many gifts as products, so the fourth place stays empty.
  EXPECT_FALSE(At("Panel/Offers/Gifts/Row/Fourth").IsActive());
  EXPECT_THAT(Buttons(sale), ElementsAre("€3"));

  TapAt(sale + "/Price/Button");
  till_.Answer(true);
  Step();
  EXPECT_THAT(Buttons(sale), IsEmpty());
  // The third product has no price type and so no button to tap; its handler is called directly to
  // move the chain on.
  At(sale).Get<LiveOpsOfferContainerPopupComponent>().OnBuyOfferUI();
  till_.Answer(true);
  Step();
  // The position is now 6, and 6 % 3 = 0 leads back to the free first product.
  EXPECT_THAT(Buttons(sale), ElementsAre("Take it"));
  TapAt(sale + "/Free/Button");
  EXPECT_THAT(till_.asked, ElementsAre("2", "", "1"));
  // Three were asked for but only two answered, and only an answered purchase is told.
  EXPECT_THAT(acts_->told, ElementsAre("offers: offer_container_group", "offers: offer_container_group"));

  // A chain without products hides its offer, and a position of 0 must not lead to a division by
  // their number.
  Open("campaign_chain", "CampaignChain", chain + "0}}");
  EXPECT_FALSE(At(sale).IsActive());
}

TEST_F(PopupsTest, WhatWasBoughtIsToldThoughTheNextOfferCantBeShown) {
  ExpectException("no such product");
  // The second product throws as soon as its price is looked up, which happens when the chain
  // moves on after the free one.
  till_.unknown = "odd";
  Open("campaign_chain", "CampaignChain", R"({"type": "text_localised", "internal_name": "title"},
      {"type": "timer", "internal_name": "timer"}, {"type": "creative_close", "internal_name": "close"},
      {"type": "offer_container_group", "internal_name": "offers", "value": {"products": [{"price_type": "free"},
      {"price_type": "store_product", "price": {"store_product_id": "odd"}}]}})");
  TapAt("Panel/Offers/Sale/Free/Button");
  till_.Answer(true);
  Step();
  // The exception from the next offer must not swallow the report of the one already bought.
  EXPECT_THAT(acts_->told, ElementsAre("offers: offer_container_group"));
}

// ---- Timers

TEST(TimerModificator, NamesTheTwoLargestUnits) {
  using base::TimeSpan;
  const TimerModificator timer;
  // This is 53 hours and 3 minutes: 2 days, 5 hours, and the minutes are dropped.
  EXPECT_EQ(timer.TextOf(TimeSpan::FromMinutes(53 * 60 + 3)), "2d 5h");
  EXPECT_EQ(timer.TextOf(TimeSpan::FromDays(1)), "1d 0h");
  // The unit right below the largest is shown even at zero, so the 5 seconds over the hour don't
  // take its place.
  EXPECT_EQ(timer.TextOf(TimeSpan::FromSeconds(3605)), "1h 0m");
  EXPECT_EQ(timer.TextOf(TimeSpan::FromSeconds(184)), "3m 4s");
  // Fractions are cut off and not rounded, or this would be a full minute.
  EXPECT_EQ(timer.TextOf(TimeSpan::FromSeconds(59.9)), "59s");
}

TEST_F(PopupsTest, ATimerEndsOnce) {
  const auto end = Clock().UtcNow().UnixSeconds() + 2;
  Open("campaign_icon", "CampaignIcon",
       R"({"type": "timer", "internal_name": "timer", "value": {"timer": )" + std::to_string(end) + "}}");
  int ends = 0;
  At("Timer").Get<TimerPopupElementComponent>().onTimerEnd.SubscribeForever([&] { ++ends; });
  // Opening took a frame, so a little less than 2 seconds are left, and the rest is cut off.
  EXPECT_EQ(TextAt("Timer/Text"), "1s");
  // A second past the end: the text stops at 0 and the event isn't raised again in the frames that
  // follow.
  StepFor(3);
  EXPECT_EQ(TextAt("Timer/Text"), "0s");
  EXPECT_EQ(ends, 1);

  // The empty path is the popup itself, which is one big button. The layout has no element for it,
  // so the name it tells is empty.
  TapOn(At(""));
  EXPECT_THAT(acts_->told, ElementsAre(": creative_icon_button"));
}

TEST_F(PopupsTest, AChainClosesWhenItsTimeIsUp) {
  for (const int secondsLeft : {2, -5}) {
    const auto end = std::to_string(Clock().UtcNow().UnixSeconds() + secondsLeft);
    Open("campaign_chain", "CampaignChain",
         R"({"type": "text_localised", "internal_name": "title"},
        {"type": "timer", "internal_name": "timer", "value": {"timer": )" +
             end + R"(}},
        {"type": "offer_container_group", "internal_name": "offers"},
        {"type": "creative_close", "internal_name": "close"})");
    // With -5 the time is over when the popup is filled, so it has closed by the time Open
    // returns. The exchange sets the count back, which lets the next check see only what the three
    // seconds bring.
    EXPECT_EQ(std::exchange(closed_, 0), secondsLeft < 0);
    StepFor(3);
    // With 2 seconds left it closes only now; the one that was over at the start must not close a
    // second time.
    EXPECT_EQ(std::exchange(closed_, 0), secondsLeft > 0);
  }
}

// ---- Popups

constexpr const char* smallPopup = R"({
  "components": [{"type": "campaigns.LiveOpsPopupComponent"}],
  "children": [
    {"name": "Box", "components": [
      {"type": "campaigns.LiveOpsContainerPopupComponent", "internalName": "box", "description": "Holds the rest"},
      {"type": "campaigns.AppLinkButtonPopupComponent", "internalName": "link"}], "children": [
        {"name": "Text", "components": [
          {"type": "engine.Text"},
          {"type": "campaigns.EngineTextPopupComponent", "internalName": "text", "text": "@Box/Text"}]}]},
    {"name": "Off", "active": false, "components": [
      {"type": "campaigns.EngineTextPopupComponent", "internalName": "text"}]},
    {"name": "Close", "components": [{"type": "campaigns.CreativeCloseComponent", "internalName": "close"}]}
  ]})";

TEST_F(PopupsTest, WhatHasNoPlaceInTheLayoutCanOnlyClose) {
  auto& popup = Make(smallPopup);
  // The layout has no "link" and no "close", and it names "text" twice; the first of the two is
  // the one shown.
  Fill(popup, R"({"type": "container", "internal_name": "box"},
      {"type": "text", "internal_name": "text", "value": {"text": "Hello"}},
      {"type": "text", "internal_name": "text", "value": {"text": "Nobody reads the second"}})");
  EXPECT_EQ(popup.FindChild("Box/Text")->Get<engine::Text>().text, "Hello");
  // A button that the layout doesn't mention does nothing when used.
  popup.FindChild("Box")->Get<AppLinkButtonPopupComponent>().Trigger();
  // Closing works without a place in the layout, so that a popup can't get stuck, but it isn't
  // told.
  popup.FindChild("Close")->Get<CreativeCloseComponent>().OnClose();
  EXPECT_THAT(acts_->told, IsEmpty());
  EXPECT_EQ(closed_, 1);
  // The name fits a component, but the type is another. Such a mismatch throws, unlike a name that
  // is simply absent.
  EXPECT_THROW(Fill(popup, R"({"type": "timer", "internal_name": "text"})"), std::invalid_argument);
}

TEST_F(PopupsTest, TheBackKeyClosesWhatHasAButtonForThat) {
  // Hears the key only if no popup has taken it.
  int keysForOthers = 0;
  GetEngine().Interface().backPressed.SubscribeForever([&] { ++keysForOthers; });
  // The icon has no close button, so the key passes through to the listener.
  Open("campaign_icon", "CampaignIcon", "");
  PressKey(engine::Key::Escape);
  EXPECT_EQ(keysForOthers, 1);
  Open("campaign_offer", "CampaignOffer", words + moreValue);
  // The offer has one: the key acts like a tap on it, is told as a close, and doesn't reach the
  // listener, whose count stays at 1.
  PressKey(engine::Key::Escape);
  EXPECT_EQ(keysForOthers, 1);
  EXPECT_EQ(closed_, 1);
  EXPECT_THAT(acts_->told, ElementsAre("close: creative_close"));
}

TEST_F(PopupsTest, TellsWhatALayoutCanFill) {
  PopupManifest manifest;
  // Read from the components of a popup that was never filled, so no layout is needed for it.
  manifest.layout = Make(smallPopup).Get<LiveOpsPopupComponent>().GetLayout();
  // The container lists what lies in its children, while the link on the same object stands beside
  // it. The inactive "Off" is listed too, and a description that was not given is an empty text.
  EXPECT_EQ(base::ToJson(manifest)["layout"], base::ParseJson(R"([
      {"internal_name": "box", "description": "Holds the rest", "type": "container", "components": [
        {"internal_name": "text", "description": "", "type": "text"}]},
      {"internal_name": "link", "description": "", "type": "app_link_button"},
      {"internal_name": "text", "description": "", "type": "text"},
      {"internal_name": "close", "description": "", "type": "creative_close"}])")
                                                  .value);
}

}  // namespace
}  // namespace campaigns
