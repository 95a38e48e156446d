#pragma once

#include <memory>
#include <optional>
#include <string>

#include "client/rules/data/CommanderData.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/world/FindCommands.h"

class ClientContinentContext;
struct BuildingConfig;

namespace Finder {

// What the player would make of a place that was found. Without a commander there is nothing to tell. Main thread.
struct FinderUtils {
  using Commander = std::shared_ptr<CommanderData>;
  using Context = ClientContinentContext;
  using Found = WorldShared::WorldSearchResult;

  // Whom he would send. Where nobody can harvest, the rules may name somebody whom he does not have.
  static Commander GetBestCommanderForTarget(const Context& context, const Found& found);
  static std::string GetTravelTimeText(const Context& context, const Found& found, const CommanderData* commander);

  // What a fight there would earn.
  static std::optional<RedeemerObject> GetCombatMarks(const Context& context, const Found& found,
                                                      const CommanderData* commander);
  static std::optional<RedeemerObject> GetFightPvPTokenAmount(const Context& context, const Found& found,
                                                              const CommanderData* commander);

  static bool CanFindStealTargets();  // his town is large enough to rob others
  static bool HasMultipleDefenders(const WorldShared::EntityData& entity);
  static const BuildingConfig* GetFirstCollectorGrantingItem(const std::string& itemId);  // null without one
};

}  // namespace Finder
