/*
 * Takes a layer from one state to the next, and builds layers from connections. A change is one
 * chain: the old state exits, the new one loads, the old one unloads, the new one's triggers are
 * listened to, and it enters. A trigger changes nothing by itself; it only raises
 * transitionRequested with its destination. In a layer from the builder, a state belongs if it is
 * the initial one or the origin of a connection.
 */
#include "ui/flow/app_state_layer.h"

#include <algorithm>
#include <stdexcept>

#include "base/busy.h"

namespace ui::flow {

// ---- What a state shows

base::Task<> AppState::Load() {
  for (auto& asset : assets_) asset.GetInstance();
  co_return;
}

base::Task<> AppState::Unload() {
  for (auto& asset : assets_) asset.DestroyInstance();
  co_return;
}

// ---- A layer

AppStateLayer::AppStateLayer(AppStatePtr initialState, std::string displayName, Connections connections)
    : initialState_(std::move(initialState)),
      displayName_(std::move(displayName)),
      connections_(std::move(connections)) {}

auto AppStateLayer::TransitionsFrom(const AppStatePtr& state) const -> const std::vector<Transition>* {
  const auto found = connections_.find(state);
  return found == connections_.end() ? nullptr : &found->second;
}

base::Task<> AppStateLayer::SetState(AppStatePtr state) {
  if (state == currentState_) co_return;
  const base::Busy busy(isChanging_);
  // From here on the old state's triggers can't ask for another change while it is leaving.
  triggers_.clear();
  if (currentState_) co_await currentState_->Exit();
  co_await state->Load();
  // Loading comes before unloading, so the old state's things stay until the new ones are there.
  // While Unload is awaited, Tick runs both states.
  previousState_ = std::exchange(currentState_, state);
  if (previousState_) co_await previousState_->Unload();
  previousState_ = nullptr;
  // Comes before Enter, so a trigger fired while the state enters is still heard; the change is
  // under way until Enter ends.
  Listen();
  co_await state->Enter();
}

void AppStateLayer::Listen() {
  const auto* transitions = TransitionsFrom(currentState_);
  if (!transitions) throw std::logic_error("the state doesn't belong to the layer " + displayName_);
  for (const auto& transition : *transitions)
    triggers_.push_back(transition.trigger->fired.Subscribe(
        [this, destination = transition.destination] { transitionRequested(destination); }));
}

base::Task<> AppStateLayer::Exit() {
  const base::Busy busy(isChanging_);
  triggers_.clear();
  if (currentState_) {
    co_await currentState_->Exit();
    co_await currentState_->Unload();
  }
  // With no current state, a later SetState to the same one loads it afresh instead of returning
  // at once.
  currentState_ = previousState_ = nullptr;
}

void AppStateLayer::Tick(float seconds) {
  if (previousState_) previousState_->Tick(seconds);
  if (currentState_) currentState_->Tick(seconds);
}

// ---- Building one

AppStateLayerBuilder::AppStateLayerBuilder(AppStatePtr initialState, std::string displayName)
    : initialState_(std::move(initialState)), displayName_(std::move(displayName)), connections_{{initialState_, {}}} {}

AppStateLayerBuilder& AppStateLayerBuilder::Connect(const AppStatePtr& origin, AppStatePtr destination,
                                                    AppStateTriggerPtr trigger) {
  // The destination gets no entry of its own here, since it may belong to another layer.
  connections_[origin].push_back({std::move(trigger), std::move(destination)});
  return *this;
}

AppStateLayerBuilder& AppStateLayerBuilder::Connect(const AppStatePtr& origin, const AppStateLayer& destination,
                                                    AppStateTriggerPtr trigger) {
  return Connect(origin, destination.InitialState(), std::move(trigger));
}

AppStateLayerBuilder& AppStateLayerBuilder::Exit(const AppStatePtr& origin, AppStateTriggerPtr trigger) {
  return Connect(origin, nullptr, std::move(trigger));
}

// If one trigger has both a way on and a way out, null is requested first and the real destination
// replaces it. The partition doesn't promise to keep the order within either group.
AppStateLayerPtr AppStateLayerBuilder::Build() {
  // The last request of a frame wins: a way on beats the way out.
  for (auto& [state, transitions] : connections_)
    std::ranges::partition(transitions, [](const auto& transition) { return !transition.destination; });
  return std::make_shared<AppStateLayer>(initialState_, displayName_, connections_);
}

}  // namespace ui::flow
