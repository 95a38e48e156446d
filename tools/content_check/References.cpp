/*
 * Checks the loaded tables against themselves and against the content files: names that point to
 * other rows, values of enumerations, goods, texts, pictures, models and sounds. Visit walks the
 * JSON along a dotted path and hands each match to a callback with its location, and Names uses it
 * to collect the names at a path once and answer lookups from memory. The check of rewards instead
 * gathers goods from tables and files, and compares what players get with what they can spend.
 */
#include <functional>
#include <map>
#include <set>

#include "client/core/text/Localizer.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"
#include "engine/assets/Resources.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "engine/scene/World.h"
#include "tools/content_check/Checks.h"

using engine::Json;

namespace {

// Each name found at the path `from` must also exist at the path `to`. In a path, * stands for every row, member or
// item, and # for the key of every row or member.
struct Reference {
  std::string_view from, to;
  char separator = '\0';                // between several names in one string; '\0': only one name
  std::string_view ignoredPrefix = {};  // names that begin with this refer to something else, and are not checked
};

// The direction matters: every row of UnitConfigs needs one in EntityConfigs, but not the other
// way round. Where the target is a field, as in BuildingConfigs.*.BuildingType, one row with that
// value is enough.
constexpr Reference kReferences[] = {
    // Home
    {"BuildingConfigs.*.UpgradesTo", "BuildingConfigs.#"},
    {"BuildingConfigs.*.RequiredBuildingType.*", "BuildingConfigs.*.BuildingType"},
    {"BuildingConfigs.*.RequiredBuildingClass.*", "BuildingConfigs.*.BuildingClass"},
    {"BuildingConfigs.*.UnlockOptions", "Items.#", '|'},
    {"HarvesterConfig.*.Item", "Items.#"},
    {"HarvesterConfig.*.BuildingTypeList.*", "BuildingConfigs.*.BuildingType"},
    {"CraftRecipes.#", "Items.#"},
    {"RegionObjects.*.prefabLocatorId", "RegionLocatorConfig.#"},
    {"RegionObjects.*.unlockId", "Unlocks.#", '\0', "rental"},
    {"RegionObjects.*.buildingType", "BuildingConfigs.*.BuildingType"},
    {"RegionLocatorConfig.*.unlockConfigId", "Unlocks.#"},
    {"Unlocks.*.preReqId", "Unlocks.#"},
    {"Unlocks.*.autoUpgrade", "BuildingConfigs.#"},
    {"Unlocks.*.RequiredBuildingType.*", "BuildingConfigs.*.BuildingType"},
    // Units and battles
    {"UnitConfigs.#", "EntityConfigs.#"},
    {"UnitConfigs.#", "EntitySetupConfigs.#"},
    {"UnitConfigs.*.rating", "UnitRating.#"},
    {"UnitRankConfigs.*.unitId", "UnitConfigs.#"},
    {"UnitRankConfigs.*.requiredBldgType", "BuildingConfigs.*.BuildingType"},
    {"UnitTrainingConfigs.*.unitId", "UnitConfigs.#"},
    {"UnitTrainingConfigs.*.requiredBldgType", "BuildingConfigs.*.BuildingType"},
    {"EntityConfigs.*.AttackConfig", "AttackConfigs.#"},
    {"EntityConfigs.*.DeathDamage", "AttackConfigs.#"},
    {"EntityConfigs.*.MoveConfig", "MovementConfigs.#"},
    {"EntityConfigs.*.SpawnConfig", "SpawnConfigs.#"},
    {"EntityConfigs.*.Children", "EntityConfigs.#", ','},
    {"EntitySetupConfigs.#", "EntityConfigs.#"},
    {"EntitySetupConfigs.*.FXConfig", "EntityFXConfigs.#"},
    {"EntitySetupConfigs.*.AudioSet", "AudioSetConfig.#"},
    {"AttackConfigs.*.ProjectileEntityConfig", "EntityConfigs.#"},
    {"AttackConfigs.*.CreateEntityConfig", "EntityConfigs.#"},
    {"AttackConfigs.*.PersistentEffectConfig", "PersistentEffectConfigs.#"},
    {"SpawnConfigs.*.EntitySequence", "EntityConfigs.#", ','},
    {"combat/commander_layouts.json.*.Objects.*.EntityID", "EntityConfigs.#"},
    {"combat/commander_layouts.json.*.Extends", "combat/commander_layouts.json.#"},
    {"combat/config.json.RubbleMapping.#", "EntityConfigs.#"},
    // Commanders
    {"Commanders.*.classId", "CommanderClasses.#"},
    {"Commanders.*.combatLayout", "combat/commander_layouts.json.#"},
    {"Commanders.*.talents.*.talentId", "CommanderTalents.*.talentId"},
    {"CommanderLevels.*.classId", "CommanderClasses.#"},
    {"CommanderRanks.*.commanderId", "Commanders.#"},
    {"CommanderRanks.*.requiredBldgType", "BuildingConfigs.*.BuildingType"},
    {"CommanderTraining.*.commanderId", "Commanders.#"},
    {"CommanderTraining.*.requiredBldgType", "BuildingConfigs.*.BuildingType"},
    {"StartingArmyConfigs.*.commanderId", "Commanders.#"},
    {"sacred_sites.CaravanCommanders.*", "Commanders.#"},
    // Goods and the world
    {"Items.*.factionSwap", "Items.#"},
    {"Consumables.#", "Items.#"},
    {"FactionSwapOverride.*.factionSwap", "Items.#"},
    {"WorldHarvestableSpawnRates.#", "WorldHarvestables.#"},
    {"WorldNPCSpawnRates.#", "WorldNPCs.*.commanderId"},
    {"WorldNPCs.*.commanderId", "Commanders.#"},
    {"WorldNPCs.*.lootProfileId", "world_loot_profiles.lootProfiles.#"},
    {"WorldNPCs.*.combatStateConfig", "CombatStateConfig.#"},
    {"WorldNPCs.*.loadouts.*.troop", "UnitConfigs.#"},
    {"sacred_sites.HarvestablePrefabs.*", "WorldHarvestables.#"},
    {"AvENPCs.*.commanderId", "Commanders.#"},
    {"AvENPCs.*.loadouts.*.troop", "UnitConfigs.#"},
    // Campaign and quests
    {"CampaignChapterConfig.*.first", "CampaignConfig.#"},
    {"CampaignChapterConfig.*.last", "CampaignConfig.#"},
    {"CampaignConfig.*.next", "CampaignConfig.#", ','},
    {"CampaignConfig.*.commanderId", "Commanders.#"},
    {"CampaignConfig.*.combatStateConfig", "CombatStateConfig.#"},
    {"CampaignConfig.*.combatStateLostConfig", "CombatStateConfig.#"},
    {"CampaignConfig.*.layout", "combat/commander_layouts.json.#"},
    {"QuestsTehlani.*.giverId", "QuestGivers.#"},
    {"QuestsKovant.*.giverId", "QuestGivers.#"},
    {"NUESteps.*.nextStepId", "NUESteps.#"},
    {"NUEModules.*.firstStepId", "NUESteps.#"},
    // Sounds
    {"audio.WorldMusic.*", "AudioConfig.#"},
    {"audio.RegionMusic.*", "AudioConfig.#"},
    {"audio.AvEMusic.*", "AudioConfig.#"},
    {"audio.RegionDayAmbience.*", "AudioConfig.#"},
    {"audio.RegionNightAmbience.*", "AudioConfig.#"},
    {"audio.WorldDayAmbience.*", "AudioConfig.#"},
    {"audio.WorldNightAmbience.*", "AudioConfig.#"},
    {"audio.AvEAmbience.*", "AudioConfig.#"},
    {"audio.CombatMusicSets.*.*", "AudioConfig.#"},
    {"audio.WorldSelection", "AudioConfig.#"},
    {"audio.WorldGotoDistances.#", "AudioConfig.#"},
    {"AudioSetConfig.*.create", "AudioConfig.#"},
    {"AudioSetConfig.*.deploy", "AudioConfig.#"},
    {"AudioSetConfig.*.hit", "AudioConfig.#"},
    {"AudioSetConfig.*.die", "AudioConfig.#"},
    {"AudioSetConfig.*.attack", "AudioConfig.#"},
};

using OnFound = std::function<void(std::string_view text, const std::string& location)>;

// Puts a colon after the first name and dots after the others: "Items", then "Items: wood", then
// "Items: wood.icon". Whether the location already contains ": " decides which one comes next.
std::string JoinLocation(const std::string& location, std::string_view name) {
  if (location.empty()) return std::string(name);
  const char* separator = engine::ContainsText(location, ": ") ? "." : ": ";
  return fmt::format("{}{}{}", location, separator, name);
}

std::string TextOf(const Json& data) { return engine::Printable(data).ToText(); }

// Takes one piece off the path in each call and descends until the path is empty. For
// UnitConfigs.*.rating that is the table, then each of its rows, then the field, whose value goes
// to onFound. A piece that the data lacks ends that branch silently, so an absent field gives no
// finding.
void Visit(const Json& data, std::string_view path, const std::string& location, const OnFound& onFound) {
  if (path.empty()) return onFound(TextOf(data), location);
  // A dot inside a file name does not end the piece.
  const auto end = path.starts_with("combat/") ? path.find(".json") + 5 : path.find('.');
  const std::string_view piece = path.substr(0, end);
  // The + 1 drops the dot as well. The last piece has none, so the minimum keeps the count within
  // the path, as remove_prefix requires.
  path.remove_prefix(std::min(piece.size() + 1, path.size()));
  if (piece == "#") {
    // Keys end the walk: whatever follows # in a path is ignored, so # must be the last piece.
    for (const auto& [key, value] : data.Members()) onFound(key, JoinLocation(location, key));
  } else if (piece == "*") {
    for (const auto& [key, value] : data.Members()) Visit(value, path, JoinLocation(location, key), onFound);
    for (std::size_t i = 0; i < data.Items().size(); ++i)
      Visit(data[i], path, JoinLocation(location, std::to_string(i)), onFound);
  } else if (data.Has(piece)) {
    Visit(data[piece], path, JoinLocation(location, piece), onFound);
  }
}

// Remembers the names found at each path. The tables are held by reference and must outlive this
// object, and a path is read only once, so changes to the tables after its first lookup are not
// seen. The paths are kept as views, and their characters must stay valid as well.
class Names {
 public:
  explicit Names(const Json& tables) : tables_(tables) {}
  bool Has(std::string_view path, std::string_view name) {
    // try_emplace adds an empty set only for a new path. A path that matches nothing keeps its
    // empty set, so it is not walked again and every name counts as missing.
    const auto [at, isNew] = known_.try_emplace(path);
    if (isNew) {
      Visit(tables_, path, "",
            [&, &names = at->second](std::string_view text, const std::string&) { names.emplace(text); });
    }
    return at->second.contains(name);
  }

