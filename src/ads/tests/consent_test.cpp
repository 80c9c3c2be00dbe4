/*
 * Checks how the player's answer to the consent form becomes a consent string, a GDPR status and
 * analytics events. The first test reads such strings directly; the others open the popup over a
 * simulated consent platform and tap through its real form. Showing the popup gives back a task
 * that stays open until the form is gone, and by then the manager holds the string and the
 * regulations hold the status. Platform, manager and regulations are shared by all steps of a
 * test, so a second show starts from the first one's answer.
 */
#include <gmock/gmock.h>

#include "ads/consent/google_cmp_popup.h"
#include "ads/consent/tc_string.h"
#include "ads/register_components.h"
#include "analytics/testing/recording_analytics.h"
#include "engine/device/plugins.h"
#include "engine/testing/engine_test.h"
#include "engine/texts/texts.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/memory_data_source.h"
#include "sdk/consent_form.h"
#include "sdk/register_components.h"
#include "ui/register_components.h"

namespace ads {
namespace {

using foundation::GdprConsentStatus;
using ::testing::ElementsAre;
using ::testing::HasSubstr;

// The three strings serve twice: as input for the count of purposes, and as what the form has to
// produce when the player accepts, chooses or refuses.
constexpr auto all = "CQwIfFAQwIfFAAfABBENDUEgAP_AAAAAAAYgAAAAAAAA";
constexpr auto some = "CQwIfFAQwIfFAAfABBENDUEgAIKAAAAAAAYgAAAAAAAA";  // 1, 7 and 9
constexpr auto none = "CQwIfFAQwIfFAAfABBENDUEgAAAAAAAAAAYgAAAAAAAA";

TEST(TCString, CountsThePurposes) {
  EXPECT_EQ(CountPurposesConsents(all), 10);
  // What follows the dot is a further segment and adds nothing to the count.
  EXPECT_EQ(CountPurposesConsents(std::string(some) + ".YAAAAAAAAAA"), 3);
  EXPECT_EQ(CountPurposesConsents(none), 0);
  // A text that can't be read gives no value, which is not the same as the 0 of a readable string
  // without consents. Tried are an empty text, one too short, one with another first letter, one
  // cut off and one with a character outside the alphabet.
  for (const std::string_view text : {"", "C", "BQwIfFAQwIfFAAfABBENDUEgAP_AAAAAAAYgAAAAAAAA",
                                      "CQwIfFAQwIfFAAfABBENDUEgAP_AA", "C wIfFAQwIfFAAfABBENDUEgAP_AAAAAAAYgAAAAAAAA"})
    EXPECT_EQ(CountPurposesConsents(text), std::nullopt) << text;
}

struct ConsentTest : engine::testing::EngineTest {
  // Keeps the status in memory. Setting it doesn't raise the event.
  struct Regulations : foundation::IDataRegulationsInfoProvider {
    foundation::GdprConsentStatus status = GdprConsentStatus::NotDetermined;
    base::Event<foundation::GdprConsentStatus> changed;
    foundation::GdprConsentStatus GdprConsentStatus() const override { return status; }
    void SetGdprConsentStatus(foundation::GdprConsentStatus newStatus) override { status = newStatus; }
    base::Event<foundation::GdprConsentStatus>& GdprConsentStatusChanged() override { return changed; }
  };

  ConsentTest() {
    GetContext().Set(std::make_shared<engine::Texts>("assets/texts"));
    sdk::RegisterComponents(GetEngine().Types());
    ui::RegisterComponents(GetEngine().Types());
    RegisterComponents(GetEngine().Types());
  }
  // Clears the analytics first, so they hold the events of the latest show alone. The half second
  // gives the form time to appear; the task usually comes back unfinished.
  base::Task<> Show() {
    analytics.events.clear();
    auto shown = popup.Show("App_Start");
    StepFor(0.5);
    return shown;
  }
  // Needs an open form, since the path starts at the form's own object.
  void Touch(const char* path) {
    TapOn(*Root().FindBelow<sdk::ConsentForm>()->Object().FindChild(path));
    StepFor(0.5);
  }

