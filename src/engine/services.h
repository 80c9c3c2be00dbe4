#pragma once
#include <span>

#include "engine/engine.h"
#include "engine/storage/folders.h"

namespace engine {

// Puts the real services into the context: Folders, IPreferences, IResources, IWeb, Audio, Texts, Device and Plugins.
// Whoever does without gets silent and simulated ones there for the last four. Before the engine is made, so that they
// are there until its last component has gone.
void ProvideServices(const Folders& folders, std::span<char* const> arguments);

// Lets them follow the program's pauses and its window.
void JoinServices(Engine& engine);

}  // namespace engine
