/*
 * Tests the first island and the continent by filling a MapContext step by step and asking the
 * placement rules of WorldUtils whether the next thing still fits. What is added earlier takes up
 * hexes for what comes later, so the order of the steps decides which of two clashing entries is
 * reported. A misfit is reported and added all the same, and exceptions from adding go through
 * Report::Try, so one bad entry does not hide the next. The island gets a new map for each side;
 * the continent has one map, which takes neighbors, outposts and objects before sites are tested
 * and the picture is drawn.
 */
#include "client/core/text/Localizer.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/Factions.h"
#include "client/rules/world/ContinentFacade.h"
#include "client/rules/world/HexUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/WorldUtils.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/Class.h"
#include "engine/core/Text.h"
#include "engine/render/Picture.h"
#include "standins/backend/Continent.h"
#include "tools/content_check/Checks.h"

using namespace WorldShared;
using engine::Json;
using engine::Pixel;

namespace {

constexpr const char* kContinent = "c1";

// The id comes from the position, so it is unique only as long as no two objects share a hex.
std::shared_ptr<ObjectData> MakeObject(ObjectType type, const std::string& configId, HexPos pos) {
  return std::make_shared<ObjectData>(type, kContinent, "O" + pos.ToString(), configId, pos);
}

// The base gets the number 2, with which CheckContinent also tests the hexes of neighbors and
// outposts; the new player's home is tested with 1.
std::shared_ptr<EntityData> MakeBase(const std::string& name, HexPos pos) {
  const EntityPosData position(pos, pos, 0, 0);
  return std::make_shared<EntityData>(EntityType::Base, kContinent, 2, name, EntityFaction::Kovant, position);
}

// Returns the position of the base in the file of a new player's town.
HexPos FindHome(const engine::FileSet& content, const char* file = "text/standins/town.json") {
  const Json town = engine::ReadJson(engine::AsText(content.Read(file))).value;
  const Json pos = town["world"]["userEntities"][0]["pos"]["next"];
  // Falls back to -1 for a coordinate that cannot be read. Columns and rows count from 0, so this
  // cannot be mistaken for a real hex of the map.
  return {static_cast<int>(pos["q"].Integer(-1)), static_cast<int>(pos["r"].Integer(-1))};
}

// Biomes without a case of their own share the dark color of the default, which Drawing also uses
// as its background.
Pixel ColorOf(eBiome biome) {
  switch (biome) {
    case eBiome::River: return {70, 140, 190};
    case eBiome::Plains: return {150, 180, 95};
    case eBiome::Jungle: return {60, 115, 65};
    case eBiome::Rock: return {125, 115, 110};
    default: return {30, 60, 85};
  }
}

// Moves each part a quarter of the way to white: 150 becomes 150 + 105 / 4 = 176. The result
// cannot pass 255, and calling it twice gives a stronger effect. The color is a copy, so the
// caller's stays as it was.
Pixel Lighter(Pixel color) {
  for (std::uint8_t* part : {&color.r, &color.g, &color.b})
    *part = static_cast<std::uint8_t>(*part + (255 - *part) / 4);
  return color;
}

class Drawing {
 public:
  // The extra half hex makes room for the shift of odd rows: 10 columns need 10 * 14 + 7 = 147
  // pixels.
  Drawing(int width, int height) : picture_(width * kPixelsPerHex + kPixelsPerHex / 2, height * kPixelsPerHex) {
    // FillHex leaves half a hex uncovered at one end of each row, so the background must be filled
    // first.
    std::fill(picture_.pixels.begin(), picture_.pixels.end(), ColorOf(eBiome::Void));
  }

