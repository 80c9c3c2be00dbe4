#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/record_json.h"
#include "engine/movement/ease.h"
#include "engine/scene/scene_object.h"

namespace engine {

// What a clip moves, as text: {"Panel/Title.alpha": [[0, 0], [0.3, 1]], ".position.y": [[0, 20], [0.3, 0]]}.
//
// Of each object: active, position, anchoredPosition, rotation, scale and size, with .x, .y or .z; rotation alone is
// about z, scale alone means all axes. Everything else is a described field of one of its components: numbers,
// switches, and parts of vectors and colours. "alpha" is also that of a colour. A key's value may be a colour ("#FFF")
// or a list ([0, 20, 0]); the curve then moves all its parts.
struct ClipTracks {
  struct Track {
    std::string object;    // the path from the object that plays the clip
    std::string property;  // "position.y"
    Curve curve;
  };
  std::vector<Track> tracks;
};

// Calls an operation of a component on the object that plays the clip: {"time": 0.2, "call": "PlaySound(level_up)"}.
struct ClipEvent {
  float time = 0;
  std::string call;
};
BOOST_DESCRIBE_STRUCT(ClipEvent, (), (time, call))

// Curves over time for an object and what is below it. Outside its keys a curve holds its end values.
struct Clip {
  std::string name;
  float length = 0;  // at least up to the last key and event
  bool loops = false;
  ClipTracks curves;
  std::vector<ClipEvent> events;

  // Makes the calls that lie between two times; where the clip loops, these may lie beyond its end.
  void CallEvents(SceneObject& object, double from, double to) const;

 private:
  void CallEventsWithin(SceneObject& object, double from, double to) const;
};
BOOST_DESCRIBE_STRUCT(Clip, (), (name, length, loops, curves, events))

// As a field, the name of a file in assets/clips or the clip itself.
using ClipPtr = std::shared_ptr<const Clip>;

// All clips that are files, read once.
class Clips {
 public:
  explicit Clips(std::filesystem::path folder) : folder_(std::move(folder)) {}
  // Nothing if there is no such file; what is wrong in one is thrown.
  ClipPtr Get(const std::string& name);

 private:
  std::filesystem::path folder_;
  std::map<std::string, ClipPtr> clips_;
};

}  // namespace engine

template <>
struct base::JsonForm<engine::ClipTracks> {
  static void Write(const engine::ClipTracks& tracks, Json& json, const JsonWriter& writer);
  static void Read(engine::ClipTracks& tracks, const Json& json, JsonReader& reader);
};

template <>
struct base::JsonForm<engine::ClipPtr> {
  static void Write(const engine::ClipPtr& clip, Json& json, const JsonWriter& writer);
  static void Read(engine::ClipPtr& clip, const Json& json, JsonReader& reader);
};