  // The very platform that the context's plugins hand out, so a change made here is seen by the
  // popup.
  sdk::SimulatedConsentPlatform& platform =
      dynamic_cast<sdk::SimulatedConsentPlatform&>(GetContext().Get<engine::Plugins>().Get<sdk::IConsentPlatform>());
  // One trigger for this popup, with the values 1 and 0: that is why {1, 0} shows it and {2, 0}
  // doesn't.
  foundation::testing::MemoryDataSource<ui::PopupTriggerConfig> config{
      {{"Google_CMP"}, {{"Google_CMP", {{{{1}, {0}}}}}}}};
  analytics::testing::RecordingAnalytics analytics;
  Regulations regulations;
  GoogleCmpManager manager;
  // Takes the members above, so it has to be declared after them.
  GoogleCmpPopup popup{&config, foundation::LoggerFactory::Default(), analytics, regulations, manager};
};

TEST_F(ConsentTest, IsAskedForWhereItIsRequiredUntilThereIsAnAnswer) {
  EXPECT_TRUE(popup.ShouldIncrementAppStartCount(1));
  EXPECT_TRUE(popup.ShouldShow({1, 0}));
  EXPECT_FALSE(popup.ShouldShow({2, 0}));
  // The trigger still fits, but without a valid platform there is nothing to ask with.
  platform.isValid = false;
  EXPECT_FALSE(popup.ShouldShow({1, 0}));
  platform.isValid = true;

  const auto shown = Show();
  EXPECT_FALSE(shown.IsCompleted());
  Touch("Panels/Question/Button");
  EXPECT_TRUE(shown.IsCompleted());
  EXPECT_EQ(manager.TransparencyConsentString(), all);
  EXPECT_EQ(regulations.status, GdprConsentStatus::Accepted);
  // Accepting sends two events, the view and one that carries the string.
  EXPECT_THAT(analytics.Texts(), ElementsAre(HasSubstr("GDPR_View"), HasSubstr(all)));
  EXPECT_FALSE(popup.ShouldShow({1, 0}));
  EXPECT_FALSE(popup.ShouldIncrementAppStartCount(2));
}

TEST_F(ConsentTest, EveryAnswerCounts) {
  const auto shown = Show();
  Touch("Panels/Question/Others/Choose");
  // Purpose 8 is tapped twice and so ends switched off, which leaves 1, 7 and 9.
  for (const auto* purpose : {"1", "7", "8", "8", "9"})
    Touch(("Panels/Purposes/Rows/" + std::string(purpose) + "/Toggle").c_str());
  Touch("Panels/Purposes/Confirm");
  EXPECT_TRUE(shown.IsCompleted());
  EXPECT_EQ(manager.TransparencyConsentString(), some);
  // Three purposes out of ten are enough for the status to be accepted; it takes a string without
  // any to be denied.
  EXPECT_EQ(regulations.status, GdprConsentStatus::Accepted);

  const auto again = Show();
  EXPECT_FALSE(again.IsCompleted()) << "the last answer isn't this one's";
  Touch("Panels/Question/Others/Refuse");
  EXPECT_EQ(manager.TransparencyConsentString(), none);
  EXPECT_EQ(regulations.status, GdprConsentStatus::Denied);
  // After the refusal there is just the view: no event carries a string.
  EXPECT_THAT(analytics.Texts(), ElementsAre(HasSubstr("GDPR_View")));
}

TEST_F(ConsentTest, TheStartOfTheAppWaitsForThePlayerAndForNothingElse) {
  const auto shown = Show();
  int heard = 0;
  // Stands for the game behind the form, which must not hear a key that the form has used.
  GetEngine().Interface().backPressed.SubscribeForever([&] { ++heard; });
  PressKey(engine::Key::Escape);
  StepFor(0.1);
  EXPECT_TRUE(shown.IsCompleted());
  EXPECT_EQ(heard, 0) << "the key was for the form";
  // Leaving the form denies for now, so the start can go on, but consent stays required and the
  // question can come again.
  EXPECT_EQ(regulations.status, GdprConsentStatus::Denied);
  EXPECT_TRUE(manager.ConsentRequired()) << "that was no answer";
}

}  // namespace
}  // namespace ads
