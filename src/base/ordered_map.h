#pragma once

#include <initializer_list>
#include <list>
#include <stdexcept>
#include <unordered_map>
#include <utility>

namespace base {

// A map that is walked in the order in which its keys came. References to values last until they are erased.
template <class K, class V>
class OrderedMap {
  using Entries = std::list<std::pair<const K, V>>;

 public:
  using key_type = K;
  using mapped_type = V;
  using value_type = typename Entries::value_type;
  using iterator = typename Entries::iterator;
  using const_iterator = typename Entries::const_iterator;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<value_type> entries) {
    for (auto& [key, value] : entries) Add(key, value);
  }
  OrderedMap(const OrderedMap& other) { *this = other; }
  OrderedMap(OrderedMap&& other) noexcept { Swap(other); }
  OrderedMap& operator=(const OrderedMap& other) {
    if (this == &other) return *this;
    clear();
    for (auto& [key, value] : other) Add(key, value);
    return *this;
  }
  OrderedMap& operator=(OrderedMap&& other) noexcept {
    OrderedMap taken(std::move(other));
    Swap(taken);
    return *this;
  }

  // False, and nothing changes, if the key is there.
  bool Add(K key, V value) {
    const auto [place, isNew] = places_.try_emplace(key);
    if (isNew) place->second = entries_.emplace(entries_.end(), std::move(key), std::move(value));
    return isNew;
  }
  // A key that is there keeps its place.
  void Set(const K& key, V value) { (*this)[key] = std::move(value); }

  V& operator[](const K& key) {
    const auto found = places_.find(key);
    if (found != places_.end()) return found->second->second;
    Add(key, V{});
    return entries_.back().second;
  }
  const V& at(const K& key) const {
    const auto found = find(key);
    if (found == end()) throw std::out_of_range("the map has no such key");
    return found->second;
  }

  iterator find(const K& key) {
    const auto found = places_.find(key);
    return found != places_.end() ? found->second : end();
  }
  const_iterator find(const K& key) const {
    const auto found = places_.find(key);
    return found != places_.end() ? const_iterator(found->second) : end();
  }
  bool contains(const K& key) const { return places_.contains(key); }
  bool erase(const K& key) {
    const auto found = places_.find(key);
    if (found == places_.end()) return false;
    entries_.erase(found->second);
    places_.erase(found);
    return true;
  }
  void clear() {
    places_.clear();
    entries_.clear();
  }

  std::size_t size() const { return places_.size(); }
  bool empty() const { return places_.empty(); }
  iterator begin() { return entries_.begin(); }
  iterator end() { return entries_.end(); }
  const_iterator begin() const { return entries_.begin(); }
  const_iterator end() const { return entries_.end(); }

  // Also the order counts.
  bool operator==(const OrderedMap& other) const { return entries_ == other.entries_; }

 private:
  // Keeps all iterators but end(), so both sides' places stay right.
  void Swap(OrderedMap& other) noexcept {
    entries_.swap(other.entries_);
    places_.swap(other.places_);
  }

  Entries entries_;
  std::unordered_map<K, iterator> places_;
};

}  // namespace base
