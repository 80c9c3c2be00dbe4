#pragma once
#include <type_traits>
#include <utility>
#include <vector>

namespace sdk {

// What a simulation is told most often. It keeps the last thousand: the game may be played for days.
template <class T>
void WriteDown(std::vector<T>& record, std::type_identity_t<T> entry) {
  if (record.size() == 1000) record.erase(record.begin());
  record.push_back(std::move(entry));
}

}  // namespace sdk
