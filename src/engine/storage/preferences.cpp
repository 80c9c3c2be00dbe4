#include "engine/storage/preferences.h"

#include <cstdint>
#include <mutex>
#include <utility>

#include "base/json.h"
#include "base/waits.h"
#include "engine/storage/files.h"

namespace base {

template <>
struct JsonForm<engine::MemoryPreferences::Value> {
  static void Write(const engine::MemoryPreferences::Value& value, Json& json, const JsonWriter& writer) {
    std::visit([&](const auto& held) { writer.Write(held, json); }, value);
  }
  static void Read(engine::MemoryPreferences::Value& value, const Json& json, JsonReader& reader) {
    if (json.is_string()) {
      reader.Read(value.emplace<std::string>(), json);
    } else if (json.is_number_float()) {
      reader.Read(value.emplace<float>(), json);
    } else {
      reader.Read(value.emplace<std::int32_t>(), json);
    }
  }
};

}  // namespace base

namespace engine {

// Written by several threads, but never an older snapshot after a newer one.
class Preferences::File {
 public:
  explicit File(std::filesystem::path path) : path_(std::move(path)) {}

  Values Read() const { return std::filesystem::exists(path_) ? ReadJson<Values>(path_) : Values{}; }

  // `age` counts the changes up to the snapshot.
  void Write(const Values& snapshot, std::uint64_t age) {
    const std::lock_guard lock(mutex_);
    if (age <= written_) return;
    WriteFileAtomically(path_, base::WriteText(snapshot));
    written_ = age;
  }

 private:
  std::filesystem::path path_;
  std::mutex mutex_;
  std::uint64_t written_ = 0;
};

Preferences::Preferences(std::filesystem::path file) : file_(std::make_shared<File>(std::move(file))) {
  values_ = file_->Read();
}

Preferences::~Preferences() { Save(); }

void Preferences::Save() {
  try {
    file_->Write(values_, changes_);
  } catch (...) {
    base::Context::Current().Log().Exception(std::current_exception(), "saving the preferences");
  }
}

void Preferences::Changed() {
  ++changes_;
  if (!std::exchange(isWaiting_, true)) base::Detach(SaveAtEndOfFrame(self_));
}

base::Task<> Preferences::SaveAtEndOfFrame(std::weak_ptr<Preferences*> preferences) {
  co_await base::EndOfFrame();
  const auto found = preferences.lock();
  if (!found) co_return;
  auto& self = **found;
  self.isWaiting_ = false;
  base::Detach(base::RunOnWorker(
      [file = self.file_, snapshot = self.values_, age = self.changes_] { file->Write(snapshot, age); }));
}

}  // namespace engine
