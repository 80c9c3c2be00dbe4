#include "base/event.h"

namespace base::detail {

std::shared_ptr<HandlerList> HandlerList::Make() { return std::make_shared<HandlerList>(); }

HandlerList::Handlers& HandlerList::Change() {
  if (handlers.use_count() > 1) handlers = std::make_shared<Handlers>(*handlers);
  return *handlers;
}

void HandlerList::Remove(const HandlerBase* handler) {
  auto& all = Change();
  const auto found = std::find_if(all.begin(), all.end(), [&](const auto& each) { return each.get() == handler; });
  if (found == all.end()) return;
  const auto removed = std::move(*found);  // may own subscriptions to this very event
  all.erase(found);
}

}  // namespace base::detail
