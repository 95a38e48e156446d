/*
 * Collects events in a static ring buffer, posts them to the backend in batches and passes some on
 * to attribution, analytics and marketing services. An event is cleaned, filtered and buffered;
 * Update counts down a timer and Flush then sends the whole buffer. Buffer, filter and timer are
 * static, so events can be recorded before a session exists, and Connect schedules their sending.
 * Events for third parties take another path, through checks of consent and of the tracking setup,
 * and are dropped rather than kept if these fail.
 */
#include "client/sdk/services/TelemetryManager.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/data/StringUtil.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Time.h"
#include "client/core/runtime/Version.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/ExternalServices.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/TosManager.h"
#include "client/sdk/services/AttributionServices.h"
#include "client/sdk/store/iap/Item.h"
#include "client/sdk/store/iap/Transaction.h"
#include "engine/core/Guid.h"
#include "engine/core/Log.h"
#include "engine/core/NeverDestroyed.h"

namespace Hux::Zentro {

using engine::Json;

namespace {

// Connects the global Telemetry functions to this manager. Events and the user level go to static
// members and so need no manager. The other calls need an instance and are dropped if the hub has
// none.
class Facade : public ::Telemetry::Manager {
 public:
  Facade() { ::Telemetry::Install(this); }

  void SetUserLevel(int level) override { TelemetryManager::UserLevel = level; }
  void Event(const std::string& name, int value, const Json& eventData) override {
    TelemetryManager::Event(name, value, eventData);
  }
  void Flush() override { CallManager(&TelemetryManager::Flush); }
  void AppOpen(::Telemetry::AppOpenType type) override { CallManager(&TelemetryManager::AppOpen, type); }
  void TutorialComplete(const std::string& id) override { CallManager(&TelemetryManager::TutorialComplete, id); }
  void LevelUp(int level) override { CallManager(&TelemetryManager::LevelUp, level); }
  void AchievementClaimed(const std::string& id) override { CallManager(&TelemetryManager::AchievementClaimed, id); }
  void Payment(const IAP::Item& item, const IAP::Transaction& transaction) override {
    CallManager(&TelemetryManager::Payment, item, transaction);
  }
  void Login() override { CallManager(&TelemetryManager::Login); }
  void OfferView(const std::string& id) override { CallManager(&TelemetryManager::OfferView, id); }

