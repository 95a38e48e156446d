/*
 * Defines the rows of the progression tables: achievements, quests and their givers, campaign
 * chapters and battles, clans, and resources for display. They are plain values that a reader
 * fills through each struct's `describe`, which lists the fields. Fields that a table leaves out
 * keep the defaults given here, so a default has to mean "not set" or "none". The text methods
 * build or pass on a key and look it up at each call, so their result follows the localizer's
 * current state rather than the row alone.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/RequirementsConfig.h"

// A goal that is reached when one stat of the player gets to a threshold. It holds no text of its
// own: all its texts come from keys built from `id`, so renaming an id also moves the keys of its
// name, type, description and tags.
struct AchievementConfig {
  std::string id;
  std::string faction;
  std::string stat;  // the player's stat that must reach `threshold`
  std::string giverId;
  std::string subgiverId;
  std::string keyArtTag;
  std::int32_t threshold = 0;
  // Read through RedeemerObject's own `describe`, so an entry may use the long field names or the
  // short ones, such as "quantity" or "q".
  std::vector<RedeemerObject> prizes;

  // The subgiver takes precedence, and an empty one falls back to the giver: with giverId "elder"
  // and no subgiver the result is "elder". The reference points into this row, so it must not
  // outlive the row or a change of the field.
  const std::string& GetSpecificGiverId() const { return subgiverId.empty() ? giverId : subgiverId; }
  std::string GetLocalizedString(std::string_view suffix) const;  // prefers the text for the player's faction
  std::string Name() const;
  std::string Type() const;
  std::string Description() const;
  std::string GetTagName(int index) const;  // `index` starts at 0
  std::string GetTagDescription(int index) const;

  // Pairs the fields with their names in the data. A new field has to be added here as well, or it
  // keeps its default.
  static void describe(auto& type) {
    Fields<&AchievementConfig::id, &AchievementConfig::faction, &AchievementConfig::stat, &AchievementConfig::giverId,
           &AchievementConfig::subgiverId, &AchievementConfig::keyArtTag, &AchievementConfig::threshold,
           &AchievementConfig::prizes>(type);
  }
};

// Achievements that belong together.
struct AchievementBundleConfig {
  std::string id;
  std::string faction;
  std::string giverId;
  std::string subgiverId;
  // Bundles have one picture for each faction, where a single achievement has one tag.
  std::string keyArtTehlani;
  std::string keyArtKovant;
  std::vector<RedeemerObject> prizes;
  std::int32_t duration = 0;  // time limit in seconds; 0: none
  std::vector<std::string> subAchievements;
  bool sequence = false;  // the achievements must be completed in order
  bool blockEvents = false;

  const std::string& GetSpecificGiverId() const { return subgiverId.empty() ? giverId : subgiverId; }
  // Returns the key itself, without a lookup and without a faction, for callers that need the key
  // rather than the text.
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
    Fields<&AchievementBundleConfig::id, &AchievementBundleConfig::faction, &AchievementBundleConfig::giverId,
           &AchievementBundleConfig::subgiverId, &AchievementBundleConfig::keyArtTehlani,
           &AchievementBundleConfig::keyArtKovant, &AchievementBundleConfig::prizes, &AchievementBundleConfig::duration,
           &AchievementBundleConfig::subAchievements, &AchievementBundleConfig::sequence,
           &AchievementBundleConfig::blockEvents>(type);
  }
};

// Unlike achievements, a quest does not derive its text keys from its id, so several quests can
// share a text.
struct QuestsConfig {
  static constexpr std::string_view NO_PREREQ = "-1";

  std::string id;
  std::string subgiverId;
  // The list holds quest ids, as `altPrereq` does.
  std::vector<std::string> prereq;     // quests that must be completed first
  std::vector<std::string> altPrereq;  // alternative to `prereq`: quests that are also sufficient
  std::vector<std::string> subQuests;
  std::string twinQuest;  // quest that is completed together with this one
  // These three are keys for the localizer, not texts. FlavorName() and FlavorIntro() return an
  // empty string for an empty key, while FlavorSummary() passes `description` on unchecked.
  std::string displayName;
  std::string description;
  std::string introDialog;
  std::string type;
  std::vector<std::string> items;
  std::vector<std::string> overrideItemIcons;
  std::vector<std::string> requiredStatus;  // tutorial status that the quest requires
  // Runs parallel to `items`: the amount at index 1 belongs to the item at index 1, so both lists
  // must be edited together.
  std::vector<std::int32_t> itemCount;      // amount of each item
  std::vector<RedeemerObject> rewardRedeemers;
  std::string giverId;
  bool onNueIsland = false;  // true: only offered until the tutorial's island is complete; false: only afterwards
  bool closeOnComplete = false;

  const std::string& GetSpecificGiverId() const { return subgiverId.empty() ? giverId : subgiverId; }
  std::string FlavorName() const;
  std::string FlavorSummary() const;
  std::string FlavorIntro() const;

  static void describe(auto& type) {
    Fields<&QuestsConfig::id, &QuestsConfig::subgiverId, &QuestsConfig::prereq, &QuestsConfig::altPrereq,
           &QuestsConfig::subQuests, &QuestsConfig::twinQuest, &QuestsConfig::displayName, &QuestsConfig::description,
           &QuestsConfig::introDialog, &QuestsConfig::type, &QuestsConfig::items, &QuestsConfig::overrideItemIcons,
           &QuestsConfig::requiredStatus, &QuestsConfig::itemCount, &QuestsConfig::rewardRedeemers,
           &QuestsConfig::giverId, &QuestsConfig::onNueIsland, &QuestsConfig::closeOnComplete>(type);
  }
};

// A character who hands out quests, or a subgiver. The looks are stored once for each faction, but
// the name is stored once and gets its faction when it is looked up.
struct QuestGiversConfig {
  std::string id;
  bool isSubgiver = false;
  std::string prefab;
  // Only the stem of a key. FlavorName() appends a suffix for the faction that the localizer
  // reports, not for the `faction` field below, so a text is needed for both: "ID_ELDER" leads to
  // "ID_ELDER_Kovant" or "ID_ELDER_TEHLANI".
  std::string questGiverName;
  std::string questGiverSpriteName;
  std::string uiIconTehlani;
  std::string kovantQuestGiverSpriteName;
  std::string uiIconKovant;
  std::string faction;

  std::string FlavorName() const;

  static void describe(auto& type) {
    Fields<&QuestGiversConfig::id, &QuestGiversConfig::isSubgiver, &QuestGiversConfig::prefab,
           &QuestGiversConfig::questGiverName, &QuestGiversConfig::questGiverSpriteName,
           &QuestGiversConfig::uiIconTehlani, &QuestGiversConfig::kovantQuestGiverSpriteName,
           &QuestGiversConfig::uiIconKovant, &QuestGiversConfig::faction>(type);
  }
};

// A stretch of the campaign between two nodes. Its base adds what the home base must have reached,
// and what has to be spent, before the chapter opens.
struct CampaignChapterConfig : RequirementsConfig {
  std::string id;
  std::string first;  // id of the first node
  std::string last;   // id of the last node
  std::string EndTitle;
  std::string EndBody;
  std::string ForegroundPrefab;
  std::string BackgroundPrefab;
  std::string SeparatorPrefab;
  // Already parsed into entries, unlike the rewards of a CampaignConfig, which are kept as text.
  std::vector<RedeemerObject> ChapterRewards;

  static void describe(auto& type) {
    // This `describe` hides the one of the base, so the base's must be called explicitly, or the
    // chapter's requirements would stay at their defaults and ask for nothing.
    RequirementsConfig::describe(type);
    Fields<&CampaignChapterConfig::id, &CampaignChapterConfig::first, &CampaignChapterConfig::last,
           &CampaignChapterConfig::EndTitle, &CampaignChapterConfig::EndBody, &CampaignChapterConfig::ForegroundPrefab,
           &CampaignChapterConfig::BackgroundPrefab, &CampaignChapterConfig::SeparatorPrefab,
           &CampaignChapterConfig::ChapterRewards>(type);
  }
};

// A battle of the campaign.
struct CampaignConfig {
  std::string id;
  std::string next;
  std::string commanderId;  // the enemy's
  std::int32_t commanderLevel = 0;
  std::string combatStateConfig;
  std::string combatStateLostConfig;  // used after a defeat
  std::string overrideIcon;
  float nodeOffsetX = 0;
  float nodeOffsetY = 0;
  // The rewards are redeemer strings.
  std::string rewardFirstTime;
  // RedeemerObject::FromRedeemerString turns such a text into entries: "inv:sc:100" is 100 of
  // "sc". A mistake in it does not show when the row is read, only when the text is parsed, where
  // a quantity that is not a number throws.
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
  std::string playerLoadout;  // army that the player must use
  std::int32_t special = 0;   // 1: a boss
  std::string wallPainting2D;
  std::string wallPainting3D;
  std::string wallPaintingOffset;
  std::string wallPaintingSize;
  std::string offerTrigger;
  std::int32_t offerTriggerAfterWins = 0;
  std::int32_t offerTriggerAfterLosses = 0;
  std::int32_t tieWins = 0;       // 1: a tie counts as a victory
  float armyPowerMultiplier = 0;  // 0 counts as 1

  static void describe(auto& type) {
    Fields<&CampaignConfig::id, &CampaignConfig::next, &CampaignConfig::commanderId, &CampaignConfig::commanderLevel,
           &CampaignConfig::combatStateConfig, &CampaignConfig::combatStateLostConfig, &CampaignConfig::overrideIcon,
           &CampaignConfig::nodeOffsetX, &CampaignConfig::nodeOffsetY, &CampaignConfig::rewardFirstTime,
           &CampaignConfig::reward1Star, &CampaignConfig::reward2Star, &CampaignConfig::reward3Star,
           &CampaignConfig::rewardReplay, &CampaignConfig::rewardDaily, &CampaignConfig::loadout,
           &CampaignConfig::layout, &CampaignConfig::loadoutTitle, &CampaignConfig::loadoutDescription,
           &CampaignConfig::buffs, &CampaignConfig::characterText, &CampaignConfig::playerLoadout,
           &CampaignConfig::special, &CampaignConfig::wallPainting2D, &CampaignConfig::wallPainting3D,
           &CampaignConfig::wallPaintingOffset, &CampaignConfig::wallPaintingSize, &CampaignConfig::offerTrigger,
           &CampaignConfig::offerTriggerAfterWins, &CampaignConfig::offerTriggerAfterLosses, &CampaignConfig::tieWins,
           &CampaignConfig::armyPowerMultiplier>(type);
  }
};

struct ClanConfig {
  std::string id;
  std::string faction;
  std::string icon;
  std::string color;

  // `icon` is a bare name without a folder: "wolf" gives "Bundles/UITextures/wolf".
  std::string IconPath() const { return "Bundles/UITextures/" + icon; }

  static void describe(auto& type) {
    Fields<&ClanConfig::id, &ClanConfig::faction, &ClanConfig::icon, &ClanConfig::color>(type);
  }
};

// A resource that is not kept as an item, such as experience.
struct DisplayableResource : DisplayableGood {
  std::string id;
  std::int32_t xpValue = 0;

  // The view points into `id`, so it is valid only while the row exists and its id is unchanged.
  std::string_view GetId() const override { return id; }
  // Fixed by the code instead of the table: a resource has no rarity field of its own.
  ItemRarity GetRarity() const { return ItemRarity::currency; }
  std::int32_t GetXPValue() const { return xpValue; }
  std::string FlavorName() const override;
  std::string FlavorInfo() const override;

  static void describe(auto& type) {
    // Reads the fields shared by all displayable goods, such as `skinned`, on which the text keys
    // depend.
    DisplayableGood::describe(type);
    Fields<&DisplayableResource::id, &DisplayableResource::xpValue>(type);
  }
};
