/*
 * Plays the two words as one timeline, and loading lasts until it ends. A tap completes it and
 * cancels the shared token, which tells the result popup to finish its own animation at once.
 */
#include "table/popups/round_complete_popup.h"

#include "ui/sounds.h"

namespace table {

using engine::FadeTo;
using engine::ScaleTo;

base::Task<> RoundCompletePopup::LoadScreenAsync() {
  if (Intent().tokenSource.IsCancelled()) co_return;
  anim_ = Show();
  co_await anim_->Ended();
}

engine::TimelinePtr RoundCompletePopup::Show() {
  auto show = engine::MakeSequence();
  // Holds a copy of the name, so the callback needs nothing from the popup.
  show->started.SubscribeForever([sound = showSound] { ui::PlaySound(sound); });
  const auto appear = [&](engine::CanvasGroup& text, float delay) {
    show->Insert(delay, FadeTo(text, 1, textAppearTime).From(0));
    show->Insert(delay, ScaleTo(text.Object(), 1, textAppearTime).From({}).With(textShowAnimationCurve));
  };
  // By default the first word appears from 0 to 0.3 s, the second from 0.2 to 0.5 s, and both go
  // from 1.6 to 1.9 s.
  appear(*roundText, 0);
  appear(*completeText, completeTextDelay);
  mainContainer->alpha = 1;
  show->Insert(hideDelay, FadeTo(*mainContainer, 0, textAppearTime));
  show->Insert(hideDelay, ScaleTo(mainContainer->Object(), 0, textAppearTime).With(textHideAnimationCurve));
  if (background) {
    show->Insert(0, FadeTo(*background, 1, textAppearTime).From(0));
    show->Insert(hideDelay, FadeTo(*background, 0, textAppearTime));
  }
  return show;
}

void RoundCompletePopup::OnSkipPressed() {
  if (Intent().tokenSource.IsCancelled()) return;
  if (anim_) anim_->Complete();
  Intent().tokenSource.Cancel();
}

void RoundCompletePopup::OnClose() { ui::StopSound(showSound); }

}  // namespace table