 private:
  // Takes the parameter types of the method and those of the arguments separately, so that they
  // need not be identical. The hub itself must exist; just its manager may be null.
  template <class... Parameters, class... Args>
  static void CallManager(void (TelemetryManager::*method)(Parameters...), const Args&... args) {
    if (TelemetryManager* manager = Hub::Instance()->TelemetryManager) (manager->*method)(args...);
  }
};
// Its constructor installs the facade during static initialization, so no other code has to do it.
const Facade facade;

}  // namespace

// ---- Pending events

Collections::CircularBuffer<TelemetryManager::Record>& TelemetryManager::Buffer() {
  // Created at first use, so it also works for events from static initialization, and not
  // destroyed, so late events at exit still find it. With a size of 256 it holds 255 events; after
  // that the oldest ones make way.
  static engine::NeverDestroyed<Collections::CircularBuffer<Record>> buffer(256);
  return *buffer;
}

void TelemetryManager::Event(const std::string& name, int value, const Json& eventData) {
  EventInternal(Time::Now(), name, value, eventData);
}

void TelemetryManager::EventInternal(int time, const std::string& name, int value, const Json& eventData) {
  static constexpr std::string_view _valid = "abcdefghijklmnopqrstuvwxyz0123456789/_-";
  const bool isPath = name.find('/') != std::string::npos;
  // Names with a slash are cleaned with the set above, which allows it; others use the stricter
  // default. "Odr/Set-Yield!" becomes "odr/set-yield".
  std::string cleaned = StringUtil::SafeKey(name, isPath ? _valid : StringUtil::valid);
  // Compares the cleaned name, so a prefix with a capital letter would match nothing.
  if (IsFiltered(cleaned)) {
    Debug::Log("[ZentroEvent] filtering out event {0}", cleaned);
    return;
  }
  Debug::Log("[ZentroEvent] Event: '{0}' '{1}' '{2}'", cleaned, value, eventData);
  // Stores the level at the time of the event; it may have changed by the time the batch is sent.
  Buffer().Push({time, std::move(cleaned), value, UserLevel, eventData});
  // Leaves a running countdown alone. One that has run out restarts with half a second, in which
  // more events can join the batch.
  if (_flushTimer < 0) _flushTimer = 0.5f;
}

// An empty list filters nothing, while an empty prefix would match all names.
bool TelemetryManager::IsFiltered(const std::string& name) {
  return std::ranges::any_of(_filter, [&](const std::string& prefix) { return name.starts_with(prefix); });
}

// Moves the buffered events into a list, oldest first. The buffer is emptied at once, so an event
// is not sent twice, but a batch whose request fails is gone.
Json TelemetryManager::TakeRecords() {
  Json records = Json::List();
  for (std::size_t i = 0; i < Buffer().Count(); ++i) {
    const auto& [time, name, value, level, data] = Buffer()[i];
    // The backend gets these values by position, so their order is part of the protocol.
    records.Append(Json::List({time, name, value, level, data}));
  }
  Buffer().Clear();
  return records;
}

void TelemetryManager::Flush() {
  if (Buffer().Count() == 0 || !Hub().IsConnected()) {
    // Tries again in a second. Events recorded before the login stay in the buffer meanwhile.
    _flushTimer = 1;
    return;
  }
  const RequestPtr request = Hub().ApiEndPoint()->Post("/telemetry");
  request->AddData("events", TakeRecords());
  request->mayFail = true;  // losing events is acceptable
  Hub().ApiEndPoint()->Service(request);
  _flushTimer = _flushInterval;
}

// ---- The session

void TelemetryManager::Initialize(const Config&) { UserLevel = 1; }

void TelemetryManager::Connect() {
  const Json& settings = Hub().LoginManager->LoginData()["tele"];
  // Without a new value the interval of the previous session stays in use.
  _flushInterval = Dot::Single("interval", settings, _flushInterval);
  // If events are waiting, 0 lets the next Update fall below zero and flush at once.
  _flushTimer = Buffer().Count() > 0 ? 0 : _flushInterval;
  // A missing filter keeps the old prefixes, whereas an empty list removes them.
  if (settings["filter"].IsList()) _filter = Dot::StringList("filter", settings);
  SetState(SubSystemState::Connected);
}

void TelemetryManager::Disconnect(bool isLogout) {
  // Must be read before the state changes below. After a lost connection there is no session left
  // to send in.
  const bool canStillSend = isLogout && State() == SubSystemState::Connected;
  if (canStillSend && Buffer().Count() > 0)
    Hub().ApiEndPoint()->SendAtSessionEnd("/telemetry", {{"events", TakeRecords()}});
  // Events left here would go out in the next session, which may belong to another player.
  Buffer().Clear();
  SetState(SubSystemState::Disconnected);
}

void TelemetryManager::Update() {
  _flushTimer -= Time::deltaTime();
  // Flush sets the timer again on both of its paths. Otherwise it would run in each following
  // frame.
  if (_flushTimer < 0) Flush();
}

// ---- Opening and closing the game

static Json AppDetails() {
  // Needs a hub with a LoginManager. The uuid is new for each call, so it identifies the event and
  // not the player.
  return Json::Table({{"app_version", Version::GetVersion()},
                      {"user_id", Hub::Instance()->LoginManager->LocalUserId().ToString()},
                      {"uuid", engine::Guid::New().ToString()}});
}

void TelemetryManager::AppOpen(AppOpenType type) {
  // Indexed by the value of AppOpenType, so the names must stay in the order of its enumerators.
  static constexpr std::string_view kTypes[] = {"cold_start", "warm_start", "warm_restart"};
  Json data = AppDetails();
  data.Set("type", kTypes[type]);
  Event("app_open", 1, data);
}

void TelemetryManager::OnEnteredBackground() { Event("app_close", 1, AppDetails()); }

// ---- Third-party services

bool TelemetryManager::MaySendToThirdParties() {
  // Inside the class, Hub is the inherited accessor, so the type needs its namespace.
  const auto& hub = *Zentro::Hub::Instance();
  return hub.IsConnected() && !(hub.TosManager && hub.TosManager->GetOptout3P());
}

using LogLevel = engine::log::Level;

// Runs `send` if the player's data may be shared. Exceptions derived from std::exception end here
// as a log entry, so a failing service does not disturb the game. At level Log the reason is left
// out of the message.
static void SendToThirdParties(LogLevel level, std::string_view message, const Action<>& send) {
  if (!TelemetryManager::MaySendToThirdParties()) return;
  try {
    send();
  } catch (const std::exception& error) {
    const std::string reason = level == LogLevel::Log ? "" : fmt::format(": {}", error.what());
    engine::log::Write(level, fmt::format("[ZentroTelemetryManager] {}{}", message, reason));
  }
}

// Adds two conditions to those of SendToThirdParties: the service is enabled and its setup has
// finished. Events from before that moment are not sent later.
static void SendToAppsFlyer(LogLevel level, std::string_view message, const Action<>& send) {
  const LoginManager& login = *Hub::Instance()->LoginManager;
  if (login.AppsflyerEnabled() && login.TrackingInitComplete) SendToThirdParties(level, message, send);
}

// Does not ask for consent itself; the methods below call it from within SendToAppsFlyer. The
// table is taken by value so that adding the level leaves the caller's values alone.
void TelemetryManager::trackRichEvent(const std::string& eventName, Json eventValues) {
  eventValues.Set("level", std::to_string(UserLevel));
  if (Hub::Instance()->LoginManager->AppsflyerEnabled()) {
    AppsFlyerService::Instance().SendEvent(eventName, eventValues);
  }
  FirebaseService::Instance().LogEvent(eventName, eventValues);
}

// Sends the event to the third-party services and to the studio's own backend.
static void TrackEverywhere(const std::string& name, const Json& values) {
  // `values` stays without "level" here. The backend gets the level from the record that Event
  // makes.
  TelemetryManager::trackRichEvent(name, values);
  TelemetryManager::Event(name, 1, values);
}

void TelemetryManager::TutorialComplete(const std::string& tutorialId) {
  const std::string id = tutorialId.empty() ? "NUE" : tutorialId;
  SendToAppsFlyer(LogLevel::Log, "failed to send AppsFlyer event for TutorialComplate", [&] {
    TrackEverywhere("af_tutorial_completion",
                    Json::Table({{"af_success", "1"}, {"af_content_type", "tutorial"}, {"af_content_id", id}}));
  });
  // Stands outside the AppsFlyer call because it depends on consent alone. Without an id the event
  // is "tutorial_completed_NUE".
  SendToThirdParties(LogLevel::Warning, "issue on logging achievement event to Appboy",
                     [&] { MarketingProfile::Instance().LogCustomEvent("tutorial_completed_" + id, {}); });
}

// "af_level" is the level reached, while the added "level" is UserLevel, which may differ. The
// backend gets no copy of this event.
void TelemetryManager::LevelUp(int level) {
  SendToAppsFlyer(LogLevel::Warning, "issue on logging level up event to AppsFlyer", [&] {
    trackRichEvent("af_level_achieved", Json::Table({{"af_level", std::to_string(level)}}));
  });
}

void TelemetryManager::AchievementClaimed(const std::string& achievementId) {
  SendToAppsFlyer(LogLevel::Warning, "issue on logging achievement event to AppsFlyer", [&] {
    TrackEverywhere("af_achievement_unlocked", Json::Table({{"af_content_type", "achievement"},
                                                            {"af_content_id", achievementId},
                                                            {"af_description", achievementId}}));
  });
}

void TelemetryManager::Payment(const IAP::Item& item, const IAP::Transaction& transaction) {
  constexpr std::string_view kPaymentProvider = "googleapp";
  const float price = item.cents / 100;
  const std::string priceText = fmt::format("{}", price);
  SendToAppsFlyer(LogLevel::Error, "issue logging payment to AppsFlyer", [&] {
    trackRichEvent("af_purchase", Json::Table({{"af_content_type", "product"},
                                               {"af_content_id", item.productId},
                                               {"af_currency", item.currencyCode},
                                               {"af_revenue", priceText},
                                               {"af_price", priceText},
                                               {"af_quantity", "1"},
                                               {"af_receipt_id", transaction.transactionId},
                                               {"af_param_1", kPaymentProvider}}));
  });
  // Has its own checks and its own error handling, so the purchase is still logged here if
  // AppsFlyer is disabled or throws.
  SendToThirdParties(LogLevel::Error, "issue logging payment to Appboy", [&] {
    MarketingProfile::Instance().LogPurchase(
        item.productId, item.currencyCode, price, 1,
        Json::Table({{"transaction_id", transaction.transactionId}, {"paymentProvider", kPaymentProvider}}));
  });
}

// Also records the login for the backend, but under the same conditions as for the third parties.
void TelemetryManager::Login() {
  SendToAppsFlyer(LogLevel::Error, "issue logging login event to AppsFlyer",
                  [] { TrackEverywhere("af_login", Json::Table()); });
}

void TelemetryManager::OfferView(const std::string& offerId) {
  SendToAppsFlyer(LogLevel::Warning, "issue on logging offer view event to AppsFlyer", [&] {
    trackRichEvent("af_content_view", Json::Table({{"af_content_id", offerId}, {"af_content_type", "offer"}}));
  });
}

}  // namespace Hux::Zentro
