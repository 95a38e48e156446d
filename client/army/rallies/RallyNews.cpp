/*
 * Turns rally, sacred site and alliance messages into toasts, and a few of them into a map effect
 * or a dispatched action. RallyStore calls the NotifyOf methods directly, while SubscribeAll
 * connects the static handlers to message types on a PortalListening that the caller owns. The
 * handlers keep no state: each reads its JSON, looks up the names it needs and stays silent if a
 * required one is not found. MemberName is the shared filter that keeps the player's own deeds and
 * strangers out of the alliance news. Alliance names come through a callback, so those toasts are
 * built from copied values.
 */
#include "client/army/rallies/RallyNews.h"

#include <optional>
#include <utility>

#include "client/army/rallies/LumoraTVEvent.h"
#include "client/army/rallies/PendingRallyListControllerView.h"
#include "client/army/rallies/RallyStore.h"
#include "client/combat/session/CombatManager.h"
#include "client/combat/view/CombatViewUtils.h"
#include "client/core/data/Dot.h"
#include "client/core/text/Localizer.h"
#include "client/fx/UIVFX_GlowmoteCelebration.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatPopup.h"
#include "client/social/PlayerNameUtils.h"
#include "client/social/SacredSiteActions.h"
#include "client/ui/hud/ToasterManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Text.h"

using engine::Json;
using Hux::Dot;
using Hux::Localizer;
using Hux::Zentro::Alliance;
using Properties = PortalManager::Properties;
using ReactiveViewLayer::Dispatcher;

// ---- Rallies

void RallyNews::NotifyOfStart(const WorldShared::EntityData& leader) {
  // The toaster manager may not exist, in which case the news is dropped rather than kept for
  // later. The last argument is a callback that opens the list of pending rallies.
  ToasterManager* toaster = ToasterManager::Instance();
  if (!toaster) return;
  toaster->QueueToaster(
      Localizer::Substitute("ID_UI_RALLY_STARTED", "playerName", PlayerNameUtils::UIFormat(leader.playerName)), {},
      &PendingRallyListControllerView::Open);
}

// Unlike the news of an own rally, this is styled as a warning, shows the enemy with the alliance
// tag, and its callback opens the alliance chat at the rallies. The target name is localized
// before it is formatted.
void RallyNews::NotifyOfEnemy(const WorldShared::EntityData& leader, std::string_view targetName) {
  ToasterManager* toaster = ToasterManager::Instance();
  if (!toaster) return;
  toaster->QueueToaster(
      Localizer::Substitute("ID_UI_RALLY_INCOMING")
          .Param("playerName", AllianceUtils::GetPlayerNameWithTag(leader))
          .Param("targetName", PlayerNameUtils::UIFormat(CombatViewUtils::LocalizePlayerName(targetName)))
          .Build(),
      /*showBorder=*/false, {}, &ChatPopup::OpenAtAllianceRallies, AlertStyle::Warning);
}

// Returns the name of another member of the player's alliance; empty for the player and for non-members.
static std::string MemberName(std::int64_t uid) {
  // The alliance must be tested before it is dereferenced for the lookup. Callers take an empty
  // result as a reason to announce nothing.
  const auto alliance = AllianceUtils::GetLocalAlliance();
  const auto* member = alliance && uid != LocalPlayerUtils::uid() ? AllianceUtils::GetMember(*alliance, uid) : nullptr;
  return member ? PlayerNameUtils::UIFormat(member->name) : "";
}

// Announces only decided battles that were worth victory points, so a tie or a result with 0
// points ends here. A win by the enemy is dropped too, because its uid yields no member name.
void RallyNews::NotifyOfOutcome(const RallyCombatOutcome& outcome) {
  const bool hasAttackerWon = outcome.combatResult == CombatResult::AttackerWon;
  if (outcome.sacredSiteVictoryPoints == 0 || (!hasAttackerWon && outcome.combatResult != CombatResult::DefenderWon))
    return;
  // The side that won decides whose uid is looked up, so a successful defense is credited to the
  // defender.
  const std::string winner = MemberName(hasAttackerWon ? outcome.attackerUid : outcome.defenderUid);
  if (winner.empty()) return;
  ToasterManager::Toast(Localizer::Substitute("ID_RALLY_POPUP_ORDER_COMBAT_WON")
                            .Param("playerName", winner)
                            .Param("amount", std::to_string(outcome.sacredSiteVictoryPoints))
                            .Build(),
                        AlertStyle::Good);
}

// ---- Sacred sites

static std::shared_ptr<WorldShared::EntityData> FindEntity(std::string_view eid) {
  // Yields null without a continent context as well as for an unknown id, so callers need a single
  // check.
  const auto context = WorldManager::PrimaryContinentContext();
  return context ? context->continent().TryGetEntity(eid) : nullptr;
}

static void OnSiteOutcome(const Properties&, const Json& message) {
  // The effect is placed by the message's coordinates alone, so it needs no entity lookup and
  // plays even if the site is unknown.
  UIVFX_GlowmoteCelebration::SingleShot(HexPos{Dot::Integer("q", message), Dot::Integer("r", message)});
}

