/*
 * Answers questions about alliances, mostly the local player's, and starts the requests and
 * dialogs that concern them. The own alliance is read from the DB of AlliancesManager at each
 * call, so answers may change between two calls. Requests finish in callbacks: JoinAlliance
 * fetches details, asks before a switch, and ends in OnAllianceJoined, which refreshes the
 * members' entities and informs the views through the Dispatcher. Sharing a battle looks up the
 * enemy's name first, then prompts for a text and sends it. JoinAlliance and ShareCombat block
 * input while they wait for the data their dialogs need.
 */
#include "client/social/AllianceUtils.h"

#include <algorithm>

#include "client/combat/reports/log/CombatLogData.h"
#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/progression/campaign/map/CampaignAllianceMembers.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/RallyUtils.h"
#include "client/sdk/chat/UserProfileManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/alliance/AllianceActions.h"
#include "client/social/AllianceBadge.h"
#include "client/social/chat/ChatActions.h"
#include "client/social/chat/ChatPersistanceUtils.h"
#include "client/social/chat/InviteManager.h"
#include "client/social/chat/Utils.h"
#include "client/social/PlayerNameUtils.h"
#include "client/ui/kit/GenericInputModal.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ReactModal.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/blockers/BusyBlockerManager.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Saturate.h"
#include "toolkit/text/Markup.h"

using Hux::Dot;
using Hux::Localizer;
using Hux::Zentro::Alliance;
using Hux::Zentro::AllianceMember;
using Hux::Zentro::AlliancesDB;
using Hux::Zentro::AlliancesManager;
using Hux::Zentro::Hub;
using Hux::Zentro::UserProfile;
using Hux::Zentro::UserProfileManager;
using ReactiveViewLayer::Dispatcher;

// Raised by GetAlliance for cached and fetched alliances alike, before the caller's own callback.
// A failed request does not raise it.
Hux::Action<const std::shared_ptr<Alliance>&> AllianceUtils::OnAllianceDetails;

namespace {

// The pointer is borrowed from the DB, so use it at once and do not store it. GetLocalAlliance
// returns shared ownership for code that holds on to the alliance.
const Alliance* LocalAlliance() {
  const AlliancesManager* alliances = AlliancesManager::Instance();
  return alliances ? alliances->DB.currentAlliance.get() : nullptr;
}

std::int32_t MinLevel() { return BalanceDataFacade::Instance().Section(&BalanceData::alliance).MinSHLvlToJoin; }

}  // namespace

// ---- Own alliance, and its members

std::shared_ptr<Alliance> AllianceUtils::GetLocalAlliance() {
  const AlliancesManager* alliances = AlliancesManager::Instance();
  return alliances ? alliances->DB.currentAlliance : nullptr;
}

// 0 means no alliance. CanJoinAlliance and NotifyJoined depend on real ids being positive.
std::int64_t AllianceUtils::LocalAID() {
  const Alliance* alliance = LocalAlliance();
  return alliance ? alliance->aid.Value() : 0;
}

// The local player is an ally too if the member list contains them. Without an alliance nobody is,
// and uid 0 is refused before the lookup.
bool AllianceUtils::IsAlly(std::int64_t uid) {
  const Alliance* alliance = LocalAlliance();
  return alliance && uid != 0 && alliance->GetMember(uid);
}

// The result belongs to the alliance and is valid only while the alliance keeps that member. It is
// null for uid 0.
const AllianceMember* AllianceUtils::GetMember(const Alliance& alliance, std::int64_t uid) {
  return uid == 0 ? nullptr : alliance.GetMember(uid).get();
}

const AllianceMember* AllianceUtils::GetLeader(const Alliance& alliance) {
  return engine::FindIf(alliance.members(), [](const auto& member) { return member->IsOwner(); }).get();
}

// Leaves out the local player, and is empty without an alliance. The result shares ownership of
// the members, so it stays usable if the alliance changes.
std::vector<std::shared_ptr<AllianceMember>> AllianceUtils::GetOtherMembersWithTrialsProgressAt(
    const std::string& nid) {
  std::vector<std::shared_ptr<AllianceMember>> members;
  const Alliance* alliance = LocalAlliance();
  if (!alliance) return members;
  for (const auto& member : alliance->members()) {
    if (!member->IsLocal() && CampaignAllianceMembers::GetNid(*member) == nid) members.push_back(member);
  }
  return members;
}

