#pragma once
#include <optional>
#include <utility>

#include "foundation/i_data_source.h"
#include "liveops/i_remote_config_provider.h"

namespace liveops {

// One feature's record, or its default while there is none. Without a default it then fails with DataSourceEmpty and an
// empty record, which Updated carries, too.
template <class T>
class RemoteConfigDataSource final : public foundation::IAsyncDataSource<T> {
 public:
  explicit RemoteConfigDataSource(IRemoteConfigProvider& remoteConfigProvider, std::optional<T> defaultData = {})
      : remoteConfigProvider_(remoteConfigProvider), defaultData_(std::move(defaultData)) {
    updatedForType_ = remoteConfigProvider.ConfigUpdatedForType().Subscribe([this](std::type_index type) {
      if (type == typeid(T) && updated_.HasSubscribers()) updated_(Load().result);
    });
  }

  base::Event<const T&>& Updated() override { return updated_; }
  foundation::ActionResult<T> Load() override { return ResultOf(remoteConfigProvider_.Get<T>()); }
  base::Task<foundation::ActionResult<T>> LoadAsync() override {
    co_return ResultOf(co_await remoteConfigProvider_.Load<T>());
  }

 private:
  foundation::ActionResult<T> ResultOf(const IRemoteConfigProvider::Config<T>& config) const {
    if (config) return {*config};
    if (defaultData_) return {*defaultData_};
    return {{}, foundation::ErrorCode::DataSourceEmpty};
  }

  IRemoteConfigProvider& remoteConfigProvider_;
  std::optional<T> defaultData_;
  base::Event<const T&> updated_;
  base::Subscription updatedForType_;
};

}  // namespace liveops
