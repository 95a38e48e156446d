/*
 * Plans the local notifications that reach the player while the game is in the background. Init
 * ties ScheduleAll to the game's going to the background and ClearAll to its return, so the set is
 * computed anew from the current state on each departure. The helpers for the town and the player
 * first check the player's setting, then work out a time in seconds and pass it to
 * ScheduleLocalNotif. The time of the store's next change comes from a request, so it is fetched
 * beforehand and kept in storeDataRefreshTime.
 */
#include "client/session/notifications/NotificationManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>

#include "client/army/CommanderManager.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/economy/crafting/CraftUtils.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/progression/dailies/DailyBonusManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/region/data/BaseData.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/data/RegionHarvestUtils.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/services/NotificationsManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/settings/SettingsUtils.h"
#include "client/session/TimeUtils.h"
#include "client/social/chat/Utils.h"
#include "client/store/StoreManager.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldManager.h"

using Hux::Localizer;
using Hux::Zentro::Hub;

namespace {

// Starts with the uid, so that names for different players on one device differ. For player 7, the
// boats use "7:OpenUI:TradePost".
std::string NotificationName(std::string_view type, std::string_view item) {
  return fmt::format("{}:{}:{}", LocalPlayerUtils::uid(), type, item);
}

std::string BuildingNotificationName(const BuildingData& building) {
  return NotificationName("BuildingEntityId", building.entityId);
}

// Schedules a notification, and a reminder in case the player has not returned after `remindAfterSeconds`.
void ScheduleWithReminder(const std::string& name, const std::string& message, std::int64_t when,
                          int remindAfterSeconds) {
  NotificationManager::ScheduleLocalNotif(name, message, when);
  // The reminder counts from now, the moment the player leaves, and not from `when`. With a delay
  // of 86400 it comes a day after the departure, whenever the event itself happens.
  NotificationManager::ScheduleLocalNotif(name + ":Reminder", message, Hux::Time::Now() + remindAfterSeconds);
}

// ---- Town. For recurring events, such as finished crafts, only the next one is announced.

struct NextBuilding {
  // Points into the BaseData being examined, so it must not outlive the function that fills it. It
  // stays null if no building qualifies.
  const BuildingData* building = nullptr;
  // The largest value lets the first candidate win without a special case.
  std::int64_t when = std::numeric_limits<std::int64_t>::max();

