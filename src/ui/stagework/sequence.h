// What a widget does when something happens to it. In a template it is a list of steps:
//
//   "down": [{"crossFade": "pressed", "settingsAsset": "press"}, {"oneShot": "ripple", "settings": {"exitTime": 0.5}}]
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "base/event.h"
#include "base/record_json.h"
#include "base/task.h"
#include "engine/scene/field_forms.h"
#include "ui/stagework/visual_object.h"

namespace ui::stagework {

struct TransitionSettingsCrossFade {
  enum class Mode { Ease, AnimationCurve };
  BOOST_DESCRIBE_NESTED_ENUM(Mode, Ease, AnimationCurve)

  Mode mode = Mode::Ease;
  engine::Curve animationCurve = engine::Curve::Straight({{0.f, 0.f}, {1.f, 1.f}});
  EaseType easeType = EaseType::Linear;
  float duration = 0.25f;
  bool restartAnimation = false;
};
BOOST_DESCRIBE_STRUCT(TransitionSettingsCrossFade, (), (mode, animationCurve, easeType, duration, restartAnimation))

struct TransitionSettingsOneShot {
  float exitTime = 1;
};
BOOST_DESCRIBE_STRUCT(TransitionSettingsOneShot, (), (exitTime))

struct TransitionSettingsWait {
  float duration = 0;
};
BOOST_DESCRIBE_STRUCT(TransitionSettingsWait, (), (duration))

struct TransitionSettingsEngineEvent {
  base::Event<> engineEvent;
};
BOOST_DESCRIBE_STRUCT(TransitionSettingsEngineEvent, (), (engineEvent))

// Settings that several steps share: an entry of assets/settings/transitions.json, by its name.
template <class Settings>
using TransitionSettingsAsset = std::shared_ptr<const Settings>;

// A step. The state that it concerns says in which group it is queued.
struct TransitionData {
  std::string id;

  TransitionData() = default;
  explicit TransitionData(std::string state) : id(std::move(state)) {}
  virtual ~TransitionData() = default;
  virtual void AddTo(VisualObject& visualObject, bool instant) const = 0;
};

template <class SettingsType>
struct TransitionDataWith : TransitionData {
  TransitionSettingsAsset<SettingsType> settingsAsset;
  SettingsType settings;

  TransitionDataWith() = default;
  TransitionDataWith(std::string state, SettingsType own)
      : TransitionData(std::move(state)), settings(std::move(own)) {}
  const SettingsType& Settings() const { return settingsAsset ? *settingsAsset : settings; }
};

struct TransitionDataCrossFade final : TransitionDataWith<TransitionSettingsCrossFade> {
  using TransitionDataWith::TransitionDataWith;
  void AddTo(VisualObject& visualObject, bool instant) const override;
};
struct TransitionDataOneShot final : TransitionDataWith<TransitionSettingsOneShot> {
  using TransitionDataWith::TransitionDataWith;
  void AddTo(VisualObject& visualObject, bool instant) const override;
};
struct TransitionDataWait final : TransitionDataWith<TransitionSettingsWait> {
  using TransitionDataWith::TransitionDataWith;
  void AddTo(VisualObject& visualObject, bool instant) const override;
};
// Calls whoever listens when it is its turn.
struct TransitionDataEngineEvent final : TransitionData {
  TransitionSettingsEngineEvent settings;

  const base::Event<>& EngineEvent() const { return settings.engineEvent; }
  void AddTo(VisualObject& visualObject, bool instant) const override;
};

// It must outlive what it plays.
class Sequence {
 public:
  std::vector<std::unique_ptr<TransitionData>> transitionData;
  // From the steps before the first and after the last, so never inside Play.
  base::Event<> start;
  base::Event<> complete;

  // Queues all steps at once: groups run side by side, and the end is when that of the last step has come to it.
  // `interrupt` drops what this group had queued.
  void Play(VisualObject& visualObject, bool instant = false, bool interrupt = true, bool fireEvents = true);
  // Each step begins when the one before has ended, whatever their groups.
  void PlaySequentially(VisualObject& visualObject, bool instant = false, bool interrupt = true,
                        bool fireEvents = true);
  void Skip(VisualObject& visualObject) { visualObject.Skip(); }
  bool IsPlaying() const { return isPlaying_ && plays_->underWay > 0; }
  // Ends with the first play that ends or is dropped from now on; at once if none is under way.
  base::Task<> Ended() const;

 private:
  struct Plays {
    int underWay = 0;
    int ended = 0;
  };
  using PlayEnd = std::shared_ptr<void>;
  void AddStart(VisualObject& visualObject, bool interrupt, bool fireEvents);
  void AddComplete(VisualObject& visualObject, bool fireEvents, PlayEnd end);
  void AddStep(std::size_t index, VisualObject& visualObject, bool instant, bool fireEvents, PlayEnd end);
  // Whoever holds it last ends the play.
  PlayEnd MakeEnd();

  bool isPlaying_ = false;
  std::shared_ptr<Plays> plays_ = std::make_shared<Plays>();
};

}  // namespace ui::stagework

template <>
struct base::JsonForm<ui::stagework::Sequence> {
  static void Write(const ui::stagework::Sequence& sequence, Json& json, const JsonWriter& writer);
  static void Read(ui::stagework::Sequence& sequence, const Json& json, JsonReader& reader);
};
