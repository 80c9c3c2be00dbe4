/*
 * Runs the game frame by frame. Step takes input, starts, updates, movement, routines and layout
 * in a fixed order, draws, and destroys last; in between it drains the context, where SendMessage
 * posts its work. Draw skips frames while nothing changes, judged by lastChange_, which stirring,
 * Refresh and a changed picture push forward. The context holds the engine without owning it, so
 * the destructor has to take it out again.
 */
#include "engine/engine.h"

#include <algorithm>
#include <utility>

#include "base/attempt.h"
#include "base/json.h"
#include "engine/graphics/recording_display.h"
#include "engine/movement/movement.h"
#include "engine/palette.h"
#include "engine/register_components.h"
#include "engine/storage/files.h"
#include "engine/ui/fading.h"
#include "engine/ui/interface.h"

namespace engine {

Engine::Engine(EngineOptions options)
    : context_(base::Context::Current()),
      scene_(std::make_unique<engine::Scene>()),
      templates_(*scene_, types_, options.assets / "templates"),
      order_(*scene_),
      assets_(std::move(options.assets)),
      ownDisplay_(options.display ? std::move(options.display) : std::make_unique<RecordingDisplay>()),
      display_(ownDisplay_.get()),
      movement_(std::make_unique<engine::Movement>(assets_ / "clips")) {
  context_.Set(std::make_shared<Palette>(ReadJson<decltype(Palette::colors)>(assets_ / "settings/colors.json")));
  RegisterComponents(types_);
  AddStep(Stage::Movement, [this] { movement_->Step(); });
  FitScreen();
  interface_ = std::make_unique<engine::Interface>(*this);
  // An empty owner with this pointer: the context can hand the engine out but never deletes it.
  context_.Set(std::shared_ptr<Engine>(std::shared_ptr<void>(), this));
}

Engine::~Engine() {
  Shutdown();
  context_.Set(std::shared_ptr<Engine>());
}

engine::Graphics& Engine::Graphics() {
  if (!graphics_) {
    graphics_ = std::make_unique<engine::Graphics>(std::move(ownDisplay_), assets_ / "art");
    graphics_->Fit(display_->PixelSize().x / camera_.ScreenSize().x);
  }
  return *graphics_;
}

void Engine::FitScreen() {
  const auto pixels = display_->PixelSize();
  if (pixels.x < 1 || pixels.y < 1) return;
  const auto canvas = Camera::CanvasFor(pixels);
  if (graphics_) graphics_->Fit(pixels.x / canvas.x);
  if (camera_.SetScreenSize(canvas)) base::Attempt("the new size", [this] { screenResized(); });
}

void Engine::Draw() {
  // Asked before anything can return, because each call also remembers the scene's edition.
  if (HasStirred()) lastChange_ = Time().frame;
  // Most of what a waiting table costs is finding out that it looks the same. A look now and then is enough: it finds
  // what changes without a movement, such as a text.
  constexpr int pause = 12;
  // With the last change in frame 1000 and no input, frames 1121 to 1127 are skipped and 1128 gets
  // its look, as it divides by 12.
  if (IsStill() && Time().frame % pause != 0) return;
  const auto& drawables = order_.BackToFront();
  if (drawables.empty() && !graphics_ && !display_->IsSeen()) return;
  // What is new can't be drawn yet, and what it replaces may have gone: the last picture stays for this frame.
  if (std::ranges::any_of(drawables, [](const auto* each) { return each->Object().IsNew(); })) return;
  auto& painter = Graphics().Canvas();
  painter.Begin(camera_.ScreenSize(), camera_.background);
  for (auto* drawable : drawables) {
    if (!drawable->HasStarted()) continue;
    base::Attempt([&] { return drawable->Object().Path() + ": Draw"; }, [&] { drawable->Draw(painter, camera_); });
  }
  if (dissolvingAlpha_ > 0) DrawDissolving(painter);
  if (Graphics().Show()) lastChange_ = Time().frame;
}

void Engine::Dissolve() {
  // Without graphics nothing has been drawn yet, and at 1 a picture is already kept that hasn't
  // begun to fade.
  if (!graphics_ || dissolvingAlpha_ == 1) return;
  dissolving_ = graphics_->Keep();
  if (dissolving_.texture) dissolvingAlpha_ = 1;
}

void Engine::DrawDissolving(Painter& painter) {
  // If a frame lasts a quarter of fadeSeconds, the old picture is drawn at 0.75, 0.5 and 0.25, and
  // at 0 its texture is given back.
  dissolvingAlpha_ -= float(Time().unscaledDelta) / fadeSeconds;
  if (dissolvingAlpha_ <= 0) return dissolving_.texture.reset();
  const auto screen = camera_.ScreenSize();
  painter.SetTransform({});
  painter.Draw(dissolving_, {0, 0, screen.x, screen.y}, white.WithAlpha(dissolvingAlpha_));
}

// Since the last frame.
bool Engine::HasStirred() {
  const auto edition = scene_->Edition();
  // Taken before the || below, which may stop at the movement: the edition would then go unnoticed
  // and count as a change later.
  const bool hasOtherObjects = std::exchange(seenEdition_, edition) != edition;
  return movement_->HasMoved() || hasOtherObjects || !input_.IsIdle();
}

bool Engine::IsStill() const {
  constexpr int patience = 120;  // frames
  return input_.IsIdle() && context_.Frames().frame - lastChange_ > patience;
}

void Engine::Refresh() {
  display_->Refresh();
  lastChange_ = Time().frame;
}

void Engine::AddStep(Stage stage, std::function<void()> step) { steps_[int(stage)].push_back(std::move(step)); }

void Engine::Run(Stage stage) {
  auto& steps = steps_[int(stage)];
  for (std::size_t i = 0; i < steps.size(); ++i) base::Attempt("a step of the frame", steps[i]);
  context_.Drain();
}

void Engine::Step(double seconds, double realSeconds) {
  context_.PassRealTime(realSeconds);
  context_.BeginFrame(seconds);
  FitScreen();
  input_.BeginFrame();
  Run(Stage::Input);
  scene_->RunStarts();
  context_.Drain();
  scene_->RunUpdates(float(Time().delta));
  context_.Drain();
  Run(Stage::Movement);
  context_.RunDueWaits();
  scene_->RunRoutines();
  context_.Drain();
  scene_->RunLateUpdates();
  context_.Drain();
  // Sizes are reported before the layout, which may need them, and again after it, as it may
  // change them.
  scene_->ReportSizes();
  Run(Stage::Layout);
  scene_->ReportSizes();
  context_.Drain();
  Draw();
  context_.RunEndOfFrameWaits();
  // Only now, so that what was destroyed during the frame is still there for drawing and for the
  // waits at its end.
  scene_->RunDestructions();
  context_.Drain();
}

void Engine::Suspend(double seconds) {
  SetPaused(true);
  context_.PassRealTime(seconds);
  SetPaused(false);
}

void Engine::SetPaused(bool isPaused) {
  // The new value is stored before anyone is told, and a repeated one is told to nobody.
  if (std::exchange(isPaused_, isPaused) == isPaused) return;
  scene_->TellPaused(isPaused);
  base::Attempt("pausing", [&] { paused(isPaused); });
}

void Engine::SetFocused(bool hasFocus) {
  if (std::exchange(hasFocus_, hasFocus) == hasFocus) return;
  scene_->TellFocused(hasFocus);
  base::Attempt("the focus", [&] { focused(hasFocus); });
}

void Engine::SendMessage(std::string object, std::string operation, std::string text) {
  // The object is looked up when the message is delivered, not now, so one created in between
  // receives it.
  context_.Post([this, object = std::move(object), operation = std::move(operation), text = std::move(text)] {
    Deliver(object, operation, text);
  });
}

bool Engine::CallOperation(SceneObject& object, std::string_view name, const std::string& argument) {
  for (const auto& component : object.Components())
    if (const auto* operation = types_.FindOperation(*component, name)) {
      // The operation may destroy its own component, which must outlast the call.
      const auto memory = component->KeepAlive();
      operation->Call(*component, argument);
      return true;
    }
  return false;
}

void Engine::Deliver(const std::string& name, const std::string& operation, const std::string& text) {
  auto* object = scene_->FindObject(name);
  // A message to an object that isn't there is dropped without a word; only a missing operation is
  // logged.
  if (object && !CallOperation(*object, operation, text))
    context_.Log().Warning("the object " + name + " has no operation " + operation);
}

void Engine::Shutdown() {
  // The destructor calls this again after an earlier Shutdown, and then quitting must not be
  // announced twice.
  if (std::exchange(isOver_, true)) return;
  isQuitting_ = true;
  base::Attempt("quitting", [this] { quitting(); });
  scene_->Quit();
  context_.Drain();
}

}  // namespace engine

// Leaves the json as it came: a sprite is only read, by its name.
void base::JsonForm<engine::SpritePtr>::Write(const engine::SpritePtr&, Json&, const JsonWriter&) {}

void base::JsonForm<engine::SpritePtr>::Read(engine::SpritePtr& sprite, const Json& json, JsonReader& reader) {
  if (!json.is_string()) return reader.FailExpecting("the name of a picture", json);
  const auto name = json.get<std::string>();
  const auto* templates = base::Context::Current().Get<engine::TemplateRoot>().templates;
  // Templates in the context's TemplateRoot come before the engine's own. The sprite is set only
  // once a picture is found; on failure it keeps what it had.
  auto found = (templates ? *templates : engine::Engine::Current().Templates()).FindPicture(name);
  if (!found) return reader.Fail("no picture is called \"" + name + "\"");
  sprite = std::move(found);
}
