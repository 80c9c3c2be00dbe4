/*
 * Fades objects through the CanvasGroup on them, which is added where missing. Its blocksTouches
 * doubles as the record of whether the object is meant to be shown: it changes at once, and the
 * alpha follows.
 */
#include "engine/ui/fading.h"

#include "engine/movement/clip_player.h"
#include "engine/movement/timeline.h"
#include "engine/ui/canvas.h"

namespace engine {

TweenOf<float> FadeTo(SceneObject& object, float alpha, float seconds) {
  return FadeTo(object.GetOrAdd<CanvasGroup>(), alpha, seconds);
}

bool IsShown(const SceneObject& object) {
  const auto* looks = object.Find<CanvasGroup>();
  return object.IsActiveSelf() && (!looks || looks->blocksTouches);
}

void Show(SceneObject& object, bool isShown) {
  if (IsShown(object) == isShown) return;
  auto& looks = object.GetOrAdd<CanvasGroup>();
  // Only what was inactive starts from nothing; what is still fading out turns back from the alpha
  // it has reached.
  if (!object.IsActiveSelf()) looks.alpha = 0;
  looks.blocksTouches = isShown;
  // When hiding, the object stays active until this has completed, or the fade couldn't be seen.
  const auto fade = PlayTween(FadeTo(object, isShown ? 1.f : 0.f));
  if (isShown) return object.SetActive(true);
  // It may have come back meanwhile.
  fade->completed.SubscribeForever([faded = Ref<SceneObject>(object)] { faded->SetActive(IsShown(*faded)); });
}

void FadeAway(Component& ending) {
  auto& object = ending.Object();
  if (object.IsNew()) return object.Destroy();  // nobody has seen it yet
  ending.Destroy();
  if (auto* opening = object.Find<ClipPlayer>()) opening->Stop();
  object.GetOrAdd<CanvasGroup>().blocksTouches = false;
  auto fading = MakeSequence();
  fading->SetUnscaled();
  fading->Append(FadeTo(object, 0));
  fading->Append([faded = Ref<SceneObject>(object)] { faded->Destroy(); });
}

}  // namespace engine
