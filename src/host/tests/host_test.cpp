/*
 * Checks that the templates and the list of screen names fit together, and how a Composition
 * starts its modules. The modules here are made up: they move a manual clock instead of working,
 * so the durations in the log are exact. The fixture's Initialize runs the composition at a log
 * level and returns the logged lines, with "! " before a warning.
 */
#include <gmock/gmock.h>

#include "engine/storage/files.h"
#include "engine/testing/engine_test.h"
#include "foundation/logger_factory.h"
#include "host/composers/composer.h"
#include "host/register_components.h"
#include "table/card_faces.h"
#include "ui/screens/resources_navigation_screen.h"
#include "ui/screens/screen_factory.h"

namespace host {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

struct TemplatesTest : engine::testing::EngineTest {
  TemplatesTest() {
    // Component types and card faces are registered before a test asks for the templates.
    RegisterComponents(GetEngine().Types());
    table::AddCardFaces(GetEngine().Graphics().Art(), "assets/art");
  }
};

TEST_F(TemplatesTest, EveryTemplateFindsWhatItRefersTo) {
  EXPECT_THAT(ui::CheckTemplates(GetEngine().Templates()), IsEmpty());
}

TEST_F(TemplatesTest, TheGameKnowsTheTemplateOfEveryScreen) {
  const auto known = engine::ReadJson<ui::ScreenTemplateNamesContainer>("assets/settings/screen_template_names.json");
  auto& templates = GetEngine().Templates();
  for (const auto& name : templates.Names()) {
    const auto* screen = templates.Prototype(name).Find<ui::UIScreenWithoutIntent>();
    // Templates without a screen and navigation screens need no entry in the list.
    if (!screen || dynamic_cast<const ui::NavigationScreen*>(screen)) continue;
    // typeid of the object gives its concrete class, not the base class by which it was found.
    EXPECT_TRUE(known.GetScreenTemplateName(base::ShortNameOf(typeid(*screen))))
        << name << " is missing in screen_template_names.json";
  }
}

// ---- Starting the modules

struct Slow {
  explicit Slow(base::ManualClock& itsClock, double itsMilliseconds = 100)
      : clock(itsClock), milliseconds(itsMilliseconds) {}
  void Initialize() {
    // A negative duration stands for a failure, which comes before the clock moves and the flag is
    // set.
    if (milliseconds < 0) throw std::runtime_error("broken");
    // The clock counts in seconds, so 100 milliseconds pass as 0.1.
    clock.Pass(milliseconds / 1000);
    isInitialized = true;
  }
  base::ManualClock& clock;
  double milliseconds;
  bool isInitialized = false;
};
// A class of its own, because the log names a module by its type.
struct Slower : Slow {
  using Slow::Slow;
};

struct CompositionTest : base::testing::ContextTest {
  std::vector<std::string> Initialize(foundation::LogLevel level) {
    foundation::LoggerFactory loggers;
    loggers.Settings().SetLogLevel(level);
    composition.Initialize(loggers.GetLogger());
    std::vector<std::string> lines;
    for (const auto& line : GetContext().Log().Lines())
      lines.push_back((line.level == base::ConsoleLevel::Warning ? "! " : "") + line.text);
    return lines;
  }
  Composition composition;
};

TEST_F(CompositionTest, WarnsOfModulesThatTakeMoreThanATenthOfASecond) {
  composition.Make<Slow>(Clock(), 100);
  composition.Make<Slower>(Clock(), 101);
  // Exactly 100 ms is still no reason to warn, but 101 ms is. The level then decides what remains:
  // both lines at Info, the warning at Warning, nothing at Error.
  EXPECT_THAT(Initialize(foundation::LogLevel::Info),
              ElementsAre("Initialized composer Slow in 100 ms.", "! Initialized composer Slower in 101 ms."));
  GetContext().Log().Clear();
  EXPECT_THAT(Initialize(foundation::LogLevel::Warning), ElementsAre("! Initialized composer Slower in 101 ms."));
  GetContext().Log().Clear();
  EXPECT_THAT(Initialize(foundation::LogLevel::Error), IsEmpty());
}

struct Careful : Composer {
  explicit Careful(base::ManualClock& clock) : broken(clock, -1) {}
  // Start reports the exception of the inner module instead of passing it on, so the composition
  // goes on with the next one.
  void Initialize() { Start(broken); }
  Slow broken;
};

TEST_F(CompositionTest, GoesOnWithoutWhatCantStart) {
  composition.Make<Careful>(Clock());
  const auto& next = composition.Make<Slow>(Clock());
  ExpectException("Slow: broken");
  Initialize(foundation::LogLevel::Error);
  EXPECT_TRUE(next.isInitialized);
}

TEST_F(CompositionTest, StopsAtTheFirstFailure) {
  auto& first = composition.Make<Slow>(Clock());
  // This module throws from its own Initialize with no Start around it, so the exception leaves
  // the composition and the last module is never reached.
  composition.Make<Slower>(Clock(), -1);
  auto& last = composition.Make<Slow>(Clock());
  EXPECT_THROW(Initialize(foundation::LogLevel::Error), std::runtime_error);
  EXPECT_TRUE(first.isInitialized);
  EXPECT_FALSE(last.isInitialized);
}

}  // namespace
}  // namespace host
