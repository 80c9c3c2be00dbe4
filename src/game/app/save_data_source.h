/*
 * Gives one key of the save the interface of a data source, so that its users can load, store and
 * watch a value without knowing the key. Writes that go to the save directly do not raise
 * Updated().
 */
#pragma once
#include <string>
#include <utility>

#include "foundation/i_data_source.h"
#include "game/i_save.h"

namespace game {

// One entry of the save as a data source.
template <class T>
class SaveDataSource : public foundation::IMutableDataSource<T> {
 public:
  SaveDataSource(std::string key, ISave& save, T def = {}) : key_(std::move(key)), save_(save), def_(std::move(def)) {}

  base::Event<const T&>& Updated() override { return updated_; }
  foundation::ActionResult<T> Load() override { return {save_.Get<T>(key_, def_)}; }
  foundation::ActionResult<> Save(const T& data) override {
    // Stored before the event, so a listener that calls Load() gets the new value.
    save_.Set(key_, data);
    updated_.Raise(data);
    return {};
  }

 private:
  std::string key_;
  ISave& save_;
  T def_;
  base::Event<const T&> updated_;
};

}  // namespace game
