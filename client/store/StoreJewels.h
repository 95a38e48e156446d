#pragma once

namespace Hux::Zentro {
struct GachaBox;
}

// Returns how many times the player can open this chest now without paying in coins or pearls.
int CountReadyDraws(const Hux::Zentro::GachaBox& box);
