#pragma once
#include "table/popups/result_popup.h"

namespace table {

// The end of a game: the last round, the final totals, and a celebration. A game that was won and one that was lost
// look different: each has its own template.
class GameResultPopup : public ResultPopup {
 public:
  engine::Template lostTemplate;  // in place of this one
  // ---- Texts. Those of the other outcome are missing.
  engine::Ref<engine::Text> headerText;
  engine::Ref<engine::Text> outcomeText;
  engine::Ref<engine::Text> outcomeSubText;
  std::string mercyTerm;  // in place of the outcome if a team fell too low
  // ---- Parts that fade
  engine::Ref<engine::CanvasGroup> backgroundCanvasGroup;
  engine::Ref<engine::CanvasGroup> stageCanvasGroup;  // the faces
  engine::Ref<engine::CanvasGroup> bodyCanvasGroup;
  engine::Ref<engine::CanvasGroup> trumpetsCanvasGroup;
  engine::Ref<engine::CanvasGroup> detailsButtonCanvasGroup;
  engine::Ref<engine::CanvasGroup> footerCanvasGroup;
  engine::Ref<engine::SceneObject> fireworksParticleSystem;
  // ---- What the winners get, each on their head
  std::vector<engine::Ref<engine::CanvasGroup>> crowns;
  float crownStartYPos = 200;
  float crownFadeInDuration = 0.4f;
  float crownRotationDelay = 0.1f;
  float crownTargetZRotation = 7;
  engine::Easing crownRotationEase = engine::Ease::OutBack;
  // ---- And the losers, if the players chose their faces
  engine::Ref<engine::CanvasGroup> tomato;
  engine::Ref<engine::Picture> tomatoPicture;
  engine::Ref<engine::SceneObject> tomatoParticles;
  engine::SpritePtr normalTomato;
  engine::SpritePtr splashTomato;
  float tomatoStartSize = 2.4f;
  float tomatoPunchSize = 0.8f;
  float tomatoEndSize = 1;
  float tomatoAppearDuration = 0.15f;
  float tomatoPunchDuration = 0.12f;
  // ---- Movement
  float backgroundFadeInDuration = 0.3f;
  float textFadeInDuration = 0.3f;
  float bodyFadeInDuration = 0.3f;
  float headerStartYPos = 60;
  float trumpetsFadeInDuration = 0.2f;
  float trumpetsPlayDuration = 1.6f;
  // ---- Sounds
  std::string trumpetsSound;
  std::string crownSound;
  std::string loseSound;
  std::string tomatoSound;

  const char* ScreenName() const override;

  void OnNewGameClicked() { GoOn("accept"); }
  void OnAndroidBackPressed() override {
    if (androidBackClosesScreen) OnNewGameClicked();
  }

  engine::Template ScreenTemplateOverride(const RoundResultPopupIntent& intent) const override {
    return intent.detailsIntent.victory ? engine::Template() : lostTemplate;
  }
  base::Task<> StartOpenAnimation() override;
  base::Task<> StartCloseAnimation() override;
  void OnScreenLoading() override;
  void OnClose() override;

 protected:
  void HideElements() override;
  void AppendResults(engine::Timeline& sequence) override;
  Groups Buttons() const override { return {detailsButtonCanvasGroup, footerCanvasGroup}; }
  void Destroyed() override;

 private:
  bool HasWon() const { return Intent().detailsIntent.victory; }
  void AppendOutcome(engine::Timeline& sequence);
  void Crown();
  void ThrowTomato();
  void PlayFinale();
  const std::string& FinaleSound() const { return HasWon() ? trumpetsSound : loseSound; }
  void PlayMusic(const std::string& sound) const;

  std::vector<engine::TimelinePtr> celebrations_;  // they go on when the rest is skipped
};
BOOST_DESCRIBE_STRUCT(GameResultPopup, (ResultPopup),
                      (lostTemplate, headerText, outcomeText, outcomeSubText, mercyTerm, backgroundCanvasGroup,
                       stageCanvasGroup, bodyCanvasGroup, trumpetsCanvasGroup, detailsButtonCanvasGroup,
                       footerCanvasGroup, fireworksParticleSystem, crowns, crownStartYPos, crownFadeInDuration,
                       crownRotationDelay, crownTargetZRotation, crownRotationEase, tomato, tomatoPicture,
                       tomatoParticles, normalTomato, splashTomato, tomatoStartSize, tomatoPunchSize, tomatoEndSize,
                       tomatoAppearDuration, tomatoPunchDuration, backgroundFadeInDuration, textFadeInDuration,
                       bodyFadeInDuration, headerStartYPos, trumpetsFadeInDuration, trumpetsPlayDuration, trumpetsSound,
                       crownSound, loseSound, tomatoSound))

}  // namespace table
