/*
 * Describes the tables of Rules that track a player's progress: campaign, clans, the quests of
 * both factions and achievements.
 */
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

void DescribeProgression(engine::Description<Rules>& type) {
  Fields<&Rules::CampaignChapterConfig, &Rules::CampaignConfig, &Rules::ClanConfig, &Rules::QuestsKovant,
         &Rules::QuestsTehlani, &Rules::QuestGivers, &Rules::DisplayableResources, &Rules::Achievements,
         &Rules::AchievementBundles>(type);
}
