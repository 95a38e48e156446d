#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/RequirementsConfig.h"

struct AchievementConfig {
  std::string id;
  std::string faction;
  std::string stat;  // of the player's, which it counts
  std::string giverId;
  std::string subgiverId;
  std::string keyArtTag;
  std::int32_t threshold = 0;
  std::vector<RedeemerObject> prizes;

  const std::string& GetSpecificGiverId() const { return subgiverId.empty() ? giverId : subgiverId; }
  std::string GetLocalizedString(std::string_view suffix) const;  // the text for the player's faction, if there is one
  std::string Name() const;
  std::string Type() const;
  std::string Description() const;
  std::string GetTagName(int index) const;  // from 0
  std::string GetTagDescription(int index) const;

  static void describe(auto& type) {
    type.field("id", &AchievementConfig::id);
    type.field("faction", &AchievementConfig::faction);
    type.field("stat", &AchievementConfig::stat);
    type.field("giverId", &AchievementConfig::giverId);
    type.field("subgiverId", &AchievementConfig::subgiverId);
    type.field("keyArtTag", &AchievementConfig::keyArtTag);
    type.field("threshold", &AchievementConfig::threshold);
    type.field("prizes", &AchievementConfig::prizes);
  }
};

// Achievements that belong together.
struct AchievementBundleConfig {
  std::string id;
  std::string faction;
  std::string giverId;
  std::string subgiverId;
  std::string keyArtTehlani;
  std::string keyArtKovant;
  std::vector<RedeemerObject> prizes;
  std::int32_t duration = 0;
  std::vector<std::string> subAchievements;
  bool sequence = false;  // one after the other
  bool blockEvents = false;

  const std::string& GetSpecificGiverId() const { return subgiverId.empty() ? giverId : subgiverId; }
  std::string GetLocaKey(std::string_view suffix) const;
  std::string GetLocalizedString(std::string_view suffix) const;
  std::string Name() const;
  std::string NameKey() const;
  std::string Type() const;
  std::string Description() const;
  std::string LongDescription() const;
  std::string GetTagName(int index) const;
  std::string GetTagDescription(int index) const;

  static void describe(auto& type) {
    type.field("id", &AchievementBundleConfig::id);
    type.field("faction", &AchievementBundleConfig::faction);
    type.field("giverId", &AchievementBundleConfig::giverId);
    type.field("subgiverId", &AchievementBundleConfig::subgiverId);
    type.field("keyArtTehlani", &AchievementBundleConfig::keyArtTehlani);
    type.field("keyArtKovant", &AchievementBundleConfig::keyArtKovant);
    type.field("prizes", &AchievementBundleConfig::prizes);
    type.field("duration", &AchievementBundleConfig::duration);
    type.field("subAchievements", &AchievementBundleConfig::subAchievements);
    type.field("sequence", &AchievementBundleConfig::sequence);
    type.field("blockEvents", &AchievementBundleConfig::blockEvents);
  }
};

struct QuestsConfig {
  static constexpr std::string_view NO_PREREQ = "-1";

  std::string id;
  std::string subgiverId;
  std::vector<std::string> prereq;     // quests to complete before
  std::vector<std::string> altPrereq;  // which do as well
  std::vector<std::string> subQuests;
  std::string twinQuest;  // completed together with this one
  std::string displayName;
  std::string description;
  std::string introDialog;
  std::string type;
  std::vector<std::string> items;
  std::vector<std::string> overrideItemIcons;
  std::vector<std::string> requiredStatus;  // of the tutorial
  std::vector<std::int32_t> itemCount;      // of each of the items
  std::vector<RedeemerObject> rewardRedeemers;
  std::string giverId;
  bool onNueIsland = false;  // offered only until the tutorial's island is complete, or only after it
  bool closeOnComplete = false;

  const std::string& GetSpecificGiverId() const { return subgiverId.empty() ? giverId : subgiverId; }
  std::string FlavorName() const;
  std::string FlavorSummary() const;
  std::string FlavorIntro() const;