  // Draws a hex in three colors: its ground, a rim, and a center that shows what is on it. Odd rows are half a hex
  // further east.
  void FillHex(HexPos pos, Pixel ground, Pixel rim, Pixel center) {
    // The hex in column 3 of row 5 starts at 3 * 14 + 7 = 49 and 5 * 14 = 70; in row 4 it would
    // start at 42 and 56.
    const int left = pos.q * kPixelsPerHex + (pos.r & 1) * kPixelsPerHex / 2, bottom = pos.r * kPixelsPerHex;
    for (int x = 0; x < kPixelsPerHex; ++x) {
      for (int y = 0; y < kPixelsPerHex; ++y) {
        // Distance to the nearest side of the square, from 0 to 6. At 1 lies the rim, from 4 the
        // center, which is 6 pixels wide; 0, 2 and 3 keep the ground, which separates the rim from
        // the center and from neighboring hexes.
        const int edge = std::min(std::min(x, kPixelsPerHex - 1 - x), std::min(y, kPixelsPerHex - 1 - y));
        Pixel color = ground;
        if (edge == 1) color = rim;
        if (edge > 3) color = center;
        picture_.At(left + x, bottom + y) = color;
      }
    }
  }
  void Save(const std::string& file) const { engine::WriteFile(file, engine::EncodePng(picture_)); }

