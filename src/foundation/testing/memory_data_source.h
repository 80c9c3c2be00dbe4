#pragma once
#include <utility>

#include "foundation/i_data_source.h"

namespace foundation::testing {

// A record that a test holds in its hand. It lasts over a restart of what it serves.
template <class T>
struct MemoryDataSource final : IMutableDataSource<T> {
  explicit MemoryDataSource(T initial = {}) : record(std::move(initial)) {}

  T record;
  std::int32_t errorCode = ErrorCode::None;  // of the next loads
  int saves = 0;
  base::Event<const T&> updated;

  base::Event<const T&>& Updated() override { return updated; }
  ActionResult<T> Load() override { return {record, errorCode}; }
  ActionResult<> Save(const T& data) override {
    record = data;
    ++saves;
    updated(record);
    return {};
  }
};

}  // namespace foundation::testing
