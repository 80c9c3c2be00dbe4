// How everything on the table moves: assets/settings/table_animations.json. Times are in seconds, lengths in units of
// the world.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "device/i_sound.h"
#include "engine/math.h"
#include "engine/movement/ease.h"

namespace table {

struct DealAnimationConfig {
  float pileDuration = 0;  // in which the pile appears
  float moveStartDelay = 0;
  float moveDuration = 0;
  float moveIncrementalDelay = 0;
  float moveLift = 0;  // how high above the table a card flies
  engine::Easing moveEase;
  float deckThickness = 0;  // that of one card in the pile
  float flipStartDelay = 0;
  float flipDuration = 0;
  float flipIncrementalDuration = 0;
  float flipLift = 0;
  engine::Easing flipEase;
  std::string dealSound;  // for every fourth card
  std::string flipSound;
};
BOOST_DESCRIBE_STRUCT(DealAnimationConfig, (),
                      (pileDuration, moveStartDelay, moveDuration, moveIncrementalDelay, moveLift, moveEase,
                       deckThickness, flipStartDelay, flipDuration, flipIncrementalDuration, flipLift, flipEase,
                       dealSound, flipSound))

struct CardPlayAnimationConfig {
  float moveDuration = 0;
  float rotationDuration = 0;
  float lift = 0;
  engine::Easing moveEase;
  engine::Easing rotationEase;
  std::string sound;
  device::SoundPlayData soundData;
};
BOOST_DESCRIBE_STRUCT(CardPlayAnimationConfig, (),
                      (moveDuration, rotationDuration, lift, moveEase, rotationEase, sound, soundData))

struct TakePlayedCardsAnimConfig {
  float moveDuration = 0;             // of each of the two moves
  std::int32_t incrementalDelay = 0;  // whole seconds
  engine::Easing gatherEase;
  engine::Easing takeEase;
  std::string takeSound;
  device::SoundPlayData takeSoundData;
};
BOOST_DESCRIBE_STRUCT(TakePlayedCardsAnimConfig, (),
                      (moveDuration, incrementalDelay, gatherEase, takeEase, takeSound, takeSoundData))

struct CardHintAnimationConfig {
  float cardShiftFactor = 0;  // share of the card's height
  float cardShiftDuration = 0;
  float glowFadeDuration = 0;
  engine::Easing shiftEase;
  std::string sound;
  device::SoundPlayData soundData;
};
BOOST_DESCRIBE_STRUCT(CardHintAnimationConfig, (),
                      (cardShiftFactor, cardShiftDuration, glowFadeDuration, shiftEase, sound, soundData))

// How a card refuses to be played.
struct CardBlockAnimationConfig {
  float shift = 0;
  float duration = 0;
  int swings = 0;
  std::string sound;
};
BOOST_DESCRIBE_STRUCT(CardBlockAnimationConfig, (), (shift, duration, swings, sound))

struct DragGlowAnimationConfig {
  float startDelay = 0;
  float fadeDuration = 0;
  std::string reminderSound;  // with the light that comes by itself
};
BOOST_DESCRIBE_STRUCT(DragGlowAnimationConfig, (), (startDelay, fadeDuration, reminderSound))

struct ShadowAnimationConfig {
  float duration = 0;
};
BOOST_DESCRIBE_STRUCT(ShadowAnimationConfig, (), (duration))

struct DealAnimationHapticFeedbackConfig {
  float hapticLightImpactDuration = 0.1f;
};
BOOST_DESCRIBE_STRUCT(DealAnimationHapticFeedbackConfig, (), (hapticLightImpactDuration))

// No longer than the flight of a played card.
struct HandRebuildAnimConfig {
  float duration = 0;
  engine::Easing ease;
};
BOOST_DESCRIBE_STRUCT(HandRebuildAnimConfig, (), (duration, ease))

struct TramAnimationConfig {
  std::vector<std::int32_t> seatsOrderMoveSubSequences{1, 2, 3, 0};
  std::vector<std::int32_t> seatsOrderOutSubSequences{0, 2, 1, 3};
  float flipInterval = 0.3f;         // between two seats
  float waitBeforeExit = 0;          // before the cards leave
  float stageTwoInsertModifier = 0;  // share of the first stage after which the banner comes
  float exitInterval = 0;            // between two leaving cards
  float exitMoveDuration = 0.75f;
  engine::Easing exitEase;
  float flipInsertAtTime = 0;  // between two cards of one seat
  float flipMoveDuration = 0;
  engine::Easing flipMoveEase;
  engine::Easing flipSequenceEase = engine::Ease::Linear;  // of each card's whole move
  float playerCardsMoveFirstInterval = 0;
  engine::Vector3 playerCardsFirstPosition;
  float playerCardsFirstMoveDuration = 0;
  engine::Easing playerCardsFirstEase;
  float firstStageCompletionAmount = 0;  // share of the first stage after which the second begins
  float playerCardsMoveSecondInterval = 0;
  engine::Vector3 playerCardsSecondMovePosition;
  float playerCardsSecondMoveDuration = 0;
  engine::Easing playerCardsSecondEase;
  std::string cardFlipSound;
  device::SoundPlayData cardFlipSoundData;
  std::string collectCardSound;
  device::SoundPlayData collectCardSoundData{.loop = true};
  std::string confettySound;
  device::SoundPlayData confettySoundData;
};
BOOST_DESCRIBE_STRUCT(TramAnimationConfig, (),
                      (seatsOrderMoveSubSequences, seatsOrderOutSubSequences, flipInterval, waitBeforeExit,
                       stageTwoInsertModifier, exitInterval, exitMoveDuration, exitEase, flipInsertAtTime,
                       flipMoveDuration, flipMoveEase, flipSequenceEase, playerCardsMoveFirstInterval,
                       playerCardsFirstPosition, playerCardsFirstMoveDuration, playerCardsFirstEase,
                       firstStageCompletionAmount, playerCardsMoveSecondInterval, playerCardsSecondMovePosition,
                       playerCardsSecondMoveDuration, playerCardsSecondEase, cardFlipSound, cardFlipSoundData,
                       collectCardSound, collectCardSoundData, confettySound, confettySoundData))

// The banner over the autocomplete.
struct TheRestAreMineAnimationConfig {
  float confettiDelay = 0;
  float fadeOutDelay = 0;
  float radialGlowFadeDuration = 0;
  float completeAnimationDelay = 0;
};
BOOST_DESCRIBE_STRUCT(TheRestAreMineAnimationConfig, (),
                      (confettiDelay, fadeOutDelay, radialGlowFadeDuration, completeAnimationDelay))

struct AnimationsConfigs {
  CardPlayAnimationConfig cardPlayAnimationConfig;
  DealAnimationConfig dealAnimationConfig;
  TakePlayedCardsAnimConfig takePlayedCardsAnimConfig;
  HandRebuildAnimConfig handRebuildAnimConfig;
  CardHintAnimationConfig cardHintAnimationConfig;
  CardBlockAnimationConfig cardBlockAnimationConfig;
  DragGlowAnimationConfig dragGlowAnimationConfig;
  ShadowAnimationConfig shadowAnimation;
  DealAnimationHapticFeedbackConfig dealAnimationHapticFeedbackConfig;
  TramAnimationConfig tramConfig;
};
BOOST_DESCRIBE_STRUCT(AnimationsConfigs, (),
                      (cardPlayAnimationConfig, dealAnimationConfig, takePlayedCardsAnimConfig, handRebuildAnimConfig,
                       cardHintAnimationConfig, cardBlockAnimationConfig, dragGlowAnimationConfig, shadowAnimation,
                       dealAnimationHapticFeedbackConfig, tramConfig))

}  // namespace table
