#include "table/logic/schedulers.h"

namespace table {

void Schedulers::SwitchTo(Scheduler& next) {
  current_->Stop();
  current_ = &next;
}

void Schedulers::ChangeHand() {
  SwitchTo(changeHand_);
  changeHand_.Clear();
  changeHand_.Run();
}

void Schedulers::ReturnToGame() { SwitchTo(main_); }

base::Task<bool> Schedulers::ShowAfterGame() {
  SwitchTo(afterGame_);
  earned_.ScheduleAll(afterGame_);
  afterGame_.Run(true);
  return afterGame_.AsyncWaitCompletion();
}

// All of them: a bid with another hand waits on the main line, also while yet another one is dealt.
void Schedulers::Stop() {
  for (auto* line : {&main_, &changeHand_, &afterGame_}) {
    line->Clear();
    line->Stop();
  }
}

}  // namespace table
