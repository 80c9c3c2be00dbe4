/*
 * Carries pause, focus and frame updates from the engine to services that are no components.
 * LifecycleEvents hangs on a lasting object of the scene and passes each call on to its event;
 * TickableService subscribes to the updates and makes seconds out of them. AppLifecycleComposer
 * creates both in that order.
 */
#pragma once
#include "engine/engine.h"
#include "engine/scene/component.h"
#include "foundation/i_lifecycle_events.h"

namespace foundation {

// Relays what the engine tells every component.
class LifecycleEvents : public engine::Component, public ILifecycleEvents {
 public:
  base::Event<bool>& ApplicationPauseEvent() override { return pause_; }
  base::Event<bool>& ApplicationFocusEvent() override { return focus_; }
  base::Event<float>& UpdateEvent() override { return update_; }

 protected:
  void Update(float seconds) override { update_(seconds); }
  void Paused(bool isPaused) override { pause_(isPaused); }
  void Focused(bool hasFocus) override { focus_(hasFocus); }

 private:
  base::Event<bool> pause_;
  base::Event<bool> focus_;
  base::Event<float> update_;
};

struct LifecycleEventsFactory {
  // The object stays when the scene changes.
  template <class T>
  static ILifecycleEvents& CreateAsComponentOnNewSceneObject() {
    // The reference is valid only as long as the component in the scene.
    return engine::Engine::Current().Scene().Lasting().AddChild("host_engine_events").template Add<T>();
  }
};

class TickableService final : public ITickableService {
 public:
  explicit TickableService(ILifecycleEvents& lifecycleEvents);
  base::Event<>& SecondElapsed() override { return secondElapsed_; }

 private:
  void Tick(float seconds);

  float timer_ = 0;  // in milliseconds
  base::Event<> secondElapsed_;
  // Declared last, so that it is destroyed first, before the timer and the event that its callback
  // uses.
  base::Subscription update_;
};

// Comes first of all services, so that everybody can follow the app's life.
class AppLifecycleComposer {
 public:
  ILifecycleEvents& LifecycleEvents() { return lifecycleEvents_; }
  ITickableService& TickableService() { return tickableService_; }
  void Initialize() {}

 private:
  ILifecycleEvents& lifecycleEvents_ =
      LifecycleEventsFactory::CreateAsComponentOnNewSceneObject<foundation::LifecycleEvents>();
  // Takes the reference above, so it has to be declared after it.
  foundation::TickableService tickableService_{lifecycleEvents_};
};

}  // namespace foundation
