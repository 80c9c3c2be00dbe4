#pragma once
#include <cstdint>
#include <memory>
#include <string>

namespace engine {

class AudioDesk;

// The way out to the speakers, open for as long as it lives. To open or close it may take a sound server seconds, above
// all for one that has stopped: that is for workers.
class SoundCard {
 public:
  explicit SoundCard(std::shared_ptr<AudioDesk> desk);
  ~SoundCard();
  SoundCard(const SoundCard&) = delete;
  SoundCard& operator=(const SoundCard&) = delete;

  // None is 0, and then there is a problem.
  std::uint32_t Id() const { return id_; }
  const std::string& Problem() const { return problem_; }

  // Only in between does it ask the desk for sound.
  void Begin();
  void End();

 private:
  void Pause(bool isPaused);

  std::shared_ptr<AudioDesk> desk_;
  std::uint32_t id_ = 0;
  std::string problem_;
};

}  // namespace engine
