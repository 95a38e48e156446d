/*
 * Gives screens a shared set of looks, nearly all through static members, so a caller holds no
 * object. Rarity calls reduce an ItemRarity to its number, which then picks a name, a color or an
 * entry in a sprite list. Named colors go through one lookup by id, so a color can be used as a
 * value or passed on as its id. Button calls create a child from a prefab, size it and return its
 * component for the caller to fill in. Only the debug layout keeps state in the object: a window
 * handle and a flag for a pending close.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/UnitTraits.h"
#include "client/ui/window/WindowInfo.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace toolkit {
// Declared only by name, since this header uses it just by reference; code that touches a widget
// must include the toolkit's own header.
class Widget;
}
namespace Hux {
class Window;
}

// The button functions return pointers to these types, so a caller that configures the returned
// button must include the header of that button as well.
class CTAButton;
class CostButton;
class SocialButton;
struct ConsumableConfigData;

// The common look of all screens: dimensions, colors, formatted texts, rarities and buttons. Main thread. Its object is
// part of the first scene and exists until the game ends.
//
// The number of a rarity is from 1 to 5, or 0 for none. Without a rarity, sprites are null. Buttons are added as
// children of a container; in a `containerWidget` they take its size.
class StyleGuide : public engine::Component {
 public:
  using Color = engine::Color;
  using SceneObject = engine::SceneObject;

  // Needed for the debug layout, whose members are not static; dimensions, colors, texts, rarities
  // and buttons are reached through the class name instead.
  static StyleGuide* Instance();  // null until one is created

  // ---- Dimensions of a standard window, in units
  static constexpr float COLUMN_WIDTH = 94, COLUMN_BUFFER = 16, EDGE_BUFFER = 15, STANDARD_MARGIN = 16;
  // The width holds twelve columns with eleven gaps: 12 * 94 + 11 * 16 = 1304. It is written as a
  // number, so a change to COLUMN_WIDTH or COLUMN_BUFFER must be carried over here, or buttons
  // measured in columns no longer line up with the content edges.
  static constexpr float STANDARD_CONTENT_YOFFSET = 5, STANDARD_CONTENT_WIDTH = 1304, STANDARD_CONTENT_HEIGHT = 534;
  // Built from the offset above, so the two can't drift apart.
  static constexpr engine::Vector3 STANDARD_CONTENT_POS{0, STANDARD_CONTENT_YOFFSET, 0};
  static constexpr int STANDARD_FONT_DEPTH = 30, STANDARD_HEADER_HEIGHT = 88;
  static constexpr int TAB_WIDTH = 144, TAB_HEIGHT = 48, TAB_SPACING = 8;
  // The width is three columns without their gaps, 3 * 94 = 282. A button placed in a window with
  // `columns` = 3 does include the gaps and is 314 wide. The height of 88 also determines how far
  // above the bottom edge a window button is centered.
  static constexpr float CTA_BUTTON_WIDTH = 282, CTA_BUTTON_HEIGHT = 88, CTA_BUTTON_HEIGHT_SHORT = 58;
  static constexpr float QUICK_FADE_DURATION = 0.33f, QUICK_PULSE_DURATION = 0.25f;  // in seconds

  // ---- Sprites
  static constexpr const char* snTabUnselected = "ui_01_tabCenterNormal_01";
  static constexpr const char* snTabSelected = "ui_01_tabCenterPressed_01";
  static constexpr const char* snTabEdgeUnselected = "ui_01_tabEdgeNormal_01";
  static constexpr const char* snTabEdgeSelected = "ui_01_tabEdgePressed_01";
  static constexpr const char* SPEED_UP_ICON_PATH = "ic_time";
  static constexpr const char* READY_ICON_PATH = "ui_01_icn_ready";
  static constexpr const char* CANCEL_ICON_PATH = "ui_01_icn_cancel";
  static constexpr const char* KICK_ICON_PATH = "ui_01_icn_kick";
  static constexpr const char* LEAVE_ICON_PATH = "ui_01_icn_leave";
  static constexpr const char* RALLY_ICON_PATH = "ui_01_icn_rally";

  // These names are separate literals from the UNIT_ICN_STAT group below. Troop, damage, health,
  // energy and time name the same sprites in both groups, so renaming one of those sprites means
  // changing both places.
  static constexpr const char* ICN_STAT_UNIT_TYPE_TROOP = "ui_01_icn_stat_troop_01";
  static constexpr const char* ICN_STAT_UNIT_TYPE_POWER = "ui_01_icn_stat_power_01";
  static constexpr const char* ICN_STAT_UNIT_TYPE_BUILDING = "ui_01_icn_stat_building_01";
  static constexpr const char* ICN_STAT_DAMAGE = "ui_01_icn_stat_damage_01";
  static constexpr const char* ICN_STAT_HEALTH = "ui_01_icn_stat_health_01";
  static constexpr const char* ICN_STAT_ENERGY = "ui_01_icn_stat_energy_01";
  static constexpr const char* ICN_STAT_TIME = "ui_01_icn_stat_time_01";
  static constexpr const char* ICN_STAT_LOCK = "ui_01_icn_stat_lock_01";

  static constexpr const char* UNIT_ICN_STAT_ENERGY_COST = "ui_01_icn_stat_energy_01";
  static constexpr const char* UNIT_ICN_STAT_DAMAGE = "ui_01_icn_stat_damage_01";
  // An alias of the general damage icon: giving UNIT_ICN_STAT_DAMAGE another sprite changes tower
  // and spawn damage too.
  static constexpr const char* UNIT_ICN_STAT_TOWER_DAMAGE = UNIT_ICN_STAT_DAMAGE;
  static constexpr const char* UNIT_ICN_STAT_SPAWN_DAMAGE = UNIT_ICN_STAT_DAMAGE;
  static constexpr const char* UNIT_ICN_STAT_DAMAGE_PER_SECOND = "ui_01_icn_stat_damageTime_01";
  // Shares the icon of damage per second, so a new sprite for that one also appears for stun
  // duration unless this gets its own literal.
  static constexpr const char* UNIT_ICN_STAT_STUN_DURATION = UNIT_ICN_STAT_DAMAGE_PER_SECOND;
  static constexpr const char* UNIT_ICN_STAT_DAMAGE_RADIUS = "ui_01_icn_stat_radius_01";
  static constexpr const char* UNIT_ICN_STAT_DAMAGE_AREA = "ui_01_icn_stat_damageArea_01";
  static constexpr const char* UNIT_ICN_STAT_ATTACK_RANGE = "ui_01_icn_stat_attackRange_01";
  // Minimum and normal attack range look the same, so a screen that shows both must tell them
  // apart by text.
  static constexpr const char* UNIT_ICN_STAT_ATTACK_MIN_RANGE = UNIT_ICN_STAT_ATTACK_RANGE;
  static constexpr const char* UNIT_ICN_STAT_ATTACK_SPEED = "ui_01_icn_stat_attackSpeed_01";
  static constexpr const char* UNIT_ICN_STAT_MOVEMENT_SPEED = "ui_01_icn_stat_moveSpeed_01";
  static constexpr const char* UNIT_ICN_STAT_TARGETS = "ui_01_icn_stat_target_01";
  static constexpr const char* UNIT_ICN_STAT_HEALTH = "ui_01_icn_stat_health_01";
  static constexpr const char* UNIT_ICN_STAT_SHIELD_HEALTH = "ui_01_icn_stat_healthShield_01";
  static constexpr const char* UNIT_ICN_STAT_SQUAD_SIZE = "ui_01_icn_stat_spawn_01";
  static constexpr const char* UNIT_ICN_STAT_DEPLOY_TIME = "ui_01_icn_stat_time_01";
  // Spawn speed and lifetime both follow the deploy time icon.
  static constexpr const char* UNIT_ICN_STAT_SPAWN_SPEED = UNIT_ICN_STAT_DEPLOY_TIME;
  static constexpr const char* UNIT_ICN_STAT_LIFETIME = UNIT_ICN_STAT_DEPLOY_TIME;
  static constexpr const char* UNIT_ICN_STAT_SPAWN_UNIT = "ui_01_icn_stat_troop_01";
  static constexpr const char* UNIT_ICN_STAT_SPAWN_LEVEL = "ui_01_icn_stat_spawnLevel_01";

  // Belongs to no rarity number: GetRarityRectSprite never returns it, so a caller must choose it
  // by name.
  static constexpr const char* RARITY_RECT_SPRITE_CRAFTABLE = "ui_01_frameRoundedCornersAlt_01";
  static constexpr const char* RARITY_RECT_SPRITE_COMMON = "ui_01_frameRoundedCornersCommon_01";
  static constexpr const char* RARITY_RECT_SPRITE_UNCOMMON = "ui_01_frameRoundedCornersUncommon_01";
  static constexpr const char* RARITY_RECT_SPRITE_RARE = "ui_01_frameRoundedCornersRare_01";
  static constexpr const char* RARITY_RECT_SPRITE_EPIC = "ui_01_frameRoundedCornersEpic_01";
  static constexpr const char* RARITY_RECT_SPRITE_LEGENDARY = "ui_01_frameRoundedCornersLegendary_01";
  // Each set below has one sprite for each number from 1 to 5. A new set also needs a getter that
  // lists its names in that order, because the position in the list is what selects the sprite.
  static constexpr const char* RARITY_RING_SPRITE_COMMON = "ui_01_frameCircleCommon_01";
  static constexpr const char* RARITY_RING_SPRITE_UNCOMMON = "ui_01_frameCircleUncommon_01";
  static constexpr const char* RARITY_RING_SPRITE_RARE = "ui_01_frameCircleRare_01";
  static constexpr const char* RARITY_RING_SPRITE_EPIC = "ui_01_frameCircleEpic_01";
  static constexpr const char* RARITY_RING_SPRITE_LEGENDARY = "ui_01_frameCircleLegendary_01";
  static constexpr const char* RARITY_CONSUMABLE_SPRITE_COMMON = "icn_consumableFrameCommon_01";
  static constexpr const char* RARITY_CONSUMABLE_SPRITE_UNCOMMON = "icn_consumableFrameUncommon_01";
  static constexpr const char* RARITY_CONSUMABLE_SPRITE_RARE = "icn_consumableFrameRare_01";
  static constexpr const char* RARITY_CONSUMABLE_SPRITE_EPIC = "icn_consumableFrameEpic_01";
  static constexpr const char* RARITY_CONSUMABLE_SPRITE_LEGENDARY = "icn_consumableFrameLegendary_01";
  // GetRarityBorderSprite returns this square set, although its name says neither troop nor rect.
  static constexpr const char* RARITY_TROOP_RECT_SPRITE_COMMON = "ui_01_frameSquareCommon_01";
  static constexpr const char* RARITY_TROOP_RECT_SPRITE_UNCOMMON = "ui_01_frameSquareUncommon_01";
  static constexpr const char* RARITY_TROOP_RECT_SPRITE_RARE = "ui_01_frameSquareRare_01";
  static constexpr const char* RARITY_TROOP_RECT_SPRITE_EPIC = "ui_01_frameSquareEpic_01";
  static constexpr const char* RARITY_TROOP_RECT_SPRITE_LEGENDARY = "ui_01_frameSquareLegendary_01";
  // The diamond set, returned by GetRarityCommanderShardSprite.
  static constexpr const char* RARITY_CMDR_RECT_SPRITE_COMMON = "ui_01_frameDiamondCommon_01";
  static constexpr const char* RARITY_CMDR_RECT_SPRITE_UNCOMMON = "ui_01_frameDiamondUncommon_01";
  static constexpr const char* RARITY_CMDR_RECT_SPRITE_RARE = "ui_01_frameDiamondRare_01";
  static constexpr const char* RARITY_CMDR_RECT_SPRITE_EPIC = "ui_01_frameDiamondEpic_01";
  static constexpr const char* RARITY_CMDR_RECT_SPRITE_LEGENDARY = "ui_01_frameDiamondLegendary_01";

  // ---- Colors, and their ids for Widget::SetColorLookupName
  static constexpr const char* redId = "ui_01_red";
  static constexpr const char* redDarkId = "ui_01_redDark";
  static constexpr const char* grayId = "ui_01_gray";
  static constexpr const char* grayLightId = "ui_01_grayLight";
  static constexpr const char* textLightId = "ui_01_text_light";
  static constexpr const char* textLightAlpha70Id = "ui_01_text_lightAlpha70";
  static constexpr const char* textLightAlpha30Id = "ui_01_text_lightAlpha30";
  static constexpr const char* textDarkAlpha70Id = "ui_01_text_darkAlpha70";
  static constexpr const char* blackAlpha50Id = "ui_01_blackAlpha50";
  static constexpr const char* blackAlpha30Id = "ui_01_blackAlpha30";
  // Dark text at half alpha is the same entry as blackAlpha50, so recoloring that entry affects
  // both uses.
  static constexpr const char* textDarkAlpha50Id = blackAlpha50Id;
  static constexpr const char* whiteAlpha50Id = "ui_01_whiteAlpha50";
  static constexpr const char* primary_lightAlpha70Id = "ui_01_primary_lightAlpha70";
  static constexpr const char* secondaryId = "ui_01_secondary";
  static constexpr const char* secondaryLightId = "ui_01_secondary_light";
  static constexpr const char* secondaryDarkId = "ui_01_secondary_dark";
  static constexpr const char* ctatextId = "ui_01_ctatext";
  static constexpr const char* ctatextSecondaryId = "ui_01_ctatextSecondary";
  // These two are ids like the ones above despite the missing suffix. No color function here wraps
  // them, so they serve where an id is expected.
  static constexpr const char* tabTextSelected = "ui_02_tabTextSelected";
  static constexpr const char* tabTextUnselected = "ui_02_tabTextUnselected";

  // The named colors are functions, not constants: the lookup runs at the time of the call, not
  // during static initialization. The result is a copy, so a caller that stores it won't follow a
  // later change to the entry.
  static Color red() { return FindColor(redId); }
  static Color redDark() { return FindColor(redDarkId); }
  // Green, yellow, blue, textDark and textBuffed have their id only inside the function; to pass
  // one of them on as an id, add a constant first.
  static Color green() { return FindColor("ui_01_green"); }
  static Color yellow() { return FindColor("ui_01_yellow"); }
  static Color blue() { return FindColor("ui_01_blue"); }
  static Color gray() { return FindColor(grayId); }
  static Color grayLight() { return FindColor(grayLightId); }
  static Color textLight() { return FindColor(textLightId); }
  static Color textLightAlpha70() { return FindColor(textLightAlpha70Id); }
  static Color textLightAlpha30() { return FindColor(textLightAlpha30Id); }
  static Color textDark() { return FindColor("ui_01_text_dark"); }
  static Color textDarkAlpha70() { return FindColor(textDarkAlpha70Id); }
  static Color textDarkAlpha50() { return FindColor(textDarkAlpha50Id); }
  static Color textBuffed() { return FindColor("ui_01_textBuffed"); }
  static Color blackAlpha50() { return FindColor(blackAlpha50Id); }
  static Color blackAlpha30() { return FindColor(blackAlpha30Id); }
  static Color whiteAlpha50() { return FindColor(whiteAlpha50Id); }
  static Color primary_lightAlpha70() { return FindColor(primary_lightAlpha70Id); }
  static Color secondary() { return FindColor(secondaryId); }
  static Color secondaryLight() { return FindColor(secondaryLightId); }
  static Color secondaryDark() { return FindColor(secondaryDarkId); }
  static Color ctatext() { return FindColor(ctatextId); }
  static Color ctatextSecondary() { return FindColor(ctatextSecondaryId); }
  // A fixed value that needs no lookup, unlike its disabled counterpart, which is the whiteAlpha50
  // entry.
  static Color buttonContentEnabled() { return Color(1); }
  static Color buttonContentDisabled() { return whiteAlpha50(); }
  // Kept apart from the button content colors, though the values are equal now, so that either
  // pair can change alone.
  static Color textureRefSpriteEnabled() { return Color(1); }
  static Color textureRefSpriteDisabled() { return whiteAlpha50(); }

  // ---- Texts with markup, and numbers
  static std::string FormatStringWithColor(std::string_view str, const Color& color);
  // Components are rounded to 0 to 255 and values above 1 are capped: {0.01, 1, 2, 0.5} gives
  // "03FFFF80". Alpha is part of the text, so there are eight digits, not six.
  static std::string ColorToHex(const Color& color);  // "RRGGBBAA"
  // Returns bare digits without brackets; the caller adds the markup, as in "[RRGGBBAA]5[-]".
  static std::string GetInsufficientHexColor() { return ColorToHex(red()); }
  static std::string FormatSlashed(std::string_view str);  // returns the text struck through
  // Groups thousands with commas, so 1234 becomes "1,234". With `abbreviate`, 1500 becomes "1.5K"
  // while 999 stays as it is.
  static std::string FormatInt(std::int32_t num, bool abbreviate = false);
  // Returns "5/10", in two lines if the numbers have at least `multiLineLimit` characters together; -1: one line.
  static std::string FormatProgressString(std::int32_t have, std::int32_t need, bool abbreviate = false,
                                          int multiLineLimit = -1, bool colorize = true);
  // Tags are addressed by id, and the returned strings belong to the caller.
  static std::string GetTagName(std::string_view tagId);
  static std::string GetTagDescription(std::string_view tagId);

  // ---- Rarities
  static int GetRarityNum(ItemRarity rarity);
  // The number becomes part of a localization key, "ID_RARITY_3" for 3. It isn't checked, so 0
  // also asks for a text, "ID_RARITY_0".
  static std::string GetRarityString(int rarity, bool colorize = false);
  // Converts to the number first, so commodity gets the same name as common.
  static std::string GetRarityString(ItemRarity rarity, bool colorize = false);
  // Wraps the text in color markup; the label that shows it must interpret such tags, or they
  // appear as plain characters.
  static std::string FormatStringWithRarityColor(std::string_view str, int rarity);
  static std::string FormatStringWithRarityColor(std::string_view str, ItemRarity rarity);
  // Gives transparent black and logs a warning if the color table or the entry for this number is
  // absent.
  static Color GetRarityColor(int rarity);
  // A rarity without a number gives transparent black directly, with no lookup and no warning.
  // Text in this color is invisible, so check the rarity before coloring text that must be
  // readable.
  static Color GetRarityColor(ItemRarity rarity);
  // The five sprite getters follow one rule: commodity counts as common, and a rarity numbered 0
  // gives null, which the caller has to handle.
  static const char* GetRarityRectSprite(ItemRarity rarity);
  static const char* GetRarityRingSprite(ItemRarity rarity);
  static const char* GetRarityConsumableSprite(ItemRarity rarity);
  static const char* GetRarityBorderSprite(ItemRarity rarity);
  static const char* GetRarityCommanderShardSprite(ItemRarity rarity);
  // Ratings from 1 to 5 give common to legendary, and a rating outside that range gives common, so
  // the result is always a real rarity.
  static ItemRarity GetRarityByInt(int rating);  // `rating`: number of stars
  // Never null, unlike the version that takes an ItemRarity: a rating of 0 or 6 shows the common
  // frame instead of none.
  static const char* GetRarityBorderSpriteByInt(int rating) { return GetRarityBorderSprite(GetRarityByInt(rating)); }
  static const char* GetRarityCommanderShardSpriteByInt(int rating) {
    return GetRarityCommanderShardSprite(GetRarityByInt(rating));
  }

  // ---- Items, units, currencies
  static bool ShouldShowRarityRingAndBackground(const Item& item);
  static bool ShouldShowConsumableRarity(const Item& item);
  static bool ShouldHideNumeratorForItem(const Item& item);
  static bool IsUnitShard(const Item* item);
  static bool IsCommanderShard(const Item* item);
  static bool IsTroopSpecificConsumable(const ConsumableConfigData& config);
  // Returns a view that owns no text; copy it into a string if it may have to outlive its source.
  static std::string_view GetConsumableTypeIcon(const ConsumableConfigData& config);
  // The exception is std::out_of_range, so convert raw data to UnitTrait with care: the value 4,
  // for example, is rejected.
  static const char* GetUnitTypeIcon(UnitTrait type);  // throws for an invalid type
  static const char* GetStatIconForUnit(UnitAttribute attribute);
  static const char* GetFactionSprite();  // sprite of the player's faction
  static const char* GetFactionRallySprite();
  // Returns a string by value, unlike the sprite constants. Keep the string in a variable before
  // taking c_str() for later use, since the temporary ends with the statement.
  static std::string HC_ICON_PATH();  // premium currency
  static std::string SC_ICON_PATH();  // soft currency

  // ---- Buttons
  static void PreloadPrefabs();  // so that the first button appears without delay
  // The width is 282 plus `bonusWidth`, cut to a whole number; the height stays that of the
  // prefab.
  static CTAButton* AddCtaButton(SceneObject& container, float bonusWidth = 0);
  // Takes the container's size once, when the button is added; a later resize of the container
  // isn't handled here.
  static CTAButton* AddCtaButton(toolkit::Widget& containerWidget);
  // Narrow refers to the height, which is 64. The width is the same 282 plus bonus as for the
  // normal button.
  static CTAButton* AddCtaButtonNarrow(SceneObject& container, float bonusWidth = 0);
  // The narrow button with the secondary color style; its size rules are those of
  // AddCtaButtonNarrow.
  static CTAButton* AddCtaButtonSecondaryNarrow(SceneObject& container, float bonusWidth = 0);
  static SocialButton* AddSocialButton(toolkit::Widget& containerWidget);
  static CostButton* AddCostButton(SceneObject& container);
  // Adds a button at the bottom of a standard window. `columns`: width of the button.
  static CTAButton* AddCtaButtonToWindow(SceneObject& container, int columns, float yOffset = 0, float bonusWidth = 0);
  // Moves a button to the bottom right corner of a standard window.
  static void AlignCtaBottomRight(CTAButton& btn, int columns, float yOffset = 0, float bonusWidth = 0);
  // Moves a button to the bottom left corner of a standard window.
  static void AlignCtaBottomLeft(CTAButton& btn, int columns, float yOffset = 0, float bonusWidth = 0);

  // ---- Press effects on `tweenTarget`, by default on the pressed object itself
  static void AddButtonScale(SceneObject* pressTarget, SceneObject* tweenTarget = nullptr);
  // Repeated calls keep one effect on the object, and a call without `tweenTarget` leaves an
  // earlier target in place.
  static void AddButtonOffset(SceneObject* pressTarget, SceneObject* tweenTarget = nullptr);
  // Does the same as AddButtonOffset, so it also adds the effect if there is none yet.
  static void UpdateButtonOffset(SceneObject* pressTarget, SceneObject* tweenTarget = nullptr);
  // `tweenTarget` has no default here, but null is accepted and leaves the effect's current
  // target. The overlay is transparent except while pressed.
  static void AddButtonColorForOverlay(SceneObject* pressTarget, const Color& pressColor, SceneObject* tweenTarget);

  // ---- Device performance, by the level of detail that its shaders support
  static constexpr float cHighEndThresh = 1300, cLowEndThresh = 1200;
  // The three tiers don't overlap, and each limit belongs to the outer tier: 1200 is low, 1201 to
  // 1299 medium, and 1300 high.
  static bool IsHighEndDevice();
  static bool IsMediumEndDevice();
  static bool IsLowEndDevice();

  // ---- Lines above everything that show the standard dimensions, for designers of screens
  void OpenDebugWindowLayout();
  void CloseDebugWindowLayout();
  void ToggleDebugWindowLayout();
  // Looks only at the handle, not at what is on screen. Code that needs the lines to be visible
  // must check the window as well.
  bool IsOpenDebugWindowLayout() const { return layoutOverlay_ != nullptr; }
  Hux::Window* debugLayoutOverlayWindow() const;

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  // The named color functions above all come through here, except the two fixed enabled colors.
  static Color FindColor(const char* id);
  bool TryToCloseLayout();

  // Also serves as the open state, through IsOpenDebugWindowLayout, so it must be cleared when the
  // overlay goes away.
  Hux::WindowInfoPtr layoutOverlay_;  // null when it is closed
  // Remembers a close request that came too early to carry out.
  bool isLayoutClosing_ = false;      // the overlay closes as soon as it has loaded
};
