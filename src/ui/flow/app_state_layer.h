#pragma once
#include <map>

#include "ui/flow/app_state.h"

namespace ui::flow {

// States, and what leads from each to the others. A trigger only asks for a change; the machine makes it.
class AppStateLayer : public base::Kept {
 public:
  struct Transition {
    AppStateTriggerPtr trigger;
    AppStatePtr destination;  // none: away from this layer
  };
  using Connections = std::map<AppStatePtr, std::vector<Transition>>;

  AppStateLayer(AppStatePtr initialState, std::string displayName, Connections connections);

  base::Event<AppStatePtr> transitionRequested;

  const std::string& DisplayName() const { return displayName_; }
  const AppStatePtr& InitialState() const { return initialState_; }
  const AppStatePtr& CurrentState() const { return currentState_; }
  // Those that leave the state. Nothing if it belongs to another layer.
  const std::vector<Transition>* TransitionsFrom(const AppStatePtr& state) const;
  // One state is on its way out, or another on its way in.
  bool IsChanging() const { return isChanging_; }

  base::Task<> SetState(AppStatePtr state);
  base::Task<> Exit();
  void Tick(float seconds);

 private:
  void Listen();

  AppStatePtr initialState_;
  std::string displayName_;
  Connections connections_;
  AppStatePtr currentState_;
  AppStatePtr previousState_;  // until it is unloaded
  bool isChanging_ = false;
  std::vector<base::Subscription> triggers_;
};
using AppStateLayerPtr = std::shared_ptr<AppStateLayer>;

//   auto lobby = AppStateLayerBuilder(hall, "Lobby").Connect(hall, shop, shopOpened).Exit(shop, closed).Build();
class AppStateLayerBuilder {
 public:
  AppStateLayerBuilder(AppStatePtr initialState, std::string displayName);

  AppStateLayerBuilder& Connect(const AppStatePtr& origin, AppStatePtr destination, AppStateTriggerPtr trigger);
  // To where that layer begins.
  AppStateLayerBuilder& Connect(const AppStatePtr& origin, const AppStateLayer& destination,
                                AppStateTriggerPtr trigger);
  AppStateLayerBuilder& Exit(const AppStatePtr& origin, AppStateTriggerPtr trigger);
  AppStateLayerPtr Build();

 private:
  AppStatePtr initialState_;
  std::string displayName_;
  AppStateLayer::Connections connections_;
};

}  // namespace ui::flow
