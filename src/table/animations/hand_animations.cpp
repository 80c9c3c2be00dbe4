/*
 * Builds two kinds of timelines for hands of cards: one lets a hand glide into new slots after it
 * has changed, the other shows all hands, puts up a banner and sends the cards away. A rebuild
 * does its work when played: it arranges the slots, puts the cards back where they were seen, and
 * then Glide brings them to the origins of those slots. It reads the hand's shared list at that
 * time, so later changes to the hand count. The tram animation instead fixes its cards, their
 * order and their start times while it is built.
 */
#include "table/animations/hand_animations.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "base/context.h"

namespace table {

using engine::Lerp;
using engine::MakeTimeline;
using engine::SortingLayer;
using engine::Vector3;

namespace {

// ---- Rebuilding a hand

// What is lifted over a popup's dark ground stays there.
void LayInOrder(const CardList& cards, Sorting& sorting) {
  int order = 0;
  for (const auto& card : cards) {
    const auto layer = card->SortingLayer() == SortingLayer::Overlay ? SortingLayer::Overlay : SortingLayer::Scene;
    if (!card->IsHeld()) sorting.SetSortingLayerWithOrder(*card, layer, order);
    // The order also grows past a held card, which keeps its place free in the stack. With a step
    // of 10 and the second of three cards held, the others get 0 and 20.
    order += Sorting::CardStackSortingOrderStep;
  }
}

// New slots for the cards, which stay where they are seen.
void ArrangeInPlace(const CardList& cards, const std::function<void()>& arrange) {
  // Places are matched to cards by index, so `arrange` must leave the list's order and length
  // alone. Restoring the world placement turns the old place into an offset within the new slot,
  // and Glide then brings that offset down to zero.
  std::vector<std::pair<Vector3, Vector3>> places;
  for (const auto& card : cards) places.emplace_back(card->Object().WorldPosition(), card->Object().WorldRotation());
  arrange();
  for (std::size_t i = 0; i < cards.size(); ++i) {
    cards[i]->Object().SetWorldPosition(places[i].first);
    cards[i]->Object().SetWorldRotation(places[i].second);
  }
}

// All cards of a hand on their way to the origins of their slots.
class Glide : public engine::Tween::Change {
 public:
  Glide(CardListPtr cards, CardsSpacer& spacer) : cards_(std::move(cards)), spacer_(spacer) {}

  // The tween hangs on the spacer as its target; single cards may drop out without ending it.
  bool HasTarget() const override { return bool(spacer_); }

  // The ways are measured only now, because the step before has just given the cards new parents
  // and offsets.
  void Begin() override {
    for (const auto& card : *cards_) {
      const auto& object = card->Object();
      const auto turn = engine::ShortestTurn(object.Rotation(), CardView::RotationOf(card->IsFaceUp()));
      ways_.push_back({card, object.Parent(), object.Position(), object.Rotation(), turn});
    }
  }

  void Show(float progress) override {
    // Whoever takes a card from here keeps it, also when the finger has let go.
    std::erase_if(ways_, [](const Way& way) {
      // The test for a card that is gone must come first, as the other two look into the card. A
      // changed parent means that something else has placed the card since, for example a newer
      // rebuild.
      return !way.card || way.card->IsHeld() || way.slot != way.card->Object().Parent();
    });
    for (const auto& way : ways_) {
      auto& object = way.card->Object();
      object.SetPosition(Lerp(way.position, {}, progress));
      // The last step sets the rotation outright. Start plus turn may be the same angle written
      // differently, such as 350 + 20 = 370 for 10, and the card may have changed its side on the
      // way.
      object.SetRotation(progress == 1 ? CardView::RotationOf(way.card->IsFaceUp())
                                       : way.rotation + way.turn * progress);
    }
  }

