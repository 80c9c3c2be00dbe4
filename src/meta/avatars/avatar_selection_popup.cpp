/*
 * Offers the avatars as toggles, tries a choice on the player's icon at once and stores it only on
 * saving. The buttons end in CloseAs, which reports how the popup was left and closes it. OnClose
 * then paints the icon from what the manager has stored, so a saved choice stays and an unsaved
 * one disappears.
 */
#include "meta/avatars/avatar_selection_popup.h"

#include "analytics/i_analytics.h"
#include "analytics/i_event_names.h"
#include "engine/engine.h"

namespace meta {

namespace {
constexpr auto screenName = analytics::VelmorScreenNames::AvatarSelectionPopup;
}

void AvatarSelectionItem::Init(std::string id, const std::string& icon, ui::stagework::Container& container,
                               std::function<void(const std::string&)> selectedCallback) {
  avatarIcon->sprite = engine::Engine::Current().Graphics().Art().Get(icon);
  container.AddChild(*toggle);
  // The handler owns the id and the callback, and toggled_ keeps the subscription.
  toggled_ = toggle->toggled.Subscribe([id = std::move(id), selected = std::move(selectedCallback)](auto&, bool isOn) {
    // Being switched off is reported too, but only the newly chosen item may speak up.
    if (isOn) selected(id);
  });
}

void AvatarSelectionPopup::OnScreenLoading() {
  const auto& avatars = *Intent().avatarsCustomisationManager;
  // Both ids start out equal, so saving without a new choice counts as a cancel.
  originalAvatarId_ = selectedAvatarId_ = avatars.GetPlayerAvatarId();
  for (const auto& [id, icon] : avatars.Avatars()) {
    auto& item = Instantiate(itemTemplate, *itemParent).Get<AvatarSelectionItem>();
    item.Init(id, icon, *itemContainer, [this](const std::string& chosen) { OnAvatarSelected(chosen); });
    if (id == originalAvatarId_) item.SetSelected();
  }
  toggleGroup->Initialize();
}

void AvatarSelectionPopup::OnAvatarSelected(const std::string& avatarId) {
  selectedAvatarId_ = avatarId;
  // During closing, a late toggle must not paint over the icon that OnClose restores.
  if (Intent().playerIcon && !IsClosing())
    Intent().playerIcon->SetStaticAvatar(Intent().avatarsCustomisationManager->GetAvatarIcon(avatarId));
}

void AvatarSelectionPopup::OnSaveClick() {
  if (IsClosing()) return;
  if (selectedAvatarId_ == originalAvatarId_) return CloseAs("cancel");
  // This has to come before CloseAs: OnClose reads the stored avatar, and would otherwise put the
  // old one back.
  Intent().avatarsCustomisationManager->SetPlayerAvatarId(selectedAvatarId_);
  CloseAs("apply");
  Intent().analytics->SendVelmorSettingChangeEvent(screenName, "avatar_player", selectedAvatarId_, originalAvatarId_);
}

void AvatarSelectionPopup::CloseAs(const char* interaction) {
  // A second tap during closing is neither reported nor closes again.
  if (IsClosing()) return;
  Intent().analytics->SendVelmorScreenInteractionEvent(interaction, screenName);
  Close();
}

// Whatever was only tried on comes off.
void AvatarSelectionPopup::OnClose() {
  if (Intent().playerIcon)
    Intent().playerIcon->SetStaticAvatar(Intent().avatarsCustomisationManager->GetPlayerAvatarIcon());
}

std::optional<ui::UIScreenAnalyticsEvent> AvatarSelectionPopup::ScreenShownEvent() const {
  return ui::UIScreenAnalyticsEvent{.name = analytics::AnalyticsEvents::ScreenShown,
                                    .screenName = screenName,
                                    .payload = {{"source", analytics::VelmorScreenNames::Game}}};
}

}  // namespace meta