  static void describe(auto& type) {
    type.field("id", &QuestsConfig::id);
    type.field("subgiverId", &QuestsConfig::subgiverId);
    type.field("prereq", &QuestsConfig::prereq);
    type.field("altPrereq", &QuestsConfig::altPrereq);
    type.field("subQuests", &QuestsConfig::subQuests);
    type.field("twinQuest", &QuestsConfig::twinQuest);
    type.field("displayName", &QuestsConfig::displayName);
    type.field("description", &QuestsConfig::description);
    type.field("introDialog", &QuestsConfig::introDialog);
    type.field("type", &QuestsConfig::type);
    type.field("items", &QuestsConfig::items);
    type.field("overrideItemIcons", &QuestsConfig::overrideItemIcons);
    type.field("requiredStatus", &QuestsConfig::requiredStatus);
    type.field("itemCount", &QuestsConfig::itemCount);
    type.field("rewardRedeemers", &QuestsConfig::rewardRedeemers);
    type.field("giverId", &QuestsConfig::giverId);
    type.field("onNueIsland", &QuestsConfig::onNueIsland);
    type.field("closeOnComplete", &QuestsConfig::closeOnComplete);
  }
};

struct QuestGiversConfig {
  std::string id;
  bool isSubgiver = false;
  std::string prefab;
  std::string questGiverName;
  std::string questGiverSpriteName;
  std::string uiIconTehlani;
  std::string kovantQuestGiverSpriteName;
  std::string uiIconKovant;
  std::string faction;

  std::string FlavorName() const;

  static void describe(auto& type) {
    type.field("id", &QuestGiversConfig::id);
    type.field("isSubgiver", &QuestGiversConfig::isSubgiver);
    type.field("prefab", &QuestGiversConfig::prefab);
    type.field("questGiverName", &QuestGiversConfig::questGiverName);
    type.field("questGiverSpriteName", &QuestGiversConfig::questGiverSpriteName);
    type.field("uiIconTehlani", &QuestGiversConfig::uiIconTehlani);
    type.field("kovantQuestGiverSpriteName", &QuestGiversConfig::kovantQuestGiverSpriteName);
    type.field("uiIconKovant", &QuestGiversConfig::uiIconKovant);
    type.field("faction", &QuestGiversConfig::faction);
  }
};

struct CampaignChapterConfig : RequirementsConfig {
  std::string id;
  std::string first;  // nodes
  std::string last;
  std::string EndTitle;
  std::string EndBody;
  std::string ForegroundPrefab;
  std::string BackgroundPrefab;
  std::string SeparatorPrefab;
  std::vector<RedeemerObject> ChapterRewards;

  static void describe(auto& type) {
    RequirementsConfig::describe(type);
    type.field("id", &CampaignChapterConfig::id);
    type.field("first", &CampaignChapterConfig::first);
    type.field("last", &CampaignChapterConfig::last);
    type.field("EndTitle", &CampaignChapterConfig::EndTitle);
    type.field("EndBody", &CampaignChapterConfig::EndBody);
    type.field("ForegroundPrefab", &CampaignChapterConfig::ForegroundPrefab);
    type.field("BackgroundPrefab", &CampaignChapterConfig::BackgroundPrefab);
    type.field("SeparatorPrefab", &CampaignChapterConfig::SeparatorPrefab);
    type.field("ChapterRewards", &CampaignChapterConfig::ChapterRewards);
  }
};

