/*
 * Composes card faces as SVG text from smaller drawings and stores each among the pictures under
 * the card's name. AddCardFaces reads the layout and lets one FaceWriter go through its suits and
 * the thirteen ranks; the paper is written first, since later SVG elements cover earlier ones.
 * CardPicture forms the same names from a game card, so both must agree on the words for ranks and
 * suits.
 */
#include "table/card_faces.h"

#include <sstream>

#include "base/context.h"
#include "engine/storage/files.h"

namespace table {
namespace {

struct Card {
  float width = 250, height = 350, radius = 15;
  std::string paper;
};
BOOST_DESCRIBE_STRUCT(Card, (), (width, height, radius, paper))

struct Border {
  float inset = 0, width = 0;
  std::string colour;
};
BOOST_DESCRIBE_STRUCT(Border, (), (inset, width, colour))

// From its upper left corner.
struct Area {
  float x = 0, y = 0, width = 0, height = 0;
};
BOOST_DESCRIBE_STRUCT(Area, (), (x, y, width, height))

struct Corner {
  Area rank, suit;
};
BOOST_DESCRIBE_STRUCT(Corner, (), (rank, suit))

// Around its middle.
struct Pip {
  float x = 0, y = 0, size = 0;
  bool halfTurn = false;
};
BOOST_DESCRIBE_STRUCT(Pip, (), (x, y, size, halfTurn))

struct Layout {
  Card card;
  Border border;
  std::map<std::string, std::string> suits;
  Corner corner;
  Area court, aceOfSpades;
  // By the sign of the rank, such as 10. Face looks up ranks without a drawing of their own here,
  // and a missing one throws.
  std::map<std::string, std::vector<Pip>> pips;
};
BOOST_DESCRIBE_STRUCT(Layout, (), (card, border, suits, corner, court, aceOfSpades, pips))

constexpr std::pair<const char*, const char*> ranks[] = {
    {"2", "2"}, {"3", "3"},   {"4", "4"},    {"5", "5"},     {"6", "6"},    {"7", "7"},  {"8", "8"},
    {"9", "9"}, {"10", "10"}, {"j", "jack"}, {"q", "queen"}, {"k", "king"}, {"a", "ace"}};

// Drops each fill attribute from its leading space to its closing quote, because a shape's own
// fill would win over the one that Put sets on the group around it.
std::string WithoutColours(std::string_view drawing) {
  constexpr std::string_view colour = " fill=\"";
  std::string rest;
  for (auto at = drawing.find(colour); at != drawing.npos; at = drawing.find(colour)) {
    rest += drawing.substr(0, at);
    drawing.remove_prefix(drawing.find('"', at + colour.size()) + 1);
  }
  return rest.append(drawing);
}

// Writes one drawing out of the pieces of others.
class FaceWriter {
 public:
  FaceWriter(engine::Pictures& pictures, const Layout& layout) : pictures_(pictures), layout_(layout) {}

  std::string Face(const std::string& suit, const std::string& rank, const std::string& name) {
    const std::string& colour = layout_.suits.at(suit);
    text_.str("");
    text_ << "<svg viewBox='0 0 " << layout_.card.width << ' ' << layout_.card.height << "'>";
    PutPaper();
    for (bool isTurned : {false, true}) {
      Put("cards/rank_" + rank, layout_.corner.rank, isTurned, colour);
      Put("cards/" + suit, layout_.corner.suit, isTurned, colour);
    }
    // Tested ahead of the general case, since this ace has its own drawing too, but another area
    // than the courts.
    if (name == "cards/ace_of_spades") {
      Put(name, layout_.aceOfSpades);
    } else if (pictures_.Has(name)) {
      Put(name, layout_.court);
    } else {
      for (const Pip& pip : layout_.pips.at(rank)) PutPip(suit, pip, colour);
    }
    text_ << "</svg>";
    return text_.str();
  }

 private:
  // The border's radius shrinks by the inset to keep its corners concentric with the card's: an
  // inset of 10 on the default card gives 230 by 330 with a radius of 5.
  void PutPaper() {
    const auto& [card, border] = std::tie(layout_.card, layout_.border);
    text_ << "<rect width='" << card.width << "' height='" << card.height << "' rx='" << card.radius << "' fill='"
          << card.paper << "'/><rect x='" << border.inset << "' y='" << border.inset << "' width='"
          << card.width - 2 * border.inset << "' height='" << card.height - 2 * border.inset << "' rx='"
          << card.radius - border.inset << "' fill='none' stroke='" << border.colour << "' stroke-width='"
          << border.width << "'/>";
  }

  // Turned means by half a turn of the whole card.
  void Put(const std::string& picture, Area area, bool isTurned = false, const std::string& colour = "") {
    const engine::Svg& drawing = pictures_.DrawingOf(picture);
    // SVG applies transforms from right to left: scaled, moved to the area, then turned about the
    // card's middle. On a 250 by 350 card a turned area of size 30 at 10, 10 ends up between 210,
    // 310 and 240, 340.
    text_ << "<g transform='";
    if (isTurned) text_ << "rotate(180 " << layout_.card.width / 2 << ' ' << layout_.card.height / 2 << ") ";
    text_ << "translate(" << area.x << ' ' << area.y << ") scale(" << area.width / drawing.view.width << ' '
          << area.height / drawing.view.height << ")'";
    if (colour.empty()) {
      text_ << '>' << drawing.body;
    } else {
      text_ << " fill='" << colour << "'>" << WithoutColours(drawing.body);
    }
    text_ << "</g>";
  }

  // On a 250 by 350 card a half-turned pip at 75, 280 is put at 175, 70, and the turn in Put
  // brings it back to 75, 280, upside down.
  void PutPip(const std::string& suit, const Pip& pip, const std::string& colour) {
    // The place from which half a turn of the card leads to the pip's own.
    float x = pip.halfTurn ? layout_.card.width - pip.x : pip.x;
    float y = pip.halfTurn ? layout_.card.height - pip.y : pip.y;
    Put("cards/" + suit, {x - pip.size / 2, y - pip.size / 2, pip.size, pip.size}, pip.halfTurn, colour);
  }

  engine::Pictures& pictures_;
  const Layout& layout_;
  std::ostringstream text_;
};

}  // namespace

void AddCardFaces(engine::Pictures& pictures, const std::filesystem::path& art) {
  const auto layout = engine::ReadJson<Layout>(art / "cards/layout.json", {.names = base::Dialect::SnakeCase});
  FaceWriter writer(pictures, layout);
  for (const auto& [suit, colour] : layout.suits)
    for (auto [sign, word] : ranks) {
      std::string name = std::string("cards/") + word + "_of_" + suit;
      // The face is complete before Add takes the name, which may be that of the drawing it was
      // made from.
      pictures.Add(name, writer.Face(suit, sign, name));
    }
}

// Adding the length before taking off 2 keeps the unsigned value from wrapping: rank 2 gives 0, 13
// gives 11, and both 1 and 14 give 12, the ace. Suits count from 1 in the order of the list.
std::string CardPicture(game::Card card) {
  static constexpr const char* suits[] = {"hearts", "clubs", "diamonds", "spades"};
  // The list begins with the two and ends with the ace.
  const auto rank = (std::size_t(card.rank) + std::size(ranks) - 2) % std::size(ranks);
  return std::string("cards/") + ranks[rank].second + "_of_" + suits[std::size_t(card.suit) - 1];
}

}  // namespace table
