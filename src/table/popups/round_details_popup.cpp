/*
 * Fills a table of one round's scores from the intent, one column of labels for each team, with
 * index 0 for the player's. Faces and medals depend on who won and on whether avatars are enabled.
 * The sandbag setting hides some rows, and the stripes are dealt out again over the rest.
 */
#include "table/popups/round_details_popup.h"

#include <algorithm>

#include "analytics/i_event_names.h"
#include "table/panels/signed_text.h"
#include "ui/localization_utils.h"

namespace table {

using analytics::VelmorScreenNames::RoundDetails;

namespace {

void Show(engine::Text& text, std::int32_t number) { text.SetText(ui::LocalizationUtils::GetLocalizedNumber(number)); }

// Only one of the three labels is shown and written: 30 goes to the positive one, -50 to the
// negative one, 0 to the regular one.
void ShowSigned(std::int32_t points, const RoundDetailsEntry::Label& positive, const RoundDetailsEntry::Label& negative,
                const RoundDetailsEntry::Label& regular) {
  ShowScore(*positive, points > 0);
  ShowScore(*negative, points < 0);
  ShowScore(*regular, points == 0);
  (points > 0 ? positive : points < 0 ? negative : regular)->SetText(SignedText(points));
}

}  // namespace

// The team must be 0 or 1, as it indexes the pairs unchecked.
void RoundDetailsEntry::Setup(const RoundDetailsPopupIntent& round, std::size_t team) const {
  Show(*bids, round.bids[team]);
  Show(*tricks, round.tricks[team]);
  Show(*bags, round.bags[team]);
  ShowSigned(round.bidScore[team], positiveBidScore, negativeBidScore, regularBidScore);
  ShowSigned(round.nilScore[team], positiveNilScore, negativeNilScore, regularNilScore);
  Show(*bagPenalty, round.bagPenalty[team]);
  Show(*totalBags, round.totalBags[team]);
  ShowSigned(round.handScore[team], positiveHandScore, negativeHandScore, regularHandScore);
  Show(*lastScore, round.lastScore[team]);
  Show(*totalScore, round.totalScore[team]);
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
  // With avatars the medal alone marks the winner; the triggers below are for the faces shown
  // without them.
  if (Intent().avatarsEnabled) return;
  const char* winners = Intent().gameEnded ? "StarEyes" : "Idle";
  const char* losers = Intent().gameEnded ? "Sad" : "Skeptical";
  // The player's team comes first. A round lost in a game that goes on gives Skeptical and Idle;
  // once the game has ended, a loss gives Sad and StarEyes.
  faces->SetTriggers(hasWon ? winners : losers, hasWon ? losers : winners);
}

// Every second of the rows that are there.
void RoundDetailsPopup::ShowStripes() {
  // Flips only on visible rows. If the second of four is hidden, the first stays plain, the third
  // is striped and the fourth plain. The list must therefore follow the order of the rows on
  // screen.
  bool isStriped = false;
  for (const auto& stripe : linerPatternEntries) {
    const bool isHidden = !Intent().sandbagsEnabled && std::ranges::count(sandbagLinerPatternEntries, stripe) > 0;
    stripe->SetActive(!isHidden && isStriped);
    if (!isHidden) isStriped = !isStriped;
  }
}

void RoundDetailsPopup::OnContinuePressed() {
  // A second tap during closing would otherwise be logged again.
  if (IsClosing()) return;
  Intent().analytics->SendVelmorScreenInteractionEvent("close", RoundDetails);
  Close();
}

void RoundDetailsPopup::OnAndroidBackPressed() {
  // Takes the button's path, so going back is logged as "close" too.
  if (androidBackClosesScreen) OnContinuePressed();
}

}  // namespace table
