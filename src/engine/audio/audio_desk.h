#pragma once
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <map>
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <vector>

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_mixer.h"

namespace engine {

// What a source plays, as the sound card's thread sees it.
struct AudioVoice {
  enum class State { Stopped, Playing, Paused };

  std::shared_ptr<const AudioClip> clip;
  const AudioGroup* group = nullptr;
  bool isLooping = false;
  float pitch = 1;
  float volume = 1;
  State state = State::Stopped;
  double position = 0;  // in samples of the clip
  float heard = 0;      // how loud the last sample was

  // Adds the next samples to the output.
  void Mix(std::span<float> output);
  void Advance(double samples);
  float Loudness() const;
  bool IsSilent() const { return state != State::Playing && heard == 0; }
};

// Where the main thread and the sound card's meet; belongs to the sources as well, so that none of them is left alone.
class AudioDesk {
 public:
  // The main thread's way to voices and clips. In silence, the voices first catch up with the frames.
  std::unique_lock<std::mutex> Enter();
  void SetSilent(bool isSilent);

  // These want the lock.
  void Add(const std::shared_ptr<AudioVoice>& voice);
  std::map<std::string, std::shared_ptr<AudioClip>, std::less<>> clips;

  void Mix(std::span<float> output);
  std::atomic<bool> wasAsked = false;  // for that, since somebody wanted to know

  // For the sound card's thread, before it asks: some seconds after the last sound it waits here for the next one, but
  // no longer than a second. To send silence would cost as much as music.
  void AwaitSound();
  void WakeUp();

 private:
  void Tidy();

  using Clock = std::chrono::steady_clock;
  static constexpr std::chrono::seconds patience{5};

  std::mutex mutex_;
  std::condition_variable woken_;
  Clock::time_point awakeUntil_;
  std::vector<std::shared_ptr<AudioVoice>> voices_;
  bool isSilent_ = true;
  double silentUntil_ = 0;
};

}  // namespace engine
