/*
 * Checks what connects the game with the computer: opening web pages, the system's language,
 * plugins, dialogs, facts about the machine, the full set of services and the translated texts.
 * Simulated versions are used where an answer has to be controlled, and the system's own ones
 * where reading the real machine is the point. Several tests change environment variables, which
 * belong to the whole process, so the tests of the browser and the language put them back at the
 * end. Temporary folders keep ids and preferences away from the user's own.
 */
#include "engine/device/device.h"

#include <chrono>
#include <cstdlib>
#include <fstream>
#include <thread>

#include "base/testing/temporary_folder.h"
#include "engine/audio/audio.h"
#include "engine/device/simulated_plugins.h"
#include "engine/device/system_device.h"
#include "engine/device/system_plugins.h"
#include "engine/services.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "engine/testing/engine_test.h"
#include "engine/texts/texts.h"

namespace engine {
namespace {

class DeviceTest : public testing::EngineTest {};

TEST_F(DeviceTest, OpensPagesOfTheWebOnly) {
  Device device;
  // Only http and https pass, in capitals too, and an address with a space or a line break is
  // refused. OpenedUrls counts just the two that were accepted.
  for (const char* url :
       {"file:///etc/passwd", "javascript:alert(1)", "--help", "", "http://a b", "https://a\n", "ftp://a"})
    EXPECT_FALSE(device.OpenUrl(url)) << url;
  EXPECT_TRUE(device.OpenUrl("https://example.org/?a=1&b='$(x)'"));
  EXPECT_TRUE(device.OpenUrl("HTTP://example.org"));
  EXPECT_EQ(device.OpenedUrls().size(), 2u);
}

TEST_F(DeviceTest, ABrowserGetsTheAddressAsItIs) {
  const base::testing::TemporaryFolder folder;
  const auto opened = folder.Path() / "opened", opener = folder.Path() / "xdg-open";
  // Stands in for the desktop's opener and writes down its first argument. It writes under another
  // name and then renames, so the loop below can't find a half-written file. The temporary stream
  // is closed at the end of this statement, before the script is run.
  std::ofstream(opener) << "#!/bin/sh\nprintf %s \"$1\" > " << opened << ".new && mv " << opened << ".new " << opened;
  std::filesystem::permissions(opener, std::filesystem::perms::owner_all);
  // Quotes, a dollar sign and backticks arrive unchanged only if no shell reads the address on its
  // way.
  const std::string path = std::getenv("PATH"), url = "https://example.org/?a=1&b='$(x)'\"`y`";
  // In front of the old path, so that this xdg-open is found before an installed one.
  setenv("PATH", (folder.Path().native() + ":" + path).c_str(), 1);
  SystemDevice(folder.Path()).OpenUrl(url);
  Step();
  setenv("PATH", path.c_str(), 1);
  // The opener is a process of its own and may finish later; this waits up to 500 * 10 ms = 5 s.
  for (int i = 0; i < 500 && !std::filesystem::exists(opened); ++i)
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  EXPECT_EQ(ReadFile(opened), url);
}

TEST_F(DeviceTest, SpeaksTheLanguageOfTheSystemsProgramsOrElseEnglish) {
  const char* keys[] = {"LANG", "LC_MESSAGES", "LC_ALL", "LANGUAGE"};
  std::vector<std::string> before;
  // All four have to be gone, or the settings of whoever runs the tests would decide the results.
  // One that was unset is kept as an empty text and is unset again at the end.
  for (const auto* key : keys) {
    const char* value = std::getenv(key);
    before.emplace_back(value ? value : "");
    unsetenv(key);
  }
  for (const auto& [setting, language] :
       {std::pair("POSIX", "en-US"), {"C", "en-US"}, {"C.UTF-8", "en-US"}, {"de_AT.UTF-8", "de-AT"}}) {
    setenv("LANG", setting, 1);
    EXPECT_EQ(SystemLanguage(), language) << setting;
  }
  // From here on each variable outranks those set before it, so the order of these steps matters:
  // LC_MESSAGES beats LANG, the first entry of LANGUAGE beats both, and LC_ALL set to C switches
  // even LANGUAGE off.
  setenv("LC_MESSAGES", "en_GB.UTF-8", 1);
  EXPECT_EQ(SystemLanguage(), "en-GB") << "who only writes dates and money as in Austria";
  setenv("LANGUAGE", "de:en", 1);
  EXPECT_EQ(SystemLanguage(), "de");
  setenv("LC_ALL", "C.UTF-8", 1);
  EXPECT_EQ(SystemLanguage(), "en-US") << "who wants no language for once";
  for (std::size_t i = 0; i < before.size(); ++i)
    before[i].empty() ? unsetenv(keys[i]) : setenv(keys[i], before[i].c_str(), 1);
}

TEST_F(DeviceTest, PluginsAnswerUntilAnotherOneIsSet) {
  Plugins plugins;
  EXPECT_EQ(plugins.Get<ILanguageCodePlugin>().GetDefaultLocale(), "en-US");
  EXPECT_EQ(plugins.Get<ICommandLinePlugin>().Get("qlxloglevel"), std::nullopt);
  EXPECT_EQ(&plugins.Get<IMemoryPlugin>(), &plugins.Get<IMemoryPlugin>());
  auto memory = std::make_shared<SimulatedMemory>();
  plugins.Set<IMemoryPlugin>(memory);
  // Changed after the plugin was handed over: Plugins answers with this very object, not with a
  // copy.
  memory->info.lowMemory = true;
  EXPECT_TRUE(plugins.Get<IMemoryPlugin>().GetMemoryInfo().lowMemory);
}

struct Answers : Component {
  void OnOkAction(std::string) { last = "ok"; }
  void OnCancelAction(std::string) { last = "cancel"; }
  std::string last;
};
BOOST_DESCRIBE_STRUCT(Answers, (Component), ())

TEST_F(DeviceTest, DialogsAnswerByMessageOnALaterFrame) {
  GetEngine().Types().Add<Answers>(
      "Answers", {{"OnOkAction", &Answers::OnOkAction}, {"OnCancelAction", &Answers::OnCancelAction}});
  // The answer comes as a message to the object of this name, to a method found by its registered
  // name, so both have to match exactly.
  auto& answers = Make(R"({"name": "NativePopupAndroidCallback", "components": [{"type": "Answers"}]})").Get<Answers>();
  const auto popup = std::make_shared<SimulatedNativePopup>();
  popup->ShowPopup("Leave?", "Really?", "Yes", "No");
  EXPECT_EQ(answers.last, "");
  Step();
  EXPECT_EQ(answers.last, "ok");
  // Without a prepared answer the dialog stays open until Answer is called, and that answer also
  // comes on the next frame.
  popup->answer.reset();
  popup->ShowPopup("Leave?", "Really?", "Yes", "No");
  Step();
  popup->Answer(false);
  Step();
  EXPECT_EQ(answers.last, "cancel");
}

TEST_F(DeviceTest, ReadsTheComputerItRunsOn) {
  base::testing::TemporaryFolder folder;
  SystemDevice device(folder.Path());
  EXPECT_GT(device.Facts().usedMemoryBytes, 0);
  EXPECT_GT(device.Facts().memoryMegabytes, 0);
  // A second device on the same folder has to find the id that the first one kept there.
  EXPECT_EQ(device.Facts().uniqueId, SystemDevice(folder.Path()).Facts().uniqueId);

  Plugins plugins;
  // There is no program name in front, so the first entry is already read as an option. A value is
  // either the next entry or what follows the first "="; an option followed by another option has
  // an empty one.
  const char* arguments[] = {"--adlogs", "--qlxloglevel", "3", "--bksurl=http://a/?b=c"};
  UseSystemPlugins(plugins, {const_cast<char**>(arguments), std::size(arguments)});
  auto& commandLine = plugins.Get<ICommandLinePlugin>();
  EXPECT_EQ(commandLine.Get("adlogs"), "");
  EXPECT_EQ(commandLine.Get("qlxloglevel"), "3");
  EXPECT_EQ(commandLine.Get("bksurl"), "http://a/?b=c");
  const auto memory = plugins.Get<IMemoryPlugin>().GetMemoryInfo();
  EXPECT_GT(memory.availMem, 0);
  EXPECT_GE(memory.totalMem, memory.availMem);
  auto& startup = plugins.Get<IStartupTimePlugin>();
  EXPECT_GE(startup.GetElapsedTimeSinceInitMs(), 0);
  EXPECT_LT(startup.GetElapsedTimeSinceProcessStartMs(), 3'600'000);
}

TEST_F(DeviceTest, AFolderInThePlaceOfItsIdDoesntStopIt) {
  const base::testing::TemporaryFolder folder;
  // A folder with something in it can't be replaced by a file, so keeping the id fails. The device
  // still has an id, and the failure is only reported.
  std::filesystem::create_directories(folder.Path() / "device_id/full");
  EXPECT_FALSE(SystemDevice(folder.Path()).Facts().uniqueId.empty());
  ExpectException("keeping the device's id");
}

TEST_F(DeviceTest, TheProgramGetsTheRealServices) {
  base::testing::TemporaryFolder folder;
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  const char* arguments[] = {"velmor"};
  ProvideServices({"assets", "", folder.Path()}, {const_cast<char**>(arguments), std::size(arguments)});
  JoinServices(GetEngine());
  auto& context = GetContext();
  EXPECT_EQ(context.Get<Device>().Facts().pixelSize, GetEngine().Display().PixelSize());
  Step();
  EXPECT_TRUE(context.Get<Audio>().IsAudible());

  context.Get<IPreferences>().SetInt("starts", 1);
  GetEngine().SetPaused(true);
  EXPECT_FALSE(context.Get<Audio>().IsAudible());
  // Reads the file through a second object while the first is still in use, so the value must have
  // reached the disk by the time the game is paused.
  EXPECT_EQ(Preferences(folder.Path() / "preferences.json").GetInt("starts"), 1);
  GetEngine().SetPaused(false);
  StepFor(0.1);
  EXPECT_TRUE(context.Get<Audio>().IsAudible());
}

TEST_F(DeviceTest, TextsFollowTheLanguage) {
  Texts texts("assets/texts");
  int refreshes = 0;
  texts.changed.SubscribeForever([&] { ++refreshes; });
  EXPECT_EQ(texts.Translate("common.level", {{"LEVEL", "7"}}), "Level 7");
  EXPECT_FALSE(texts.SetCurrentLanguage("xx"));
  EXPECT_TRUE(texts.SetCurrentLanguage("de-AT"));
  EXPECT_TRUE(texts.SetCurrentLanguage("de"));
  // One refresh for three calls: "xx" is refused, "de-AT" switches to German, and "de" then
  // changes nothing.
  EXPECT_EQ(refreshes, 1);
  EXPECT_EQ(texts.Translate("common.yes"), "Ja");
  EXPECT_EQ(texts.Translate("common.yes", {}, "en"), "Yes");
  texts.Add("en", {{"late", "Late"}});
  EXPECT_EQ(texts.Translate("late"), "Late") << "in English where German has none";
  EXPECT_EQ(texts.Translate("nowhere"), std::nullopt);
  EXPECT_EQ(GetContext().Log().Count(base::ConsoleLevel::Error), 0u);
}

}  // namespace
}  // namespace engine