 private:
  // Where a card started within its slot, and the whole turn it has to make. The slot is kept to
  // notice when the card gets another parent.
  struct Way {
    CardRef card;
    engine::Ref<engine::SceneObject> slot;
    Vector3 position, rotation, turn;
  };
  CardListPtr cards_;
  engine::Ref<CardsSpacer> spacer_;
  std::vector<Way> ways_;
};

// ---- Taking all that is left

engine::TimelinePtr TurnHandUp(const CardList& cards, const TramAnimationConfig& config,
                               device::ISoundManager& sounds) {
  auto hand = MakeTimeline();
  double start = 0;
  for (const auto& card : cards) {
    const auto turn = MakeTimeline();
    // The config is copied because this runs long after the constructor has returned. The sound
    // manager is only referred to and must outlive the animation.
    turn->Append([card, config, &sounds] {
      card->RotateFrontUpsideDown();
      sounds.PlaySoundEffect(config.cardFlipSound, config.cardFlipSoundData);
    });
    turn->Append(FlyTo(*card, {}, config.flipMoveDuration).With(config.flipMoveEase));
    turn->Join(RotateTo(card->Object(), {180, -180, 0}, config.flipMoveDuration).With(config.flipMoveEase));
    // This bends the time of the whole turn, on top of the easing of the tweens inside it.
    turn->SetEasing(config.flipSequenceEase);
    hand->Insert(start, turn);
    // Cards overlap when this is shorter than the move: with 0.1 between them and moves of 0.3,
    // the third runs from 0.2 to 0.5.
    start += config.flipInsertAtTime;
  }
  return hand;
}

engine::TimelinePtr RaisePlayersHand(CardList cards, const TramAnimationConfig& config, device::ISoundManager& sounds) {
  // The list is a copy of its own, so reversing it leaves the caller's hand as it was. The last
  // card rises first.
  std::ranges::reverse(cards);
  auto hand = MakeTimeline();
  hand->Append([config, &sounds] { sounds.PlaySoundEffect(config.confettySound, config.confettySoundData); });
  const auto raise = [&](double start, double interval, Vector3 position, float duration, const engine::Easing& ease) {
    for (const auto& card : cards) {
      hand->Insert(start, FlyTo(*card, position, duration).With(ease));
      start += interval;
    }
  };
  // The turns use the same starts, duration and easing as the first raise, so each card
  // straightens while it moves.
  double turn = 0;
  for (const auto& card : cards) {
    hand->Insert(turn,
                 RotateTo(card->Object(), {}, config.playerCardsFirstMoveDuration).With(config.playerCardsFirstEase));
    turn += config.playerCardsMoveFirstInterval;
  }
  raise(0, config.playerCardsMoveFirstInterval, config.playerCardsFirstPosition, config.playerCardsFirstMoveDuration,
        config.playerCardsFirstEase);
  // The time at which the last card ends its first move: five cards with 0.4 each and 0.1 between
  // them give 0.8. A completion amount of 0.5 then starts the second move at 0.4, while later
  // cards are still in their first. The size becomes a float before 1 is taken off, so an empty
  // hand gives -1 and not a huge number.
  const float firstStage =
      config.playerCardsFirstMoveDuration + config.playerCardsMoveFirstInterval * (float(cards.size()) - 1);
  raise(firstStage * config.firstStageCompletionAmount, config.playerCardsMoveSecondInterval,
        config.playerCardsSecondMovePosition, config.playerCardsSecondMoveDuration, config.playerCardsSecondEase);
  return hand;
}

engine::TimelinePtr ShowBanner(const TheRestAreMine& banner) {
  const auto& config = banner.theRestAreMineConfig;
  auto timeline = MakeTimeline();
  timeline->Append([clip = banner.theRestAreMineAnimation] {
    clip->Object().SetActive(true);
    clip->Play();
  });
  timeline->Join(banner.darkenerController->ShowRadialGlow(config.radialGlowFadeDuration));
  // The delay counts from the start of the banner, not from the end of the glow.
  timeline->Insert(config.confettiDelay, [confetti = banner.theRestAreMineConfetti] { confetti->SetActive(true); });
  timeline->AppendInterval(config.fadeOutDelay);
  timeline->Append(banner.darkenerController->HideDarkener());
  timeline->AppendInterval(config.completeAnimationDelay);
  timeline->Append([clip = banner.theRestAreMineAnimation, confetti = banner.theRestAreMineConfetti] {
    clip->Object().SetActive(false);
    confetti->SetActive(false);
  });
  return timeline;
}

void Shuffle(CardList& cards) {
  auto& randomness = base::Context::Current().Randomness();
  // Each place from the back swaps with one at or before it, itself included. The upper bound of
  // Next has to be exclusive, or the first swap could reach past the end. Lists of no card or one
  // skip the loop.
  for (std::size_t last = cards.size(); last > 1; --last)
    std::swap(cards[last - 1], cards[std::size_t(randomness.Next(0, int(last)))]);
}

engine::TimelinePtr SendAway(const CardList& cards, Vector3 exit, const TramAnimationConfig& config,
                             device::ISoundManager& sounds) {
  auto all = MakeTimeline();
  all->Append([config, &sounds] { sounds.PlaySoundEffect(config.collectCardSound, config.collectCardSoundData); });
  // Cards leave in list order, one exitInterval apart, so the caller decides the order by
  // shuffling first.
  double start = 0;
  for (const auto& card : cards) {
    all->Insert(start, FlyToWorld(*card, exit, config.exitMoveDuration).With(config.exitEase));
    start += config.exitInterval;
  }
  // Also when the table goes before the last card: this sound has no end of its own.
  all->killed.SubscribeForever([config, &sounds] { sounds.StopSoundEffect(config.collectCardSound); });
  return all;
}

}  // namespace

HandRebuildAnimation::HandRebuildAnimation(SortingPtr sorting, CardListPtr cards, CardsSpacer& cardsSpacer,
                                           const HandRebuildAnimConfig& config) {
  // The spacer is held by a Ref, since this runs only when the animation is played. It has to come
  // before Glide, which measures from the new slots.
  Sequence().Append([sorting, cards, spacer = engine::Ref<CardsSpacer>(cardsSpacer)] {
    ArrangeInPlace(*cards, [&] { spacer->ArrangeCards(*cards); });
    LayInOrder(*cards, *sorting);
  });
  Sequence().Append(engine::Tween(std::make_unique<Glide>(cards, cardsSpacer), config.duration).With(config.ease));
}

HandRebuildAnimation::HandRebuildAnimation(SortingPtr sorting, CardListPtr cards, CardList priorityCards,
                                           CardsSpacer& cardsSpacer, const HandRebuildAnimConfig& config) {
  // The priority cards are copied now, while the hand's list is shared and read later.
  Sequence().Append([sorting, cards, priorityCards, spacer = engine::Ref<CardsSpacer>(cardsSpacer)] {
    ArrangeInPlace(*cards, [&] { spacer->ArrangeCardsWithPriority(*cards, priorityCards); });
    LayInOrder(*cards, *sorting);
  });
  Sequence().Append(engine::Tween(std::make_unique<Glide>(cards, cardsSpacer), config.duration).With(config.ease));
}

HandRebuildAnimation::HandRebuildAnimation(SortingPtr sorting, CardView& returningCard, CardListPtr cards,
                                           CardsSpacer& cardsSpacer, const HandRebuildAnimConfig& config)
    : HandRebuildAnimation(sorting, cards, cardsSpacer, config) {
  // This counts on running after the first step of the other constructor, whose LayInOrder would
  // otherwise put the card back on the Scene layer.
  Sequence().Insert(0, [sorting, card = CardRef(returningCard)] {
    sorting->BringFrontOnLayer(*card, SortingLayer::Animation, Sorting::CardStackSortingOrderStep);
  });
  // Unless the whole hand was lifted meanwhile.
  Sequence().Append([sorting, cards, card = CardRef(returningCard)] {
    // Still being on the Animation layer shows that nothing has sorted the card anew. Laying out
    // the whole list gives it the order of its place in the hand.
    if (card->SortingLayer() == SortingLayer::Animation) LayInOrder(*cards, *sorting);
  });
}

TramAnimation::TramAnimation(const TramAnimationConfig& config, device::ISoundManager& sounds,
                             const std::array<CardList, 4>& cards, Vector3 exit, const TheRestAreMine& banner) {
  const auto hands = MakeTimeline();
  hands->Append(banner.darkenerController->ShowDarkener());
  double start = 0;
  for (const int seat : config.seatsOrderMoveSubSequences) {
    const auto& hand = cards.at(std::size_t(seat));
    hands->Insert(start, seat == 0 ? RaisePlayersHand(hand, config, sounds) : TurnHandUp(hand, config, sounds));
    // The player's own hand takes no time slot and starts together with the next one. With an
    // interval of 0.5 and the order 1, 0, 2, 3 the hands start at 0, 0.5, 0.5 and 1.
    if (seat != 0) start += config.flipInterval;
  }
  // A share of the time the hands take: if they last 2 seconds, a modifier of 0.75 brings the
  // banner in at 1.5, before they are done.
  const double bannerStart = hands->Length() * config.stageTwoInsertModifier;
  Sequence().Append(hands).Insert(bannerStart, ShowBanner(banner)).AppendInterval(config.waitBeforeExit);

  CardList leaving;
  for (const int seat : config.seatsOrderOutSubSequences)
    leaving.insert(leaving.end(), cards.at(std::size_t(seat)).begin(), cards.at(std::size_t(seat)).end());
  // The shuffle happens while the animation is built, so the order of leaving is settled before it
  // plays.
  Shuffle(leaving);
  Sequence().Append(SendAway(leaving, exit, config, sounds));
}

}  // namespace table
