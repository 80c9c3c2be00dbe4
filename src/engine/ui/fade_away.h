#pragma once
#include "engine/scene/component.h"

namespace engine {

// Ends what lies over everything else: the component is gone at once, and with it all touches. What one saw of it fades
// before its object goes, too.
void FadeAway(Component& ending);

}  // namespace engine
