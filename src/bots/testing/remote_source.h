#pragma once
#include <utility>

#include "foundation/i_data_source.h"

namespace bots::testing {

// A remote setting that a test holds in its hand.
template <class T>
class RemoteSource : public foundation::IDataSource<T> {
 public:
  base::Event<const T&>& Updated() override { return updated_; }
  foundation::ActionResult<T> Load() override { return {value}; }
  void Update(T newValue) {
    value = std::move(newValue);
    updated_.Raise(value);
  }

  T value;

 private:
  base::Event<const T&> updated_;
};

}  // namespace bots::testing
