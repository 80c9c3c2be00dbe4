/*
 * Checks sound without ears: a test either lets frames pass and looks at the position of a source,
 * or takes the place of the sound card and mixes 10 ms itself to measure how loud they are. Tests
 * that need a card choose SDL's driver through the environment, which must happen before Start.
 * The last tests write a small wave file or read the game's assets to check how clips are found
 * and loaded.
 */
#include <algorithm>
#include <array>
#include <cstdlib>
#include <deque>
#include <functional>
#include <vector>

#include "base/testing/context_test.h"
#include "base/testing/temporary_folder.h"
#include "engine/audio/audio_source.h"
#include "engine/storage/files.h"
#include "engine/testing/stuck_sound_card.h"

namespace engine {
namespace {

class AudioTest : public base::testing::ContextTest {
 protected:
  static std::shared_ptr<const AudioClip> Tone(double seconds) {
    // Twice as many samples as the rate asks for, as left and right alternate. All are 16384, half
    // of the 16-bit range, so one source at full volume mixes to 0.5.
    const auto samples = std::size_t(seconds * AudioClip::rate) * 2;
    return std::make_shared<AudioClip>(AudioClip{"tone", seconds, std::vector<std::int16_t>(samples, 16384)});
  }
  // The loudest sample of the next 10 ms, as the sound card would get it.
  float Listen() {
    std::array<float, 960> output{};
    audio_.Mix(output);
    return *std::ranges::max_element(output);
  }

