#pragma once

#include <string>

struct Item;

// What the player's side needs a good for, and how one comes by it: two lines below its description. Empty for what says
// so itself, such as boosts and shards.
std::string DescribePurpose(const Item& item);
