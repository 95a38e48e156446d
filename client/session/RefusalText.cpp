/*
 * Turns a refusal from the backend into words for the player, and can show them in a window. The
 * lookup goes from the most specific text to the most general, and the first match wins.
 */
#include "client/session/RefusalText.h"

#include <algorithm>
#include <utility>

#include "client/core/text/Localizer.h"
#include "client/ui/kit/GenericModal.h"
#include "engine/core/Find.h"

using Hux::Localizer;

static constexpr std::pair<std::string_view, std::string_view> kErrorTexts[] = {
    {"cannot_afford", "ID_CANNOT_AFFORD"},
    {"cannot_move", "ID_MOVE_ARMY_ERROR_cannot_move"},
    {"full", "ID_ALLIANCE_JOIN_ERR_full"},
    {"in_rally", "ID_ALLIANCE_CREATE_ERR_in_rally"},
    {"no_member", "ID_ALLIANCE_JOIN_ERR_no_member"},
    {"no_right", "ID_ALLIANCE_CREATE_ERR_no_right"},
    {"nsf", "ID_UI_NSF_COMMON"},
};

// Tells a code from a readable sentence: a space or a full stop makes it a sentence, so "Das geht
// nicht." is shown as it is, while "badgift" is a code. Empty text counts as a code.
static bool IsErrorCode(std::string_view text) {
  return std::ranges::all_of(text, [](char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
  });
}

std::string RefusalText(const std::string& error, std::string_view idPrefix) {
  const std::string prefixedId = std::string(idPrefix) + error;
  if (Localizer::HasText(prefixedId)) return Localizer::GetString(prefixedId);
  if (Localizer::HasText(error)) return Localizer::GetString(error);
  if (!IsErrorCode(error)) return error;
  const auto* errorText = engine::Find(kErrorTexts, error, &std::pair<std::string_view, std::string_view>::first);
  // A code that is not in the table gets the general text, so the raw code is not shown.
  return Localizer::GetString(errorText ? errorText->second : "ID_ZENTRO_ERROR_UNKNOWN");
}

void ShowRefusal(const std::string& error) {
  GenericModal::OpenSingle("ID_ERROR", Localizer::Substitute("ID_ERROR_WITH_TEXT", "text", RefusalText(error)),
                           "ID_UI_OKAY");
}
