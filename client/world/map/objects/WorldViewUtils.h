#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/world/ObjectData.h"
#include "engine/core/Math.h"

class ClientContinentContext;
struct CombatStateConfig;
struct WorldHarvestableConfig;
namespace WorldShared {
class ContinentContext;
}
namespace engine {
class SceneObject;
}
namespace ReactiveViewLayer {
class ViewElement;
}
namespace toolkit {
class Label;
class Widget;
}  // namespace toolkit

// Helpers for the views of the world map, and for other screens that show something from it: visibility, ownership,
// names and models. Main thread.
struct WorldViewUtils {
  using ContinentContext = WorldShared::ContinentContext;
  using EntityData = WorldShared::EntityData;
  using EntityFaction = WorldShared::EntityFaction;
  using EntityType = WorldShared::EntityType;
  using ObjectData = WorldShared::ObjectData;
  using Color = engine::Color;
  using Vector3 = engine::Vector3;
  using Rewards = std::vector<RedeemerObject>;
  enum class EntityColor { Unknown = -1, Local, Ally, Enemy };

  static constexpr float combatOffsetX = 0.5f;
  static constexpr Vector3 combatOffsetDefender{combatOffsetX, 0, 0};
  static constexpr Vector3 combatOffsetAttacker{-combatOffsetX, 0, 0};
  static constexpr Color kFriendlyUIColor{0, 170 / 255.f, 241 / 255.f, 1};
  static constexpr Color kEnemyUIColor{1, 1, 1, 1};
  static constexpr Color kSafeUIColor{170 / 255.f, 170 / 255.f, 170 / 255.f, 1};
  static constexpr Color kFriendlyUIColorDark{0, 34 / 255.f, 48 / 255.f, 128 / 255.f};
  static constexpr Color kEnemyUIColorDark{48 / 255.f, 0, 0, 128 / 255.f};
  static constexpr Color kEntityGreen{0, 0.9f, 0.4f, 1};
  static constexpr Color kEntityRed{0.9f, 0.1f, 0.1f, 1};
  static constexpr Color kEntityBlue{0, 0.7f, 0.9f, 1};
  static constexpr std::string_view kNPCTehlaniBasePrefab = "pce_tl_npc_rally";
  static constexpr std::string_view kNPCKovantBasePrefab = "pce_kovant_npc_rally";

  // ---- Visibility
  static void SetEntityTypeVisible(EntityType type, bool visible);
  static bool IsEntityTypeVisible(EntityType type);
  // Of the armies that rest on a hex, only the one that owns the hex is visible.
  static bool IsVisible(const ContinentContext& context, const EntityData& entity);
  static bool IsVisible(const ContinentContext&, const ObjectData&) { return true; }
  static bool IsTopperVisible(const ClientContinentContext& context, HexPos hex);

  // ---- Ownership and colors
  static bool IsAlly(std::int64_t allianceId);
  static Color GetColorForEntity(const EntityData& entity);
  static Color GetColorForUID(std::int64_t uid);
  static Color GetEntityColorUI(const ClientContinentContext& context, const EntityData& entity);
  static Color GetEntityColorUI(const ClientContinentContext& context, std::string_view eid, std::int64_t allianceId);
  static EntityColor GetEntityColor(const ClientContinentContext& context, std::string_view eid,
                                    std::int64_t allianceId);

