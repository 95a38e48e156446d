// The functions of UIUtils.h that depend on the state of the game, such as what the player has unlocked.
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/core/runtime/Debug.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/chat/Message.h"
#include "client/social/chat/PlayerOnlineHelper.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/RequirementUtils.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/widgets/UITextureRef.h"
#include "engine/core/Text.h"
#include "toolkit/text/Label.h"

namespace Hux::UIUtils {

// The color is set in every case, even if the result is false. The local player counts as online
// without asking PlayerOnlineHelper.
bool CanShowOnlineIndicator(const Zentro::Id& uid, bool alwaysShow, Color& color) {
  const bool isLocal = uid == Zentro::Id(LocalPlayerUtils::uid());
  const PlayerOnlineStatus status = isLocal ? PlayerOnlineStatus::Online : PlayerOnlineHelper::GetOnlineStatus(uid);
  switch (status) {
    case PlayerOnlineStatus::Online: color = StyleGuide::green(); return true;
    case PlayerOnlineStatus::Offline: color = StyleGuide::gray(); return true;
    // A status that is neither online nor offline leaves the decision to the caller.
    default: color = StyleGuide::textDarkAlpha70(); return alwaysShow;
  }
}

bool CanShowOnlineIndicator(const SocialActivity::Message& message, bool alwaysShow, Color& color) {
  // A message without a chat item gets the null id, which skips the status lookup and ends like an
  // unknown status: dark text color, and `alwaysShow` as the result.
  const Zentro::Id sender = message.chatItem ? message.chatItem->uid() : Zentro::Id::Null;
  if (sender.Valid()) return CanShowOnlineIndicator(sender, alwaysShow, color);
  color = StyleGuide::textDarkAlpha70();
  return alwaysShow;
}

// The order of the checks decides the result: a disabled feature is locked even if the player has
// unlocked it, and an unlocked one shows no bubble whatever its requirements are.
GuitarPickState GetGuitarPickState(std::string_view unlockId) {
  if (FeatureKillManager::IsFeatureDisabled(unlockId)) return GuitarPickState::Locked;
  if (LocalPlayerUtils::IsUnlocked(unlockId)) return GuitarPickState::None;
  // Matches any id that contains "rental". Only "rental1" asks for the first slot; every other
  // such id asks for the second. Rentals never get as far as the requirements below.
  if (engine::ContainsText(unlockId, "rental")) {
    const bool isRented = unlockId == "rental1" ? ClientCommanderUtils::HasActiveRentalSlot1()
                                                : ClientCommanderUtils::HasActiveRentalSlot2();
    return isRented ? GuitarPickState::None : GuitarPickState::Timer;
  }
  const UnlocksConfig* config = WorldRulesFacade::Instance().GetUnlocksConfig(unlockId);
  if (!config) Debug::LogError(std::string(unlockId) + " has no Requirements config!");
  // An id without a config is logged, then treated as if its requirements were met, so it gives
  // QuestFulfilled rather than Locked.
  const bool canUnlock = !config || RequirementUtils::FulfillsRequirementsAndCosts(*config);
  return canUnlock ? GuitarPickState::QuestFulfilled : GuitarPickState::Locked;
}

void SetCommanderPortrait(std::string_view commanderId, int level, UITextureRef& texture, toolkit::Label& label) {
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  texture.SetBaseTexturePath(config ? PlayerFaction::IconTexturePathForFaction(config->faction, config->spriteName)
                                    : "sql_undefended_01");
  // Without a config the label keeps its old text, which doesn't show because rendering is
  // switched off below.
  if (config) label.SetText(std::to_string(level));
  label.SetRendering(config != nullptr);
}

}  // namespace Hux::UIUtils
