/*
 * Plays a local video file and decides when its close button appears. Play connects the player's
 * events, hides the button, starts the waiting routine and then the film; the button comes after
 * the delay or at the film's end, whichever is first. Requests to close, clicks and errors are
 * just raised as events, so a listener has to call Close to stop the film and fade the canvas
 * away.
 */
#include "ads/direct/video_canvas.h"

#include "ads/known/log.h"
#include "base/context.h"
#include "engine/ui/fading.h"

namespace ads {

void VideoCanvas::Play(const std::string& localVideoUrl, float closeDelay) {
  subscriptions_.push_back(videoPlayer->ended.Subscribe([this] { OnVideoEnded(); }));
  subscriptions_.push_back(videoPlayer->failed.Subscribe([this](const std::string& message) { errored(message); }));
  videoPlayer->url = "file://" + localVideoUrl;
  videoDisplay->sprite = videoPlayer->Target();
  Object().SetActive(true);
  closeButton->Object().SetActive(false);
  StartRoutine(ShowCloseButtonAfter(closeDelay));
  videoPlayer->Play();
  played();
}

base::Routine VideoCanvas::ShowCloseButtonAfter(float delay) {
  constexpr double checkInterval = 0.1, longestWaitForPicture = 3;  // seconds
  // A reference, so that the checks below read the running clock, while `start` keeps the moment
  // at which the waiting began.
  const double& time = base::Context::Current().Frames().time;
  // None comes while the sound, which is a film's clock, stands still.
  co_await base::Routine::Until([this, &time, start = time] {
    return (videoPlayer->IsPlaying() && videoPlayer->Frame() > 0) || time - start >= longestWaitForPicture;
  });
  // With a delay of 5 the button comes at the first check at or after 5 seconds. If the film stops
  // earlier the loop just ends, and OnVideoEnded brings the button.
  for (const double start = time; videoPlayer->IsPlaying(); co_await base::Routine::Seconds(checkInterval)) {
    if (time - start < delay) continue;
    LogInfo("[Halvester] Showing close button after {0} seconds", {time - start});
    ShowCloseButton();
    co_return;
  }
}

void VideoCanvas::Close() {
  videoPlayer->Stop();
  FadeAway(*this);
}

// Works like the close button, and so does nothing until that one is visible.
bool VideoCanvas::BackPressed() {
  if (closeButton->Object().IsActive()) RequestClose();
  return true;
}

void VideoCanvas::OnVideoEnded() {
  if (closeButton->Object().IsActiveSelf()) return;
  LogInfo("[Halvester] Showing close button at video end");
  ShowCloseButton();
}

}  // namespace ads
