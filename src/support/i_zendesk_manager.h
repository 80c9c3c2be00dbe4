#pragma once
#include <string>

#include "base/task.h"

namespace support {

// Where players find help and say what they think.
class IVelmorZendeskManager {
 public:
  virtual ~IVelmorZendeskManager() = default;

  virtual bool IsOpened() const = 0;
  // Ends when the help centre has been asked to open.
  virtual base::Task<> OpenHelpCenter() = 0;
  // The rating is a word: "Terrible". Nobody waits for it to arrive.
  virtual void SendZendeskFeedback(std::string feedback, std::string rating) = 0;
};

}  // namespace support
