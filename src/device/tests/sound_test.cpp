/*
 * Plays clips of constant samples and reads the mixed output, so that one number tells which
 * sounds are heard together. SoundTest drives a real SoundManager: a test plays or stops
 * something, lets frames pass with Step or StepFor, and then asks Heard. SoundEffectPlayerTest
 * puts a recording sound manager in its place, and looks at the order of names that the players
 * ask for instead of at the output.
 */
#include <gmock/gmock.h>

#include <array>
#include <cmath>

#include "device/register_components.h"
#include "device/sound/sound_effect_player.h"
#include "device/sound/sound_manager.h"
#include "device/testing/silent_device.h"
#include "engine/scene/component_types.h"
#include "engine/storage/files.h"
#include "engine/testing/engine_test.h"

namespace device {
namespace {

using ::testing::ElementsAre;

// Each sound is known by its loudness: low 1, high 2, loop 4, free 8.
class SoundTest : public engine::testing::EngineTest {
 protected:
  // The lengths matter to the tests: high and loop last 1 second, free 2 and low 5, so low
  // outlasts whatever interrupts it. In their common group high has priority 5 and low 3.
  void SetUp() override {
    AddClip("low", 5, 1);
    AddClip("high", 1, 2);
    AddClip("loop", 1, 4);
    AddClip("free", 2, 8);
    manager_ = &Root().Add<SoundManager>();
    manager_->soundEffects = {{"low", {.mixerGroup = {}, .groupId = "fanfare", .priorityInGroup = 3}},
                              {"high", {.mixerGroup = {}, .groupId = "fanfare", .priorityInGroup = 5}},
                              {"loop", {}},
                              {"free", {}}};
    Step();
  }

  void AddClip(const char* name, double length, int loudness) {
    // Two values for each moment, left and right: low has 5 * 48000 * 2 = 480000 of them.
    const auto samples = std::size_t(length * engine::AudioClip::rate) * 2;
    Audio().AddClip({name, length, std::vector<std::int16_t>(samples, std::int16_t(loudness * 1000))});
  }
  engine::Audio& Audio() { return GetContext().Get<engine::Audio>(); }
  // The sum of all sounds at this moment, by their loudness.
  double Heard() {
    std::array<float, 2> output{};
    for (int i = 0; i < 2; ++i) Audio().Mix(output);  // the first one gets there
    // Loudness 1 is a sample of 1000: 1000 / 32768 * 327.68 is 10, and a tenth of that is 1.
    // Rounding before the division keeps one decimal, which the half-way fades need. All four
    // sounds together reach 15000 / 32768, about 0.46, still below the 0.8 where the desk begins
    // to limit.
    return std::round(output[0] * 327.68) / 10;
  }
  void Play(std::string_view name, const SoundPlayData& data = {}) { manager_->PlaySoundEffect(name, data); }

