/*
 * Turns the backend's event tables into typed event objects and keeps their state, awards and top
 * contenders current. CreateEvent picks the class, lets the constructor read the table, drops an
 * invalid result and only then builds the sub-events, which go through CreateEvent as well. Later
 * changes are driven from outside: AdvanceState follows the clock, UpdateReport merges scores and
 * awards, and RefreshLeaderboardData starts a download that fills TopContenders. Unlocking and the
 * search for an active event ask managers found through the Hub at each call, and cope with one
 * that is absent.
 */
#include "client/sdk/events/EventsEvent.h"

#include <algorithm>
#include <map>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/events/EventsManager.h"
#include "client/sdk/goods/InventoryManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/sdk/store/GameStoreManager.h"
#include "engine/assets/WebRequest.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/TypeName.h"

namespace Hux::Zentro {

using engine::Json;
using engine::log::Error;

// Gives the constructors of the event classes one signature, so that CreateEvent can keep them in
// a table of function pointers. Ownership by a shared_ptr is also what weak_from_this needs later.
template <class T>
static std::shared_ptr<EventsEvent> Make(const Json& table) {
  return std::make_shared<T>(table);
}

// A table without an event type is skipped silently, whereas an unknown type or an event that
// fails IsValid is logged as an error.
std::shared_ptr<EventsEvent> EventsEvent::CreateEvent(const Json& table) {
  // Two types share TagMultiplierEvent, so code that must tell them apart has to look at Type, not
  // at the class. A new type needs an entry here, or its events are dropped.
  static const std::map<std::string, std::shared_ptr<EventsEvent> (*)(const Json&), std::less<>> kTypes = {
      {"tag_multiplier", Make<TagMultiplierEvent>},
      {"alliance_collab", Make<TagMultiplierEvent>},
      {"challenge", Make<ChallengeEvent>},
      {"season", Make<SeasonEvent>}};
  const std::string type = Dot::String("eventtype", table);
  if (type.empty()) return nullptr;
  const auto make = engine::FindByKey(kTypes, type);
  if (!make) {
    Error("CreateEvent: Unknown event type '{}' for {}", type, table.ToText());
    return nullptr;
  }
  auto event = make(table);
  // typeid on this base reference names the class that was really made, because EventsEvent has
  // virtual functions.
  if (const EventsEvent& made = *event; !made.IsValid()) {
    Error("CreateEvent: resulting event not valid, id={} {} is using {}", made.Id, made.ToString(),
          engine::TypeName(typeid(made)));
    return nullptr;
  }
  // Cannot move into the constructor: sub-events take weak_from_this() of this object, which is
  // empty until a shared_ptr owns it.
  event->AddSubEvents(table);
  return event;
}

EventsEvent::Messaging::Messaging(const Json& table)
    : CDN(Dot::String("cdn", table)),
      Name(Dot::String("name", table)),
      ShortDescription(Dot::String("short", table)),
      LongDescription(Dot::String("long", table)),
      Banner(Dot::String("banner", table)),
      Data(table) {
  // An empty banner stays empty instead of becoming the bare CDN address, so EventsManager can
  // tell that there is nothing to precache.
  if (!Banner.empty()) Banner = Uri::Combine(CDN, Banner);
}

std::string EventsEvent::Messaging::GetMessageField(std::string_view key) const { return Dot::String(key, Data); }

// Empty if either part is lacking, so that callers get neither a relative path nor a bare CDN
// address.
std::string EventsEvent::Messaging::GetMessageFieldAsImage(std::string_view key) const {
  const std::string image = GetMessageField(key);
  return CDN.empty() || image.empty() ? std::string() : Uri::Combine(CDN, image);
}

std::string EventsEvent::Messaging::ToString() const {
  return fmt::format("Name:{} Description:{} Field Count:{} Banner:{}", Name, ShortDescription, Data.Size(), Banner);
}

// Searches just the page last requested, so null can also mean that the entry is on another page.
// The pointer leads into PageContenders and dangles once UpdateLeaderboardPage replaces that list.
const CompetitorRank* EventsEvent::OwnContender() const {
  return engine::FindIf(PageContenders,
                        [](const auto& each) { return each.IsLocalPlayer() || each.IsLocalAlliance(); });
}

EventsEvent::Ranks EventsEvent::ReadRanks(std::string_view path, const Json& table) {
  return Dot::List<CompetitorRank>(path, table);
}

// Members are initialized in the order of their declaration, and some build on earlier ones:
// AllianceMembershipJoinedByTime needs End, and Tickers needs Display, Start and End. Keep these
// declared first when moving fields.
EventsEvent::EventsEvent(const Json& table)
    : Id(Dot::String("_id", table)),
      ServerName(Dot::String("name", table)),
      Type(Dot::String("eventtype", table)),
      CompType(Dot::Enum("comptype", table, CompetitionType::users)),
      Priority(Dot::Integer("priority", table)),
      ShowScores(Dot::Bool("showscores", table)),
      ShowNamedLeaderboards(Dot::Bool("shownamedleaderboards", table)),
      State(Dot::Enum("state", table, EventState::Unknown)),
      Display(Dot::Integer("dontdisplayuntil", table, -1)),
      Start(Dot::Integer("start", table, -1)),
      End(Dot::Integer("end", table, -1)),
      Final(Dot::Integer("final", table, -1)),
      EstimatedPayoutCompletion(Dot::Integer("estPayoutCompletion", table, -1)),
      ExpireSoon(Dot::Integer("expSoon", table, -1)),
      AllianceMembershipJoinedByTime(End - Dot::Integer("minAllianceMembership", table)),
      IsPersonal(Dot::Bool("isPersonal", table)),
      PersonalDuration(Dot::Integer("personalDuration", table, -1)),
      IsAbsoluteEvent(Dot::Bool("absolute_player_stats", table)),
      CDN(Dot::String("cdn", table)),
      LeaderboardURL(Dot::String("lb", table)),
      LeaderboardRefreshInterval(Dot::Integer("lr", table, -1)),
      Description(Dot::Object("messaging", table)),
      Milestones(Dot::Object("milestones", table)),
      RankedRanges(Dot::Object("rankedprizes", table)),
      FeaturedPrizes(Dot::List<RedeemerItem>("featured", table)),
      FeaturedItems(Dot::List<RedeemerItem>("featuredItem", table)),
      TopContenders(ReadRanks("top", table)),
      LocalContenders(ReadRanks("local", table)),
      TotalContenders(Dot::Integer("total", table, -1)),
      MustContributeForAwards(Dot::Bool("mustContribute", table)),
      MinContributionForRewards(Dot::Integer("minContributionForRewards", table)),
      Tickers(table, Display, Start, End),
      modes(Dot::StringList("modes", table)),
      UnlockItem(Dot::String("unlock_inv_item", table)),
      UnqiueUnlockItem(Dot::Bool("unique_unlock", table)) {
  if (DebugLogging) engine::log::Info("EventsEvent: {}", table.ToText());
  // Plain concatenation adds no slash between the parts. If either is empty, so is the URL, and
  // RefreshLeaderboardData then downloads nothing.
  LeaderboardURL = CDN.empty() || LeaderboardURL.empty() ? std::string() : CDN + LeaderboardURL;
  Report.Source = table["report"];
  Report.Update(Report.Source, /*absolute=*/false);  // the first score is never negative
  // The empty report brings no new score, but this call hands the awards read just above to the
  // milestones and ranges. OnScoreChanged has no listener yet, so the manager is not asked for an
  // event.
  UpdateReport({});
}

// Sub-events have tables of their own, but share the id and the texts of this event.
void EventsEvent::AddSubEvents(const Json& table) {
  for (const auto& [name, subEvent] : table["sub_events"].Members()) {
    if (!subEvent.IsTable()) continue;
    // Copied because the shared id and texts are written into the table, and the parent's own data
    // must stay as it is.
    Json subTable = subEvent.DeepCopy();
    subTable.Set("_id", Id);
    subTable.Set("messaging", table["messaging"]);
    const auto event = CreateEvent(subTable);
    if (!event) continue;
    // A weak link, because the parent already owns its sub-events through SubEvents; strong links
    // both ways would keep them all alive forever.
    event->ParentEvent = weak_from_this();
    // The key in the parent's table replaces the name that the constructor read. GetSubEventByName
    // searches for this one.
    event->ServerName = name;
    SubEvents.push_back(event);
  }
}

// Display and ExpireSoon may be missing, but not Start, End or Final: AdvanceState would compare
// the clock with -1 and move the event on at once.
bool EventsEvent::IsValid() const {
  return !Id.empty() && Start != -1 && End != -1 && Final != -1 && State != EventState::Unknown &&
         Description.IsValid();
}

std::string EventsEvent::ToString() const {
  std::string text;
  const auto add = [&text](std::string_view label, const auto& value) {
    text += engine::Format("{0}:{1}\n", label, value);
  };
  add("Id", Id);
  add("ServerName", ServerName);
  add("Type", Type);
  add("CompType", engine::EnumName(CompType));
  add("Priority", Priority);
  add("ShowScores", ShowScores);
  add("UnlockItem", UnlockItem);
  add("UniqueUnlockItem", UnqiueUnlockItem);
  add("State", engine::EnumName(State));
  add("Start", Start);
  add("End", End);
  add("Final", Final);
  add("EstimatedPayoutCompletion", EstimatedPayoutCompletion);
  add("ExpireSoon", ExpireSoon);
  add("Messaging", Description.ToString());
  add("Milestones", Milestones.ToString());
  add("RankedRanges", RankedRanges.ToString());
  add("Featured Prizes", FeaturedPrizes.size());
  add("TopContenders", TopContenders.size());
  add("LocalContenders", LocalContenders.size());
  add("PageContenders", PageContenders.size());
  add("TotalContenders", TotalContenders);
  return text + "Report:\n" + Report.ToString() + "\n";
}

// ---- Unlocking

bool EventsEvent::Unlocked() const {
  // Without an unlock item the event is open, even if there is no inventory; with one, a missing
  // InventoryManager counts as locked. For a unique unlock, item "pass" and event "e7" are counted
  // as "pass_e7", so that the item of one event does not open another.
  if (UnlockItem.empty()) return true;
  const auto* inventory = Hub::Find<InventoryManager>();
  return inventory && inventory->GetCount(UnqiueUnlockItem ? UnlockItem + "_" + Id : UnlockItem) > 0;
}

std::vector<GameStorePricing> EventsEvent::UnlockPricings() const {
  const auto* store = Hub::Find<GameStoreManager>();
  // An unlocked event has nothing to sell, so it gives an empty list, just as a missing store or
  // store item does.
  const auto item = Unlocked() || !store ? nullptr : store->GetItem(UnlockItem);
  return item ? item->Pricings() : std::vector<GameStorePricing>();
}

// Strings the lines of the pricings together in order, without adding up those for the same item.
EventPrizes EventsEvent::UnlockCost() const {
  EventPrizes cost;
  for (const GameStorePricing& pricing : UnlockPricings()) {
    const auto lines = pricing.Buy();
    cost.insert(cost.end(), lines.begin(), lines.end());
  }
  return cost;
}

// ---- Updates

bool EventsEvent::AdvanceState(std::int32_t now) {
  using enum EventState;
  // The latest limit is tested first, so an event that missed steps jumps straight to the right
  // state. With Start 100, End 200 and Final 300, a pending event is still Pending at 100, Running
  // at 101, Finalizing at 201 and Ended at 301; first checked at 250, it goes from Pending to
  // Finalizing. It never moves back.
  const EventState stateBefore = State;
  if (State == Ended || State == Unknown) return false;
  if (now > Final) {
    State = Ended;
  } else if (now > End && State != Finalizing) {
    State = Finalizing;
  } else if (now > Start && State == Pending) {
    State = Running;
  }
  return State != stateBefore;
}

void EventsEvent::UpdateReport(const Json& report) {
  // Saved before Update can overwrite it. A known rank of 12 stays 12 whatever the report says;
  // only while it is -1 can a report set it.
  const std::int32_t rank = Report.Rank;
  Report.Update(report, IsAbsoluteEvent);
  if (rank != -1) Report.Rank = rank;  // reports are about scores, so the rank is kept
  // Must follow Report.Update, which has just merged the awards that are handed on here.
  Milestones.ApplyAwards(Report.AwardedMilestones);
  RankedRanges.ApplyAwards(Report.AwardedRanked);
  // Without a listener the manager is not searched at all. With one, the call is made only if the
  // report's id leads to a TagMultiplierEvent.
  const auto* events = Report.OnScoreChanged ? Hub::Find<EventsManager>() : nullptr;
  const auto event = events ? events->GetEventById<TagMultiplierEvent>(Dot::String("eid", report)) : nullptr;
  if (event) Report.OnScoreChanged(event, Dot::Integer("ep", report));
}

bool EventsEvent::RefreshLeaderboardData() {
  const std::int32_t now = Time::Now();
  // A negative interval switches downloads off. The last check starts at 0, so a new event is due
  // at once; after a check at 1000 with an interval of 60, the next is due from 1061.
  const bool isDue = LeaderboardRefreshInterval >= 0 && _lastCheckedLeaderboard + LeaderboardRefreshInterval < now;
  if (LeaderboardURL.empty() || !isDue) return false;
  // Set before the result is known, so a failed download also waits for the full interval.
  _lastCheckedLeaderboard = now;
  Coroutines::Run(DownloadTopContenders(weak_from_this(), LeaderboardURL));
  return true;
}

// Static, with a weak pointer and its own copy of the URL, because the manager can replace the
// event while the download runs. Using members of the event after co_await could touch a destroyed
// object.
Coroutines::Routine EventsEvent::DownloadTopContenders(std::weak_ptr<EventsEvent> event, std::string url) {
  const auto request = engine::WebRequest::Send({.url = std::move(url)});
  co_await Done(request);
  if (!request->IsOk()) co_return;
  const Json file = JSON::Parse(request->Text());
  if (file.IsNull()) {
    Error("Failed to decode json: {}", request->Text().substr(0, 200));
  } else if (!file.IsTable()) {
    Error("Failed to decode json as Hashtable: {}", file.ToText());
  }
  // The errors above are logged without ending the routine; it is this test that keeps the old
  // contenders if there is no "top" list.
  if (const auto lockedEvent = event.lock(); lockedEvent && file["top"].IsList())
    lockedEvent->TopContenders = ReadRanks("top", file);
}

// ---- Eligibility

bool EventsEvent::IsAllianceMemberEligible(const Member& member) const {
  // A sub-event asks its parent, so the limit of the outermost event decides.
  if (const auto parent = ParentEvent.lock()) return parent->IsAllianceMemberEligible(member);
  // With End 10000 and a minimum of 3000 seconds the limit is 7000: joining at 7000 is in time, at
  // 7001 too late. Without a member the answer is false.
  return member && AllianceMembershipJoinedByTime >= member->joinTime;
}

// With 3600 seconds required, a member who joined at 1000 has 2600 left at 2000; at 5000 the sum
// is -400 and is raised to 0. The result is also 0 without a member or a requirement.
static std::int32_t SecondsUntil(const EventsEvent::Member& member, std::int32_t seconds) {
  return member && seconds != 0 ? std::max(0, seconds + member->joinTime - Time::Now()) : 0;
}

std::int32_t EventsEvent::GetMilestoneEligiblityCountdown(const Member& member) const {
  return SecondsUntil(member, Milestones.MinAllianceMembership);
}

std::int32_t EventsEvent::GetRankedRewardEligiblityCountdown(const Member& member) const {
  return SecondsUntil(member, RankedRanges.MinAllianceMembership);
}

// Joining exactly at Start is still in time, and competitions between users are never ruled out
// here.
bool EventsEvent::IsIneligible(std::int64_t allianceJoinTime) const {
  return CompType == CompetitionType::alliances && Start < allianceJoinTime;
}

// ---- Types of events

TagMultiplierEvent::PointDesc::PointDesc(const Json& table)
    : Desc(Dot::Loc("desc", table)),
      CallToAction(Dot::String("cta", table)),
      ActionText(Dot::Loc("cta_text", table)),
      Points(Dot::Integer("p", table)),
      Featured(Dot::Bool("f", table)) {}

std::string TagMultiplierEvent::PointDesc::ActionTextUpper() const { return Localizer::ToUpper(ActionText); }

std::string TagMultiplierEvent::PointDesc::ToString() const {
  return engine::Format(
      "[PointDesc: Desc={0}, Points={1}, CallToAction={2}, ActionText={3}, ActionTextUpper={4}, IsValid={5}]", Desc,
      Points, CallToAction, ActionText, ActionTextUpper(), IsValid());
}

// Both event types of this class read their details from the "tag_multiplier" section.
TagMultiplierEvent::TagMultiplierEvent(const Json& table)
    : EventsEvent(table),
      LongDesc(Dot::Loc("longDesc", table["tag_multiplier"])),
      CallToActionScheme(Dot::String("cta_prefix", table["tag_multiplier"])),
      HowDesc(Dot::List<PointDesc>("howDesc", table["tag_multiplier"])) {}

// Goes by the times, not by State, and takes the first match in the manager's order. At 500, given
// one event from 100 to 200 and another from 600 to 700, it returns the ended one.
std::shared_ptr<TagMultiplierEvent> TagMultiplierEvent::GetActiveEvent(bool allianceEvent) {
  const auto* events = Hub::Find<EventsManager>();
  if (!events) return nullptr;
  auto candidates = events->GetAllEvents<TagMultiplierEvent>();
  std::erase_if(candidates,
                [&](const auto& event) { return (event->CompType == CompetitionType::alliances) != allianceEvent; });
  const std::int32_t now = Time::Now();
  for (const auto& event : candidates) {
    if (event->Start < now && now < event->End) return event;
  }
  // No event is running at this point, so one that has begun is already at or past its End.
  const auto begunEvent = engine::FindIf(candidates, [now](const auto& event) { return event->Start < now; });
  if (begunEvent) return begunEvent;
  return candidates.empty() ? nullptr : candidates.front();
}

bool TagMultiplierEvent::IsPlayerEligible() const {
  const auto* alliances = Hub::Find<AlliancesManager>();
  const auto alliance = alliances ? alliances->DB.currentAlliance : nullptr;
  return alliance && IsAllianceMemberEligible(alliance->GetLocalMember());
}

// The dotted paths reach into the nested "challenge" table. IsValid does not look at these fields,
// so a challenge that lacks them is still created.
ChallengeEvent::ChallengeEvent(const Json& table)
    : EventsEvent(table),
      configList(Dot::String("challenge.configList", table)),
      rewardList(Dot::String("challenge.rewardList", table)),
      challengeId(Dot::String("challenge.challengeId", table)),
      rewardId(Dot::String("challenge.rewardId", table)),
      siteType(Dot::String("challenge.siteType", table)),
      spawnTargets(Dot::String("challenge.spawnTarget", table)),
      spawnConfigIds(Dot::String("challenge.spawnConfigId", table)) {}

}  // namespace Hux::Zentro
