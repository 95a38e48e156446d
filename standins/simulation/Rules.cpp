/*
 * Turns the text files of the game's rules into one Rules object whose distances, times and energy
 * are integers. Rules::Read is the way in: under a lock, it compares a stamp of the files with the
 * stamp of its cached result, and lets a RulesMaker read everything again if they differ. The
 * maker loads the raw tables, settings and layouts first. Make then numbers the kinds, converts
 * the rows, and ends with a matrix of who can hit whom. Rows refer to each other by name, and the
 * conversion replaces such names with indices into `kinds`, where -1 means none, so the numbering
 * has to come before the lookups.
 */
#include "standins/simulation/Rules.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <mutex>

#include "client/core/data/StringUtil.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/CommanderLayoutConfigManager.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/RulesHelper.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Stream.h"
#include "engine/core/Text.h"
#include "standins/simulation/Log.h"

namespace Simulation {
namespace {

using engine::Fields;
using WylCommon::HashUtils;
namespace fs = std::filesystem;

// The tables that battles need, each read from the files named after it.
struct Tables {
  Table<EntityConfig> EntityConfigs;
  Table<AttackConfig> AttackConfigs;
  Table<SpawnConfig> SpawnConfigs;
  Table<PersistentEffectConfig> PersistentEffectConfigs;
  Table<ObjectFilterConfig> ObjectFilterConfigs;
  Table<::CombatStateConfig> CombatStateConfig;

