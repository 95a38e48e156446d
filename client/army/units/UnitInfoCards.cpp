/*
 * Turns a unit's stats into the cards of its window, as finished text. CardList runs through
 * groups of stats in display order; helpers drop values that are out of range, format the rest and
 * add the value of the next level where there is one. Most cards then pass through Add, which
 * checks them against the attributes shown for this type of unit. Cards of a second weapon skip
 * that check through AddUnfiltered.
 */
#include "client/army/units/UnitInfoCards.h"

#include <utility>

#include "client/core/text/Culture.h"
#include "client/core/text/Localizer.h"
#include "client/session/TimeUtils.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/core/Enum.h"

using Hux::Localizer;

namespace {

using Stats = UnitStatsViewData;
using enum UnitAttribute;

constexpr float kMaxDisplayable = 99999;  // values of this size or more are internal and not shown

// Zero counts as "the unit doesn't have this" and is rejected along with negative values; a
// fraction such as 0.5 passes.
bool IsDisplayable(float value) { return value > 0 && value < kMaxDisplayable; }
// For values printed without decimals: 0.5 is rejected here, because it would appear as 0.
bool IsShownAsInteger(float value) { return value >= 1 && value < kMaxDisplayable; }
// The cast cuts off the fraction and doesn't round: 7.9 is shown as 7.
std::string FormatWhole(float value) { return StyleGuide::FormatInt(static_cast<std::int32_t>(value)); }
std::string FormatWithDecimals(float value) { return Localizer::GetCultureInfo().FormatNumber(value, "0.##"); }
std::string FormatSingleHit(float damage) { return CombatViewUtils::FormatDamage(damage, 0); }
std::string FormatSeconds(float value) {
  // The duration is passed in milliseconds, so 1.5 seconds become 1500 and the fraction survives
  // the conversion to an integer.
  return TimeUtils::ClockNotationForDuration(static_cast<std::int64_t>(value * 1000), /*offsetForCountdown=*/false,
                                             /*usingLetters=*/true, /*ignoreInsignificant=*/false,
                                             /*floatingPointSeconds=*/true);
}

// The result is a set of bits, one or more per attribute, against which Add tests each card. For
// buildings it also depends on whether they spawn units.
UnitAttribute ShownAttributes(const Stats& unit) {
  switch (unit.unitType) {
    case UnitTrait::TROOP: return UNIT_DISPLAY;
    case UnitTrait::POWER: return POWER_DISPLAY;
    case UnitTrait::BUILDING: return unit.isSpawner ? BUILDING_SPAWN_DISPLAY : BUILDING_DEFENSE_DISPLAY;
    case UnitTrait::NONE: break;
  }
  return NONE;
}

// Keeps a reference and a pointer to the caller's stats, so it must not outlive them;
// ListUnitInfoCards uses it as a temporary.
class CardList {
 public:
  CardList(const Stats& unit, const Stats* next) : unit_(unit), next_(next), shownAttributes_(ShownAttributes(unit)) {}

  std::vector<UnitInfoCard> Make() {
    // The order of these calls is the order of the cards on screen.
    AddHealth();
    AddDamage();
    AddEffects();
    AddRange();
    AddMovement();
    AddSpawn();
    // Moves the list out, so Make is meant for one call per object.
    return std::move(cards_);
  }

 private:
  // ---- Cards
  void AddHealth() {
    if (IsShownAsInteger(unit_.health)) AddWithNext(HEALTH, &Stats::health);
    if (IsDisplayable(unit_.shieldHealth)) AddWithNext(SHIELD_HEALTH, &Stats::shieldHealth);
  }

  void AddDamage() {
    AddDamageWithNext(AttributeOf(unit_.primaryDamageType), &Stats::damage);
    const UnitAttribute secondary = AttributeOf(unit_.secondaryDamageType);
    // AddUnfiltered makes no checks of its own, so both the damage type and the value must be
    // tested before it is called.
    if (secondary != NONE && IsDisplayable(unit_.secondaryDamage)) {
      AddUnfiltered(secondary,
                    OwnTitle(secondary, secondary == DAMAGE ? "_SECONDARY_DAMAGE_DIRECT" : "_SECONDARY_DAMAGE_AOE"),
                    CombatViewUtils::FormatDamage(unit_, unit_.secondaryDamage),
                    next_ ? FormatSingleHit(next_->secondaryDamage) : "");
    }
    AddDamageWithNext(TOWER_DAMAGE, &Stats::towerDamage);
    AddDamageWithNext(SPAWN_DAMAGE, &Stats::spawnDamage, unit_.titleOverride);
    if (IsDisplayable(unit_.deathDamage)) AddWithNext(DEATH_DAMAGE, &Stats::deathDamage);
    if (IsDisplayable(unit_.chargeDamage)) AddWithNext(CHARGE_DAMAGE, &Stats::chargeDamage);
    if (IsDisplayable(unit_.dps)) AddWithNext(DAMAGE_PER_SECOND, &Stats::dps);
  }

  void AddEffects() {
    AddTime(STUN_DURATION, unit_.stunDuration);
    AddTime(KNOCKBACK_DURATION, unit_.knockbackDuration);
    AddTime(HIT_SPEED, unit_.hitSpeed);
  }

