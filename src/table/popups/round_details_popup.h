/*
 * The popup that breaks one round's score down, with a column of texts for each team. The screen
 * takes its numbers from a RoundDetailsPopupIntent and hands each column the index of its team.
 * The described structs make the members available by name through reflection, so that a member
 * left out of such a list is unknown to code that works from it.
 */
#pragma once
#include <vector>

#include "engine/ui/localized_text.h"
#include "engine/ui/text.h"
#include "table/popups/result_intents.h"
#include "table/popups/seat_faces.h"
#include "ui/screens/ui_screen.h"

namespace table {

// One team's column. Of three texts for a value only that of its sign is shown.
struct RoundDetailsEntry {
  using Label = engine::Ref<engine::Text>;

  Label bids, tricks, bags;
  Label positiveBidScore, negativeBidScore, regularBidScore;
  Label positiveNilScore, negativeNilScore, regularNilScore;
  Label bagPenalty, totalBags;
  Label positiveHandScore, negativeHandScore, regularHandScore;
  Label lastScore, totalScore;

  // Can be const, since writing to a text through a label leaves the entry's own members as they
  // are.
  void Setup(const RoundDetailsPopupIntent& round, std::size_t team) const;
};
BOOST_DESCRIBE_STRUCT(RoundDetailsEntry, (),
                      (bids, tricks, bags, positiveBidScore, negativeBidScore, regularBidScore, positiveNilScore,
                       negativeNilScore, regularNilScore, bagPenalty, totalBags, positiveHandScore, negativeHandScore,
                       regularHandScore, lastScore, totalScore))

// All that a round's score is made of.
class RoundDetailsPopup : public ui::UIScreen<RoundDetailsPopupIntent> {
 public:
  using Objects = std::vector<engine::Ref<engine::SceneObject>>;

  engine::Ref<engine::LocalizedText> roundNumber;
  RoundDetailsEntry usDetails;
  RoundDetailsEntry themDetails;
  Objects sandbagEntries;
  Objects linerPatternEntries;  // the stripe of each row, from the top
  Objects sandbagLinerPatternEntries;
  engine::Ref<SeatFaces> faces;
  engine::Ref<engine::SceneObject> usMedal;
  engine::Ref<engine::SceneObject> themMedal;

  // Tied to the string "OnContinuePressed" in RegisterComponents, which takes its address and so
  // needs it public.
  void OnContinuePressed();
  void OnAndroidBackPressed() override;
  void OnScreenLoading() override;

 private:
  void ShowFaces();
  void ShowStripes();
};
BOOST_DESCRIBE_STRUCT(RoundDetailsPopup, (ui::UIScreen<RoundDetailsPopupIntent>),
                      (roundNumber, usDetails, themDetails, sandbagEntries, linerPatternEntries,
                       sandbagLinerPatternEntries, faces, usMedal, themMedal))

}  // namespace table
