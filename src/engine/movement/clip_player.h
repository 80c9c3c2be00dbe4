#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/event.h"
#include "engine/movement/clip_mixer.h"
#include "engine/movement/movement.h"

namespace engine {

// Plays single clips by their names. What a clip has moved stays where it ended.
class ClipPlayer : public MovingComponent {
 public:
  // A clip of the player and how far it is.
  struct State {
    ClipPtr clip;
    bool isEnabled = false;  // it counts and goes on
    float weight = 1;
    float time = 0;

    float Length() const { return clip->length; }
    // 0 is the start, 1 the end.
    float NormalizedTime() const { return clip->length > 0 ? time / clip->length : 1; }
    void SetNormalizedTime(float share) { time = share * clip->length; }
  };

  ClipPtr clip;  // the one that Play() means
  std::vector<ClipPtr> clips;
  bool playsAutomatically = true;
  base::Event<std::string> ended;  // a clip has come to its end by itself

  ClipPlayer() : MovingComponent(Kind::Clips) {}

  // For templates and messages.
  void PlayClip(const std::string& name) { Play(name); }

  // Under its name, unless there is one already.
  void Add(const ClipPtr& added);
  // Nothing if there is no such clip.
  State* Find(std::string_view name);
  std::vector<State>& States();

  // From its start, in place of whatever plays. False if there is no such clip.
  bool Play(std::string_view name);
  void Play();
  void Stop();
  void Stop(std::string_view name);
  bool IsPlaying() const;
  // Shows all enabled clips as they are now.
  void Sample();
  // Shows a clip at a share of its length and leaves it there.
  void Sample(const ClipPtr& shown, float normalizedTime);

 protected:
  void Enabled() override;
  bool Move(float seconds) override;

 private:
  std::vector<State> states_;
  std::unique_ptr<ClipMixer> mixer_;
  bool isRead_ = false;
  bool mayStart_ = false;  // it was switched on and hasn't moved since
};
BOOST_DESCRIBE_STRUCT(ClipPlayer, (MovingComponent), (clip, clips, playsAutomatically, ended))

}  // namespace engine
