#pragma once
#include <optional>
#include <string>

#include "campaigns/popups/popup_element.h"
#include "engine/ui/localized_text.h"
#include "engine/ui/picture.h"
#include "engine/ui/text.h"

// The elements that most popups have.
namespace campaigns {

// ---- Without a value of their own

class LiveOpsContainerPopupComponent : public BaseLiveOpsPopupElementComponent {
 public:
  ElementTypeManifest ElementType() const override { return ElementTypeManifest::Container; }
  BaseElementManifest CreateElementManifest() const override {
    return {internalName, description, ElementType(), std::vector<BaseElementManifest>()};
  }

 protected:
  void PopulateInternal(const AnyElementLayout&, ILiveOpsProcessDelegate&) override {}
};
BOOST_DESCRIBE_STRUCT(LiveOpsContainerPopupComponent, (BaseLiveOpsPopupElementComponent), ())

class LiveOpsButtonPopupComponent : public BaseLiveOpsPopupElementComponent {
 public:
  ElementTypeManifest ElementType() const override { return ElementTypeManifest::Button; }

 protected:
  void PopulateInternal(const AnyElementLayout&, ILiveOpsProcessDelegate&) override {}
};
BOOST_DESCRIBE_STRUCT(LiveOpsButtonPopupComponent, (BaseLiveOpsPopupElementComponent), ())

// ---- Texts

class EngineTextPopupComponent : public PopupElement<TextLayoutValue> {
 public:
  engine::Ref<engine::Text> text;

 protected:
  void PopulateInternal(const TextLayoutValue& value, ILiveOpsProcessDelegate&) override { text->SetText(value.text); }
};
BOOST_DESCRIBE_STRUCT(EngineTextPopupComponent, (PopupElement<TextLayoutValue>), (text))

// Follows a change of language. A campaign may name a text that this version doesn't have.
class TermTextLocalisedPopupComponent : public PopupElement<TextLocalisedLayoutValue> {
 public:
  engine::Ref<engine::LocalizedText> localize;

 protected:
  void PopulateInternal(const TextLocalisedLayoutValue& value, ILiveOpsProcessDelegate&) override {
    localize->isEmptyIfMissing = true;
    localize->SetTerm(value.textKey);
  }
};
BOOST_DESCRIBE_STRUCT(TermTextLocalisedPopupComponent, (PopupElement<TextLocalisedLayoutValue>), (localize))

// Asks once.
class EngineTextLocalisedPopupComponent : public PopupElement<TextLocalisedLayoutValue> {
 public:
  engine::Ref<engine::Text> text;

 protected:
  void PopulateInternal(const TextLocalisedLayoutValue& value, ILiveOpsProcessDelegate& processDelegate) override;
};
BOOST_DESCRIBE_STRUCT(EngineTextLocalisedPopupComponent, (PopupElement<TextLocalisedLayoutValue>), (text))

// ---- A picture from the web

class PictureComponent : public PopupElement<PictureLayoutValue> {
 public:
  engine::Ref<engine::Picture> image;

 protected:
  void PopulateInternal(const PictureLayoutValue& value, ILiveOpsProcessDelegate&) override;
};
BOOST_DESCRIBE_STRUCT(PictureComponent, (PopupElement<PictureLayoutValue>), (image))

// ---- What the player does

class AppLinkButtonPopupComponent : public PopupElement<AppLinkButtonLayoutValue> {
 public:
  void Trigger() { Interact(); }

 protected:
  void PopulateInternal(const AppLinkButtonLayoutValue&, ILiveOpsProcessDelegate&) override {}
};
BOOST_DESCRIBE_STRUCT(AppLinkButtonPopupComponent, (PopupElement<AppLinkButtonLayoutValue>), ())

// The creative hears of it before the popup ends.
class CreativeCloseComponent : public PopupElement<CreativeCloseLayoutValue>, public ICreativeClose {
 public:
  void OnClose() {
    Interact();
    closed();
  }

 protected:
  void PopulateInternal(const CreativeCloseLayoutValue&, ILiveOpsProcessDelegate&) override {}
};
BOOST_DESCRIBE_STRUCT(CreativeCloseComponent, (PopupElement<CreativeCloseLayoutValue>), ())

// Ends the popup without a word, for instance when there is nothing more to do in it.
class LiveOpsCloseCreativeButtonComponent : public engine::Component, public ICreativeClose {
 public:
  void CloseCreativeUI() { closed(); }
};
BOOST_DESCRIBE_STRUCT(LiveOpsCloseCreativeButtonComponent, (engine::Component), ())

// On the icon of a lasting creative: asks for its popup. It needs no place in the layout.
class LiveOpsCreativeIconButtonComponent : public engine::Component {
 public:
  void Populate(std::shared_ptr<ILayoutInteractivity> layoutInteractivity) {
    layoutInteractivity_ = std::move(layoutInteractivity);
  }
  void ShowCreative() {
    if (layoutInteractivity_) layoutInteractivity_->Interact("", ElementTypeManifest::CreativeIconButton);
  }

 private:
  std::shared_ptr<ILayoutInteractivity> layoutInteractivity_;
};
BOOST_DESCRIBE_STRUCT(LiveOpsCreativeIconButtonComponent, (engine::Component), ())

}  // namespace campaigns
