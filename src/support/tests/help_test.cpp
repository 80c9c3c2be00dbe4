/*
 * Plays the help desk, its letter and the manager together in a test engine, with a scripted web
 * in place of the service. Tests open a desk through the manager, type or tap, step the frames on,
 * and then look at the pages, the last request's body and the log. Waiting is done by stepping, so
 * the order matters: an answer is scripted before the sending that should get it. The later tests
 * cover ratings, the translation of ticket fields, and the component that hides objects in the
 * way.
 */
#include <gmock/gmock.h>

#include "ads/testing/fake_advertising_id_manager.h"
#include "analytics/testing/recording_analytics.h"
#include "base/json.h"
#include "device/localisation/localisation_service.h"
#include "engine/storage/resources.h"
#include "engine/testing/engine_test.h"
#include "engine/testing/scripted_web.h"
#include "foundation/app/device_info_provider.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/fake_app_info_provider.h"
#include "foundation/testing/memory_data_source.h"
#include "support/object_disabler.h"
#include "support/register_components.h"
#include "support/zendesk_manager.h"
#include "ui/register_components.h"

namespace support {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

// Members are built from top to bottom, so each has to stand below those it is given: the fields
// provider after its four sources, and the manager last. The constructor's body runs after that,
// which is early enough for the component types and the web, since no desk is opened before.
struct HelpTest : engine::testing::EngineTest {
  HelpTest() {
    ui::RegisterComponents(GetEngine().Types());
    RegisterComponents(GetEngine().Types());
    GetContext().Set<engine::IWeb>(web);
    GetContext().Set<engine::IResources>(std::make_shared<engine::Resources>("assets/resources"));
    loggers.Settings().SetLogLevel(foundation::LogLevel::Info);
    // An eleventh field beside the ten that ZendeskFieldsProvider::GetFields has built in.
    manager.AddCustomField("Seed", [] { return "7263"; });
  }

  // Null when there is no desk. Looked up anew each time, because every opening may bring another
  // one.
  HelpDesk* Desk() { return Root().FindBelow<HelpDesk>(); }
  void Close() {
    Desk()->Close();
    // Longer than the fade of 0.11 seconds, after which the desk tells that it has closed.
    StepFor(0.2);
  }
  HelpDesk& Open() {
    StepUntil(manager.OpenHelpCenter());
    Step();
    return *Desk();
  }
  HelpDesk& Write(const std::string& text) {
    auto& desk = Open();
    desk.Write();
    // Typed after the page is shown, because RequestForm::Show overwrites the input with the
    // letter's message.
    desk.request->message->SetText(text);
    Step();
    return desk;
  }
  void TouchButton(const char* path) {
    TapOn(*Desk()->Object().FindChild(path));
    // Long enough for a tap on a closing button to finish its fade too.
    StepFor(0.2);
  }
  // Needs at least one request to have been made.
  base::Json Sent() const { return base::ParseJson(web->requests.back().body).value; }

