/*
 * Works out when daily bonuses are open, keeps the list received from the server and claims them.
 * The list comes with the login data or from Sync, and UpdateFrom replaces it as a whole, so
 * pointers from GetBonusData must not be kept across a reply. Claim periods are computed from the
 * clock on each call; nothing in a bonus changes when it opens or closes. Update therefore
 * recounts the claimable ones once m_nextCheckTime has passed, and a claim or a new list sets that
 * to 0 to force a recount.
 */
#include "client/progression/dailies/DailyBonusManager.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

using Hux::Dot;
using Hux::Time;

// ---- A bonus

DailyBonus::DailyBonus(const engine::Json& table, std::int32_t claimTime)
    : Id(Dot::String("id", table)),
      PrerequisiteBonusId(Dot::String("prereq_bonus", table)),
      Name(Dot::String("name", table)),
      Description(Dot::String("desc", table)),
      DescriptionWait(Dot::String("descWait", table)),
      Duration(Dot::Integer("duration", table)),
      Prizes(Dot::List<Hux::Zentro::RedeemerItem>("prizes", table)),
      LastClaimed(claimTime) {
  const std::string timeOfDay = Dot::String("tod", table);  // "18:30"
  // Without a colon the bonus opens at midnight; below, a part that is not a number counts as 0.
  if (timeOfDay.find(':') == std::string::npos) return;
  std::string_view remainingText = timeOfDay;
  Hours = engine::TextToInteger<std::int32_t>(engine::TakeUntil(':', remainingText)).value_or(0);
  Minutes = engine::TextToInteger<std::int32_t>(engine::TakeUntil(':', remainingText)).value_or(0);
}

std::int32_t DailyBonus::sTime() const {
  return Time::PreviousMidnightLocalTimeZone() + addedDays * Time::kSecondsPerDay + Hours * 3600 + Minutes * 60;
}

std::int32_t DailyBonus::StartTime() const {
  const std::int32_t today = sTime();
  // For 16:30 and 3600 seconds, this is today's start up to and including 17:30:00, and tomorrow's
  // from 17:30:01.
  return today + Duration < Time::Now() ? today + Time::kSecondsPerDay : today;
}

bool DailyBonus::IsOpen() const {
  const std::int32_t now = Time::Now();
  const std::int32_t start = StartTime();
  // The start itself still counts as closed; the countdown of DailyObjectivesCard adds a second to
  // match this.
  return start < now && now < start + Duration;
}

bool DailyBonus::IsClaimed() const {
  const std::int32_t start = StartTime();
  // Compares with the period that StartTime gives now, so yesterday's claim stops counting without
  // any reset.
  return start < LastClaimed && LastClaimed < start + Duration;
}

// Sorts claimable bonuses first, by their end; then future ones, by their start; then claimed ones, by their end.
int DailyBonus::CompareTo(const DailyBonus& other) const {
  const auto sortKey = [](const DailyBonus& bonus) {
    if (bonus.IsClaimable()) return std::pair(0, bonus.EndTime());
    // An open bonus that gets here has been claimed. At 17:00, an unclaimed one that is open until
    // 17:30 has the key (0, 17:30) and goes before one that opens at 18:00, with (1, 18:00).
    return bonus.IsOpen() ? std::pair(2, bonus.EndTime()) : std::pair(1, bonus.StartTime());
  };
  const auto ownKey = sortKey(*this);
  const auto otherKey = sortKey(other);
  return ownKey < otherKey ? -1 : otherKey < ownKey;
}

std::string DailyBonus::LocalizedName() const { return Hux::Localizer::GetString(Name); }
std::string DailyBonus::LocalizedDescription() const { return Hux::Localizer::GetString(Description); }

std::string DailyBonus::ToString() const {
  std::string text = fmt::format(
      "Id = {}, Name = {}, Description = {}, Hours = {}, Minutes = {}, Duration = {}, LastClaimed = {}, "
      "IsClaimable = {}, Prerequisite Bonus = {}, StartTime = {}, EndTime = {}, ",
      Id, LocalizedName(), LocalizedDescription(), Hours, Minutes, Duration, LastClaimed,
      IsClaimable() ? "True" : "False", PrerequisiteBonusId, StartTime(), EndTime());
  for (const auto& prize : Prizes) text += fmt::format("Prize = {}, ", prize.ToString());
  return text;
}

// ---- All bonuses

const DailyBonus* DailyBonusManager::GetBonusData(std::string_view id) const {
  return engine::Find(m_bonuses, id, &DailyBonus::Id);
}

std::int32_t DailyBonusManager::GetNumClaimableDailyBonuses() const {
  return static_cast<std::int32_t>(std::ranges::count_if(m_bonuses, &DailyBonus::IsClaimable));
}

