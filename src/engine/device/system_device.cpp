/*
 * Fills the facts from the system's files, environment and network list. What stays the same is
 * read once in the constructor; Facts renews the rest at most once a second of the frames' real
 * time, and leaves the battery to a worker whose answer a later call picks up. Missing files end
 * in fallback values. The clipboard goes through SDL while its video runs, and web pages through
 * the desktop's opener.
 */
#include "engine/device/system_device.h"

#include <SDL2/SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <initializer_list>
#include <memory>
#include <optional>
#include <sstream>
#include <system_error>
#include <tuple>

#include "base/attempt.h"
#include "base/context.h"
#include "base/number_format.h"
#include "base/record_json.h"
#include "base/waits.h"
#include "engine/storage/files.h"

namespace engine {

namespace {

// The try around the whole function also covers ReadFile. A missing or empty file, or one that
// begins with a line break, gives otherwise; without any line break the whole text is the line, as
// find then returns npos.
std::string FirstLine(const std::filesystem::path& path, std::string otherwise) try {
  const auto text = ReadFile(path);
  return text && !text->empty() && text->front() != '\n' ? text->substr(0, text->find('\n')) : otherwise;
} catch (const std::filesystem::filesystem_error&) {  // a folder, or a device that has nothing to say
  return otherwise;
}

std::string OperatingSystem() {
  const std::string text = ReadFile("/etc/os-release").value_or("");
  constexpr std::string_view key = "PRETTY_NAME=\"";
  const auto start = text.find(key);
  if (start == text.npos) return SDL_GetPlatform();
  const auto name = text.substr(start + key.size());
  return name.substr(0, name.find('"'));
}

// "Europe/Berlin"
std::string TimeZoneName() {
  const char* chosen = std::getenv("TZ");
  if (chosen && *chosen) return chosen;
  constexpr std::string_view folder = "zoneinfo/";
  std::error_code none;
  // A link to /usr/share/zoneinfo/Europe/Berlin gives Europe/Berlin. If the file is no link, the
  // error code keeps this from throwing and the path is empty, which leads on to /etc/timezone.
  const auto file = std::filesystem::read_symlink("/etc/localtime", none).native();
  const auto start = file.find(folder);
  return start == file.npos ? FirstLine("/etc/timezone", "Etc/UTC") : file.substr(start + folder.size());
}

std::string UniqueId(const std::filesystem::path& file) {
  if (auto known = FirstLine(file, ""); !known.empty()) return known;
  auto id = base::Context::Current().Randomness().NextId();
  base::Attempt("keeping the device's id", [&] { WriteFileAtomically(file, id); });
  return id;
}

std::int64_t UsedMemory() {
  std::istringstream pages(ReadFile("/proc/self/statm").value_or(""));
  std::int64_t all = 0, used = 0;
  // The second number counts the pages in memory: 3000 of 4096 bytes are 12,288,000 bytes. If it
  // can't be read, used is 0.
  pages >> all >> used;
  return used * sysconf(_SC_PAGESIZE);
}

// "de_AT" of "de_AT.UTF-8" or "de_AT:en", from the first variable that has one.
std::string LanguageIn(std::initializer_list<const char*> variables) {
  // A variable that is empty or starts with one of the separators has size 0 and leaves the word
  // to the next.
  for (const char* variable : variables)
    if (const char* value = std::getenv(variable))
      if (const auto size = std::strcspn(value, ":.@")) return {value, size};
  return "C";
}

Reachability ReadReachability() {
  ifaddrs* first = nullptr;
  if (getifaddrs(&first) != 0) return Reachability::None;
  auto reachability = Reachability::None;
  for (const auto* network = first; network; network = network->ifa_next) {
    const bool isInUse = (network->ifa_flags & IFF_RUNNING) && !(network->ifa_flags & IFF_LOOPBACK);
    const int family = network->ifa_addr ? network->ifa_addr->sa_family : AF_UNSPEC;
    if (!isInUse || (family != AF_INET && family != AF_INET6)) continue;
    const std::string_view name = network->ifa_name;
    const bool isCarrier = name.starts_with("ww") || name.starts_with("ppp");  // mobile modems
    // A local network outranks a carrier in whichever order they come: wwan0 then wlan0 ends as
    // LocalNetwork, and so does wlan0 then wwan0.
    if (!isCarrier) reachability = Reachability::LocalNetwork;
    if (isCarrier && reachability == Reachability::None) reachability = Reachability::CarrierNetwork;
  }
  freeifaddrs(first);
  return reachability;
}

}  // namespace

// As for all programs here: the first that is set names the language, LANGUAGE those that its reader prefers
// ("de_AT:en"). That one says nothing where the system has no language of its own. SDL knows only LANG.
std::string SystemLanguage() {
  std::string language = LanguageIn({"LC_ALL", "LC_MESSAGES", "LANG"});
  if (language == "C" || language == "POSIX") return "en-US";
  language = LanguageIn({"LANGUAGE", "LC_ALL", "LC_MESSAGES", "LANG"});
  std::ranges::replace(language, '_', '-');
  return language;
}

SystemDevice::SystemDevice(const std::filesystem::path& persistent) {
  facts_.model = FirstLine("/sys/class/dmi/id/product_name", "Computer");
  facts_.manufacturer = FirstLine("/sys/class/dmi/id/sys_vendor", "Unknown");
  facts_.uniqueId = UniqueId(persistent / "device_id");
  facts_.operatingSystem = OperatingSystem();
  facts_.systemLanguage = SystemLanguage();
  facts_.memoryMegabytes = SDL_GetSystemRAM();
  facts_.processorCount = SDL_GetCPUCount();
}

DeviceFacts& SystemDevice::Facts() {
  const double now = base::Context::Current().Frames().realTime;
  // Some computers need longer than a frame to ask their battery.
  const bool hasAnswered = battery_.IsCompleted();
  // One look at the task serves both uses. Asked again below, it might have finished in between,
  // and the new request would replace an answer that nobody had read. The first call takes the
  // unknown -1 that battery_ starts with; while a worker is busy, the last values stay.
  if (hasAnswered) std::tie(facts_.batteryLevel, facts_.batteryStatus) = battery_.Result();
  if (readAt_ < 0 || now >= readAt_ + 1) {
    readAt_ = now;
    facts_.timeZone = TimeZoneName();
    facts_.usedMemoryBytes = UsedMemory();
    facts_.reachability = ReadReachability();
    if (hasAnswered) battery_ = base::RunOnWorker(&ReadBattery);
  }
  return facts_;
}

SystemDevice::Battery SystemDevice::ReadBattery() {
  std::error_code none;
  for (const auto& supply : std::filesystem::directory_iterator("/sys/class/power_supply", none)) {
    if (FirstLine(supply.path() / "type", "") != "Battery") continue;
    // The question mark is no number, so a battery without a readable capacity is passed over for
    // the next. A capacity of 85 becomes 0.85.
    const auto level = base::ReadText<float>(FirstLine(supply.path() / "capacity", "?"));
    if (!level) continue;
    const auto status = FirstLine(supply.path() / "status", "");
    // The system writes this status with a space, which no name in the enum has.
    return {level.value / 100, status == "Not charging"
                                   ? BatteryStatus::NotCharging
                                   : base::EnumFromText<BatteryStatus>(status).value_or(BatteryStatus::Unknown)};
  }
  return {-1, BatteryStatus::Unknown};
}

std::string SystemDevice::Clipboard() const {
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return Device::Clipboard();
  const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), &SDL_free);
  return text ? text.get() : "";
}

void SystemDevice::SetClipboard(std::string text) {
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
  Device::SetClipboard(std::move(text));
}

// Hands the address to the desktop's opener, through a shell that ends at once: nobody waits for the browser. SDL would
// copy the whole game to start another program, and hold it up for some frames.
void SystemDevice::Show(const std::string& url) {
  Detach(base::RunOnWorker([url = url]() mutable {
    // The address comes in as $0 between quotes, so the shell doesn't take characters such as & or
    // ; in it for its own. The last & puts the opener in the background.
    char shell[] = "sh", option[] = "-c", script[] = "xdg-open \"$0\" >/dev/null 2>&1 &";
    char* arguments[] = {shell, option, script, url.data(), nullptr};
    pid_t process = 0;
    if (const int error = posix_spawnp(&process, shell, nullptr, nullptr, arguments, environ))
      throw std::system_error(error, std::generic_category(), "can't open " + url);
    // The shell is collected, or it would stay behind as a zombie.
    waitpid(process, nullptr, 0);
  }));
}

}  // namespace engine
