#pragma once
#include "engine/ui/picture.h"

namespace ui {

class CircleProgressbar : public engine::Component {
 public:
  engine::Ref<engine::Picture> progressBarImage;  // by default the one on the same object

  // From 0 to 1.
  float Progress() const { return progressBarImage->fillAmount; }
  void SetProgress(float progress) { progressBarImage->fillAmount = progress; }

 protected:
  void Created() override {
    if (!progressBarImage) progressBarImage = Object().Get<engine::Picture>();
  }
};
BOOST_DESCRIBE_STRUCT(CircleProgressbar, (engine::Component), (progressBarImage))

}  // namespace ui
