#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace foundation {

class ValidationResult;

// A record that can tell what is wrong with it.
template <class T>
concept Validatable = requires(const T& record, ValidationResult& result) { record.Validate(result); };

// Everything wrong with a record, each message led by the path of the member concerned.
class ValidationResult {
 public:
  std::string prefix;

  void AddError(std::string_view error) {
    errors_.push_back(prefix.empty() ? std::string(error) : prefix + ": " + std::string(error));
  }
  void AddErrors(const std::vector<std::string>& errors) {
    for (const auto& error : errors) AddError(error);
  }

  // What records check most. `name` is the member's as its users know it: "UnlockLevel is negative".
  template <class T>
  void NotNull(std::string_view name, const T& value) {
    if (!value) AddError(std::string(name) + " is null");
  }
  template <class T>
  void NotEmpty(std::string_view name, const T& value) {
    if (IsEmpty(value)) AddError(std::string(name) + " is null or empty");
  }
  template <class T>
  void NotNegative(std::string_view name, const T& value) {
    if (value < T{}) AddError(std::string(name) + " is negative");
  }
  // The errors of a member that is a record or a list of records; none if it is absent.
  template <class T>
  void Check(std::string_view name, const T& value) {
    if constexpr (Validatable<T>) {
      ValidateWithPrefix(value, *this, name);
    } else if constexpr (requires { *value; }) {
      if (value) Check(name, *value);
    } else {
      std::size_t index = 0;
      for (const auto& item : value) Check(std::string(name) + "[" + std::to_string(index++) + "]", item);
    }
  }

  bool IsError() const { return !errors_.empty(); }
  const std::vector<std::string>& Errors() const { return errors_; }

 private:
  template <class T>
  static bool IsEmpty(const T& value) {
    if constexpr (requires { value.empty(); }) {
      return value.empty();
    } else {
      return !value || value->empty();
    }
  }

  std::vector<std::string> errors_;
};

// Checks records that don't check themselves.
template <class T>
class IValidator {
 public:
  virtual ~IValidator() = default;
  virtual void Validate(const T& instance, ValidationResult& result) = 0;
};

template <Validatable T>
ValidationResult Validate(const T& record) {
  ValidationResult result;
  record.Validate(result);
  return result;
}

// For a record inside another one, where `prefix` says.
template <Validatable T>
void ValidateWithPrefix(const T& record, ValidationResult& result, std::string_view prefix) {
  auto outer = result.prefix;
  result.prefix = outer.empty() ? std::string(prefix) : outer + "." + std::string(prefix);
  record.Validate(result);
  result.prefix = std::move(outer);
}

}  // namespace foundation
