#include "client/session/ZindleCommand.h"
#include "standins/backend/routes/RoutesTest.h"

namespace standins {
namespace {

// These wait for their first screen, which would seem to work until the next login. Who builds one takes it off.
constexpr std::string_view kToCome[] = {
    "Commander/SetCommanderHealth",
    "Player/BuyResource",
    "Player/RemoveBaseItem",
    "Region/SetBuildingLevel",
};
// Nobody has any use for these but developers.
constexpr std::string_view kForDevelopers[] = {
    "Army/SetDeckName",  // the client refuses these two
    "Army/SetDefaultDeck",
    "Region/BaseHealthUpdateCooldown",
    "Region/BaseHealthUpdateCriticalCooldown",
};

TEST(PlayerCommands, HaveAHandlerEach) {
  for (const engine::Class* each : engine::Class::Family(*engine::Class::Of<ZindleCommand>())) {
    const std::string_view shortName = each->ShortName();
    if (each->Name() == "ZindleCommand" || shortName.starts_with("Debug_") || shortName.starts_with("Cheat")) continue;
    std::string name = each->Name().substr(each->Name().find('.') + 1);
    name[name.rfind('.')] = '/';
    const bool isHandled = !Routes::Find("POST /world/zindleCommand/" + name)->name.ends_with('*');
    const bool isExcused = std::ranges::count(kToCome, name) + std::ranges::count(kForDevelopers, name) > 0;
    EXPECT_NE(isHandled, isExcused) << name << (isHandled ? " stands in the list" : " has no handler");
  }
}

}  // namespace
}  // namespace standins
