/*
 * Creates tab screens under one content object and switches between them by activating their
 * objects. PushTab finds a template, makes the screen, links it to this one's navigation and hands
 * it the intent, which starts its loading. The tabs keep the order in which they were pushed, and
 * SelectTab counts from 0 in that order.
 */
#pragma once
#include "ui/screens/screen_factory.h"

namespace ui {

// A screen that holds others in one place and shows one of them. Derived screens push them in SetupTabs.
template <class TIntent>
class TabBarScreen : public UIScreen<TIntent>, public ScreenMaker {
 public:
  engine::Ref<engine::SceneObject> content;

  void OnScreenLoading() override { SetupTabs(); }

  template <class TScreen, class TTabIntent = typename TScreen::IntentType>
  engine::Ref<TScreen> PushTab(TTabIntent intent = {}) {
    // Converted to the screen's own IntentType before the type is erased, since TakeIntent casts
    // the void pointer back to exactly that type.
    const AnyIntent any =
        std::shared_ptr<const typename TScreen::IntentType>(std::make_shared<const TTabIntent>(std::move(intent)));
    const auto type = ScreenType::Of<TScreen>();
    auto& tab = InstantiateScreen(FindTemplate(type, any), *content);
    tab.Object().SetActive(tabs_.empty());
    tabs_.emplace_back(tab);
    tab.TakeIntent(any);
    return dynamic_cast<TScreen&>(tab);
  }
  void SelectTab(int index) {
    // An index outside the list, such as -1, hides every tab.
    for (int tab = 0; tab < int(tabs_.size()); ++tab) tabs_[std::size_t(tab)]->Object().SetActive(tab == index);
  }
  const std::vector<engine::Ref<UIScreenWithoutIntent>>& Tabs() const { return tabs_; }

  UIScreenWithoutIntent& InstantiateScreen(const engine::Template& original, engine::SceneObject& parent) {
    auto& tab = CreateScreen(original, parent);
    tab.SetNavigation(this->Navigation(), *this);
    return tab;
  }

 protected:
  virtual void SetupTabs() {}

 private:
  std::vector<engine::Ref<UIScreenWithoutIntent>> tabs_;
  BOOST_DESCRIBE_CLASS(TabBarScreen, (UIScreen<TIntent>), (content), (), ())
};

}  // namespace ui
