#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/task.h"
#include "engine/scene/component.h"

namespace ui {

// A dialog of the system.
class INativePopup {
 public:
  virtual ~INativePopup() = default;
  // True for yes. Without a text for no there is only one button.
  virtual base::Task<bool> ShowPopup(std::string title, std::string message, std::string yesButtonText,
                                     std::optional<std::string> noButtonText) = 0;
};

// Hears the answers: the system sends them to the scene object of this name. The latest dialog gets the next one.
class NativePopupAndroidCallback : public engine::Component {
 public:
  base::Task<bool> AddPopup();
  void OnOkAction() { ProvidePopupResult(true); }
  void OnCancelAction() { ProvidePopupResult(false); }

 private:
  void ProvidePopupResult(bool result);

  std::vector<base::Completion<bool>> popupHandlers_;
};
BOOST_DESCRIBE_STRUCT(NativePopupAndroidCallback, (engine::Component), ())

class AndroidNativePopup : public INativePopup {
 public:
  AndroidNativePopup();
  base::Task<bool> ShowPopup(std::string title, std::string message, std::string yesButtonText,
                             std::optional<std::string> noButtonText) override;
};

// Where there are no dialogs: answers yes at once.
class DummyNativePopup : public INativePopup {
 public:
  base::Task<bool> ShowPopup(std::string, std::string, std::string, std::optional<std::string>) override {
    return base::Task<bool>::FromResult(true);
  }
};

struct NativePopupFactory {
  static std::unique_ptr<INativePopup> Create() { return std::make_unique<AndroidNativePopup>(); }
};

}  // namespace ui
