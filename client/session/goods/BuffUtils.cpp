/*
 * Finds the local player's active buffs and works out what they do to a number. Most amounts take
 * the same path: matching buffs are collected in sBuffList, BuffsManager computes the change from
 * the original amount, and AddAmount adds it. Without a hub or manager the lists stay empty, so
 * amounts come back unchanged. Commander recovery goes through DurationBuffUtils instead.
 */
#include "client/session/goods/BuffUtils.h"

#include <fmt/format.h>

#include "client/rules/economy/ResearchRules.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/ui/items/DurationBuffUtils.h"
#include "engine/core/Saturate.h"

using Hux::Zentro::Buff;
using Hux::Zentro::BuffList;

// Shared by the methods below, which must clear it before they fill it: AppendActiveBuffs adds to
// what is already there, so old buffs would count again.
BuffList BuffUtils::sBuffList;

namespace {

// Returns null without a hub.
const Hux::Zentro::BuffsManager* FindBuffsManager() {
  const auto* hub = Hux::Zentro::Hub::Instance();
  return hub ? hub->BuffsManager : nullptr;
}

// Adds as double, so that the sum can't overflow before it is clamped: 2000000000 + 500000000
// gives 2147483647.
std::int32_t AddAmount(double amount, double change) { return engine::Saturate<std::int32_t>(amount + change); }

// Returns all of the player's buffs that have not expired.
BuffList RunningBuffs() {
  const auto* manager = FindBuffsManager();
  BuffList buffs = manager ? manager->FindBuffs("") : BuffList();
  // Removes expired buffs from this list alone; the manager keeps its own.
  std::erase_if(buffs, [](const auto& buff) { return buff->IsExpired(); });
  return buffs;
}

}  // namespace

bool BuffUtils::HasBuff(std::string_view buffId) {
  const auto* manager = FindBuffsManager();
  return manager && manager->HasActiveBuffForId(buffId);
}

BuffList BuffUtils::GetActiveBuff(std::string_view buffId, bool checkGroup) {
  BuffList buffs;
  AppendActiveBuffs(buffId, buffs, checkGroup);
  return buffs;
}

void BuffUtils::AppendActiveBuffs(std::string_view buffId, BuffList& buffs, bool checkGroup) {
  // Without a manager, `buffs` keeps what the caller put in.
  if (const auto* manager = FindBuffsManager()) manager->GetActiveBuffsForId(buffId, buffs, checkGroup);
}

std::int32_t BuffUtils::GetExpiryCountdown(std::string_view buffId) {
  const BuffList buffs = GetActiveBuff(buffId);
  // Reads the first active buff with this id; further ones don't extend the countdown.
  return buffs.empty() ? 0 : buffs.front()->GetExpiryCountdown();
}

std::int32_t BuffUtils::GetBuffAmount(std::string_view buffId, std::int32_t value) {
  sBuffList.clear();
  AppendActiveBuffs(buffId, sBuffList);
  return GetBuffAmount(sBuffList, value);
}

std::int32_t BuffUtils::GetBuffAmount(const BuffList& buffs, std::int32_t value) {
  return Hux::Zentro::BuffsManager::GetBuffAmount(buffs, static_cast<float>(value));
}

std::int32_t BuffUtils::ApplyBuffsToAmount(const BuffList& buffs, std::int32_t amount) {
  // For example, -15% of 7 is -1.05, which arrives here as a change of -2, so the result is 5.
  return AddAmount(amount, GetBuffAmount(buffs, amount));
}

std::int32_t BuffUtils::GetBuffedAmount(std::string_view buffType, std::string_view group, std::int32_t amount) {
  sBuffList.clear();
  if (const auto* manager = FindBuffsManager()) manager->FindBuffs(buffType, sBuffList, {}, group);
  return ApplyBuffsToAmount(sBuffList, amount);
}

std::int32_t BuffUtils::GetBuffedAmount(std::string_view buffType, std::string_view group, std::string_view filterType,
                                        std::string_view filter, std::int32_t amount) {
  sBuffList.clear();
  if (const auto* manager = FindBuffsManager()) {
    // Both entries narrow the search: a buff for the item "sc" leaves an amount of "wood" as it
    // is.
    manager->FindBuffs(buffType, sBuffList, {{"filterType", filterType}, {"filter", filter}}, group);
  }
  return ApplyBuffsToAmount(sBuffList, amount);
}

std::int32_t BuffUtils::GetBuffedResearchDuration(std::int32_t seconds) {
  // A buff that shortens research gives a negative change, so adding is right here too.
  return AddAmount(seconds, GetBuffAmount(ResearchRules::kTimerBuff, seconds));
}

std::int32_t BuffUtils::GetBuffedSacredSiteDonationXP(std::int32_t xp) {
  return AddAmount(xp, GetBuffAmount("sacredSite_donate_buff", xp));
}

std::int32_t BuffUtils::GetBuffedCommanderRecovery(std::int32_t seconds, std::string_view commanderClass) {
  const DurationBuffInfo info =
      DurationBuffUtils::GetDurationBuffInfo("recoveryTimer", {commanderClass}, static_cast<float>(seconds));
  // The duration already includes the buffs, so nothing is added to it, unlike in the methods
  // above.
  return engine::Saturate<std::int32_t>(info.duration);
}

// Buffs without sources are allowed and don't count as season buffs.
bool BuffUtils::IsSeasonBuff(const Buff* buff) { return buff && buff->sources && buff->sources->contains("season"); }

std::string BuffUtils::DesyncString() {
  std::string text;
  // Every id is followed by a comma, including the last, as in "safe,deep,". Keep this form,
  // because the text is compared with the backend's.
  for (const auto& buff : RunningBuffs()) text += buff->id + ",";
  return text;
}

std::string BuffUtils::DebugString() {
  std::string text;
  for (const auto& buff : RunningBuffs()) {
    text += fmt::format("id={} v={} c={}", buff->id, buff->value, buff->quantity);
    // Ends the line before the sources are looked at, so that a buff without sources still gets
    // its line break. An expiry of 0 is left out.
    text += buff->expiry != 0 ? fmt::format(" e={}\n", buff->expiry) : "\n";
    if (!buff->sources) continue;
    for (const auto& [source, count] : *buff->sources) text += fmt::format("    s={} c={}\n", source, count);
  }
  return text;
}
