#include "support/help_desk.h"

#include "engine/ui/canvas.h"

namespace support {

// ---- For who opens it

void HelpDesk::OpenHelpCenter() {
  ShowQuestions();
  helpCenterOpened();
}

void HelpDesk::OpenRequest(std::string text) {
  supportOpened();
  Show(request->Object());
  request->Begin(text, provider_->user ? provider_->user->email : "");
  requestOpened();
}

void HelpDesk::Hide() { Object().Get<engine::Canvas>().SetEnabled(false); }

// ---- Its pages

void HelpDesk::Show(const engine::SceneObject& page) {
  for (auto* each : {helpCenter.Get(), answer.Get(), &request->Object(), thanks.Get()}) each->SetActive(each == &page);
}

void HelpDesk::ShowAnswer(std::string itsQuestion) {
  question->SetTerm(itsQuestion);
  answerContent->DestroyChildren();
  engine::Instantiate(answers.at(itsQuestion), *answerContent);
  Show(*answer);
}

void HelpDesk::GoBack() { helpCenter->IsActive() || thanks->IsActive() ? Close() : ShowQuestions(); }

// As with a keyboard on the screen, the first press only ends the writing.
bool HelpDesk::BackPressed() {
  if (!Object().Get<engine::Canvas>().IsEnabled()) return false;
  if (!request->EndWriting()) GoBack();
  return true;
}

base::Task<> HelpDesk::SendRequest() {
  const bool hasArrived = co_await request->Send(*provider_, customFields);
  if (!hasArrived || !IsAlive()) co_return;
  Show(*thanks);
  requestSent();
}

}  // namespace support