  // ---- Names
  static std::string GetDisplayName(std::string_view playerName, std::string_view allianceTag);  // "[TAG] Name"
  static std::string GetDisplayName(const EntityData& entity);
  static std::string GetColoredDisplayName(const EntityData& entity);  // includes color tags for labels
  static std::string GetControlPointName(const ContinentContext& context, EntityData& controlPoint);
  // Binds "Name" and "AllianceIcon" of an overlay to the name of the entity's owner and the badge of their alliance.
  static void SetupNameAndIcon(ReactiveViewLayer::ViewElement& overlay, const EntityData& entity);
  // Shows the name in an existing label, or hides the label.
  static void SetupName(toolkit::Label& label, std::string_view displayName, Color color, bool visible);
  static void SetupName(toolkit::Label& label, const EntityData& entity, bool visible);
  // Hides the icon if the entity has no alliance.
  static void SetupIcon(toolkit::Widget& icon, const EntityData& entity, bool visible);
  static void SetupNameAndIcon(const ClientContinentContext& context, const EntityData& entity, toolkit::Label* label,
                               toolkit::Widget* icon, bool ignoreVisibility);
  static std::string GetHarvestableTitle(std::string_view flavorName, std::int32_t tier, std::int32_t quantity);
  static const std::string& GetNumberString(std::int32_t number);  // cached

  // Writes the number on a sign that stands on the map.
  static void SetNumber(engine::SceneObject* sign, std::int32_t number);

  // ---- Model templates
  static std::string GetBasePrefabPath(const ContinentContext& context, EntityData& base);  // throws if it is no base
  static std::string GetPlayerBasePrefabPath(const ContinentContext& context, EntityData& base);
  static std::string GetTehlaniPlayerBasePrefabPath(const ContinentContext& context, EntityData& base);
  static std::string GetKovantPlayerBasePrefabPath(const ContinentContext& context, EntityData& base);
  static std::string GetNPCBasePrefabPath(const EntityData& base);
  // Returns an empty path if the player's faction has no such template.
  static std::string GetHarvestablePrefabPath(const WorldHarvestableConfig& config);
  static std::string GetHarvestablePrefabPath(std::string_view harvestableId);  // throws for an unknown id
  static std::string GetHarvestBuildingPrefab(EntityFaction faction);
  static std::string GetHarvestRallyPrefab(EntityFaction faction);
  static std::string GetNPCLootCratePrefab(std::string_view npcFaction);
  static Vector3 GetNPCModelOffset(std::string_view npcFaction);

  // ---- Map camera, and objects on hexes
  static Vector3 WorldToUI(const Vector3& worldPosition);
  // Returns the hex at the center of the screen; Invalid if there is no camera, or no ground there.
  static HexPos GetViewedHexPosition();
  static std::int32_t GetLookAtPositionHash();  // hash of the viewed hex; 0 if there is none
  // The camera's offset from the point on the ground that it looks at; 0 if there is none.
  static Vector3 GetWorldCameraPositionOffset();
  static void ShareBookmark(HexPos hex, const std::string& name);  // asks the player whether and how to share it
  static bool IsObjectAdjacent(const ContinentContext& context, HexPos hex);
  static std::int32_t GetObjectSizeAt(const ContinentContext& context, HexPos hex);  // radius in hexes; -1: empty hex

  // ---- Battles, by their ids
  static std::string_view GetCombatStatus(std::string_view combatId);  // text id
  static std::string_view GetCombatStatus(const CombatStateConfig& phases, std::int32_t elapsedSeconds);
  static std::string GetCombatTimerText(std::string_view combatId);  // time until the phase ends
  static std::string GetCombatTimerText(const CombatStateConfig& phases, std::int32_t elapsedSeconds);
  static std::shared_ptr<EntityData> GetOpponentForDisplay(const ClientContinentContext& context, EntityData& entity);

  // ---- Rewards
  static Rewards CalcOutpostRewards(const EntityData* entity);  // rewards that are not yet earned
  static Rewards GetStealableResourcesForDisplay(const Rewards* stealable);
  static int CompareStealableGoods(const RedeemerObject& a, const RedeemerObject& b);  // below 0 if `a` comes first
  static int GetStealableGoodSortIndex(const RedeemerObject& good);
  // Returns how many of the bonus rewards the level of the army's commander unlocks.
  static int GetBonusLootDisplayCount(const EntityData& army, const std::vector<const RedeemerObject*>& bonusLoot);
};
