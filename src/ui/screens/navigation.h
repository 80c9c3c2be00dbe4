#pragma once
#include <concepts>
#include <string>
#include <typeindex>
#include <vector>

#include "base/type_name.h"
#include "ui/screens/ui_screen.h"

namespace ui {

// The class of a screen, for those who find its template.
struct ScreenType {
  std::type_index type;
  std::string name;  // without namespace
  UIScreenWithoutIntent* (*findIn)(const engine::SceneObject& object);

  template <class TScreen>
  static ScreenType Of() {
    return {typeid(TScreen), base::ShortNameOf(typeid(TScreen)),
            [](const engine::SceneObject& object) -> UIScreenWithoutIntent* { return object.Find<TScreen>(); }};
  }
};

// How screens are opened and closed:
//
//   auto popup = navigation.Push<AreYouSurePopupGamePopup>({analytics, "Game_Screen"});
//   if (co_await popup->CloseTask()) StartNewGame();
class INavigation {
 public:
  virtual ~INavigation() = default;

  // A new one, before it is on the stack; the top one, before another covers it, and when none does any more.
  base::Event<UIScreenWithoutIntent&> screenPushed, screenSuspended, screenResumed;

  // Opens a screen over all others. It is there, and loaded unless it waits for something, when this returns.
  template <class TScreen, class TIntent = typename TScreen::IntentType>
    requires std::derived_from<TIntent, typename TScreen::IntentType>
  engine::Ref<TScreen> Push(TIntent intent, bool animated = true) {
    return Open<TScreen>(std::make_shared<const TIntent>(std::move(intent)), animated);
  }
  // One that needs no intent.
  template <class TScreen>
    requires std::same_as<typename TScreen::IntentType, EmptyIntent>
  engine::Ref<TScreen> Push(bool animated = true) {
    return Open<TScreen>(std::make_shared<const EmptyIntent>(), animated);
  }

  // Closes the top screen. Ends when that is gone and the one below has been resumed.
  virtual base::Task<> Pop(bool animated = true) = 0;
  virtual void PopToRoot(bool animated = true) = 0;
  // The last one closes with its animation in any case.
  virtual void PopEverything(bool animated = true) = 0;

  // Bottom first.
  virtual const std::vector<engine::Ref<UIScreenWithoutIntent>>& Stack() const = 0;
  UIScreenWithoutIntent* Top() const { return Stack().empty() ? nullptr : Stack().back().Get(); }

  // Touches and the back key do nothing while anybody holds a lock. InputLock lets go by itself.
  virtual void DisableInput(const std::string& key) = 0;
  virtual void EnableInput(const std::string& key) = 0;

 protected:
  virtual UIScreenWithoutIntent& PushScreen(const ScreenType& type, AnyIntent intent, bool animated) = 0;

 private:
  template <class TScreen>
  engine::Ref<TScreen> Open(std::shared_ptr<const typename TScreen::IntentType> intent, bool animated) {
    return dynamic_cast<TScreen&>(PushScreen(ScreenType::Of<TScreen>(), std::move(intent), animated));
  }
};

// Keeps the input locked while it lives.
class [[nodiscard]] InputLock {
 public:
  InputLock(INavigation& navigation, std::string key) : navigation_(navigation), key_(std::move(key)) {
    navigation.DisableInput(key_);
  }
  InputLock(InputLock&& other) noexcept : navigation_(std::exchange(other.navigation_, {})), key_(other.key_) {}
  ~InputLock() {
    if (navigation_) navigation_->EnableInput(key_);
  }

 private:
  engine::Ref<INavigation> navigation_;
  std::string key_;
};

}  // namespace ui
