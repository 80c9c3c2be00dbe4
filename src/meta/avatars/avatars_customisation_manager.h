/*
 * Holds the shapes of the avatar data and the manager that joins them. Config and bank are only
 * read, while the state is also written back. The manager works on its own copies, which
 * Initialize fills and config updates refresh.
 */
#pragma once
#include <boost/describe/class.hpp>

#include "base/record.h"
#include "foundation/i_data_source.h"
#include "meta/i_avatars.h"

namespace meta {

struct AvatarsCustomisationConfig {
  bool enabled = false;
};
BOOST_DESCRIBE_STRUCT(AvatarsCustomisationConfig, (), (enabled))

// All faces there are; "default" must be among them.
struct AvatarsBank {
  std::vector<Avatar> avatars;
};
BOOST_DESCRIBE_STRUCT(AvatarsBank, (), (avatars))

struct AvatarsCustomisationManagerState {
  // Seat 0 is the player.
  std::vector<std::string> playerAvatarIds;  // by seat
  bool ftueFlowShown = false;

  static constexpr base::Named names[] = {{"playerAvatarIds", "PlayerAvatarIds"}, {"ftueFlowShown", "FtueFlowShown"}};
};
BOOST_DESCRIBE_STRUCT(AvatarsCustomisationManagerState, (), (playerAvatarIds, ftueFlowShown))

class AvatarsCustomisationManager : public IAvatars {
 public:
  using ConfigSource = foundation::IDataSource<AvatarsCustomisationConfig>;
  using BankSource = foundation::IDataSource<AvatarsBank>;
  using StateSource = foundation::IMutableDataSource<AvatarsCustomisationManagerState>;

  // Where the bank and the state lie.
  static constexpr auto BankPath = "avatars_bank";
  // States already saved lie under this key, so with another value they would not be found.
  static constexpr auto StateKey = "avatars_customisation.state";

  // Keeps references, so the sources must outlive the manager. It only subscribes to config
  // updates and loads nothing yet.
  AvatarsCustomisationManager(ConfigSource& configSource, BankSource& bankSource, StateSource& stateSource);

  // Must run before anything asks for a seat's avatar: until then there are no ids, and at()
  // throws.
  void Initialize();

  bool Enabled() const override { return config_.enabled; }
  const std::vector<Avatar>& Avatars() const override { return avatars_; }
  using IAvatars::GetAvatarIcon;
  std::string GetAvatarIcon(std::int32_t seat) const override;
  std::string GetAvatarIcon(std::string_view id) const override;
  std::string GetPlayerAvatarId() const override { return state_.playerAvatarIds.at(0); }
  void SetPlayerAvatarId(std::string_view avatarId) override;
  void RandomizeOtherPlayersAvatars() override;
  // May contain repeats if the bank has too few faces; a negative count gives an empty list.
  std::vector<std::string> GetRandomAvatarIds(std::int32_t count) const override;
  // Holds until MarkFtueFlowAsShown, which is remembered in the saved state.
  bool ShouldShowFtueFlow() const override { return Enabled() && !state_.ftueFlowShown; }
  void MarkFtueFlowAsShown() override;

 private:
  std::vector<std::string> Candidates() const;
  std::string UnwornAvatarId() const;

  ConfigSource& configSource_;
  BankSource& bankSource_;
  StateSource& stateSource_;
  AvatarsCustomisationConfig config_;
  std::vector<Avatar> avatars_;
  AvatarsCustomisationManagerState state_;
  // Its handler writes config_. As the last member it is destroyed first, while config_ still
  // exists.
  base::Subscription updated_;
};

}  // namespace meta
