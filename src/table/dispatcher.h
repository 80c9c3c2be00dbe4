#pragma once
#include <any>
#include <functional>
#include <typeindex>
#include <unordered_map>

#include "base/cancellation.h"
#include "base/task.h"

namespace table {

// One step of a game, to be shown: any of the records that a game tells its views.
using Command = std::any;

// Knows who shows which command.
class Dispatcher {
 public:
  template <class T>
  using Handler = std::function<base::Task<>(T command, base::CancellationToken token)>;

  // In place of an earlier one for the same type. Calls may be chained.
  template <class T>
  Dispatcher& SetHandler(Handler<T> handler) {
    executors_[typeid(T)] = [handler = std::move(handler)](const Command& command, base::CancellationToken token) {
      return handler(std::any_cast<const T&>(command), std::move(token));
    };
    return *this;
  }
  // A step of `owner`, which is a pointer of any kind.
  template <class TOwner, class TCommand, class TPointer>
  Dispatcher& SetHandler(base::Task<> (TOwner::*step)(TCommand, base::CancellationToken), TPointer owner) {
    return SetHandler<TCommand>(std::bind_front(step, std::move(owner)));
  }

  // Ends when the command has been shown, at once if nobody handles exactly its type.
  base::Task<> Dispatch(const Command& command, base::CancellationToken token) const {
    const auto found = executors_.find(command.type());
    return found == executors_.end() ? base::Task<>::FromResult() : Run(found->second, command, std::move(token));
  }

 private:
  using Executor = std::function<base::Task<>(const Command&, base::CancellationToken)>;

  // An error inside the call fails the task, like any later one.
  static base::Task<> Run(Executor execute, Command command, base::CancellationToken token) {
    co_await execute(command, std::move(token));
  }

  std::unordered_map<std::type_index, Executor> executors_;
};

}  // namespace table
