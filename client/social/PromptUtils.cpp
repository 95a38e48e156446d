/*
 * Opens the menus, dialogs and screens that concern other players, and carries out what their
 * buttons ask for. The player menus first collect buttons that suit the situation, then pass them
 * to one shared overload that fetches the profile and opens the menu. Buttons run long after the
 * function that made them has returned, so they carry ids or copies, and the actions check again
 * what may have changed. Chats, profiles and member positions can arrive late, which is why much
 * of the work continues in callbacks.
 */
#include "client/social/PromptUtils.h"

#include <fmt/format.h>

#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "client/kernel/WylLogger.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/progression/tours/LocationInfo.h"
#include "client/progression/tours/TourManager.h"
#include "client/region/BuildingWindow.h"
#include "client/region/data/BuildingData.h"
#include "client/region/windows/PlayerStorageView.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/world/EntityUtils.h"
#include "client/sdk/chat/ChatManager.h"
#include "client/sdk/chat/UserProfileManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/alliance/AllianceInfoPopup.h"
#include "client/social/alliance/AllianceMemberListPopup.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatActions.h"
#include "client/social/chat/ChatPersistanceUtils.h"
#include "client/social/chat/ChatPopup.h"
#include "client/social/chat/ChatStore.h"
#include "client/social/chat/views/BlockUserView.h"
#include "client/social/chat/views/RequestItemPopup.h"
#include "client/social/IconMenu.h"
#include "client/social/PlayerNameUtils.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/NoxModal.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/data/WorldManager.h"

using Hux::Localizer;
using Hux::Zentro::Alliance;
using Hux::Zentro::AllianceMember;
using Hux::Zentro::AllianceRank;
using Hux::Zentro::AlliancesDB;
using Hux::Zentro::AlliancesManager;
using Hux::Zentro::UserProfile;
using Hux::Zentro::UserProfileManager;

// The constructor does the work here: it runs during static initialization and ties the storage
// building to ShowInventoryPopup.
static const BuildingWindow storage(BuildingConfig::STORAGE, GameElement::STORAGE, &PromptUtils::ShowInventoryPopup);

// ---- Player menus

void PromptUtils::ShowPlayerContextMenu(std::int64_t uid, const Properties& props) {
  if (uid == LocalPlayerUtils::uid()) return;
  Buttons buttons = {{"ID_PROFILE", [uid] { ShowPlayerInfoPopup(uid); }}};
  if (props.showChat) buttons.push_back({"ID_CHAT", [uid] { StartPrivateChat(uid); }});
  // Outside AvE mode this is true regardless of the mode's state. In AvE mode there is only
  // somewhere to look while the mode is active.
  const bool hasMap = !props.aveMode || AvEUtils::IsModeActive();
  if (props.showFindOnMap && hasMap && AllianceUtils::IsAlly(uid)) {
    buttons.push_back({"ID_MEMBER_FIND", [uid, props] { CenterOnMember(uid, props); }});
  }
  ShowPlayerContextMenu(uid, std::move(buttons));
}

// Shared last step of the player menus. The menu opens only when the profile arrives, because its
// title needs the name and alliance. Without a profile manager, or after an error, no menu
// appears. The buttons move into the callback, which outlives this call.
void PromptUtils::ShowPlayerContextMenu(std::int64_t uid, Buttons buttons) {
  auto* profiles = Hux::Zentro::Hub::Find<UserProfileManager>();
  if (!profiles) return;
  const auto open = [buttons = std::move(buttons)](const std::string& error,
                                                   const UserProfileManager::Profile& player) {
    if (!error.empty() || !player) return;
    ContextMenuView::Properties menu;
    menu.buttonGroups.push_back({buttons});
    const Alliance* alliance = player->alliance.get();
    ContextMenuView::Open(PlayerNameUtils::UIFormat(player->name),
                          alliance ? AllianceUtils::GetAllianceTagName(*alliance) : "", menu);
  };
  profiles->GetProfile(uid, /*forceRefresh=*/false, open);
}

