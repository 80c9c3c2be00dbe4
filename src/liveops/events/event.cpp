/*
 * Answers questions about an event from its model and collects the errors found in it. Readers go
 * through Model, which also copes with an event that has none, and the schema checks share one
 * visitor that calls Validate only on the kinds that have it.
 */
#include "liveops/i_event.h"

namespace liveops::events {

std::string Event::ConfigRef() const { return Model().activities.empty() ? "" : Model().activities.front().configRef; }

// The value is stored first, so listeners that read the state already see the new one.
void Event::SetState(EventState value) {
  state = value;
  stateChanged(value);
}

const EventModel& Event::Model() const {
  // Stands in for a missing model, so callers find empty lists instead of a null pointer.
  static const EventModel none;
  return eventModel ? *eventModel : none;
}

// Looks at the first activity only. The pointer leads into the model and is good no longer than
// that.
const ActivitySchema* Event::Schema() const {
  if (Model().activities.empty()) return nullptr;
  const auto& flexible = Model().activities.front().flexible;
  return flexible && flexible->payload ? &*flexible->payload : nullptr;
}

void Event::Validate(foundation::ValidationResult& result) const {
  result.NotNull("EventModel", eventModel);
  if (std::int32_t(state) < 0) result.AddError("State is negative");
  result.Check("EventModel", eventModel);
}

namespace {

// Kinds without rules of their own are always right.
template <class... Kinds>
void Check(const std::variant<Kinds...>& schema, foundation::ValidationResult& result) {
  const auto check = [&]<class T>(const T& kind) {
    if constexpr (foundation::Validatable<T>) kind.Validate(result);
  };
  std::visit(check, schema);
}

}  // namespace

foundation::ValidationResult Event::ValidateSchemas() const {
  foundation::ValidationResult result;
  for (const auto& activity : Model().activities)
    if (activity.flexible && activity.flexible->payload) Check(*activity.flexible->payload, result);
  return result;
}

foundation::ValidationResult Event::ValidateOnboardingSchema() const {
  foundation::ValidationResult result;
  if (!HasOnboarding()) return result;
  // An onboarding of a kind that couldn't be recognised is held as InvalidSchema, and having one
  // is an error in itself.
  if (GetOnboardingSchema<InvalidSchema>()) result.AddError("Onboarding schema is invalid");
  Check(*Model().onboarding, result);
  return result;
}

}  // namespace liveops::events
