/*
 * Switches each seat between a still avatar and an animated face, and passes a team's reaction on
 * to its players.
 */
#include "table/popups/seat_faces.h"

#include "engine/engine.h"
#include "game/kernel/players.h"

namespace table {

void SeatPicture::ShowStatic(const std::string& icon) {
  staticAvatar->sprite = engine::Engine::Current().Graphics().Art().Get(icon);
  staticAvatar->Object().SetActive(true);
  animator->Object().SetActive(false);
}

void SeatPicture::ShowAnimated() {
  staticAvatar->Object().SetActive(false);
  animator->Object().SetActive(true);
}

void SeatFaces::SetUp(const meta::IAvatars* avatars, bool avatarsEnabled) {
  // The seat's value is its index in the list, and at() throws if the list is too short. The
  // avatars are read only when enabled, so they may be null otherwise.
  for (const auto seat : game::Players::Seats) {
    auto& picture = *seats.at(std::size_t(seat));
    avatarsEnabled ? picture.ShowStatic(avatars->GetAvatarIcon(seat)) : picture.ShowAnimated();
  }
}

void SeatFaces::SetTriggers(const char* us, const char* them) {
  for (const auto seat : game::Players::Seats)
    seats.at(std::size_t(seat))->SetTrigger(game::Players::TeamOf(seat) == game::Players::ThisTeam ? us : them);
}

}  // namespace table
