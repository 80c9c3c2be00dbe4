/*
 * Follows a vibration from a moment in the game down to the calls the phone gets. Simulated
 * devices record what they are told, and the tests compare those records. HapticsTest covers the
 * shape builders, the choice of a feedback by config and hardware, and the stored switch.
 * GameHapticsTest puts the manager on top, with its config, the player's settings and the save.
 */
#include <gmock/gmock.h>

#include "base/testing/context_test.h"
#include "device/haptics/android_feedback.h"
#include "device/haptics/haptic_feedback_manager.h"
#include "device/haptics/ios_haptic_feedback.h"
#include "engine/device/device.h"
#include "engine/device/plugins.h"
#include "engine/testing/memory_resources.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/memory_data_source.h"
#include "game/kernel/save.h"

namespace device {
namespace {

using ::testing::ElementsAre;
using Play = sdk::SimulatedAndroidHaptics::Play;
using Shape = sdk::AndroidShapeContainer;

class HapticsTest : public base::testing::ContextTest {
 protected:
  void SetUp() override {
    // The factories are handed just the proxy and find the device and the config in the context,
    // so both must be there before Create.
    GetContext().Get<engine::Plugins>().Set<sdk::IAndroidNativeWrapper>(device_);
    GetContext().Set<engine::IResources>(resources_);
  }
  template <class Builder>
  Shape Built(const std::function<void(IShapeBuilder&)>& build) {
    Builder builder(*device_);
    build(builder);
    return builder.ShapeContainer();
  }

  std::shared_ptr<sdk::SimulatedAndroidHaptics> device_ = std::make_shared<sdk::SimulatedAndroidHaptics>();
  std::shared_ptr<engine::testing::MemoryResources> resources_ = std::make_shared<engine::testing::MemoryResources>();
  foundation::LoggerFactory loggers_;
  foundation::testing::MemoryDataSource<HostHapticFeedbackData> data_;
  HostHapticFeedbackProxy proxy_{loggers_, data_};
};

TEST_F(HapticsTest, PatternsAreWrittenAsTheDeviceCanPlayThem) {
  const auto pieces = [](IShapeBuilder& builder) { builder.Buzz(30, 0.2f).Pause(30).Buzz(100, 0); };
  // The buzz of 30 is stretched to 100, and 0.2 of 255 is 51. Strength 0 still gives 1, because 0
  // is what the pause has.
  EXPECT_EQ(Built<ShapeBuilderAmplitude>(pieces), (Shape{{100, 30, 100}, {51, 0, 1}}));
  // These lists begin with a time off, hence the leading 0, and carry no amplitudes.
  EXPECT_EQ(Built<ShapeBuilderOffOnIntervals>(pieces),
            (Shape{{0, 10, 109, 5, 10, 5, 10, 5, 10, 5, 10, 5, 10, 5, 10}, {}}));
  EXPECT_EQ(Built<ShapeBuilderShortBuzz>(pieces), (Shape{{200, 100}, {}}));

  const auto ramp = [](IShapeBuilder& builder) { builder.Ramp(100, 1); };
  // Four steps that add up to 100, at quarters of 255 rounded up: 191.25 becomes 192.
  EXPECT_EQ(Built<ShapeBuilderAmplitude>(ramp), (Shape{{20, 20, 20, 40}, {64, 128, 192, 255}}));
  EXPECT_EQ(Built<ShapeBuilderOffOnIntervals>(ramp), (Shape{{0, 30, 5, 30, 5}, {}}));
}

TEST_F(HapticsTest, TheDeviceDecidesHowItVibrates) {
  struct Case {
    const char* config;
    bool hasVibrator, hasAmplitude;
    bool isSupported, isUiSupported;
    std::size_t timings;  // of a short buzz
  };
  // Without amplitude control a phone can still vibrate, but not for the UI, and a short buzz
  // takes 3 timings instead of 1. An excluded manufacturer's phone loses the UI part even with
  // amplitude control, unless the device itself is trusted.
  const Case cases[] = {
      {"{}", true, true, true, true, 1},
      {"{}", true, false, true, false, 3},
      {"{}", false, false, false, false, 0},
      {R"({"fallback": 2})", true, false, false, false, 0},
      {R"({"fallback": 1})", true, false, true, false, 2},
      {R"({"excluded_manufacturers": ["Velmor"], "fallback": 2})", true, true, true, false, 3},
      {R"({"excluded_manufacturers": ["Velmor"], "trusted_devices": ["Velmor Phone"]})", true, true, true, true, 1},
  };
  for (const auto& each : cases) {
    // Has to be set before Create, as each case gets a feedback of its own from it.
    resources_->texts["HapticFeedbackConfig"] = each.config;
    device_->isHapticSupported = each.hasVibrator;
    device_->isAmplitudeSupported = each.hasAmplitude;
    device_->played.clear();
    const auto feedback = HapticFeedbackFactory::Create(proxy_);
    EXPECT_EQ(feedback->IsHapticSupported(), each.isSupported) << each.config;
    EXPECT_EQ(feedback->IsHapticUiSupported(), each.isUiSupported) << each.config;
    feedback->TriggerRaw(20, 1);
    // Nothing played, or something other than a shape, counts as 0 timings.
    const auto* played = device_->played.empty() ? nullptr : std::get_if<Shape>(&device_->played.front());
    EXPECT_EQ(played ? played->timings.size() : 0, each.timings) << each.config;
  }
}

TEST_F(HapticsTest, TheSwitchIsStoredAndStopsEverything) {
  const auto feedback = HapticFeedbackFactory::Create(proxy_);
  feedback->SetHapticFeedbackEnabled(false);
  feedback->Trigger(HapticType::Success);
  EXPECT_TRUE(device_->played.empty());
  // Switching off stops what may be running, once; the later Trigger adds neither a play nor a
  // stop.
  EXPECT_EQ(device_->stops, 1);
  EXPECT_FALSE(data_.record.hapticFeedbackEnabled);
}

TEST_F(HapticsTest, TheOtherKindOfPhoneCountsTimesItself) {
  const auto phone = std::make_shared<sdk::SimulatedIOSHaptics>();
  phone->isHapticSupported = true;
  GetContext().Get<engine::Plugins>().Set<sdk::IIOSNativeWrapper>(phone);
  const auto feedback = IOSFeedbackFactory::Create(proxy_);
  feedback->BuildNewShape().Buzz(40, 1).Pause(10).Ramp(100, 0.5f).Register();
  // Pieces are passed with their start: the ramp begins at 40 + 10 = 50, lasts 100 and rises from
  // 0 to 0.5.
  EXPECT_THAT(phone->calls, ElementsAre("reset", "buzz 0 40 1", "ramp 50 100 0 0.5", "create", "reset"));
}

class GameHapticsTest : public HapticsTest {
 protected:
  void SetUp() override {
    // Restart creates a feedback, which needs what the base puts in the context.
    HapticsTest::SetUp();
    config_.record = {.enabled = true, .defaultToggleValue = true};
    Restart();
  }
  void Restart() {
    // The manager refers to the feedback, so it must go before the feedback is replaced.
    manager_.reset();
    feedback_ = HapticFeedbackFactory::Create(proxy_);
    manager_ = std::make_unique<HapticFeedbackManager>(*feedback_, config_, settings_, save_);
    manager_->Init();
    // Whatever the start played isn't part of a test.
    device_->played.clear();
  }
  // How many vibrations the moment adds.
  std::size_t Felt(std::string_view placement) {
    // Compares sizes, so it works without clearing what was played before.
    const auto before = device_->played.size();
    manager_->Trigger(placement);
    return device_->played.size() - before;
  }

