#pragma once

#include <string>

struct Item;

// Tells what the player's faction needs an item for, and where it comes from, in two lines to add to its description.
// Empty if nothing needs the item, or if its description says all this already, as for boosts and shards.
std::string DescribePurpose(const Item& item);