// A uid that is not a member has no entitlements, so the answer is false rather than an error.
bool AllianceUtils::HasEntitlement(std::int64_t uid, const Alliance& alliance, std::string_view entitlement) {
  const AllianceMember* member = GetMember(alliance, uid);
  return member && member->HasEntitlement(entitlement);
}

// Judged by an entitlement and not by the rank's name, so the answer follows whichever ranks are
// granted the officers' chat.
bool AllianceUtils::IsOfficerOrHigher() {
  const Alliance* alliance = LocalAlliance();
  return alliance && HasEntitlement(LocalPlayerUtils::uid(), *alliance, "officers_chat");
}

// The rank becomes part of a text key: "owner" gives ID_ALLIANCE_RANK_owner. A new rank therefore
// needs a text of its own. Null gives an empty string.
std::string AllianceUtils::GetAllianceRank(const AllianceMember* member) {
  return member ? Localizer::GetString("ID_ALLIANCE_RANK_" + member->rank) : "";
}

std::string AllianceUtils::GetAllianceRankByUid(std::int64_t uid, const Alliance& alliance) {
  return GetAllianceRank(GetMember(alliance, uid));
}

// ---- Level and scores

std::int32_t AllianceUtils::GetAllianceXP(const Alliance& alliance) {
  // Amounts can exceed 32 bits; saturating keeps a huge one at the limit instead of letting it
  // wrap to a negative XP.
  return engine::Saturate<std::int32_t>(static_cast<double>(alliance.resourcesStatus.GetAmount("xp")));
}

const AllianceConfig* AllianceUtils::GetAllianceConfig(const Alliance& alliance) {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  // The check for an empty table comes before the lookup by XP. Callers must expect null: GetLevel
  // then falls back to level 1, and CanClaimElderspire to false.
  return rules.worldRules->AllianceConfig.empty() ? nullptr : rules.GetAllianceConfigForXP(GetAllianceXP(alliance));
}

std::int32_t AllianceUtils::GetLevel(const Alliance& alliance) {
  const AllianceConfig* config = GetAllianceConfig(alliance);
  // The level is the number in the config's id, so the ids in this table must stay numeric.
  return config ? Dot::Integer("", config->id, 1) : 1;
}

std::int32_t AllianceUtils::GetChaseScore(const Alliance& alliance) { return alliance.GetAggregateStatInt("pcs", 1); }

std::int32_t AllianceUtils::GetMinJoinRequirement(const Alliance& alliance, std::string_view stat) {
  // Requirements are stored under a prefix, so callers pass the bare name of the stat: "x" is
  // looked up as "gamestats.x".
  return Dot::Integer("", alliance.GetMemberJoinRequirement("gamestats." + std::string(stat)));
}

std::int64_t AllianceUtils::GetLocalAllianceAVECurrency() {
  const Alliance* alliance = LocalAlliance();
  return alliance ? alliance->resourcesStatus.GetAmount("avec") : 0;
}

std::int32_t AllianceUtils::GetNumFreeEdits(const Alliance& alliance) {
  return Dot::Integer("numFreeEdits", alliance.data);
}

// ---- Names and badges

std::string AllianceUtils::GetAllianceTagName(const Alliance& alliance) {
  // Tag "ABC" and name "Wolves" give "[ABC] Wolves".
  return "[" + alliance.tag + "] " + alliance.name;
}

std::string AllianceUtils::GetPlayerNameWithTag(const WorldShared::EntityData& entity) {
  // An empty name is replaced by a fixed text, so that the caller has something to display. A
  // missing tag is only logged, and the name is still built without it.
  if (entity.playerName.empty()) {
    engine::log::Error("Player name not does not exist for entity eid= {}", entity.eid);
    return "ERROR 451";
  }
  if (entity.allianceTag.empty() && entity.aid != 0) {
    engine::log::Error("Entity has no alliance tag eid= {} aid= {}", entity.eid, entity.aid);
  }
  return PlayerNameUtils::BuildName(entity.allianceTag, entity.playerName);
}

std::int32_t AllianceUtils::GetAllianceBadgeId(const Alliance& alliance) {
  return Dot::Integer("badge", alliance.data);
}

// Adds a badge without looking for an existing one, so a second call on the same parent would
// stack two. Use AddOrUpdateAllianceBadge where a badge may be there already.
void AllianceUtils::AddAllianceBadge(const Alliance& alliance, toolkit::Widget& parent) {
  AllianceBadge::Create(parent, GetAllianceBadgeId(alliance));
}