// Adds the buttons that the local member's rank and entitlements allow. Both ranks must be known,
// otherwise none are added. Suppose member, officer and leader have the values 1, 2 and 3: a
// leader can promote a member, since the next rank, 2, is below 3. For an officer the next rank is
// 3, so the leader may get the button to hand over leadership instead. Members of equal rank can't
// demote or kick each other, and the same comparison rules this out for one's own entry.
static void AddRankButtons(PromptUtils::Buttons& buttons, const AlliancesDB& db, const AllianceMember& own,
                           const AllianceMember& other) {
  const AllianceRank* ownRank = db.GetRank(own.rank);
  const AllianceRank* rank = db.GetRank(other.rank);
  if (!ownRank || !rank) return;
  const std::int64_t uid = other.uid.Value();
  const AllianceRank* nextRank = db.GetNextRank(*rank);
  const AllianceRank* previousRank = db.GetPreviousRank(*rank);
  const bool isBelow = rank->value < ownRank->value;
  if (nextRank && nextRank->value < ownRank->value && own.HasEntitlement("promote")) {
    buttons.push_back({"ID_PROMOTE", [uid, to = nextRank->name] { PromptUtils::PromoteAllianceMember(uid, to); }});
  } else if (own.HasEntitlement("promote") && own.IsOwner() && other.HasEntitlement("become_owner")) {
    // Captures a copy of the whole member, because MakeLeader needs the name as well as the uid
    // after `other` may be gone.
    buttons.push_back({"ID_MAKE_LEADER", [other] { PromptUtils::MakeLeader(other); }});
  }
  if (previousRank && isBelow && own.HasEntitlement("demote")) {
    buttons.push_back({"ID_DEMOTE", [uid, to = previousRank->name] { PromptUtils::DemoteAllianceMember(uid, to); }});
  }
  if (isBelow && own.HasEntitlement("kick")) {
    buttons.push_back({"ID_KICK", [uid] { PromptUtils::KickAllianceMember(uid); }});
  }
}

// Runs `onYes` only if the dialog reports true. The dialog's callback holds its own copy, since
// callers pass temporaries that are gone before the player answers. The question may be a text key
// or finished text.
static void ConfirmThen(const std::string& question, const Hux::Action<>& onYes) {
  GenericModal::Open({.msg = question, .leftButtonText = "ID_YES", .rightButtonText = "ID_NO"}, [onYes](bool isSure) {
    if (isSure) onYes();
  });
}

void PromptUtils::ShowPlayerChatContextMenu(std::int64_t uid, const SocialActivity::Message& message,
                                            const Properties& props) {
  auto* profiles = Hux::Zentro::Hub::Find<UserProfileManager>();
  if (!profiles) return;
  // Either the chat item or the invite must be set: without an item, the name is read from the
  // invite unchecked.
  const auto& item = message.chatItem;  // null for a request to join
  const std::string name = item ? item->name : message.invite->senderName;
  // The profile is needed before the buttons are complete, because whether the player can be
  // invited depends on it. The callback takes `item` and `name` by value, as `message` may no
  // longer exist when it runs.
  profiles->GetProfile(
      uid, /*forceRefresh=*/false,
      [uid, props, item, name](const std::string& error, const UserProfileManager::Profile& player) {
        if (!error.empty() || !player) return;
        Buttons buttons = {{"ID_PROFILE", [uid] { ShowPlayerInfoPopup(uid); }}};
        if (props.showChat) buttons.push_back({"ID_CHAT", [uid] { StartPrivateChat(uid); }});
        if (AllianceUtils::IsAlly(uid)) buttons.push_back({"ID_MEMBER_FIND", [uid] { CenterOnMember(uid, {}); }});
        if (BlockUserView::CanBlock(uid)) {
          buttons.push_back({"ID_BLOCK", [uid, name] { BlockUserView::Open(uid, name); }});
        }
        if (item) {
          buttons.push_back({"ID_REPORT", [item] { Hux::Zentro::Hub::Instance()->ChatManager->Report(*item); }});
        }
        if (AllianceUtils::CanLocalPlayerInvite(*player)) {
          buttons.push_back({"ID_INVITE", [player] { AllianceUtils::InvitePlayer(*player); }});
        }
        ShowPlayerContextMenu(uid, std::move(buttons));
      });
}

