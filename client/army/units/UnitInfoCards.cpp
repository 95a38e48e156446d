#include "client/army/units/UnitInfoCards.h"

#include <utility>

#include "client/core/text/Culture.h"
#include "client/core/text/Localizer.h"
#include "client/session/TimeUtils.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/core/Enum.h"

using Hux::Localizer;

namespace {

using Sheet = UnitStatsViewData;
using enum UnitAttribute;

constexpr float kMaxDisplayable = 99999;  // values of this size or more are internal and not shown

bool IsDisplayable(float value) { return value > 0 && value < kMaxDisplayable; }
bool IsShownAsInteger(float value) { return value >= 1 && value < kMaxDisplayable; }
std::string Whole(float value) { return StyleGuide::FormatInt(static_cast<std::int32_t>(value)); }
std::string Exact(float value) { return Localizer::GetCultureInfo().Number(value, "0.##"); }
std::string Hit(float damage) { return CombatViewUtils::FormatDamage(damage, 0); }
std::string Seconds(float value) {
  return TimeUtils::ClockNotationForDuration(static_cast<std::int64_t>(value * 1000), /*offsetForCountdown=*/false,
                                             /*usingLetters=*/true, /*ignoreInsignificant=*/false,
                                             /*floatingPointSeconds=*/true);
}

UnitAttribute DisplayOf(const Sheet& unit) {
  switch (unit.unitType) {
    case UnitTrait::TROOP: return UNIT_DISPLAY;
    case UnitTrait::POWER: return POWER_DISPLAY;
    case UnitTrait::BUILDING: return unit.isSpawner ? BUILDING_SPAWN_DISPLAY : BUILDING_DEFENSE_DISPLAY;
    case UnitTrait::NONE: break;
  }
  return NONE;
}

class CardList {
 public:
  CardList(const Sheet& unit, const Sheet* next) : unit_(unit), next_(next), display_(DisplayOf(unit)) {}

  std::vector<UnitInfoCard> Make() {
    AddHealth();
    AddDamage();
    AddEffects();
    AddRange();
    AddMovement();
    AddSpawn();
    return std::move(cards_);
  }

 private:
  // ---- Cards
  void AddHealth() {
    if (IsShownAsInteger(unit_.health)) AddGrowing(HEALTH, &Sheet::health);
    if (IsDisplayable(unit_.shieldHealth)) AddGrowing(SHIELD_HEALTH, &Sheet::shieldHealth);
  }

  void AddDamage() {
    AddHit(AttributeOf(unit_.primaryDamageType), &Sheet::damage);
    const UnitAttribute secondary = AttributeOf(unit_.secondaryDamageType);
    if (secondary != NONE && IsDisplayable(unit_.secondaryDamage)) {
      Put(secondary, OwnTitle(secondary, secondary == DAMAGE ? "_SECONDARY_DAMAGE_DIRECT" : "_SECONDARY_DAMAGE_AOE"),
          CombatViewUtils::FormatDamage(unit_, unit_.secondaryDamage), next_ ? Hit(next_->secondaryDamage) : "");
    }
    AddHit(TOWER_DAMAGE, &Sheet::towerDamage);
    AddHit(SPAWN_DAMAGE, &Sheet::spawnDamage, unit_.titleOverride);
    if (IsDisplayable(unit_.deathDamage)) AddGrowing(DEATH_DAMAGE, &Sheet::deathDamage);
    if (IsDisplayable(unit_.chargeDamage)) AddGrowing(CHARGE_DAMAGE, &Sheet::chargeDamage);
    if (IsDisplayable(unit_.dps)) AddGrowing(DAMAGE_PER_SECOND, &Sheet::dps);
  }

  void AddEffects() {
    AddTime(STUN_DURATION, unit_.stunDuration);
    AddTime(KNOCKBACK_DURATION, unit_.knockbackDuration);
    AddTime(HIT_SPEED, unit_.hitSpeed);
  }