 private:
  static constexpr int kPixelsPerHex = 14;
  engine::Picture picture_;
};

// Saves a map of the continent. A hex with a light rim has room for a base; an army from `home` reaches hexes with
// light ground within a minute. The middle is red for camps, yellow for what can be gathered, and blue for bases.
void Draw(const standins::MapContext& world, const RulesFacade& rules, HexPos home, const std::string& file) {
  const ContinentFacade& continent = world.continent();
  Drawing drawing(continent.Width(), continent.Height());
  // The light area holds for this commander at level 1; a faster one would reach further.
  const float speed = rules.GetCommanderStat("cmdr_tl_sahri", 1, CommanderStatID::MoveSpeed) / 60;
  for (int r = 0; r < continent.Height(); ++r) {
    for (int q = 0; q < continent.Width(); ++q) {
      const HexPos pos{q, r};
      Pixel ground = ColorOf(continent.GetBiomeAt(pos));
      // Measured in a straight line from home, so obstacles on the way do not make the light area
      // smaller.
      const float seconds =
          MovementUtils::GetTravelTimeSeconds(speed, HexUtils::GetStraightLineDistance(home, pos, Vec2::Zero));
      // Must come before the rim and center are derived from the ground. On plains in reach, green
      // goes from 180 to 198, and an open rim then to 212 and 222, so it still stands out.
      if (seconds <= 60) ground = Lighter(ground);
      const bool isOpen = WorldUtils::CanPlaceBaseAtHex(world, 1, "", 0, pos);
      const Pixel rim = isOpen ? Lighter(Lighter(ground)) : ground;
      Pixel center = ground;
      if (const auto object = continent.GetObjectAt(pos)) {
        center = object->type == ObjectType::Attackable ? Pixel(205, 60, 50) : Pixel(245, 205, 70);
      }
      // Comes last, so that a base wins over an object. CheckContinent never adds home to the map,
      // so it has to be compared here.
      if (pos == home || continent.GetOwnerAt(pos)) center = {60, 90, 220};
      drawing.FillHex(pos, ground, rim, center);
    }
  }
  drawing.Save(file);
}

// Checks sacred sites and their posts, and the templates of the war camps that stand on posts.
void CheckSites(const standins::MapContext& world, const WorldRules& rules, const Json& sites,
                const engine::FileSet& content, const std::string& file, Report& report) {
  constexpr std::size_t kPosts = 6;
  constexpr int kPostDistance = 4;
  for (const auto& [name, site] : sites.Members()) {
    if (!rules.SSConfigs.Find(name)) report.Error("{}: {} is missing in SSConfigs", file, name);
    const HexPos center = standins::ReadColumnAndRow(site["pos"]);
    // The center goes first and passes through the same test as the posts, which is why a complete
    // site has kPosts + 1 = 7 hexes.
    std::vector<HexPos> hexes{center};
    for (const Json& post : site["posts"].Items()) hexes.push_back(standins::ReadColumnAndRow(post));
    if (hexes.size() != kPosts + 1) report.Error("{}: {} must have {} posts", file, name, kPosts);
    for (const HexPos hex : hexes) {
      // By now the map holds the neighbors, outposts and objects, so a site that touches one of
      // them is reported here.
      const bool isFree = WorldUtils::IsValidTierAt(world, hex) && WorldUtils::IsPlayableBiomeAt(world, hex) &&
                          !WorldUtils::IsSomethingOnTheHex(world, hex);
      // A post must be exactly 4 hexes from the center; 3 is as wrong as 5.
      const bool isNear = hex == center || HexUtils::GetHexDistance(hex, center) == kPostDistance;
      if (!isFree || !isNear)
        report.Error("{}: {} uses the hex {}, which is blocked or at the wrong distance", file, name, hex.ToString());
    }
  }
  for (const char* camp : {"pce_tl_warCamp_01_pre", "pce_kovant_warCamp_01_pre"}) {
    const engine::Bytes text = content.Read(fmt::format("templates/Models/World/Camps/{}.json", camp));
    // Searches the plain text of the template, not its JSON structure. The entry with quotes
    // therefore also depends on the space after the colon.
    for (const char* part :
         {"GarrisonBuff", "SacredSiteProjectileManager", "ProjectileTemplate", R"("Target": "Target")", "FireBone"}) {
      if (!engine::ContainsText(engine::AsText(text), part)) report.Error("{}: {} is missing", camp, part);
    }
  }
}

// Checks the objects on the map, and adds them to `world`.
void CheckObjects(standins::MapContext& world, const RulesFacade& rules, const Json& objects, const std::string& file,
                  Report& report) {
  for (const auto& [configId, hexes] : objects.Members()) {
    // Decides the type of the object below. An id in both tables counts as harvestable; one in
    // neither is reported, and then added as attackable so that its hexes are still tested.
    const bool isHarvestable = rules.GetWorldHarvestableConfig(configId);
    if (!isHarvestable && !rules.worldRules->WorldNPCs.Find(configId)) {
      report.Error("{}: {} is missing in WorldHarvestables and WorldNPCs", file, configId);
    }
    for (const Json& hex : hexes.Items()) {
      const HexPos pos = standins::ReadColumnAndRow(hex);
      // Sees the objects added by earlier rounds and calls, so if a hex is listed twice, the
      // second entry is reported.
      const bool isOpen = WorldUtils::IsValidTierForBase(world, pos) && WorldUtils::IsPlayableBiomeAt(world, pos) &&
                          !WorldUtils::IsSomethingOnTheHex(world, pos);
      if (!isOpen) report.Error("{}: {} at {} cannot be reached, or the hex is taken", file, configId, pos.ToString());
      // Names configId in the capture because not all compilers let a lambda capture a structured
      // binding implicitly.
      report.Try(file, [&, &configId = configId] {
        const ObjectType type = isHarvestable ? ObjectType::Harvestable : ObjectType::Attackable;
        world.Add(MakeObject(type, std::string(configId), pos));
      });
    }
  }
}

// Checks that the tutorial has a remark on everything that new players can tap while they explore.
void CheckRemarks(const RulesFacade& rules, const Json& objects, std::string_view side, const std::string& file,
                  Report& report) {
  const char* ending = Factions::IsKovant(side) ? "_KOVANT" : "_TEHLANI";
  for (const auto& [configId, positions] : objects.Members()) {
    // Kovant players have separate keys for what they gather, but share the other keys. For a
    // harvestable X they need ID_NUE_Kovant_X or ID_NUE_Kovant_X_KOVANT; for a camp Y, ID_NUE_Y or
    // ID_NUE_Y_KOVANT.
    const bool hasOwnKeys = Factions::IsKovant(side) && rules.GetWorldHarvestableConfig(configId);
    const std::string text = (hasOwnKeys ? "ID_NUE_Kovant_" : "ID_NUE_") + std::string(configId);
    if (Hux::Localizer::HasString(text) || Hux::Localizer::HasString(text + ending)) continue;
    report.Error("{}: {} needs the text {} for the {}", file, configId, text, side);
  }
}

}  // namespace

