// The parts of the chat's Store that handle shouts, which are paid messages to everybody, and gifts from the alliance.

#include "client/core/text/Localizer.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/world/LootUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/commands/PlayerCommands.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/logs/LogManager.h"
#include "client/session/ZindleManager.h"
#include "client/social/chat/ChatStore.h"
#include "client/store/GachaModal.h"
#include "client/store/StoreWindow.h"
#include "client/ui/kit/GenericModal.h"
#include "engine/core/Class.h"
#include "engine/core/Text.h"

using Hux::Localizer;

namespace SocialActivity {

// Asks the player to pay for a shout. Until then, the text stays a draft.
void Store::PrepareShout(const std::shared_ptr<Channel>& channel, const std::string& message,
                         const engine::Json& attributes) {
  // Text made of spaces passes the check for empty input in OnSend, so it is trimmed and tested
  // again before the player is asked to pay.
  const std::string text(engine::Trim(message));
  if (text.empty()) return;
  channel->TextInputAccepter->SaveInput(text);
  // Read once, so the balance is later compared with the same price that the button shows.
  const std::int32_t cost = BalanceDataFacade::Instance().Section(&BalanceData::global_values).ChatShoutCost;
  const std::string& faction = LocalPlayerUtils::Faction();
  const DisplayableGood* pearls =
      RulesFacade::Instance().GetDisplayableGood("res", RedeemerUtil::HARD_CURRENCY_ID, faction);
  // The player answers after this function has returned, so the callback captures copies of the
  // channel pointer, the text and the attributes, not references to the caller's objects.
  GenericModal::Open({.title = "ID_CHAT_SHOUT_PROMPT_TITLE_" + faction,
                      .msg = "ID_CHAT_SHOUT_PROMPT_DESC_" + faction,
                      .leftButtonText = std::to_string(cost),
                      .leftButtonIcon = pearls ? pearls->spriteName : ""},
                     [=](bool isConfirmed) {
                       if (!isConfirmed) return;
                       // A player who can't afford the shout is sent to the store. The draft
                       // stays, so the text needn't be typed again.
                       if (LocalPlayerUtils::hc() < cost) {
                         return StoreWindow::Open(/*debugMode=*/false, StoreTab::Offers);
                       }
                       const auto shout = std::make_shared<Zindle::Player::BuyShout>(text, attributes);
                       // Set before the command is handed over, so that a refusal finds it in
                       // place.
                       shout->onRefused = [channel, text] {  // restores the draft, unless there is a new one
                         if (!channel->TextInputAccepter->SavedInput().empty()) return;
                         channel->TextInputAccepter->SaveInput(text);
                         Instance().Notify();
                       };
                       // The draft is cleared as soon as the command is accepted for sending,
                       // without waiting for the reply. If TryCommand returns false, the draft
                       // remains as it was.
                       if (ZindleManager::TryCommand(shout)) {
                         channel->TextInputAccepter->SaveInput("");
                         Instance().Notify();
                       }
                     });
}

void Store::OnClaimAllGifts(const ClaimAllGiftsClicked&) {
  auto* logs = Hux::Zentro::Hub::Find<LogManager>();
  if (!logs) return;
  // The list in the reply decides whether a window opens, not the flag: if nothing was redeemed,
  // the player sees nothing.
  logs->ClaimAllRewards("reward", [](bool /*isGranted*/, const engine::Json& reply) {
    const auto rewards = engine::ReadRecord<std::vector<RedeemerObject>>(reply["redeemed"], "redeemed");
    if (rewards.empty()) return;
    GachaModal::ShowRewards(WorldShared::LootUtils::CoalesceLootRedeems(rewards, /*includeSource=*/true),
                            Localizer::GetString("ID_UI_GACHASPIN_TITLE"),
                            Localizer::GetString("ID_UI_GACHASPIN_SOURCE_GENERIC"));
  });
}

}  // namespace SocialActivity
