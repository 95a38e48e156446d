/*
 * Formats a cell as text, with the column before the row.
 */
#include "client/rules/data/HexPos.h"

#include <fmt/format.h>

std::string HexPos::ToString() const { return fmt::format("({},{})", q, r); }