// Checks what each side finds on the first island, and the positions to which the tutorial moves the base.
void CheckIsland(const RulesFacade& rules, const engine::FileSet& content, Report& report) {
  const standins::Continent continent = standins::ReadContinent(content, "nue");
  const std::string file = "text/standins/nue/continent.json";
  const HexPos home = FindHome(content, "text/standins/island.json");
  for (const auto& [side, objects] : continent.data["sides"].Members()) {
    // A new map for each side, or the objects of one side would block hexes for the other. The
    // shared objects go in first, so a clash is reported for the object of the side.
    standins::MapContext world(continent, "nue");
    CheckObjects(world, rules, continent.data["objects"], file, report);
    CheckObjects(world, rules, objects, file, report);
    CheckRemarks(rules, continent.data["objects"], side, file, report);
    CheckRemarks(rules, objects, side, file, report);
    // Tested after the objects are in place. The base itself is not added, so the three positions
    // do not block each other.
    for (const HexPos pos : {home, HexPos(23, 16), HexPos(10, 14)}) {
      if (WorldUtils::CanPlaceBaseAtHex(world, 1, "", 0, pos)) continue;
      report.Error("{}: a base of the {} does not fit at {}", file, side, pos.ToString());
    }
  }
}

void CheckContinent(const RulesFacade& rules, const engine::FileSet& content, const std::string& picture,
                    Report& report) {
  const standins::Continent continent = standins::ReadContinent(content, kContinent);
  const std::string file = fmt::format("text/standins/{}/continent.json", kContinent);
  standins::MapContext world(continent, kContinent);
  const HexPos home = FindHome(content);
  if (!WorldUtils::CanPlaceBaseAtHex(world, 1, "", 0, home))
    report.Error("{}: new players cannot settle at {}", file, home.ToString());
  for (const Json& neighbor : continent.data["neighbors"].Items()) {
    const std::string name = fmt::format("neighbor {}", neighbor["uid"].Integer());
    const HexPos pos = standins::ReadColumnAndRow(neighbor["pos"]);
    if (!WorldUtils::CanPlaceBaseAtHex(world, 2, "", 0, pos))
      report.Error("{}: {} cannot settle at {}", file, name, pos.ToString());
    // Added even if it does not fit, so that outposts and objects are also tested against it.
    report.Try(file, [&] { world.Add(MakeBase(name, pos)); });
  }
  for (const Json& outpost : continent.data["outposts"].Items()) {
    const HexPos pos = standins::ReadColumnAndRow(outpost["pos"]);
    if (!WorldUtils::CanPlaceBaseAtHex(world, 2, "", 0, pos)) {
      report.Error("{}: an outpost does not fit at {}", file, pos.ToString());
    }
    for (const Json& defender : outpost["defenders"].Items()) {
      if (rules.worldRules->WorldNPCs.Find(defender.Text())) continue;
      report.Error("{}: {} is missing in WorldNPCs", file, defender.Text());
    }
    report.Try(file, [&] { world.Add(MakeBase("outpost " + pos.ToString(), pos)); });
  }
  CheckObjects(world, rules, continent.data["objects"], file, report);
  // Must follow CheckObjects, which puts the objects on the map that sites have to avoid.
  CheckSites(world, *rules.worldRules, continent.data["sites"], content, file, report);
  // Drawn last to show the full map, and also when errors were found, since the picture can help
  // to find a better hex.
  if (!picture.empty()) Draw(world, rules, home, picture);
}
