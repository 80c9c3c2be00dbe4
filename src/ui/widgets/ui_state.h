#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/movement/clip_player.h"
#include "engine/scene/field_forms.h"

namespace ui {

// What is seen in one state, and how one comes and goes.
struct UIStateState {
  std::vector<engine::Ref<engine::SceneObject>> objects;
  engine::ClipPtr inAnimation;
  engine::ClipPtr outAnimation;
};
BOOST_DESCRIBE_STRUCT(UIStateState, (), (objects, inAnimation, outAnimation))

// What plays while one state takes another's place. A newer change ends it early.
class UIStateChange {
 public:
  // The clips one after the other, then the callback, in any case.
  void Start(engine::ClipPlayer& player, std::vector<engine::ClipPtr> clips, std::function<void()> callback);

 private:
  std::shared_ptr<bool> isActive_ = std::make_shared<bool>(false);
};

// A part of the interface that looks different in each of its states. Without a clip player it shows the objects of the
// present one and hides those of all others.
template <class T>
class UIState {
 public:
  std::vector<T> keys;
  std::vector<UIStateState> values;  // one for each key

  // A key that nobody knows changes nothing but is remembered.
  void SetState(const T& key, engine::ClipPlayer* animation = nullptr, std::function<void()> callback = {}) {
    if (currentKey_ == key) return;
    currentKey_ = key;
    const auto index = std::size_t(std::ranges::find(keys, key) - keys.begin());
    if (index < values.size()) SwitchTo(index, animation, std::move(callback));
  }

 private:
  void SwitchTo(std::size_t index, engine::ClipPlayer* animation, std::function<void()> callback) {
    const auto previous = std::exchange(current_, index);
    if (animation) {
      const auto outAnimation = previous ? values[*previous].outAnimation : nullptr;
      return change_.Start(*animation, {outAnimation, values[index].inAnimation}, std::move(callback));
    }
    const auto isShown = [&](const auto& object) { return std::ranges::count(values[index].objects, object) > 0; };
    for (const auto& state : values)
      for (const auto& object : state.objects)
        if (object) object->SetActive(isShown(object));
    if (callback) callback();
  }

  std::optional<T> currentKey_;
  std::optional<std::size_t> current_;
  UIStateChange change_;

  BOOST_DESCRIBE_CLASS(UIState, (), (keys, values), (), ())
};

// One for templates, with the clip player on its object, if there is one: {"clicked": "@Door.SetState(open)"}.
class UIStateSwitcher : public engine::Component {
 public:
  UIState<std::string> state;

  void SetState(const std::string& key) { state.SetState(key, Object().Find<engine::ClipPlayer>()); }
};
BOOST_DESCRIBE_STRUCT(UIStateSwitcher, (engine::Component), (state))

}  // namespace ui
