#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace WorldShared {
struct EntityData;
struct ObjectData;
}  // namespace WorldShared

// What screens say of battles and of those who fight.
struct CombatViewUtils {
  static float GetRawValueForLevel(float baseValue, std::int32_t level, float factor);
  static std::int32_t GetValueForLevel(float baseValue, std::int32_t level, float factor);
  static std::int32_t GetHealthForLevel(std::int32_t baseValue, std::int32_t level);

  // ---- Who fights
  static std::string GetPlayerName(std::string_view name);  // the computer's players have a text's key for one
  static std::string GetCommanderFaction(std::string_view commanderId);
  static std::string GeneraliseFaction(std::string_view faction);  // one of the two, in upper case; throws for others

  // ---- What a battle is called, as the player sees it
  static std::string GetBattleTextForTitle(const WorldShared::ObjectData& target);
  static std::string GetBattleTextForTitle(const WorldShared::EntityData& target, bool isRally);
  static std::string GetCampaignBattleTextForTitle(const WorldShared::ObjectData& target);  // or empty
  // On the button that begins it. These are keys, which labels look up.
  static std::string_view GetBattleTextForButton(std::string_view opponentFaction);
  static std::string_view GetBattleTextForButton(const WorldShared::EntityData& target);
  static std::string_view GetBattleTextForButton(const WorldShared::ObjectData& target);
};