  void Consider(const BuildingData& other, std::int64_t otherWhen) {
    // Strictly less, so of two buildings with the same time the first one stays.
    if (otherWhen < when) *this = {&other, otherWhen};
  }
};

void ScheduleUpgrades(const BaseData& base) {
  if (!SettingsUtils::IsNotificationEnabled(SettingsUtils::kNotifBaseBuildings)) return;
  for (const auto& building : base.buildingData) {
    if (!building->IsUpgrading()) continue;
    // Each building under construction gets its own notification, as an upgrade happens once and
    // doesn't recur. The timestamp is in milliseconds, hence the division.
    NotificationManager::ScheduleLocalNotif(BuildingNotificationName(*building),
                                            Localizer::Substitute("ID_NOTIF_BUILDING_UPGRADED", "buildingName",
                                                                  LocalBuildingUtils::GetFlavorName(*building)),
                                            building->GetUpgradeCompleteTimestamp() / 1000);
  }
}

// Whether to tell the player that a harvester of this type is full. Excludes harvesters that can't be moved, because
// they exist from the first day and fill up all the time, and harvesters that require one of kFirstHarvesters.
bool NeedsNotification(const BuildingConfig* config) {
  if (!config || !config->CanMove) return false;
  constexpr std::string_view kFirstHarvesters[] = {"HarvesterWood", "HarvesterAKovant"};
  // The search returns the end of the list when none of the required types is in kFirstHarvesters,
  // so only then is the result true.
  return std::ranges::find_first_of(config->RequiredBuildingType, kFirstHarvesters) ==
         config->RequiredBuildingType.end();
}

void ScheduleHarvest(const BaseData& base) {
  if (!SettingsUtils::IsNotificationEnabled(SettingsUtils::kNotifBaseCollectors)) return;
  NextBuilding next;
  for (const auto& building : base.buildingData) {
    const HarvesterConfig* harvester = RegionHarvestUtils::GetHarvesterConfig(building.get());
    // Buildings that aren't harvesters have no harvester config and are passed over.
    if (!harvester || !NeedsNotification(building->Config())) continue;
    const std::int64_t secondsLeft = RegionHarvestUtils::GetSecondsUntilFull(*building, *harvester, Hux::Time::NowMS());
    // A harvester that is already full has no seconds left and is skipped, as there is no moment
    // to announce. With 0, 600 and 3600 seconds left, the one with 600 is chosen.
    if (secondsLeft > 0) next.Consider(*building, Hux::Time::Now() + secondsLeft);
  }
  if (!next.building) return;
  ScheduleWithReminder(BuildingNotificationName(*next.building), Localizer::GetString("ID_NOTIF_COLLECTOR_FULL"),
                       next.when, BalanceDataFacade::Instance().global_values().NotifCollectorReminderSec);
}

void ScheduleCrafts(const BaseData& base) {
  if (!SettingsUtils::IsNotificationEnabled(SettingsUtils::kNotifBaseCrafts)) return;
  NextBuilding next;
  for (const auto& building : base.buildingData) {
    if (CraftUtils::GetNumPending(*building) > 0) {
      // Takes the time at which all crafts of a building are done, not its next single craft.
      // Among the buildings, the one that finishes first is announced.
      next.Consider(*building, CraftUtils::GetAllCraftsCompleteTimestamp(*building) / 1000);
    }
  }
  if (!next.building) return;
  ScheduleWithReminder(BuildingNotificationName(*next.building),
                       Localizer::Substitute("ID_NOTIF_CRAFTING_COMPLETE", "buildingName",
                                             LocalBuildingUtils::GetFlavorName(*next.building)),
                       next.when, BalanceDataFacade::Instance().global_values().NotifCrafterReminderSec);
}

// Announces each boat, unless it arrives soon, or at about the same time as a boat that is already announced.
void ScheduleBoats(const BaseData& base) {
  if (!base.tradingPostData || !SettingsUtils::IsNotificationEnabled(SettingsUtils::kNotifBaseBoats)) return;
  const auto& values = BalanceDataFacade::Instance().global_values();
  const std::string name = NotificationName("OpenUI", "TradePost");
  const std::string message = Localizer::GetString("ID_NOTIF_BOAT_READY_NOTIF");
  // The current time goes in first and stays at the front, because later times are appended. The
  // loop relies on this when it reads front() as now.
  std::vector<std::int64_t> scheduledTimes = {Hux::Time::Now()};
  const auto& boats = base.tradingPostData->caravans;
  for (std::size_t i = 0; i < boats.size(); ++i) {
    const std::int64_t when = boats[i].availableTS;
    const auto isNear = [&](std::int64_t other) { return std::abs(when - other) < values.NotifBoatMinGap; };
    // The first test also drops boats that arrived long ago, which isNear alone would let through.
    // With now at 1000 and a gap of 600, a boat at 1300 is too soon, 2000 is announced, 2400 is
    // too near to 2000, and 2700 is announced.
    if (when <= scheduledTimes.front() + values.NotifBoatMinGap || std::ranges::any_of(scheduledTimes, isNear))
      continue;
    // The name has the boat's own index, so a skipped boat leaves a gap in the numbers.
    NotificationManager::ScheduleLocalNotif(fmt::format("{}:{}", name, i), message, when);
    // Only announced boats are remembered. A skipped one must not silence the next, as 2400 would
    // do to 2700 in the example above.
    scheduledTimes.push_back(when);
  }
  // The text names the condition that was expected to hold. Without boats there is also nothing to
  // be reminded of.
  if (boats.empty()) return engine::log::Error("tradingPostData.caravans.Count > 0");
  // Scheduled even if the loop skipped all boats, so a player who leaves with boats already
  // waiting still hears of them.
  NotificationManager::ScheduleLocalNotif(name + ":0:Reminder", message,
                                          Hux::Time::Now() + values.NotifBoatReminderSec);
}

// ---- The player

void ScheduleCommanders(const BaseData& base) {
  const auto* commanders = Hub::Find<CommanderManager>();
  if (!commanders || !SettingsUtils::IsNotificationEnabled(SettingsUtils::kNotifCommanderHealed)) return;
  // May be null, in which case the names below consist of the commander's id alone.
  const auto hospital = base.GetBuildingDataByClass(BuildingConfig::HOSPITAL);
  for (const auto& commander : commanders->Commanders()) {
    if (!ClientCommanderUtils::IsRecovering(*commander)) continue;
    // Without a config the notification is still sent, with an empty name in its text.
    const auto* config = WorldRulesFacade::Instance().GetCommanderConfig(commander->commanderId);
    NotificationManager::ScheduleLocalNotif(
        (hospital ? BuildingNotificationName(*hospital) + ":" : "") + commander->commanderId,
        Localizer::Substitute("ID_NOTIF_COMMANDER_RECOVERED", "commanderName", config ? config->FlavorName() : ""),
        commander->recoveryEndTS / 1000);
  }
}

void ScheduleStamina() {
  const auto* resources = Hub::Find<Hux::Zentro::ResourcesManager>();
  const auto* stamina = resources ? resources->Status().GetResource("pve") : nullptr;
  if (!stamina || !SettingsUtils::IsNotificationEnabled(SettingsUtils::kNotifStaminaRecharged)) return;
  // A resource with no growth interval never refills by itself, and a full one has nothing to wait
  // for.
  if (stamina->GetGrowthInterval() == 0 || stamina->Amount() >= stamina->Max) return;
  NotificationManager::ScheduleLocalNotif(fmt::format("{}:Stamina", LocalPlayerUtils::uid()),
                                          Localizer::GetString("ID_NOTIF_STAMINA_RECHARGED_NOTIF"),
                                          stamina->GetNextFullGrowthTime());
}

void ScheduleActionPoints() {
  auto* runs = Hub::Find<AvEManager>();
  if (!runs || !SettingsUtils::IsNotificationEnabled(SettingsUtils::kNotifAvEAPRefresh)) return;
  for (const AvEManager::Run& run : runs->ActiveAvEs()) {
    // The run's config id is part of the name, so that several active runs each keep their own
    // notification.
    NotificationManager::ScheduleLocalNotif(NotificationName("AvE_AP_Full", run->aveConfigId),
                                            Localizer::GetString("ID_NOTIF_AVE_AP_REFRESH_NOTIF"),
                                            AvEUtils::GetFullAPTS(*run));
  }
}

void ScheduleDailyBonuses() {
  const auto* manager = Hub::Find<DailyBonusManager>();
  if (!manager || !SettingsUtils::IsNotificationEnabled(SettingsUtils::kNotifBonusReady)) return;
  std::vector<std::int32_t> times;
  for (const DailyBonus& bonus : manager->Bonuses()) times.push_back(bonus.StartTime());
  // Latest first, so number 0 in the names below belongs to the bonus that starts last.
  std::ranges::sort(times, std::greater());
  for (std::size_t i = 0; i < times.size(); ++i) {
    NotificationManager::ScheduleLocalNotif(fmt::format("{}:{}", NotificationName("OpenUI", "DailyObjectives"), i),
                                            Localizer::GetString("ID_NOTIF_DAILY_BONUS_NOTIF"), times[i]);
  }
}

// Schedules no warnings about the beginners' shield.
void ScheduleShieldWarnings() {
  const auto context = WorldManager::PrimaryContinentContext();
  const auto home = context ? context->GetHomeBaseEntity() : nullptr;
  if (!home || !SettingsUtils::IsNotificationEnabled("NOTIF_SHIELD")) return;
  // Starts at 0, so if no remaining time is filled in, the check below ends the function.
  std::int64_t millisecondsLeft = 0;
  WorldShared::EntityAttributeUtils::GetRemainingTime(*context, *home, WorldShared::CombatUtils::METHOD_ATTACK_SHIELD,
                                                      millisecondsLeft);
  if (millisecondsLeft <= 0) return;
  // Rounds down: 90999 milliseconds count as 90 seconds.
  const std::int64_t secondsLeft = millisecondsLeft / 1000;
  const auto& warnings = BalanceDataFacade::Instance().Section(&BalanceData::client_config).CheasefireRunsOutWarnings;
  for (std::size_t i = 0; i < warnings.size(); ++i) {
    const std::string name = fmt::format("{}ceasefire{}", LocalPlayerUtils::uid(), i);
    // Removes the earlier warning before deciding on a new one. If the shield has become shorter,
    // a warning that no longer fits would otherwise stay scheduled.
    NotificationManager::UnScheduleLocalNotif(name);
    // A negative setting counts as 0, the message for the moment when the shield ends.
    const int secondsBefore = std::max(warnings[i], 0);
    // With 3600 seconds left, a warning 7200 seconds before the end would lie in the past and is
    // skipped. One for 900 is set 2700 seconds from now, and one for 0 at 3600.
    if (secondsBefore >= secondsLeft) continue;
    NotificationManager::ScheduleLocalNotif(
        name,
        secondsBefore == 0
            ? Localizer::GetString("ID_NOTIF_SHIELD_EXPIRE_NOW")
            : Localizer::Substitute("ID_NOTIF_SHIELD_EXPIRE", "time", TimeUtils::GameFormatSeconds(secondsBefore)),
        Hux::Time::Now() + secondsLeft - secondsBefore);
  }
}

}  // namespace

