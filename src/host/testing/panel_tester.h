#pragma once
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "host/testing/robot.h"
#include "ui/elements/element_views.h"

namespace debug {
class DebugPanel;
}

namespace host::testing {

// Uses every row of the testers' panel in every state that a game can be in, while a robot plays on:
//
//   PanelTester tester(engine, robot);
//   robot.PlayUntil([&] { return !tester.Continue(); });
class PanelTester {
 public:
  // What the panel says when it refuses something, or was asked to fail.
  static const std::vector<std::string>& ExpectedErrors();

  PanelTester(engine::Engine& engine, const Robot& robot);

  // Uses the next row if the game has gone on since the last one. False when there is none left. Throws if a row can't
  // be touched.
  bool Continue();
  int UsedRows() const { return usedRows_; }

 private:
  using Row = ui::elements::ElementView;
  struct Place {
    std::size_t tab = 0;
    std::size_t row = 0;
  };

  std::string State() const;
  bool UseNextRow(const std::string& state);

  const std::vector<engine::Ref<Row>>& Rows() const;
  std::string TabAt(std::size_t index) const;
  void OpenTab(const std::string& name);
  void Use(const std::string& label);
  void Use(const Row& row);
  void ScrollTo(const engine::SceneObject& row);
  void Touch(const engine::SceneObject& object);
  void Step();

  engine::Engine& engine_;
  const Robot& robot_;
  const Application& application_;
  debug::DebugPanel& panel_;
  std::map<std::string, Place> next_;  // by state
  std::set<std::string> finished_;
  int usedRows_ = 0;
  std::string game_;  // as it was after the last row
};

}  // namespace host::testing