void PromptUtils::ShowPlayerAllianceListContextMenu(std::int64_t uid) {
  Buttons buttons = {{"ID_PROFILE", [uid] { ShowPlayerInfoPopup(uid); }},
                     {"ID_CHAT", [uid] { StartPrivateChat(uid); }}};
  // Holding the alliance in this scope keeps it alive while the raw member pointers are in use.
  // Without an alliance, or if either player isn't in it, the menu has just the profile and chat
  // buttons.
  if (const auto alliance = AllianceUtils::GetLocalAlliance()) {
    const AllianceMember* localMember = alliance->GetLocalMember().get();
    const AllianceMember* otherMember = AllianceUtils::GetMember(*alliance, uid);
    if (localMember && otherMember) {
      if (localMember != otherMember) buttons.push_back({"ID_MEMBER_FIND", [uid] { CenterOnMember(uid, {}); }});
      AddRankButtons(buttons, AlliancesManager::Instance()->DB, *localMember, *otherMember);
    }
  }
  ShowPlayerContextMenu(uid, std::move(buttons));
}

// ---- Ranks

// Shows the text for this error if there is one, otherwise `text`.
static void ShowRankError(const std::string& text, const std::string& error) {
  // An empty error means success, so callers can pass on every reply without checking it.
  if (error.empty()) return;
  constexpr engine::Color kOrange(1, 0.5f, 0, 1);
  // For example, the error "busy" after a kick looks for ID_ALLIANCE_KICK_ERR_busy and falls back
  // to ID_ALLIANCE_KICK_ERR.
  const std::string textOfError = text + "_" + error;
  AudioError::Play();
  FloatingTextManager::SpawnTextUI(Localizer::HasString(textOfError) ? textOfError : text, kOrange);
}

void PromptUtils::MakeLeader(const AllianceMember& member) {
  // UIFormat closes the tags in the name, so they can't style the rest of the question: "[b]Ann"
  // becomes "[b]Ann[-][/b]".
  const std::string question =
      Localizer::Substitute("ID_ALLIANCE_MAKE_LEADER_CONFIRM", "name", PlayerNameUtils::UIFormat(member.name));
  ConfirmThen(question, [uid = member.uid] {
    AlliancesManager::Instance()->AssignOwner(uid, [](const std::string& error, const std::string&, const auto&) {
      ShowRankError("ID_ALLIANCE_MAKE_LEADER_ERR", error);
    });
  });
}

// Takes effect without a question, as does a demotion, unlike a kick or a new leader. `rank` is
// the name of the target rank, which AddRankButtons has chosen.
void PromptUtils::PromoteAllianceMember(std::int64_t uid, std::string_view rank) {
  AlliancesManager::Instance()->PromoteMember(uid, rank, {});
}

void PromptUtils::DemoteAllianceMember(std::int64_t uid, std::string_view rank) {
  AlliancesManager::Instance()->DemoteMember(uid, rank, {});
}

