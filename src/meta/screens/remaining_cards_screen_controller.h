#pragma once
#include <array>
#include <span>
#include <vector>

#include "engine/movement/clip_player.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/text.h"
#include "game/kernel/card.h"
#include "ui/widgets/darkener_controller.h"

namespace meta {

// A small card: its rank above its suit. Clips mark it by its colours.
class SmallCard : public engine::Graphic {
 public:
  engine::SpritePtr paper, rank, suit;
  engine::Color paperColor;
  engine::Color signColor;

  void Draw(engine::Painter& painter, engine::Color shade) override;
};
BOOST_DESCRIBE_STRUCT(SmallCard, (engine::Graphic), (paper, rank, suit, paperColor, signColor))

// All cards of a suit, from the two to the ace, in a row that it makes itself.
class SuitRow : public engine::Component {
 public:
  engine::SpritePtr paper, suit;
  engine::Vector2 cardSize;
  float distance = 0;  // from one card to the next
  engine::ClipPtr showClip;
  engine::ClipPtr hideClip;
  engine::Ref<engine::Text> count;

  // By their places in the row.
  const std::vector<engine::Ref<engine::ClipPlayer>>& Cards() const { return cards_; }
  void Reset() const;
  engine::TimelinePtr Mark(std::vector<int> indices, float interval) const;

 protected:
  void Created() override;

 private:
  void AddCard(const char* rank);

  std::vector<engine::Ref<engine::ClipPlayer>> cards_;
};
BOOST_DESCRIBE_STRUCT(SuitRow, (engine::Component), (paper, suit, cardSize, distance, showClip, hideClip, count))

// Shows over the darkened table which cards are still out.
class RemainingCardsScreenController : public engine::Component {
 public:
  std::string appearSfx;
  std::string hideSfx;
  float appearDuration = 0.22f;
  engine::Ref<engine::CanvasGroup> canvasGroup;
  float showStartYPos = 0;  // where the panel comes from and goes to
  float interval = 0;       // between two marked cards of a suit
  engine::Ref<SuitRow> diamonds, clubs, hearts, spades;

  // Before all others.
  void Init(ui::DarkenerController& darkener);
  engine::TimelinePtr ShowRemainingCards(const std::vector<game::Card>& cards);
  engine::TimelinePtr HideRemainingCards();

  // The place of a rank in its row.
  static int RankToIndex(game::Rank rank);

 private:
  std::array<const SuitRow*, 4> Rows() const { return {&*diamonds, &*clubs, &*hearts, &*spades}; }
  void ResetNumbers() const;
  void MovePanel(engine::Timeline& timeline, float alpha, float y) const;

  engine::Ref<ui::DarkenerController> darkener_;
  float targetYPos_ = 0;
  engine::TimelinePtr showAnimation_;
};
BOOST_DESCRIBE_STRUCT(RemainingCardsScreenController, (engine::Component),
                      (appearSfx, hideSfx, appearDuration, canvasGroup, showStartYPos, interval, diamonds, clubs,
                       hearts, spades))

}  // namespace meta