  Audio audio_;
  // Built from audio_, so it has to be declared after it; it is then also destroyed first.
  AudioSource source_{audio_};
};

TEST_F(AudioTest, InSilenceClipsGoOnWithTheFrames) {
  source_.Play();
  EXPECT_FALSE(source_.IsPlaying()) << "there is no clip";

  source_.SetClip(Tone(1));
  source_.SetPitch(2);
  source_.Play();
  EXPECT_TRUE(source_.IsPlaying());
  Step(0.25);
  // 0.25 s at pitch 2 are 0.5 s of the clip.
  EXPECT_NEAR(source_.Position(), 0.5, 1e-6);

  source_.Pause();
  Step(5);
  EXPECT_FALSE(source_.IsPlaying());
  source_.Play();
  EXPECT_NEAR(source_.Position(), 0.5, 1e-6) << "goes on where it was paused";
  // 0.3 s at pitch 2 are 0.6 s, more than the 0.5 s that were left.
  Step(0.3);
  EXPECT_FALSE(source_.IsPlaying()) << "has ended";

  source_.SetLooping(true);
  source_.Play();
  Step(1.1);
  EXPECT_TRUE(source_.IsPlaying());
  // 1.1 s at pitch 2 are 2.2 s, two whole rounds of the clip and 0.2 s.
  EXPECT_NEAR(source_.Position(), 0.2, 1e-6);
  source_.Stop();
  EXPECT_EQ(source_.Position(), 0);
}

TEST_F(AudioTest, LoudnessComesFromSourceGroupAndMixer) {
  AudioMixer mixer({{"card", "Effects"}, {"music", "Music"}});
  source_.SetClip(Tone(1));
  source_.SetVolume(0.5f);
  source_.SetGroup(mixer.FindGroup("card"));
  EXPECT_EQ(source_.Group()->mixer, &mixer);
  EXPECT_EQ(mixer.FindGroup("voices"), nullptr);
  EXPECT_FALSE(mixer.SetDecibels("Voices", 0));

  source_.Play();
  // The tone's 0.5 times the source's volume of 0.5.
  EXPECT_NEAR(Listen(), 0.25, 1e-3);
  mixer.SetDecibels("Music", -80);
  EXPECT_NEAR(Listen(), 0.25, 1e-3);
  mixer.SetDecibels("Effects", -80);
  Listen();  // fades away within this part
  EXPECT_EQ(Listen(), 0);
  EXPECT_TRUE(source_.IsPlaying()) << "silenced, not stopped";
  EXPECT_EQ(mixer.Decibels("Effects"), -80);
}

TEST_F(AudioTest, SoundsThatAreTooLoudTogetherAreNotCutOff) {
  std::vector<float> heard;
  std::deque<AudioSource> sources;
  while (sources.size() < 5) {
    auto& source = sources.emplace_back(audio_);
    source.SetClip(Tone(1));
    source.Play();
    heard.push_back(Listen());
  }
  EXPECT_NEAR(heard.front(), 0.5, 1e-3);
  // With less_equal two equal neighbours count as unsorted, so the loudness has to rise strictly
  // with each source. Five tones simply added would reach 2.5, yet the result has to stay below 1.
  EXPECT_TRUE(std::ranges::is_sorted(heard, std::less_equal())) << "each is still heard";
  EXPECT_LT(heard.back(), 1);
}

TEST_F(AudioTest, SoundsThatAreCutShortFade) {
  source_.SetClip(Tone(1));
  source_.Play();
  Listen();
  source_.SetClip(nullptr);
  std::array<float, 960> output{};
  audio_.Mix(output);
  // The first sample after the clip was taken away is still near 0.5, and the sound runs out
  // within these 10 ms instead of breaking off with a click.
  EXPECT_GT(output.front(), 0.45);
  EXPECT_LT(output.back(), 0.01);
  EXPECT_EQ(Listen(), 0);
}

TEST_F(AudioTest, SoundCardsComeAndGo) {
  int changes = 0;
  audio_.configurationChanged.SubscribeForever([&] { ++changes; });
  // SDL knows no driver of this name, so opening a card fails.
  setenv("SDL_AUDIODRIVER", "none such", 1);
  audio_.Start();
  audio_.Start();
  Step();
  EXPECT_FALSE(audio_.IsAudible());
  EXPECT_EQ(changes, 0);
  EXPECT_EQ(GetContext().Log().Lines().size(), 1u) << "told once";

  setenv("SDL_AUDIODRIVER", "dummy", 1);
  source_.SetClip(Tone(1));
  source_.SetLooping(true);
  source_.Play();
  audio_.Start();
  Step();
  EXPECT_TRUE(audio_.IsAudible());
  audio_.Stop();
  EXPECT_EQ(changes, 2);
  EXPECT_TRUE(source_.IsPlaying()) << "goes on in silence";
  audio_.Start();
  StepFor(0.1);
  EXPECT_TRUE(audio_.IsAudible()) << "though it was still being closed";
}

TEST_F(AudioTest, ACardThatTakesNoSoundIsOpenedAfresh) {
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  audio_.Start();
  Step();
  testing::StopTakingSound();
  int changes = 0;
  audio_.configurationChanged.SubscribeForever([&] { ++changes; });
  audio_.Revive();
  // Mixing by hand does what the paused card no longer does, so Revive finds that sound is being
  // taken and leaves the card alone. After the second Revive nobody mixes, and the two changes are
  // the closing and the opening.
  Listen();
  StepFor(3);
  EXPECT_EQ(changes, 0) << "it takes some";
  audio_.Revive();
  StepFor(3);
  EXPECT_EQ(changes, 2);
  EXPECT_TRUE(audio_.IsAudible());
}

// A file in the form that the build makes, but slower and with one side only.
std::string Wave(std::uint32_t hz, std::uint32_t samples) {
  std::string file;
  // Appends the first bytes of the value as they lie in memory. The format wants the lowest byte
  // first, so this relies on a little-endian machine.
  const auto add = [&](std::uint32_t value, int bytes) { file.append(reinterpret_cast<const char*>(&value), bytes); };
  file = "RIFF";
  // 36 bytes of headers follow this field: 4 for "WAVE", 8 and 16 for the format part and 8 for
  // the head of the data. 12000 samples of two bytes give 24036.
  add(36 + samples * 2, 4);
  file += "WAVEfmt ";
  // The size of the format part, then PCM, one channel, samples a second, bytes a second, bytes
  // per sample and bits per sample.
  for (const auto& [value, bytes] : {std::pair{16u, 4}, {1, 2}, {1, 2}, {hz, 4}, {hz * 2, 4}, {2, 2}, {16, 2}})
    add(value, bytes);
  file += "data";
  add(samples * 2, 4);
  for (std::uint32_t i = 0; i < samples; ++i) add(16384, 2);
  return file;
}

TEST_F(AudioTest, PlaysWhatTheBuildMade) {
  base::testing::TemporaryFolder folder;
  WriteFileAtomically(folder.Path() / "card_play.wav", Wave(24000, 12000));
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  Audio audio("assets", folder.Path());
  audio.Start();
  StepFor(0.1);
  const auto clip = audio.Clip("card_play");
  // 12000 samples at 24000 a second last half a second.
  EXPECT_NEAR(clip->length, 0.5, 0.01);
  ASSERT_FALSE(clip->samples.empty());
  EXPECT_NEAR(clip->samples[clip->samples.size() / 2], 16384, 200);
  EXPECT_TRUE(audio.Clip("card_deal")->samples.empty()) << "a missing file is silent";
}

TEST_F(AudioTest, KnowsTheGamesSounds) {
  Audio audio("assets", "");
  ASSERT_TRUE(audio.Clip("card_play"));
  EXPECT_GT(audio.Clip("card_play")->length, 0);
  EXPECT_EQ(audio.Clip("no_such_sound"), nullptr);
  EXPECT_TRUE(audio.Mixer().FindGroup("card"));
  EXPECT_EQ(GetContext().Log().Count(base::ConsoleLevel::Error), 0u);
}

}  // namespace
}  // namespace engine
