/*
 * Turns the ids and text keys of progression rows into texts for the player. Achievements and
 * bundles share one path: a key is built from the row's id and a suffix, then looked up with a
 * preference for the faction's own text. Quests store whole keys, while quest givers and resources
 * append a faction or skin suffix themselves. Nothing is cached, so each call looks its text up
 * again.
 */
#include "client/rules/data/ProgressionRows.h"

#include "client/rules/data/LocalizerFacade.h"
#include "client/rules/Factions.h"
#include "engine/core/Text.h"

namespace {

// Only the id is uppercased, so suffixes must be passed in capitals: "builder_1" and "NAME" give
// "ID_ACHIEVEMENT_BUILDER_1_NAME".
std::string AchievementKey(std::string_view id, std::string_view suffix) {
  return fmt::format("ID_ACHIEVEMENT_{}_{}", engine::ToUpper(id), suffix);
}

std::string AchievementText(std::string_view id, std::string_view suffix) {
  return LocalizerFacade::GetFactionString(AchievementKey(id, suffix));
}

// Tags are numbered from 1 in the keys but from 0 in the code: index 0 with "TAG_NAME_" looks up
// "..._TAG_NAME_1".
std::string AchievementTag(std::string_view id, std::string_view stem, int index) {
  return AchievementText(id, fmt::format("{}{}", stem, index + 1));
}

// An empty key means that the row has no such text, so it skips the lookup.
std::string TextOrNone(const std::string& key) { return key.empty() ? "" : LocalizerFacade::GetString(key); }

// Uppercases the finished key, skin suffix included: a skinned "xp" gives
// "ID_DISPLAYABLERESOURCE_XP_NAME_KOVANT" for a Kovant player.
std::string ResourceText(const DisplayableResource& resource, std::string_view kind) {
  return LocalizerFacade::GetString(
      engine::ToUpper(fmt::format("ID_DISPLAYABLERESOURCE_{}_{}{}", resource.id, kind,
                                  resource.skinned ? DisplayableGood::GetSkinSuffix() : std::string_view())));
}

}  // namespace

std::string AchievementConfig::GetLocalizedString(std::string_view suffix) const { return AchievementText(id, suffix); }
std::string AchievementConfig::Name() const { return GetLocalizedString("NAME"); }
std::string AchievementConfig::Type() const { return GetLocalizedString("TYPE"); }
std::string AchievementConfig::Description() const { return GetLocalizedString("DESC"); }
std::string AchievementConfig::GetTagName(int index) const { return AchievementTag(id, "TAG_NAME_", index); }
std::string AchievementConfig::GetTagDescription(int index) const { return AchievementTag(id, "TAG_DESC_", index); }

std::string AchievementBundleConfig::GetLocaKey(std::string_view suffix) const { return AchievementKey(id, suffix); }
std::string AchievementBundleConfig::GetLocalizedString(std::string_view suffix) const {
  return AchievementText(id, suffix);
}
std::string AchievementBundleConfig::Name() const { return GetLocalizedString("NAME"); }
// Stays the key without a faction even when Name() finds a text for the faction.
std::string AchievementBundleConfig::NameKey() const { return GetLocaKey("NAME"); }
std::string AchievementBundleConfig::Type() const { return GetLocalizedString("TYPE"); }
std::string AchievementBundleConfig::Description() const { return GetLocalizedString("DESC"); }
std::string AchievementBundleConfig::LongDescription() const { return GetLocalizedString("LONG_DESC"); }
std::string AchievementBundleConfig::GetTagName(int index) const { return AchievementTag(id, "TAG_NAME_", index); }
std::string AchievementBundleConfig::GetTagDescription(int index) const {
  return AchievementTag(id, "TAG_DESC_", index);
}

std::string QuestsConfig::FlavorName() const { return TextOrNone(displayName); }
std::string QuestsConfig::FlavorSummary() const { return LocalizerFacade::GetString(description); }
std::string QuestsConfig::FlavorIntro() const { return TextOrNone(introDialog); }

std::string QuestGiversConfig::FlavorName() const {
  // The key is not uppercased here, so the suffixes count as written: "ID_ELDER" becomes
  // "ID_ELDER_Kovant". Any faction that is not Kovant gets the other one.
  return LocalizerFacade::GetString(questGiverName +
                                    (Factions::IsKovant(LocalizerFacade::GetFaction()) ? "_Kovant" : "_TEHLANI"));
}

std::string DisplayableResource::FlavorName() const { return ResourceText(*this, "NAME"); }
std::string DisplayableResource::FlavorInfo() const { return ResourceText(*this, "INFO"); }
