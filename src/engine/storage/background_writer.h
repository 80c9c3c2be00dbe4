#pragma once
#include <functional>
#include <memory>

#include "base/task.h"

namespace engine {

// Lets a worker write a file that changes faster than the disk takes it: only the last content is written.
class BackgroundWriter {
 public:
  using Writing = std::function<void()>;

  BackgroundWriter();

  void Write(Writing writing);
  // The same at once, without a worker; an error is in the log.
  void WriteNow(Writing writing);
  // Returns when the last content is written, or an error is in the log.
  void Finish();
  // The same without holding up the frame. Ends with the error if there is one.
  base::Task<> Written() const;

 private:
  struct Queue;
  std::shared_ptr<Queue> queue_;
};

}  // namespace engine