  void AddRange() {
    if (unit_.attackRangeType == CombatViewUtils::RangeType::Ranged) {
      Add(RANGE, Whole(unit_.attackRange));
    } else if (unit_.attackRangeType == CombatViewUtils::RangeType::Melee) {
      Add(RANGE, Localizer::GetString("ID_UPGRADEUNIT_RANGETYPE_MELEE"));
    }
    if (unit_.attackMinRange != 0) Add(MIN_RANGE, Whole(unit_.attackMinRange));
    if (IsDisplayable(unit_.secondaryAttackRange)) {
      Put(RANGE, OwnTitle(RANGE, "_SECONDARY_RANGE"), Exact(unit_.secondaryAttackRange));
    }
    Add(TARGETS, unit_.targets);
    if (IsDisplayable(unit_.radius)) Add(RADIUS, Exact(unit_.radius));
  }

  void AddMovement() {
    Add(SPEED, unit_.moveSpeedType);
    if (unit_.squadSize > 1) AddCount(SQUAD_SIZE, unit_.squadSize);
  }

  void AddSpawn() {
    Add(SPAWN_UNIT, unit_.spawnUnit);
    const bool grows = next_ && next_->spawnLevel > 0;
    AddCount(SPAWN_LEVEL, unit_.spawnLevel, grows ? StyleGuide::FormatInt(next_->spawnLevel) : "");
    AddTime(SPAWN_SPEED, unit_.spawnSpeed);
    AddTime(LIFETIME, unit_.lifetime);
    AddCount(CAPACITY, unit_.capacity);
    if (unit_.deployDelay > 1) AddTime(DEPLOY_TIME, unit_.deployDelay);
  }

  // ---- Card contents
  static UnitAttribute AttributeOf(CombatViewUtils::DamageType type) {
    using enum CombatViewUtils::DamageType;
    return type == Direct ? DAMAGE : type == AoE ? AREA_DAMAGE : NONE;
  }

  void AddHit(UnitAttribute attribute, float Sheet::*damage, const std::string& title = {}) {
    if (!IsDisplayable(unit_.*damage)) return;
    Add(attribute, CombatViewUtils::FormatDamage(unit_, unit_.*damage), next_ ? Hit(next_->*damage) : "", title);
  }

  void AddGrowing(UnitAttribute attribute, float Sheet::*value) {
    Add(attribute, Whole(unit_.*value), next_ && IsDisplayable(next_->*value) ? Whole(next_->*value) : "");
  }

  void AddTime(UnitAttribute attribute, float seconds) {
    if (IsDisplayable(seconds)) Add(attribute, Seconds(seconds));
  }

  void AddCount(UnitAttribute attribute, std::int32_t count, std::string next = {}) {
    if (IsShownAsInteger(static_cast<float>(count))) Add(attribute, StyleGuide::FormatInt(count), std::move(next));
  }

  // Adds a card if units of this kind show the attribute. An empty value adds none.
  void Add(UnitAttribute attribute, std::string value, std::string next = {}, const std::string& title = {}) {
    const bool isShown = (static_cast<int>(attribute) & static_cast<int>(display_)) != 0;
    if (isShown && !value.empty())
      Put(attribute, title.empty() ? Title(attribute) : title, std::move(value), std::move(next));
  }

  void Put(UnitAttribute attribute, std::string title, std::string value, std::string next = {}) {
    cards_.push_back({attribute, std::move(title), std::move(value), std::move(next)});
  }

  static std::string Title(UnitAttribute attribute) {
    return Localizer::GetString("ID_UPGRADEUNIT_ATTR_" + std::string(engine::EnumName(attribute)));
  }

  // Returns the unit's own title for its second weapon, or the general one.
  std::string OwnTitle(UnitAttribute attribute, const char* ending) const {
    const std::string id = "ID_" + unit_.configId + ending;
    return Localizer::HasString(id) ? Localizer::GetString(id) : Title(attribute);
  }

  const Sheet& unit_;
  const Sheet* const next_;
  const UnitAttribute display_;
  std::vector<UnitInfoCard> cards_;
};

}  // namespace

std::vector<UnitInfoCard> ListUnitInfoCards(const UnitStatsViewData& unit, const UnitStatsViewData* next) {
  return CardList(unit, next).Make();
}
