/*
 * Reads clips from JSON and makes the calls that lie along their time. A clip given by name comes
 * from a file that is read once and kept, one given in place is read directly, and both are
 * completed before they are shared. Keys that hold colours or lists are split into one track of
 * plain numbers for each part, so that playing a clip deals with single floats. For its calls, a
 * stretch of time is cut into rounds of the clip and each round is searched for events.
 */
#include "engine/movement/clip.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "base/context.h"
#include "base/json.h"
#include "engine/engine.h"
#include "engine/movement/movement.h"
#include "engine/storage/files.h"

namespace engine {

namespace {

std::shared_ptr<Clip> Completed(Clip clip) {
  for (const auto& track : clip.curves.tracks) clip.length = std::max(clip.length, track.curve.Length());
  for (const auto& event : clip.events) clip.length = std::max(clip.length, event.time);
  return std::make_shared<Clip>(std::move(clip));
}

}  // namespace

void Clip::CallEvents(SceneObject& object, double from, double to) const {
  if (events.empty() || to <= from) return;
  const bool repeats = loops && length > 0;
  // Takes off whole rounds so that from lies within the clip: with a length of 2, the stretch 5 to
  // 7.5 becomes 1 to 3.5.
  const double round = repeats ? std::floor(from / length) * length : 0;
  from -= round;
  to -= round;
  // Each pass covers the rest of a round: 1 to 3.5 in a length of 2 is called as 1 to 2, then 0 to
  // 1.5 below.
  for (; repeats && to > length; from = 0, to -= length) CallEventsWithin(object, from, length);
  CallEventsWithin(object, from, to);
}

void Clip::CallEventsWithin(SceneObject& object, double from, double to) const {
  for (const auto& event : events) {
    // A stretch includes its start but not its end, so an event on the border of two steps is
    // called once. One at the very end of the clip would then be missed, so the step that arrives
    // there calls it; a step that begins there doesn't call it again.
    const bool isAtEnd = event.time >= length && to >= length && from < length;
    if (!isAtEnd && (event.time < from || event.time >= to)) continue;
    const auto bracket = event.call.find('(');
    const auto name = event.call.substr(0, bracket);
    const auto argument =
        bracket == event.call.npos ? "" : event.call.substr(bracket + 1, event.call.rfind(')') - bracket - 1);
    if (!Engine::Current().CallOperation(object, name, argument))
      base::Context::Current().Log().Warning(object.Path() + ": no component has the operation " + name);
  }
}

ClipPtr Clips::Get(const std::string& name) {
  if (const auto found = clips_.find(name); found != clips_.end()) return found->second;
  const auto path = folder_ / (name + ".json");
  if (name.empty() || name.find("..") != name.npos) return nullptr;
  const auto text = ReadFile(path);
  if (!text) return nullptr;
  auto [clip, problems] = base::ReadText<Clip>(*text);
  // Throws before anything is stored, so a faulty file is read again at the next call, as is one
  // that was missing.
  if (!problems.empty()) throw std::runtime_error(path.string() + ": " + base::TextOf(problems));
  // The player finds its clips by this name, so it must not stay empty.
  if (clip.name.empty()) clip.name = name;
  return clips_[name] = Completed(std::move(clip));
}

}  // namespace engine

