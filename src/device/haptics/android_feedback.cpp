/*
 * Decides once, in HapticFeedbackFactory::Create, how an Android device will vibrate, and then
 * plays through the parts it chose. The config and the native wrapper lead either to NoFeedback or
 * to an AndroidFeedback that owns a shape builder and a way to play the common kinds. That one
 * builder serves the fallback patterns, raw buzzes and the patterns of callers, so it is reset
 * before each new use. Triggers first ask the switch kept in the proxy, while stopping does not.
 */
#include "device/haptics/android_feedback.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>

#include "base/context.h"
#include "base/number_format.h"
#include "engine/device/device.h"
#include "engine/device/plugins.h"
#include "foundation/data/resource_data_sources.h"

namespace device {

namespace {

using Fallback = HapticFeedbackConfig::Fallback;

void Log(foundation::ILogHandler* log, const std::string& message) {
  if (log) log->Log("[QLXSDK][Haptic] " + message);
}

// A trusted model overrules an excluded maker: with maker A excluded and model B trusted, B by A
// passes and A's other models do not. A maker that is not excluded passes with any model. In
// Create the answer only takes amplitude away, so a device that fails may still vibrate through a
// fallback.
bool IsValidDevice(const HapticFeedbackConfig& config, const std::string& manufacturer, const std::string& device,
                   const HostHapticFeedbackProxy& proxy) {
  const auto has = [](const auto& list, const std::string& name) {
    return std::ranges::find(list, name) != list.end();
  };
  Log(proxy.InfoLogger(), "Manufacturer: " + manufacturer + ", device: " + device);
  const bool isExcluded = has(config.excludedManufacturers, manufacturer);
  if (isExcluded) Log(proxy.InfoLogger(), "Manufacturer is not valid");
  const bool isValid = !isExcluded || has(config.trustedDevices, device);
  Log(proxy.InfoLogger(), isValid ? "Device is trusted" : "Device is not trusted");
  return isValid;
}

std::unique_ptr<BaseShapeBuilder> ChooseBuilder(sdk::IAndroidNativeWrapper& wrapper, bool hasAmplitude,
                                                Fallback fallback, const HostHapticFeedbackProxy& proxy) {
  if (hasAmplitude) {
    Log(proxy.InfoLogger(), "Using vibration with amplitude");
    return std::make_unique<ShapeBuilderAmplitude>(wrapper);
  }
  if (fallback == Fallback::ShortBuzz) {
    Log(proxy.InfoLogger(), "Using short buzz as fallback");
    return std::make_unique<ShapeBuilderShortBuzz>(wrapper);
  }
  // None arrives here when the device reports amplitude but is not trusted, since Create has
  // already answered None without amplitude with NoFeedback. It then shares the on-off builder
  // with OnOffSimulation.
  Log(proxy.InfoLogger(), fallback == Fallback::None ? "Using vibration without amplitude (default fallback)"
                                                     : "Using On-Off simulation as fallback");
  return std::make_unique<ShapeBuilderOffOnIntervals>(wrapper);
}

std::unique_ptr<IAndroidUiHaptic> ChooseUiHaptic(sdk::IAndroidNativeWrapper& wrapper, bool hasAmplitude,
                                                 BaseShapeBuilder& builder, const HostHapticFeedbackProxy& proxy) {
  constexpr int firstGoodApiLevel = 30;
  // hasAmplitude is already false for a device that is not trusted, so such a device gets the
  // fallback at any API level.
  if (hasAmplitude && wrapper.ApiLevel() >= firstGoodApiLevel) {
    Log(proxy.InfoLogger(), "Using UI haptics");
    return std::make_unique<AndroidUiHaptic>(wrapper);
  }
  Log(proxy.InfoLogger(), "Using UI haptics fallback");
  return std::make_unique<AndroidUiHapticFallback>(wrapper, builder);
}

}  // namespace

std::unique_ptr<IHapticFeedback> HapticFeedbackFactory::Create(HostHapticFeedbackProxy& proxy) {
  auto& context = base::Context::Current();
  auto& wrapper = context.Get<engine::Plugins>().Get<sdk::IAndroidNativeWrapper>();
  const auto config = foundation::ResourcesDataSource<HapticFeedbackConfig>("HapticFeedbackConfig").Load().result;
  const bool isValid =
      IsValidDevice(config, wrapper.Manufacturer(), context.Get<engine::Device>().Facts().model, proxy);
  if (!wrapper.IsHapticSupported()) {
    Log(proxy.InfoLogger(), "There is no support haptic feedback");
    return std::make_unique<NoFeedback>(proxy);
  }
  if (!wrapper.IsAmplitudeSupported() && config.fallback == Fallback::None) {
    Log(proxy.InfoLogger(), "Amplitude is not supported, and fallback was set to None. So: NoFeedback");
    return std::make_unique<NoFeedback>(proxy);
  }
  const bool hasAmplitude = isValid && wrapper.IsAmplitudeSupported();
  auto builder = ChooseBuilder(wrapper, hasAmplitude, config.fallback, proxy);
  // The builder must exist by now, because the fallback registers its patterns through it while
  // being constructed. It keeps no reference to it, and the builder then moves on into
  // AndroidFeedback.
  auto uiHaptic = ChooseUiHaptic(wrapper, hasAmplitude, *builder, proxy);
  return std::make_unique<AndroidFeedback>(proxy, wrapper, std::move(builder), std::move(uiHaptic));
}

HostHapticFeedbackProxy::HostHapticFeedbackProxy(foundation::ILoggerFactory& loggerFactory, DataSource& dataSource)
    : logger_(loggerFactory.GetLogger<HostHapticFeedbackProxy>()), dataSource_(dataSource) {
  const auto loaded = dataSource.Load();
  // Taken even after an error, so data_ is then whatever the source gave as its result.
  data_ = loaded.result;
  if (auto* log = loaded.IsError() ? logger_.Error() : nullptr)
    log->Log("Failed to load haptic feedback data from storage. Error code: " + std::to_string(loaded.errorCode));
}

void HostHapticFeedbackProxy::SetData(const HostHapticFeedbackData& data) {
  data_ = data;
  dataSource_.Save(data_);
}

// Registers its patterns once, so that a trigger only has to look up an id. The four touches
// differ in strength alone, and the builder decides what becomes of that: ShapeBuilderShortBuzz
// gives all four the same timings.
AndroidUiHapticFallback::AndroidUiHapticFallback(sdk::IAndroidNativeWrapper& wrapper, BaseShapeBuilder& builder)
    : wrapper_(wrapper) {
  const std::pair<HapticType, float> touches[] = {{HapticType::Selection, 0.4f},
                                                  {HapticType::ImpactLight, 0.6f},
                                                  {HapticType::ImpactMedium, 0.8f},
                                                  {HapticType::ImpactHeavy, 1.0f}};
  for (const auto& [type, scale] : touches) {
    builder.Reset();
    shapes_[type] = builder.Buzz(100, scale).Register();
  }
  builder.Reset();
  const auto twice = builder.Buzz(100, 1).Pause(50).Buzz(100, 1).Register();
  // The three outcomes share one registered shape and so feel alike.
  for (const auto type : {HapticType::Success, HapticType::Warning, HapticType::Failure}) shapes_[type] = twice;
}

void AndroidUiHapticFallback::TriggerHaptic(HapticType type) {
  const auto shape = shapes_.find(type);
  // A type without a pattern plays nothing. The static_cast relies on BaseShapeBuilder::Register,
  // which makes a NativeCachedShape.
  if (shape != shapes_.end()) wrapper_.TriggerShape(static_cast<const NativeCachedShape&>(*shape->second).id);
}

AndroidFeedback::AndroidFeedback(HostHapticFeedbackProxy& proxy, sdk::IAndroidNativeWrapper& wrapper,
                                 std::unique_ptr<BaseShapeBuilder> builder, std::unique_ptr<IAndroidUiHaptic> uiHaptic)
    : proxy_(proxy), wrapper_(wrapper), builder_(std::move(builder)), uiHaptic_(std::move(uiHaptic)) {}

void AndroidFeedback::SetHapticFeedbackEnabled(bool isEnabled) {
  proxy_.SetData({isEnabled});
  StopAll();
}

void AndroidFeedback::Trigger(HapticType hapticType) {
  if (HapticFeedbackEnabled()) uiHaptic_->TriggerHaptic(hapticType);
}

void AndroidFeedback::TriggerRaw(std::int32_t duration, float scale) {
  if (HapticFeedbackEnabled()) builder_->TriggerRaw(duration, scale);
}

void AndroidFeedback::TriggerShape(const IHapticShape& shape) {
  // A shape of another kind, such as the plain one that NoFeedback hands out, has no id: the cast
  // gives null and nothing plays.
  const auto* cached = dynamic_cast<const NativeCachedShape*>(&shape);
  if (cached && HapticFeedbackEnabled()) wrapper_.TriggerShape(cached->id);
}

IShapeBuilder& AndroidFeedback::BuildNewShape() {
  // Drops pieces that were added but never registered, or they would begin the new pattern.
  builder_->Reset();
  return *builder_;
}

void NoFeedback::SetHapticFeedbackEnabled(bool isEnabled) {
  Log(proxy_.WarningLogger(), "Setting haptics to " + base::BoolText(isEnabled) + ", but feedback is not supported");
}

}  // namespace device
