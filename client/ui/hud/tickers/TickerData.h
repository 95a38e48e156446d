#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Actions: the player has tapped the button of a ticker that leads to one of these screens. The TickerManager opens it.
struct TickerCall {
  std::int32_t Args = 0;
};
struct CallToActionAlliance : TickerCall {};
struct CallToActionAllianceShop : TickerCall {};
struct CallToActionBoats : TickerCall {};
struct CallToActionChat : TickerCall {};
struct CallToActionAvE : TickerCall {};
struct CallToActionCommander : TickerCall {};
struct CallToActionDailymissions : TickerCall {};
struct CallToActionEvents : TickerCall {};
struct CallToActionGate : TickerCall {};
struct CallToActionLeaderboards : TickerCall {};
struct CallToActionLog : TickerCall {};
struct CallToActionRecovery : TickerCall {};
struct CallToActionSacredsite : TickerCall {};
struct CallToActionStore : TickerCall {};
struct CallToActionTechtree : TickerCall {};
struct CallToActionTroop : TickerCall {};
struct CallToActionOffer : TickerCall {};
struct CallToActionChallenge : TickerCall {};
struct CallToActionStoreItem : TickerCall {};
struct CallToActionStorePvp : TickerCall {};

// What a ticker says, and where its button leads.
struct TickerData {
  using Action = void (*)(std::int32_t args);

  std::string Message;               // text or text id
  std::string CallToAction;          // "events", "store", ...; if empty or unknown, there is no button
  std::int32_t ClickActionArgs = 0;  // argument for the button's action
  float DurationOverride = 0;        // seconds on the bar; 0: as long as usual
  bool AllowDismiss = true;          // whether the bar can be closed
  Action ClickAction = nullptr;      // used instead of `CallToAction`

  // Returns a function that dispatches the action with this name; null if there is none.
  static Action GetCallToAction(std::string_view key);
  Action GetCallToAction() const { return ClickAction ? ClickAction : GetCallToAction(CallToAction); }
};

// Action: shows this ticker.
struct TickerAction {
  TickerData tickerData;
};

// A ticker that waits for its turn. Each source, such as an event, has at most one ticker of each type.
struct EventTicker {
  std::string eventId, tickerType;
  TickerData Ticker;

  void OpenScreen() const;  // opens the screen that the button leads to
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
