#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "foundation/data/json_serializer.h"
#include "foundation/i_data_source.h"

namespace foundation {

// What comes with the app, or nowhere from: sources that never change.

std::optional<std::string> LoadResource(std::string_view path);

// Logs an error and gives its code.
std::int32_t TellUnreadable(std::string_view place, const std::exception& error);

template <class T, class Contract = IDataSource<T>>
class UnchangingDataSource : public Contract {
 public:
  base::Event<const T&>& Updated() override { return updated_; }

 private:
  base::Event<const T&> updated_;
};

// For whoever needs a source where there is none.
template <class T>
class NullDataSource final : public UnchangingDataSource<T, IAsyncDataSource<T>> {
 public:
  ActionResult<T> Load() override { return {{}, ErrorCode::DataSourceEmpty}; }
  base::Task<ActionResult<T>> LoadAsync() override { return base::Task<ActionResult<T>>::FromResult(Load()); }
};

// A JSON text among the resources, read anew each time.
template <class T>
class ResourcesDataSource final : public UnchangingDataSource<T> {
 public:
  explicit ResourcesDataSource(std::string path, T defaultData = {})
      : path_(std::move(path)), defaultData_(std::move(defaultData)) {}

  ActionResult<T> Load() override {
    const auto text = LoadResource(path_);
    if (!text) return {defaultData_};
    try {
      return {JsonSerializer::FromText<T>(*text)};
    } catch (const JsonError& error) {
      return {defaultData_, TellUnreadable(path_, error)};
    }
  }

 private:
  std::string path_;
  T defaultData_;
};

// A text among the resources as it is.
class ResourcesRawDataSource final : public UnchangingDataSource<std::optional<std::string>> {
 public:
  explicit ResourcesRawDataSource(std::string path, std::optional<std::string> defaultData = {})
      : path_(std::move(path)), defaultData_(std::move(defaultData)) {}

  ActionResult<std::optional<std::string>> Load() override {
    auto text = LoadResource(path_);
    return {text ? std::move(text) : defaultData_};
  }

 private:
  std::string path_;
  std::optional<std::string> defaultData_;
};

// A record that somebody made beforehand. Override Load for one that is kept in another form.
template <class T>
class DataAssetDataSource : public UnchangingDataSource<T, IAsyncDataSource<T>> {
 public:
  explicit DataAssetDataSource(T data = {}) : data_(std::move(data)) {}

  ActionResult<T> Load() override { return {data_}; }
  base::Task<ActionResult<T>> LoadAsync() override { return base::Task<ActionResult<T>>::FromResult(this->Load()); }

 private:
  T data_;
};

}  // namespace foundation
