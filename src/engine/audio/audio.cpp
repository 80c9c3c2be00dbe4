/*
 * Owns the clips, the mixer and the sound card, and keeps the card in line with what is wanted.
 * Start, Stop, Revive and device events all lead to ChangeCard, which has a worker close and open
 * the card; TakeCard receives the result and goes round again if the wish has changed meanwhile.
 * Late callbacks hold self_ weakly, so they do nothing once the Audio is gone, while the desk is
 * shared and lives as long as somebody uses it. The first card that opens also starts the loading
 * of samples.
 */
#include "engine/audio/audio.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <boost/describe/class.hpp>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "base/record_json.h"
#include "base/waits.h"
#include "engine/audio/audio_desk.h"
#include "engine/audio/sound_card.h"
#include "engine/storage/files.h"

namespace engine {

namespace {

struct ListedSound {
  double length = 0;
};
BOOST_DESCRIBE_STRUCT(ListedSound, (), (length))

using Samples = std::vector<std::int16_t>;

Samples ReadSamples(const std::filesystem::path& path) {
  SDL_AudioSpec spec{};
  Uint8* bytes = nullptr;
  Uint32 size = 0;
  // An empty result stands for a file that cannot be read, and LoadSamples passes over it.
  if (!SDL_LoadWAV(path.c_str(), &spec, &bytes, &size)) return {};
  SDL_AudioCVT form{};
  Samples samples;
  // Zero means that the sound has the right form already; it takes the same path and comes out
  // unchanged. Below zero there is no way to convert it, and the samples stay empty.
  if (SDL_BuildAudioCVT(&form, spec.format, spec.channels, spec.freq, AUDIO_S16SYS, 2, AudioClip::rate) >= 0) {
    // SDL converts in place, so the buffer must hold the largest size on the way. The extra value
    // makes up for the division: 3 bytes would give 1 value, too few, and so become 2.
    samples.resize(std::size_t(size) * std::size_t(form.len_mult) / sizeof(Samples::value_type) + 1);
    form.buf = reinterpret_cast<Uint8*>(samples.data());
    form.len = int(size);
    std::copy_n(bytes, size, form.buf);
    SDL_ConvertAudio(&form);
    samples.resize(std::size_t(form.len_cvt) / sizeof(Samples::value_type));
  }
  SDL_FreeWAV(bytes);
  return samples;
}

}  // namespace

Audio::Audio() : desk_(std::make_shared<AudioDesk>()), mixer_(std::make_unique<AudioMixer>()) {
  SDL_AddEventWatch(&Watch, this);
}

// The other constructor has finished before this body runs, so if reading a list throws, the
// destructor still removes the event watch.
Audio::Audio(const std::filesystem::path& assets, std::filesystem::path sounds) : Audio() {
  sounds_ = std::move(sounds);
  mixer_ = std::make_unique<AudioMixer>(ReadJson<AudioMixer::Groups>(assets / "sounds/mixer.json"));
  for (const auto& [name, sound] : ReadJson<std::map<std::string, ListedSound>>(assets / "sounds/sounds.json"))
    AddClip({name, sound.length});
}

Audio::~Audio() {
  // The card has to be closed before the audio subsystem it belongs to is shut down.
  card_.reset();
  SDL_DelEventWatch(&Watch, this);
  if (SDL_WasInit(SDL_INIT_AUDIO)) SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

std::shared_ptr<const AudioClip> Audio::Clip(std::string_view name) const {
  const auto found = desk_->clips.find(name);
  return found == desk_->clips.end() ? nullptr : found->second;
}

void Audio::AddClip(AudioClip clip) {
  // Copied first, because the clip itself is moved away in the next statement.
  auto name = clip.name;
  desk_->clips[std::move(name)] = std::make_shared<AudioClip>(std::move(clip));
}

void Audio::Start() {
  isWanted_ = true;
  ChangeCard();
}

void Audio::Stop() {
  isWanted_ = false;
  // While a worker is opening the card there is nothing to close yet; TakeCard will see that it is
  // no longer wanted.
  if (IsAudible()) ChangeCard();
}

bool Audio::IsAudible() const { return card_ && card_->Id(); }

void Audio::Revive() {
  if (IsAudible()) Detach(ReviveIfSilent(self_));
}

base::Task<> Audio::ReviveIfSilent(std::weak_ptr<Audio*> self) {
  constexpr double longestSilence = 2;  // seconds; some servers take as much at once when they begin
  (*self.lock())->desk_->wasAsked = false;
  // Mix sets the flag whenever the card asks. The card's thread may rest in AwaitSound for a
  // second, so the wait must be longer than that.
  co_await base::DelayUnscaled(longestSilence);
  const auto still = self.lock();
  if (still && (*still)->IsAudible() && !(*still)->desk_->wasAsked) (*still)->ChangeCard();
}

// Closes the card, and opens it again if it is wanted. No frame waits for either.
void Audio::ChangeCard() {
  if (IsAudible()) {
    card_->End();
    desk_->SetSilent(true);
    configurationChanged();
  }
  // A change is under way already, and TakeCard compares its outcome with the latest wish.
  if (std::exchange(isChanging_, true)) return;
  // Both steps below share this holder. With card_ empty, IsAudible is false until the card comes
  // back.
  const auto card = std::make_shared<std::shared_ptr<SoundCard>>(std::exchange(card_, nullptr));
  context_.Submit(
      [card, desk = desk_, isWanted = isWanted_] {
        // The old card is closed before a new one is opened, never both at once.
        card->reset();
        if (isWanted) *card = std::make_shared<SoundCard>(desk);
      },
      [self = std::weak_ptr(self_), card] {
        if (const auto still = self.lock()) (*still)->TakeCard(std::move(*card));
      });
}

// What is wanted may have changed meanwhile.
void Audio::TakeCard(std::shared_ptr<SoundCard> card) {
  isChanging_ = false;
  card_ = std::move(card);
  // After a Stop during the opening, for example, a card arrives that nobody wants, and this
  // closes it.
  if (isWanted_ != bool(card_)) return ChangeCard();
  if (!card_) return;
  // A card without a device is kept, so that it counts as an answer and is not asked for in an
  // endless round. A device that is added later starts the next attempt.
  if (!IsAudible()) return TellOfSilence();
  LoadSamples();
  // Voices catch up with the frames one last time before the card begins to move them; in the
  // other order both would.
  desk_->SetSilent(false);
  card_->Begin();
  configurationChanged();
}

void Audio::TellOfSilence() {
  if (std::exchange(hasToldOfSilence_, true)) return;
  base::Context::Current().Log().Log("No sound card answers (" + card_->Problem() +
                                     "). Everything plays on in silence until one is connected.");
}

void Audio::Mix(std::span<float> output) { desk_->Mix(output); }

// Until its samples are there, a clip is silent.
void Audio::LoadSamples() {
  if (sounds_.empty() || std::exchange(isLoaded_, true)) return;
  std::vector<std::string> names;
  // The worker gets copies of the names and so never touches the desk's map.
  for (const auto& [name, clip] : desk_->clips) names.push_back(name);
  const auto loaded = std::make_shared<std::map<std::string, Samples>>();
  base::Context::Current().Submit(
      [loaded, names = std::move(names), folder = sounds_] {
        for (const auto& name : names) (*loaded)[name] = ReadSamples(folder / (name + ".wav"));
      },
      [loaded, desk = desk_] {
        // The card's thread reads these samples while it mixes. They are filled into the existing
        // clip, so voices that already hold it become audible too.
        const auto lock = desk->Enter();
        for (auto& [name, samples] : *loaded) {
          if (samples.empty()) continue;
          auto& clip = *desk->clips[name];
          // The real length replaces the listed one: 96000 values are 48000 for each side, 1
          // second.
          clip.length = double(samples.size() / 2) / AudioClip::rate;
          clip.samples = std::move(samples);
        }
      });
}

// On any thread.
int Audio::Watch(void* self, SDL_Event* event) {
  const bool isLost = event->type == SDL_AUDIODEVICEREMOVED;
  if ((!isLost && event->type != SDL_AUDIODEVICEADDED) || event->adevice.iscapture) return 0;
  auto& audio = *static_cast<Audio*>(self);
  // Only posts, since the card and the flags belong to the context's thread.
  audio.context_.Post([self = std::weak_ptr(audio.self_), isLost, device = event->adevice.which] {
    if (const auto still = self.lock()) (*still)->DevicesChanged(isLost, device);
  });
  return 0;
}

void Audio::DevicesChanged(bool isLost, std::uint32_t device) {
  // SDL gives the id of an open device when one is lost, but an index in its list when one is
  // added, so only a loss can be compared with the card.
  const bool concernsUs = isLost ? IsAudible() && device == card_->Id() : isWanted_ && !IsAudible();
  if (concernsUs) ChangeCard();
}

}  // namespace engine
