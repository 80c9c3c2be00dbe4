#pragma once
#include <memory>
#include <span>

#include "base/context.h"
#include "engine/engine.h"
#include "engine/storage/folder_lock.h"
#include "engine/storage/folders.h"

namespace host {

// The whole program: the device's services, the engine, and the first scene, whose entry component does the rest.
class Program {
 public:
  // Throws, in words for the player, if the game can't be played: when it is open already, for instance.
  Program(const engine::Folders& folders, std::span<char* const> arguments, std::unique_ptr<engine::IDisplay> display,
          base::ContextOptions options = {});
  ~Program();

  engine::Engine& Engine() { return *engine_; }
  // Ends the game and keeps what it has to keep. The destructor does it too, but may wait for devices afterwards.
  void End();

 private:
  engine::FolderLock lock_;
  base::Context context_;
  std::unique_ptr<engine::Engine> engine_;
};

}  // namespace host
