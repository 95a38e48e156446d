#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/roots/Parts.h"
#include "engine/core/Class.h"

void DescribeProgression(engine::Description<Rules>& type) {
  type.field("CampaignChapterConfig", &Rules::CampaignChapterConfig);
  type.field("CampaignConfig", &Rules::CampaignConfig);
  type.field("ClanConfig", &Rules::ClanConfig);
  type.field("QuestsKovant", &Rules::QuestsKovant);
  type.field("QuestsTehlani", &Rules::QuestsTehlani);
  type.field("QuestGivers", &Rules::QuestGivers);
  type.field("DisplayableResources", &Rules::DisplayableResources);
  type.field("Achievements", &Rules::Achievements);
  type.field("AchievementBundles", &Rules::AchievementBundles);
}
