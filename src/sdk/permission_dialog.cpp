/*
 * Puts the question up as an object at the scene's root and hands its answer back as a task, which
 * ends when a button or the back key has answered.
 */
#include "sdk/permission_dialog.h"

#include "engine/engine.h"
#include "engine/ui/fading.h"

namespace sdk {

base::Task<bool> PermissionDialog::Ask() {
  auto& dialog = engine::Instantiate("NotificationPermission", engine::Engine::Current().Scene().Root());
  return dialog.Get<PermissionDialog>().answered_.Get();
}

bool PermissionDialog::BackPressed() {
  // Leaving without a choice counts as a no, so whoever waits still gets an answer.
  Deny();
  return true;
}

void PermissionDialog::Answer(bool isAllowed) {
  answered_.Set(isAllowed);
  FadeAway(*this);
}

}  // namespace sdk