  // StampOf and ReadTables go through the tables listed here, and use their field names as the
  // names of files. A table that is missing from this list is neither read nor watched for
  // changes.
  static void describe(auto& type) {
    Fields<&Tables::EntityConfigs, &Tables::AttackConfigs, &Tables::SpawnConfigs, &Tables::PersistentEffectConfigs,
           &Tables::ObjectFilterConfigs, &Tables::CombatStateConfig>(type);
  }
};

// Returns the files that make up a table: the file of that name, the files in the folder of that name, or both.
std::vector<fs::path> FilesOfTable(const fs::path& folder, const std::string& table) {
  std::vector<fs::path> files;
  // The first subfolder that has anything for the table wins, and later ones are not searched. A
  // table in the folder itself thus hides one of the same name in "rules" or "world".
  for (const char* subfolder : {"", "rules", "world"}) {
    for (const char* ending : {".csv", ".json"}) {
      if (const fs::path file = folder / subfolder / (table + ending); fs::is_regular_file(file)) files.push_back(file);
    }
    if (const fs::path parts = folder / subfolder / table; fs::is_directory(parts)) {
      std::ranges::copy(fs::directory_iterator(parts), std::back_inserter(files));
    }
    if (!files.empty()) break;
  }
  // A directory_iterator has no defined order, so without sorting, the order of the rows, and with
  // it the indices of kinds, could differ between machines.
  std::ranges::sort(files, {}, &fs::path::native);  // the backend joins them in the same order
  return files;
}

fs::path SettingsFile(const fs::path& folder) { return folder / "combat" / "config.json"; }
fs::path LayoutsFile(const fs::path& folder) { return folder / "combat" / "commander_layouts.json"; }

// Returns a string that changes whenever one of the rules files does.
std::string StampOf(const fs::path& folder) {
  std::vector<fs::path> files = {SettingsFile(folder), LayoutsFile(folder)};
  for (const engine::Field& table : engine::RecordClass<Tables>().Fields()) {
    std::ranges::copy(FilesOfTable(folder, table.name), std::back_inserter(files));
  }
  std::string stamp;
  for (const fs::path& file : files) {
    // With an error code, a file that is missing or unreadable doesn't throw here. It gets the
    // error values of both functions in its line, so the stamp changes once the file appears.
    std::error_code error;
    const auto size = fs::file_size(file, error);
    const auto modifiedAt = fs::last_write_time(file, error).time_since_epoch().count();
    // The path is part of the stamp, so adding, removing or renaming a part of a table counts as a
    // change too.
    stamp += fmt::format("{} {} {}\n", file.native(), size, modifiedAt);
  }
  return stamp;
}

std::string TextOf(const fs::path& file) { return engine::DecodeText(engine::AsText(engine::ReadFile(file))); }

// When passed to Tables::describe, appends the rows of each table in `part` to the same table in `all`.
struct Appender {
  Tables& all;
  const Tables& part;
  // The tables have different row types, so `table` is a pointer to a member of any type, and
  // selects the same member in both objects.
  void field(std::string_view, auto table) {
    for (const auto& [key, row] : part.*table) (all.*table).Add(key, row);
  }
};

Tables ReadTables(const fs::path& folder) {
  Tables all;
  for (const engine::Field& table : engine::RecordClass<Tables>().Fields()) {
    for (const fs::path& file : FilesOfTable(folder, table.name)) {
      Tables part;
      // Passes the name of the table rather than that of the file, so a part such as
      // EntityConfigs/units.json is read as "EntityConfigs.json". Each file gets a fresh `part`,
      // whose rows are then appended to `all`.
      RulesHelper::PopulateTable(part, TextOf(file), table.name + file.extension().native());
      Appender appender{all, part};
      Tables::describe(appender);
    }
  }
  return all;
}

}  // namespace

// Rounds to the nearest 1/65536: 0.4 becomes 26214. Values that are too large stop at the limits,
// which are symmetric so that a result can be negated without overflow. NaN and infinity become 0,
// because casting them to an integer is undefined.
std::int32_t ToFixed(double value) {
  const double scaled = std::round(value * kOne);
  return std::isfinite(scaled) ? static_cast<std::int32_t>(std::clamp(scaled, -2147483647.0, 2147483647.0)) : 0;
}

std::int32_t ToFrames(double seconds) {
  // Written as a negation so that NaN also ends here, as comparisons with NaN are false.
  if (!(seconds > 0)) return 0;
  // The lower limit keeps short times from vanishing: 0.01 seconds are 0.3 frames, which would
  // round to 0, but give 1.
  return static_cast<std::int32_t>(std::clamp(std::round(seconds * kFramesPerSecond), 1.0, 1e8));
}

bool Kind::Has(std::string_view attribute) const { return engine::Contains(attributes, attribute); }

// Returns the words of a list such as "Air.Building".
static std::vector<std::string> Words(const std::string& text) { return Hux::StringUtil::Split(text, '.'); }

// Converts the rows of the rules into the values that battles use.
class RulesMaker {
 public:
  // Reads all files right away, so exceptions about unreadable rules leave the constructor before
  // Make runs. Rules::Read catches them.
  explicit RulesMaker(const fs::path& folder)
      : tables_(ReadTables(folder)),
        combatConfig_(engine::ReadRecordText<config::CombatConfigManager::ConfigData>(TextOf(SettingsFile(folder)),
                                                                                      SettingsFile(folder).native())),
        layouts_(engine::ReadRecordText<Layouts>(TextOf(LayoutsFile(folder)), LayoutsFile(folder).native())) {
    rules_->folder = folder;
  }

