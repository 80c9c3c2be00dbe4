/*
 * Reads, replaces and deletes text files, and turns failures on the way into error codes. Read,
 * Write and Delete pass their work to Try, which holds the object's mutex meanwhile. The two data
 * sources here and in the header build on that: they add defaults for loading and an event after a
 * successful save.
 */
#include "foundation/data/file_data_source.h"

#include <stdexcept>
#include <utility>

#include "base/attempt.h"
#include "engine/storage/folders.h"

namespace foundation {

// The mutex isn't recursive: an action must not call Read, Write or Delete of the same object.
template <class Action>
std::int32_t TextFile::Try(const Action& action) const {
  const std::lock_guard lock(mutex_);
  return base::Attempt(path_.native(), action) ? ErrorCode::None : ErrorCode::FileSystemError;
}

ActionResult<std::optional<std::string>> TextFile::Read() const {
  ActionResult<std::optional<std::string>> result;
  // Asked before Try, so that an absent file doesn't count as an error.
  if (engine::IsMissing(path_)) return result;
  result.errorCode = Try([&] {
    result.result = engine::ReadFile(path_);
    // Thrown inside Try, so that an unreadable file ends as FileSystemError and not as an absent
    // one.
    if (!result.result) throw std::runtime_error("the file can't be read");
    if (result.result->starts_with("\xEF\xBB\xBF")) result.result->erase(0, 3);
  });
  return result;
}

ActionResult<std::optional<std::string>> TextFile::ReadRecord() const {
  auto result = Read();
  // A missing file and a failed read leave here with their own code; "" and " \n" go on to
  // DataSourceEmpty.
  if (!result.result || result.result->find_first_not_of(" \t\r\n\v\f") != std::string::npos) return result;
  base::Context::Current().Log().Exception("Contents of file [" + path_.native() +
                                           "] are invalid (empty or whitespace only)");
  return {std::nullopt, ErrorCode::DataSourceEmpty};
}

ActionResult<> TextFile::Write(std::string_view text) const {
  if (path_.parent_path().empty()) return {ErrorCode::InvalidPath};
  return {Try([&] { Replace(text); })};
}

void TextFile::Replace(std::string_view text, engine::SafeFrom danger) const {
  // The sibling comes first: if this throws, path_ is still untouched.
  engine::WriteFile(Temporary(), text);
  engine::WriteFileAtomically(path_, text, danger);
}

ActionResult<> TextFile::Delete() const {
  if (path_.parent_path().empty()) return {ErrorCode::InvalidPath};
  return {Try([&] {
    // remove doesn't throw for a file that isn't there, so deleting twice is no error.
    std::filesystem::remove(path_);
    std::filesystem::remove(Temporary());
  })};
}

std::filesystem::path PersistentPath(const std::filesystem::path& path) {
  const auto* folders = base::Context::Current().Find<engine::Folders>();
  if (!folders) throw std::logic_error("the program has no folder of its own");
  // The path has to be relative: operator/ lets an absolute one replace the folder.
  return folders->persistent / path;
}

ActionResult<FileRawDataSource::Text> FileRawDataSource::Load() {
  auto [text, errorCode] = file_.Read();
  return {text ? std::move(text) : defaultData_, errorCode};
}

ActionResult<> FileRawDataSource::Save(const Text& text) {
  if (!text) return file_.Delete();
  const auto result = file_.Write(*text);
  // Try has released the mutex by now, so a listener may call Load.
  if (!result.IsError()) updated_(text);
  return result;
}

}  // namespace foundation
