#pragma once
#include <array>
#include <cstdint>

namespace game {

// Four seats in two partnerships: the person in the south, the partner opposite, an opponent on either side. Play goes
// to the left: south, west, north, east.
struct Players {
  static constexpr std::int32_t PlayerCount = 4;
  static constexpr std::int32_t SouthSeat = 0;
  static constexpr std::int32_t WestSeat = 1;
  static constexpr std::int32_t NorthSeat = 2;
  static constexpr std::int32_t EastSeat = 3;
  static constexpr std::int32_t ThisTeam = 0;
  static constexpr std::int32_t OpponentTeam = 1;

  static constexpr std::array<std::int32_t, 4> Seats{0, 1, 2, 3};
  static constexpr std::array<std::int32_t, 2> ThisTeamSeats{0, 2};
  static constexpr std::array<std::int32_t, 2> OpponentTeamSeats{1, 3};
  static constexpr std::array<std::int32_t, 2> TwoTeams{0, 1};

  static constexpr std::array<std::int32_t, 2> Teams() { return TwoTeams; }
  static constexpr std::int32_t TeamCount() { return 2; }
  static constexpr std::array<std::int32_t, 1> Partners() { return {NorthSeat}; }
  static constexpr std::array<std::int32_t, 2> MembersOf(std::int32_t team) {
    return team == ThisTeam ? ThisTeamSeats : OpponentTeamSeats;
  }
  static constexpr std::int32_t TeamOf(std::int32_t seat) {
    return seat == SouthSeat || seat == NorthSeat ? ThisTeam : OpponentTeam;
  }
  static constexpr std::array<std::int32_t, 1> PartnersOf(std::int32_t seat) { return {OppositeOf(seat)}; }
  static constexpr std::int32_t OppositeOf(std::int32_t seat) { return (seat + 2) % PlayerCount; }
  static constexpr std::array<std::int32_t, 2> OpponentsOf(std::int32_t seat) {
    return {LeftHandSeat(seat), RightHandSeat(seat)};
  }
  static constexpr std::int32_t LeftHandSeat(std::int32_t seat) { return (seat + 1) % PlayerCount; }
  static constexpr std::int32_t RightHandSeat(std::int32_t seat) { return (seat + 3) % PlayerCount; }

  // The letter that names a seat in saved games and in the names of seed banks.
  static constexpr char SeatLetter(std::int32_t seat) { return seat >= 0 && seat < PlayerCount ? "swne"[seat] : ' '; }
};

}  // namespace game