void AllianceUtils::AddOrUpdateAllianceBadge(const Alliance& alliance, toolkit::Widget& parent) {
  AddOrUpdateAllianceBadge(GetAllianceBadgeId(alliance), parent);
}

void AllianceUtils::AddOrUpdateAllianceBadge(std::int32_t badgeId, toolkit::Widget& parent) {
  // Finds inactive badges too, which avoids a duplicate. The update does not activate them, so a
  // hidden badge stays hidden.
  if (auto* badge = parent.Owner().GetInChildren<AllianceBadge>(engine::Inactive::Included)) {
    return badge->SetId(&parent, badgeId);
  }
  AllianceBadge::Create(parent, badgeId);
}

void AllianceUtils::RemoveAllianceBadge(const toolkit::Widget& parent) { AllianceBadge::Remove(parent); }

// ---- Details of any alliance

void AllianceUtils::GetAlliance(std::int64_t aid, Hux::Action<const std::shared_ptr<Alliance>&> callback) {
  AlliancesManager* alliances = AlliancesManager::Instance();
  if (!alliances) return;
  // Shared by the cached and the fetched path, so that both notify the listeners first and the
  // caller second.
  const auto onDetails = [callback = std::move(callback)](const std::shared_ptr<Alliance>& alliance) {
    engine::NotifyAll("AllianceUtils.OnAllianceDetails", OnAllianceDetails, alliance);
    if (callback) callback(alliance);
  };
  // With a cached alliance the callback runs before GetAlliance returns, so callers must have
  // their state ready before the call.
  if (const auto cached = alliances->DB.GetAlliance(aid)) return onDetails(cached);
  // On an error the callback does not run. After a successful reply the lookup is passed on
  // unchecked, so callbacks and listeners must accept null.
  alliances->GetAllianceDetails(aid, [aid, onDetails](const std::string& error, const AlliancesDB& db) {
    if (!error.empty()) return engine::log::Error("Cannot fetch the alliance {}: {}", aid, error);
    onDetails(db.GetAlliance(aid));
  });
}

// `cb` means that the request is finished, not that it succeeded: it runs even when no entities
// came back. It does not run if there is no primary continent.
void AllianceUtils::FetchAllianceMembers(Hux::Action<> cb) {
  const auto context = WorldManager::PrimaryContinentContext();
  if (!context) return;
  // Captures the context, so that the entities go into the caches of the continent that was
  // primary at the time of the request, even if another one is by now.
  const auto onEntities = [context, cb = std::move(cb)](const WorldManager::Entities* entities) {
    if (entities) {
      for (const auto& entity : *entities) context->caches().AddOrUpdate(entity);
    }
    if (cb) cb();
  };
  Hub::Find<WorldManager>()->GetAllianceEntities(LocalPlayerUtils::cid(), onEntities);
}

// ---- Joining and leaving

bool AllianceUtils::CanJoinAlliance() { return LocalAID() > 0 || LocalPlayerUtils::GetCommonsLevel() >= MinLevel(); }

// Only builds the text with the required level and building; it does not test whether the player
// may join. The building's name is empty if its config is not found.
std::string AllianceUtils::WhyCantJoinAlliance() {
  const BuildingConfig* commons = LocalPlayerUtils::GetCommonsConfig();
  return Localizer::Substitute("ID_MIN_LEVEL_JOIN_ALLIANCE_DESC", {{"level", std::to_string(MinLevel())},
                                                                   {"building", commons ? commons->FlavorName() : ""}});
}

void AllianceUtils::ShowCantJoinAllianceModal() {
  GenericModal::Open({.title = "ID_MIN_LEVEL_JOIN_ALLIANCE_TITLE", .msg = WhyCantJoinAlliance()});
}

// False without an alliance, as there is nothing to leave.
bool AllianceUtils::CanLeaveCurrentAlliance() {
  const Alliance* alliance = LocalAlliance();
  const auto context = WorldManager::PrimaryContinentContext();
  return alliance && (!context || CanLeaveAlliance(*context, *alliance));  // without a map, the backend decides
}

// A null `member` means the local player. Being in a group other than a base group prevents
// leaving.
bool AllianceUtils::CanLeaveAlliance(const WorldShared::ContinentContext& context, const Alliance& alliance,
                                     const AllianceMember* member) {
  const std::int64_t uid = member ? member->uid.Value() : LocalPlayerUtils::uid();
  return !WorldShared::RallyUtils::IsUserInAnyNonBaseGroup(context, uid, alliance.aid.Value());
}

