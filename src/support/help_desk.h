#pragma once
#include <boost/describe/enum.hpp>
#include <map>
#include <string>
#include <vector>

#include "engine/movement/timeline.h"
#include "engine/scene/templates.h"
#include "engine/ui/interface.h"
#include "engine/ui/localized_text.h"
#include "support/request_form.h"

namespace support {

// Everything that help has to show, over the screen from which it was opened: questions with their answers, and a form
// for whoever has another one. Each opening has a desk of its own.
class HelpDesk : public engine::Component, public engine::IBackHandler {
 public:
  enum class Status { NotInitialised, InProgress, Initialised, Failed };
  BOOST_DESCRIBE_NESTED_ENUM(Status, NotInitialised, InProgress, Initialised, Failed)

  // ---- Its pages, one of which is shown
  engine::Ref<engine::SceneObject> helpCenter;
  engine::Ref<engine::SceneObject> answer;
  engine::Ref<RequestForm> request;
  engine::Ref<engine::SceneObject> thanks;

  engine::Ref<engine::LocalizedText> question;
  engine::Ref<engine::SceneObject> answerContent;
  std::map<std::string, engine::Template> answers;  // by the terms of their questions
  std::string ticketFields;                         // the asset that lists them

  // ---- What it tells
  base::Event<> supportOpened;  // a request is about to be written, and may need its fields
  base::Event<> requestOpened;
  base::Event<> requestSent;
  base::Event<> helpCenterOpened;
  base::Event<> closed;

  // ---- For who opens it
  Status outcome = Status::Initialised;
  base::Task<Status> Initialised() const { return initialised_.Get(); }
  void Connect(const sdk::SupportProvider& provider, Letter& letter);
  std::vector<sdk::SupportField> customFields;  // of the next request
  void OpenHelpCenter();
  void OpenRequest(std::string text);
  // It works on, but neither shows nor hears anything.
  void Hide();
  bool IsHidden() const;

  // ---- For the player
  void ShowAnswer(std::string itsQuestion);
  void ShowQuestions() { Show(*helpCenter); }
  void Write() { OpenRequest(""); }
  void Send();
  void GoBack();
  void Close();
  bool BackPressed() override;

 protected:
  void Start() override { initialised_.Set(outcome); }

 private:
  void Show(const engine::SceneObject& page);
  void OnAnswered(bool hasArrived);

  const sdk::SupportProvider* provider_ = nullptr;
  Letter* letter_ = nullptr;
  base::Subscription answered_;
  engine::TimelinePtr closing_;
  base::Completion<Status> initialised_{*this};
};
BOOST_DESCRIBE_STRUCT(HelpDesk, (engine::Component),
                      (helpCenter, answer, request, thanks, question, answerContent, answers, ticketFields))

}  // namespace support
