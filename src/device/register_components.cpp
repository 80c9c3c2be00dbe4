/*
 * Makes the module's components known to the engine under text names, along with the methods that
 * can be called by name. Scene data and the phone's messages can then reach C++ code without
 * knowing its types. The names are plain strings, separate from the C++ identifiers: renaming a
 * class or method leaves them as they are, and changing one breaks whatever refers to it.
 */
#include "device/register_components.h"

#include "device/haptics/haptic_feedback_source.h"
#include "device/notifications/remote_push_notifications.h"
#include "device/sound/sound_effect_player.h"
#include "device/sound/sound_manager.h"
#include "engine/scene/component_types.h"

namespace device {

void RegisterComponents(engine::ComponentTypes& types) {
  // These belong to the shared base class, so both kinds of sound effect player get by with one
  // entry for each operation.
  types.AddOperations({{"Play", &BaseSoundEffectPlayer::Play},
                       {"Pause", &BaseSoundEffectPlayer::Pause},
                       {"Stop", &BaseSoundEffectPlayer::Stop},
                       {"ResetIndex", &BaseSoundEffectPlayer::ResetIndex}});
  types.Add<SoundManager>("device.SoundManager");
  types.Add<SoundEffectPlayer>("device.SoundEffectPlayer");
  types.Add<SoundEffectPlayerFromProvider>("device.SoundEffectPlayerFromProvider");
  using Source = HapticFeedbackSource;
  types.Add<Source>("device.HapticFeedbackSource", {{"StopAll", &Source::StopAll},
                                                    {"TriggerSelection", &Source::TriggerSelection},
                                                    {"TriggerImpactLight", &Source::TriggerImpactLight},
                                                    {"TriggerImpactMedium", &Source::TriggerImpactMedium},
                                                    {"TriggerImpactHeavy", &Source::TriggerImpactHeavy},
                                                    {"TriggerSuccess", &Source::TriggerSuccess},
                                                    {"TriggerWarning", &Source::TriggerWarning},
                                                    {"TriggerFailure", &Source::TriggerFailure}});
  using Callbacks = NotificationManagerCallbacksBehaviour;
  // The names are those the phone uses for its calls. Without them messages and tokens wouldn't
  // reach the component's events.
  types.Add<Callbacks>("device.NotificationManagerCallbacksBehaviour",
                       {{"OnMessageReceived", &Callbacks::OnMessageReceived},
                        {"OnTokenReceived", &Callbacks::OnTokenReceived},
                        {"OnTokenFailedToReceive", &Callbacks::OnTokenFailedToReceive}});
}

}  // namespace device