 private:
  const Json& tables_;
  std::map<std::string_view, std::set<std::string, std::less<>>> known_;
};

// Looks up the data of one redeemer in the table for its type: inv and inv_max in Items, cmdr in
// Commanders. An empty path marks a type that is valid but whose data is not checked, while a type
// absent from the map is an error.
void CheckRedeemer(const RedeemerObject& redeemer, const std::string& location, Names& names, Report& report) {
  // Types without a table are known to the backend alone: buffs, tokens, event points and statistics.
  static const std::map<std::string_view, std::string_view> kinds = {{"inv", "Items.#"},
                                                                     {"res", "DisplayableResources.#"},
                                                                     {"uu", "UnitConfigs.#"},
                                                                     {"cmdr", "Commanders.#"},
                                                                     {"buff", ""},
                                                                     {"setstat", ""},
                                                                     {"gsi", ""},
                                                                     {"evta", ""},
                                                                     {"inv_max", "Items.#"},
                                                                     {"res_max", "DisplayableResources.#"},
                                                                     {"gs", ""}};
  const std::string_view* path = engine::FindByKey(kinds, redeemer.type);
  if (!path) return report.Error("{}: unknown type of goods \"{}\"", location, redeemer.type);
  if (!path->empty() && !names.Has(*path, redeemer.data)) {
    report.Error("{}: unknown {} \"{}\"", location, redeemer.type, redeemer.data);
  }
}

// A text may exist under its own id or in a version for each faction. For ID_A that means
// ID_A_TEHLANI and ID_A_KOVANT; just one of the two is not enough.
bool HasText(const std::string& id) {
  using Hux::Localizer;
  return Localizer::HasString(id) || (Localizer::HasString(id + "_TEHLANI") && Localizer::HasString(id + "_KOVANT"));
}

// Checks all redeemers and text ids in `data`, which are recognized by their form.
void CheckGoodsAndTexts(const Json& data, const std::string& location, Names& names, Report& report) {
  if (data.IsText()) {
    const std::string text(data.Text());
    if (text.starts_with("ID_") && !HasText(text)) report.Error("{}: text {} is missing", location, text);
    if (!text.starts_with("redeemer[")) return;
    return report.Try(location, [&] {
      const std::vector<RedeemerObject> redeemers = RedeemerObject::FromRedeemerString(text);
      if (redeemers.empty()) report.Error("{}: \"{}\" contains no goods", location, text);
      for (const RedeemerObject& redeemer : redeemers) CheckRedeemer(redeemer, location, names, report);
    });
  }
  // An object with these three members is taken as one redeemer and not searched further. Other
  // objects and arrays are searched to any depth.
  if (data.Has("type") && data.Has("data") && data.Has("quantity")) {
    if (data["type"].Text().empty()) return;  // not a redeemer
    return CheckRedeemer(engine::ReadRecord<RedeemerObject>(data), location, names, report);
  }
  for (const auto& [key, value] : data.Members()) CheckGoodsAndTexts(value, JoinLocation(location, key), names, report);
  for (std::size_t i = 0; i < data.Items().size(); ++i)
    CheckGoodsAndTexts(data[i], JoinLocation(location, std::to_string(i)), names, report);
}

// Checks the values of enumerations, because the game accepts any number for them.
void CheckEnums(const engine::FieldType& type, const Json& data, const std::string& location, Report& report) {
  // Walks the declared type and the JSON side by side, since only the type tells which numbers are
  // enumerations. Null is accepted at every level, so a field without a value gives no error.
  if (data.IsNull()) return;
  if (type.IsEnum()) {
    const auto matches = [&](const engine::EnumMember& member) { return member.value == data.Integer(); };
    if (std::ranges::none_of(type.EnumValues(), matches))
      report.Error("{}: {} is not a valid value", location, data.Integer());
  } else if (type.ValueType()) {
    CheckEnums(*type.ValueType(), data, location, report);
  } else if (const auto* table = dynamic_cast<const TableType*>(&type)) {
    for (const auto& [key, row] : data.Members()) CheckEnums(table->Rows(), row, JoinLocation(location, key), report);
  } else if (type.ItemType()) {
    for (std::size_t i = 0; i < data.Items().size(); ++i)
      CheckEnums(*type.ItemType(), data[i], JoinLocation(location, std::to_string(i)), report);
  } else if (type.Record()) {
    for (const engine::Field& field : type.Record()->Fields())
      if (field.type) CheckEnums(*field.type, data[field.Key()], JoinLocation(location, field.Key()), report);
  }
}

// The two sides of the check of rewards: a good in obtainable must also be in spendable or have
// another use. AddGoods fills both.
struct Circulation {
  // Goods that players get, with a table or file that has them.
  std::map<std::string, std::string, std::less<>> obtainable;
  std::set<std::string, std::less<>> spendable;  // goods that players can spend
};

// Whether a table or member of this name has prices. "Options" are the goods that heal commanders.
bool IsPrice(std::string_view member) {
  // The words may stand anywhere in the name, so "buildCost" matches as well. A new member with
  // one of them in its name turns all goods below it into prices.
  constexpr std::string_view kWords[] = {"Cost", "cost", "spends", "craftReqs", "Options"};
  return std::ranges::any_of(kWords, [&](std::string_view word) { return engine::ContainsText(member, word); });
}

// Adds all goods in `data`, which are recognized by their form.
void AddGoods(const Json& data, bool isPrice, std::string_view location, Circulation& goods) {
  constexpr std::string_view kRequiredItem = "ItemInInventory|";
  const auto addGood = [&](std::string_view type, std::string_view id) {
    if (type != "inv" && type != "res" && type != "gs") return;
    if (isPrice) {
      goods.spendable.emplace(id);
    } else {
      // emplace keeps the first location, so a good found in several tables is reported once,
      // under the first of them.
      goods.obtainable.emplace(id, location);
    }
  };
  const auto read = [&](std::string_view text) {
    // The tutorial requires these goods. They count as spent, because they stay behind on its island.
    if (text.starts_with(kRequiredItem)) goods.spendable.emplace(text.substr(kRequiredItem.size()));
    // The type is what stands before the first colon or bracket: "res:a" gives res, and
    // "redeemer[" gives redeemer. Texts with another type return here and never reach the parser.
    const std::string_view type = text.substr(0, text.find_first_of(":["));
    if (type != "redeemer" && type != "inv" && type != "res" && type != "gs") return;
    for (const RedeemerObject& good : RedeemerObject::FromRedeemerString(text)) addGood(good.type, good.data);
  };
  if (data.IsText()) return read(data.Text());
  if (data.Has("type") && data.Has("data") && data.Has("quantity"))
    return addGood(data["type"].Text(), data["data"].Text());
  if (data.Has("tokenc")) goods.spendable.emplace(data["token"].Text());  // a chest that opens for a token
  for (const auto& [key, value] : data.Members()) {
    // Keys are read like texts, since goods may stand there too. The key itself is judged by the
    // objects around it, while the value below also takes the key's name into account. Once a name
    // on the way down means a price, everything below it stays a price.
    read(key);
    AddGoods(value, isPrice || IsPrice(key), location, goods);
  }
  for (const Json& item : data.Items()) AddGoods(item, isPrice, location, goods);
}

}  // namespace