// ---- Single notifications

void NotificationManager::ScheduleLocalNotif(const std::string& name, const std::string& message, std::int64_t when) {
  constexpr int kBadge = 1;
  if (auto* notes = Hub::Find<Hux::Zentro::NotificationsManager>()) {
    // `when` is in seconds since 1970, so callers with millisecond timestamps divide by 1000
    // first. Without a NotificationsManager the call does nothing.
    notes->ScheduleClientLocalNotification("global", name, message, static_cast<int>(when), "", "", kBadge);
  }
}

void NotificationManager::UnScheduleLocalNotif(const std::string& name) {
  // The prefix repeats the "global" that ScheduleLocalNotif passes as the first argument. The two
  // must change together, or removal won't find what was scheduled.
  if (auto* notes = Hub::Find<Hux::Zentro::NotificationsManager>()) notes->RemoveLocalNotification("global-" + name);
}

// ---- Triggers

NotificationManager& NotificationManager::Instance() {
  // Created on first use and kept until the program ends, so the listeners that Init registers
  // don't lose their object.
  static NotificationManager instance;
  return instance;
}

void NotificationManager::Init() {
  // A request that was pending before is forgotten, so that it can't block the first one after
  // Init.
  storeRequestSession_.reset();
  // Removes the listener before adding it, so calling Init again doesn't make the handlers run
  // twice. This relies on two listeners with the same object and method being equal.
  const auto listen = [this](auto& event, auto method) {
    const std::remove_reference_t<decltype(event)> listener(this, method);
    event -= listener;
    event += listener;
  };
  if (auto* notes = Hub::Find<Hux::Zentro::NotificationsManager>()) {
    listen(notes->onEnteredBackground, &NotificationManager::ScheduleAll);
    listen(notes->onEnteredForeground, &NotificationManager::ClearAll);
  }
  if (auto* stores = Hub::Find<StoreManager>()) {
    listen(stores->OnStoreChanged, &NotificationManager::OnStoreChanged);
    listen(stores->OnFetchedStoreComplete, &NotificationManager::RefreshStoreTime);
  }
}

