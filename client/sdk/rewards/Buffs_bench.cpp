/*
 * Measures how long it takes to find the buffed capacity of 30 buildings among 60 buffs. One
 * benchmark calls BuffUtils with a hub whose BuffsManager holds the buffs. The other matches
 * copied strings in a plain loop, as a yardstick. Both use the list that BuffBenchHub::Buffs
 * builds.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/session/goods/BuffUtils.h"
#include "engine/core/Class.h"
#include "engine/scene/World.h"

namespace Hux::Zentro {
namespace {

using engine::Json;

constexpr int kBuildings = 30;  // one lookup for each per iteration

// Nobody is signed in, so the local player has a null id.
struct BuffBenchHub : Hub {
  void InitializeComponents() override {
    LoginManager = AddManager<Zentro::LoginManager>();
    BuffsManager = AddManager<Zentro::BuffsManager>();
    // Wraps the list in the shape of the login data, which is where AddUserBuffs looks for it.
    BuffsManager->AddUserBuffs(Id::Null, Json::Table({{"buffs", Json::Table({{"activeBuffs", Buffs()}})}}));
  }
  static Json Buffs() {
    Json buffs = Json::List();
    // Buffs i and i + 30 name the same building and, as 30 is divisible by 3, share type and group
    // as well. Only i % 3 == 2 gives a buildingStat buff in the capacity group, so 10 of the 30
    // buildings have two matches and the others none.
    for (int i = 0; i < 2 * kBuildings; ++i) {
      const Json params =
          Json::Table({{"filterType", "buildingType"}, {"filter", fmt::format("Building{}", i % kBuildings)}});
      buffs.Append(Json::Table({{"id", fmt::format("buff{}", i)},
                                {"valueType", "pct"},
                                {"value", 10},
                                {"buffType", i % 3 == 0 ? "timer" : "buildingStat"},
                                {"group", i % 3 == 1 ? "cooldown" : "capacity"},
                                {"p", params}}));
    }
    return buffs;
  }
};
REGISTER_CLASS(BuffBenchHub, Hub);

std::vector<std::string> BuildingTypes() {
  std::vector<std::string> types;
  for (int i = 0; i < kBuildings; ++i) types.push_back(fmt::format("Building{}", i));
  return types;
}

void GetBuildingCapacities(benchmark::State& state) {
  const engine::World world;
  Config config;
  config.ApiEndpoint = "http://localhost";  // never contacted
  config.HubType = engine::Class::Of<BuffBenchHub>();
  Hub::Create(config);
  const std::vector<std::string> types = BuildingTypes();
  // The setup above isn't timed. One iteration covers all 30 buildings, so divide by 30 for a
  // single lookup.
  for (auto _ : state) {
    for (const std::string& type : types) {
      benchmark::DoNotOptimize(BuffUtils::GetBuffedBuildingCapacity(type, 1000));
    }
  }
}
BENCHMARK(GetBuildingCapacities);

void GetBuildingCapacitiesBaseline(benchmark::State& state) {
  struct Plain {
    std::string type, group, filterType, filter;
    float value;
  };
  std::vector<Plain> buffs;
  for (const Json& data : BuffBenchHub::Buffs().Items()) {
    const Buff buff(data, "", nullptr);
    // Copies the strings, because `buff` is gone after this pass of the loop.
    buffs.push_back({buff.buffType, buff.group, std::string(buff.GetParamValue("filterType")),
                     std::string(buff.GetParamValue("filter")), buff.value});
  }
  const std::vector<std::string> types = BuildingTypes();
  for (auto _ : state) {
    for (const std::string& type : types) {
      float sum = 1000;
      for (const Plain& buff : buffs) {
        const bool matches = buff.type == "buildingStat" && buff.group == "capacity" &&
                             buff.filterType == "buildingType" && buff.filter == type;
        // Building2 matches buff2 and buff32, each adding 10% of 1000, which gives 1200. Quantity,
        // sources and expiry are left out.
        if (matches) sum += buff.value / 100 * 1000;
      }
      benchmark::DoNotOptimize(sum);
    }
  }
}
BENCHMARK(GetBuildingCapacitiesBaseline);

}  // namespace
}  // namespace Hux::Zentro