void CheckRewards(const Sets& sets, const engine::FileSet& content, Report& report) {
  Circulation goods;
  for (const auto& [name, table] : sets.tables.Members()) AddGoods(table, IsPrice(name), name, goods);
  for (const std::string& file : content.List()) {
    if (!file.starts_with("text/standins/") || !file.ends_with(".json")) continue;
    AddGoods(engine::ReadJson(engine::AsText(content.Read(file))).value, /*isPrice=*/false, file, goods);
  }
  const Json& items = sets.tables["Items"];
  // Loops over a copy, because the body adds to the map itself. The equivalents added are not
  // visited, so a chain of swaps is followed for one step only.
  for (const auto& [id, location] : std::map(goods.obtainable)) {  // the other side gets the equivalent
    const std::string_view equivalent = items[id]["factionSwap"].Text();
    if (!equivalent.empty()) goods.obtainable.emplace(equivalent, location);
  }
  Names names(sets.tables);
  const auto isForBoats = [&](const Json& attribute) {
    return names.Has("global_values.TradingPostAttributes.*.*", attribute.Text());
  };
  for (const auto& [id, location] : goods.obtainable) {
    // One of these is enough: the good is a price somewhere, has a row in Consumables, is a pack,
    // or has an attribute listed in TradingPostAttributes.
    const bool isUsed = goods.spendable.contains(id) || names.Has("Consumables.#", id) || items[id]["isPack"].Bool() ||
                        std::ranges::any_of(items[id]["attributes"].Items(), isForBoats);
    if (!isUsed && id != "xp") report.Error("{}: players get {}, but nothing takes it", location, id);
  }
}

