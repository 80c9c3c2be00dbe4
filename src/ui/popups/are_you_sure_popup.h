#pragma once
#include <string>

#include "engine/ui/localized_text.h"
#include "ui/screens/ui_screen.h"

namespace analytics {
class IAnalytics;
}

namespace ui {

// `source` is the screen that asks, by its name in the analytics.
struct AreYouSureIntent {
  AreYouSureIntent(analytics::IAnalytics& reportedTo, std::string askedBy)
      : analytics(reportedTo), source(std::move(askedBy)) {}
  virtual ~AreYouSureIntent() = default;

  analytics::IAnalytics& analytics;
  std::string source;
};

// Asks for a yes or a no, which is the result of its close task. What it asks stands in the template of each class.
class AreYouSurePopup : public UIScreen<AreYouSureIntent> {
 public:
  void OnScreenLoading() override;
  void OnYesButtonPressed();
  void OnNoButtonPressed();

 protected:
  virtual void LogYesInteraction() { LogInteraction("apply"); }
  virtual void LogNoInteraction() { LogInteraction("close"); }

 private:
  void LogInteraction(const char* interaction);
};
BOOST_DESCRIBE_STRUCT(AreYouSurePopup, (UIScreen<AreYouSureIntent>), ())

// A new game in place of the running one.
class AreYouSurePopupGamePopup : public AreYouSurePopup {};
BOOST_DESCRIBE_STRUCT(AreYouSurePopupGamePopup, (AreYouSurePopup), ())

// All statistics of a difficulty back to nothing.
class AreYouSurePopupStatsPopup : public AreYouSurePopup {};
BOOST_DESCRIBE_STRUCT(AreYouSurePopupStatsPopup, (AreYouSurePopup), ())

// ---- A changed rule needs a new game

class WinningScore250Popup : public AreYouSurePopup {};
BOOST_DESCRIBE_STRUCT(WinningScore250Popup, (AreYouSurePopup), ())

class WinningScore500Popup : public AreYouSurePopup {};
BOOST_DESCRIBE_STRUCT(WinningScore500Popup, (AreYouSurePopup), ())

class MercyRulePopup : public AreYouSurePopup {};
BOOST_DESCRIBE_STRUCT(MercyRulePopup, (AreYouSurePopup), ())

class HardModePopup : public AreYouSurePopup {};
BOOST_DESCRIBE_STRUCT(HardModePopup, (AreYouSurePopup), ())

struct SandbagPenaltyPopupIntent : AreYouSureIntent {
  SandbagPenaltyPopupIntent(analytics::IAnalytics& reportedTo, std::string askedBy, int points)
      : AreYouSureIntent(reportedTo, std::move(askedBy)), penalty(points) {}

  int penalty;  // the points that a team loses, above zero
};

class SandbagPenaltyPopup : public AreYouSurePopup {
 public:
  // Its parameter PENALTY POINTS tells how many.
  engine::Ref<engine::LocalizedText> bodyText;

  // Nothing if it was given a plain one.
  const SandbagPenaltyPopupIntent* PenaltyIntent() const {
    return dynamic_cast<const SandbagPenaltyPopupIntent*>(&Intent());
  }
  void OnScreenLoading() override;
};
BOOST_DESCRIBE_STRUCT(SandbagPenaltyPopup, (AreYouSurePopup), (bodyText))

}  // namespace ui
