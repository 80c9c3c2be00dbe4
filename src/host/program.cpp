#include "host/program.h"

#include <algorithm>
#include <chrono>
#include <stdexcept>
#include <thread>

#include "backend/door.h"
#include "engine/device/system_device.h"
#include "engine/i_preferences.h"
#include "engine/services.h"
#include "engine/texts/texts.h"
#include "engine/web/web.h"
#include "foundation/app/command_line.h"
#include "foundation/app/system_date_time_provider.h"
#include "foundation/data/data_source_overrides.h"
#include "host/host.h"
#include "host/register_components.h"
#include "table/card_faces.h"

namespace host {
namespace {

// Whoever closes the game and opens it again is faster than a slow disk, or a sound server that hangs: main() gives up
// on that one a second earlier.
constexpr std::chrono::seconds patience(3);

// The player waits for the pictures: every core helps to make them.
base::ContextOptions WithAllCores(base::ContextOptions options) {
  if (options.workers) options.workers = std::max(options.workers, std::thread::hardware_concurrency());
  return options;
}

// The game's servers are in the program itself, or where its option says. Others have them send all advertisements, or
// ask for notifications.
void OpenDoor(const engine::Folders& folders) {
  auto& context = base::Context::Current();
  const auto& dates = context.Get<foundation::SystemDateTimeProvider>();
  context.Set<engine::IWeb>(std::make_shared<backend::Door>(
      context.Get<engine::Web>(),
      std::make_shared<backend::Server>(
          backend::Options{.assets = folders.assets,
                           .ads = foundation::CommandLine::Get("ads"),
                           .asksForNotifications = foundation::CommandLine::Get("notifications").has_value()}),
      [&dates] { return dates.UtcNow(); }, foundation::CommandLine::Get("server").value_or("")));
}

std::string AlreadyOpen(const std::filesystem::path& itsTexts) {
  engine::Texts texts(itsTexts);
  texts.SetCurrentLanguage(engine::SystemLanguage());
  return texts.Translate("start.already_open").value();
}

}  // namespace

Program::Program(const engine::Folders& folders, std::span<char* const> arguments,
                 std::unique_ptr<engine::IDisplay> display, base::ContextOptions options)
    : lock_(folders.persistent, patience), context_(WithAllCores(std::move(options))) {
  if (folders.assets.empty())
    throw std::runtime_error("The game's pictures, texts and sounds (the folder \"assets\") are missing.");
  if (lock_.IsTaken()) throw std::runtime_error(AlreadyOpen(folders.assets / "texts"));
  context_.Log().EchoTo(true);
  engine::ProvideServices(folders, arguments);
  OpenDoor(folders);
  engine_ = std::make_unique<engine::Engine>(engine::EngineOptions{folders.assets, std::move(display)});
  engine::JoinServices(*engine_);
  foundation::DataSourceOverridesRepository::Instance();
  RegisterComponents(engine_->Types());
  table::AddCardFaces(engine_->Graphics().Art(), folders.assets / "art");
  engine::Instantiate("FirstScene", engine_->Scene().Root());
}

void Program::End() {
  engine_->Shutdown();
  context_.Get<engine::IPreferences>().Save();
}

// The services go after the last component and the last flow that use them.
Program::~Program() {
  End();
  context_.DropWaits();
  context_.Set(std::shared_ptr<Host>());
}

}  // namespace host
