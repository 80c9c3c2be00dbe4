#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/model/round.h"

// The short texts in which saved games hold things. Unknown letters read as the first seat, the ace and spades; a text
// that isn't whole throws.
namespace game {

std::string ToDataString(Card card);                       // TH, the ten of hearts
std::string ToDataString(const std::vector<Card>& cards);  // AS2S3S
std::string ToDataString(const Play& play);                // w:QS
std::string ToDataString(const Trick& trick);              // s:2H,w:KH
std::string ToDataString(const Contract& contract);        // n:4, and n:-0 for a blind nil
std::string ToDataString(const Auction& auction);          // s:3,w:0

std::int32_t SeatFromDataString(std::string_view text);
Card CardFromDataString(std::string_view text);
std::vector<Card> CardsFromDataString(std::string_view text);
Play PlayFromDataString(std::string_view text);
Trick TrickFromDataString(std::string_view text);
Contract ContractFromDataString(std::string_view text);
Auction AuctionFromDataString(std::string_view text);

// For people to read: "West:Q♠, North:A♠".
std::string_view SeatToFullName(std::int32_t seat);
std::string ToAnalyzingString(Card card);
std::string ToAnalyzingString(const std::vector<Card>& cards);
std::string ToAnalyzingString(const Play& play);
std::string ToAnalyzingString(const Trick& trick);
std::string ToAnalyzingString(const Hand& hand, bool vertical = false);

// The position in each dealer's seed bank, "3:0:17:5". A text of any other form reads as four zeros, and so does a
// negative position as zero.
using SeedBankIndices = std::array<std::int32_t, 4>;
std::string SeedBankIndicesToString(const SeedBankIndices& indices);
SeedBankIndices SeedBankIndicesFromString(std::string_view text);

}  // namespace game