  // Call this once per maker, since it appends to the same `rules_` each time. The order of the
  // steps matters: see the comments on them.
  std::shared_ptr<const Rules> Make() {
    Rules& rules = *rules_;
    for (const auto& [key, row] : tables_.EntityConfigs) {
      const std::uint32_t hash = HashUtils::sGenHash(key);
      // Gives every entity its index before any row is converted, so that a row can refer to one
      // that comes later in the table. If two ids had the same hash, emplace would keep the first.
      rules.kindOfHash.emplace(hash, static_cast<std::int32_t>(rules.kinds.size()));
      rules.kinds.emplace_back().id = key;
      rules.kinds.back().hash = hash;
    }
    // The filters must be there before InitKind, which calls Passes to decide whether a kind
    // scores a star.
    for (const auto& [key, row] : tables_.ObjectFilterConfigs) rules.filters.emplace(key, row);
    std::size_t index = 0;
    // Goes through the table in the same order as the first loop, so `index` leads to the kind
    // that was made from this row. KindOf relies on this match as well.
    for (const auto& [key, row] : tables_.EntityConfigs) InitKind(rules.kinds[index++], row);
    for (const auto& [key, row] : tables_.CombatStateConfig) {
      rules.battleSettings.emplace(HashUtils::sGenHash(key), MakeBattleSettings(row));
    }
    for (const auto& [key, layout] : layouts_) AddLayoutObjects(rules.layouts[key], layout, 0);
    for (const auto& each : combatConfig_.DamageModifierMap) {
      rules.modifiers.push_back({each.Attacker, each.Target, ToFixed(each.Modifier)});
    }
    rules.levelMapping = combatConfig_.LevelMapping;
    rules.maxEnergy = ToEnergy(combatConfig_.EnergyMaxLevel);
    rules.initialEnergy = ToEnergy(combatConfig_.EnergyInitialLevel);
    rules.formationDistance = ToFixed(combatConfig_.FormationDistance);
    // Comes last because it needs the attributes and isTarget of all kinds.
    MatchTargets();
    return rules_;
  }

 private:
  using Layouts = Table<config::CommanderLayoutConfigManager::ConfigData>;
  // Ends the recursion when rows refer to each other in a circle.
  static constexpr int kMaxChain = 8;  // maximum number of references to follow from row to row

  // Energy is counted in 1/65536 of a unit, times the frames per second. A gain per second in
  // 1/65536 is therefore also the gain per frame in this finer unit, without a division that would
  // lose remainders. For example, 10 units are 655360 * 30 = 19660800, and the 64-bit product
  // leaves room for larger values.
  static std::int64_t ToEnergy(double units) { return std::int64_t{ToFixed(units)} * kFramesPerSecond; }

  // Returns the row of what an entity leaves behind when it dies; null if it leaves nothing.
  const EntityConfig* FindRemains(const EntityConfig& row) const {
    if (const EntityConfig* entity = tables_.EntityConfigs.Find(row.SpawnOnDeath)) return entity;
    const SpawnConfig* spawn = tables_.SpawnConfigs.Find(row.SpawnOnDeath);
    return spawn ? tables_.EntityConfigs.Find(spawn->GetSpawnEntity(0)) : nullptr;
  }

  // Returns the row that defines an entity's damage: its own row, the row of the power that bursts when it dies, or the
  // row of the entity that its attack creates.
  const EntityConfig& FindDamageSource(const EntityConfig& row, int depth = 0) const {
    if (row.Damage != 0 || depth == kMaxChain) return row;
    const EntityConfig* next = FindRemains(row);
    if (next && next->MaxHealth > 0) next = nullptr;  // a unit that it leaves behind has its own attacks
    const AttackConfig* attack = tables_.AttackConfigs.Find(row.AttackConfig);
    if (!next && attack) next = tables_.EntityConfigs.Find(attack->CreateEntityConfig);
    return next ? FindDamageSource(*next, depth + 1) : row;
  }

