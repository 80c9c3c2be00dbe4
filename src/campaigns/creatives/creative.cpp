/*
 * Carries a creative's popup from loading through showing to closing. Preloading and showing share
 * one load task, and file_ doubles as the sign that the creative is still open: once Close has
 * cleared it, later calls to either return without a popup. A failure while loading or showing is
 * logged, and the caller gets no popup rather than an exception. InstantiateAboveAll hangs popups
 * under one common overlay canvas.
 */
#include "campaigns/creatives/creative.h"

#include <utility>

#include "base/context.h"
#include "engine/engine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/fading.h"

namespace campaigns {

engine::SceneObject& InstantiateAboveAll(const PopupTemplate& popup, const CreativeModel&) {
  constexpr const char* name = "Campaigns";
  auto& scene = engine::Engine::Current().Scene().Root();
  auto* canvas = scene.FindChild(name);
  // The first popup creates the canvas and later ones find it by name, so it must keep that name.
  if (!canvas) {
    canvas = &scene.AddChild(name);
    canvas->Add<engine::Canvas>().sorting = {engine::SortingLayer::Overlay, 24000};
    canvas->Add<engine::InputReceiver>();
  }
  return popup(*canvas);
}

Creative::Creative(CreativeModelPtr model, std::shared_ptr<ILiveOpsFile> file,
                   std::shared_ptr<ILayoutInteractivity> layoutInteractivity, PopupServices services)
    : model_(std::move(model)),
      file_(std::move(file)),
      layoutInteractivity_(std::move(layoutInteractivity)),
      services_(std::move(services)) {}

std::vector<OfferContainerLayoutValue> Creative::GetOffers() const {
  std::vector<OfferContainerLayoutValue> inSequences, single;
  for (const auto& element : model_->layout) {
    if (const auto* sequence = std::get_if<ElementLayout<SequentialOffersLayoutValue>>(&element);
        sequence && sequence->value)
      inSequences.insert(inSequences.end(), sequence->value->offers.begin(), sequence->value->offers.end());
    if (const auto* offer = std::get_if<ElementLayout<OfferContainerLayoutValue>>(&element); offer && offer->value)
      single.push_back(*offer->value);
  }
  // Offers from sequences come first, whatever their place in the layout; single ones follow in
  // layout order.
  inSequences.insert(inSequences.end(), single.begin(), single.end());
  return inSequences;
}

// ---- The popup

// Once for all who ask.
base::Task<PopupTemplate> Creative::LoadPopup() {
  if (!loadPopup_) loadPopup_ = file_->LoadAsync(model_->internalName);
  return *loadPopup_;
}

base::Task<> Creative::PreLoadPopupAsync() {
  if (!file_) co_return;
  try {
    co_await LoadPopup();
  } catch (const std::exception&) {
    TellFailure("preload");
  }
}

base::Task<engine::Ref<ILiveOpsPopup>> Creative::ShowPopupAsync() {
  if (!file_) co_return nullptr;
  try {
    const auto popup = co_await LoadPopup();
    // During the wait Close may have cleared file_, or another call may have shown the popup
    // already; in the second case that popup is returned.
    if (file_ && !popup_) Show(popup);
    if (popup_) co_return popup_->Get<ILiveOpsPopup>();
  } catch (const std::exception&) {
    TellFailure("instantiate");
  }
  co_return nullptr;
}

void Creative::Show(const PopupTemplate& popup) {
  auto& copy = services_.instantiatePrefab(popup, *model_);
  try {
    auto& shown = copy.Get<ILiveOpsPopup>();
    shown.Show(*model_, layoutInteractivity_, services_.processDelegate, services_.logger);
    // An open popup keeps its creative, or nothing would close it.
    shown.closed.SubscribeOnce([self = shared_from_this(), this] { Close(); });
  } catch (const std::exception&) {
    copy.Destroy();
    throw;
  }
  // Set only after Show has succeeded, so a failed attempt can be repeated, and before displayed
  // tells others.
  popup_ = copy;
  displayed();
}

void Creative::Close() {
  const auto self = KeepAlive();  // who hears of it may let go
  // The exchange lets just the first call through, so closed is raised once.
  if (!std::exchange(file_, nullptr)) return;
  loadPopup_.reset();
  if (popup_) engine::FadeAway(dynamic_cast<engine::Component&>(popup_->Get<ILiveOpsPopup>()));
  closed();
}

void Creative::TellFailure(const char* action) const {
  services_.logger.LogError(std::string("[QLXLiveOps] Failed to ") + action + " popup \"" + model_->internalName +
                            "\"");
  // Has to run inside a catch block, as elsewhere current_exception is null.
  base::Context::Current().Log().Exception(std::current_exception());
}

}  // namespace campaigns
