/*
 * Answers from the running computer: memory and process times from the system, dialogs through
 * SDL, options from the program's arguments. UseSystemPlugins sets these over the simulations;
 * what it doesn't set stays simulated. Dialogs are posted rather than shown at once, and their
 * result goes out through SimulatedNativePopup::Answer.
 */
#include "engine/device/system_plugins.h"

#include <SDL2/SDL.h>
#include <time.h>
#include <unistd.h>

#include <cstdlib>
#include <sstream>
#include <string>
#include <utility>

#include "base/context.h"
#include "engine/device/simulated_plugins.h"
#include "engine/storage/files.h"

namespace engine {

namespace {

class SystemMemory final : public IMemoryPlugin {
  NativeMemoryInfo GetMemoryInfo() override {
    const std::string lines = ReadFile("/proc/meminfo").value_or("");
    const std::int64_t all = Find("MemTotal:", lines), available = Find("MemAvailable:", lines);
    // Low means under a twentieth: of 8000 MB, less than 400. When nothing could be read both are
    // 0, and that isn't low.
    return {all, available, available < all / 20};
  }
  static std::int64_t Find(std::string_view name, const std::string& lines) {
    const auto start = lines.find(name);
    return start == lines.npos ? 0 : std::strtoll(&lines[start + name.size()], nullptr, 10) * 1024;
  }
};

class SystemStartupTime final : public IStartupTimePlugin {
  std::int64_t GetElapsedTimeSinceInitMs() override { return Now() - made_; }
  std::int64_t GetElapsedTimeSinceProcessStartMs() override { return Now() - started_; }

  // Since the computer was started, which is also what the system counts a process's start from.
  static std::int64_t Now() {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return std::int64_t(now.tv_sec) * 1000 + now.tv_nsec / 1'000'000;
  }
  static std::int64_t ProcessStart() {
    const std::string text = ReadFile("/proc/self/stat").value_or("");
    std::istringstream fields(text.substr(text.rfind(')') + 1));  // the name before may hold spaces
    std::string field;
    // Behind the name comes field 3, so 19 reads pass fields 3 to 21 and the next is 22, the start
    // in clock ticks: at 100 a second, 12345 ticks are 123450 ms.
    for (int i = 3; i < 22; ++i) fields >> field;
    std::int64_t ticks = 0;
    // Without a start to read, the count begins now.
    return fields >> ticks ? ticks * 1000 / sysconf(_SC_CLK_TCK) : Now();
  }

  std::int64_t made_ = Now();
  std::int64_t started_ = ProcessStart();
};

// A dialog of the desktop. It holds up the frames, as it should: nothing goes on until it is answered.
class SystemNativePopup final : public INativePopupPlugin {
  void ShowPopup(std::string title, std::string message, std::string yes, std::optional<std::string> no) override {
    base::Context::Current().Post([title = std::move(title), message = std::move(message), yes = std::move(yes),
                                   no = std::move(no)] { SimulatedNativePopup::Answer(Ask(title, message, yes, no)); });
  }

  static bool Ask(const std::string& title, const std::string& message, const std::string& yes,
                  const std::optional<std::string>& no) {
    constexpr int yesId = 1, noId = 0;
    const SDL_MessageBoxButtonData buttons[] = {{SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT, yesId, yes.c_str()},
                                                {SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT, noId, no ? no->c_str() : ""}};
    SDL_MessageBoxData box{};
    box.title = title.c_str();
    box.message = message.c_str();
    box.numbuttons = no ? 2 : 1;
    box.buttons = buttons;
    int pressed = yesId;
    const bool wasShown = HasScreen() && SDL_ShowMessageBox(&box, &pressed) == 0;
    // A dialog that couldn't be shown counts as yes, and so does one with a single button however
    // it was closed. With two buttons, closing it without pressing either leaves a value other
    // than yesId, which is no.
    return !wasShown || !no || pressed == yesId;
  }

  static bool HasScreen() {
    const char* driver = SDL_GetCurrentVideoDriver();
    return driver && std::string_view(driver) != "offscreen" && std::string_view(driver) != "dummy";
  }
};

}  // namespace

// The arguments --level 3 --fast give level the value 3 and fast an empty one; --a=b=c gives a the
// value b=c, as the first sign divides. Words that are neither an option nor its value are passed
// over, and a repeated name keeps its last value.
std::shared_ptr<ICommandLinePlugin> ReadCommandLine(std::span<char* const> arguments) {
  auto commandLine = std::make_shared<SimulatedCommandLine>();
  for (std::size_t i = 0; i < arguments.size(); ++i) {
    std::string_view option = arguments[i];
    if (!option.starts_with("--")) continue;
    option.remove_prefix(2);
    if (const auto sign = option.find('='); sign != option.npos) {
      commandLine->options[std::string(option.substr(0, sign))] = option.substr(sign + 1);
    } else {
      const bool hasValue = i + 1 < arguments.size() && !std::string_view(arguments[i + 1]).starts_with("--");
      commandLine->options[std::string(option)] = hasValue ? arguments[++i] : "";
    }
  }
  return commandLine;
}

void UseSystemPlugins(Plugins& plugins, std::span<char* const> arguments) {
  plugins.Set(ReadCommandLine(arguments));
  // The interface is named because Set files a plug-in under its template type: left to be deduced
  // it would be SystemMemory, and Get<IMemoryPlugin> would still return the simulation.
  plugins.Set<IMemoryPlugin>(std::make_shared<SystemMemory>());
  plugins.Set<IStartupTimePlugin>(std::make_shared<SystemStartupTime>());
  plugins.Set<INativePopupPlugin>(std::make_shared<SystemNativePopup>());
}

}  // namespace engine
