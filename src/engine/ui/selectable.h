#pragma once
#include "engine/graphics/sprite.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"

namespace engine {

// How a control looks in one of its states.
struct SelectableLook {
  Color tint;
  SpritePtr sprite;  // none: that of the picture
  float scale = 1;
};
BOOST_DESCRIBE_STRUCT(SelectableLook, (), (tint, sprite, scale))

// The base of all controls: something that can be pressed, and shows it in the same frame.
class Selectable : public Component, public IPressHandler, public IOverHandler {
 public:
  enum class State { Normal, Highlighted, Pressed, Disabled };

  bool interactable = true;
  // What changes its look; by default the graphic on the same object.
  Ref<Graphic> graphic;
  SelectableLook normal;
  SelectableLook highlighted;
  SelectableLook pressed{Color{0.86f, 0.86f, 0.86f}, nullptr, 0.97f};
  SelectableLook disabled{Color{1, 1, 1, 0.5f}, nullptr, 1};
  float fadeSeconds = 0.09f;

  // Interactable, and no group above forbids it.
  bool IsInteractable() const;
  virtual void SetInteractable(bool isInteractable);
  State CurrentState() const;
  // Shows the present state; called whenever something may have changed it.
  void Refresh();

  void PointerPressed(const PointerEvent& event) override;
  void PointerReleased(const PointerEvent& event) override;
  void PointerEntered(const PointerEvent& event) override;
  void PointerExited(const PointerEvent& event) override;

 protected:
  // Override them to show states in another way.
  virtual void ChangeState(State state, bool instantly);
  // Switched off: whatever was pressed or fading is forgotten at once.
  virtual void ClearStateInstantly();

  void Enabled() override;
  void Disabled() override;

 private:
  Graphic* Shown() const;
  const SelectableLook& LookOf(State state) const;
  void Show(Color tint, float scale);
  base::Routine FadeTo(SelectableLook look);

  State shown_ = State::Normal;
  bool isPressed_ = false;
  bool isOver_ = false;
  float scale_ = 1;
  base::Routines::Id fade_;
};
BOOST_DESCRIBE_STRUCT(Selectable, (Component),
                      (interactable, graphic, normal, highlighted, pressed, disabled, fadeSeconds))

}  // namespace engine