void PromptUtils::KickAllianceMember(std::int64_t uid) {
  // Looks the member up again instead of relying on the menu, which may have been open for a
  // while.
  const auto alliance = AllianceUtils::GetLocalAlliance();
  const AllianceMember* member = alliance ? AllianceUtils::GetMember(*alliance, uid) : nullptr;
  const auto context = WorldManager::PrimaryContinentContext();
  if (!member) return;  // they left while the menu was open
  // A member was found, so `alliance` can't be null here. Without a map context the rally check is
  // skipped and the question follows directly.
  if (context && !AllianceUtils::CanLeaveAlliance(*context, *alliance, member)) {
    return GenericModal::Open(
        {.title = "ID_ERROR", .msg = "ID_ALLIANCE_KICKMEMBER_IN_RALLIES", .leftButtonText = "ID_UI_OKAY"});
  }
  ConfirmThen("ID_ALLIANCE_KICKMEMBER_CONFIRM", [uid] {
    AlliancesManager::Instance()->KickMember(uid, [](const std::string& error, const std::string&, const auto&) {
      ShowRankError("ID_ALLIANCE_KICK_ERR", error);
    });
  });
}

// ---- Private chat

void PromptUtils::StartPrivateChat(std::int64_t uid) {
  auto& log = WylCommon::WylLogger::GetLogger<PromptUtils>();
  const std::int64_t me = LocalPlayerUtils::uid();
  if (uid == me) return log.Error("Trying to open chat with themselves, uid= {0}", uid);
  auto* chat = Hux::Zentro::Hub::Find<Hux::Zentro::ChatManager>();
  if (!chat) return log.Error("StartPrivateChat ChatManager == null, uid= {0}", uid);
  // The room name is derived from the two uids, so it is available before the channel has been
  // created.
  ChatPersistanceUtils::Instance().Show(chat->GetPrivateRoomName(uid, me));
  NoxModal::CloseAll();  // now, because the player may have opened another dialog when the reply arrives
  chat->CreatePrivateChannel({uid, me}, &PromptUtils::OnPrivateChannelReady);
}

// Continues StartPrivateChat once the channel exists. The old conversation is deselected first,
// then the popup is opened if needed, and private mode is selected before the channel. Only the
// topmost popup is checked, so a chat beneath another popup doesn't count as open.
void PromptUtils::OnPrivateChannelReady(const std::string& channelId) {
  SocialActivity::Store::Instance().DeselectConversation();
  const auto topPopup = Hux::WindowManager::Instance()->Peek(QueltWindowLayer::Popup());
  if (!topPopup || topPopup->name != ChatPopup::NAME) ChatPopup::Open();
  ReactiveViewLayer::Dispatcher::Dispatch(SocialActivity::SelectModeAction{SocialActivity::ModeType::PRIVATE});
  ReactiveViewLayer::Dispatcher::Dispatch(SocialActivity::SelectChannelAction{channelId});
}

void PromptUtils::BlockChatUser(std::int64_t uid, const std::string& playerName) {
  BlockUserView::Open(uid, playerName);
}

void PromptUtils::ReportChatMessage(const SocialActivity::Message& message) {
  // Requests to join have no chat item, so there is nothing to report for them.
  if (message.chatItem) Hux::Zentro::Hub::Instance()->ChatManager->Report(*message.chatItem);
}

// ---- Finding players

HexPos PromptUtils::GetMemberPos(std::int64_t uid) {
  // A missing map context and an unknown home base both give Invalid, so callers need just one
  // check.
  const auto context = WorldManager::PrimaryContinentContext();
  if (!context) return HexPos::Invalid;
  const auto base = WorldShared::EntityUtils::GetHomeBase(*context, uid);
  return base ? base->pos.next : HexPos::Invalid;
}