std::vector<std::string> DailyBonusManager::FilterDailyBonusPrerequisites(const BonusList& bonuses) const {
  std::vector<std::string> hidden;
  const auto isHidden = [&](const std::string& id) { return engine::Contains(hidden, id); };
  for (auto bonus = bonuses.rbegin(); bonus != bonuses.rend(); ++bonus) {
    // A hidden bonus needs no pass of its own: the chain that hid it has already gone through its
    // prerequisites. A bonus without a prerequisite is hidden only by one that follows it.
    if (isHidden(bonus->Id) || bonus->PrerequisiteBonusId.empty()) continue;
    std::vector<const DailyBonus*> chain;  // stops at a bonus that it already contains
    for (const DailyBonus* next = &*bonus; next && !engine::Contains(chain, next->Id, &DailyBonus::Id);
         next = GetBonusData(next->PrerequisiteBonusId)) {
      chain.push_back(next);
    }
    const auto isBefore = [](const DailyBonus* a, const DailyBonus* b) { return a->CompareTo(*b) < 0; };
    // min_element returns the first of equal elements, so after reversing, the earliest bonus of
    // the chain wins a tie.
    std::ranges::reverse(chain);
    const DailyBonus* shownBonus = *std::ranges::min_element(chain, isBefore);
    for (const DailyBonus* each : chain) {
      if (each != shownBonus && !isHidden(each->Id)) hidden.push_back(each->Id);
    }
  }
  return hidden;
}

void DailyBonusManager::ClaimPrize(const std::string& id, const Hux::Action<bool>& callback) {
  if (!GetBonusData(id)) {
    if (callback) callback(false);
    return;
  }
  Hub().ApiEndPoint()->Post("/daily_bonus/claim", {{"bonus_id", id}},
                            InSession([this, id, callback](const std::string& error, const Json& result) {
                              // Looked up again, since a Sync may have replaced the list while the
                              // request was under way.
                              DailyBonus* bonus = engine::Find(m_bonuses, id, &DailyBonus::Id);
                              const bool isClaimed = error.empty();
                              if (isClaimed && bonus) {
                                bonus->LastClaimed = Dot::Integer("claimTime", result);
                                m_nextCheckTime = 0;
                              }
                              if (callback) callback(isClaimed);
                            }));
}

void DailyBonusManager::Sync(const Hux::Action<>& callback) {
  Hub().ApiEndPoint()->Get("/daily_bonus/fetch", {},
                           InSession([this, callback](const std::string& error, const Json& result) {
                             // An error is only logged: UpdateFrom keeps the old list if the reply
                             // has none, and the callback still runs, so Connect reaches Connected
                             // even then.
                             if (!error.empty()) engine::log::Warning("OnFetchedDailyBonus {}", error);
                             UpdateFrom(result);
                             if (callback) callback();
                           }));
}

void DailyBonusManager::UpdateFrom(const Json& data) {
  if (!data["bonus_list"].IsTable()) return;
  m_bonuses.clear();
  m_nextCheckTime = 0;
  for (const auto& [key, table] : data["bonus_list"].Members()) {
    m_bonuses.emplace_back(table, Dot::Integer("", data["claimed_bonus"][key]));
  }
}

void DailyBonusManager::Connect() {
  const auto setConnected = [this] { SetState(Hux::Zentro::SubSystemState::Connected); };
  const Json data = Dot::Object("dailyBonus", Hub().LoginManager->LoginData());
  if (!data.IsTable()) return Sync(setConnected);
  UpdateFrom(data);
  setConnected();
}

void DailyBonusManager::Update() {
  const std::int32_t now = Time::Now();
  if (m_nextCheckTime >= now) return;
  ClaimableCount = GetNumClaimableDailyBonuses();
  m_nextCheckTime = now + Time::kSecondsPerDay;
  for (const DailyBonus& bonus : m_bonuses) {
    // The next check is at the nearest opening or closing, at most a day away. At 11:00, with
    // bonuses from 12:00 to 13:00 and from 16:30 to 17:30, it is 12:00. As the test above still
    // returns at that very second, the recount comes at 12:00:01, when IsOpen is first true.
    const std::int32_t start = bonus.StartTime();
    m_nextCheckTime = std::min(m_nextCheckTime, start >= now ? start : bonus.EndTime());
  }
}

void DailyBonusManager::Disconnect(bool) { SetState(Hux::Zentro::SubSystemState::Disconnected); }

void DailyBonusManager::OnEnteredForeground() {
  // In other states nothing is fetched here; Connect gets the list itself.
  if (State() == Hux::Zentro::SubSystemState::Connected) Sync();
}
