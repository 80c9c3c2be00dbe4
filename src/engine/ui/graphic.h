#pragma once
#include "engine/math.h"
#include "engine/scene/component.h"

namespace engine {

class Painter;

// What a canvas shows: a picture or a text in the rectangle of its object.
class Graphic : public Component {
 public:
  Color color;
  // Else a finger reaches what lies behind.
  bool takesTouches = true;
  // On top of the colour: what the state of a control adds.
  Color tint;

  // In the space of the object. `shade` holds what the groups above and the tint do to all colours.
  virtual void Draw(Painter& painter, Color shade) = 0;
};
BOOST_DESCRIBE_STRUCT(Graphic, (Component), (color, takesTouches))

}  // namespace engine
