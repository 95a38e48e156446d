// Stored progress, and status texts.
#include <algorithm>
#include <limits>

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/platform/Preferences.h"

namespace preferences = engine::preferences;

// The comparator std::less<> lets a string_view be looked up without building a string. The map is
// const, so operator[] can't be used, and a lookup must allow for types without a label.
const std::map<std::string, std::string, std::less<>> AvEUtils::nodeLabelLookup = {
    {"Combat", "ID_AVE_NODE_COMBAT"},        {"SupplyCrate", "ID_AVE_NODE_SUPPLY_CRATE"},
    {"FinalBoss", "ID_AVE_NODE_FINAL_BOSS"}, {"Boss", "ID_AVE_NODE_BOSS"},
    {"MiniBoss", "ID_AVE_NODE_MINI_BOSS"},   {"Tower", "ID_AVE_NODE_TOWER"},
    {"Start", "ID_AVE_NODE_START"},          {"CombatPathReveal", "ID_AVE_NODE_COMBATPATHREVEAL"},
};

// ---- Stored progress, separate for each player on the device

static std::string AppendPlayerId(std::string_view key) {
  // The uid is read at each call, so the keys follow a change of player. For uid 7 the first key
  // below ends in "Id.7".
  return std::string(key) + std::to_string(LocalPlayerUtils::uid());
}

std::string AvEUtils::LastInstnaceIdKey() { return AppendPlayerId("aveLastInstanceId."); }
std::string AvEUtils::LastObservedTSKey() { return AppendPlayerId("aveLastObservedTS."); }

// The two values belong together: the time means something only for the stored instance. Only one
// instance is remembered, so storing another one replaces it.
void AvEUtils::SetLastObservedTS(const std::string& instanceId, std::int32_t observedTS) {
  preferences::SetText(LastInstnaceIdKey(), instanceId);
  preferences::SetInteger(LastObservedTSKey(), observedTS);
}

std::int32_t AvEUtils::GetLastObservedTS(const AvE::InstanceData& instance) {
  // A time stored for another instance is of no use here, so everything since the start counts as
  // unseen.
  if (preferences::Text(LastInstnaceIdKey()) != instance._id) return instance.startTS;
  return preferences::Integer(LastObservedTSKey(), instance.startTS);
}

// With both keys gone, GetLastObservedTS falls back to the instance's startTS. Other players' keys
// stay.
void AvEUtils::ResetLastObservedTS() {
  preferences::Delete(LastInstnaceIdKey());
  preferences::Delete(LastObservedTSKey());
}

bool AvEUtils::ShouldShowReplay(const AvE::InstanceData& instance) {
  const AvE::NodeData* start = FindStartNode(instance);
  // Only participants get a replay, and only once the start node has been cleared.
  if (!IsLocalPlayerParticipating(instance) || !start || start->clearedTS == 0) return false;
  // The comparison is strict, so an event at the very time last observed does not bring the replay
  // up again.
  return GetLastObservedTS(instance) < GetNextNodeEventTS(&instance, Hux::Time::Now(), -1);
}

void AvEUtils::MarkAvEViewed(const AvE::AvEData& run) {
  // Stores the run's start instead of a flag, so a later run counts as new. After a run that began
  // at 100 was viewed, ShouldShowJoinHint stays quiet for it but can show for one that began at
  // 200.
  preferences::SetInteger(AppendPlayerId(kAvEViewPrefKey), run.startTS);
}

// ---- Texts of the map's state

// Returns a text or a text id, because labels accept both. Empty if there is nothing to show.
static std::string ViewStateText(const AvEState& state, const std::string& part) {
  // Joins the state's name and the part into an id, such as ID_AVE_HUD_STATUS_LOCKED_TITLE.
  const auto id = [&](const char* name) { return "ID_AVE_HUD_STATUS_" + std::string(name) + "_" + part; };
  switch (state.ViewState()) {
    case AvEViewState::TeamSelect: return id("TEAM_SELECT");
    case AvEViewState::Locked: return id("LOCKED");
    case AvEViewState::TeamComplete: return id("TEAM_COMPLETE");
    case AvEViewState::Ended: return id("ENDED");
    case AvEViewState::OtherSquad: {
      std::int32_t number = 0;
      if (state.AvEData) {
        const auto& ids = state.AvEData->instanceIds;
        const auto found = std::ranges::find(ids, state.InstanceData->_id);
        // Squads are numbered from 1 in the order of the run's instanceIds. The number stays 0 if
        // there is no run or it does not list the instance.
        if (found != ids.end()) number = static_cast<std::int32_t>(found - ids.begin()) + 1;
      }
      // This state needs a number in its text, so it returns the finished text where the others
      // return an id.
      return Hux::Localizer::Substitute(id("OTHER_SQUAD"), "teamNumber", number);
    }
    default: return {};
  }
}

std::string AvEUtils::GetViewStateTitle(const AvEState& state) { return ViewStateText(state, "TITLE"); }
std::string AvEUtils::GetViewStateSubtitle(const AvEState& state) { return ViewStateText(state, "SUBTITLE"); }
