/*
 * Checks how the interface adapts to density, safe areas, banners and screen size, and tries a few
 * small components such as the splash panel. The fixture gives each test a canvas of 1080 x 2340
 * on request, along with fake ads and remote settings. Tests write to the device facts or the
 * fakes directly, then step the engine or raise an event by hand, because components needn't
 * notice a changed field by themselves.
 */
#include <gmock/gmock.h>

#include "ads/testing/fake_ad_manager.h"
#include "engine/ui/layout.h"
#include "liveops/i_remote_config_registry.h"
#include "ui/adaptation/adapters.h"
#include "ui/adaptation/qlx_screen.h"
#include "ui/adaptation/safe_area_container.h"
#include "ui/animator_events.h"
#include "ui/tech_art_proxy.h"
#include "ui/tests/ui_test.h"

namespace ui {
namespace {

using ::testing::ElementsAre;

// Remote settings that know nothing but densities.
struct RemoteDensities : liveops::IRemoteConfigProvider {
  DpiOverridesConfig densities;
  // Stands for both fetched and updated, so raising it reaches the listeners of either.
  base::Event<> updated;
  base::Event<std::type_index> updatedForType;

  base::Task<> FetchedConfigAppliedTask() const override { return base::Task<>::FromResult(); }
  void Initialize() override {}
  void HandleFetchedConfig(std::optional<std::string>) override {}
  base::Event<>& ConfigFetched() override { return updated; }
  base::Event<>& ConfigUpdated() override { return updated; }
  void ApplyFetchedConfig() override {}
  base::Event<std::type_index>& ConfigUpdatedForType() override { return updatedForType; }
  void RegisterAnalyticsEventListener(liveops::IRemoteConfigAnalyticsEventListener*) override {}

