#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/ave/AvERules.h"
#include "standins/backend/Call.h"

namespace standins {

// Runs, in which the members of an alliance raid islands together. Each squad has its own map. In the state,
// "ave-20000000001" holds the runs of an alliance, and "ave-map-..." the map of a squad, in the format that clients
// read. Clients only get islands that the squad has seen.

// The contents of text/standins/ave.json.
class IslandConfig : public Service {
 public:
  void Load(Call& call) override;
  engine::Json data;
};

// A copy of a squad's data, which a handler changes and then stores with `SaveSquad`.
struct Squad {
  AvE::AvEData run;
  AvE::InstanceData map;
  AvERules::Kind kind;

  const AvERules::Difficulty& Difficulty() const { return *kind.difficulty; }
};
std::optional<Squad> FindSquad(Call& call, std::string_view instanceId);  // empty if its run has ended
// When a changed map is sent to the members of the alliance. With Soon, this happens at most once a second.
enum class SendTime { Soon, Now };
void UpdateMasterCounts(Squad& squad);  // counts the masters that the squad and the whole run have beaten
// Stores the squad, and sends what has changed.
void SaveSquad(Call& call, Squad& squad, SendTime when = SendTime::Soon);
engine::Json VisibleMapData(AvE::InstanceData map);

// A member of a squad: their standing in the run, and their data on the map.
struct SquadMember {
  Squad& squad;
  AvE::AvEParticipantData& standing;
  AvE::InstanceParticipantData& participant;

  std::int64_t Uid() const { return participant.uid; }
};
std::optional<SquadMember> FindSquadMember(Squad& squad, std::int64_t uid);
void Heal(AvE::CommanderData& commander);

// Handles a request that changes the map of the player's squad. Stores the changes, unless the request is refused.
void HandleSquadRequest(Call& call, void (*act)(Call& call, const SquadMember& member));
template <void (*act)(Call&, const SquadMember&)>
void InSquad(Call& call) {
  HandleSquadRequest(call, act);
}

struct RunSettings {
  std::int64_t seconds = 0;
  engine::Json overrides;  // replaces values of the IslandConfig: "pause", "fight" and "extraActions"
};
engine::Json ConfigOverridesOf(Call& call, std::string_view instanceId);
// Starts a run without checking rights or costs. The alliance's computer players join immediately.
AvE::AvEData BeginRun(Call& call, const engine::Json& alliance, const AvERules::Kind& kind,
                      const RunSettings& settings);
std::vector<AvE::AvEData> RunsOf(Call& call, std::int64_t aid);  // oldest first
void SaveRun(Call& call, std::int64_t aid, const AvE::AvEData& run, std::string_view message);
void RemoveRun(Call& call, std::int64_t aid, AvE::AvEData run);  // gives unclaimed rewards first
// Removes the runs of an alliance that no longer exists. A run with participants stays until it ends, so that they get
// their rewards.
void RemoveRuns(Call& call, std::int64_t aid);
void ScheduleRunEnd(Call& call, std::int64_t aid, const AvE::AvEData& run);
// Adds a result for nobody to a finished run without players, because clients don't show finished runs without results.
void AddMissingResults(AvE::AvEData& run);
// Gives a participant their rewards, unless they have claimed them. Call this when they are about to lose the chance to
// do so.
void GiveUnclaimedRewards(Call& call, AvE::ParticipantResultsData& results);
// Gives a player who leaves the alliance the unclaimed rewards from its runs.
void GiveRewardsBeforeLeaving(Call& call, std::int64_t uid);
// Implements "--ave quick": starts a run in a new player's alliance, and gives the player what it requires.
void BeginQuickRun(Call& call);

// Returns the chat rooms of the player's squads, in runs that have not ended.
std::vector<std::string> SquadRoomsOf(Call& call, std::int64_t uid);
// Reports an event on an island in the squad's chat.
void ReportToSquad(Call& call, const SquadMember& member, const AvE::NodeData& island, std::string_view event);
bool IsOnIslands(Call& call, std::string_view commanderId);  // whether the player's commander takes part in a run

}  // namespace standins