  void InitKind(Kind& kind, const EntityConfig& row) const {
    kind.attributes = Words(row.Attributes);
    kind.targets = Words(row.TargetAttributes);
    kind.ignored = Words(row.IgnoreAttributes);
    kind.isAir = kind.Has("Air");
    // "AirBuilding" is a word of its own, so it has to be tested besides "Building".
    kind.isBuilding = kind.Has("Building") || kind.Has("AirBuilding");
    kind.isPower = kind.Has("SpecialPower");
    kind.isMain = kind.Has("MainBuilding");
    kind.isGate = kind.Has("GateLevel");
    kind.isTower = kind.Has("PrimaryDefensive");
    kind.isTarget = row.MaxHealth > 0 && !kind.isPower && !kind.Has("NotTarget");
    // Passes reads the id and attributes of this kind, so both must be set by now. If the settings
    // name an unknown filter, no kind scores a star.
    kind.scoresStar = kind.isBuilding && rules_->Passes(kind, combatConfig_.DeathRewardsStarsObjectFilter);
    kind.sneaks = kind.Has("Sneaky");
    kind.glides = kind.Has("Glider");
    kind.aims = kind.Has("Aim");
    kind.health = row.MaxHealth;
    kind.shield = row.ShieldHealth;
    kind.cost = ToEnergy(row.DeployCost);
    kind.energyOnDeath = ToEnergy(row.EnergyAwardedOnDeath);
    kind.squadSize = std::clamp(row.SquadSize, 1, 32);
    kind.radius = ToFixed(row.LogicRadius);
    // The rules give speeds per second, battles use them per frame: 3 becomes 0.1, which is 6554
    // in 1/65536. The value goes to `speed` for units and to `flightSpeed` for powers and
    // projectiles, so at most one of the two is set.
    const std::int32_t speed = ToFixed(static_cast<double>(row.Speed) / kFramesPerSecond);
    const bool flies = kind.isPower || kind.Has("Projectile");
    kind.speed = kind.isBuilding || flies ? 0 : speed;
    kind.flightSpeed = flies ? speed : 0;
    // Larger units turn more slowly: a radius of 0.4 gives 0.25, and a radius of 1 gives 0.1. The
    // lower limit of the radius avoids a division by zero and caps the result at 1.
    if (kind.speed > 0) kind.maxTurn = ToFixed(0.1 / std::max(double{row.LogicRadius}, 0.1));
    kind.range = ToFixed(row.AttackRange);
    kind.minRange = ToFixed(row.MinAttackRange);
    // A unit sees at least as far as it can shoot.
    kind.sight = std::max(ToFixed(row.ChooseTargetRange), kind.range);
    kind.lifespan = ToFrames(row.Lifespan);
    kind.deployDelay = ToFrames(row.DeployDelay);
    kind.deathDuration = std::max(ToFrames(row.DeathDuration), 1);
    kind.capacity = row.Capacity;
    kind.coverAttributes = Words(row.CoverAttributes);
    kind.coverReach = ToFixed(row.ActionRadius);
    // Needs isPower and range, which are set above.
    InitAttack(kind, row);
    if (const SpawnConfig* companions = tables_.SpawnConfigs.Find(row.SpawnOnBirth)) {
      kind.companion = rules_->Find(std::string_view(companions->GetSpawnEntity(0)));
    }
    for (const std::string& child : row.ChildrenArray()) kind.children.push_back(rules_->Find(std::string_view(child)));
    const EntityConfig* remains = FindRemains(row);
    // A power left behind by a row with damage of its own stays a separate burst. If the row has
    // no damage, FindDamageSource has already lent it the damage of that power, so `remains` stays
    // -1 and the damage isn't counted twice. Remains that have neither health nor such a burst are
    // left out.
    const bool bursts = remains && row.Damage != 0 && remains->HasAttribute("SpecialPower");
    if (remains && (remains->MaxHealth > 0 || bursts)) kind.remains = KindOf(*remains);
    if (const SpawnConfig* spawn = tables_.SpawnConfigs.Find(row.SpawnConfig)) InitSpawnGroups(kind, *spawn);
  }

  // Finds the row by its address, so `row` must be a reference into tables_.EntityConfigs, not a
  // copy. Its position there is the index of its kind.
  std::int32_t KindOf(const EntityConfig& row) const {
    const auto isRow = [&row](const auto& entry) { return &entry.row == &row; };
    return static_cast<std::int32_t>(
        std::distance(tables_.EntityConfigs.begin(), std::ranges::find_if(tables_.EntityConfigs, isRow)));
  }

