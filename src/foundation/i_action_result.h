#pragma once
#include <cstdint>

namespace foundation {

// The known reasons why an action failed. Others put numbers of their own into the same place: an HTTP source the
// status of the response.
struct ErrorCode {
  static constexpr std::int32_t None = 0;
  static constexpr std::int32_t InvalidPath = 100;
  static constexpr std::int32_t JsonDeserializationError = 200;
  static constexpr std::int32_t FileSystemError = 300;
  static constexpr std::int32_t NetworkError = 400;
  static constexpr std::int32_t OperationCanceled = 500;
  static constexpr std::int32_t DataSourceEmpty = 999;
};

// What came of an action. A failed load still carries something to go on with: its source's default.
template <class T = void>
struct ActionResult {
  T result{};
  std::int32_t errorCode = ErrorCode::None;

  bool IsError() const { return errorCode != ErrorCode::None; }
};

template <>
struct ActionResult<void> {
  std::int32_t errorCode = ErrorCode::None;

  bool IsError() const { return errorCode != ErrorCode::None; }
};

}  // namespace foundation