// Makes three passes over the tables: enumerations by the declared types, names by kReferences,
// then goods and texts by their form. The last two share one Names, so a target such as Items.# is
// collected once for both.
void CheckReferences(const Sets& sets, Report& report) {
  for (const engine::Class* root :
       {&engine::RecordClass<Rules>(), &engine::RecordClass<WorldRules>(), &engine::RecordClass<BalanceData>()}) {
    for (const engine::Field& field : root->Fields())
      CheckEnums(*field.type, sets.tables[field.Key()], field.Key(), report);
  }
  Names names(sets.tables);
  for (const Reference& reference : kReferences) {
    Visit(sets.tables, reference.from, "", [&](std::string_view text, const std::string& location) {
      // With ',' as the separator, "a,b" is checked as a and b.
      for (const std::string_view name : engine::Split(text, reference.separator)) {
        if (name.empty() || names.Has(reference.to, name)) continue;
        if (!reference.ignoredPrefix.empty() && name.starts_with(reference.ignoredPrefix)) continue;
        // Leaves out the end that stands for keys: Items.# is reported as Items.
        // BuildingConfigs.*.BuildingType has no such end, so find returns npos and the whole path
        // is shown.
        report.Error("{}: \"{}\" is missing in {}", location, name, reference.to.substr(0, reference.to.find(".#")));
      }
    });
  }
  CheckGoodsAndTexts(sets.tables, "", names, report);
}

