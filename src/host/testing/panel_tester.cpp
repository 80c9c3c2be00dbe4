/*
 * Works through the rows of the debug panel by touching them as a finger would. Continue is called
 * between the robot's moves: it names the game's state, uses the next row that was not yet used in
 * that state, and closes the panel again. When a state has no rows left, it uses a row that leads
 * to a state still unfinished. The place reached is kept for each state, so leaving a state and
 * coming back loses nothing.
 */
#include "host/testing/panel_tester.h"

#include <algorithm>
#include <stdexcept>

#include "debug/debug_panel.h"
#include "engine/ui/interface.h"
#include "engine/ui/scroll_view.h"
#include "game/rules/onboarding_add_on.h"
#include "table/popups/bidding_popup.h"
#include "table/popups/result_popup.h"
#include "table/screen/game_screen.h"

namespace host::testing {
namespace {

using namespace ui::elements;

// With the row that leads to it.
struct GameState {
  // Must be a text that State() can return, since finished_ is filled with those and searched for
  // these.
  const char* name;
  const char* tab;
  const char* row;
};
// The order is that in which unfinished states are sought out. A state that comes up by itself
// during play is worked on before that.
constexpr GameState states[] = {
    {"bidding", "Game", "From Seed"},
    {"trick", "Game", "From won trick count"},
    {"result", "Screens", "Game Result animation Victory"},
    {"popup", "Other", "Show Rate Us Flow"},
    {"tutorial", "Game", "Main Tutorial"},
};

// A row whose model has no label gives an empty text.
std::string LabelOf(const ElementView& row) {
  const auto* model = dynamic_cast<const BaseElementModelWithLabelText*>(row.Model().get());
  return model ? model->LabelText() : "";
}

}  // namespace

const std::vector<std::string>& PanelTester::ExpectedErrors() {
  static const std::vector<std::string> errors{
      "Test exception",    "Exception caused by debug menu screen", "Card already used",         "Hand is full",
      "No card to remove", "Cards should be same(or one less)",     "The hands in the clipboard"};
  return errors;
}

PanelTester::PanelTester(engine::Engine& engine, const Robot& robot)
    : engine_(engine),
      robot_(robot),
      application_(*engine.Scene().Find<Application>()),
      panel_(*application_.debug.Panel()) {}

bool PanelTester::Continue() {
  // The same description means that no card or bid has come since the last row. The robot plays on
  // first, so that each row meets a game that has moved.
  if (robot_.DescribeGame() == game_) return true;
  const auto state = State();
  if (state.empty()) return true;
  const bool hasUsed = UseNextRow(state);
  if (!hasUsed) {
    const auto* next =
        std::ranges::find_if(states, [this](const auto& each) { return !finished_.contains(each.name); });
    if (next == std::end(states)) {
      panel_.Minimize();  // or it would cover what the robot wants to touch
      return false;
    }
    OpenTab(next->tab);
    Use(next->row);
  }
  panel_.Minimize();
  Step();
  // After a jump to another state the description is left empty. DescribeGame never returns an
  // empty text, so the next call doesn't wait for a move and starts on the new state's rows.
  game_ = hasUsed ? robot_.DescribeGame() : "";
  return true;
}

// The order of the questions matters. A tutorial is one whatever lies on top, and the bidding
// popups must be recognized before any other screen than the table counts as "popup". Without a
// screen, a game or a current round there is no state, and Continue waits.
std::string PanelTester::State() const {
  const auto* top = application_.navigation->Top();
  const auto& game = application_.Controller().game;
  if (!top || !game || !CoreOf(*game).GetCurrentRound()) return "";
  if (game->rules.GetAddOn<game::OnboardingAddOn>()) return "tutorial";
  if (dynamic_cast<const table::ResultPopup*>(top)) return "result";
  const bool isBidding =
      dynamic_cast<const table::BiddingPopup*>(top) || dynamic_cast<const table::BlindNilPopup*>(top);
  if (!isBidding && !dynamic_cast<const table::GameScreen*>(top)) return "popup";
  return CoreOf(*game).IsAuctionFinished() ? "trick" : "bidding";
}

// False if all were used in this state.
bool PanelTester::UseNextRow(const std::string& state) {
  if (finished_.contains(state)) return false;
  // The names are bound by reference to the entry in next_, which starts at 0, 0. Advancing them
  // here is what remembers the place.
  for (auto& [tab, row] = next_[state]; tab < panel_.menu.tabContent->Children().size(); ++tab, row = 0) {
    OpenTab(TabAt(tab));
    if (row == Rows().size()) continue;
    ++usedRows_;
    // The row is counted on before it is used. If it changes the state or throws, it still isn't
    // used a second time.
    Use(*Rows()[row++]);
    return true;
  }
  finished_.insert(state);
  return false;
}

// ---- Its hands

const std::vector<engine::Ref<ElementView>>& PanelTester::Rows() const { return panel_.menu.listView.Cells(); }

std::string PanelTester::TabAt(std::size_t index) const {
  return panel_.menu.tabContent->Children()[index]->Get<ButtonElementView>().Model()->LabelText();
}

void PanelTester::OpenTab(const std::string& name) {
  // Continue minimizes the panel after each row, so it has to be opened again, and a frame must
  // pass before its tabs can be touched where they are.
  panel_.Maximize();
  panel_.ShowTabs();
  Step();
  std::size_t tab = 0;
  while (TabAt(tab) != name) ++tab;
  Touch(*panel_.menu.tabContent->Children()[tab]);
  Step();
}

void PanelTester::Use(const std::string& label) {
  const auto row = std::ranges::find_if(Rows(), [&](const auto& each) { return LabelOf(*each) == label; });
  if (row == Rows().end()) throw std::logic_error("the panel has no row \"" + label + "\"");
  Use(**row);
}

void PanelTester::Use(const Row& row) {
  ScrollTo(row.Object());
  // Read before the touch, after which the row may be gone.
  const auto label = LabelOf(row);
  auto* control = row.Object().FindBelow<engine::Selectable>();
  auto* field = dynamic_cast<engine::TextInput*>(control);
  const auto* dropdown = dynamic_cast<engine::DropDown*>(control);
  const auto* toggle = dynamic_cast<engine::Toggle*>(control);
  Touch(control->Object());             // which may be the end of it
  if (toggle) Touch(toggle->Object());  // all stays as it was
  if (field) {
    // For the time scale this stops the time, which the reset at the end sets going again. Other
    // fields get a number that is also a valid text.
    field->SetText(label == "Time Scale" ? "0" : "1");
    engine_.Input().PressKey(engine::Key::Enter);
    Step();
  } else if (dropdown) {
    const auto& options = dropdown->Object().FindBelow<engine::DropDownList>()->items->Children();
    // Takes the second option if there is one, else the first: with five options index 1, with a
    // single one index 0.
    Touch(*options[std::min<std::size_t>(1, options.size() - 1)]);
  }
  // Else nothing would ever happen again.
  if (label == "Time Scale") Use("Reset Time Scale");
}

void PanelTester::ScrollTo(const engine::SceneObject& row) {
  auto& window = *row.FindAbove<engine::ScrollView>();
  // Puts the row's middle in the middle of the window, as far as the ends allow; position 1 is the
  // top, 0 the bottom. With a window of 400, a content of 1000 and a row 500 below the top, hidden
  // is 600 and the position 1 - (500 - 200) / 600 = 0.5. A row at 100 is clamped to the top. If
  // everything fits, nothing is scrolled or divided.
  const float height = window.Object().Size().y, hidden = window.content->Size().y - height;
  const float fromTop = -row.Position().y - row.Area().Center().y;
  if (hidden > 0) window.SetVerticalPosition(1 - std::clamp((fromTop - height / 2) / hidden, 0.f, 1.f));
  Step();
}

void PanelTester::Touch(const engine::SceneObject& object) {
  const auto point = engine_.Camera().ToScreen(object.ToWorld().Point(object.Area().Center())).XY();
  // The touch goes to whatever is in front at that point, so a covered control would silently pass
  // it to something else. The exception names what covers it.
  const auto hits = engine_.Interface().Pointer().HitsAt(point);
  if (hits.empty() || !hits.front().graphic->Object().IsWithin(object))
    throw std::logic_error(object.Path() + " is covered by " +
                           (hits.empty() ? "nothing" : hits.front().graphic->Object().Path()));
  engine_.Input().Press(point);
  Step();
  engine_.Input().Release(point);
  Step();
}

void PanelTester::Step() { engine_.Step(); }

}  // namespace host::testing
