#pragma once

namespace meta {

// How long the player has really played this game. A feature of those games that measure it:
// game.features.Get<meta::IMatchLength>().
class IMatchLength {
 public:
  virtual ~IMatchLength() = default;
  virtual float MatchLength() const = 0;  // seconds in front of a running game
};

}  // namespace meta
