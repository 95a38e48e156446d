#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/rules/data/Table.h"

namespace Army {
struct Info;
}
namespace Audio {
struct Info;
}
namespace AvE {
struct Info;
}
namespace Biomes {
struct Info;
}
namespace ClientConfig {
struct Info;
}
namespace CombatRewards {
struct Info;
}
namespace CommanderHealing {
struct Info;
}
namespace CommanderRewards {
struct Info;
}
namespace EscalatingCosts {
struct Info;
}
namespace EventScoring {
struct Info;
}
namespace GlobalValues {
struct Info;
}
namespace LootSteal {
struct Info;
}
namespace RushCost {
struct Info;
}
namespace SacredSites {
struct Info;
}
namespace SharedModels::Alliance {
struct Info;
}
namespace Universal {
struct Info;
}
namespace WorldHarvesting {
struct Info;
}
namespace WorldLootProfiles {
struct Info;
}

// The numbers that balance the game. Each section is read from the data file of the same name, and is null if that file
// is missing. Read them through BalanceDataFacade.
struct BalanceData {
  std::string versionHash;
  std::shared_ptr<SharedModels::Alliance::Info> alliance;
  std::shared_ptr<Army::Info> army;
  std::shared_ptr<Audio::Info> audio;
  std::shared_ptr<Biomes::Info> biomes;
  std::shared_ptr<ClientConfig::Info> client_config;
  std::shared_ptr<CombatRewards::Info> combatRewards;
  std::shared_ptr<CommanderRewards::Info> commanderRewards;
  std::shared_ptr<CommanderHealing::Info> commanderHealing;
  Table<std::vector<std::string>> credits;
  Table<std::vector<std::string>> emojis;
  std::shared_ptr<EventScoring::Info> event_scoring;
  std::shared_ptr<GlobalValues::Info> global_values;
  std::shared_ptr<LootSteal::Info> lootSteal;
  std::shared_ptr<RushCost::Info> rush_costs;
  std::shared_ptr<AvE::Info> ave;
  std::shared_ptr<EscalatingCosts::Info> escalating_costs;
  std::shared_ptr<SacredSites::Info> sacred_sites;
  std::shared_ptr<Universal::Info> universal;
  std::shared_ptr<WorldHarvesting::Info> world_harvesting;
  std::shared_ptr<WorldLootProfiles::Info> world_loot_profiles;

  BalanceData();
  ~BalanceData();
  BalanceData(const BalanceData&) = delete;

  static void describe(auto& type);  // defined in BalanceData.cpp, as the sections are only declared here
};