// Runs in up to three steps: fetch the details, ask if the player would leave another alliance,
// then join or switch. `cb` runs only after a reply to the last step.
void AllianceUtils::JoinAlliance(std::int64_t aid, Callback cb) {
  if (!InviteManager::CheckCanJoin()) return;
  const auto* blocker = QueltBlockerFlag::BlockingCommunication();  // prevents a second question after another tap
  const auto onDetails = [aid, blocker, cb = std::move(cb)](const std::string& error, const AlliancesDB& db) {
    // Comes before the checks below, since their early return would otherwise leave the input
    // blocked.
    Hux::BusyBlockerManager::Instance().RemoveBlocker(blocker);
    const auto alliance = db.GetAlliance(aid);
    // An error, an unknown alliance or one of another faction ends the attempt silently, without a
    // call of `cb`.
    if (!error.empty() || !alliance || alliance->faction != LocalPlayerUtils::Faction()) return;
    const auto onJoined = [aid, cb](const std::string& joinError, const AlliancesDB& currentDB) {
      // An error does not stop here: it goes on to OnAllianceJoined, so that `cb` can report it.
      if (joinError.empty() && LocalAID() != aid) return;  // not sent, because an earlier request to join is pending
      OnAllianceJoined(joinError, currentDB, cb);
    };
    // A player in alliance 7 who picks 9 is asked first. Without an alliance, or when picking 7
    // again, the request goes out without a question.
    if (!IsInAlliance() || LocalAID() == aid) return AlliancesManager::Instance()->JoinAlliance(aid, onJoined);
    GenericModal::Open({.title = "ID_SWITCH_ALLIANCE_TITLE",
                        .msg = "ID_SWITCH_ALLIANCE_DESC",
                        .leftButtonText = "ID_OK",
                        .rightButtonText = "ID_CANCEL"},
                       [aid, onJoined](bool isSure) {
                         if (isSure) AlliancesManager::Instance()->SwitchAlliance(aid, onJoined);
                       });
  };
  // Added before the request, because a reply that comes at once would otherwise remove the
  // blocker before it is added.
  Hux::BusyBlockerManager::Instance().AddBlocker(blocker);
  AlliancesManager::Instance()->GetAllianceDetails(aid, onDetails);
}

// Runs for failed replies as well. NotifyJoined is the one step that needs success; `cb` receives
// the error and has to deal with it.
void AllianceUtils::OnAllianceJoined(const std::string& error, const AlliancesDB& db, const Callback& cb) {
  FetchAllianceMembers();
  // Passing 0 makes NotifyJoined fall back to LocalAID().
  if (error.empty()) NotifyJoined(db.currentAlliance ? db.currentAlliance->aid.Value() : 0);
  Dispatcher::Dispatch(SocialActivity::SelectModeAction{SocialActivity::ModeType::ALLIANCE});
  Dispatcher::Dispatch(
      SocialActivity::SelectChannelAction{std::string(SocialActivity::Utils::DefaultAllianceChannelID)});
  if (cb) cb(error, db);
}

// `cb` runs only after a reply. If the feature is off or a request to this alliance was already
// sent, the player gets a message and `cb` is not called.
void AllianceUtils::RequestJoin(std::int64_t aid, LocalizedCallback cb) {
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::ALLIANCE_JOIN)) return FeatureKillManager::DisabledUI();
  if (InviteManager::HasSentRequestToAlliance(aid)) return FloatingTextManager::SpawnTextUI("ID_REQUEST_SENT");
  const auto onReply = [cb = std::move(cb)](const std::string& error, const std::string& text, const AlliancesDB& db) {
    // Only success is announced here. Showing an error is left to `cb`, which gets the text for
    // it.
    if (error.empty()) FloatingTextManager::SpawnTextUI("ID_REQUEST_SENT");
    if (cb) cb(error, text, db);
  };
  // The request is sent from inside the lambda, so nothing goes out unless ConfirmSwitch runs it.
  InviteManager::ConfirmSwitch([aid, onReply] { AlliancesManager::Instance()->RequestJoinAlliance(aid, onReply); });
}

void AllianceUtils::NotifyJoined(std::int64_t aid) {
  Dispatcher::Dispatch(AllianceActions::AllianceJoined{aid > 0 ? aid : LocalAID()});
}

void AllianceUtils::NotifyQuit() { Dispatcher::Dispatch(AllianceActions::AllianceQuit()); }

// ---- Invitations

