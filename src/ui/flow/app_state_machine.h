#pragma once
#include <map>
#include <optional>

#include "foundation/i_logger.h"
#include "ui/flow/app_state_layer.h"

namespace ui::flow {

// Layers of states, one on top of the other: only the state on top runs, those below are suspended. Its owner ticks it
// once a frame, which makes the change that a trigger asked for; one of a suspended layer ends those above it.
class AppStateMachine : public base::Kept {
 public:
  explicit AppStateMachine(foundation::ILoggerFactory& loggers);

  // The last one given comes first; Start begins with the first.
  void AddLayers(std::vector<AppStateLayerPtr> layers);
  base::Task<> Start();
  base::Task<> PushLayer(AppStateLayerPtr layer);
  base::Task<> AddAndPushLayer(AppStateLayerPtr layer);
  // Without another below it the machine starts again.
  base::Task<> PopLayer();
  base::Task<> RemoveLayer(AppStateLayerPtr layer);

  // In whichever layer it is.
  base::Task<> SetState(AppStatePtr state);
  // False, and nothing changes, if no transitions lead there from the current state. A change under way ends first.
  bool NavigateTo(const AppStatePtr& destination);
  void Tick(float seconds);

  const std::vector<AppStateLayerPtr>& Layers() const { return layers_; }
  AppStateLayerPtr CurrentLayer() const { return activeLayers_.empty() ? nullptr : activeLayers_.back(); }
  AppStatePtr CurrentState() const { return CurrentLayer() ? CurrentLayer()->CurrentState() : nullptr; }
  bool IsTransitionInProgress() const { return CurrentLayer() && CurrentLayer()->IsChanging(); }

 private:
  AppStateLayerPtr LayerOf(const AppStatePtr& state) const;
  std::vector<AppStatePtr> StatesAfter(const AppStatePtr& state) const;
  bool CanReach(const AppStatePtr& destination) const;
  void MakeRequestedChange();
  void Report(std::string_view error);

  foundation::ILogger& logger_;
  std::vector<AppStateLayerPtr> layers_;
  std::vector<AppStateLayerPtr> activeLayers_;               // the top one last
  std::map<AppStateLayerPtr, base::Subscription> requests_;  // of the active layers, also of those below
  std::optional<AppStatePtr> requested_;                     // none in it: out of the current layer
};

}  // namespace ui::flow
