#pragma once
#include <string>
#include <vector>

#include "engine/ui/button.h"
#include "engine/ui/interface.h"
#include "engine/ui/picture.h"
#include "engine/video/video_player.h"

namespace ads {

// Fills the screen with a film. It can be closed after a while, or at the end of the film if that comes first.
class VideoCanvas : public engine::Component, public engine::IBackHandler {
 public:
  engine::Ref<engine::Picture> videoDisplay;
  engine::Ref<engine::Button> closeButton;
  engine::Ref<engine::VideoPlayer> videoPlayer;

  base::Event<> played;
  base::Event<> closed;
  base::Event<const std::string&> errored;
  base::Event<> clicked;

  // `closeDelay` counts from the first picture, in seconds, or from where it should have come long ago.
  void Play(const std::string& localVideoUrl, float closeDelay);
  void Close();

  // ---- For its controls
  void RequestClose() { closed(); }
  void RequestClick() { clicked(); }
  bool BackPressed() override;

 private:
  base::Routine ShowCloseButtonAfter(float delay);
  void ShowCloseButton() { closeButton->Object().SetActive(true); }
  void OnVideoEnded();

  std::vector<base::Subscription> subscriptions_;
};
BOOST_DESCRIBE_STRUCT(VideoCanvas, (engine::Component), (videoDisplay, closeButton, videoPlayer))

}  // namespace ads