namespace base {

using engine::ClipPtr;
using engine::ClipTracks;

namespace {

// One curve for each part of what the keys hold.
struct Parts {
  std::vector<std::string> names;
  std::vector<Json> keys;
};

// Returns the numbers in the value of one key and sets the suffixes of their parts; [0, 20] gives
// .x and .y. Names stop at three, so a list of four numbers has more numbers than names, and an
// unreadable colour has names but no numbers. Split turns down both.
std::vector<float> PartsOf(const Json& value, std::vector<std::string>& names) {
  if (value.is_string()) {
    names = {".r", ".g", ".b", ".a"};
    const auto color = engine::ColorFromText(value.get<std::string>());
    return color ? std::vector{color->r, color->g, color->b, color->a} : std::vector<float>{};
  }
  std::vector<float> parts;
  for (const auto& part : value)
    if (part.is_number()) parts.push_back(part.get<float>());
  names = {".x", ".y", ".z"};
  names.resize(std::min(parts.size(), names.size()));
  return parts;
}

// Judges by the first key alone. Whatever doesn't look compound, an empty list included, goes to
// the reader of plain curves.
bool IsCompound(const Json& curve) {
  return curve.is_array() && !curve.empty() && curve[0].is_array() && curve[0].size() > 1 && !curve[0][1].is_number();
}

// The same keys with one number each, for every part.
Parts Split(const Json& curve) {
  Parts parts;
  for (const auto& key : curve) {
    std::vector<std::string> names;
    const auto values = key.is_array() && key.size() > 1 ? PartsOf(key[1], names) : std::vector<float>{};
    // The first key with parts sets the names that all later keys must match. [[0, [1, 2]], [0.5,
    // [3, 4]]] becomes [[0, 1], [0.5, 3]] for .x and [[0, 2], [0.5, 4]] for .y.
    if (parts.keys.empty()) {
      parts.names = names;
      parts.keys.assign(names.size(), Json::array());
    }
    if (values.size() != parts.names.size() || names != parts.names) return {};
    for (std::size_t i = 0; i < values.size(); ++i) {
      // The copy keeps the time and any tangents of the key, which so apply to every part.
      auto& copy = parts.keys[i].emplace_back(key);
      copy[1] = values[i];
    }
  }
  return parts;
}

}  // namespace

void JsonForm<ClipTracks>::Write(const ClipTracks& tracks, Json& json, const JsonWriter& writer) {
  json = Json::object();
  for (const auto& track : tracks.tracks) writer.Write(track.curve, json[track.object + "." + track.property]);
}

void JsonForm<ClipTracks>::Read(ClipTracks& tracks, const Json& json, JsonReader& reader) {
  if (!json.is_object()) return reader.FailExpecting("curves by what they move", json);
  tracks.tracks.clear();
  for (const auto& [target, keys] : json.items()) {
    const JsonReader::Part part(reader, target);
    // Looks for the dot after the last slash, because names along the path may hold dots:
    // "A.b/Title.color.a" is the object "A.b/Title" and its "color.a". ".position.y" has an empty
    // path.
    const auto slash = target.rfind('/');
    const auto dot = target.find('.', slash == target.npos ? 0 : slash);
    if (dot == target.npos) {
      reader.Fail("expected an object and its property, like \"Panel/Title.alpha\"");
      continue;
    }
    const auto add = [&](const std::string& suffix, const Json& curve) {
      auto& track = tracks.tracks.emplace_back(target.substr(0, dot), target.substr(dot + 1) + suffix, engine::Curve());
      reader.Read(track.curve, curve);
    };
    if (!IsCompound(keys)) {
      add("", keys);
      continue;
    }
    const auto parts = Split(keys);
    if (parts.names.empty()) reader.Fail("the values of the keys must all be colours or lists of the same length");
    for (std::size_t i = 0; i < parts.names.size(); ++i) add(parts.names[i], parts.keys[i]);
  }
}

void JsonForm<ClipPtr>::Write(const ClipPtr& clip, Json& json, const JsonWriter& writer) {
  // Writes the clip in full, even if it was read by its name.
  if (clip) writer.Write(*clip, json);
}

void JsonForm<ClipPtr>::Read(ClipPtr& clip, const Json& json, JsonReader& reader) {
  if (json.is_object()) {
    engine::Clip read;
    if (reader.Read(read, json)) clip = engine::Completed(std::move(read));
    return;
  }
  if (!json.is_string()) return reader.FailExpecting("a clip or the name of one", json);
  const auto name = json.get<std::string>();
  // Get throws what is wrong in the file of the clip; caught here, it becomes a problem of the
  // text being read.
  try {
    clip = engine::Engine::Current().Movement().Clips().Get(name);
    if (!clip) reader.Fail("no clip is called \"" + name + "\"");
  } catch (const std::exception& error) {
    reader.Fail(error.what());
  }
}

}  // namespace base
