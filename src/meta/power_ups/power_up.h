#pragma once
#include <boost/describe/class.hpp>
#include <optional>
#include <string>
#include <string_view>

#include "analytics/i_analytics.h"
#include "base/record.h"
#include "foundation/i_data_source.h"
#include "game/kernel/interfaces.h"
#include "meta/i_power_ups.h"

// What all power-ups have in common. Each is a manager for as long as the app runs and, in every game that has it, an
// add-on that knows whether it may be used and a feature that takes its price.
namespace meta {

// How a power-up is given away, as the remote settings say it for each one.
struct IPowerUpConfig {
  bool enabled = false;
  bool rewardedEnabled = false;
  std::int32_t free = 0;
  std::int32_t countPerAd = 0;

  static constexpr base::Named names[] = {{"free", "initial_amount"}};
};
BOOST_DESCRIBE_STRUCT(IPowerUpConfig, (), (enabled, rewardedEnabled, free, countPerAd))

// What every power-up needs of its neighbours.
struct PowerUpServices {
  IInventory& inventory;
  IInitialAmountReceiveChecker& initialAmountReceiveChecker;
  analytics::IAnalytics& analytics;
};

// In what the items of one power-up may differ from the others.
struct ItemTraits {
  analytics::IAnalytics::Text placement{};  // what analysts read about them
  std::string seedReason = "seed";          // of an initial amount
  bool isSeededAnew = false;                // whenever they begin to be counted while the app runs
};

// The items of one power-up: how they come and go, and the word that is sent about it each time.
class PowerUpItems {
 public:
  PowerUpItems(std::string_view type, PowerUpServices services, ItemTraits traits = {})
      : type_(type), services_(services), traits_(std::move(traits)) {}

  std::string_view Type() const { return type_; }
  const IInventory& Inventory() const { return services_.inventory; }

  // What the settings promise: the whole initial amount once in a life, and later whatever it has grown by.
  void ReceiveInitialAmount(const IPowerUpConfig* current, const IPowerUpConfig& remote);
  void ReceiveRewarded(std::int32_t amount);
  void Spend(bool unlimited);

 private:
  void Receive(std::int32_t amount, const std::string& reason);
  void Tell(std::string amount, std::string balance, std::string reason) const;

  std::string_view type_;
  PowerUpServices services_;
  ItemTraits traits_;
};

// Keeps the settings of one power-up, wherever they come from.
template <class TConfig>
class PowerUpConfigManager {
 public:
  using Source = foundation::IDataSource<TConfig>;

  PowerUpConfigManager(Source& configSource, PowerUpItems items)
      : items_(std::move(items)), configSource_(configSource) {
    updated_ = configSource_.Updated().Subscribe([this](auto& remote) { UpdateConfig(remote); });
  }
  virtual ~PowerUpConfigManager() = default;

  void Init() { UpdateConfig(configSource_.Load().result); }

  const TConfig& Config() const { return config_ ? *config_ : Off; }
  bool Enabled() const { return Config().enabled; }
  PowerUpItems& Items() { return items_; }
  // The player has watched an advertisement.
  void ReceiveRewarded(std::string_view) { items_.ReceiveRewarded(Config().countPerAd); }

 protected:
  virtual void UpdateConfig(const TConfig& remote) {
    items_.ReceiveInitialAmount(config_ ? &*config_ : nullptr, remote);
    config_ = remote;
  }

 private:
  inline static const TConfig Off{};

  PowerUpItems items_;
  Source& configSource_;
  std::optional<TConfig> config_;
  base::Subscription updated_;
};

// Answers the table for one power-up in one game.
template <class TQuestions>
class PowerUpAddOn : public game::IAddOn, public TQuestions {
 public:
  explicit PowerUpAddOn(const PowerUpItems& items) : items_(items) {}

  std::string_view ItemType() const override { return items_.Type(); }
  bool Enabled() const override { return Config().enabled; }
  bool AdEnabled() const override { return Config().rewardedEnabled; }
  std::int64_t ItemsCount() const override {
    return this->AdEnabled() ? items_.Inventory().QuantityOf(items_.Type()) : 0;
  }

 private:
  virtual const IPowerUpConfig& Config() const = 0;

  const PowerUpItems& items_;
};

}  // namespace meta