  foundation::testing::MemoryDataSource<HapticConfig> config_;
  game::DictionarySave save_;
  game::Settings settings_{save_};
  std::unique_ptr<IHapticFeedback> feedback_;
  std::unique_ptr<HapticFeedbackManager> manager_;
};

TEST_F(GameHapticsTest, AStrongPatternIsNotCutShortByAWeakOne) {
  // The shapes are registered while the manager starts.
  EXPECT_EQ(device_->shapes.size(), 11u);
  manager_->Trigger("spades_broken");
  EXPECT_EQ(device_->played.back(), Play(HapticType::Warning));
  EXPECT_EQ(Felt("no such moment"), 0u);

  EXPECT_EQ(Felt("game_start_avatars_rolling"), 1u);
  StepFor(1);
  // The stronger pattern may cut in after 1 s. At 2.77 s it still holds the weaker one back, yet
  // it may begin anew itself.
  EXPECT_EQ(Felt("autocomplete_animation_shown"), 1u);
  StepFor(1.77);  // the first pattern's time is over, the second one's not
  EXPECT_EQ(Felt("game_start_avatars_rolling"), 0u);
  EXPECT_EQ(Felt("autocomplete_animation_shown"), 1u);
  manager_->StopAll();
  // StopAll must also forget the running pattern; otherwise the weaker one would still be refused.
  EXPECT_EQ(Felt("game_start_avatars_rolling"), 1u);
}

TEST_F(GameHapticsTest, ThePlayersChoiceBeginsAsTheSettingsHaveItOnce) {
  EXPECT_TRUE(manager_->IsOn());
  settings_.SetHapticEnabled(false);
  // Saving the config again must not put its default over the player's choice. Enabled follows the
  // config, not that choice.
  config_.Save({.enabled = true, .defaultToggleValue = true});
  EXPECT_FALSE(settings_.HapticEnabled());
  EXPECT_TRUE(manager_->Enabled());

  settings_.SetHapticEnabled(true);
  // An empty config turns the feedback off but leaves the player's setting as it was.
  config_.Save({});
  EXPECT_TRUE(settings_.HapticEnabled());
  EXPECT_FALSE(data_.record.hapticFeedbackEnabled);
  EXPECT_EQ(Felt("first_card_played"), 0u);

  // The override wins over the config, which is still empty; it is set before the restart so that
  // the new manager finds it.
  save_.Set(HapticFeedbackManager::OverrideKey, true);
  Restart();
  EXPECT_TRUE(manager_->Enabled());
}

}  // namespace
}  // namespace device
