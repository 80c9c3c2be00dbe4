#include "engine/storage/preferences.h"

#include <cstdint>
#include <string>
#include <system_error>
#include <utility>

#include "base/attempt.h"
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

// Whoever writes is alone with it: the writer sees to that.
class Preferences::File {
 public:
  explicit File(std::filesystem::path path) : path_(std::move(path)) {}

  // Only who has no file is new here. One that makes no sense is kept for whoever can still rescue something.
  Values Read() {
    if (IsMissing(path_)) return {};
    auto [values, problems] = base::ReadText<Values>(Content());
    if (!problems.empty()) TellProblem(path_, base::TextOf(problems));
    if (!problems.empty() && values.empty()) PutAside();
    return std::move(values);
  }

  // `age` counts the changes up to the snapshot.
  void Write(const Values& snapshot, std::uint64_t age) {
    if (age <= written_ || isReadOnly_) return;
    WriteFileAtomically(path_, base::WriteText(snapshot), SafeFrom::PowerFailure);
    written_ = age;
  }

 private:
  // Nothing if it can't be read.
  std::string Content() const {
    try {
      return ReadFile(path_).value_or("");
    } catch (const std::exception&) {
      return "";
    }
  }

  // Never over an earlier one.
  void PutAside() {
    std::error_code error;
    std::filesystem::path aside;
    int number = 0;
    do aside = path_.string() + ".unreadable" + std::to_string(++number);
    while (std::filesystem::exists(aside, error));
    std::filesystem::rename(path_, aside, error);
    isReadOnly_ = bool(error);
    TellProblem(path_,
                isReadOnly_ ? "it can't be put aside, so this run keeps nothing" : "it is now " + aside.string());
  }

  std::filesystem::path path_;
  std::uint64_t written_ = 0;
  bool isReadOnly_ = false;
};

Preferences::Preferences(std::filesystem::path file) : file_(std::make_shared<File>(std::move(file))) {
  values_ = file_->Read();
}

Preferences::~Preferences() { Save(); }

// Through the writer: a worker may still try again what has just failed.
void Preferences::Save() { writer_.WriteNow(Snapshot()); }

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
  self.writer_.Write(self.Snapshot());
}

BackgroundWriter::Writing Preferences::Snapshot() const {
  return [file = file_, values = values_, age = changes_] { file->Write(values, age); };
}

}  // namespace engine