// Announces the new owner of a site by its name. With `numberText`, sites whose id is a number are announced by that
// number instead, with this text; the ids start at 0.
static void NotifyOfSite(const std::string& text, const Json& message, const std::string& numberText = "") {
  const auto site = FindEntity(Dot::String("eid", message));
  if (!site) return;
  const SSConfig* config = WorldRulesFacade::Instance().GetSSConfig(site->configId);
  // Without `numberText` the id is never parsed, so the site must have a config to be announced.
  const auto number = numberText.empty() ? std::nullopt : engine::TextToInteger(site->configId);
  // One source for the name is enough. This check also makes it safe to read config->name below
  // when there is no number.
  if (!config && !number) return;
  // A site with id "7" is announced as 8. The value is widened to 64 bits before 1 is added.
  const std::string name = number ? std::to_string(std::int64_t{*number} + 1) : Localizer::GetString(config->name);
  // The text and name are captured by value because the alliance may be delivered after this
  // function has returned. If it can't be found, no toast appears.
  const auto onAlliance = [text = number ? numberText : text, name](const std::shared_ptr<Alliance>& alliance) {
    if (!alliance) return;
    ToasterManager::Toast(Localizer::Substitute(text)
                              .Param("allianceName", AllianceUtils::GetAllianceTagName(*alliance))
                              .Param("siteNumber", name)
                              .Build(),
                          AlertStyle::Notification, /*duration=*/5, /*priority=*/0);
  };
  AllianceUtils::GetAlliance(Dot::Long("aid", message), onAlliance);
}

static void OnSiteEnded(const Properties&, const Json& message) {
  // Tries to end each listed battle before the site's new owner is announced.
  for (const std::string& id : Dot::StringList("combatIds", message)) {
    Hux::Zentro::Hub::Find<CombatManager>()->TryToEndActiveLocalCombat(id);
  }
  NotifyOfSite("ID_UI_SS_CLAIMED", message);
  // Dispatched even if NotifyOfSite found no site and showed nothing, so listeners still learn
  // that the event is over.
  Dispatcher::Dispatch(SacredSiteEnded{Dot::String("eid", message)});
}

static void OnSiteChangedOwners(const Properties&, const Json& message) {
  // A site with id "0" uses the second text and is called 1; a site whose id is not a number uses
  // the first text and its localized name.
  NotifyOfSite("ID_UI_SS_NEW_OWNER", message, "ID_UI_SS_CHANGED_OWNERS");
}

static void OnSiteXPAdded(const Properties&, const Json& message) {
  const std::int64_t me = LocalPlayerUtils::uid();
  const std::int64_t uid = Dot::Long("uid", message);
  // The player's own gain uses a localized word for oneself and needs no site lookup.
  std::string name = uid == me ? Localizer::GetString("ID_RALLY_POPUP_ORDER_SELF") : "";
  if (name.empty()) {
    const auto site = FindEntity(Dot::String("eid", message));
    // Another member's gain is shown only if the player is involved at the same site, which keeps
    // news from other sites away.
    if (site && WorldShared::RallyUtils::IsUserInvolved(*site, me)) name = MemberName(uid);
  }
  // The amount is read as text and shown unchanged; a message without one is ignored.
  const std::string amount = Dot::String("amount", message);
  if (name.empty() || amount.empty()) return;
  ToasterManager::Toast(
      Localizer::Substitute("ID_RALLY_TOAST_XP_ADDED").Param("playerName", name).Param("amount", amount).Build(),
      AlertStyle::Good);
}

// `isLosersBuilding`: the building that was fought over belongs to the losing side.
static void NotifyOfSiteRally(const std::string& text, bool isLosersBuilding, const Json& message) {
  const auto alliance = AllianceUtils::GetLocalAlliance();
  if (!alliance) return;
  const std::int64_t winnerAid = Dot::Long("winnerAid", message);
  // An alliance that did not win is taken for the loser, so the opponent's id is whichever of the
  // two ids is not the player's.
  const bool isWon = winnerAid == alliance->aid;
  const std::int64_t opponentAid = isWon ? Dot::Long("loserAid", message) : winnerAid;
  // Own building means won and not the loser's, or lost and the loser's. After a won attack that
  // destroyed a building, isWon and isLosersBuilding are both true, so isOwn is false and the
  // opponent's faction names the building.
  const auto onOpponent = [text, isWon, isOwn = isWon != isLosersBuilding,
                           faction = alliance->faction](const std::shared_ptr<Alliance>& opponent) {
    if (!opponent) return;
    const std::string building = "ID_SS_BUILDING_" + engine::ToUpper(isOwn ? faction : opponent->faction);
    // The suffix selects the text from the player's point of view, so every text id passed in
    // needs both a _WINNER and a _LOSER variant.
    ToasterManager::Toast(Localizer::Substitute(text + (isWon ? "_WINNER" : "_LOSER"))
                              .Param("alianceName", PlayerNameUtils::UIFormat(opponent->name))
                              .Param("buildingName", Localizer::GetString(building))
                              .Build(),
                          isWon ? AlertStyle::Good : AlertStyle::Warning, /*duration=*/3, /*priority=*/0);
  };
  AllianceUtils::GetAlliance(opponentAid, onOpponent);
}

