#include "table/popups/seat_faces.h"

#include "engine/engine.h"

namespace table {

void SeatFaces::SetUp(const meta::IAvatars* avatars, bool avatarsEnabled) {
  auto& art = engine::Engine::Current().Graphics().Art();
  if (avatarsEnabled)
    for (std::size_t seat = 0; seat < staticAvatars.size(); ++seat)
      staticAvatars[seat]->sprite = art.Get(avatars->GetAvatarIcon(std::int32_t(seat)));
  for (const auto& container : staticAvatarsContainers) container->SetActive(avatarsEnabled);
  for (const auto& container : animatedAvatarsContainers) container->SetActive(!avatarsEnabled);
}

void SeatFaces::SetTriggers(const char* us, const char* them) {
  for (const auto& face : usAvatarsAnimators) face->SetTrigger(us);
  for (const auto& face : themAvatarsAnimators) face->SetTrigger(them);
}

}  // namespace table
