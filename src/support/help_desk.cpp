#include "support/help_desk.h"

#include "engine/movement/clip_player.h"
#include "engine/ui/canvas.h"
#include "ui/widgets/if_alive.h"

namespace support {

// ---- For who opens it

void HelpDesk::Connect(const sdk::SupportProvider& provider, Letter& letter) {
  provider_ = &provider;
  letter_ = &letter;
  answered_ = letter.answered.Subscribe([this](bool hasArrived) { OnAnswered(hasArrived); });
}

// What didn't arrive while nobody was looking comes first.
void HelpDesk::OpenHelpCenter() {
  ShowQuestions();
  helpCenterOpened();
  if (letter_->CameBack() && !IsHidden()) Write();
}

void HelpDesk::OpenRequest(std::string text) {
  supportOpened();
  if (letter_->Message().empty()) letter_->SetMessage(std::move(text));
  if (letter_->Email().empty() && provider_->user) letter_->SetEmail(provider_->user->email);
  Show(request->Object());
  request->Show(*letter_);
  requestOpened();
}

void HelpDesk::Hide() { Object().Get<engine::Canvas>().SetEnabled(false); }

bool HelpDesk::IsHidden() const { return !Object().Get<engine::Canvas>().IsEnabled(); }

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

// Unless nobody sees it, it fades as it has come.
void HelpDesk::Close() {
  if (IsHidden()) return closed();
  if (closing_) return;
  Object().Get<engine::ClipPlayer>().Stop();
  closing_ = engine::MakeSequence();
  closing_->Append(FadeTo(Object().Get<engine::CanvasGroup>(), 0, 0.11f));
  closing_->Append(ui::IfAlive(*this, [this] { closed(); }));
}

void HelpDesk::GoBack() { helpCenter->IsActive() || thanks->IsActive() ? Close() : ShowQuestions(); }

// As with a keyboard on the screen, the first press only ends the writing.
bool HelpDesk::BackPressed() {
  if (IsHidden()) return false;
  if (!closing_ && !request->EndWriting()) GoBack();
  return true;
}

// ---- A request

void HelpDesk::Send() {
  letter_->Send(*provider_, customFields);
  request->Show(*letter_);
}

// The player may be reading answers meanwhile.
void HelpDesk::OnAnswered(bool hasArrived) {
  if (!IsRunning() || IsHidden()) return;
  if (hasArrived) {
    Show(*thanks);
    requestSent();
  } else if (request->Object().IsActive()) {
    request->Show(*letter_);
  } else {
    Write();
  }
}

}  // namespace support
