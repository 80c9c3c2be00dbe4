#include "table/popups/round_details_popup.h"

#include <algorithm>

#include "analytics/i_event_names.h"
#include "table/panels/signed_text.h"

namespace table {

using analytics::VelmorScreenNames::RoundDetails;

namespace {

void ShowSigned(std::int32_t points, const RoundDetailsEntry::Label& positive, const RoundDetailsEntry::Label& negative,
                const RoundDetailsEntry::Label& regular) {
  ShowScore(*positive, points > 0);
  ShowScore(*negative, points < 0);
  ShowScore(*regular, points == 0);
  (points > 0 ? positive : points < 0 ? negative : regular)->SetText(SignedText(points));
}

std::string PlainText(std::int32_t number) { return base::FormatNumber(number, "#;−#;0"); }

}  // namespace

void RoundDetailsEntry::Setup(const RoundDetailsPopupIntent& round, std::size_t team) const {
  bids->SetText(PlainText(round.bids[team]));
  tricks->SetText(PlainText(round.tricks[team]));
  bags->SetText(PlainText(round.bags[team]));
  ShowSigned(round.bidScore[team], positiveBidScore, negativeBidScore, regularBidScore);
  ShowSigned(round.nilScore[team], positiveNilScore, negativeNilScore, regularNilScore);
  bagPenalty->SetText(PlainText(round.bagPenalty[team]));
  totalBags->SetText(PlainText(round.totalBags[team]));
  ShowSigned(round.handScore[team], positiveHandScore, negativeHandScore, regularHandScore);
  lastScore->SetText(PlainText(round.lastScore[team]));
  totalScore->SetText(PlainText(round.totalScore[team]));
}

void RoundDetailsPopup::OnScreenLoading() {
  Intent().analytics->SendVelmorScreenShownEvent(RoundDetails);
  roundNumber->SetParameter("ROUND", std::to_string(Intent().roundNumber));
  for (const auto& entry : sandbagEntries) entry->SetActive(Intent().sandbagsEnabled);
  usDetails.Setup(Intent(), 0);
  themDetails.Setup(Intent(), 1);
  ShowFaces();
  ShowStripes();
}

void RoundDetailsPopup::ShowFaces() {
  const bool hasWon = Intent().victory;
  faces->SetUp(Intent().avatarsManager, Intent().avatarsEnabled);
  usMedal->SetActive(Intent().avatarsEnabled && hasWon);
  themMedal->SetActive(Intent().avatarsEnabled && !hasWon);
  if (Intent().avatarsEnabled) return;
  const char* winners = Intent().gameEnded ? "StarEyes" : "Idle";
  const char* losers = Intent().gameEnded ? "Sad" : "Skeptical";
  faces->SetTriggers(hasWon ? winners : losers, hasWon ? losers : winners);
}

// Every second of the rows that are there.
void RoundDetailsPopup::ShowStripes() {
  bool isStriped = false;
  for (const auto& stripe : linerPatternEntries) {
    const bool isHidden = !Intent().sandbagsEnabled && std::ranges::count(sandbagLinerPatternEntries, stripe) > 0;
    stripe->SetActive(!isHidden && isStriped);
    if (!isHidden) isStriped = !isStriped;
  }
}

void RoundDetailsPopup::OnContinuePressed() {
  if (IsClosing()) return;
  Intent().analytics->SendVelmorScreenInteractionEvent("close", RoundDetails);
  Close();
}

void RoundDetailsPopup::OnAndroidBackPressed() {
  if (androidBackClosesScreen) OnContinuePressed();
}

}  // namespace table
