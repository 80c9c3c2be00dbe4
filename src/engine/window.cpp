#include "engine/window.h"

#include <SDL.h>
#include <time.h>

#include <algorithm>
#include <optional>

#include "engine/engine.h"

namespace engine {

namespace {

// After a longer stop movement goes on from where it was instead of leaping.
constexpr double longestFrame = 0.1;
// Nobody plays while nothing moves for so long: the computer has slept.
constexpr double longestStandstill = 60;

// Goes on while the computer sleeps.
double Now() {
  timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

std::optional<Key> KeyOf(const SDL_Keysym& pressed) {
  if (pressed.sym == SDLK_v && pressed.mod & (KMOD_CTRL | KMOD_GUI)) return Key::Paste;
  switch (pressed.sym) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
      return Key::Escape;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return Key::Enter;
    case SDLK_BACKSPACE:
      return Key::Backspace;
    case SDLK_DELETE:
      return Key::Delete;
    case SDLK_LEFT:
      return Key::Left;
    case SDLK_RIGHT:
      return Key::Right;
    case SDLK_UP:
      return Key::Up;
    case SDLK_DOWN:
      return Key::Down;
    case SDLK_HOME:
      return Key::Home;
    case SDLK_END:
      return Key::End;
    case SDLK_F1:
      return Key::F1;
    case SDLK_d:
      return Key::D;
  }
  return std::nullopt;
}

// Held down, these act again and again; one press of the back key is one step back.
bool Repeats(Key key) { return key >= Key::Backspace && key <= Key::Down; }

// The system counts points from the upper left corner.
Vector2 ToCanvas(Engine& engine, int x, int y) {
  const auto points = engine.Display().PointSize();
  const Vector2 share{(float(x) + 0.5f) / points.x, 1 - (float(y) + 0.5f) / points.y};
  return engine.Camera().ScreenSize() * share;
}

void HandleWindow(Engine& engine, const SDL_WindowEvent& event) {
  engine.Refresh();
  switch (event.event) {
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN:
      engine.Input().Cancel();  // nobody tells a window that is left when the finger lets go
      return engine.SetPaused(true);
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_SHOWN:
      return engine.SetPaused(false);
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      return engine.SetFocused(true);
    case SDL_WINDOWEVENT_FOCUS_LOST:
      engine.Input().Cancel();
      return engine.SetFocused(false);
  }
}

// To wake up costs more than a frame in which nothing happens, so those come together. An event ends the wait for them.
int FramesAtOnce(const Engine& engine) { return engine.IsStill() ? 3 : 1; }

}  // namespace

void Handle(Engine& engine, const SDL_Event& event) {
  auto& input = engine.Input();
  switch (event.type) {
    case SDL_QUIT:
      return engine.Quit();
    case SDL_WINDOWEVENT:
      return HandleWindow(engine, event.window);
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.button == SDL_BUTTON_LEFT) input.Press(ToCanvas(engine, event.button.x, event.button.y));
      return;
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_LEFT) input.Release(ToCanvas(engine, event.button.x, event.button.y));
      return;
    case SDL_MOUSEMOTION:
      return input.Move(ToCanvas(engine, event.motion.x, event.motion.y));
    case SDL_MOUSEWHEEL:
      return input.Scroll(event.wheel.preciseY);
    case SDL_TEXTINPUT:
      return input.Type(event.text.text);
    case SDL_KEYDOWN:
      if (const auto key = KeyOf(event.key.keysym); key && (!event.key.repeat || Repeats(*key)))
        input.PressKey(*key, event.key.repeat);
      return;
    case SDL_KEYUP:
      if (const auto key = KeyOf(event.key.keysym)) input.ReleaseKey(*key);
      return;
    case SDL_RENDER_TARGETS_RESET:
    case SDL_RENDER_DEVICE_RESET:
      engine.Graphics().RenewTextures();
      return engine.Refresh();
  }
}

void PassTime(Engine& engine, double seconds) {
  if (engine.IsPaused()) return engine.PassRealTime(seconds);
  if (seconds > longestStandstill) return engine.Suspend(seconds);
  const int frames = FramesAtOnce(engine);
  const double each = seconds / frames;
  for (int frame = 0; frame < frames; ++frame) engine.Step(std::min(each, longestFrame), each);
}

void RunInWindow(Engine& engine) {
  double last = Now() - 1.0 / 60;
  // A display that is faster than the game, or has nothing new to show, doesn't hold it back.
  const auto millisecondsLeft = [&] {
    const int rate = engine.IsPaused() ? 10 : engine.targetFrameRate > 0 ? engine.targetFrameRate : 60;
    return std::max(0, int((last + double(FramesAtOnce(engine)) / rate - Now()) * 1000));
  };
  while (!engine.IsQuitting()) {
    SDL_Event event;
    while (SDL_WaitEventTimeout(&event, millisecondsLeft())) Handle(engine, event);
    const double passed = Now() - last;
    last += passed;
    PassTime(engine, passed);
  }
  engine.Display().Hide();
}

void ShowMessage(const std::string& title, const std::string& text) {
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), nullptr);
}

}  // namespace engine
