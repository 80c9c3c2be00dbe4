#pragma once
#include <memory>
#include <optional>
#include <string>

#include "base/task.h"
#include "engine/scene/component.h"

namespace liveops::server {

class IAppSetIdProvider {
 public:
  virtual ~IAppSetIdProvider() = default;
  // Empty where there is none.
  virtual base::Task<std::string> GetAppSetId() = 0;
};

// Of a platform without app sets.
class AppSetDataProvider final : public IAppSetIdProvider {
 public:
  // The one for this platform.
  static std::unique_ptr<IAppSetIdProvider> Create();
  base::Task<std::string> GetAppSetId() override { return base::Task<std::string>::FromResult(); }
};

// Hears the phone's answer.
class AppSetDataReceiver : public engine::Component {
 public:
  base::Event<const std::string&> receivedAppSetId;
  void OnCompleted(std::string appSetId) { receivedAppSetId(appSetId); }
};
BOOST_DESCRIBE_STRUCT(AppSetDataReceiver, (engine::Component), ())

// Asks the phone until it has answered once. Who comes meanwhile waits for the same answer.
class AndroidAppSetDataProvider final : public IAppSetIdProvider {
 public:
  static constexpr const char* ReceiverName = "Host_AppSetIdReceiver";

  const std::string& AppSetId() const { return appSetId_; }
  base::Task<std::string> GetAppSetId() override;

 private:
  base::Task<std::string> Fetch();

  std::string appSetId_;
  std::optional<base::Task<std::string>> pending_;
};

}  // namespace liveops::server
