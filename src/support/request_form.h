#pragma once
#include "engine/ui/text_input.h"
#include "support/letter.h"
#include "ui/stagework/button.h"

namespace support {

// Where the player writes a letter.
class RequestForm : public engine::Component {
 public:
  engine::Ref<engine::TextInput> message;
  engine::Ref<engine::TextInput> email;
  engine::Ref<ui::stagework::Button> sendButton;
  engine::Ref<engine::SceneObject> failure;

  // As it stands: nobody changes one that is on its way, and one that came back says so.
  void Show(Letter& letter);
  // False if nobody is writing.
  bool EndWriting();

 protected:
  void Created() override;

 private:
  Letter* letter_ = nullptr;
};
BOOST_DESCRIBE_STRUCT(RequestForm, (engine::Component), (message, email, sendButton, failure))

}  // namespace support
