#pragma once
#include "engine/ui/interface.h"

namespace ui {

// Fills its place in the interface, and keeps its content clear of what notches and rounded corners cover.
class SafeAreaContainer : public engine::SafeArea {
 public:
  engine::Ref<engine::SceneObject> content;
  bool collapseMargins = true;  // its own distance from the edges of the screen counts, too
  bool excludeLeft = false;     // here the content may lie below the notch
  bool excludeRight = false;
  bool excludeTop = false;
  bool excludeBottom = false;

  void Fit(engine::Edges unsafe) override;

 private:
  engine::Edges OwnMargins() const;
};
BOOST_DESCRIBE_STRUCT(SafeAreaContainer, (engine::SafeArea),
                      (content, collapseMargins, excludeLeft, excludeRight, excludeTop, excludeBottom))

}  // namespace ui
