#include "engine/testing/engine_test.h"
#include "engine/ui/picture.h"
#include "ui/register_components.h"
#include "ui/stagework/awaiting.h"
#include "ui/stagework/button.h"
#include "ui/stagework/loading.h"
#include "ui/stagework/tooltip.h"

namespace ui::stagework {
namespace {

// Each look of a test object is the number that its picture is filled by.
class StageworkTest : public engine::testing::EngineTest {
 protected:
  StageworkTest() { RegisterComponents(GetEngine().Types()); }

  // An object with looks and whatever else its components do.
  engine::SceneObject& MakeWidget(const std::string& groups, const std::string& component = "") {
    return Make(R"({"rect": {}, "components": [{"type": "engine.Picture", "fillAmount": 0.5},
      {"type": "ui.VisualObject", "groups": )" +
                groups + "}" + (component.empty() ? "" : "," + component) +
                R"(, {"type": "ui.VisualObjectUpdater"}]})");
  }
  static State& StateOf(engine::SceneObject& object, const char* id) {
    State* state = nullptr;
    Group* group = nullptr;
    if (!object.Get<VisualObject>().TryGetState(id, state, group)) throw std::logic_error(id);
    return *state;
  }
};

constexpr auto upAndDown = R"([{"states": [{"id": "up"},
  {"id": "down", "animationClip": {"curves": {".fillAmount": [[0, 1]]}}}]}])";

TEST_F(StageworkTest, APressShowsInTheSameFrameAndARestingWidgetIsNotTicked) {
  auto& object = MakeWidget(upAndDown, R"({"type": "ui.Button",
    "down": [{"crossFade": "down", "settings": {"duration": 0.1, "easeType": "OutExpo"}}],
    "up": [{"crossFade": "up", "settings": {"duration": 0.1}}]})");
  auto& button = object.Get<Button>();
  StepFor(0.2);
  EXPECT_FALSE(button.NeedsTicks());
  button.Down();
  Step();
  EXPECT_GT(object.Get<engine::Picture>().fillAmount, 0.8f);
  StepFor(0.2);
  EXPECT_FLOAT_EQ(object.Get<engine::Picture>().fillAmount, 1);
  EXPECT_FALSE(button.NeedsTicks());
}

}  // namespace
}  // namespace ui::stagework
