#pragma once
#include <functional>
#include <string>
#include <vector>

#include "ads/direct/video_canvas.h"

namespace ads {

class Banner;

// Puts a film of our own on the screen, where it stays until the player closes it. The banner is away meanwhile.
class VideoPlayer {
 public:
  struct Handlers {
    std::function<void()> clicked;  // its page has been opened, and the film goes on
    // One of these is the end.
    std::function<void()> closed;
    std::function<void(const std::string& message)> failed;
  };

  explicit VideoPlayer(Banner& banner) : banner_(banner) {}

  void Play(const std::string& videoPath, const std::string& redirectUrl, float closeDelay, Handlers handlers);

 private:
  void Close();

  Banner& banner_;
  engine::Ref<VideoCanvas> videoCanvas_;
  std::vector<base::Subscription> subscriptions_;  // to what happens on it
};

}  // namespace ads
