#pragma once

#include <memory>
#include <optional>
#include <string>

#include "client/rules/data/CommanderData.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/world/FindCommands.h"

class ClientContinentContext;
struct BuildingConfig;
namespace engine {
class SceneObject;
}

namespace Finder {

// Predictions for a place that was found, such as travel time and rewards, which are empty without a commander. Main
// thread only.
struct FinderUtils {
  using Commander = std::shared_ptr<CommanderData>;
  using Context = ClientContinentContext;
  using SearchResult = WorldShared::WorldSearchResult;

  static void UpdateForUI(engine::SceneObject* anchor);  // shows the models below it among widgets; ignores null

  // Returns the commander to send. If nobody can harvest the target, this may be a default commander from the rules,
  // whom the player doesn't have.
  static Commander GetBestCommanderForTarget(const Context& context, const SearchResult& found);
  static std::string GetTravelTimeText(const Context& context, const SearchResult& found,
                                       const CommanderData* commander);

  // Return the expected rewards for a fight at the place.
  static std::optional<RedeemerObject> GetCombatMarks(const Context& context, const SearchResult& found,
                                                      const CommanderData* commander);
  static std::optional<RedeemerObject> GetFightPvPTokenAmount(const Context& context, const SearchResult& found,
                                                              const CommanderData* commander);

  static bool CanFindStealTargets();  // whether the town is large enough to look for players to steal from
  static bool HasMultipleDefenders(const WorldShared::EntityData& entity);
  static const BuildingConfig* GetFirstCollectorGrantingItem(const std::string& itemId);  // null if there is none
};

}  // namespace Finder