  void InitAttack(Kind& kind, const EntityConfig& row) const {
    const EntityConfig& damageSource = FindDamageSource(row);
    kind.damage = damageSource.Damage;
    kind.shots = std::clamp(row.ClipSize != 0 ? row.ClipSize : damageSource.ClipSize, 1, 100);
    // Stands in for the attack of entities that have none, so that the code below can read default
    // values. It must outlive the reference `attack`.
    const AttackConfig none;
    const AttackConfig* ownAttack = tables_.AttackConfigs.Find(row.AttackConfig);
    const AttackConfig* damageSourceAttack = tables_.AttackConfigs.Find(damageSource.AttackConfig);
    const AttackConfig& attack = ownAttack ? *ownAttack : none;
    // If the entity's own attack has no radius, the area comes from the attack of the row that
    // provides the damage.
    const AttackConfig& area = attack.RadiusAoE == 0 && damageSourceAttack ? *damageSourceAttack : attack;
    if (area.Type != "None") kind.areaLength = ToFixed(area.RadiusAoE);
    // For rectangles, ConeDegrees holds the width as a length, not an angle.
    if (area.Type == "Rect") kind.areaWidth = ToFixed(area.ConeDegrees);
    // A power without an area hits everything in its range instead. The minimum of 1 ensures that
    // its area is never empty.
    if (kind.isPower && kind.areaLength == 0) kind.areaLength = std::max(kind.range, 1);
    kind.missile = rules_->Find(std::string_view(attack.ProjectileEntityConfig));
    // In a row without damage, CreateEntityConfig can be the source of the damage, which
    // FindDamageSource follows, so it isn't treated as a mark there.
    if (row.Damage != 0) kind.hitMark = rules_->Find(std::string_view(attack.CreateEntityConfig));
    if (const auto* effect = tables_.PersistentEffectConfigs.Find(attack.PersistentEffectConfig)) {
      kind.effectKind = MakeStatusEffectKind(*effect);
    }
    kind.preFire = ToFrames(attack.PreFire);
    // At least 1, so that clients see kEF_Firing change with each shot.
    kind.preBurst = std::max(ToFrames(attack.PreBurst), 1);
    kind.postBurst = std::max(ToFrames(attack.PostBurst), 1);
    kind.postFire = ToFrames(attack.PostFire);
    kind.preCharge = ToFrames(attack.PreChargeAttack);
    kind.postCharge = ToFrames(attack.PostChargeAttack);
    kind.chargeFactor = ToFixed(attack.ChargeDamageMult);
    // FireRate is the time from the start of one attack to the next, so the cooldown is what
    // remains after the attack itself. With a FireRate of 1 second, one shot, and 6 + (3 + 3) * 1
    // + 3 = 15 frames of attack, it is 30 - 15 = 15 frames. Attacks that take longer than FireRate
    // have no cooldown.
    const std::int32_t attackFrames = kind.preFire + (kind.preBurst + kind.postBurst) * kind.shots + kind.postFire;
    kind.cooldown = std::max(ToFrames(row.FireRate) - attackFrames, 0);
  }

  static StatusEffectKind MakeStatusEffectKind(const PersistentEffectConfig& row) {
    // A modifier of 0 or less counts as not set and leaves the speed unchanged, rather than
    // stopping the unit.
    const auto factor = [](float modifier) { return modifier > 0 ? ToFixed(double{modifier}) : kOne; };
    StatusEffectKind effectKind{.duration = ToFrames(row.Duration),
                                .interval = ToFrames(row.Interval),
                                .damage = std::int64_t{ToFixed(double{row.Damage})} * kHealthPoint / kOne,
                                .flags = 0,
                                .speed = factor(row.MoveSpeedModifier),
                                .weaponSpeed = factor(row.WeaponSpeedModifier)};
    for (const std::string& word : Words(row.Flags)) {
      // The values of eEntityFlags are numbers of bits, so each is shifted into a mask. Words
      // without a matching flag are ignored.
      const auto flag = engine::ParseEnum<SimBridge::eEntityFlags>("kEF_" + word);
      if (flag) effectKind.flags |= std::int32_t{1} << *flag;
    }
    return effectKind;
  }