// Collects the sprites that the tables name but DrawnSprites does not return. They give a single
// note and no error, and the set lists each name once and in order, however many rows use it.
void CheckPictures(const Sets& sets, const engine::FileSet& content, Report& report) {
  const std::set<std::string, std::less<>> drawnSprites = DrawnSprites(content);
  std::set<std::string, std::less<>> missing;
  for (const std::string_view path :
       {"*.*.spriteName", "*.*.icon", "*.*.kovantspriteName", "*.*.typeIcon", "*.*.radialSpriteName",
        "EntitySetupConfigs.*.PortraitUrl", "GuitarPickConfig.*.background"}) {
    Visit(sets.tables, path, "", [&](std::string_view name, const std::string&) {
      if (!name.empty() && name != "CraftShelf" && !drawnSprites.contains(name)) missing.emplace(name);
    });
  }
  if (!missing.empty()) report.Note("{} pictures are still to be drawn: {}", missing.size(), fmt::join(missing, " "));
}

// Collects the names of all models first and only then looks up those in the tables, so the files
// may come in any order. An unknown model is an error, unlike a missing picture.
void CheckModels(const Sets& sets, const engine::FileSet& content, Report& report) {
  std::set<std::string, std::less<>> models;
  for (const std::string& file : content.List()) {
    const std::size_t name = file.rfind('/') + 1;
    if (!file.starts_with("templates/Models/")) continue;
    // templates/Models/Town/Mill.json becomes Mill. Subfolders are dropped, so the tables name a
    // model without its folder.
    models.insert(file.substr(name, file.rfind('.') - name));
    const engine::Bytes bytes = content.Read(file);
    const std::string_view text = engine::AsText(bytes);
    if (engine::ContainsText(text, "\"LocalLOD\"") && !engine::ContainsText(text, "\"StrategyLOD\""))
      report.Error("{}: a model with LocalLOD also needs StrategyLOD", file);
  }
  for (const std::string_view path :
       {"EntitySetupConfigs.*.PrefabName", "EntitySetupConfigs.*.DeathPrefab", "EntityFXConfigs.*.DeployVFX",
        "EntityFXConfigs.*.FireMuzzleVFX", "EntityFXConfigs.*.FireProjVFX", "EntityFXConfigs.*.FireTrailVFX",
        "combat/config.json.RubbleMapping.*"}) {
    Visit(sets.tables, path, "", [&](std::string_view name, const std::string& location) {
      if (!name.empty() && !models.contains(name)) report.Error("{}: unknown model \"{}\"", location, name);
    });
  }
}

// An address may lead to a clip or to a scene object with an AudioSource, and both count as a
// sound. A dynamic_cast of null gives null, so an address for which Find returns null ends in the
// error too.
void CheckSounds(const Sets& sets, Report& report) {
  const engine::World world;  // needed to load templates
  Visit(sets.tables, "AudioConfig.*.url.*", "", [&](std::string_view address, const std::string& location) {
    const auto* sound = engine::resources::Find<engine::Object>(address);
    const auto* source = dynamic_cast<const engine::SceneObject*>(sound);
    if (dynamic_cast<const engine::AudioClip*>(sound) || (source && source->Get<engine::AudioSource>())) return;
    report.Error("{}: no sound found at {}", location, address);
  });
}
