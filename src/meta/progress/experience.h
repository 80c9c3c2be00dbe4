#pragma once
#include <cstdint>
#include <memory>

#include "foundation/i_data_source.h"
#include "game/flow/game_events.h"
#include "game/i_save.h"
#include "meta/i_experience.h"
#include "meta/i_inventory.h"
#include "meta/i_user_attributes.h"
#include "meta/progress/xp_config.h"

// Experience is one number, kept as an item: the points of all games won. The levels are only a way to read it, and
// follow from a curve that can be redrawn from afar.
namespace meta {

// Each entry of the curve says what its level costs, and every level up to the next entry; the last one is the top.
struct XpUtility {
  static std::int64_t TotalXpForNextLevel(std::int64_t currentLevel, const XpConfig& config);
  static std::int64_t TotalXpForLevel(std::int64_t level, const XpConfig& config);
  static XpState GetState(std::int64_t totalXp, const XpConfig& config);
  // The total that leaves the player as far from the next level as before.
  static std::int64_t CalculateTotalXpAfterOverride(std::int64_t totalXp, const XpConfig& old, const XpConfig& current);
};

class XpConfigManager {
 public:
  using Source = foundation::IDataSource<XpConfig>;

  // The curve by which the player's total counts.
  static constexpr auto CurveKey = "xp_curve";

  XpConfigManager(Source& configSource, IInventory& inventory, game::ISave& save);

  void Init();

  // Never changes: games keep the one they began with.
  std::shared_ptr<const XpConfig> Config() const { return config_; }
  bool Enabled() const { return config_->enabled; }
  // What new curves have added to the total since the app's start, or taken from it.
  std::int64_t Converted() const { return converted_; }

 private:
  void UpdateConfig(XpConfig remote);
  void ConvertTotal(const XpConfig& old);
  void Use(XpConfig config);

  Source& configSource_;
  IInventory& inventory_;
  game::ISave& save_;
  std::int64_t converted_ = 0;
  std::shared_ptr<const XpConfig> config_ = std::make_shared<XpConfig>();
  base::Subscription updated_;
};

// Counts by one curve from the game's start to its end.
class XpAddOn : public game::IAddOn, public IGameExperience {
 public:
  XpAddOn(const XpConfigManager& manager, const IInventory& inventory)
      : manager_(manager),
        inventory_(inventory),
        config_(manager.Config()),
        convertedAtGameStart_(manager.Converted()),
        stateAtGameStart_(XpAddOn::State()) {}

  XpState State() const override {
    const auto converted = manager_.Converted() - convertedAtGameStart_;
    return XpUtility::GetState(inventory_.QuantityOf(ItemTypes::Xp) - converted, *config_);
  }
  XpState StateAtGameStart() const override { return stateAtGameStart_; }

 private:
  const XpConfigManager& manager_;
  const IInventory& inventory_;
  std::shared_ptr<const XpConfig> config_;
  std::int64_t convertedAtGameStart_;
  XpState stateAtGameStart_;
};

// Rewards a won game.
class XpFeature : public game::IFeature, public game::IEventHandler<game::GameFinishEvent> {
 public:
  XpFeature(const XpConfigManager& manager, IInventory& inventory)
      : manager_(manager), config_(manager.Config()), inventory_(inventory) {}

  void Register(const game::Config& config, game::Game& game) override;
  void OnEventHandler(const game::GameFinishEvent& event) override;

 private:
  std::int64_t RewardFor(const game::Game& game) const;

  const XpConfigManager& manager_;
  std::shared_ptr<const XpConfig> config_;
  IInventory& inventory_;
  std::shared_ptr<XpAddOn> addOn_;
};

// Keeps live operations informed of the player's level.
class LevelUpFeature : public game::IFeature, public game::IEventHandler<game::LevelUpEvent> {
 public:
  explicit LevelUpFeature(IUserAttributes& attributes) : attributes_(attributes) {}

  void Register(const game::Config& config, game::Game& game) override;
  void OnEventHandler(const game::LevelUpEvent& event) override { Tell(event.change.level); }

 private:
  void Tell(std::int64_t level) const { attributes_.SetAttribute("current_level", level); }

  IUserAttributes& attributes_;
};

}  // namespace meta
