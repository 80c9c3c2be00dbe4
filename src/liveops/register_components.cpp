/*
 * Adds the receiver component to the caller's table under a fixed name, together with its
 * OnCompleted method under that name.
 */
#include "liveops/register_components.h"

#include "engine/scene/component_types.h"
#include "liveops/server/app_set_data_provider.h"

namespace liveops {

void RegisterComponents(engine::ComponentTypes& types) {
  types.Add<server::AppSetDataReceiver>("liveops.AppSetDataReceiver",
                                        {{"OnCompleted", &server::AppSetDataReceiver::OnCompleted}});
}

}  // namespace liveops
