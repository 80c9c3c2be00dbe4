/*
 * Takes an event through a fixed chain: it is counted, preprocessed, decorated, sent to the sinks,
 * postprocessed and, where its count calls for it, sent again as a milestone. Components are filed
 * by category, and the event's categories pick those that act. They must be added before Init has
 * finished, and events are accepted only after it.
 */
#include "analytics/analytics.h"

#include <algorithm>
#include <utility>

#include "base/attempt.h"

namespace analytics {
namespace {

// The event's own categories decide, in their order. They are asked for anew at each step, for a component may change
// them.
template <class Component, class Action>
void ForEachComponent(const ComponentTable<Component>& table, const AnalyticsEvent& event, Action action) {
  // Goes by index, since a change of the categories would invalidate iterators. A component filed
  // under two of the event's categories acts twice.
  for (std::size_t i = 0; i < event.categories.size(); ++i) {
    const auto found = table.find(event.categories[i]);
    if (found == table.end()) continue;
    for (const auto& component : found->second) action(*component);
  }
}

// A list of its own: a sink that starts may still add others.
Components<IAnalyticsSink> EachOnce(const ComponentTable<IAnalyticsSink>& table) {
  // A sink filed under several categories must be started only once.
  Components<IAnalyticsSink> all;
  for (const auto& [category, sinks] : table) {
    for (const auto& sink : sinks)
      if (std::ranges::find(all, sink) == all.end()) all.push_back(sink);
  }
  return all;
}

void SendToSinks(const AnalyticsEvent& event) {
  ForEachComponent(event.sinks, event, [&](IAnalyticsSink& sink) {
    // Each sink has an attempt of its own, instead of one around the whole loop.
    base::Attempt([&] { return "sending " + event.name; }, [&] { sink.SendEvent(event); });
  });
}

}  // namespace

// The tables may arrive already filled. The proxy is needed only for the milestones.
Analytics::Analytics(std::shared_ptr<IAnalyticsProxy> proxy, std::shared_ptr<IEventCounter> counter,
                     ComponentTables tables)
    : counter_(std::move(counter)), tables_(std::move(tables)), milestones_(std::move(proxy)) {}

void Analytics::Init() {
  if (isInitialized_) return;
  for (const auto& sink : EachOnce(tables_.sinks))
    base::Attempt("initializing an analytics sink", [&] { sink->Initialize(); });
  // Set last, so the tables stay open while the sinks start.
  isInitialized_ = true;
}

void Analytics::SendEvent(AnalyticsEvent event) {
  // The name is copied for the message, because a milestone renames the event on the way.
  base::Attempt([&, name = event.name] { return "analytics event " + name; }, [&] { Process(event); });
}

void Analytics::Process(AnalyticsEvent& event) {
  if (!isInitialized_) throw NotInitializedException();
  // The event carries its own copy of the table, so what a component changes there affects this
  // event alone.
  event.sinks = tables_.sinks;
  // Counted before anything else, so the milestone further down sees a count that includes this
  // event.
  counter_->IncrementCount(event.name);
  ForEachComponent(tables_.preprocessors, event, [&](auto& preprocessor) { preprocessor.ProcessEvent(event); });
  ForEachComponent(tables_.decorators, event, [&](auto& decorator) { decorator.DecorateEvent(event); });
  // Some names are not sent as they are. The steps after this run for them too, so they can still
  // appear as a milestone.
  if (MilestoneHelper::IsSentPlain(event.name)) SendToSinks(event);
  // Postprocessors also receive this object and can send further events from here.
  ForEachComponent(tables_.postprocessors, event, [&](auto& processor) { processor.ProcessEvent(event, *this); });
  // Must come last, because it overwrites the event's name.
  SendMilestone(event);
}

void Analytics::SendMilestone(AnalyticsEvent& event) {
  const std::optional<int> count = counter_->TryGetEventCount(event.name);
  if (!count) return;
  if (auto name = milestones_.MilestoneName(event.name, *count)) {
    // Only the name changes; the rest of the event goes to the same sinks once more.
    event.name = *std::move(name);
    SendToSinks(event);
  }
}

// The single gate to the tables for the four methods below: once Init has finished, each of them
// throws instead of adding.
ComponentTables& Analytics::OpenTables() {
  if (isInitialized_) throw AlreadyInitializedException();
  return tables_;
}

void Analytics::AddDecorators(const Components<IAnalyticsDecorator>& decorators, const Categories& categories) {
  AddUniqueItems(OpenTables().decorators, decorators, categories);
}

void Analytics::AddSinks(const Components<IAnalyticsSink>& sinks, const Categories& categories) {
  AddUniqueItems(OpenTables().sinks, sinks, categories);
}

void Analytics::AddPreprocessors(const Components<IAnalyticsPreprocessor>& preprocessors,
                                 const Categories& categories) {
  AddUniqueItems(OpenTables().preprocessors, preprocessors, categories);
}

void Analytics::AddPostprocessors(const Components<IAnalyticsPostprocessor>& postprocessors,
                                  const Categories& categories) {
  AddUniqueItems(OpenTables().postprocessors, postprocessors, categories);
}

}  // namespace analytics
