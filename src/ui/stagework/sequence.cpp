/*
 * Turns a list of steps into entries in the queues of a visual object, and reads such lists from
 * JSON. Play queues everything at once, while PlaySequentially has a callback after each step
 * queue the next. Both put their start and complete callbacks in the group of the last step. A
 * shared token travels with the callbacks to the end; once it is released, whether they ran or
 * were dropped, the play counts as ended, which is what Ended waits for.
 */
#include "ui/stagework/sequence.h"

#include "base/context.h"
#include "base/json.h"
#include "base/waits.h"
#include "engine/engine.h"
#include "engine/storage/files.h"

namespace ui::stagework {

// ---- The steps

void TransitionDataCrossFade::AddTo(VisualObject& visualObject, bool instant) const {
  visualObject.AddTransitionCrossFade(*this, instant, false);
}

void TransitionDataOneShot::AddTo(VisualObject& visualObject, bool instant) const {
  visualObject.AddTransitionOneShot(*this, instant, false);
}

void TransitionDataWait::AddTo(VisualObject& visualObject, bool instant) const {
  visualObject.AddWait(*this, instant, false);
}

// Fires even in a play with fireEvents off, since AddTo isn't told of that. The callback keeps
// `this`, so the step must live until its turn.
void TransitionDataEngineEvent::AddTo(VisualObject& visualObject, bool) const {
  visualObject.AddCallback(id, [this] { settings.engineEvent(); }, false);
}

// ---- Playing them

Sequence::PlayEnd Sequence::MakeEnd() {
  // The pointer is null, but a shared_ptr still runs its deleter when the last copy goes. The
  // deleter shares the counts, so it works even after the Sequence is gone.
  ++plays_->underWay;
  return {nullptr, [plays = plays_](void*) {
            --plays->underWay;
            ++plays->ended;
          }};
}

void Sequence::AddStart(VisualObject& visualObject, bool interrupt, bool fireEvents) {
  const auto begin = [this, fireEvents] {
    isPlaying_ = true;
    if (fireEvents) start();
  };
  visualObject.AddCallback(transitionData.back()->id, begin, interrupt);
}

void Sequence::AddComplete(VisualObject& visualObject, bool fireEvents, PlayEnd end) {
  const auto finish = [this, fireEvents, end = std::move(end)] {
    // Cleared before the event, so that a listener to `complete` already sees IsPlaying as false;
    // `end` is released only with the callback.
    isPlaying_ = false;
    if (fireEvents) complete();
  };
  visualObject.AddCallback(transitionData.back()->id, finish, false);
}

void Sequence::Play(VisualObject& visualObject, bool instant, bool interrupt, bool fireEvents) {
  // An empty list fires no events and interrupts nothing; the callbacks need a last step to take
  // their group from.
  if (transitionData.empty()) return;
  AddStart(visualObject, interrupt, fireEvents);
  auto end = MakeEnd();
  for (const auto& step : transitionData) step->AddTo(visualObject, instant);
  AddComplete(visualObject, fireEvents, std::move(end));
}

void Sequence::PlaySequentially(VisualObject& visualObject, bool instant, bool interrupt, bool fireEvents) {
  if (transitionData.empty()) return;
  AddStart(visualObject, interrupt, fireEvents);
  AddStep(0, visualObject, instant, fireEvents, MakeEnd());
}

void Sequence::AddStep(std::size_t index, VisualObject& visualObject, bool instant, bool fireEvents, PlayEnd end) {
  if (index == transitionData.size()) return AddComplete(visualObject, fireEvents, std::move(end));
  transitionData[index]->AddTo(visualObject, instant);
  // Passes on a copy of `end` while still holding its own, so the play stays under way between
  // steps. With two steps the callbacks call AddStep(1), then AddStep(2), which queues the
  // complete callback.
  const auto goOn = [this, index, &visualObject, instant, fireEvents, end = std::move(end)] {
    AddStep(index + 1, visualObject, instant, fireEvents, end);
  };
  visualObject.AddCallback(transitionData[index]->id, goOn, false);
}

base::Task<> Sequence::Ended() const {
  if (plays_->underWay == 0) return base::Task<>::FromResult();
  // Any change will do: with two plays under way and `ended` at 3, the first to end makes it 4 and
  // the wait is over.
  return base::WaitUntil([plays = plays_, before = plays_->ended] { return plays->ended != before; });
}

}  // namespace ui::stagework

// ---- As text

namespace base {

using namespace ui::stagework;

namespace {

// The settings that steps share, as they stand in their file.
struct SharedSettings {
  Json all = engine::ReadJson<Json>(engine::Engine::Current().Assets() / "settings/transitions.json");
};

template <class Settings>
void ReadAsset(TransitionSettingsAsset<Settings>& asset, const Json& name, JsonReader& reader) {
  const auto& all = Context::Current().Get<SharedSettings>().all;
  const auto found = name.is_string() ? all.find(name.get<std::string>()) : all.end();
  if (found == all.end()) return reader.Fail("no settings for transitions are called " + name.dump());
  Settings settings;
  if (reader.Read(settings, *found)) asset = std::make_shared<const Settings>(std::move(settings));
}

template <class Data>
std::unique_ptr<TransitionData> ReadStep(std::string_view kind, const Json& json, JsonReader& reader) {
  auto data = std::make_unique<Data>();
  for (const auto& [key, value] : json.items()) {
    const JsonReader::Part part(reader, key);
    if (key == kind) {
      reader.Read(data->id, value);
    } else if (key == "settings") {
      reader.Read(data->settings, value);
    } else if constexpr (requires { data->settingsAsset; }) {
      if (key == "settingsAsset") ReadAsset(data->settingsAsset, value, reader);
    } else {
      reader.Fail("a step has no such member");
    }
  }
  return data;
}

// The key picks the type and its value becomes the id: {"wait": "pressed"} gives a
// TransitionDataWait with the id "pressed".
std::unique_ptr<TransitionData> ReadStep(const Json& json, JsonReader& reader) {
  if (json.contains("crossFade")) return ReadStep<TransitionDataCrossFade>("crossFade", json, reader);
  if (json.contains("oneShot")) return ReadStep<TransitionDataOneShot>("oneShot", json, reader);
  if (json.contains("wait")) return ReadStep<TransitionDataWait>("wait", json, reader);
  if (json.contains("engineEvent")) return ReadStep<TransitionDataEngineEvent>("engineEvent", json, reader);
  reader.FailExpecting("a step like {\"crossFade\": \"pressed\"}", json);
  return nullptr;
}

}  // namespace

// Nobody writes templates.
void JsonForm<Sequence>::Write(const Sequence&, Json&, const JsonWriter&) {}

// Anything but a list leaves the old steps in place; a step of no known kind fails in the reader
// and is left out.
void JsonForm<Sequence>::Read(Sequence& sequence, const Json& json, JsonReader& reader) {
  if (!json.is_array()) return reader.FailExpecting("a list of steps", json);
  sequence.transitionData.clear();
  for (std::size_t i = 0; i < json.size(); ++i) {
    const JsonReader::Part part(reader, i);
    if (auto step = ReadStep(json[i], reader)) sequence.transitionData.push_back(std::move(step));
  }
}

}  // namespace base
