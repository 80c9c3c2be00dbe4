// The faces of the cards, put together from the pictures of suits, ranks and courts.
#pragma once

#include "engine/graphics/pictures.h"
#include "game/kernel/card.h"

namespace table {

// Adds "cards/2_of_clubs" to "cards/ace_of_spades" as cards/layout.json in the folder of the art describes them.
void AddCardFaces(engine::Pictures& pictures, const std::filesystem::path& art);

// "cards/ace_of_spades"
std::string CardPicture(game::Card card);

}  // namespace table
