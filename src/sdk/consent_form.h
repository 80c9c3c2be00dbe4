#pragma once
#include <bitset>
#include <string>

#include "engine/scene/component.h"
#include "engine/ui/interface.h"

namespace sdk {

// The form of the simulated consent platform. Its player agrees to all purposes, to some or to none; who closes it
// hasn't answered.
class ConsentForm : public engine::Component, public engine::IBackHandler {
 public:
  static constexpr int PurposeCount = 10;

  engine::Ref<engine::SceneObject> question;
  engine::Ref<engine::SceneObject> purposes;

  // With a consent text, empty without an answer.
  base::Event<const std::string&> answered;

  void Agree() { Answer(chosen_.set()); }
  void Refuse() { Answer(chosen_.reset()); }
  void ChoosePurposes();
  void TogglePurpose(int number) { chosen_.flip(std::size_t(number - 1)); }
  void Confirm() { Answer(chosen_); }
  bool BackPressed() override;

 private:
  using Purposes = std::bitset<PurposeCount>;

  static std::string TextOf(const Purposes& consented);
  void Answer(const Purposes& consented) { End(TextOf(consented)); }
  void End(const std::string& text);

  Purposes chosen_;
};
BOOST_DESCRIBE_STRUCT(ConsentForm, (engine::Component), (question, purposes))

}  // namespace sdk
