/*
 * Reads a record of type T from a text resource, anew on each Load. Problems in the text go to the
 * log of the current context, and the caller still gets a record.
 */
#pragma once
#include <string>
#include <utility>

#include "base/context.h"
#include "base/record_json.h"
#include "engine/i_resources.h"
#include "foundation/i_data_source.h"

namespace game {

// A record built into the app. It never changes.
template <class T>
class ResourceAssetDataSource : public foundation::IDataSource<T> {
 public:
  ResourceAssetDataSource(std::string path, const engine::IResources& resources, T defaultData = {})
      : path_(std::move(path)), resources_(resources), defaultData_(std::move(defaultData)) {}

  base::Event<const T&>& Updated() override { return updated_; }
  foundation::ActionResult<T> Load() override {
    auto text = resources_.LoadText(path_);
    // A missing resource is not logged; the caller just gets the default.
    if (!text) return {defaultData_};
    auto reading = base::ReadText<T>(*text);
    // Faulty text does not lead to defaultData_: what the reader made of it is returned.
    if (!reading) base::Context::Current().Log().Error(path_ + ": " + base::TextOf(reading.problems));
    return {std::move(reading.value)};
  }

 private:
  std::string path_;
  const engine::IResources& resources_;
  T defaultData_;
  base::Event<const T&> updated_;
};

}  // namespace game