  void InitSpawnGroups(Kind& kind, const SpawnConfig& spawn) const {
    const auto counts = Hux::StringUtil::Split(spawn.SpawnCounts, ',');
    const auto levels = Hux::StringUtil::Split(spawn.RelativeLevels, ',');
    // Reads one number of a list that runs parallel to the names. A list may be shorter than the
    // names or contain text that isn't a number; the fallback applies in both cases.
    const auto number = [](const std::vector<std::string>& list, std::size_t index, int fallback) {
      if (index >= list.size()) return fallback;
      return std::clamp(engine::TextToInteger(list[index]).value_or(fallback), -100, 100);
    };
    const auto names = Hux::StringUtil::Split(spawn.EntitySequence, ',');
    for (std::size_t i = 0; i < names.size(); ++i) {
      const std::int32_t spawnedKind = rules_->Find(std::string_view(names[i]));
      // Unknown names are skipped, but `i` still advances, so later names keep their own counts
      // and levels. With the names "wasp,unknown,spear" and the counts "2,1,3", the spear still
      // gets 3.
      if (spawnedKind >= 0) kind.spawnGroups.push_back({spawnedKind, number(counts, i, 1), number(levels, i, 0)});
    }
    kind.spawnDelay = ToFrames(spawn.DelaySeconds);
    if (const auto offset = spawn.GetOffsetArray()) {  // the last number is the distance ahead
      kind.spawnOffsetX = ToFixed(double{(*offset)[2]});
      kind.spawnOffsetZ = ToFixed(double{(*offset)[0]});
      kind.isSpawnOffsetInWorld = spawn.IsWorldOffset();
    }
  }

  BattleSettings MakeBattleSettings(const CombatStateConfig& row) const {
    using namespace SimBridge;
    BattleSettings settings;
    // Phases that aren't set below keep 0 frames and gain no energy.
    const auto setPhase = [&](eCombatPhase phase, std::int32_t seconds, float energyFactor) {
      settings.phaseFrames[phase] = ToFrames(seconds);
      // With a rate of 0.5 and a factor of 2, this is 1 unit per second, stored as 65536.
      settings.energyPerSecond[phase] = ToFixed(double{combatConfig_.EnergyInitialRate} * double{energyFactor});
    };
    setPhase(kCP_Preview, row.PreviewSeconds, row.PreviewEnergyMult);
    setPhase(kCP_Combat1, row.Combat1Seconds, row.Combat1EnergyMult);
    setPhase(kCP_Combat2, row.Combat2Seconds, row.Combat2EnergyMult);
    setPhase(kCP_Overtime, row.OvertimeSeconds, row.OvertimeEnergyMult);
    settings.healthPerLevel = row.UnitHealthPerLevel;
    settings.shieldPerLevel = row.UnitShieldHealthPerLevel;
    settings.damagePerLevel = row.UnitDamagePerLevel;
    if (row.EnemyBaseHealthMult > 0) settings.enemyBaseHealth = row.EnemyBaseHealthMult;
    // Effectiveness is the number of cards per second: 0.5 gives a pause of 2 seconds, or 60
    // frames. At 0 or less the default remains, which also avoids a division by zero.
    if (row.AIEffectiveness > 0) settings.thinkFrames = std::max(ToFrames(1.0 / double{row.AIEffectiveness}), 1);
    settings.lookaheadFrames = ToFrames(double{row.AIForesight});
    return settings;
  }

  // Adds the objects of a layout, and of the layouts that it extends. Skips persistent ids that are already there, so
  // that a layout can replace inherited objects.
  void AddLayoutObjects(std::vector<LayoutObject>& objects, const Layouts::mapped_type& layout, int depth) const {
    for (const auto& object : layout.Objects) {
      const auto matches = [&object](const LayoutObject& other) { return other.persistentId == object.PersistentId; };
      // The layout's own objects are added before those it extends, so the first object with an id
      // wins. Objects with the id 0 are never treated as duplicates.
      if (object.PersistentId != 0 && std::ranges::any_of(objects, matches)) continue;
      const std::int32_t kind = rules_->Find(std::string_view(object.EntityID));
      if (kind < 0) {
        // The unknown object isn't added, so its persistent id stays free, and an inherited object
        // with that id still appears.
        LogError("A layout of bases names the unknown entity \"{}\"", object.EntityID);
      } else {
        objects.push_back({kind, object.PersistentId, ToFixed(object.PosX), ToFixed(object.PosZ)});
      }
    }
    const auto* extended = layouts_.Find(layout.Extends);
    if (extended && depth < kMaxChain) AddLayoutObjects(objects, *extended, depth + 1);
  }

