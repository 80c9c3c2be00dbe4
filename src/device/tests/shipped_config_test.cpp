/*
 * Checks the RemoteConfig text in assets/resources against the definitions that three modules
 * register in one shared registry. One test hands the text straight to the processor and looks at
 * each registered section. The other goes through a provider and its downloader, with a scripted
 * web to which no answer has been given, and reads single configs after Initialize. Both need the
 * web, the resources and the full registry that SetUp prepares.
 */
#include "base/json.h"
#include "base/testing/context_test.h"
#include "device/remote_configs.h"
#include "engine/storage/resources.h"
#include "engine/testing/scripted_web.h"
#include "foundation/logger_factory.h"
#include "foundation/remote_configs.h"
#include "foundation/testing/persistent_folder.h"
#include "game/app/feature_settings.h"
#include "game/app/remote_configs.h"
#include "game/app/xp_config.h"
#include "liveops/file_downloader.h"
#include "liveops/remote_config_provider.h"

namespace device {
namespace {

class ShippedConfigTest : public base::testing::ContextTest {
 protected:
  void SetUp() override {
    GetContext().Set<engine::IWeb>(std::make_shared<engine::testing::ScriptedWeb>());
    GetContext().Set<engine::IResources>(std::make_shared<engine::Resources>("assets/resources"));
    foundation::RegisterRemoteConfigs(registry_);
    game::RegisterRemoteConfigs(registry_);
    device::RegisterRemoteConfigs(registry_);
  }

  foundation::testing::PersistentFolder folder_;
  foundation::LoggerFactory loggers_;
  liveops::RemoteConfigRegistry registry_;
};

TEST_F(ShippedConfigTest, EverySectionIsValidAndThere) {
  const auto text = GetContext().Get<engine::IResources>().LoadText("RemoteConfig").value();
  const auto result = liveops::RemoteConfigProcessor::ProcessConfigs(text, registry_, true);
  // The message is read only on failure, and the test ends here then, before it looks into the
  // value.
  ASSERT_FALSE(result.IsError()) << *result.errorMessage;
  // A type without an entry makes at() throw; an entry that is null fails with the key of its
  // section.
  for (const auto& definition : registry_.ConfigDefinitions())
    EXPECT_TRUE(result.value.configs.at(definition.configType)) << definition.key;
}

TEST_F(ShippedConfigTest, TheGameIsWholeWithoutANetwork) {
  // Declared before the provider, so that it is destroyed after it.
  liveops::FileDownloader downloader(loggers_);
  const auto provider = liveops::RemoteConfigProvider::Create(loggers_, registry_, downloader);
  provider->Initialize();
  EXPECT_TRUE(provider->Get<game::XpConfig>()->enabled);
  EXPECT_TRUE(provider->Get<game::AvatarsCustomisationConfig>()->enabled);
  EXPECT_TRUE(provider->Get<game::DynamicDifficultyConfig>()->enabled);
  EXPECT_TRUE(provider->Get<game::RateUsFlowConfig>()->enabled);
  EXPECT_TRUE(provider->Get<game::HapticConfig>()->enabled);
  EXPECT_TRUE(provider->Get<game::PlayerIconAnimationEnabledConfig>()->enabled);
  // Both are needed: a power-up that is enabled with free at 0 fails as much as one that is
  // switched off.
  const auto isGivenAway = [](const game::IPowerUpConfig& config) { return config.enabled && config.free > 0; };
  EXPECT_TRUE(isGivenAway(*provider->Get<game::BidHintPowerUpConfig>()));
  EXPECT_TRUE(isGivenAway(*provider->Get<game::TrickHintPowerUpConfig>()));
  EXPECT_TRUE(isGivenAway(*provider->Get<game::ChangeHandPowerupConfig>()));
  EXPECT_TRUE(isGivenAway(*provider->Get<game::PlayedCardsPowerupConfig>()));
  EXPECT_TRUE(isGivenAway(*provider->Get<game::ReplayRoundConfig>()));
}

}  // namespace
}  // namespace device