bool AllianceUtils::CanLocalPlayerInvite(const UserProfile& player) {
  const Alliance* alliance = LocalAlliance();
  // All conditions must hold: the feature is on, the local player has the right to invite, and the
  // other player is not yet a member and shares both faction and cid.
  return alliance && FeatureKillManager::IsFeatureActive(FeatureKillManager::ALLIANCE_JOIN) &&
         HasEntitlement(LocalPlayerUtils::uid(), *alliance, "invite") && !IsAlly(player.uid.Value()) &&
         player.faction == LocalPlayerUtils::Faction() && player.cid == LocalPlayerUtils::cid();
}

void AllianceUtils::InvitePlayer(const UserProfile& player, Hux::Action<bool> cb) {
  // The common exit of all paths, so that `cb` hears of refusals as well as replies. An empty text
  // skips the dialog.
  const auto finish = [cb = std::move(cb)](const std::string& text, bool isInvited) {
    if (!text.empty()) GenericModal::Open({.title = "ID_INVITE_SEND_TITLE", .msg = text});
    if (cb) cb(isInvited);
  };
  if (!CanLocalPlayerInvite(player)) return finish("", false);
  // An earlier invitation counts as success, so the caller can show the player as invited, while
  // the dialog explains that nothing new was sent.
  if (InviteManager::HasSentInviteToPlayer(player.uid.Value())) return finish("ID_INVITE_ALREADY_SEND_DESC", true);
  const auto onReply = [finish](const std::string& error, const std::string& text, const AlliancesDB&) {
    if (error.empty()) return finish("ID_INVITE_SEND_DESC", true);
    // Prefers the text that came with the reply, and uses a general one if there is none.
    finish(text.empty() ? "ID_INVITE_ERR" : text, false);
  };
  AlliancesManager::Instance()->InviteJoinAlliance(player.uid, onReply);
}

// ---- Requests to members, and shared battles

void AllianceUtils::RequestTimerHelp(std::string_view baseId, std::string_view entityId, std::string_view name,
                                     std::string_view buildingConfigId, std::int32_t buildingLvl, std::int32_t maxHelps,
                                     Callback cb) {
  // 216000 seconds, which is 60 hours. It is added to the current time, because the request takes
  // the moment of expiry and not a duration.
  constexpr std::int32_t kLifetimeSeconds = 60 * 60 * 60;
  AlliancesManager::Instance()->SendRequestToAll(LocalAID(), "timer_help", Hux::Time::Now() + kLifetimeSeconds,
                                                 engine::Json::Table({{"entityId", entityId},
                                                                      {"baseId", baseId},
                                                                      {"playerName", name},
                                                                      {"buildingConfigId", buildingConfigId},
                                                                      {"buildingLvl", buildingLvl},
                                                                      {"maxHelps", maxHelps}}),
                                                 std::move(cb));
}

int AllianceUtils::GetShareCooldownSeconds() {
  const int cooldown = BalanceDataFacade::Instance().global_values().ShareCombatCooldownSec;
  // If a battle was shared at second 1000 with a cooldown of 300, the result is 200 at second
  // 1100. At 1400 the difference is -100, which becomes 0.
  return std::max(ChatPersistanceUtils::GetLastTimeSharedCombatTS() + cooldown - Hux::Time::Now(), 0);
}

// First half of sharing: gets the default text, then calls the other overload, which opens the
// prompt.
void AllianceUtils::ShareCombat(const CombatLogData& battle) {
  if (battle.battleId.empty()) return;
  const auto* blocker = QueltBlockerFlag::BlockingCommunication();  // prevents a second prompt after another tap
  // Copies the share data now, because `battle` is a reference that may be gone when the text
  // arrives.
  const auto onDescription = [blocker, shareData = battle.GetShareData()](const std::string& text) {
    Hux::BusyBlockerManager::Instance().RemoveBlocker(blocker);
    ShareCombat(text, shareData);
  };
  Hux::BusyBlockerManager::Instance().AddBlocker(blocker);
  GetStartingDescription(battle, onDescription);
}

