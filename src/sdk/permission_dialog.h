#pragma once
#include "base/task.h"
#include "engine/scene/component.h"
#include "engine/ui/interface.h"

namespace sdk {

// The phone asks its owner whether the app may post notifications. It lies over everything that the app shows.
class PermissionDialog : public engine::Component, public engine::IBackHandler {
 public:
  // Ends with the answer.
  static base::Task<bool> Ask();

  void Allow() { Answer(true); }
  void Deny() { Answer(false); }
  bool BackPressed() override;

 private:
  void Answer(bool isAllowed);

  base::Completion<bool> answered_{*this};
};
BOOST_DESCRIBE_STRUCT(PermissionDialog, (engine::Component), ())

}  // namespace sdk
