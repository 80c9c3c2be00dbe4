/*
 * Builds the sequences that fade and scale a popup in and out. The base class moves the content
 * and plays the sounds; the derived one takes these sequences and adds the background's fade,
 * before the content on opening and beside it on closing.
 */
#include "ui/popups/popup_animation_controller.h"

#include "ui/sounds.h"

namespace ui {

using engine::FadeTo;
using engine::ScaleTo;

engine::TimelinePtr PopupWithDarkenerAnimationController::OpenAnimation() const {
  auto opening = engine::MakeSequence();
  // The callback holds a copy of the sound's name and so does not depend on the component.
  opening->started.SubscribeForever([sound = openSound] { PlaySound(sound); });
  opening->Append(FadeTo(*mainContainer, 1, openAnimationDuration).From(0).With(openAnimationCurve));
  // With the default scale the content shrinks into place, from 1.1 to 1.
  opening->Join(ScaleTo(mainContainer->Object(), 1, openAnimationDuration)
                    .From({targetScale, targetScale, targetScale})
                    .With(openAnimationCurve));
  return opening;
}

engine::TimelinePtr PopupWithDarkenerAnimationController::CloseAnimation() const {
  auto closing = engine::MakeSequence();
  closing->started.SubscribeForever([sound = closeSound] { PlaySound(sound); });
  closing->Append(FadeTo(*mainContainer, 0, openAnimationDuration).With(closeAnimationCurve));
  closing->Join(ScaleTo(mainContainer->Object(), targetScale, openAnimationDuration).With(closeAnimationCurve));
  return closing;
}

engine::TimelinePtr PopupAnimationController::OpenAnimation() const {
  auto opening = engine::MakeSequence();
  opening->Append(FadeTo(*backgroundContainer, 1, openAnimationDuration).From(0));
  // The content waits for the background: at 0.2 for each fade, opening takes 0.4 and closing 0.2.
  opening->Append(PopupWithDarkenerAnimationController::OpenAnimation());
  return opening;
}

engine::TimelinePtr PopupAnimationController::CloseAnimation() const {
  auto closing = PopupWithDarkenerAnimationController::CloseAnimation();
  // Inserted at 0 to run beside the content; appended, it would leave the background dark until
  // the content is gone.
  closing->Insert(0, FadeTo(*backgroundContainer, 0, openAnimationDuration));
  return closing;
}

}  // namespace ui
