/*
 * Turns game data into what widgets show: colors, marked-up texts, icon names and a rating of the
 * device. Most functions are lookups without state of their own; they read the color table, the
 * localizer, the rules or the quality settings at each call. The component itself registers as the
 * shared instance in OnCreate and survives scene changes. Its only changing state here is the
 * debug overlay, which may be asked to close before its window exists, so OnUpdate repeats the
 * attempt until it succeeds.
 */
#include "client/ui/kit/StyleGuide.h"

#include <cmath>
#include <stdexcept>

#include "client/army/commanders/CommanderUtils.h"
#include "client/army/units/LocalUnitUtils.h"
#include "client/core/text/Localizer.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/text/UIColorLookupTable.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "engine/render/QualitySettings.h"

using Hux::Localizer;
using Hux::UI::UIColorLookupTable;

REGISTER_CLASS(StyleGuide, engine::Component);

static WylCommon::WylLogger& StyleLog() {
  static WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<StyleGuide>();
  return log;
}

// Set by OnCreate; until then, Instance returns null.
static engine::Ref<StyleGuide> styleGuide;

StyleGuide* StyleGuide::Instance() { return styleGuide.Get(); }

void StyleGuide::OnCreate() {
  styleGuide = this;
  Owner().KeepAcrossScenes();
  // The table exists already if a window was opened before the first scene.
  if (!UIColorLookupTable::Instance()) SceneObject::Create("UIColorLookupTable", &Owner())->Add<UIColorLookupTable>();
}

engine::Color StyleGuide::FindColor(const char* id) {
  const UIColorLookupTable* table = UIColorLookupTable::Instance();
  // A missing table is treated like an unknown id: both log an error and yield a default color, so
  // callers need no check.
  const Hux::UI::ColorData* entry = table ? table->GetColorData(id) : nullptr;
  if (entry) return entry->Color;
  StyleLog().Error("Unknown color {0}", id);
  return {};
}

// ---- Texts and numbers

std::string StyleGuide::FormatStringWithColor(std::string_view str, const Color& color) {
  // Red text "Hi" becomes "[c][FF0000FF]Hi[-][/c]". The inner pair sets and ends the color, and
  // the outer pair encloses both.
  return fmt::format("[c][{}]{}[-][/c]", ColorToHex(color), str);
}

