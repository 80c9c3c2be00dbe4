/*
 * Lets a component be switched, ended and given routines, entering it in its scene's lists where
 * the scene has to know.
 */
#include "engine/scene/component.h"

#include <boost/core/demangle.hpp>
#include <utility>

#include "engine/scene/scene.h"

namespace engine {

std::string TypeName(const std::type_info& type) { return boost::core::demangle(type.name()); }

const std::string& Component::Name() const { return object_->Name(); }

void Component::SetEnabled(bool enabled) {
  isEnabled_ = enabled;
  object_->Scene().Refresh(*this);
}

void Component::Destroy() {
  // Only the first call counts; a second would put the component on the ending list twice.
  if (!IsAlive() || std::exchange(isEnding_, true)) return;
  object_->Scene().Refresh(*this);
  object_->Scene().endingComponents_.emplace_back(this);
}

base::Routines::Id Component::StartRoutine(base::Routine routine) {
  if (!IsAlive()) return {};
  // Made for the first routine, so the scene lists each component with routines once.
  if (!routines_) {
    routines_ = std::make_unique<base::Routines>();
    object_->Scene().withRoutines_.emplace_back(this);
  }
  return routines_->Start(std::move(routine));
}

void Component::StopRoutine(const base::Routines::Id& id) {
  if (routines_) routines_->Stop(id);
}

void Component::StopRoutines() {
  if (routines_) routines_->StopAll();
}

std::shared_ptr<const base::Kept> Component::KeepAlive() const {
  // Shares ownership with the object but points to the component.
  return object_ ? std::shared_ptr<const Kept>(object_->KeepAlive(), this) : nullptr;
}

}  // namespace engine
