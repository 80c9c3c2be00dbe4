#pragma once
#include <compare>
#include <cstdint>
#include <string>

namespace foundation {

// A version such as "1.10.0" or "2.0.0-beta.3". A release comes after its pre-releases.
class SemanticVersion {
 public:
  // Throws std::invalid_argument if it is none. "1.0" stands for "1.0.0".
  explicit SemanticVersion(std::string version);

  std::int32_t Major() const { return major_; }
  std::int32_t Minor() const { return minor_; }
  std::int32_t Patch() const { return patch_; }
  // Empty for a release.
  const std::string& PreReleaseName() const { return preReleaseName_; }
  std::int32_t PreReleaseNumber() const { return preReleaseNumber_; }

  const std::string& ToString() const { return sourceVersion_; }

  std::weak_ordering operator<=>(const SemanticVersion& other) const;
  bool operator==(const SemanticVersion& other) const { return (*this <=> other) == 0; }

 private:
  void ParseCore(const std::string& core);
  void ParsePreRelease(const std::string& preRelease);

  std::string sourceVersion_;
  std::int32_t major_ = 0;
  std::int32_t minor_ = 0;
  std::int32_t patch_ = 0;
  std::string preReleaseName_;
  std::int32_t preReleaseNumber_ = 0;
};

}  // namespace foundation
