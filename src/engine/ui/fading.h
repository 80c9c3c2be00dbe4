#pragma once
#include "engine/movement/tween.h"

namespace engine {

// How long it takes whatever comes or goes without a movement of its own.
inline constexpr float fadeSeconds = 0.16f;

// With all that is on it.
TweenOf<float> FadeTo(SceneObject& object, float alpha, float seconds = fadeSeconds);

// What comes fades in and what goes fades out, also where one takes the place of another.
void Show(SceneObject& object, bool isShown = true);
// What goes takes no more touches, though it is still seen for a moment.
bool IsShown(const SceneObject& object);

// Ends what lies over everything else: the component is gone at once, and with it all touches. What one saw of it fades
// before its object goes, too.
void FadeAway(Component& ending);

}  // namespace engine
