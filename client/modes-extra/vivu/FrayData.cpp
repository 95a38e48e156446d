/*
 * Turns backend records about lobbies into text for display, and completes the player's choice of
 * an army. Each summary element becomes a FraySummaryEntry, whose constructor works out the date
 * and sponsor texts once. UpdateFrayListWithServerResults then replaces the whole list, in which
 * GetSummaryItem searches by id. SelectedFrayWarPartyInfo likewise finds the commander's level
 * while it is constructed.
 */
#include "client/modes-extra/vivu/FrayData.h"

#include <algorithm>
#include <utility>

#include "client/army/commanders/CommanderUtils.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Format.h"

namespace Vivu {

namespace {

std::string ShowLocalTime(std::int64_t utcMillis) {
  using namespace std::chrono;
  const engine::DateTime time = engine::ToLocal(engine::DateTime(milliseconds(utcMillis)));
  // Subtracting the start of the day leaves the time since local midnight, and the floor drops the
  // seconds: 13:45:59 gives 13 hours and 45 minutes.
  const hh_mm_ss clock(floor<minutes>(time - floor<days>(time)));
  return Hux::Localizer::FormatDate(time) + " " +
         Hux::Localizer::FormatTime(static_cast<std::int32_t>(clock.hours().count()),
                                    static_cast<std::int32_t>(clock.minutes().count()));
}

}  // namespace

std::string_view FrayConstants::GetStringForFrayLifecycle(enFrayLifecycle status) {
  switch (status) {
    case FRAYLIFE_Forming: return "Forming";
    case FRAYLIFE_Starting: return "Starting";
    case FRAYLIFE_Mayhem: return "In Progress";
    case FRAYLIFE_Finished:
    case FRAYLIFE_Rejected:
    case FRAYLIFE_Cancelled: return "Finished";
  }
  // Reached by a number outside the enum. Without a default case, compilers can still warn when a
  // new state has no text.
  return "Error";
}

std::string FrayPartyData::ToString() const { return engine::WriteRecord(*this).ToText(); }
std::string FraySquadData::ToString() const { return engine::WriteRecord(*this).ToText(); }
std::string FrayLobbyData::ToString() const { return engine::WriteRecord(*this).ToText(); }

// serverSummary is declared first and thus initialized first. The texts must read it rather than
// summary, which has been moved from. While the finish time is 0, the larger of the two times is
// that of the creation.
FraySummaryEntry::FraySummaryEntry(SvrParse_FraySummaryElement summary)
    : serverSummary(std::move(summary)),
      strDate(ShowLocalTime(std::max(serverSummary.tymCreatedEpochSecs, serverSummary.tymFinishedEpochSecs))),
      strSponsorNameAndAlliance(serverSummary.nameSponsor.empty() ? std::to_string(serverSummary.uidSponsor)
                                                                  : serverSummary.nameSponsor) {}

void FrayDataBrowseSummaryList::UpdateFrayListWithServerResults(std::vector<FraySummaryEntry> listReplacementData) {
  listSummaryItems = std::move(listReplacementData);
  tymLastUpdated = Hux::Time::NowCombatMS();
}

const FraySummaryEntry* FrayDataBrowseSummaryList::GetSummaryItem(std::string_view uuidFrayId) const {
  return engine::Find(listSummaryItems, uuidFrayId,
                      [](const FraySummaryEntry& each) { return each.serverSummary.uuidFrayId; });
}

SelectedFrayWarPartyInfo::SelectedFrayWarPartyInfo(std::string cmdrId, std::string deckId)
    : commanderId(std::move(cmdrId)), armyDeckId(std::move(deckId)) {
  // A bot's commander is not looked up and keeps the default level of -1. The check reads the
  // member because cmdrId has been moved from.
  if (commanderId == FAKERY_FakeCommanderId) return;
  commanderLevel = CommanderUtils::GetCommanderLevel(CommanderUtils::GetCommanderData(commanderId).get());
}

std::string SelectedFrayWarPartyInfo::ToString() const {
  return engine::Format("WarParty Commander: '{0}' CmdrLevel: '{1}'  ArmyDeckID: '{2}'", commanderId, commanderLevel,
                        armyDeckId);
}

}  // namespace Vivu
