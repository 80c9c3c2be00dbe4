/*
 * Checks what the two layout interactivities report when an element of a popup is used. The
 * fixture is itself the triggers facade, and its effects write to the same list as its triggers,
 * so the tests see both kinds of event in the order in which they happened. Each test builds an
 * interactivity over one parsed model, calls Interact with a name and an element type, and
 * compares the list.
 */
#include "campaigns/popups/creative_interactivity.h"

#include <gmock/gmock.h>

#include "base/json.h"
#include "base/testing/context_test.h"
#include "campaigns/logger.h"
#include "campaigns/triggers/triggers_facade.h"

namespace campaigns {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

// Two elements share the name "link", which shows which of them counts. The chain starts at 5 with
// three products, so its offer is at 5 % 3 = 2, the store product, in the second round: 5 / 3 + 1
// = 2.
constexpr std::string_view linksAndOffers = R"({"id": 9, "layout": [
  {"type": "app_link_button", "internal_name": "link", "value": {"app_link": "first"}},
  {"type": "app_link_button", "internal_name": "link", "value": {"app_link": "second"}},
  {"type": "offer_container_group", "internal_name": "empty", "value": {}},
  {"type": "offer_container_group", "internal_name": "chain", "value": {"current_position": 5, "products": [
    {"price_type": "free"}, {"price_type": "ads"}, {"price_type": "store_product"}]}}]})";

// Writes down what the service hears and what else happens.
class CreativeInteractivityTest : public base::testing::ContextTest, public ITriggersFacade {
 protected:
  using enum ElementTypeManifest;

  // Kept as the text that would be sent, so the tests compare names and arguments exactly. The
  // request is complete at once and nothing has to be stepped.
  TriggerRequest SendTrigger(Trigger trigger) override {
    happened_.push_back(base::WriteText(trigger, Wire));
    return {base::Task<>::FromResult()};
  }
  std::vector<TriggerRequest> SendTriggers(std::vector<Trigger>) override { return {}; }

  LiveOpsLayoutInteractivity::Effects Effects() {
    return {.openAppLink = [this](const std::string& link) { happened_.push_back("open " + link); },
            .incrementPosition = [this](std::int32_t id) { happened_.push_back("advance " + std::to_string(id)); },
            .showCreative = {}};
  }
  // Empties the list too, so each check sees only what came after the one before.
  std::vector<std::string> Happened() { return std::exchange(happened_, {}); }

  const CreativeModel model_ = base::ReadText<CreativeModel>(linksAndOffers, Wire).value;
  EngineLiveOpsLogger logger_{false};

 private:
  std::vector<std::string> happened_;
};

TEST_F(CreativeInteractivityTest, TellsTheServiceWhatWasDoneInACampaign) {
  LiveOpsLayoutInteractivity campaign(model_, *this, logger_, Effects());
  const std::string close = R"({"key":"creative_action","arguments":{"id":9,"layout_internal_name":"close"}})";
  campaign.Interact("close", CreativeClose);
  EXPECT_THAT(Happened(), ElementsAre(close));
  campaign.Interact("link", AppLinkButton);
  // The later of two elements with the same name wins, and the link is opened before the trigger
  // goes out.
  EXPECT_THAT(Happened(), ElementsAre("open second", ::testing::HasSubstr("\"link\"")));
  // Using elements of these types leaves no trace in a campaign, neither a trigger nor an effect.
  for (const auto type : {Text, Container, Button, PiggyBankContainer, PiggyOfferContainer, CreativeIconButton})
    campaign.Interact("offer", type);
  EXPECT_THAT(Happened(), IsEmpty());
}

TEST_F(CreativeInteractivityTest, ATapIsToldThoughItsLinkCantBeOpened) {
  ExpectException("no browser");
  auto effects = Effects();
  // The link is opened first, so an exception that got out of Interact here would cost the
  // trigger.
  effects.openAppLink = [](const std::string&) { throw std::runtime_error("no browser"); };
  LiveOpsLayoutInteractivity(model_, *this, logger_, effects).Interact("link", AppLinkButton);
  EXPECT_EQ(Happened().size(), 1u);
}

TEST_F(CreativeInteractivityTest, CountsTheOffersOfAChain) {
  LiveOpsLayoutInteractivity campaign(model_, *this, logger_, Effects());
  campaign.Interact("chain", SequentialOffers);
  EXPECT_THAT(Happened(), ElementsAre(R"({"key":"creative_action","arguments":{"id":9,"layout_internal_name":"chain",)"
                                      R"("position":5,"index":2,"iteration":2}})",
                                      "advance 9"));
  // The interactivity counts on by itself, as the model is const: position 6 gives 6 % 3 = 0, the
  // free offer. That one, like the chain without products, only advances and sends no trigger.
  campaign.Interact("chain", SequentialOffers);  // a free one
  campaign.Interact("empty", SequentialOffers);
  EXPECT_THAT(Happened(), ElementsAre("advance 9", "advance 9"));
}

TEST_F(CreativeInteractivityTest, APiggyBankAsksOnceAndTellsEveryBreak) {
  PiggyBankLayoutInteractivity bank(model_, *this, logger_);
  const std::string optIn = R"({"key":"piggy_opt_in","arguments":{"id":9}})";
  const std::string broken = R"({"key":"piggy_break_success","arguments":{"id":9}})";
  // Opting in is remembered by name: the second "bank" is silent and "other" asks again, which
  // makes two. The trigger itself carries only the id.
  for (const char* name : {"bank", "bank", "other"}) bank.Interact(name, PiggyBankContainer);
  EXPECT_THAT(Happened(), ElementsAre(optIn, optIn));
  // Breaks are not remembered, so the same name is told twice, while closing a piggy bank tells
  // nothing.
  for (int time = 0; time < 2; ++time) bank.Interact("offer", PiggyOfferContainer);
  bank.Interact("close", CreativeClose);
  EXPECT_THAT(Happened(), ElementsAre(broken, broken));
}

}  // namespace
}  // namespace campaigns