// Moves the camera to a member on the islands. Members of another squad are on another map, which is opened first.
static void CenterOnRaider(std::int64_t uid) {
  const auto state = AvEStore::Instance().GetState();
  const auto instance = state->InstanceData;
  const auto* participantHere = instance ? AvEUtils::GetParticipant(std::as_const(*instance), uid) : nullptr;
  const auto* participant = state->AvEData ? AvEUtils::GetParticipant(*state->AvEData, uid) : nullptr;
  // Past this check, a member who isn't in the current instance must have been found in the
  // overall data, so `participant` can be used below without another test. Dialogs stay open if
  // the member is in neither.
  if (!participantHere && !participant) return;
  NoxModal::CloseAll();
  if (participantHere) return ReactiveViewLayer::Dispatcher::Dispatch(CenterOnAvEHex{participantHere->pos});
  LocationInfo location;
  location.itemType = LocationInfo::ItemType::AvEPos;
  location.instance = HexPos::Invalid;  // wherever the member is once that map has opened
  location.instanceId = participant->instanceId;
  location.uid = uid;
  TourManager::Instance().GoThere(location);
}

void PromptUtils::CenterOnMember(std::int64_t uid, const Properties& props) {
  if (props.aveMode) return CenterOnRaider(uid);
  const HexPos hex = GetMemberPos(uid);
  if (hex == HexPos::Invalid) {
    // The retry passes `fetch = false`, so a base that is still unknown after the update ends the
    // search instead of fetching again and again.
    if (props.fetch) AllianceUtils::FetchAllianceMembers([uid] { CenterOnMember(uid, {.fetch = false}); });
    return;
  }
  LocationInfo location;
  location.itemType = LocationInfo::ItemType::WorldPos;
  location.instance = hex;
  // Popups close only once a position is known, so a failed search leaves the player's screens as
  // they were.
  NoxPopup::CloseAllPopups();
  TourManager::Instance().GoThere(location);
}

// ---- Screens

// Opens a separate window for each player, so that several profiles can be open on top of each other.
void PromptUtils::ShowPlayerInfoPopup(std::int64_t uid) {
  NoxModal::CloseAll();
  const auto info = std::make_shared<Hux::WindowInitInfo>();
  // The uid makes the source name differ between players: uid 42 gives "PlayerInfo_42".
  info->sourceName = fmt::format("PlayerInfo_{}", uid);
  info->data = uid;
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), "PlayerInfoPopup", info);
}

void PromptUtils::ShowAllianceInfoPopup(std::int64_t aid, const Hux::Action<>& onClosed) {
  const auto topPopup = Hux::WindowManager::Instance()->Peek(QueltWindowLayer::Popup());
  // Unlike profiles, alliance popups don't stack directly on each other. If one is on top, the
  // call does nothing, even for another alliance, and `onClosed` isn't called.
  if (topPopup && topPopup->name == "AllianceInfoPopup") return;
  const auto info = std::make_shared<AllianceInfoPopup::InitInfo>();
  info->sourceName = fmt::format("AllianceInfo_{}", aid);
  info->aid = aid;
  info->confirmationCallback = onClosed;
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), "AllianceInfoPopup", info);
}

void PromptUtils::ShowAllianceMemberList(const Alliance& alliance) { AllianceMemberListPopup::Open(alliance); }

void PromptUtils::ShowItemRequestPopup(const Hux::Action<>& onRequested) { RequestItemPopup::Open({onRequested}); }

void PromptUtils::ShowIconMenu(const std::vector<std::string>& icons, const Hux::Action<int>& onChosen) {
  // An empty list of colors leaves the icons without a tint.
  ShowIconMenu(icons, {}, onChosen);
}

// `onChosen` also runs when the player closes the menu without choosing, with -1, so check the
// index before using it.
void PromptUtils::ShowIconMenu(const std::vector<std::string>& icons, const std::vector<engine::Color>& colors,
                               const Hux::Action<int>& onChosen) {
  IconMenu::Open({.iconList = icons, .iconColors = colors, .confirmationCallback = onChosen});
}

// Its signature must suit BuildingWindow, because `storage` passes this function to it. The
// building goes on to the view as its argument.
void PromptUtils::ShowInventoryPopup(const std::shared_ptr<BuildingData>& building) {
  ReactPopup::Open<PlayerStorageView>("PlayerStoragePopup", "", HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal,
                                      {}, building);
}