std::string StyleGuide::ColorToHex(const Color& color) {
  // Clamping keeps each channel at two digits: 1.2 would otherwise give 306, which is 132 in hex.
  // Values are rounded, so 0.5 becomes 128, or "80".
  const auto byte = [](float channel) { return std::lround(engine::Clamp01(channel) * 255); };
  return fmt::format("{:02X}{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b), byte(color.a));
}

std::string StyleGuide::FormatSlashed(std::string_view str) { return fmt::format("[s]{}[/s]", str); }

std::string StyleGuide::FormatInt(std::int32_t num, bool abbreviate) {
  // The two ways differ only in abbreviation; both leave the formatting to the localizer.
  return abbreviate ? Localizer::AbbreviateAndRoundInteger(num, /*millionsOnly=*/false, /*maxAllowedVal=*/999)
                    : Localizer::FormatInteger(num);
}

std::string StyleGuide::FormatProgressString(std::int32_t have, std::int32_t need, bool abbreviate, int multiLineLimit,
                                             bool colorize) {
  const std::string number1 = FormatInt(have, abbreviate);
  const std::string number2 = FormatInt(need, abbreviate);
  // Counts the formatted digits and separators of both numbers in UTF-16 units, without the text
  // that the ratio puts between them.
  const auto length = static_cast<int>(engine::ToUtf16(number1 + number2).size());
  // The limit itself already breaks the line: "50" and "100" have 5 units, which fit on one line
  // with a limit of 6 but not with 5. A limit of -1 turns breaking off.
  const bool isOneLine = multiLineLimit == -1 || length < multiLineLimit;
  const char* id = isOneLine ? "ID_BASIC_RATIO" : "ID_BASIC_RATIO_TWO_LINES";
  if (colorize) id = isOneLine ? "ID_COLORED_RATIO" : "ID_COLORED_RATIO_TWO_LINES";
  // The color is passed for the plain texts too. Having exactly as much as needed counts as enough
  // and is green.
  const Localizer::Substitutions values = {
      {"color", ColorToHex(have < need ? red() : green())}, {"number1", number1}, {"number2", number2}};
  return Localizer::Substitute(id, values);
}

std::string StyleGuide::GetTagName(std::string_view tagId) {
  // The tag is appended unchanged, so upper and lower case must match the key: "air" looks up
  // "ID_TAG_air".
  return Localizer::GetString("ID_TAG_" + std::string(tagId));
}

std::string StyleGuide::GetTagDescription(std::string_view tagId) {
  return Localizer::GetString("ID_TAG_DESC_" + std::string(tagId));
}

// ---- Items, units, currencies

bool StyleGuide::ShouldShowRarityRingAndBackground(const Item& item) {
  // Both conditions are needed, because raw materials include items with the rarity `currency`,
  // which get no ring.
  return item.type == Item::ItemType::RawMaterial && item.rarity != ItemRarity::currency;
}
bool StyleGuide::ShouldShowConsumableRarity(const Item& item) { return item.type == Item::ItemType::Consumable; }
// These are the same two ids for which SC_ICON_PATH and HC_ICON_PATH look up icons.
bool StyleGuide::ShouldHideNumeratorForItem(const Item& item) { return item.id == "sc" || item.id == "hc"; }

// Accepts null, which is no shard. An item is a shard if its id leads to the id of a unit.
bool StyleGuide::IsUnitShard(const Item* item) { return item && !LocalUnitUtils::GetShardUnitId(item->id).empty(); }
bool StyleGuide::IsCommanderShard(const Item* item) {
  return item && !CommanderUtils::GetShardCommanderId(item->id).empty();
}
bool StyleGuide::IsTroopSpecificConsumable(const ConsumableConfigData& config) {
  return engine::ContainsText(config.tags, "troop");
}
// The view refers to the text in `config` and must not be used after that text is gone.
std::string_view StyleGuide::GetConsumableTypeIcon(const ConsumableConfigData& config) { return config.typeIcon; }

const char* StyleGuide::GetUnitTypeIcon(UnitTrait type) {
  using enum UnitTrait;
  switch (type) {
    // A unit without a type shares the icon of troops.
    case NONE:
    case TROOP: return ICN_STAT_UNIT_TYPE_TROOP;
    case POWER: return ICN_STAT_UNIT_TYPE_POWER;
    case BUILDING: return ICN_STAT_UNIT_TYPE_BUILDING;
  }
  // Reached only for a value outside the cases above. The switch has no default, so compilers can
  // warn about a new enumerator that lacks a case.
  throw std::out_of_range("unknown type of unit");
}

const char* StyleGuide::GetStatIconForUnit(UnitAttribute attribute) {
  using enum UnitAttribute;
  switch (attribute) {
    case HEALTH: return UNIT_ICN_STAT_HEALTH;
    case SHIELD_HEALTH: return UNIT_ICN_STAT_SHIELD_HEALTH;
    case DAMAGE: return UNIT_ICN_STAT_DAMAGE;
    case TOWER_DAMAGE: return UNIT_ICN_STAT_TOWER_DAMAGE;
    case SPAWN_DAMAGE: return UNIT_ICN_STAT_SPAWN_DAMAGE;
    case AREA_DAMAGE: return UNIT_ICN_STAT_DAMAGE_AREA;
    case CHARGE_DAMAGE: return UNIT_ICN_STAT_ENERGY_COST;
    case DAMAGE_PER_SECOND: return UNIT_ICN_STAT_DAMAGE_PER_SECOND;
    // Both durations share one icon.
    case STUN_DURATION:
    case KNOCKBACK_DURATION: return UNIT_ICN_STAT_STUN_DURATION;
    case HIT_SPEED: return UNIT_ICN_STAT_ATTACK_SPEED;
    case RANGE: return UNIT_ICN_STAT_ATTACK_RANGE;
    case MIN_RANGE: return UNIT_ICN_STAT_ATTACK_MIN_RANGE;
    case TARGETS: return UNIT_ICN_STAT_TARGETS;
    case RADIUS: return UNIT_ICN_STAT_DAMAGE_RADIUS;
    case SPEED: return UNIT_ICN_STAT_MOVEMENT_SPEED;
    case SPAWN_LEVEL: return UNIT_ICN_STAT_SPAWN_LEVEL;
    case SPAWN_SPEED: return UNIT_ICN_STAT_SPAWN_SPEED;
    case LIFETIME: return UNIT_ICN_STAT_LIFETIME;
    case DEPLOY_TIME: return UNIT_ICN_STAT_DEPLOY_TIME;
    case SQUAD_SIZE: return UNIT_ICN_STAT_SQUAD_SIZE;
    case SPAWN_UNIT: return UNIT_ICN_STAT_SPAWN_UNIT;
    // Unlike GetUnitTypeIcon, this doesn't throw for an attribute without an icon, so callers get
    // this text as the name.
    default: return "HARDCODED";
  }
}

const char* StyleGuide::GetFactionSprite() { return BySide("ui_01_alliance_Tehlani", "ui_01_alliance_Kovant"); }
const char* StyleGuide::GetFactionRallySprite() { return BySide("ui_01_rally_tehlani", "ui_01_rally_kovant"); }

static std::string IconOfCurrency(std::string_view id, const char* defaultIcon) {
  const auto& goods = RulesFacade::Instance().rulesIndexer->displayableGoods;
  const auto good = engine::FindByKey(goods, id);
  // The icon in the rules depends on the player's faction; the default is used when the rules
  // don't list the currency.
  return good ? good->IconPath(LocalPlayerUtils::Faction()) : defaultIcon;
}
std::string StyleGuide::HC_ICON_PATH() { return IconOfCurrency("hc", "icn_pembrookpoint_01"); }
std::string StyleGuide::SC_ICON_PATH() { return IconOfCurrency("sc", "icn_tl_softCurrency_01"); }

// ---- Device performance

static float ShaderLevel() { return static_cast<float>(engine::QualitySettings::Instance().maximumShaderLevel); }

bool StyleGuide::IsHighEndDevice() { return ShaderLevel() >= cHighEndThresh; }
// Both thresholds belong to the outer classes, so medium means strictly between them.
bool StyleGuide::IsMediumEndDevice() { return !IsHighEndDevice() && !IsLowEndDevice(); }
bool StyleGuide::IsLowEndDevice() { return ShaderLevel() <= cLowEndThresh; }

// ---- Layout lines

void StyleGuide::OpenDebugWindowLayout() {
  // Cancels a pending close first. Otherwise OnUpdate would close the overlay that was just
  // requested again.
  isLayoutClosing_ = false;
  if (!layoutOverlay_) layoutOverlay_ = Hux::WindowManager::Instance()->Open("ForegroundOverlay", "DebugLayoutOverlay");
}

// Stays set only if an overlay was requested but has no window yet. Without an overlay there is
// nothing to wait for.
void StyleGuide::CloseDebugWindowLayout() { isLayoutClosing_ = layoutOverlay_ && !TryToCloseLayout(); }

void StyleGuide::ToggleDebugWindowLayout() {
  if (IsOpenDebugWindowLayout()) {
    CloseDebugWindowLayout();
  } else {
    OpenDebugWindowLayout();
  }
}

Hux::Window* StyleGuide::debugLayoutOverlayWindow() const {
  // Null in two cases: no overlay was requested, or its window doesn't exist yet.
  return layoutOverlay_ ? layoutOverlay_->window.Get() : nullptr;
}

bool StyleGuide::TryToCloseLayout() {
  Hux::Window* window = debugLayoutOverlayWindow();
  if (!window) return false;
  window->CloseWindow();
  // Dropped only after closing, since the window is reached through it. OpenDebugWindowLayout then
  // requests a new overlay next time.
  layoutOverlay_ = nullptr;
  return true;
}

void StyleGuide::OnUpdate() {
  // The flag is cleared by the first attempt that finds a window, which ends the repetition.
  if (isLayoutClosing_) isLayoutClosing_ = !TryToCloseLayout();
}
