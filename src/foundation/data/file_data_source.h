#pragma once
#include <filesystem>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/storage/background_writer.h"
#include "engine/storage/files.h"
#include "foundation/data/json_serializer.h"
#include "foundation/data/resource_data_sources.h"
#include "foundation/i_data_source.h"

namespace foundation {

// A file that is read and written whole. Whenever the program is killed, the old text is there or the new one. A
// sibling named ".temp" keeps the last text that was to be written.
class TextFile {
 public:
  explicit TextFile(std::filesystem::path path) : path_(std::move(path)) {}

  const std::filesystem::path& Path() const { return path_; }
  // Nothing, and no error, without a file.
  ActionResult<std::optional<std::string>> Read() const;
  // A text without content is an error here.
  ActionResult<std::optional<std::string>> ReadRecord() const;
  ActionResult<> Write(std::string_view text) const;
  ActionResult<> Delete() const;
  // As Write does, but from any thread; throws std::filesystem::filesystem_error.
  void Replace(std::string_view text, engine::SafeFrom danger = engine::SafeFrom::Kill) const;

 private:
  std::filesystem::path Temporary() const { return path_.native() + ".temp"; }
  template <class Action>
  std::int32_t Try(const Action& action) const;

  std::filesystem::path path_;
  mutable std::mutex mutex_;
};

// Where a file of this name lies in the folder that the program keeps for itself.
std::filesystem::path PersistentPath(const std::filesystem::path& path);

// One record in one file. Nothing is kept in memory: each Load reads, each Save writes.
template <class T>
class FileDataSource : public IMutableDataSource<T> {
 public:
  explicit FileDataSource(std::filesystem::path path, T defaultData = {})
      : file_(std::move(path)), defaultData_(std::move(defaultData)) {}

  base::Event<const T&>& Updated() override { return updated_; }

  ActionResult<T> Load() override {
    const auto [text, errorCode] = file_.ReadRecord();
    if (!text) return {defaultData_, errorCode};
    try {
      return {JsonSerializer::FromText<T>(*text)};
    } catch (const JsonError& error) {
      return {defaultData_, TellUnreadable(file_.Path().native(), error)};
    }
  }

  // An absent record takes its file with it, and nobody is told.
  ActionResult<> Save(const T& data) override {
    const auto text = JsonSerializer::ToText(data, true);
    if (text == "null") return file_.Delete();
    const auto result = file_.Write(text);
    if (!result.IsError()) updated_(data);
    return result;
  }

 private:
  TextFile file_;
  T defaultData_;
  base::Event<const T&> updated_;
};

// The same for a text as it is; nothing stands for no file.
class FileRawDataSource : public IMutableDataSource<std::optional<std::string>> {
 public:
  using Text = std::optional<std::string>;

  explicit FileRawDataSource(std::filesystem::path path, Text defaultData = {})
      : file_(std::move(path)), defaultData_(std::move(defaultData)) {}

  base::Event<const Text&>& Updated() override { return updated_; }
  ActionResult<Text> Load() override;
  ActionResult<> Save(const Text& text) override;

 private:
  TextFile file_;
  Text defaultData_;
  base::Event<const Text&> updated_;
};

// The path is relative to the program's own folder: "AppInfo/SessionInfoData.json".
template <class T>
class PersistentDataSource final : public FileDataSource<T> {
 public:
  explicit PersistentDataSource(const std::filesystem::path& path, T defaultData = {})
      : FileDataSource<T>(PersistentPath(path), std::move(defaultData)) {}
};

// For a record that is saved all the time or must not be lost: no frame waits for the disk, which gets the last record
// in the end. What can't be written is only told in the log.
template <class T>
class BackgroundDataSource final : public IMutableDataSource<T> {
 public:
  explicit BackgroundDataSource(const std::filesystem::path& path, T defaultData = {},
                                engine::SafeFrom danger = engine::SafeFrom::Kill)
      : stored_(path, std::move(defaultData)),
        file_(std::make_shared<TextFile>(PersistentPath(path))),
        danger_(danger) {}
  ~BackgroundDataSource() override { writer_.Finish(); }

  base::Event<const T&>& Updated() override { return stored_.Updated(); }
  ActionResult<T> Load() override { return saved_ ? ActionResult<T>{*saved_} : stored_.Load(); }
  ActionResult<> Save(const T& data) override {
    writer_.Write(
        [file = file_, text = JsonSerializer::ToText(data, true), danger = danger_] { file->Replace(text, danger); });
    saved_ = data;
    Updated()(data);
    return {};
  }
  // Ends when all that was saved before is in the file, or with an error: then the next call tries again.
  base::Task<> Written() const { return writer_.Written(); }

 private:
  PersistentDataSource<T> stored_;
  std::shared_ptr<TextFile> file_;
  engine::SafeFrom danger_;
  engine::BackgroundWriter writer_;
  std::optional<T> saved_;
};

class PersistentRawDataSource final : public FileRawDataSource {
 public:
  explicit PersistentRawDataSource(const std::filesystem::path& path, Text defaultData = {})
      : FileRawDataSource(PersistentPath(path), std::move(defaultData)) {}
};

}  // namespace foundation
