/*
 * Runs the countdown of a full-screen ad and completes the task that Play returned. Update adds up
 * real time and refreshes the display until the duration is over, while Close and the back button
 * end it early as not watched.
 */
#include "sdk/ad_screen.h"

#include <algorithm>
#include <cmath>

#include "engine/engine.h"
#include "engine/ui/fading.h"

namespace sdk {

base::Task<bool> AdScreen::Play(const std::string& creative, bool isRewarded) {
  ShowTip(creative);
  reward->SetActive(isRewarded);
  // Shows the full time at once instead of waiting for the first Update.
  ShowTime();
  return ended_.Get();
}

void AdScreen::ShowTip(const std::string& name) {
  for (const auto& picture : tips->Children()) picture->SetActive(picture->Name() == name);
  title->SetTerm("advertisement." + name + ".title");
  advice->SetTerm("advertisement." + name + ".advice");
  reason->SetTerm("advertisement." + name + ".reason");
}

// The game's own time may stand still behind an ad.
void AdScreen::Update(float) {
  passed_ += engine::Engine::Current().Time().unscaledDelta;
  passed_ < duration ? ShowTime() : End(true);
}

void AdScreen::ShowTime() {
  const double left = duration - passed_;
  // Rounded up: with 4.2 of 5 seconds left it shows 5, and the ring is filled to 0.84.
  seconds->text = std::to_string(int(std::ceil(left)));
  ring->fillAmount = float(left / duration);
  const auto room = progress->Parent()->Size();
  // Never narrower than the bar is high.
  progress->SetSizeDelta({std::max(room.y, room.x * float(passed_ / duration)), 0});
}

bool AdScreen::BackPressed() {
  Close();
  return true;
}

void AdScreen::End(bool isWatched) {
  ended_.Set(isWatched);
  FadeAway(*this);
}

}  // namespace sdk
