/*
 * Builds the text keys of a challenge from its id in upper case and a suffix, and looks them up
 * for the player's faction. The methods for tags and subcategories only add numbered suffixes and
 * go through GetLocalizedString.
 */
#include "client/rules/data/ChallengeRows.h"

#include <fmt/format.h>

#include "client/rules/data/LocalizerFacade.h"
#include "engine/core/Text.h"

std::string ChallengesConfig::GetLocalizedString(std::string_view suffix) const {
  return LocalizerFacade::GetFactionString(fmt::format("ID_CHALLENGE_{}_{}", engine::ToUpper(id), suffix));
}

std::string ChallengesConfig::GetTagName(std::int32_t tagIndex) const {
  return GetLocalizedString(fmt::format("TAG_NAME_{}", tagIndex + 1));
}
std::string ChallengesConfig::GetTagPointLabel(std::int32_t tagIndex) const {
  return GetLocalizedString(fmt::format("TAG_POINTS_{}", tagIndex + 1));
}
std::string ChallengesConfig::GetTagDescription(std::int32_t tagIndex) const {
  return GetLocalizedString(fmt::format("TAG_DESC_{}", tagIndex + 1));
}
// For the id "hunt", tag 0 and subcategory 1 give the key ID_CHALLENGE_HUNT_SUB_NAME_1_2.
std::string ChallengesConfig::GetSubCategoryName(std::int32_t tagIndex, std::int32_t subIndex) const {
  return GetLocalizedString(fmt::format("SUB_NAME_{}_{}", tagIndex + 1, subIndex + 1));
}
std::string ChallengesConfig::GetSubCategoryPoints(std::int32_t tagIndex, std::int32_t subIndex) const {
  return GetLocalizedString(fmt::format("SUB_POINTS_{}_{}", tagIndex + 1, subIndex + 1));
}
