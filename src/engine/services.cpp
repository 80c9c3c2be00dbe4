/*
 * Fills the context with the real services, then ties them to the engine's signals.
 * ProvideServices goes from storage to device, because the later steps read what the earlier ones
 * have set.
 */
#include "engine/services.h"

#include <memory>

#include "engine/audio/audio.h"
#include "engine/device/system_device.h"
#include "engine/device/system_plugins.h"
#include "engine/storage/preferences.h"
#include "engine/storage/resources.h"
#include "engine/texts/texts.h"
#include "engine/web/web.h"

namespace engine {

void ProvideServices(const Folders& folders, std::span<char* const> arguments) {
  auto& context = base::Context::Current();
  context.Set(std::make_shared<Folders>(folders));
  context.Set<IPreferences>(std::make_shared<Preferences>(folders.persistent / "preferences.json"));
  context.Set<IResources>(std::make_shared<Resources>(folders.Resources()));
  // One object under two types, so that users of Web and of IWeb share it.
  const auto web = std::make_shared<Web>();
  context.Set<Web>(web);
  context.Set<IWeb>(web);
  context.Set(std::make_shared<Audio>(folders.assets, folders.sounds));
  context.Set(std::make_shared<Texts>(folders.assets / "texts"));
  context.Set<Device>(std::make_shared<SystemDevice>(folders.persistent));
  UseSystemPlugins(context.Get<Plugins>(), arguments);
  // Needs both Texts and Device in the context, so it comes after them.
  context.Get<Texts>().SetCurrentLanguage(context.Get<Device>().Facts().systemLanguage);
  context.Get<Audio>().Start();
}

void JoinServices(Engine& engine) {
  const auto measureScreen = [&engine] {
    auto& facts = base::Context::Current().Get<Device>().Facts();
    facts.pixelSize = engine.Display().PixelSize();
    facts.safeArea = {0, 0, facts.pixelSize.x, facts.pixelSize.y};
  };
  // Once by hand, since the signal only reports later changes.
  measureScreen();
  engine.screenResized.SubscribeForever(measureScreen);
  engine.paused.SubscribeForever([](bool isPaused) {
    auto& context = base::Context::Current();
    if (isPaused) {
      // Saved at the pause, so that the preferences survive if the program ends without resuming.
      context.Get<IPreferences>().Save();
      context.Get<Audio>().Stop();
    } else {
      context.Get<Audio>().Start();
    }
  });
}

}  // namespace engine
