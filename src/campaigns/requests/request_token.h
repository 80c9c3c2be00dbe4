#pragma once
#include <deque>

#include "base/task.h"

namespace campaigns {

// Says whether a request of one kind is under way. Who sends one takes the token first:
//
//   if (!token_.Free()) co_return;          // whoever has it does this, too
//   co_await token_.Turn();                 // or: one after the other
//   const RequestToken::Busy busy(token_);
class RequestToken {
 public:
  bool Free() const { return ended_.IsCompleted(); }
  // Ends with the request that is under way.
  base::Task<> Task() const { return ended_.Get(); }
  // Ends when it is free and all who asked before have had it.
  base::Task<> Turn();

  // For as long as this lives, so that it is free however a request ends.
  class Busy {
   public:
    explicit Busy(RequestToken& token);
    Busy(const Busy&) = delete;
    Busy& operator=(const Busy&) = delete;
    ~Busy() { token_.Pass(); }

   private:
    RequestToken& token_;
  };

 private:
  void Pass();

  base::Completion<> ended_ = base::Completion<>::Completed();
  std::deque<base::Completion<>> waiting_;
};

}  // namespace campaigns