  SoundManager* manager_ = nullptr;
};

TEST_F(SoundTest, InAGroupTheMostImportantSoundIsHeard) {
  Play("low");
  EXPECT_EQ(Heard(), 1);
  Play("high");
  StepFor(0.2);
  EXPECT_EQ(Heard(), 2) << "the other one is mute";
  // Priority 3 cannot interrupt the 5 that is playing, so only free is added: 2 + 8 = 10.
  Play("low");
  Play("free");
  EXPECT_EQ(Heard(), 10) << "refused, while sounds without a group never are";
  // By now high has ended after its second, while low and free go on: 1 + 8 = 9.
  StepFor(1.1);
  EXPECT_EQ(Heard(), 9) << "the first one is back";

  // Now low collides with itself, at equal priority. Overlap adds a second one, 1 + 1 + 8 = 10;
  // DoNotPlay leaves the sum as it is.
  manager_->soundEffects["low"].behaviourOnPriorityCollision = Behaviour::Overlap;
  Play("low");
  StepFor(0.2);
  EXPECT_EQ(Heard(), 10);
  manager_->soundEffects["low"].behaviourOnPriorityCollision = Behaviour::DoNotPlay;
  Play("low");
  EXPECT_EQ(Heard(), 10);
}

TEST_F(SoundTest, AnInterruptionMayTakeNoTime) {
  // No frame passes between the second Play and Heard, so a mute that waited for the next step
  // would give 3.
  manager_->muteOnInterruptDuration = 0;
  Play("low");
  Play("high");
  EXPECT_EQ(Heard(), 2);
  StepFor(1.1);
  EXPECT_EQ(Heard(), 1);
}

TEST_F(SoundTest, OnlyWhatIsTrackedCanBeStopped) {
  // Half of each fade is 0.25 of 0.5 seconds, where the loop is at half of its 4.
  Play("loop", {.loop = true, .fadeInDuration = 0.5f, .fadeOutDuration = 0.5f});
  StepFor(0.25);
  EXPECT_NEAR(Heard(), 2, 0.1);
  StepFor(3);
  EXPECT_EQ(Heard(), 4);
  manager_->StopSoundEffect("loop");
  StepFor(0.25);
  EXPECT_NEAR(Heard(), 2, 0.1);
  StepFor(0.3);
  EXPECT_EQ(Heard(), 0);

  Play("free");
  // Played with default data, without loop or fade, it goes on at 8 after the stop.
  manager_->StopSoundEffect("free");
  EXPECT_EQ(Heard(), 8);
}

TEST_F(SoundTest, AnOldFadeLeavesTheNextSoundAlone) {
  Play("loop", {.loop = true, .fadeOutDuration = 0.5f});
  Step();
  manager_->StopSoundEffect("loop");
  manager_->PauseSoundEffect("loop");
  Play("free");  // on the same source
  // Longer than the fade of 0.5 seconds, so a fade that still ran on the source would have
  // silenced free, which lasts 2 seconds.
  StepFor(1);
  EXPECT_EQ(Heard(), 8);
  Play("loop", {.loop = true});
  EXPECT_EQ(Heard(), 12) << "from its beginning, and loud";
}

TEST_F(SoundTest, ALoopThatBeganAnewCanBeStopped) {
  for (int times = 0; times < 3; ++times) {
    // Only 0.1 of the 1 second fade passes in a round, so from the second round on Play comes
    // while the loop is still fading out.
    Play("loop", {.loop = true, .fadeOutDuration = 1});
    manager_->StopSoundEffect("loop");
    StepFor(0.1);
  }
  manager_->StopSoundEffect("loop");
  StepFor(1);
  EXPECT_EQ(Heard(), 0);
}

TEST_F(SoundTest, TwoLoopsOfOneSoundCanBeStoppedInTheSameFrame) {
  Play("loop", {.loop = true});
  Play("loop", {.loop = true});
  // One stop for each Play, with no frame between them. A loop that was left behind would be heard
  // as 4.
  manager_->StopSoundEffect("loop");
  manager_->StopSoundEffect("loop");
  StepFor(1);
  EXPECT_EQ(Heard(), 0);
}

TEST_F(SoundTest, AStoppingSoundIsNotCalledBack) {
  Play("low", {.fadeOutDuration = 2});
  Play("high");
  // Stopped while high keeps it mute. After 2.5 seconds high is over, but low would have lasted 5,
  // so if it were called back it would be heard as 1.
  manager_->StopSoundEffect("low");
  StepFor(2.5);
  EXPECT_EQ(Heard(), 0);
}

TEST_F(SoundTest, TheSwitchesAreStoredAndSetTheMixer) {
  GetPreferences().SetInt(SoundManager::SoundEnabledPrefsKey, 2);
  // Brings the mixer parameters and clips from the shipped assets. It has to be in the context
  // before the second manager is added, whose switches are checked against this mixer.
  GetContext().Set(std::make_shared<engine::Audio>("assets", ""));
  auto& other = Root().Add<SoundManager>();
  EXPECT_FALSE(other.SoundEnabled()) << "only 1 is on";
  EXPECT_TRUE(other.MusicEnabled());
  EXPECT_EQ(GetPreferences().GetInt(SoundManager::MusicEnabledPrefsKey), 1);
  // An unknown parameter gives an empty optional, which equals no number, so this also shows that
  // the mixer has it.
  EXPECT_EQ(Audio().Mixer().Decibels("SoundEffectsVolume"), -80);
  EXPECT_EQ(Audio().Mixer().Decibels("MusicVolume"), 0);
  other.SetSoundEnabled(true);
  EXPECT_EQ(Audio().Mixer().Decibels("SoundEffectsVolume"), 0);
  EXPECT_EQ(GetPreferences().GetInt(SoundManager::SoundEnabledPrefsKey), 1);

  for (const auto& [name, effect] : engine::ReadJson<SoundEffects>("assets/sounds/sounds.json"))
    EXPECT_TRUE(Audio().Mixer().FindGroup(effect.mixerGroup) && Audio().Clip(name)) << name;
}

TEST_F(SoundTest, APlayerRefusesASoundWithoutAMixerGroup) {
  auto& player = Root().Add<SoundEffectPlayer>();
  // The manager plays this very sound in other tests; it is the player that insists on a mixer
  // group.
  player.soundEffects = {"free"};
  player.Play();
  EXPECT_TRUE(GetContext().Log().Contains("Invalid Sound Effect in slot 0 of "));
  EXPECT_EQ(Heard(), 0);
}

class SoundEffectPlayerTest : public SoundTest {
 protected:
  void SetUp() override {
    // The base comes first, as it sets up the real manager; after that the recording one takes its
    // place for players that are made later.
    SoundTest::SetUp();
    GetContext().Set<ISoundManager>(sounds_);
    RegisterComponents(GetEngine().Types());
  }
  std::shared_ptr<testing::SilentSounds> sounds_ = std::make_shared<testing::SilentSounds>();
};

TEST_F(SoundEffectPlayerTest, PlaysWhenSomethingHappensToItsObject) {
  auto& object = Make(R"({"components": [{"type": "device.SoundEffectPlayer", "soundEffects": ["low", "high", "loop"],
      "playOrder": "Sequential", "playOn": ["Enable", "Down"], "stopOn": ["Disable"]}]})");
  auto& player = object.Get<SoundEffectPlayer>();
  // Enable has already played low. The two presses play high and loop, the release is not in
  // playOn and plays nothing, and Play begins again with low.
  player.PointerPressed({});
  player.PointerReleased({});
  player.PointerPressed({});
  player.Play();
  EXPECT_THAT(sounds_->played, ElementsAre("low", "high", "loop", "low"));
  object.SetActive(false);
  EXPECT_THAT(sounds_->stopped, ElementsAre("low"));
}

TEST_F(SoundEffectPlayerTest, PlayersMayGoThroughTheirSoundsTogether) {
  auto& first = Root().Add<SoundEffectPlayer>();
  auto& second = Root().Add<SoundEffectPlayerFromProvider>();
  first.soundEffects = {"low", "high", "loop"};
  second.SetSoundEffectsProvider(std::make_shared<SoundEffectsProvider>(first.soundEffects));
  first.playOrder = second.playOrder = Order::Sequential;
  // The shared id gives both one index: first takes low, second high, first loop. With an index of
  // its own, second would have begun with low.
  first.staticId = second.staticId = "coins";
  first.Play();
  second.Play();
  first.Play();
  first.ResetIndex();
  second.Play();
  EXPECT_THAT(sounds_->played, ElementsAre("low", "high", "loop", "low"));
}

}  // namespace
}  // namespace device
