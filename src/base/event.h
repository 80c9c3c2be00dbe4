#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace base {

namespace detail {

struct HandlerBase {
  virtual ~HandlerBase() = default;
  bool silenced = false;
  bool once = false;
};

// Of any event: only its handlers know what they are called with.
struct HandlerList {
  using Handlers = std::vector<std::shared_ptr<HandlerBase>>;

  std::shared_ptr<Handlers> handlers = std::make_shared<Handlers>();
  // A raise under way keeps the list that it walks.
  Handlers& Change();
  void Remove(const HandlerBase* handler);
  static std::shared_ptr<HandlerList> Make();
};

}  // namespace detail

// Keeps a handler subscribed for as long as it lives. Unsubscribe() takes effect with the next raise; destroying or
// re-assigning a subscription silences its handler at once, even in the middle of a raise.
class [[nodiscard]] Subscription {
 public:
  Subscription() = default;
  Subscription(std::weak_ptr<detail::HandlerList> list, std::shared_ptr<detail::HandlerBase> handler)
      : list_(std::move(list)), handler_(std::move(handler)) {}
  Subscription(Subscription&&) noexcept = default;
  Subscription& operator=(Subscription&& other) noexcept {
    if (this != &other) {
      Silence();
      list_ = std::move(other.list_);
      handler_ = std::move(other.handler_);
    }
    return *this;
  }
  ~Subscription() { Silence(); }

  void Unsubscribe() {
    if (auto list = list_.lock()) list->Remove(handler_.get());
    list_.reset();
  }

 private:
  void Silence() {
    if (handler_) handler_->silenced = true;
    Unsubscribe();
    handler_.reset();
  }
  std::weak_ptr<detail::HandlerList> list_;
  std::shared_ptr<detail::HandlerBase> handler_;
};

// Calls its handlers inside the raise, in the order they subscribed, over a snapshot: who was subscribed when the raise
// began is called once. An error leaves through the raiser. The event may be destroyed inside its own raise.
template <class... Args>
class Event {
 public:
  using Function = std::function<void(Args...)>;

  Event() = default;
  // `late` is called for every new handler, for instance to repeat the last value.
  explicit Event(std::function<void(const Function&)> late) : late_(std::move(late)) {}
  Event(const Event&) = delete;
  Event& operator=(const Event&) = delete;

  Subscription Subscribe(Function function) {
    const std::shared_ptr<Handler> handler(new Handler(std::move(function)));
    list_->Change().push_back(handler);
    Subscription subscription(list_, handler);
    if (late_) late_(handler->function);
    return subscription;
  }

  // Subscribes for good: the handler lives as long as the event.
  void SubscribeForever(Function function) {
    const std::shared_ptr<Handler> handler(new Handler(std::move(function)));
    list_->Change().push_back(handler);
    if (late_) late_(handler->function);
  }

  // Like Unsubscribe() for every handler, those subscribed for good included.
  void UnsubscribeAll() { const auto removed = std::exchange(list_->handlers, detail::HandlerList::Make()->handlers); }

  // Subscribes for the next raise only.
  void SubscribeOnce(Function function) {
    std::shared_ptr<detail::HandlerBase> handler(new Handler(std::move(function)));
    handler->once = true;
    list_->Change().push_back(std::move(handler));
  }

  void Raise(Args... args) const {
    const auto list = list_;
    const auto snapshot = list->handlers;
    for (const auto& handler : *snapshot) {
      if (handler->silenced) continue;
      if (handler->once) {
        handler->silenced = true;
        list->Remove(handler.get());
      }
      static_cast<const Handler&>(*handler).function(args...);
    }
  }
  void operator()(Args... args) const { Raise(args...); }

  bool HasSubscribers() const { return !list_->handlers->empty(); }

 private:
  struct Handler : detail::HandlerBase {
    explicit Handler(Function f) : function(std::move(f)) {}
    Function function;
  };
  std::shared_ptr<detail::HandlerList> list_ = detail::HandlerList::Make();
  std::function<void(const Function&)> late_;
};

}  // namespace base
