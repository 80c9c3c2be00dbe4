#pragma once
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "game/kernel/interfaces.h"

namespace game {

// What a game is played by. Add-ons keep no state: they compute every answer from the model.
struct Rules {
  std::vector<std::shared_ptr<IWinCondition>> winConditions;  // asked in this order
  FlatContainer<IAddOn> addOns;

  void Register(std::shared_ptr<IAddOn> addOn) { addOns.Add(std::move(addOn)); }

  // The first that is a T, or null.
  template <class T>
  T* GetAddOn() const {
    return addOns.Get<T>();
  }

  bool IsFinished() const { return TryGetWinner().has_value(); }
  std::optional<KeyContainer> TryGetWinner() const {
    for (auto& condition : winConditions)
      if (auto result = condition->IsCompleted()) return result;
    return std::nullopt;
  }
};

}  // namespace game
