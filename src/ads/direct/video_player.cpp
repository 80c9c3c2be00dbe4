/*
 * Creates a canvas for one film and ties its events to the caller's handlers. The banner is
 * suppressed once the canvas reports that it plays, and released in Close, which runs before the
 * closed or failed handler. A click opens the redirect address and leaves the film running.
 */
#include "ads/direct/video_player.h"

#include <utility>

#include "ads/shows/banner.h"
#include "engine/device/device.h"
#include "engine/engine.h"

namespace ads {

void VideoPlayer::Play(const std::string& videoPath, const std::string& redirectUrl, float closeDelay,
                       Handlers handlers) {
  auto& root = engine::Engine::Current().Scene().Root();
  videoCanvas_ = engine::Instantiate("HalvesterAdsCanvas", root).Get<VideoCanvas>();
  subscriptions_.clear();
  subscriptions_.push_back(videoCanvas_->played.Subscribe([this] { banner_.Suppress(); }));
  subscriptions_.push_back(videoCanvas_->closed.Subscribe([this, closed = std::move(handlers.closed)] {
    Close();
    closed();
  }));
  subscriptions_.push_back(videoCanvas_->clicked.Subscribe([redirectUrl, clicked = std::move(handlers.clicked)] {
    base::Context::Current().Get<engine::Device>().OpenUrl(redirectUrl);
    clicked();
  }));
  subscriptions_.push_back(
      videoCanvas_->errored.Subscribe([this, failed = std::move(handlers.failed)](const std::string& message) {
        Close();
        failed(message);
      }));
  // Must come after the subscriptions: the canvas raises `played` within this call, and the banner
  // would otherwise stay on the screen.
  videoCanvas_->Play(videoPath, closeDelay);
}

void VideoPlayer::Close() {
  banner_.Unsuppress();
  videoCanvas_->Close();
}

}  // namespace ads