 protected:
  // Hands out a copy, so later changes to densities don't reach a config that was already given
  // away. The type isn't looked at: only DpiOverridesConfig may be asked for.
  Config<void> Get(std::type_index) override { return std::make_shared<DpiOverridesConfig>(densities); }
  base::Task<Config<void>> Load(std::type_index type) override {
    return base::Task<Config<void>>::FromResult(Get(type));
  }
};

class AdaptationTest : public testing::UiTest {
 protected:
  // 420 / 160 makes 2.625 pixels for each density-independent point, the factor used in the banner
  // test.
  AdaptationTest() { facts_.dpi = 420; }
  // Makes an object that fills a canvas of 1080 x 2340, with a component that adapts it.
  engine::SceneObject& MakeAdapted(const std::string& components) {
    auto& canvas = Make(R"({"components": [{"type": "engine.Canvas"}, {"type": "ui.ScreenManager"}], "children": [
      {"name": "Adapted", "rect": {"anchorMin": [0, 0], "anchorMax": [1, 1], "size": [0, 0]}, "components": [)" +
                        components + "]}]}");
    return *canvas.FindChild("Adapted");
  }

  engine::DeviceFacts& facts_ = GetContext().Get<engine::Device>().Facts();
  ads::testing::FakeAdManager ads_;
  RemoteDensities remote_;
  // Declared after ads_ and remote_, since it takes references to them. Its constructor publishes
  // the proxy, but that stays uninitialised until a test calls Initialize.
  TechArtPackageComposer composer_{analytics_, ads_, remote_};
};

// Models that are expected to give 420 are unknown ones, which fall back to the number the device
// reports. "iPhone13,01" shows that the name has to match as text, not by its numbers.
TEST_F(AdaptationTest, KnowsTheDensityOfDevices) {
  const std::pair<const char*, float> cases[] = {{"iPad2,4", 132},     {"iPad2,5", 163},    {"iPad13,3", 420},
                                                 {"iPad13,11", 264},   {"iPhone14,6", 326}, {"iPhone8,2", 401},
                                                 {"iPhone14,8", 458},  {"iPhone15,5", 460}, {"iPhone13,1", 476},
                                                 {"iPhone13,01", 420}, {"Phone", 420}};
  for (const auto& [model, dpi] : cases) {
    facts_.model = model;
    EXPECT_EQ(QLXScreen::Dpi(), dpi) << model;
  }
  remote_.densities["Phone"] = 300;
  EXPECT_EQ(QLXScreen::Dpi(), 420) << "too early to ask";
  composer_.Initialize();
  EXPECT_EQ(QLXScreen::Dpi(), 300);
  // The old number stays in use until the update event is raised.
  remote_.densities["Phone"] = 200;
  EXPECT_EQ(QLXScreen::Dpi(), 300);
  remote_.updated();
  EXPECT_EQ(QLXScreen::Dpi(), 200);
  remote_.densities["Phone"] = 0;
  remote_.updated();
  EXPECT_EQ(QLXScreen::Dpi(), 420) << "nothing fits on a screen without dots";
}

TEST_F(AdaptationTest, TellsWhenTheScreenChanges) {
  MakeAdapted("");
  auto& manager = *ScreenManager::Instance();
  int changes = 0;
  manager.screenChanged.SubscribeForever([&] { ++changes; });
  // The first step tells of a change by itself, so the counter is set back to 0 before the real
  // cases.
  Step();
  EXPECT_EQ(std::exchange(changes, 0), 1);
  // An unknown orientation is no change, even after a second of steps.
  facts_.orientation = engine::ScreenOrientation::Unknown;
  StepFor(1);
  EXPECT_EQ(changes, 0);
  facts_.dpi = 300;
  StepFor(1);
  EXPECT_EQ(std::exchange(changes, 0), 1);
  facts_.orientation = engine::ScreenOrientation::LandscapeLeft;
  // No step follows: the change has to be told by the time Suspend returns.
  GetEngine().Suspend(10);
  EXPECT_EQ(changes, 1);

  // The area begins 50 above the bottom and is 2200 high, which leaves 2340 - 50 - 2200 = 90 at
  // the top.
  facts_.safeArea = {0, 50, 1080, 2200};
  EXPECT_EQ(manager.GetTopSafeAreaOffset(), 90);
  // An empty area is ignored and the last offsets stay.
  facts_.safeArea = {};
  EXPECT_EQ(manager.GetTopSafeAreaOffset(), 90);
  EXPECT_EQ(manager.GetBottomSafeAreaOffset(), 50);
  // Still portrait, though the facts say LandscapeLeft.
  EXPECT_TRUE(manager.IsPortraitOrientation());
  EXPECT_FALSE(manager.IsWideScreen());
  // At 300 dots per inch the screen is 3.6 inches wide and about 8.6 across the diagonal, so a
  // limit of 3 is below both.
  manager.minWidescreenDiagonalInInches = manager.minScreenWidthForBigBannerInInches = 3;
  EXPECT_TRUE(manager.IsWideScreen());
  EXPECT_TRUE(manager.IsWideForBigBanner());
}

TEST_F(AdaptationTest, LeavesRoomForTheBanner) {
  auto& object = MakeAdapted(R"({"type": "ui.UIPaddingInPixels"},
                                {"type": "ui.BannerUiPaddingInPixels", "uiPaddingInPixels": "@Adapted"})");
  auto& padding = object.Get<BannerUiPaddingInPixels>();
  const auto covered = [&] { return 2340 - object.Size().y; };
  Step();
  padding.Init(ads_, *ScreenManager::Instance());
  // 1080 pixels are about 411.4 points; a banner of 50 for 320 points grows with that width to
  // about 64.3 points, or 168.75 pixels.
  const float small = 50 * (1080 / 2.625f / 320) * 2.625f;
  EXPECT_NEAR(covered(), small, 0.01f);
  ads_.bannerType = ads::BannerType::BigBanner;
  ads_.onBannerShown(ads::BannerPosition::Top);
  EXPECT_NEAR(covered(), 100 * 2.625f, 0.01f);
  // Only changed fields here, no event, so the offset has to be updated by hand. A banner at the
  // bottom takes no room from this padding, nor does one of another provider.
  ads_.bannerPosition = ads::BannerPosition::Bottom;
  padding.ForceUpdateOffset();
  EXPECT_NEAR(covered(), 0, 0.01f);
  ads_.bannerPosition = ads::BannerPosition::Top;
  ads_.provider = "Another";
  padding.ForceUpdateOffset();
  EXPECT_NEAR(covered(), 0, 0.01f);
  // Forcing reserves the small banner's room even though none can be shown, until a failure to
  // show one frees it again.
  padding.forceBanner = true;
  ads_.canShowBanner = false;
  padding.ForceUpdateOffset();
  EXPECT_NEAR(covered(), small, 0.01f);
  ads_.onBannerShowFailed();
  EXPECT_NEAR(covered(), 0, 0.01f);
}

TEST_F(AdaptationTest, AdaptsOnceToWhatCoversTheScreen) {
  facts_.safeArea = {0, 0, 1080, 2340};
  auto& object = MakeAdapted(R"({"type": "ui.IPhoneXCheck", "mode": "TopPadding", "padding": -80},
                                {"type": "ui.techart.UIPaddingInPixels", "mode": "BottomPadding",
                                 "adjustForAdaptiveBanners": true})");
  const auto resize = [&](engine::Rect safeArea) {
    facts_.safeArea = safeArea;
    // Raised twice on purpose: paddings that were added up instead of set would shrink the object
    // twice.
    ScreenManager::Instance()->screenChanged();
    ScreenManager::Instance()->screenChanged();
    return object.Size().y;
  };
  facts_.dpi = 480;
  Step();
  // At 480 dots per inch a point has 3 pixels and the screen is 360 points wide, so the banner is
  // 50 * 360 / 320 = 56.25 points high.
  const float banner = 56.25f * 3;
  EXPECT_NEAR(resize({0, 0, 1080, 2340}), 2340 - banner, 0.01f);
  // Now 90 pixels at the top are covered, which brings in the padding of 80. In the last case only
  // 60 at the bottom are covered, and it goes away.
  EXPECT_NEAR(resize({0, 0, 1080, 2250}), 2340 - banner - 80, 0.01f);
  IPhoneXCheck::ForceApply();
  EXPECT_NEAR(resize({0, 0, 1080, 2250}), 2340 - banner - 80, 0.01f);
  EXPECT_NEAR(resize({0, 60, 1080, 2280}), 2340 - banner, 0.01f);
}

TEST_F(AdaptationTest, ScalesForPhonesAndTablets) {
  auto& object = MakeAdapted(R"({"type": "ui.CanvasScaler"},
                                {"type": "ui.FlipCanvasScaler", "phoneReferenceResolution": [540, 1170]})");
  Step();
  EXPECT_EQ(object.Scale().x, 2);
  EXPECT_EQ(object.Size(), (engine::Vector2{540, 1170}));
  // With a limit of 1 inch the same screen counts as wide, and the phone's resolution no longer
  // applies.
  ScreenManager::Instance()->minWidescreenDiagonalInInches = 1;
  ScreenManager::Instance()->screenChanged();
  EXPECT_EQ(object.Scale().x, 0.75f);
}

// ---- Small components

TEST_F(AdaptationTest, TheSplashPanelComesAndFades) {
  auto& navigation = testing::MakeNavigation(Root());
  auto& splash = navigation.Splash();
  // Before Init there is nobody to report to, so showing the panel must work without an event.
  splash.Show();
  EXPECT_TRUE(analytics_.events.empty());
  navigation.Init(ads_, analytics_, *ScreenManager::Instance());
  splash.Show();
  EXPECT_EQ(analytics_.events.size(), 1u);
  splash.Hide();
  StepFor(0.25);
  EXPECT_THAT(splash.image->alpha, ::testing::AllOf(::testing::Gt(0.f), ::testing::Lt(0.5f)));
  StepFor(0.4);
  EXPECT_FALSE(splash.Object().IsActiveSelf());
  // Hiding a panel that is already gone brings it back at full alpha, so that the fade has
  // something to start from.
  splash.Hide();
  EXPECT_TRUE(splash.Object().IsActiveSelf());
  EXPECT_EQ(splash.image->alpha, 1);
}

TEST_F(AdaptationTest, AnEmitterTellsTheStatesThatReport) {
  auto& object = Make(R"({"components": [
    {"type": "engine.StateMachine", "states": [{"name": "A"}, {"name": "B"}, {"name": "C"}],
     "transitions": [{"to": "B", "trigger": "b"}, {"to": "C", "trigger": "c"}]},
    {"type": "ui.AnimatorStateBehaviour", "states": ["B"]}, {"type": "ui.AnimatorEventEmitter"}]})");
  auto& emitter = object.Get<AnimatorEventEmitter>();
  std::vector<std::string> told;
  emitter.onStateEntered.SubscribeForever([&](const std::string& state) { told.push_back("in " + state); });
  emitter.onStateExited.SubscribeForever([&](const std::string& state) { told.push_back("out " + state); });
  // Switching off and on again must not subscribe twice, or "in B" would be told twice. C is
  // entered as well, but isn't among the reporting states.
  emitter.SetEnabled(false);
  emitter.SetEnabled(true);
  for (const char* trigger : {"b", "c"}) {
    object.Get<engine::StateMachine>().SetTrigger(trigger);
    StepFor(0.1);
  }
  EXPECT_THAT(told, ElementsAre("in B", "out B"));
}

TEST_F(AdaptationTest, AContainerKeepsItsContentClearOfNotches) {
  auto& container = Make(R"({"rect": {"anchorMin": [0, 0], "anchorMax": [1, 1], "position": [0, 0], "size": [-80, -80]},
      "components": [{"type": "ui.SafeAreaContainer", "content": "@Content", "excludeBottom": true}],
      "children": [{"name": "Content", "rect": {}}]})")
                        .Get<SafeAreaContainer>();
  // The size of -80 leaves a margin of 40 on each side. Collapsed, it counts towards the unsafe
  // edge: 100 becomes 60 and 30 becomes 0. Otherwise both stay whole. The bottom is 0 either way,
  // as it is excluded.
  const auto fitted = [&](engine::Edges unsafe) {
    container.Fit(unsafe);
    return container.content->RectInParent();
  };
  EXPECT_EQ(fitted({0, 100, 30, 100}), engine::RectPlacement::Filling({0, 60, 0, 0}));
  container.collapseMargins = false;
  EXPECT_EQ(fitted({0, 100, 30, 100}), engine::RectPlacement::Filling({0, 100, 30, 0}));

  // Without a content in the settings the container still has one, and the existing child is found
  // in it.
  auto& plain =
      Make(R"({"rect": {}, "components": [{"type": "ui.SafeAreaContainer"}], "children": [{"name": "Title"}]})");
  EXPECT_TRUE(plain.Get<SafeAreaContainer>().content->FindChild("Title"));
}

}  // namespace
}  // namespace ui
