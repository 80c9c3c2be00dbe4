#pragma once
#include <memory>

#include "base/context.h"
#include "base/testing/temporary_folder.h"
#include "engine/storage/folders.h"

namespace foundation::testing {

// Gives the program of a test a folder of its own, where persistent data sources keep their files. It belongs into a
// member of the test, after the context is there.
class PersistentFolder : public base::testing::TemporaryFolder {
 public:
  PersistentFolder() {
    base::Context::Current().Set(std::make_shared<engine::Folders>(engine::Folders{{}, {}, Path()}));
  }
};

}  // namespace foundation::testing
