#include "device/register_components.h"

#include "device/notifications/remote_push_notifications.h"
#include "device/sound/sound_effect_player.h"
#include "device/sound/sound_manager.h"
#include "engine/scene/component_types.h"

namespace device {

void RegisterComponents(engine::ComponentTypes& types) {
  types.AddOperations({{"Play", &BaseSoundEffectPlayer::Play},
                       {"Pause", &BaseSoundEffectPlayer::Pause},
                       {"Stop", &BaseSoundEffectPlayer::Stop},
                       {"ResetIndex", &BaseSoundEffectPlayer::ResetIndex}});
  types.Add<SoundManager>("device.SoundManager");
  types.Add<SoundEffectPlayer>("device.SoundEffectPlayer");
  types.Add<SoundEffectPlayerFromProvider>("device.SoundEffectPlayerFromProvider");
  using Callbacks = NotificationManagerCallbacksBehaviour;
  types.Add<Callbacks>("device.NotificationManagerCallbacksBehaviour",
                       {{"OnMessageReceived", &Callbacks::OnMessageReceived},
                        {"OnTokenReceived", &Callbacks::OnTokenReceived},
                        {"OnTokenFailedToReceive", &Callbacks::OnTokenFailedToReceive}});
}

}  // namespace device
