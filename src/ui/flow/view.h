#pragma once
#include "engine/ui/canvas.h"
#include "foundation/i_logger.h"
#include "ui/stagework/container.h"

namespace ui::flow {

// A screen that a state shows, through the camera of the FlowContext.
class View : public stagework::Screen {
 public:
  engine::Ref<engine::Canvas> canvas;

  void Initialize() override;

 protected:
  // From Initialize on.
  foundation::ILogger& Logger() const { return *logger_; }

 private:
  foundation::ILogger* logger_ = nullptr;
};
BOOST_DESCRIBE_STRUCT(View, (stagework::Screen), (canvas))

}  // namespace ui::flow
