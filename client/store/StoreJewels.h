#pragma once

namespace Hux::Zentro {
struct GachaBox;
}

// How often the player can open this chest now without paying in coins or pearls.
int CountReadyDraws(const Hux::Zentro::GachaBox& box);
