/*
 * Plays clips in turn in a detached task, then calls back. A newer start makes the older run skip
 * its remaining clips, but not its callback.
 */
#include "ui/widgets/ui_state.h"

#include <cmath>

#include "base/waits.h"

namespace ui {
namespace {

base::Task<> PlayAll(engine::Ref<engine::ClipPlayer> player, std::vector<engine::ClipPtr> clips,
                     std::function<void()> callback, std::shared_ptr<const bool> isActive) {
  for (const auto& clip : clips) {
    if (!clip || !*isActive || !player) continue;
    player->Add(clip);
    player->Play(clip->name);
    // Rounded up to a whole number: a length of 0.4 waits 1.01.
    co_await base::Delay(std::ceil(clip->length) + 0.01);
  }
  if (callback) callback();
}

}  // namespace

void UIStateChange::Start(engine::ClipPlayer& player, std::vector<engine::ClipPtr> clips,
                          std::function<void()> callback) {
  *isActive_ = false;
  // A new flag, because the older task must go on seeing false in its own.
  isActive_ = std::make_shared<bool>(true);
  base::Detach(PlayAll(&player, std::move(clips), std::move(callback), isActive_));
}

}  // namespace ui