// Starts from the text for a defeat and replaces it for a tie or a victory. The tie is tested
// first, so WasVictorious() does not matter for it. `cb` is called without a check and must not be
// empty.
void AllianceUtils::GetStartingDescription(const CombatLogData& battle, Hux::Action<const std::string&> cb) {
  const char* text = "ID_DEFAULT_COMBAT_DESCRIPTION_LOST";
  if (battle.result == CombatLogData::Tie) {
    text = "ID_DEFAULT_COMBAT_DESCRIPTION_TIE";
  } else if (battle.WasVictorious()) {
    text = "ID_DEFAULT_COMBAT_DESCRIPTION_WON";
  }
  const auto describe = [text, commanderId = battle.theirCommanderId, cb = std::move(cb)](
                            const std::string& error, const UserProfileManager::Profile& enemy) {
    const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
    std::string name;
    // The profile's name comes first, then the name of the enemy's commander. If neither is
    // available the name stays empty, so a failed profile request does not prevent sharing.
    if (error.empty() && enemy) {
      name = enemy->name;
    } else if (commander) {
      name = commander->FlavorName();
    }
    // Tags are stripped so that markup in a name does not end up in the text that the player
    // edits.
    cb(Localizer::Substitute(text, "playerName", toolkit::StripTags(name)));
  };
  Hub::Find<UserProfileManager>()->GetProfile(battle.enemyUID, /*forceRefresh=*/false, describe);
}

// Second half of sharing. An empty battle id or a blocked feature ends it silently; a missing
// alliance or a running cooldown is explained to the player. These checks run before the prompt
// opens, so nobody types a text in vain.
void AllianceUtils::ShareCombat(const std::string& description, const CombatShareData& battle) {
  if (battle.battleId.empty() || !FeatureBlockerManager::Instance().IsElementEnabled(GameElement::SHARE_COMBAT)) return;
  if (!IsInAlliance()) return FloatingTextManager::SpawnTextUI("ID_NEED_ALLIANCE_TO_SHARE_COMBAT");
  if (GetShareCooldownSeconds() > 0) return FloatingTextManager::SpawnTextUI("ID_WAIT_TO_SHARE_COMBAT_AGAIN");
  GenericInputModalProperties props;
  props.defaultText = description;
  props.description = "ID_SHARE_COMBAT_REPLAY_DESC";
  props.closeCB = [battle](bool isConfirmed, const std::string& text) {
    // Cancelling or clearing the text sends nothing and does not start the cooldown.
    if (!isConfirmed || text.empty()) return;
    ChatPersistanceUtils::SetSharedCombatTS();  // even if the request fails
    Hub::Find<WorldManager>()->AllianceShareCombat(battle, text, [] {
      UISurfaceQueueManager::Instance()->Add(
          [](const engine::Value&, const auto&) { FloatingTextManager::SpawnTextUI("ID_COMBAT_SHARED"); }, 0, 1);
    });
  };
  ReactModal::Open<GenericInputModal>("ID_SHARE_COMBAT_REPLAY", "", "UI/Modals/InputPrompt", std::move(props));
}

// ---- Alliance homes

engine::Json AllianceUtils::GetElderspireList(const Alliance& alliance) {
  // The claimed homes are an array in the alliance's data, and its size is the number of claims.
  return Dot::Array("elderspires", alliance.data);
}

std::int32_t AllianceUtils::GetNumClaimedElderspires(const Alliance& alliance) {
  return static_cast<std::int32_t>(GetElderspireList(alliance).Size());
}

// Needs a level whose config grants at least one elderspire, and a local member with the
// entitlement. How many are claimed already is not considered here.
bool AllianceUtils::CanClaimElderspire(const Alliance& alliance) {
  const AllianceConfig* config = GetAllianceConfig(alliance);
  const Alliance::Member& member = alliance.GetLocalMember();
  return config && config->numElderspires > 0 && member && member->HasEntitlement("elderspire");
}

// ---- Conditions for the tutorial and quests

static bool LeadsAlliance() {
  // Holds shared ownership while `self` points into the alliance.
  const auto alliance = AllianceUtils::GetLocalAlliance();
  const auto* self = alliance ? AllianceUtils::GetMember(*alliance, LocalPlayerUtils::uid()) : nullptr;
  // Either sign of ownership is enough, the rank's name or IsOwner().
  return self && (self->rank == "owner" || self->IsOwner());
}

// The conditions are functions, so they are evaluated when asked and not at startup.
// NotAllianceLeader is not the plain opposite of IsAllianceLeader: a player without an alliance
// meets neither. CanJoinAlliance is also true for a player who is in an alliance, whatever their
// level.
static const NUEStatus allianceStatus[] = {
    {"HasAlliance", [] { return AllianceUtils::IsInAlliance(); }},
    {"NoAlliance", [] { return !AllianceUtils::IsInAlliance(); }},
    {"IsAllianceLeader", &LeadsAlliance},
    {"NotAllianceLeader", [] { return AllianceUtils::IsInAlliance() && !LeadsAlliance(); }},
    {"CanJoinAlliance", &AllianceUtils::CanJoinAlliance}};
