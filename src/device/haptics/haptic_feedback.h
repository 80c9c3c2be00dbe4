#pragma once
#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "foundation/i_data_source.h"
#include "foundation/i_logger.h"
#include "sdk/haptics.h"

namespace device {

using sdk::HapticType;

// A pattern that the device has learnt.
class IHapticShape {
 public:
  virtual ~IHapticShape() = default;
};
using HapticShapePtr = std::shared_ptr<const IHapticShape>;

struct NativeCachedShape final : IHapticShape {
  explicit NativeCachedShape(std::int32_t itsId) : id(itsId) {}
  std::int32_t id;
};

// Puts a pattern together, piece by piece: milliseconds, and strengths from 0 to 1.
class IShapeBuilder {
 public:
  virtual ~IShapeBuilder() = default;
  virtual IShapeBuilder& Buzz(std::int32_t duration, float scale) = 0;
  virtual IShapeBuilder& Ramp(std::int32_t duration, float startScale, float targetScale) = 0;
  // From where the last piece ended.
  virtual IShapeBuilder& Ramp(std::int32_t duration, float targetScale) = 0;
  virtual IShapeBuilder& Pause(std::int32_t duration) = 0;
  // Teaches it to the device and begins anew.
  virtual HapticShapePtr Register() = 0;
};

// What this device can let its owner feel.
class IHapticFeedback {
 public:
  virtual ~IHapticFeedback() = default;

  // Stored. Setting it stops whatever vibrates.
  virtual bool HapticFeedbackEnabled() const = 0;
  virtual void SetHapticFeedbackEnabled(bool isEnabled) = 0;
  virtual bool IsHapticSupported() const = 0;
  virtual bool IsHapticAmplitudeSupported() const = 0;
  virtual bool IsHapticUiSupported() const = 0;

  virtual void Trigger(HapticType hapticType) = 0;
  virtual void TriggerRaw(std::int32_t duration, float scale) = 0;
  virtual void TriggerShape(const IHapticShape& shape) = 0;
  virtual void StopAll() = 0;
  // There is one builder: finish a pattern before you begin the next or call TriggerRaw.
  virtual IShapeBuilder& BuildNewShape() = 0;
};

struct HostHapticFeedbackData {
  bool hapticFeedbackEnabled = true;
};
BOOST_DESCRIBE_STRUCT(HostHapticFeedbackData, (), (hapticFeedbackEnabled))

// What the service needs from the app: a log and a place for its switch.
class HostHapticFeedbackProxy {
 public:
  using DataSource = foundation::IMutableDataSource<HostHapticFeedbackData>;
  static constexpr auto DataPath = "HapticFeedback/HapticFeedbackData.json";

  HostHapticFeedbackProxy(foundation::ILoggerFactory& loggerFactory, DataSource& dataSource);

  // Null while that level is off.
  foundation::ILogHandler* InfoLogger() const { return logger_.Info(); }
  foundation::ILogHandler* WarningLogger() const { return logger_.Warning(); }
  const HostHapticFeedbackData& GetData() const { return data_; }
  void SetData(const HostHapticFeedbackData& data);

 private:
  foundation::ILogger& logger_;
  DataSource& dataSource_;
  HostHapticFeedbackData data_;
};

// Which devices can be believed, and what the others get.
struct HapticFeedbackConfig {
  enum class Fallback { OnOffSimulation, ShortBuzz, None };
  BOOST_DESCRIBE_NESTED_ENUM(Fallback, OnOffSimulation, ShortBuzz, None)

  std::vector<std::string> excludedManufacturers;
  std::vector<std::string> trustedDevices;  // models, whoever made them
  Fallback fallback = Fallback::OnOffSimulation;
};
BOOST_DESCRIBE_STRUCT(HapticFeedbackConfig, (), (excludedManufacturers, trustedDevices, fallback))

struct HapticFeedbackFactory {
  // The best that this device can do. The proxy must outlive it.
  static std::unique_ptr<IHapticFeedback> Create(HostHapticFeedbackProxy& proxy);
};

}  // namespace device
