#pragma once
#include <memory>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <typeinfo>

#include "base/kept.h"

namespace engine {

// "ui::SimplePopup", for messages.
std::string TypeName(const std::type_info& type);

// What `->` on a reference throws when its object is gone.
class Destroyed : public std::runtime_error {
 public:
  explicit Destroyed(const std::string& what) : std::runtime_error(what + " was destroyed") {}
};

// Refers to a scene object, a component or an interface of one without owning it. Reads as empty from the end of the
// frame in which its object was destroyed.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* value) : value_(value) {
    if (!value) return;
    if constexpr (std::is_base_of_v<base::Kept, T>)
      kept_ = value;
    else
      kept_ = dynamic_cast<const base::Kept*>(value);
    memory_ = kept_->KeepAlive();
  }
  Ref(T& value) : Ref(&value) {}
  template <class U>
    requires std::is_convertible_v<U*, T*>
  Ref(const Ref<U>& other) : value_(other.value_), kept_(other.kept_), memory_(other.memory_) {}

  T* Get() const { return value_ && !memory_.expired() && kept_->IsAlive() ? value_ : nullptr; }
  explicit operator bool() const { return Get() != nullptr; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (T* value = Get()) return *value;
    if (!value_) throw std::logic_error("a " + TypeName(typeid(Ref)) + " was never set");
    throw Destroyed("what a " + TypeName(typeid(Ref)) + " leads to");
  }

  // Keeps the memory, so that results can be read after the end; empty when that is already gone.
  std::shared_ptr<T> Keep() const {
    auto memory = memory_.lock();
    return memory ? std::shared_ptr<T>(std::move(memory), value_) : nullptr;
  }

  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

 private:
  template <class U>
  friend class Ref;

  T* value_ = nullptr;
  const base::Kept* kept_ = nullptr;
  std::weak_ptr<const base::Kept> memory_;
};

}  // namespace engine
