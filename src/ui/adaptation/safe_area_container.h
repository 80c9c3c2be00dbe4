#pragma once
#include <string>

#include "engine/ui/interface.h"

namespace ui {

// Fills its place in the interface, and keeps its content clear of what notches and rounded corners cover.
class SafeAreaContainer : public engine::SafeArea {
 public:
  // Without one it makes its own, and puts all its children there.
  engine::Ref<engine::SceneObject> content;
  bool collapseMargins = true;  // its own distance from the edges of the screen counts, too
  bool excludeLeft = false;     // here the content may lie below the notch
  bool excludeRight = false;
  bool excludeTop = false;
  bool excludeBottom = false;

  void Fit(engine::Edges unsafe) override;

 protected:
  void Created() override;

 private:
  engine::Edges OwnMargins() const;
};
BOOST_DESCRIBE_STRUCT(SafeAreaContainer, (engine::SafeArea),
                      (content, collapseMargins, excludeLeft, excludeRight, excludeTop, excludeBottom))

// "l: 0, r: 30, t:60, b: 0", for messages.
std::string ToText(engine::Edges offset);

}  // namespace ui