static void OnSiteRallyDestroyed(const Properties&, const Json& message) {
  // The destroyed building belonged to the side that lost the fight.
  NotifyOfSiteRally("ID_UI_SS_RALLY_DESTROYED", /*isLosersBuilding=*/true, message);
}
static void OnSiteRallyDefended(const Properties&, const Json& message) {
  // The building is the winner's. SubscribeAll uses this handler for captured buildings too, since
  // they also end up with the winner.
  NotifyOfSiteRally("ID_UI_SS_RALLY_DEFENDED", /*isLosersBuilding=*/false, message);
}

// ---- Alliance members

static void OnAllianceMessage(const Properties&, const Json& message) {
  // Every kind of alliance message needs another member's name, so messages about the player or
  // about strangers stop here.
  const std::string name = MemberName(Dot::Long("uid", message));
  if (name.empty()) return;
  const auto showToast = [](const std::string& text) { ToasterManager::Toast(text, AlertStyle::Good); };
  // The keys present in the message tell what happened. They are tested in a fixed order and the
  // first match wins, so one message never causes two toasts.
  if (message.Has("level")) {
    return showToast(Localizer::Substitute("ID_ALLIANCE_TOAST_LEVELUP")
                         .Param("playerName", name)
                         .Param("number", std::to_string(Dot::Integer("level", message)))
                         .Build());
  }
  for (const auto& [key, text] :
       {std::pair("defeated", "ID_ALLIANCE_TOAST_DEFEATED"), std::pair("defended", "ID_ALLIANCE_TOAST_DEFENDED")}) {
    if (!message.Has(key)) continue;
    // The opponent may be anyone, so the name comes from the message and not from the member list.
    const std::string other = CombatViewUtils::LocalizePlayerName(Dot::String(key, message));
    return showToast(Localizer::Substitute(text)
                         .Param("playerName1", name)
                         .Param("playerName2", PlayerNameUtils::UIFormat(other))
                         .Build());
  }
  // The value is the uid of the player whose rally was joined; only that player is told.
  if (!message.Has("rallyjoined") || Dot::Long("rallyjoined", message) != LocalPlayerUtils::uid()) return;
  const auto joinedEntity = FindEntity(Dot::String("eid", message));
  // Joining at a base counts as helping its defense. An entity that can't be found falls back to
  // the ordinary rally text.
  const bool isDefense = joinedEntity && joinedEntity->type == WorldShared::EntityType::Base;
  showToast(Localizer::Substitute(isDefense ? "ID_ALLIANCE_TOAST_DEFENSEJOINED" : "ID_ALLIANCE_TOAST_RALLYJOINED",
                                  "playerName", name));
}

static void OnLumoraTVMessage(const Properties&, const Json& message) {
  // Other subtypes share this message type, so the subtype is checked first, then whether the
  // feature is switched on.
  if (Dot::String("subType", message) != WorldShared::CombatUtils::SOCIAL_FEATURED_BATTLE) return;
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::SOCIAL_FEATURED_BATTLE)) return;
  const Json& players = message["players"];
  const std::string battle = Dot::String("battleKnobId", message);
  // Exactly two players are required, because the first two items are read below without further
  // checks.
  if (battle.empty() || players.Size() != 2) return;
  const auto readName = [](const Json& player) {
    return LumoraTVEvent::Player{Dot::String("name", player), Dot::String("aTag", player), Dot::Long("uid", player)};
  };
  // Unlike the other news, this shows no toast itself; it hands the battle and both players to
  // whoever listens for the event.
  Dispatcher::Dispatch(LumoraTVEvent{battle, readName(players.Items()[0]), readName(players.Items()[1])});
}

void RallyNews::SubscribeAll(PortalListening& messages) {
  using Handler = void (*)(const Properties&, const Json&);
  // The handlers are plain functions without an owner, so ending these subscriptions is up to the
  // owner of `messages`. RallyStore stops its own before it calls this again for a new context.
  for (const auto& [type, handler] :
       std::initializer_list<std::pair<const char*, Handler>>{{"sacredSiteOutcome", OnSiteOutcome},
                                                              {"sacredSiteEventEnd", OnSiteEnded},
                                                              {"sacredSiteChangedOwners", OnSiteChangedOwners},
                                                              {"sacredSiteXPAdded", OnSiteXPAdded},
                                                              {"sacredSiteRallyDestroyed", OnSiteRallyDestroyed},
                                                              {"sacredSiteRallyDefended", OnSiteRallyDefended},
                                                              {"sacredSiteRallyCaptured", OnSiteRallyDefended},
                                                              {"allianceMessage", OnAllianceMessage},
                                                              {"qtv", OnLumoraTVMessage}}) {
    messages.Subscribe<Json>(type, {handler});
  }
}