void NotificationManager::RegionInit() {
  const auto* stores = Hub::Find<StoreManager>();
  // 0 means that no store has been received yet. Otherwise a new request is made only if the store
  // manager says that its data is out of date.
  if (storeDataRefreshTime == 0 || (stores && stores->StoreNeedsRefresh())) RefreshStoreTime();
}

// Requests the time at which the store's items change, unless a reply is pending. The store manager calls this after
// every reply, even one without the needed store, so repeated requests would never end.
void NotificationManager::RefreshStoreTime() {
  auto* stores = Hub::Find<StoreManager>();
  // A pending request blocks others only within its own session. After a new login the sessions
  // differ, so an answer that never came doesn't stop the requests for good.
  if (!stores || storeRequestSession_ == Hub::Instance()->Session()) return;
  // Set before the request, because OnStoreData may run at once. Setting it afterwards would mark
  // an answered request as pending.
  storeRequestSession_ = Hub::Instance()->Session();
  stores->GetStoreData("item", {this, &NotificationManager::OnStoreData});
}

void NotificationManager::OnStoreData(const StoreDataPtr& store) {
  // Reset even if the store is missing, as the request has been answered either way.
  storeRequestSession_.reset();
  // Without a store, the last known time is kept.
  if (store) storeDataRefreshTime = store->expireTimestamp;
}

