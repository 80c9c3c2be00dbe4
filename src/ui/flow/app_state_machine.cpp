/*
 * Runs a stack of active layers, taken from a list of known ones. Triggers and NavigateTo both
 * write into the single slot requested_, where a later request replaces an earlier one, and the
 * change is made once the top layer isn't changing. SetState then switches within a layer, pushes
 * the layer that is needed or pops those above it. The waits in between span frames, so the
 * machine may be gone after one, which is why IsAlive is asked before going on.
 */
#include "ui/flow/app_state_machine.h"

#include <algorithm>

#include "base/waits.h"

namespace ui::flow {

AppStateMachine::AppStateMachine(foundation::ILoggerFactory& loggers)
    : logger_(loggers.GetLogger<AppStateMachine>({foundation::LoggingConstants::SdkTag, "Flow"})) {}

void AppStateMachine::Report(std::string_view error) {
  if (auto* log = logger_.Error()) log->Log(error);
}

// ---- Layers

void AppStateMachine::AddLayers(std::vector<AppStateLayerPtr> layers) {
  // Stored from the end: of {a, b} in an empty machine, b comes first and is the one that Start
  // pushes.
  layers_.insert(layers_.end(), layers.rbegin(), layers.rend());
}

base::Task<> AppStateMachine::Start() {
  if (layers_.empty()) {
    Report("No layers were added to the state machine.");
    co_return;
  }
  co_await PushLayer(layers_.front());
}

base::Task<> AppStateMachine::PushLayer(AppStateLayerPtr layer) {
  if (CurrentState()) CurrentState()->Suspend();
  // On the stack before its state loads, so that IsTransitionInProgress looks at this layer and
  // holds requests back.
  activeLayers_.push_back(layer);
  requests_[layer] =
      layer->transitionRequested.Subscribe([this](const AppStatePtr& destination) { requested_ = destination; });
  co_await layer->SetState(layer->InitialState());
}

base::Task<> AppStateMachine::AddAndPushLayer(AppStateLayerPtr layer) {
  if (!std::ranges::count(layers_, layer)) layers_.push_back(layer);
  return PushLayer(std::move(layer));
}

base::Task<> AppStateMachine::PopLayer() {
  if (activeLayers_.empty()) co_return;
  // The first call takes the subscription away and goes on to Exit. A call during that Exit finds
  // nothing to erase and the layer still changing, so it only waits and doesn't exit it twice.
  const bool isLeaving = !requests_.erase(CurrentLayer()) && IsTransitionInProgress();
  if (isLeaving) co_return co_await base::NextFrame();  // SetState asks again until it has gone
  co_await CurrentLayer()->Exit();
  if (!IsAlive()) co_return;
  activeLayers_.pop_back();
  if (activeLayers_.empty()) co_return co_await Start();
  if (CurrentState()) CurrentState()->Resume();
}

base::Task<> AppStateMachine::RemoveLayer(AppStateLayerPtr layer) {
  // Taken off the list first, so that a machine which runs out of layers doesn't start again with
  // this one.
  std::erase(layers_, layer);
  if (layer == CurrentLayer()) co_await PopLayer();
}

// ---- States

void AppStateMachine::Tick(float seconds) {
  // Goes through a copy, because a state may push or pop layers while it is ticked. Suspended
  // layers are ticked too.
  for (const auto& layer : std::vector(activeLayers_)) layer->Tick(seconds);
  MakeRequestedChange();
}

void AppStateMachine::MakeRequestedChange() {
  if (requested_ && !IsTransitionInProgress()) Detach(SetState(*requested_));
}

base::Task<> AppStateMachine::SetState(AppStatePtr state) {
  // The parameter is a copy, so emptying the slot doesn't lose it. Requests that arrive during the
  // change fill the slot again and wait for a later Tick.
  requested_.reset();
  if (!state) co_return co_await PopLayer();
  const auto layer = LayerOf(state);
  if (!layer) co_return Report("Failed to set state. This state was not found in any layer.");
  if (!std::ranges::count(activeLayers_, layer)) co_return co_await PushLayer(layer);
  while (IsAlive() && CurrentLayer() != layer) co_await PopLayer();
  // If the layer below was already in that state, this returns at once, and Resume was all it
  // needed.
  if (IsAlive()) co_await layer->SetState(state);
}

// True means that the request was accepted, not that the change is done. Both checks come before
// the slot is written, so a refusal leaves an earlier request in place.
bool AppStateMachine::NavigateTo(const AppStatePtr& destination) {
  if (!LayerOf(destination)) {
    Report("Failed to set state. This state was not found in any layer.");
    return false;
  }
  if (!CanReach(destination)) {
    Report("Failed to set state. No transitions lead to it from the current one.");
    return false;
  }
  requested_ = destination;
  MakeRequestedChange();
  return true;
}

// Looks through layers_, not the active ones: a layer that was pushed but never added isn't found.
AppStateLayerPtr AppStateMachine::LayerOf(const AppStatePtr& state) const {
  const auto found =
      std::ranges::find_if(layers_, [&](const auto& layer) { return layer->TransitionsFrom(state) != nullptr; });
  return found == layers_.end() ? nullptr : *found;
}

// Breadth-first from the current state, which counts as reached itself. With hall to shop and shop
// to vault, the list grows from hall to shop to vault, so vault is reachable in two steps. States
// already listed aren't added again, so circles end; the index stays valid while the list grows.
bool AppStateMachine::CanReach(const AppStatePtr& destination) const {
  std::vector<AppStatePtr> reached{CurrentState()};
  for (std::size_t i = 0; i < reached.size(); ++i) {
    if (reached[i] == destination) return true;
    for (const auto& next : StatesAfter(reached[i]))
      if (!std::ranges::count(reached, next)) reached.push_back(next);
  }
  return false;
}

// The way out of a layer leads to where the one below it was left.
std::vector<AppStatePtr> AppStateMachine::StatesAfter(const AppStatePtr& state) const {
  const auto layer = LayerOf(state);
  if (!layer) return {};
  const auto place = std::ranges::find(activeLayers_, layer);
  const bool hasBelow = place != activeLayers_.end() && place != activeLayers_.begin();
  std::vector<AppStatePtr> after;
  for (const auto& transition : *layer->TransitionsFrom(state))
    if (transition.destination)
      after.push_back(transition.destination);
    else if (hasBelow)
      after.push_back((*std::prev(place))->CurrentState());
  return after;
}

}  // namespace ui::flow
