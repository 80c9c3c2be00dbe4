#pragma once
#include <string>

union SDL_Event;

namespace engine {

class Engine;

// Lets the engine run in the window of its display until somebody quits, and hides the window: the program may need a
// while to end. While the window is minimised time passes without frames.
void RunInWindow(Engine& engine);

// Waits until it has been read. For what must be said while there is no game to say it.
void ShowMessage(const std::string& title, const std::string& text);

// What has to happen for the time since the last frame. A computer that has slept was away like a minimised window.
void PassTime(Engine& engine, double seconds);

// Turns what the system reports into touches, keys, focus and pause.
void Handle(Engine& engine, const SDL_Event& event);

}  // namespace engine
