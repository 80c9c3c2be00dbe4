/*
 * Removes a component at once and its object after a short fade, which is the last but one step of
 * a sequence that ends by destroying it.
 */
#include "engine/ui/fade_away.h"

#include "engine/movement/clip_player.h"
#include "engine/movement/timeline.h"
#include "engine/ui/canvas.h"

namespace engine {

void FadeAway(Component& ending) {
  constexpr float duration = 0.16f;
  auto& object = ending.Object();
  if (object.IsNew()) return object.Destroy();  // nobody has seen it yet
  ending.Destroy();
  // An opening still playing could work against the fade.
  if (auto* opening = object.Find<ClipPlayer>()) opening->Stop();
  auto& looks = object.GetOrAdd<CanvasGroup>();
  looks.blocksTouches = false;
  auto fading = MakeSequence();
  fading->SetUnscaled();
  fading->Append(FadeTo(looks, 0, duration));
  fading->Append([faded = Ref<SceneObject>(object)] { faded->Destroy(); });
}

}  // namespace engine
