#pragma once
#include <array>

#include "game/kernel/card.h"
#include "ui/elements/element_models.h"

namespace debug {

class DebugPanel;

// Four hands, put together card by card, from which a round can go on. They last as long as the panel.
class ResumeGameTab {
 public:
  ui::elements::Elements Rows(DebugPanel& panel);

 private:
  std::vector<std::string> Options() const;
  std::string Describe(std::int32_t seat) const;
  std::vector<game::Card>& ActiveHand() { return hands_.at(std::size_t(activeSeat_)); }

  // False, and an error in the log, if it can't be done.
  bool Add(int option);
  bool RemoveLast();
  void Play(const DebugPanel& panel) const;
  void Save() const;
  void Load();

  std::array<std::vector<game::Card>, 4> hands_;                     // by seat
  std::int32_t activeSeat_ = 0;                                      // who gets the cards
  std::vector<game::Card> cards_ = game::Deck::CreateUspcc().cards;  // those that are left
};

}  // namespace debug
