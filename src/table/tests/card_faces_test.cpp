/*
 * Loads the card faces over a recording display and checks that all 52 have a picture exactly as
 * large as the back.
 */
#include "table/card_faces.h"

#include "base/testing/context_test.h"
#include "engine/graphics/recording_display.h"

namespace table {
namespace {

class CardFacesTest : public base::testing::ContextTest {};

TEST_F(CardFacesTest, EveryCardHasAFaceOfTheSizeOfTheBack) {
  engine::RecordingDisplay display;
  engine::Atlas atlas(display, 1);
  engine::Pictures pictures(atlas, "assets/art");
  AddCardFaces(pictures, "assets/art");
  engine::Vector2 size = pictures.Get("cards/back")->size;
  for (const char* suit : {"spades", "hearts", "clubs", "diamonds"})
    for (const char* rank : {"2", "3", "4", "5", "6", "7", "8", "9", "10", "jack", "queen", "king", "ace"})
      EXPECT_EQ(size, pictures.Get(std::string("cards/") + rank + "_of_" + suit)->size) << rank << " of " << suit;
  // Equal sizes would not show a failure that was merely logged, so the log must hold no error
  // either.
  EXPECT_EQ(0u, GetContext().Log().Count(base::ConsoleLevel::Error));
}

}  // namespace
}  // namespace table
