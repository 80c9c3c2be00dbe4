#include "sdk/consent_form.h"

#include "engine/ui/fading.h"

namespace sdk {

namespace {

// Of six bits each.
constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";

}  // namespace

void ConsentForm::ChoosePurposes() {
  question->SetActive(false);
  purposes->SetActive(true);
}

bool ConsentForm::BackPressed() {
  End("");
  return true;
}

void ConsentForm::End(const std::string& text) {
  if (!IsRunning()) return;
  FadeAway(*this);
  answered(text);
}

// Two bits of something else come before the purposes, and the next ones follow after 24.
std::string ConsentForm::TextOf(const Purposes& consented) {
  std::bitset<30> bits;
  for (std::size_t purpose = 0; purpose < consented.size(); ++purpose) bits[27 - purpose] = consented[purpose];
  std::string text = "CQwIfFAQwIfFAAfABBENDUEgA";
  for (int shift = 24; shift >= 0; shift -= 6) text += letters[(bits.to_ulong() >> shift) & 63];
  return text + "AAAAYgAAAAAAAA";
}

}  // namespace sdk
