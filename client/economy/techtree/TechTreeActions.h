#pragma once

struct TradingPostData;

// Actions of the research windows, and of the building with the scholars' orders.
struct TechTreeWindowClosed {};
struct TechOrderWindowClosed {};
struct TechOrderComplete {};    // all barrels were full when the player closed the window
struct TechOrderInProgress {};  // the first order of a new set was delivered
struct TechOrderUpdate {
  const TradingPostData* tradingPostData;  // valid only during the call
};
