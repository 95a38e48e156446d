/*
 * Draws the chat row for a building help request. The request's JSON supplies the player's name,
 * the building and its level, while the invite itself supplies the helps given so far and the
 * maximum. If the rules don't know the building, its name is left empty and no picture is set, but
 * the rest of the row is still filled in.
 */
#include "client/core/data/Dot.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/chat/views/ChatRows.h"
#include "client/social/chat/views/MessageRow.h"
#include "client/social/PlayerNameUtils.h"
#include "client/ui/kit/PlayerFaction.h"

using Hux::Dot;
using Hux::Localizer;

namespace SocialActivity {

// A member's request for help, which speeds up work on a building.
class HelpMessageView : public MessageRow {
 public:
  ElementPtr Render() override {
    // Precondition: the message carries an invite.
    const Hux::Zentro::Invite& invite = *props->message->invite;
    const engine::Json& requestData = invite.data["data"];
    const BuildingConfig* building =
        RulesFacade::Instance().GetBuildingConfig(Dot::String("buildingConfigId", requestData), /*allowInvalid=*/true);
    const auto helps = static_cast<std::int32_t>(invite.acceptedTargets.size());
    const auto maxHelps = invite.GetMaxAccepts();
    auto root = GetComponentRoot();
    auto row =
        root->Add(Prefab("HelpMessageView", "UI/SharedComponents/Chat/HelpMessageWidget", GOP(), Flags::PooledUI));
    row->Add(
        Bind("PlayerNameLabel", GOP().SetLabelText(PlayerNameUtils::UIFormat(Dot::String("playerName", requestData)))));
    row->Add(Bind("MessageLabel", GOP().SetLabelText(Localizer::Substitute(
                                      "ID_ALLIANCE_HELP_LIST_MSG",
                                      {{"number", std::to_string(Dot::Integer("buildingLvl", requestData, 1))},
                                       {"buildingName", building ? building->FlavorName() : ""}}))));
    row->Add(Bind("MessageTime", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(props->message->TS()))));
    // Kept in a variable because the texture is set only for a known building.
    auto picture = GOP();
    if (building) picture.SetTexturePath(PlayerFaction::IconTexturePathForCurrentFaction(building->spriteName));
    row->Add(Bind("ItemSprite", std::move(picture)));
    row->Add(Bind("HelpCountLabel",
                  GOP().SetLabelText(Localizer::Substitute(
                      "ID_BASIC_RATIO", {{"number1", std::to_string(helps)}, {"number2", std::to_string(maxHelps)}}))));
    // With 3 helps out of 5, the bar is filled to 0.6. A maximum below 1 gives 0 instead of a
    // division by zero.
    const float fraction = maxHelps < 1 ? 0 : static_cast<float>(helps) / static_cast<float>(maxHelps);
    row->Add(Bind("ProgressBarBkg", GOP().SetProgressBar(fraction)));
    return root;
  }
};
// The class has no header, so this object is what links the message type "timer_help" to it.
static const ChatRow timerHelp("timer_help", &ChatRow::CreateRow<HelpMessageView>, 110, MessageContext::Invite);

}  // namespace SocialActivity
