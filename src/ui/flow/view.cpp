/*
 * Gives a view its logger and its canvas the camera of the FlowContext. A missing provider, camera
 * or canvas isn't an error: the canvas is left as it is, with a note at the verbose level.
 */
#include "ui/flow/view.h"

#include "base/type_name.h"
#include "foundation/logger_factory.h"
#include "ui/flow/flow_context.h"

namespace ui::flow {

void View::Initialize() {
  Screen::Initialize();
  logger_ = &foundation::LoggerFactory::Default().GetLogger<View>(
      {foundation::LoggingConstants::SdkTag, "Flow", base::ShortNameOf(typeid(*this))});
  const auto provider = FlowContext::Current().cameraProvider;
  const auto* camera = provider ? provider->GetCamera() : nullptr;
  if (camera && canvas)
    canvas->shownBy = camera;
  else if (auto* verbose = logger_->Verbose())
    verbose->Log(
        "Trying to set camera for view, but canvas is not in ScreenSpaceCamera mode. This is not supported. Ignoring.");
}

}  // namespace ui::flow
