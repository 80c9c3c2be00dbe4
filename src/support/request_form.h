#pragma once
#include <string>
#include <vector>

#include "engine/ui/text_input.h"
#include "sdk/support_provider.h"
#include "ui/stagework/button.h"

namespace support {

// Where the player writes. What couldn't be sent stays, to be sent again.
class RequestForm : public engine::Component {
 public:
  engine::Ref<engine::TextInput> message;
  engine::Ref<engine::TextInput> email;
  engine::Ref<ui::stagework::Button> sendButton;
  engine::Ref<engine::SceneObject> failure;

  // Who has only looked at the questions meanwhile goes on writing.
  void Begin(const std::string& text, const std::string& itsEmail);
  // False if nobody is writing.
  bool EndWriting();
  // Only something that was written can be sent, and not twice at once.
  void ShowWhetherItCanBeSent();
  // Whether it has arrived.
  base::Task<bool> Send(const sdk::SupportProvider& provider, std::vector<sdk::SupportField> customFields);

 private:
  bool CanBeSent() const;
  base::Task<bool> Arrived(base::Task<sdk::SupportAnswer> sent);

  bool isOnItsWay_ = false;
};
BOOST_DESCRIBE_STRUCT(RequestForm, (engine::Component), (message, email, sendButton, failure))

}  // namespace support
