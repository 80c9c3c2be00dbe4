#pragma once
#include "engine/ui/picture.h"
#include "meta/i_avatars.h"
#include "meta/i_player_icon.h"
#include "ui/screens/ui_screen.h"
#include "ui/stagework/container.h"
#include "ui/stagework/toggle.h"

namespace analytics {
class IAnalytics;
}

namespace meta {

struct AvatarSelectionPopupIntent {
  IAvatars* avatarsCustomisationManager = nullptr;
  engine::Ref<IPlayerIcon> playerIcon;
  analytics::IAnalytics* analytics = nullptr;
};

// A face to choose.
class AvatarSelectionItem : public engine::Component {
 public:
  engine::Ref<engine::Picture> avatarIcon;
  engine::Ref<ui::stagework::Toggle> toggle;

  // The callback hears the id whenever the toggle is switched on.
  void Init(std::string id, const std::string& icon, ui::stagework::Container& container,
            std::function<void(const std::string&)> selectedCallback);
  void SetSelected() { toggle->SetToggle(true); }

 private:
  base::Subscription toggled_;
};
BOOST_DESCRIBE_STRUCT(AvatarSelectionItem, (engine::Component), (avatarIcon, toggle))

// Who the player is at the table. A choice is seen there at once, but counts only when it is saved.
class AvatarSelectionPopup : public ui::UIScreen<AvatarSelectionPopupIntent> {
 public:
  engine::Template itemTemplate;
  engine::Ref<engine::SceneObject> itemParent;
  engine::Ref<ui::stagework::Container> itemContainer;
  engine::Ref<ui::stagework::ToggleGroup> toggleGroup;

  void OnAvatarSelected(const std::string& avatarId);
  void OnSaveClick();
  void OnXClick() { CloseAs("close"); }
  void OnBackgroundClick() { CloseAs("background_close"); }

  void OnScreenLoading() override;
  void OnClose() override;
  std::optional<ui::UIScreenAnalyticsEvent> ScreenShownEvent() const override;

 private:
  void CloseAs(const char* interaction);

  std::string originalAvatarId_;
  std::string selectedAvatarId_;
};
BOOST_DESCRIBE_STRUCT(AvatarSelectionPopup, (ui::UIScreen<AvatarSelectionPopupIntent>),
                      (itemTemplate, itemParent, itemContainer, toggleGroup))

}  // namespace meta
