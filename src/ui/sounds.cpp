#include "ui/sounds.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "base/context.h"
#include "engine/audio/audio_source.h"
#include "engine/ui/selectable.h"
#include "ui/stagework/i_components.h"

namespace ui {
namespace {

// As many as ever played at the same time.
struct Sources {
  std::vector<std::unique_ptr<engine::AudioSource>> all;

  engine::AudioSource& Idle(engine::Audio& audio) {
    const auto idle = std::ranges::find_if(all, [](const auto& source) { return !source->IsPlaying(); });
    return idle != all.end() ? **idle : *all.emplace_back(std::make_unique<engine::AudioSource>(audio));
  }
};

}  // namespace

void PlaySound(std::string_view name) {
  auto& context = base::Context::Current();
  auto& audio = context.Get<engine::Audio>();
  const auto clip = audio.Clip(name);
  if (!clip) return;
  auto& source = context.Get<Sources>().Idle(audio);
  source.SetGroup(audio.Mixer().FindGroup("interface"));
  source.SetClip(clip);
  source.Play();
}

void TouchSound::PointerPressed(const engine::PointerEvent&) {
  const auto* control = Object().Find<engine::Selectable>();
  const auto* widget = Object().Find<stagework::IInteractive>();
  if ((!control || control->IsInteractable()) && (!widget || widget->IsInteractive())) PlaySound(sound);
}

}  // namespace ui
