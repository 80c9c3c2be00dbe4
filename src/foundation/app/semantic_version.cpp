/*
 * Parses versions such as "1.2.3-beta.2" and orders them. The constructor cuts the text at the
 * hyphen; ParseCore() takes the three numbers and ParsePreRelease() the name with its optional
 * number. A core that doesn't fit ends in std::invalid_argument, so a finished object has all
 * three numbers.
 */
#include <algorithm>
#include <boost/algorithm/string/split.hpp>
#include <cctype>
#include <stdexcept>
#include <vector>

#include "base/number_in.h"
#include "foundation/i_semantic_version.h"

namespace foundation {

namespace {

std::vector<std::string> Split(const std::string& text, char separator) {
  std::vector<std::string> pieces;
  boost::split(pieces, text, [separator](char c) { return c == separator; });
  return pieces;
}

std::weak_ordering CompareIgnoringCase(const std::string& a, const std::string& b) {
  // std::tolower takes the values of unsigned char; a negative char would be undefined behaviour.
  const auto lower = [](unsigned char c) { return std::tolower(c); };
  return std::lexicographical_compare_three_way(a.begin(), a.end(), b.begin(), b.end(),
                                                [&](char x, char y) { return lower(x) <=> lower(y); });
}

}  // namespace

SemanticVersion::SemanticVersion(std::string version)
    : sourceVersion_(version == "1.0" ? "1.0.0" : std::move(version)) {
  const auto pieces = Split(sourceVersion_, '-');
  ParseCore(pieces[0]);
  if (pieces.size() > 1) ParsePreRelease(pieces[1]);
}

void SemanticVersion::ParseCore(const std::string& core) {
  const auto pieces = Split(core, '.');
  std::vector<std::int32_t> numbers;
  for (const auto& piece : pieces)
    if (const auto number = base::NumberIn<std::int32_t>(piece)) numbers.push_back(*number);
  // Pieces that are no number were left out, so both counts matter: "1.x.3" has three pieces but
  // two numbers, "1.x.2.3" three numbers but four pieces.
  if (pieces.size() != 3 || numbers.size() != 3)
    throw std::invalid_argument(
        "Input version '" + sourceVersion_ +
        "' doesn't match semantic versioning 2.0.0 pattern. https://semver.org/spec/v2.0.0.html");
  major_ = numbers[0];
  minor_ = numbers[1];
  patch_ = numbers[2];
}

void SemanticVersion::ParsePreRelease(const std::string& preRelease) {
  const auto pieces = Split(preRelease, '.');
  // "beta" counts as beta.0 and comes before "beta.1"; "beta.x" leaves the number empty and is
  // refused.
  const auto number = pieces.size() == 2 ? base::NumberIn<std::int32_t>(pieces[1]) : 0;
  if (pieces.size() > 2 || !number)
    throw std::invalid_argument("Input version '" + sourceVersion_ +
                                "' pre release part doesn't match pattern (alpha|beta|rc)(.number)");
  preReleaseName_ = pieces[0];
  preReleaseNumber_ = *number;
}

std::weak_ordering SemanticVersion::operator<=>(const SemanticVersion& other) const {
  if (const auto order = major_ <=> other.major_; order != 0) return order;
  if (const auto order = minor_ <=> other.minor_; order != 0) return order;
  if (const auto order = patch_ <=> other.patch_; order != 0) return order;
  // A release follows its pre-releases: false is less than true, so 1.2.3-rc is less than 1.2.3.
  // Two releases are equal here.
  if (preReleaseName_.empty() || other.preReleaseName_.empty())
    return preReleaseName_.empty() <=> other.preReleaseName_.empty();
  // Names that differ only in case count as equal, hence the weak ordering.
  if (const auto order = CompareIgnoringCase(preReleaseName_, other.preReleaseName_); order != 0) return order;
  return preReleaseNumber_ <=> other.preReleaseNumber_;
}

}  // namespace foundation
