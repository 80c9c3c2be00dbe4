#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace foundation {

// Everything wrong with a record, each message led by the path of the member concerned.
class ValidationResult {
 public:
  std::string prefix;

  void AddError(std::string_view error) {
    errors_.push_back(prefix.empty() ? std::string(error) : prefix + ": " + std::string(error));
  }
  bool IsError() const { return !errors_.empty(); }
  const std::vector<std::string>& Errors() const { return errors_; }

 private:
  std::vector<std::string> errors_;
};

// A record that can tell what is wrong with it.
template <class T>
concept Validatable = requires(const T& record, ValidationResult& result) { record.Validate(result); };

}  // namespace foundation
