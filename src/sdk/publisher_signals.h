/*
 * Declares what can be told to two ad networks about a player, each with a simulated version that
 * adds a line of text to its calls instead of passing anything on. Both are reached through
 * Simulated(), which gives out a new object each time, so nothing is shared between two of them.
 */
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "base/number_format.h"
#include "sdk/write_down.h"

// What two networks want to know of the player.
namespace sdk {

class ILiftoffPublisherSignals {
 public:
  virtual ~ILiftoffPublisherSignals() = default;
  // What the player is expected to bring, in US dollars.
  virtual void SetLast30DaysUserPltvUsd(double value) = 0;
  virtual void ClearAll() = 0;
  static std::shared_ptr<ILiftoffPublisherSignals> Simulated();
};

class IInMobiPublisherSignals {
 public:
  using Value = std::variant<std::int32_t, double, std::string>;

  virtual ~IInMobiPublisherSignals() = default;
  // A plain int is held as the 32-bit number and 1.5 as the double; the name is free text here.
  virtual void Set(const std::string& name, const Value& value) = 0;
  virtual void ClearAll() = 0;
  static std::shared_ptr<IInMobiPublisherSignals> Simulated();
};

// These two write down what they are told.
struct SimulatedLiftoffPublisherSignals final : ILiftoffPublisherSignals {
  std::vector<std::string> calls;
  void SetLast30DaysUserPltvUsd(double value) override { WriteDown(calls, "pltv " + base::NumberText(value)); }
  void ClearAll() override { WriteDown(calls, "clear"); }
};
struct SimulatedInMobiPublisherSignals final : IInMobiPublisherSignals {
  std::vector<std::string> calls;
  void Set(const std::string& name, const Value& value) override {
    // The lambda is generic, so that one body serves all three types a value can have; a type
    // added to Value must also suit FormatArgument.
    const auto text = std::visit([](const auto& known) { return base::FormatArgument(known).ToText(""); }, value);
    WriteDown(calls, name + " " + text);
  }
  void ClearAll() override { WriteDown(calls, "clear"); }
};

// Defined down here because make_shared needs the complete simulated class, and inline because
// several sources may include this header.
inline std::shared_ptr<ILiftoffPublisherSignals> ILiftoffPublisherSignals::Simulated() {
  return std::make_shared<SimulatedLiftoffPublisherSignals>();
}
inline std::shared_ptr<IInMobiPublisherSignals> IInMobiPublisherSignals::Simulated() {
  return std::make_shared<SimulatedInMobiPublisherSignals>();
}

}  // namespace sdk