  foundation::LoggerFactory& loggers = foundation::LoggerFactory::Default();
  std::shared_ptr<engine::testing::ScriptedWeb> web = std::make_shared<engine::testing::ScriptedWeb>();
  analytics::testing::RecordingAnalytics analytics;
  foundation::testing::FakeAppInfoProvider appInfo;
  foundation::DeviceInfoProvider deviceInfo;
  ads::testing::FakeAdvertisingIdManager advertisingId;
  engine::Texts texts{"assets/texts"};
  device::LocalisationService localisation{texts};
  ZendeskFieldsProvider fields{appInfo, deviceInfo, advertisingId, localisation};
  foundation::testing::MemoryDataSource<VelmorZendeskManager::Credentials> credentials;
  sdk::SupportProvider provider{"https://velmor.invalid"};
  VelmorZendeskManager manager{loggers, credentials, fields, analytics, provider};
};

// ---- The desk

TEST_F(HelpTest, ThereIsOneDeskAndItsKeysAndTouchesAreItsOwn) {
  // Counts the presses that the desk leaves to others: while it is visible its BackPressed returns
  // true, and this stays at 0.
  int back = 0;
  GetEngine().Interface().backPressed.SubscribeForever([&] { ++back; });
  // Not waited for, so that Open asks a second time while the first opening is still under way.
  // Both must end with one desk and one report to the analytics.
  Detach(manager.OpenHelpCenter());
  EXPECT_TRUE(manager.IsOpened());
  Open();
  EXPECT_EQ(Root().FindAllBelow<HelpDesk>().size(), 1u);
  EXPECT_THAT(analytics.Texts(), ElementsAre(HasSubstr("FAQ")));

  TouchButton("Safe/Area/HelpCenter/Questions/Content/Table/Bags");
  EXPECT_TRUE(Desk()->answer->IsActive());
  PressKey(engine::Key::Escape);
  EXPECT_TRUE(Desk()->helpCenter->IsActive());
  PressKey(engine::Key::Escape);
  // The fade has begun, so closing_ is set and BackPressed does nothing, but it still returns true
  // and keeps the press from reaching the game.
  PressKey(engine::Key::Escape);  // while it closes
  StepFor(0.2);
  EXPECT_FALSE(manager.IsOpened());
  EXPECT_EQ(Desk(), nullptr);
  EXPECT_EQ(back, 0);
  PressKey(engine::Key::Escape);
  EXPECT_EQ(back, 1);
}

// "Yes" leads back to the questions and "No" to the form. Neither sends anything by itself.
TEST_F(HelpTest, WhomAnAnswerDoesntHelpWrites) {
  Open().ShowAnswer("help.bags");
  StepFor(0.2);
  TouchButton("Safe/Area/Answer/Buttons/Yes");
  EXPECT_TRUE(Desk()->helpCenter->IsActive());
  Desk()->ShowAnswer("help.bags");
  StepFor(0.2);
  TouchButton("Safe/Area/Answer/Buttons/No");
  EXPECT_TRUE(Desk()->request->Object().IsActive());
  EXPECT_THAT(web->requests, IsEmpty());
}

TEST_F(HelpTest, WithoutATemplateNothingOpens) {
  // The paths of the assets are relative, so from "/" the template isn't found. The destructor
  // puts the working directory back for the tests that follow, however this one ends.
  struct Elsewhere {
    Elsewhere() : before(std::filesystem::current_path()) { std::filesystem::current_path("/"); }
    ~Elsewhere() { std::filesystem::current_path(before); }
    std::filesystem::path before;
  } elsewhere;
  StepUntil(manager.OpenHelpCenter());
  StepUntil(manager.OpenSupportTicket());
  manager.SendZendeskFeedback("", "Okay");
  EXPECT_FALSE(manager.IsOpened());
  EXPECT_THAT(web->requests, IsEmpty());
  EXPECT_TRUE(GetContext().Log().Contains("The support template failed to load"));
}

TEST_F(HelpTest, ADeskThatDidntStartCanBeClosed) {
  const auto opened = manager.OpenHelpCenter();
  // The desk exists as soon as opening has been asked for, but its Start, which reports the
  // outcome, hasn't run yet. The outcome can therefore still be changed here, before StepUntil.
  Desk()->outcome = HelpDesk::Status::Failed;
  StepUntil(opened);
  EXPECT_TRUE(GetContext().Log().Contains("Failed to initialize zendesk. Current status is Failed"));
  Step();
  TouchButton("Safe/Area/HelpCenter/Header/Close");
  EXPECT_FALSE(manager.IsOpened());
}

// ---- Requests

TEST_F(HelpTest, ARequestTellsWhoAsksAndWhere) {
  web->Answer("https://velmor.invalid/api/support/requests", 201, R"({"id": 1042})");
  advertisingId.advertisingId = "advertising-id";
  auto& desk = Write(" The cards are too small ");
  desk.request->email->SetText("june@example.com");
  TouchButton("Safe/Area/Request/Buttons/Send");
  // Comparing the whole text also fixes the order of the keys and fields. The message has lost the
  // blanks around it, the name is null because the provider knows no player, and the field added
  // by the fixture comes last with 7263.
  EXPECT_EQ(Sent().dump(),
            R"J({"subject":"Velmor help request","comment_body":"The cards are too small","email":"june@example.com",)J"
            R"J("name":null,"custom_fields":[{"id":4100000000101,"value":"external-id"},)J"
            R"J({"id":4100000000102,"value":"00000000-0000-4000-8000-000000000001"},)J"
            R"J({"id":4100000000103,"value":"Velmor Phone"},{"id":4100000000104,"value":"Android OS 13"},)J"
            R"J({"id":4100000000105,"value":"(UTC+00:00) Etc/UTC"},{"id":4100000000106,"value":"advertising-id"},)J"
            R"J({"id":4100000000107,"value":"1080x2340 420 dpi"},{"id":4100000000108,"value":"en"},)J"
            R"J({"id":4100000000109,"value":"1.2.0 (1)"},{"id":4100000000110,"value":"en"},)J"
            R"J({"id":4100000000111,"value":"7263"}]})J");
  EXPECT_TRUE(desk.thanks->IsActive());
  EXPECT_THAT(analytics.Texts().back(), HasSubstr("support_send"));
  // The address typed into the form belongs to the letter and isn't saved as the player's
  // credentials.
  EXPECT_EQ(credentials.saves, 0);
  EXPECT_FALSE(GetContext().Log().Contains("CSV")) << "all fields are known on both sides";
}

TEST_F(HelpTest, WhatDidntArriveStaysToBeSentAgain) {
  // Two blanks are trimmed to nothing, so CanBeSent is false and the tap sends no request.
  auto& desk = Write("  ");
  auto& form = *desk.request;
  TouchButton("Safe/Area/Request/Buttons/Send");
  EXPECT_THAT(web->requests, IsEmpty()) << "nothing was written";
  form.message->SetText("Help!");
  web->NeverAnswer("support");
  desk.Send();
  // Finds the letter on its way and returns, hence the single request counted below.
  desk.Send();
  // Leaving the form and coming back redraws it from the letter, which must still show it as
  // locked.
  desk.GoBack();
  desk.Write();
  // After 29 seconds the request is still waiting, and 2 seconds later it has failed: the time
  // limit lies between the two.
  StepFor(29);
  EXPECT_EQ(web->requests.size(), 1u);
  EXPECT_FALSE(form.message->IsInteractable() || form.email->IsInteractable()) << "what is added now would be lost";
  EXPECT_FALSE(form.failure->IsActive());
  StepFor(2);
  EXPECT_TRUE(form.message->IsInteractable() && form.failure->IsActive());
  EXPECT_EQ(form.message->text, "Help!");
  // A web page with status 200 doesn't count as an arrival, whereas the 201 further down does.
  web->Answer("support", 200, "<html>Welcome to our hotel");
  TouchButton("Safe/Area/Request/Buttons/Send");
  EXPECT_TRUE(form.failure->IsActive()) << "somebody else has answered";
  web->Answer("support", 201);
  desk.Send();
  StepUntil([&] { return desk.thanks->IsActive(); });
  // Checked in the very frame in which the page was switched on, without another step.
  EXPECT_TRUE(desk.thanks->Get<engine::Graphic>().HasStarted()) << "or there would be no page for a frame";
}

TEST_F(HelpTest, WhatDoesntArriveAfterTheDeskHasClosedComesBackWithTheNextOne) {
  const auto sendAndClose = [&](int frames) {
    web->Answer("support", 500, "", frames);
    Desk()->Send();
    Desk()->Close();
  };
  Write("Help!").request->email->SetText("june@example.com");
  // The failure finds no open desk, but the letter has outlived it. The next OpenHelpCenter sees
  // CameBack and goes straight to the form.
  sendAndClose(5);
  manager.SendZendeskFeedback("", "Okay");
  StepFor(1);
  EXPECT_EQ(Desk(), nullptr) << "the rating's desk has told nobody";
  auto& form = *Open().request;
  EXPECT_TRUE(form.Object().IsActive() && form.failure->IsActive());
  EXPECT_EQ(form.message->text + form.email->text, "Help!june@example.com");

  // This time the next desk opens before the failure comes, so CameBack is still false and it
  // starts with the questions. When the answer arrives, OnAnswered takes the player from the page
  // being read to the form.
  sendAndClose(20);
  Open().ShowAnswer("help.bags");
  StepFor(1);
  EXPECT_TRUE(Desk()->request->Object().IsActive()) << "it was on its way when this desk opened";
  web->Answer("support", 201);
  TouchButton("Safe/Area/Request/Buttons/Send");
  EXPECT_TRUE(Desk()->thanks->IsActive());
  // The arrival has emptied the letter, so nothing comes back and the desk stays at its questions.
  Open();
  EXPECT_TRUE(Desk()->helpCenter->IsActive());
  Desk()->Write();
  EXPECT_EQ(Desk()->request->message->text, "");
}

// Killed while it was on its way, the app can't know whether it has arrived.
TEST_F(HelpTest, WhatWasSentComesBackAfterTheAppWasClosed) {
  std::optional<VelmorZendeskManager> restarted;
  const auto restart = [&] {
    Close();
    // The new manager starts with a letter that knows just what the preferences hold, as after a
    // restart of the app.
    restarted.emplace(loggers, credentials, fields, analytics, provider);
    StepUntil(restarted->OpenHelpCenter());
    Step();
    const auto& form = *Desk()->request;
    // What came back, or nothing if the form shows no failure.
    return form.failure->IsActive() ? form.message->text + " " + form.email->text : "";
  };
  // Typed but not sent, so it was never stored and is gone after the restart.
  Write("Never sent").request->email->SetText("june@example.com");
  EXPECT_EQ(restart(), "");
  // The failure takes 60 frames, so the letter is still on its way when the manager is replaced.
  web->Answer("support", 500, "", 60);
  Desk()->Write();
  Desk()->request->message->SetText("Help!");
  Desk()->request->email->SetText("june@example.com");
  Desk()->Send();
  EXPECT_EQ(restart(), "Help! june@example.com");
  // Once a letter was sent, each change is stored at once. This one survives the restart without
  // being sent again.
  Desk()->request->message->SetText("Help me!");
  EXPECT_EQ(restart(), "Help me! june@example.com");
  // An empty message deletes the stored address as well, though the form still has one.
  Desk()->request->message->SetText("");
  EXPECT_EQ(restart(), "") << "the player has thrown it away";
  // Lets the delayed answer come in although the manager that sent the letter has been replaced.
  StepFor(2);
}

TEST_F(HelpTest, OnlyWholeCredentialsNameThePlayer) {
  // Sends a letter and returns the address and name in its request, each as JSON, so that a
  // missing one reads null.
  const auto sent = [this] {
    web->Answer("support", 201);
    Write("Hi").Send();
    StepFor(0.1);
    return Sent()["email"].dump() + " " + Sent()["name"].dump();
  };
  // Without a name the address isn't used either.
  manager.SetUserCredentials({{"", "june@example.com"}});
  EXPECT_EQ(sent(), "null null");
  manager.SetUserCredentials({{"June", "june@example.com"}});
  // The address reaches the letter when the form opens, and the name is added by Letter::Send.
  EXPECT_EQ(sent(), R"("june@example.com" "June")");
  Close();
  // The record outlasts this call because no desk is open. The same call after Open deletes it.
  manager.DeleteUserInfo();
  EXPECT_TRUE(credentials.record) << "support was closed";
  Open();
  manager.DeleteUserInfo();
  EXPECT_FALSE(credentials.record);
  // The earlier arrival has emptied the letter's address too, so no trace of the deleted player is
  // left in it.
  EXPECT_EQ(sent(), "null null");
}

// ---- Ratings

TEST_F(HelpTest, ARatingIsSentBehindTheScenes) {
  int back = 0;
  GetEngine().Interface().backPressed.SubscribeForever([&] { ++back; });
  web->NeverAnswer("support");
  manager.SendZendeskFeedback("", "Terrible");
  StepFor(1);
  EXPECT_FALSE(manager.IsOpened()) << "help can be opened meanwhile";
  EXPECT_EQ(Sent()["subject"], "Velmor rating feedback [Terrible]");
  EXPECT_EQ(Sent()["comment_body"], "");
  EXPECT_EQ(Sent()["custom_fields"].size(), 11u);
  // Nothing takes touches in the middle of the screen, and the key press below also passes the
  // rating by.
  EXPECT_THAT(GetEngine().Interface().Pointer().HitsAt(GetEngine().Camera().ScreenSize() / 2), IsEmpty());
  PressKey(engine::Key::Escape);
  EXPECT_EQ(back, 1);
  Open();
  // Together with the second before, this goes past the time limit of the rating's request. Its
  // failure is logged and must leave the help opened meanwhile alone.
  StepFor(30);
  EXPECT_TRUE(manager.IsOpened());
  EXPECT_TRUE(GetContext().Log().Contains("Support request sent! Error status: 'True', message: ''"));
}

// Not even when it comes in the very frame in which that is opened.
TEST_F(HelpTest, TheAnswerToARatingClosesNobodysHelp) {
  // Help is opened 1 to 10 frames after the rating while the answer takes 5, so the rounds try
  // frames around its arrival.
  for (std::size_t frame = 1; frame <= 10; ++frame) {
    web->Answer("support", 201, "", 5);
    manager.SendZendeskFeedback("", "Terrible");
    for (std::size_t i = 0; i < frame; ++i) Step();
    Detach(manager.OpenHelpCenter());
    StepFor(0.2);
    EXPECT_TRUE(manager.IsOpened()) << frame;
    EXPECT_EQ(web->requests.size(), frame) << "each rating is sent";
  }
}

// ---- The ticket fields

TEST_F(HelpTest, TellsWhichTicketFieldsDontFit) {
  const auto translate = [&](const char* csv) {
    // Cleared for each list, so that the checks after a call see the messages of that call alone.
    GetContext().Log().Clear();
    std::string ids;
    for (const auto& field : Translate({{"Seed", "1"}, {"User", "2"}}, csv, loggers.GetLogger()))
      ids += std::to_string(field.id) + "=" + field.value + " ";
    return ids;
  };
  const auto logged = [&](const char* text) { return GetContext().Log().Contains(text); };
  // Subject is among the ignored titles: 12 is neither translated nor complained about.
  EXPECT_EQ(translate("Title,Field ID\nSeed,11\nSubject,12\nUser,13\n"), "11=1 13=2 ");
  EXPECT_TRUE(GetContext().Log().Lines().empty());
  // The title is read from the first cell whatever the header calls it, so Colour is a title
  // without a value, and both given fields are missing from the list.
  EXPECT_EQ(translate("Field ID,Title\nColour,10"), "");
  EXPECT_TRUE(logged("Field 'Colour' exists in CSV but is not provided in code."));
  EXPECT_TRUE(logged("Custom field 'Seed' is defined in code but missing from CSV."));
  // The first to claim 11 keeps it, and User is left out.
  EXPECT_EQ(translate("Title,Field ID\nSeed,11\nUser,11"), "11=1 ");
  EXPECT_EQ(translate("Title,Field ID\nSeed,x\nUser,13"), "13=2 ");
  EXPECT_TRUE(logged("The ticket field 'Seed' has no id"));
  // Without the id column there is one message for the whole list, not one for each row.
  EXPECT_EQ(translate("Title,Id\nSeed,11\nUser,13"), "");
  EXPECT_EQ(GetContext().Log().Lines().size(), 1u);
}

TEST_F(HelpTest, WhatIsInTheWayComesBack) {
  auto& way = Root().AddChild("InTheWay");
  auto& object = Root().AddChild("Object");
  // Switched off while the component is added, so that its list is filled before Enabled first
  // goes through it.
  object.SetActive(false);
  object.Add<VelmorZendeskObjectDisabler>().objectsToDisable = {way};
  object.SetActive(true);
  EXPECT_FALSE(way.IsActive());
  object.SetActive(false);
  EXPECT_TRUE(way.IsActive());
}

}  // namespace
}  // namespace support
