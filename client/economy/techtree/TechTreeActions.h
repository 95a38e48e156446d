#pragma once

struct TradingPostData;

// What happens in the windows of research, and at the building of its orders.
struct TechTreeWindowClosed {};
struct TechOrderWindowClosed {};
struct TechOrderComplete {};    // all barrels are full, and the player has seen it
struct TechOrderInProgress {};  // there are others
struct TechOrderUpdate {
  const TradingPostData* tradingPostData;  // for the length of the call
};
