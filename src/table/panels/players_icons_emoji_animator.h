/*
 * Maps events of the game to reactions on the faces of one seat, a team or both teams. Apart from
 * the start of a game, the events only queue a reaction on an EmojiAnimator, so what is seen is
 * settled in the next Update, where the more urgent one wins and a busy face shows nothing new.
 */
#pragma once
#include <array>
#include <memory>
#include <span>

#include "game/kernel/players.h"
#include "table/panels/emoji_animator.h"

namespace table {

// Decides whose face reacts to what happens in the game.
class PlayersIconsEmojiAnimator {
 public:
  using Faces = std::array<std::shared_ptr<EmojiAnimator>, game::Players::PlayerCount>;  // by seat

  // All seats need a face, since Update goes through the whole array.
  PlayersIconsEmojiAnimator(Faces emojiAnimators, const EmojiAnimationsConfig& config,
                            std::shared_ptr<base::SeededRandom> random)
      : emojiAnimators_(std::move(emojiAnimators)), config_(config), random_(std::move(random)) {}

  // Once a frame.
  void Update();

  void PlayGameStartEmoji(std::int32_t seat) { emojiAnimators_.at(seat)->PlayPriorityExcitedAnimation(); }
  void PlayTakeWonCardsEmoji(std::int32_t wonSeat, bool nilBroken);
  void PlayContractCompleteEmoji(std::int32_t team, bool overtake);
  void PlayBustedNilEmoji(std::int32_t bustedNilSeat) { PlayMisfortuneOf(bustedNilSeat); }
  void PlaySandbagPenaltyEmoji(std::int32_t sandbagPenaltySeat) { PlayMisfortuneOf(sandbagPenaltySeat); }
  void PlaySpadesBrokenEmoji(std::int32_t leadTrickSeat, std::int32_t spadesBrokenSeat);

 private:
  using Reaction = void (EmojiAnimator::*)();
  // Pointers to members, so that PlayRandom can draw one first and call it on whichever face is
  // next.
  static constexpr std::array<Reaction, 2> positiveAnimations_{&EmojiAnimator::PlayExcitedAnimation,
                                                               &EmojiAnimator::PlayStarEyesAnimation};
  static constexpr std::array<Reaction, 2> negativeAnimations_{&EmojiAnimator::PlaySadAnimation,
                                                               &EmojiAnimator::PlaySkepticalAnimation};

  // The partner shares the seat's bad luck: that team gets the negative reactions, the opponents
  // the positive ones.
  void PlayMisfortuneOf(std::int32_t seat);
  // A different one on each face.
  void PlayRandom(std::array<Reaction, 2> reactions, std::span<const std::int32_t> seats);

  Faces emojiAnimators_;
  EmojiAnimationsConfig config_;
  std::shared_ptr<base::SeededRandom> random_;
};

}  // namespace table
