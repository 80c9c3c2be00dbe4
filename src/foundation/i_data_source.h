#pragma once
#include "base/event.h"
#include "base/task.h"
#include "foundation/i_action_result.h"

namespace foundation {

// One record in one place. Missing or damaged data is a result, never an exception.
template <class T>
class IDataSource {
 public:
  virtual ~IDataSource() = default;
  // Raised with each new value, by those sources whose value can change.
  virtual base::Event<const T&>& Updated() = 0;
  virtual ActionResult<T> Load() = 0;
};

template <class T>
class IMutableDataSource : public IDataSource<T> {
 public:
  virtual ActionResult<> Save(const T& data) = 0;
};

template <class T>
class IAsyncDataSource : public IDataSource<T> {
 public:
  // Waits for a value that is still on its way, where Load takes what there is.
  virtual base::Task<ActionResult<T>> LoadAsync() = 0;
};

}  // namespace foundation
