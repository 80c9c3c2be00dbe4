#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/kernel/card.h"

// The short texts in which saved games hold things: "TH" is the ten of hearts, "AS2S3S" three spades in a row.
namespace game {

std::string ToDataString(Card card);
std::string ToDataString(const std::vector<Card>& cards);

Card CardFromDataString(std::string_view text);
std::vector<Card> CardsFromDataString(std::string_view text);  // throws when half a card is left over

// The position in each dealer's seed bank, "3:0:17:5". A text of any other form reads as four zeros, and so does a
// negative position as zero.
using SeedBankIndices = std::array<std::int32_t, 4>;
std::string SeedBankIndicesToString(const SeedBankIndices& indices);
SeedBankIndices SeedBankIndicesFromString(std::string_view text);

}  // namespace game
