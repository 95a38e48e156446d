#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Actions: the player follows a ticker to one of these places. The TickerManager leads there.
struct CallToActionAlliance {
  std::int32_t Args = 0;
};
struct CallToActionAllianceShop {
  std::int32_t Args = 0;
};
struct CallToActionBoats {
  std::int32_t Args = 0;
};
struct CallToActionChat {
  std::int32_t Args = 0;
};
struct CallToActionAvE {
  std::int32_t Args = 0;
};
struct CallToActionCommander {
  std::int32_t Args = 0;
};
struct CallToActionDailymissions {
  std::int32_t Args = 0;
};
struct CallToActionEvents {
  std::int32_t Args = 0;
};
struct CallToActionGate {
  std::int32_t Args = 0;
};
struct CallToActionLeaderboards {
  std::int32_t Args = 0;
};
struct CallToActionLog {
  std::int32_t Args = 0;
};
struct CallToActionRecovery {
  std::int32_t Args = 0;
};
struct CallToActionSacredsite {
  std::int32_t Args = 0;
};
struct CallToActionStore {
  std::int32_t Args = 0;
};
struct CallToActionTechtree {
  std::int32_t Args = 0;
};
struct CallToActionTroop {
  std::int32_t Args = 0;
};
struct CallToActionOffer {
  std::int32_t Args = 0;
};
struct CallToActionChallenge {
  std::int32_t Args = 0;
};
struct CallToActionStoreItem {
  std::int32_t Args = 0;
};
struct CallToActionStorePvp {
  std::int32_t Args = 0;
};

// What a ticker says, and where its button leads.
struct TickerData {
  using ClickAction = void (*)(std::int32_t args);

  std::string Message;               // or the identifier of a text
  std::string CallToAction;          // "events", "store", ...; if empty or unknown, there is no button
  float DurationOverride = 0;        // seconds on the bar; 0: as long as usual
  std::int32_t ClickActionArgs = 0;  // for the button's action
  bool AllowDismiss = true;          // whether the bar can be closed

  // Returns a function that dispatches the action with this name; null if there is none.
  static ClickAction GetCallToAction(std::string_view key);
  ClickAction GetCallToAction() const { return GetCallToAction(CallToAction); }
};

// Action: shows this ticker.
struct TickerAction {
  TickerData tickerData;
};

// A ticker that waits for its turn. Its source, such as an event, has at most one of each type.
struct EventTicker {
  std::string eventId, tickerType;
  TickerData Ticker;

  void Follow() const;  // opens the screen that the button leads to
};
struct TimedTicker : EventTicker {
  std::int32_t TickerTS = 0;  // when it is due, in seconds since 1970
};
struct CadenceTicker : EventTicker {
  std::int32_t Recurrence = 0;  // how many times it is shown; below 1: without limit
  std::int32_t Priority = 0;    // lower values come first
  std::int32_t NumTimesDisplayed = 0;
};
struct PersistentTicker : EventTicker {  // a countdown
  std::int32_t StartTimeOffset = 0;      // seconds before EndTime at which it appears
  std::int32_t EndTime = 0;
};
using PersistentTickers = std::vector<PersistentTicker>;

// The countdown that the HUD shows.
struct EventTickerData {
  PersistentTicker persistTicker;
  std::string eventId, tickerType;
};
