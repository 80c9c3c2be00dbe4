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

void Schedulers::Stop() {
  current_->Clear();
  current_->Stop();
}

}  // namespace table
