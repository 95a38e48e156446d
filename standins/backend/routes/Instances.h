#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/ave/AvERules.h"
#include "standins/backend/Call.h"

namespace standins {

// The members of an alliance set out together: a run, in which each squad has a map of islands. "ave-20000000001" has
// the runs of an alliance, and "ave-map-..." the map of a squad, in the shapes that clients read. Clients hear only of
// islands that the squad has seen.

// text/standins/ave.json
class IslandBook : public Service {
 public:
  void Load(Call& call) override;
  engine::Json text;
};

// A squad while a handler changes it. The rules of the world must be in use.
struct Squad {
  AvE::AvEData run;
  AvE::InstanceData map;
  AvERules::Kind kind;

  const AvERules::Difficulty& Difficulty() const { return *kind.difficulty; }
};
std::optional<Squad> FindSquad(Call& call, std::string_view instanceId);  // of a run that is under way
// What is different now is kept, and all members of the alliance hear of it: of a map once a second, unless at once.
enum class Hear { Soon, AtOnce };
void CountMasters(Squad& squad);  // that are beaten
void Keep(Call& call, Squad& squad, Hear when = Hear::Soon);
engine::Json ShownMap(AvE::InstanceData map);

// Somebody of a squad: how he stands in the run, and what he has on the map.
struct Islander {
  Squad& squad;
  AvE::AvEParticipantData& standing;
  AvE::InstanceParticipantData& there;

  std::int64_t Uid() const { return there.uid; }
};
std::optional<Islander> FindIslander(Squad& squad, std::int64_t uid);
void Heal(AvE::CommanderData& commander);

// A route for what a player does on the map of his squad, which is kept unless he is refused.
void ForIslander(Call& call, void (*act)(Call& call, const Islander& who));
template <void (*act)(Call&, const Islander&)>
void InSquad(Call& call) {
  ForIslander(call, act);
}

struct RunPlan {
  std::int64_t seconds = 0;
  engine::Json pace;  // what it has in place of the book's: "pause", "fight" and "extraActions"
};
engine::Json PaceOfRun(Call& call, std::string_view instanceId);
// Without a look at rights or costs. The people of the alliance are in their boats at once.
AvE::AvEData BeginRun(Call& call, const engine::Json& alliance, const AvERules::Kind& kind, const RunPlan& plan);
std::vector<AvE::AvEData> RunsOf(Call& call, std::int64_t aid);  // the oldest first
void KeepRun(Call& call, std::int64_t aid, const AvE::AvEData& run, std::string_view message);
void RemoveRun(Call& call, std::int64_t aid, const AvE::AvEData& run);
void RemoveRuns(Call& call, std::int64_t aid);  // of an alliance that is no more
void PlanEnd(Call& call, std::int64_t aid, const AvE::AvEData& run);
void ClaimBeforeLeaving(Call& call, std::int64_t uid);  // what runs of his alliance have brought him, while he is in it
// With "--ave quick" a new player comes into his alliance while one is under way, and has what he needs for it.
void BeginQuickRun(Call& call);

// Where the player is now: the chat's rooms of his squads, and whether a commander of his is on the islands.
std::vector<std::string> SquadRoomsOf(Call& call, std::int64_t uid);
void TellSquad(Call& call, const Islander& who, const AvE::NodeData& island, std::string_view event);  // in its room
bool IsOnIslands(Call& call, std::string_view commanderId);

}  // namespace standins