// A battle of the campaign.
struct CampaignConfig {
  std::string id;
  std::string next;
  std::string commanderId;  // the enemy's
  std::int32_t commanderLevel = 0;
  std::string combatStateConfig;
  std::string combatStateLostConfig;  // after a defeat
  std::string overrideIcon;
  float nodeOffsetX = 0;
  float nodeOffsetY = 0;
  // Redeemers as text.
  std::string rewardFirstTime;
  std::string reward1Star;
  std::string reward2Star;
  std::string reward3Star;
  std::string rewardReplay;
  std::string rewardDaily;
  std::string loadout;
  std::string layout;
  std::string loadoutTitle;
  std::string loadoutDescription;
  std::string buffs;
  std::string characterText;
  std::string playerLoadout;  // which the player must take
  std::int32_t special = 0;
  std::string wallPainting2D;
  std::string wallPainting3D;
  std::string wallPaintingOffset;
  std::string wallPaintingSize;
  std::string offerTrigger;
  std::int32_t offerTriggerAfterWins = 0;
  std::int32_t offerTriggerAfterLosses = 0;
  std::int32_t tieWins = 0;
  float armyPowerMultiplier = 0;  // 0: 1

  static void describe(auto& type) {
    type.field("id", &CampaignConfig::id);
    type.field("next", &CampaignConfig::next);
    type.field("commanderId", &CampaignConfig::commanderId);
    type.field("commanderLevel", &CampaignConfig::commanderLevel);
    type.field("combatStateConfig", &CampaignConfig::combatStateConfig);
    type.field("combatStateLostConfig", &CampaignConfig::combatStateLostConfig);
    type.field("overrideIcon", &CampaignConfig::overrideIcon);
    type.field("nodeOffsetX", &CampaignConfig::nodeOffsetX);
    type.field("nodeOffsetY", &CampaignConfig::nodeOffsetY);
    type.field("rewardFirstTime", &CampaignConfig::rewardFirstTime);
    type.field("reward1Star", &CampaignConfig::reward1Star);
    type.field("reward2Star", &CampaignConfig::reward2Star);
    type.field("reward3Star", &CampaignConfig::reward3Star);
    type.field("rewardReplay", &CampaignConfig::rewardReplay);
    type.field("rewardDaily", &CampaignConfig::rewardDaily);
    type.field("loadout", &CampaignConfig::loadout);
    type.field("layout", &CampaignConfig::layout);
    type.field("loadoutTitle", &CampaignConfig::loadoutTitle);
    type.field("loadoutDescription", &CampaignConfig::loadoutDescription);
    type.field("buffs", &CampaignConfig::buffs);
    type.field("characterText", &CampaignConfig::characterText);
    type.field("playerLoadout", &CampaignConfig::playerLoadout);
    type.field("special", &CampaignConfig::special);
    type.field("wallPainting2D", &CampaignConfig::wallPainting2D);
    type.field("wallPainting3D", &CampaignConfig::wallPainting3D);
    type.field("wallPaintingOffset", &CampaignConfig::wallPaintingOffset);
    type.field("wallPaintingSize", &CampaignConfig::wallPaintingSize);
    type.field("offerTrigger", &CampaignConfig::offerTrigger);
    type.field("offerTriggerAfterWins", &CampaignConfig::offerTriggerAfterWins);
    type.field("offerTriggerAfterLosses", &CampaignConfig::offerTriggerAfterLosses);
    type.field("tieWins", &CampaignConfig::tieWins);
    type.field("armyPowerMultiplier", &CampaignConfig::armyPowerMultiplier);
  }
};

struct ClanConfig {
  std::string id;
  std::string faction;
  std::string icon;
  std::string color;

  std::string IconPath() const { return "Bundles/UITextures/" + icon; }

  static void describe(auto& type) {
    type.field("id", &ClanConfig::id);
    type.field("faction", &ClanConfig::faction);
    type.field("icon", &ClanConfig::icon);
    type.field("color", &ClanConfig::color);
  }
};

// A resource that is not kept as an item, such as experience.
struct DisplayableResource : DisplayableGood {
  std::string id;
  std::int32_t xpValue = 0;

  std::string_view GetId() const override { return id; }
  ItemRarity GetRarity() const { return ItemRarity::currency; }
  std::int32_t GetXPValue() const { return xpValue; }
  std::string FlavorName() const override;
  std::string FlavorInfo() const override;

  static void describe(auto& type) {
    DisplayableGood::describe(type);
    type.field("id", &DisplayableResource::id);
    type.field("xpValue", &DisplayableResource::xpValue);
  }
};
