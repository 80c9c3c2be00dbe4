#pragma once
#include <cstddef>
#include <type_traits>
#include <utility>
#include <vector>

namespace sdk {

// What a simulation is told most often. It keeps only the last entries: the game may be played for days.
template <class T>
void WriteDown(std::vector<T>& record, std::type_identity_t<T> entry, std::size_t most = 100) {
  if (record.size() == most) record.erase(record.begin());
  record.push_back(std::move(entry));
}

}  // namespace sdk