void NotificationManager::ScheduleStore() const {
  // Both conditions must hold: the player wants this notification, and NUEUtils reports the island
  // as complete.
  if (!SettingsUtils::IsNotificationEnabled(SettingsUtils::kNotifStoreRefreshed) || !NUEUtils::IsNUEIslandComplete()) {
    return;
  }
  ScheduleLocalNotif(NotificationName("OpenUI", "StoreItems"), Localizer::GetString("ID_NOTIF_STORE_ITEMS_REFRESH"),
                     storeDataRefreshTime);
}

void NotificationManager::UpdateItemRequestNotif() {
  using SocialActivity::Utils;
  // If an item can be requested right now, there is no cooldown whose end could be announced.
  if (Utils::CanRequestItem()) return;
  ScheduleLocalNotif(fmt::format("{}:Alliance", LocalPlayerUtils::uid()),
                     Localizer::GetString("ID_NOTIF_ALLIANCE_REQUEST"), Utils::GetItemRequestCooldownEndTS());
}

void NotificationManager::ScheduleAll() {
  // HasBase has to be checked first, because HomeBase is dereferenced below.
  if (LocalPlayerUtils::HasBase() && !LocalPlayerUtils::IsFactionless()) {
    const BaseData& base = *LocalPlayerUtils::HomeBase();
    ScheduleUpgrades(base);
    ScheduleHarvest(base);
    ScheduleCrafts(base);
    ScheduleBoats(base);
    ScheduleCommanders(base);
    ScheduleStamina();
    ScheduleActionPoints();
    ScheduleDailyBonuses();
    ScheduleStore();
    UpdateItemRequestNotif();
  }
  // Outside the condition, because it doesn't use BaseData: it looks up the home base on the
  // continent itself and returns if there is none.
  ScheduleShieldWarnings();
  // Immediately, because there may be no next frame.
  Hub::Find<Hux::Zentro::NotificationsManager>()->RescheduleAllLocalNotificationsNow();
}

// Removes both what is already shown and what is still scheduled. Nothing has to be saved, because
// ScheduleAll works everything out again when the game next goes to the background.
void NotificationManager::ClearAll() {
  auto& notes = *Hub::Find<Hux::Zentro::NotificationsManager>();
  notes.SetBadgeNumber(-1);
  notes.ClearNotifications(true);
  notes.CancelScheduledNotifications();
  notes.RemoveAllClientLocalNotifications();
}
