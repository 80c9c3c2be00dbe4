#pragma once
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/context.h"
#include "base/event.h"
#include "engine/graphics/graphics.h"
#include "engine/input.h"
#include "engine/scene/component_types.h"
#include "engine/scene/scene.h"
#include "engine/scene/templates.h"
#include "engine/space/camera.h"
#include "engine/space/sorting.h"

namespace engine {

class Interface;
class Movement;

// Where others join the frame. The rest of it belongs to the scene and to what waits.
enum class Stage { Input, Movement, Layout };

struct EngineOptions {
  std::filesystem::path assets = "assets";
  std::unique_ptr<IDisplay> display = nullptr;  // none: frames are recorded, not seen
};

// The frame loop and what lives in it. One per context, reached as Engine::Current().
//
// A frame: input, Start, Update, movement, waits that are due, LateUpdate, layout, drawing, end-of-frame waits,
// destruction.
class Engine {
 public:
  explicit Engine(EngineOptions options);
  ~Engine();
  Engine(const Engine&) = delete;
  Engine& operator=(const Engine&) = delete;

  static Engine& Current() { return base::Context::Current().Get<Engine>(); }

  engine::Scene& Scene() { return *scene_; }
  ComponentTypes& Types() { return types_; }
  engine::Templates& Templates() { return templates_; }
  // The folder of everything that is loaded at run time.
  const std::filesystem::path& Assets() const { return assets_; }
  engine::Input& Input() { return input_; }
  engine::Camera& Camera() { return camera_; }
  IDisplay& Display() { return *display_; }
  // Pictures, texts and the painter; read at the first question for them.
  engine::Graphics& Graphics();
  DrawingOrder& Order() { return order_; }
  engine::Interface& Interface() { return *interface_; }
  engine::Movement& Movement() { return *movement_; }
  base::FrameClock& Time() { return context_.Frames(); }

  // Within a stage, steps run in the order in which they were added.
  void AddStep(Stage stage, std::function<void()> step);

  // What the window aims at; -1 means that nobody has set it, and sixty.
  int targetFrameRate = -1;

  // Exactly one frame. A window that was held up passes more real time than the frame counts.
  void Step(double seconds = 1.0 / 60) { Step(seconds, seconds); }
  void Step(double seconds, double realSeconds);
  // Real and wall time pass, but no frames.
  void PassRealTime(double seconds) { context_.PassRealTime(seconds); }
  // Paused for so long.
  void Suspend(double seconds);

  bool IsPaused() const { return isPaused_; }
  void SetPaused(bool isPaused);
  void SetFocused(bool hasFocus);
  // Nothing has happened for two seconds, neither on the screen nor by the player.
  bool IsStill() const;
  // Calls an operation of one of the object's components, at once. False if none has it.
  bool CallOperation(SceneObject& object, std::string_view operation, const std::string& argument = {});
  // Calls an operation of the first active object of this name, on a later frame and with one text. From any thread;
  // an unknown object is ignored.
  void SendMessage(std::string object, std::string operation, std::string text);

  // What the window shows may be spoilt: the next frame is drawn, even if it is the same again.
  void Refresh();
  // What is seen now fades over whatever takes its place.
  void Dissolve();
  // What the last frame showed.
  Image Capture() { return Graphics().Capture(); }

  // Asks the loop to end after this frame.
  void Quit() { isQuitting_ = true; }
  bool IsQuitting() const { return isQuitting_; }
  // Tells everybody of the end and destroys the scene. The destructor does it too.
  void Shutdown();

  // The canvas has another size; raised before the input stage.
  base::Event<> screenResized;
  base::Event<bool> paused;
  base::Event<bool> focused;
  base::Event<> quitting;

 private:
  void Run(Stage stage);
  void FitScreen();
  void Draw();
  void DrawDissolving(Painter& painter);
  bool HasStirred();
  void Deliver(const std::string& object, const std::string& operation, const std::string& text);

  base::Context& context_;
  ComponentTypes types_;
  std::unique_ptr<engine::Scene> scene_;
  engine::Templates templates_;
  engine::Input input_;
  engine::Camera camera_;
  DrawingOrder order_;
  std::filesystem::path assets_;
  std::unique_ptr<IDisplay> ownDisplay_;
  IDisplay* display_;
  std::unique_ptr<engine::Graphics> graphics_;
  std::unique_ptr<engine::Movement> movement_;
  std::vector<std::function<void()>> steps_[3];
  std::unique_ptr<engine::Interface> interface_;
  std::uint64_t lastChange_ = 0;   // the frame of it, on the screen or by the player
  std::uint64_t seenEdition_ = 0;  // of the scene
  Sprite dissolving_;
  float dissolvingAlpha_ = 0;
  bool isPaused_ = false;
  bool hasFocus_ = true;
  bool isQuitting_ = false;
  bool isOver_ = false;
};

}  // namespace engine
