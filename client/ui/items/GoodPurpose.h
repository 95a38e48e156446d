#pragma once

#include <string>

struct Item;

// Tells what the player's faction needs an item for, and where it comes from, in two lines to add to its description.
// Empty for items whose description says so already, such as boosts and shards.
std::string DescribePurpose(const Item& item);
