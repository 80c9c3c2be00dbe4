/*
 * Gives each interface its simulation, which answers from plain fields, the device in the context
 * or the frames' time. Popups and reviews are noted first and then answered through
 * Engine::SendMessage. That only posts the message, so the caller gets it after its own call has
 * returned.
 */
#include "engine/device/simulated_plugins.h"

#include "base/context.h"
#include "engine/device/device.h"
#include "engine/engine.h"

namespace engine {

std::shared_ptr<ICommandLinePlugin> ICommandLinePlugin::Simulated() { return std::make_shared<SimulatedCommandLine>(); }
std::shared_ptr<ILanguageCodePlugin> ILanguageCodePlugin::Simulated() {
  return std::make_shared<SimulatedLanguageCode>();
}
std::shared_ptr<IMemoryPlugin> IMemoryPlugin::Simulated() { return std::make_shared<SimulatedMemory>(); }
std::shared_ptr<IStartupTimePlugin> IStartupTimePlugin::Simulated() { return std::make_shared<SimulatedStartupTime>(); }
std::shared_ptr<ILogPlugin> ILogPlugin::Simulated() { return std::make_shared<SimulatedLog>(); }
std::shared_ptr<INativePopupPlugin> INativePopupPlugin::Simulated() { return std::make_shared<SimulatedNativePopup>(); }
std::shared_ptr<IReviewPlugin> IReviewPlugin::Simulated() { return std::make_shared<SimulatedReview>(); }

std::optional<std::string> SimulatedCommandLine::Get(std::string_view name) {
  // The map compares with std::less<>, so a string_view finds its option without a string being
  // made.
  const auto found = options.find(name);
  return found == options.end() ? std::nullopt : std::optional(found->second);
}

std::string SimulatedLanguageCode::GetDefaultLocale() {
  return base::Context::Current().Get<Device>().Facts().systemLanguage;
}

std::int64_t SimulatedStartupTime::GetElapsedTimeSinceInitMs() {
  // Seconds become whole milliseconds, cut off: 1.2345 gives 1234.
  return std::int64_t(base::Context::Current().Frames().realTime * 1000);
}
std::int64_t SimulatedStartupTime::GetElapsedTimeSinceProcessStartMs() { return GetElapsedTimeSinceInitMs(); }

void SimulatedNativePopup::ShowPopup(std::string title, std::string message, std::string yes,
                                     std::optional<std::string> no) {
  shown.push_back({std::move(title), std::move(message), std::move(yes), std::move(no)});
  // The popup is in shown before its answer is sent, so whoever handles the message finds it
  // there.
  if (answer) Answer(*answer);
}

void SimulatedNativePopup::Answer(bool isYes) {
  Engine::Current().SendMessage("NativePopupAndroidCallback", isYes ? "OnOkAction" : "OnCancelAction", "");
}

void SimulatedReview::RequestReview(std::string object, std::string operation) {
  ++requests;
  Engine::Current().SendMessage(std::move(object), std::move(operation), "");
}

}  // namespace engine