  void MatchTargets() const {
    const auto& kinds = rules_->kinds;
    rules_->canHit_.reserve(kinds.size() * kinds.size());
    for (const Kind& attacker : kinds) {
      for (const Kind& target : kinds) {
        const auto has = [&target](const std::string& word) { return target.Has(word); };
        // Ignored attributes outweigh targeted ones, and an attacker without a list of targets can
        // hit any target. The values are appended attacker by attacker, which is the layout that
        // Rules::CanHit uses to compute its index.
        rules_->canHit_.push_back(target.isTarget && std::ranges::none_of(attacker.ignored, has) &&
                                  (attacker.targets.empty() || std::ranges::any_of(attacker.targets, has)));
      }
    }
  }

  const Tables tables_;
  const config::CombatConfigManager::ConfigData combatConfig_;
  const Layouts layouts_;
  // The pointer is const but the rules aren't, so the const methods above can still fill them in.
  // Callers of Make get them as const.
  const std::shared_ptr<Rules> rules_ = std::make_shared<Rules>();
};

std::int32_t Rules::Find(std::uint32_t hash) const {
  const std::int32_t* kind = engine::FindByKey(kindOfHash, hash);
  return kind ? *kind : -1;
}

std::int32_t Rules::Find(std::string_view id) const { return Find(std::uint32_t{HashUtils::sGenHash(id)}); }

// An unknown filter lets nothing pass. Within a filter, all conditions must hold, and an empty one
// is no restriction. HasAttributesAny needs its own test for that, as any_of is false for an empty
// list.
bool Rules::Passes(const Kind& kind, std::string_view filter) const {
  const ObjectFilterConfig* config = engine::FindByKey(filters, std::string(filter));
  if (!config) return false;
  const auto has = [&kind](const std::string& word) { return kind.Has(word); };
  return (config->HasEntityName.empty() || config->HasEntityName == kind.id) &&
         std::ranges::all_of(Words(config->HasAttributes), has) &&
         std::ranges::none_of(Words(config->ForbiddenAttributes), has) &&
         (config->HasAttributesAny.empty() || std::ranges::any_of(Words(config->HasAttributesAny), has));
}

// One matching attribute is enough. Neither the distance nor the number of units already inside is
// considered here.
bool Rules::CanEnter(const Kind& kind, const Kind& cover) {
  return cover.capacity > 0 &&
         std::ranges::any_of(kind.coverAttributes, [&cover](const auto& word) { return cover.Has(word); });
}

std::shared_ptr<const Rules> Rules::Read(const fs::path& folder) {
  struct CachedRules {
    std::string stamp;
    std::shared_ptr<const Rules> rules;
  };
  static std::mutex mutex;
  static std::map<fs::path, CachedRules> rulesByFolder;
  try {
    // Held while the files are read, so threads that ask for the same rules at once wait for one
    // result instead of each reading them.
    std::lock_guard lock(mutex);
    // Taken before the files are read: if one changes in the meantime, the stored stamp is
    // outdated, and the next call reads them again.
    const std::string stamp = StampOf(folder);
    CachedRules& cached = rulesByFolder[folder];
    // The entry is replaced only after Make has succeeded. After a failure it keeps its old stamp,
    // so the next call tries again. Battles that hold the previous rules keep them alive through
    // their own pointers.
    if (!cached.rules || cached.stamp != stamp) cached = {stamp, RulesMaker(folder).Make()};
    return cached.rules;
  } catch (const std::exception& error) {
    LogError("Battles cannot read the rules in {}: {}", folder.native(), error.what());
    return nullptr;
  }
}

}  // namespace Simulation
