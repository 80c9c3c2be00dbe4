#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace meta {

struct Avatar {
  std::string name;  // its id
  std::string icon;  // the name of its picture
};
BOOST_DESCRIBE_STRUCT(Avatar, (), (name, icon))

// Who looks how at the table. Icons are names of pictures; whatever is unknown or switched off looks like the default.
class IAvatars {
 public:
  static constexpr std::string_view DefaultAvatarId = "default";

  virtual ~IAvatars() = default;

  virtual bool Enabled() const = 0;
  virtual const std::vector<Avatar>& Avatars() const = 0;  // to choose from

  virtual std::string GetAvatarIcon(std::int32_t seat) const = 0;
  virtual std::string GetAvatarIcon(std::string_view id) const = 0;
  std::string GetPlayerAvatarIcon() const { return GetAvatarIcon(0); }
  std::string GetDefaultAvatarIcon() const { return GetAvatarIcon(DefaultAvatarId); }

  virtual std::string GetPlayerAvatarId() const = 0;
  // Who wears it already gets the player's former face, or a new one if that was the default.
  virtual void SetPlayerAvatarId(std::string_view avatarId) = 0;
  // At the start of every game.
  virtual void RandomizeOtherPlayersAvatars() = 0;
  // Never the player's own; different ones for as long as there are enough.
  virtual std::vector<std::string> GetRandomAvatarIds(std::int32_t count) const = 0;

  virtual bool ShouldShowFtueFlow() const = 0;
  virtual void MarkFtueFlowAsShown() = 0;
};

}  // namespace meta