  void AddRange() {
    if (unit_.attackRangeType == CombatViewUtils::RangeType::Ranged) {
      Add(RANGE, FormatWhole(unit_.attackRange));
    } else if (unit_.attackRangeType == CombatViewUtils::RangeType::Melee) {
      Add(RANGE, Localizer::GetString("ID_UPGRADEUNIT_RANGETYPE_MELEE"));
    }
    if (unit_.attackMinRange != 0) Add(MIN_RANGE, FormatWhole(unit_.attackMinRange));
    if (IsDisplayable(unit_.secondaryAttackRange)) {
      // This can be the second card with the RANGE attribute, so only a title of the unit's own
      // tells the two apart.
      AddUnfiltered(RANGE, OwnTitle(RANGE, "_SECONDARY_RANGE"), FormatWithDecimals(unit_.secondaryAttackRange));
    }
    // Text stats need no test here: Add skips an empty value.
    Add(TARGETS, unit_.targets);
    if (IsDisplayable(unit_.radius)) Add(RADIUS, FormatWithDecimals(unit_.radius));
  }

  void AddMovement() {
    Add(SPEED, unit_.moveSpeedType);
    if (unit_.squadSize > 1) AddCount(SQUAD_SIZE, unit_.squadSize);
  }

  void AddSpawn() {
    Add(SPAWN_UNIT, unit_.spawnUnit);
    // A next level of 0 or less leaves the text empty, and the card then shows just the current
    // level.
    const bool hasNextLevel = next_ && next_->spawnLevel > 0;
    AddCount(SPAWN_LEVEL, unit_.spawnLevel, hasNextLevel ? StyleGuide::FormatInt(next_->spawnLevel) : "");
    AddTime(SPAWN_SPEED, unit_.spawnSpeed);
    AddTime(LIFETIME, unit_.lifetime);
    AddCount(CAPACITY, unit_.capacity);
    // Delays of one second or less get no card.
    if (unit_.deployDelay > 1) AddTime(DEPLOY_TIME, unit_.deployDelay);
  }

  // ---- Card contents
  static UnitAttribute AttributeOf(CombatViewUtils::DamageType type) {
    using enum CombatViewUtils::DamageType;
    return type == Direct ? DAMAGE : type == AoE ? AREA_DAMAGE : NONE;
  }

  // The pointer to a member reads the same stat from both levels. The current value is formatted
  // together with the unit, the next one by its damage alone.
  void AddDamageWithNext(UnitAttribute attribute, float Stats::*damage, const std::string& title = {}) {
    if (!IsDisplayable(unit_.*damage)) return;
    Add(attribute, CombatViewUtils::FormatDamage(unit_, unit_.*damage), next_ ? FormatSingleHit(next_->*damage) : "",
        title);
  }

  void AddWithNext(UnitAttribute attribute, float Stats::*value) {
    // For a health of 640.8 now and 700 at the next level, the card gets "640" and "700". A next
    // value that can't be displayed becomes empty, which hides it.
    Add(attribute, FormatWhole(unit_.*value), next_ && IsDisplayable(next_->*value) ? FormatWhole(next_->*value) : "");
  }

  void AddTime(UnitAttribute attribute, float seconds) {
    if (IsDisplayable(seconds)) Add(attribute, FormatSeconds(seconds));
  }

  void AddCount(UnitAttribute attribute, std::int32_t count, std::string next = {}) {
    if (IsShownAsInteger(static_cast<float>(count))) Add(attribute, StyleGuide::FormatInt(count), std::move(next));
  }

  // Adds a card, unless the value is empty or units of this kind don't show the attribute.
  void Add(UnitAttribute attribute, std::string value, std::string next = {}, const std::string& title = {}) {
    // One shared bit is enough. The casts are needed because a scoped enum has no built-in &
    // operator.
    const bool isShown = (static_cast<int>(attribute) & static_cast<int>(shownAttributes_)) != 0;
    if (isShown && !value.empty())
      AddUnfiltered(attribute, title.empty() ? Title(attribute) : title, std::move(value), std::move(next));
  }

  // Adds a card even if units of this kind don't show the attribute.
  void AddUnfiltered(UnitAttribute attribute, std::string title, std::string value, std::string next = {}) {
    cards_.push_back({attribute, std::move(title), std::move(value), std::move(next)});
  }

  static std::string Title(UnitAttribute attribute) {
    // The text id contains the enumerator's name, such as ID_UPGRADEUNIT_ATTR_HIT_SPEED, so
    // renaming an enumerator also changes the text that is looked up.
    return Localizer::GetString("ID_UPGRADEUNIT_ATTR_" + std::string(engine::EnumName(attribute)));
  }

  // Returns the unit's own title for a stat of its second weapon; by default, the attribute's title.
  std::string OwnTitle(UnitAttribute attribute, const char* idEnding) const {
    // For a configId of "bee" and the ending "_SECONDARY_RANGE", the id is
    // "ID_bee_SECONDARY_RANGE".
    const std::string id = "ID_" + unit_.configId + idEnding;
    return Localizer::HasString(id) ? Localizer::GetString(id) : Title(attribute);
  }

  const Stats& unit_;
  const Stats* const next_;
  const UnitAttribute shownAttributes_;
  std::vector<UnitInfoCard> cards_;
};

}  // namespace

std::vector<UnitInfoCard> ListUnitInfoCards(const UnitStatsViewData& unit, const UnitStatsViewData* next) {
  return CardList(unit, next).Make();
}
