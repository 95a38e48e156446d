/*
 * Runs the cycle of sacred sites and their posts: a site is closed, opens for battle, may go into
 * overtime, is claimed by its holder, and closes again. Timer events drive it: SetSiteState stores
 * an end time in the site and its posts and schedules AdvanceSite, which acts if that end time
 * still holds. Changes of owner go through SetSiteOwner, which also starts the building of posts
 * and the attempts of losers to return. XP from building, donations and won defences sets a post's
 * level, and the levels around a site add up to the strength that DefenseFactorOf turns into a
 * factor. World entities are changed by copying them, editing the copy and putting it back, so
 * code here finds an entity again after calling something that may have replaced it.
 */
#include "standins/backend/routes/Sites.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "client/core/data/Dot.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/Factions.h"
#include "client/rules/goods/BuffRules.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HexRules.h"
#include "client/rules/world/HexUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Enum.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Buffs.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerArmies.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Mail.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/Rallies.h"
#include "standins/backend/routes/Stores.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;
using WorldShared::EntityAttribute;
using WorldShared::EntityAttributeUtils;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::EntityUtils;
using WorldShared::HexRules;
using WorldShared::RallyUtils;
using WorldShared::SacredSiteState;

constexpr std::int64_t kClosedSeconds = 43'200;       // how long a site stays closed
constexpr std::int64_t kOwnedSeconds = 43'200;        // how long the winners keep a site
constexpr double kPostBuildSeconds = 60;              // until a post is built
constexpr double kBattleCheckIntervalSeconds = 5;     // until the next check for running battles
constexpr double kRetakeDelaySeconds = 180;           // until losers try to retake a site or post
constexpr std::string_view kTakenAt = "sites-taken";  // part of the world's state: when each site got its owner

const SacredSites::Info& Rules() { return BalanceDataFacade::Instance().Section(&BalanceData::sacred_sites); }

// Posts are named after their site with a number from 0, and the count so far is the next number
// to try. With "x-0" and "x-1" in the world but no "x-2", the result has two posts. The numbers
// must have no gap, since the search ends at the first one that is not found.
std::vector<World::Entity> PostsOf(const World& world, std::string_view site) {
  std::vector<World::Entity> posts;
  while (const auto post = world.FindEntity(fmt::format("{}-{}", site, posts.size()))) posts.push_back(post);
  return posts;
}

// The site comes last, after its posts. It must exist, because it is added without a check and the
// loops over this list dereference each entry.
std::vector<World::Entity> SiteAndPostsOf(const World& world, std::string_view site) {
  std::vector<World::Entity> entities = PostsOf(world, site);
  entities.push_back(world.FindEntity(site));
  return entities;
}

// Changes just the entity passed in. The caller has to put it into the world afterwards.
void SetAttribute(EntityData& entity, std::string_view type, double value) {
  EntityAttribute attribute;
  attribute.type = type;
  attribute.data = value;
  EntityAttributeUtils::UpdateAttribute(entity, std::move(attribute));
}

std::int32_t AttributeOf(const World& world, EntityData entity, std::string_view type) {
  return EntityAttributeUtils::GetValueAsInt(world.Context(), entity, type);
}

// Updates a site's strength: posts of the site's owner add their levels, posts of other alliances subtract theirs.
void UpdateSiteStrength(Call& call, std::string_view eid) {
  const World& world = World::Of(call);
  EntityData site = *world.FindEntity(eid);
  // For a site of alliance 7 with posts of level 3 and 2 held by 7 and one of level 4 held by 9,
  // the strength is 3 + 2 - 4 = 1. Without an owner, a site has strength 0 and a post adds
  // nothing.
  std::int32_t strength = 0;
  for (const World::Entity& post : PostsOf(world, eid)) {
    if (site.aid != 0 && post->aid != 0) strength += post->aid == site.aid ? post->level : -post->level;
  }
  // Ends here if nothing has changed, so that the site is not put into the world again for no
  // reason.
  if (AttributeOf(world, site, EntityAttribute::SACRED_SITE_CP_BUFF) == strength) return;
  SetAttribute(site, EntityAttribute::SACRED_SITE_CP_BUFF, strength);
  World::Of(call).Put(call, site);
}

// The total XP is what counts, and the level is worked out from it anew each time. The whole
// entity is written back, so pass its current state. A post's `configId` is the eid of its site,
// whose strength has to follow the new level.
void AddPostXP(Call& call, EntityData post, std::int32_t xp) {
  const std::int32_t total = AttributeOf(World::Of(call), post, EntityAttribute::SACRED_SITE_XP) + xp;
  SetAttribute(post, EntityAttribute::SACRED_SITE_XP, total);
  post.level = WorldRulesFacade::Instance().GetControlPointLvForXP(total);
  World::Of(call).Put(call, post);
  UpdateSiteStrength(call, post.configId);
}

void CompletePost(Call& call) {
  const World::Entity post = World::Of(call).FindEntity(call.data["eid"].Text());
  // The post may have changed hands since SetSiteOwner scheduled this event, or donations may
  // already have given it a level. In both cases there is nothing left to build.
  if (post->aid != call.data["aid"].Integer() || post->level > 0) return;
  AddPostXP(call, *post, WorldRulesFacade::Instance().GetSacredSiteRallyXPForLevel(1));
}

void SendDefendersHome(Call& call, const World::Entity& site) {
  for (const World::Entity& army : OtherArmiesOf(call, *site)) SendHome(call, *army);
  // Found again instead of copying `site`, so that the Put below does not undo what SendHome may
  // have changed.
  EntityData empty = *World::Of(call).FindEntity(site->eid);
  if (!RallyUtils::HasGroup(empty)) return;
  empty.groupData.reset();  // armies that are still fighting go home after their round
  World::Of(call).Put(call, empty);
}

// ---- Cycle of a site

void AdvanceSite(Call& call);

// Gives a site and its posts the same state and end time, and schedules the next step for that
// moment. The event carries the end time too: if the state is set again with another end, the
// older event no longer matches `expireTS` and AdvanceSite ignores it. That is why a running timer
// need not be cancelled.
void SetSiteState(Call& call, const std::string& eid, SacredSiteState state, std::int64_t seconds) {
  // The world's times are in milliseconds: 60 seconds from 1,000,000 is 1,060,000.
  const std::int64_t end = call.NowMS() + seconds * 1000;
  for (const World::Entity& entity : SiteAndPostsOf(World::Of(call), eid)) {
    EntityData changedEntity = *entity;
    changedEntity.ssState = state;
    changedEntity.expireTS = end;
    World::Of(call).Put(call, changedEntity);
  }
  call.AtMS(end, AdvanceSite, Json::Table({{"eid", eid}, {"end", end}}));
}

// The length of the contested phase comes from the balance data, while the claimed and closed
// phases normally use the constants above.
void OpenSite(Call& call, const std::string& eid) {
  SetSiteState(call, eid, SacredSiteState::Contested, Rules().OwnedTimeSeconds);
}

// Call this after the state of the site has changed, since SitesOwnedBy counts a site only while
// it is Claimed.
void SendSiteStoresToMembers(Call& call, std::int64_t aid) {
  for (const std::int64_t uid : MembersOf(call, aid)) SendSiteStores(call, uid);
}

// Closes a site. On the map, it keeps the look of its last owner's side.
void CloseSite(Call& call, const std::string& eid) {
  // Read before the loop, which removes the owner. The former winners are still needed at the end,
  // to get their stores without this site.
  const std::int64_t winners = World::Of(call).FindEntity(eid)->aid;
  for (const World::Entity& entity : SiteAndPostsOf(World::Of(call), eid)) {
    SendDefendersHome(call, entity);
    // Finds the entity again because SendDefendersHome may have put a changed one into the world.
    SetSiteOwner(call, World::Of(call).FindEntity(entity->eid), 0);
  }
  SetSiteState(call, eid, SacredSiteState::Inactive, kClosedSeconds);
  if (winners != 0) SendSiteStoresToMembers(call, winners);
}

// Gives the winners the site's buffs for as long as they own it, and goods by mail. Members who joined after the
// alliance had taken the site get no goods. Otherwise, players could collect them from one winner after another.
void RewardSiteOwners(Call& call, const EntityData& site) {
  const SSConfig* row = WorldRulesFacade::Instance().GetSSConfig(site.configId);
  const Json alliance = FindAlliance(call, site.aid);
  // Without a row for the site, or if the alliance no longer exists, there is nothing to give.
  if (!row || alliance.IsNull()) return;
  const bool isKovant = Factions::IsKovant(alliance["faction"].Text());
  Json gift = Json::List();
  for (const RedeemerObject& goods : isKovant ? row->redeemsSeasonKovant : row->redeemsSeasonTehlani) {
    // Goods are written as "type:data:quantity", the same form in which Donate notes what was
    // paid.
    gift.Append(fmt::format("{}:{}:{}", goods.type, goods.data, goods.quantity));
  }
  // If an older version has not saved this time, all members get the goods.
  const std::int64_t takenAt = call.state[kTakenAt][site.eid].Integer(INT64_MAX);
  for (const std::int64_t uid : MembersOf(call, site.aid)) {
    // Until the end of this pass, the call acts for the member instead of the player who caused
    // it, so the checks and buffs below concern the member.
    const ActingFor member(call, call.players.Find(uid));
    if (call.player.IsNull() || !IsHumanPlayer(uid)) continue;
    // Comes before the check of the joining time, so late members get the buffs though not the
    // goods. The duration equals the one AwardSite sets for the Claimed state.
    GiveBuffs(call, isKovant ? row->redeemsKovant : row->redeemsTehlani, kOwnedSeconds, "site");
    // With a site taken at 400, a member who joined at 500 is skipped, while one who joined at 400
    // or earlier gets the mail.
    if (alliance["members"][KeyOf(uid)]["joined"].Integer() > takenAt) continue;
    SendMail(call, uid,
             Json::Table({{"mtype", "sacred_site_event_end"},
                          {"subject", "ID_MAIL_SITE_SUBJECT"},
                          {"title", "ID_MAIL_SITE_SUBJECT"},
                          {"body", "ID_MAIL_SITE_BODY"},
                          {"extra", Json::Table({{site.configId, alliance["name"]}})},
                          {"gift", gift}}));
  }
}

// Ends the fight for a site: the alliance that holds it at this moment becomes its owner for a while.
void AwardSite(Call& call, const EntityData& site) {
  // The ids of running battles are collected in the same pass, before each place's defenders are
  // sent home, because afterwards the armies may no longer be found there.
  Json battles = Json::List();
  for (const World::Entity& entity : SiteAndPostsOf(World::Of(call), site.eid)) {
    for (const World::Entity& army : OtherArmiesOf(call, *entity)) {
      if (!army->combatId.empty()) battles.Append(army->combatId);
    }
    SendDefendersHome(call, entity);
  }
  // The site must be Claimed before the stores are sent below, or it would not yet count as owned.
  SetSiteState(call, site.eid, SacredSiteState::Claimed, kOwnedSeconds);
  call.Notify(Call::kEverybody, "sacredSiteEventEnd",
              Json::Table({{"eid", site.eid}, {"aid", std::to_string(site.aid)}, {"combatIds", battles}}));
  call.Notify(Call::kEverybody, "sacredSiteOutcome", Json::Table({{"q", site.pos.next.q}, {"r", site.pos.next.r}}));
  RewardSiteOwners(call, site);
  SendSiteStoresToMembers(call, site.aid);
}

// Takes the step that is due when a phase ends. Inactive leads to Contested. Claimed leads to
// Inactive, as does a site that nobody holds. A site with a holder is awarded unless a battle is
// still going on there; then it goes into Overtime and is checked again every few seconds.
void AdvanceSite(Call& call) {
  const World::Entity site = World::Of(call).FindEntity(call.data["eid"].Text());
  if (!site || site->expireTS != call.data["end"].Integer()) return;  // a script has changed the state in the meantime
  if (site->ssState == SacredSiteState::Inactive) return OpenSite(call, site->eid);
  if (site->ssState == SacredSiteState::Claimed || site->aid == 0) return CloseSite(call, site->eid);
  if (!World::Of(call).Context().IsInCombat(*site)) return AwardSite(call, *site);
  // Changes the state but not `expireTS`, so the event repeated below with the same data still
  // matches. The site is read anew at each check: if alliance 9 wins it from 7 during overtime, 9
  // gets the award.
  if (site->ssState == SacredSiteState::Contested) {
    for (const World::Entity& entity : SiteAndPostsOf(World::Of(call), site->eid)) {
      EntityData changedEntity = *entity;
      changedEntity.ssState = SacredSiteState::Overtime;
      World::Of(call).Put(call, changedEntity);
    }
  }
  call.Later(kBattleCheckIntervalSeconds, AdvanceSite, call.data);
}

// ---- Donations that make a post stronger

void DeliverDonation(Call& call) {
  const World::Entity post = World::Of(call).FindEntity(call.data["eid"].Text());
  const std::int64_t uid = call.data["uid"].Integer();
  // Levels count from 0, so a table of 6 rows has 5 as its last level, and a post at level 5 takes
  // no more donations.
  const std::int64_t lastLevel = std::ssize(WorldRulesFacade::Instance().worldRules->SacredSiteLevelupConfig) - 1;
  // The world may have changed while the caravan was under way: the post may be closed, fully
  // levelled or lost, or the donor may have changed alliance.
  if (!post || !HexRules::IsOpenForBattle(*post) || post->level >= lastLevel ||
      post->aid != Aid(AllianceOf(call, uid))) {
    return Give(call, ReadGoods(call, call.data["goods"]));  // too late for this post, so the goods come back
  }
  const auto xp = static_cast<std::int32_t>(call.data["xp"].Integer());
  AddPostXP(call, *post, xp);
  for (const std::int64_t member : MembersOf(call, post->aid)) {
    call.Notify(member, "sacredSiteXPAdded",
                Json::Table({{"uid", std::to_string(uid)}, {"eid", post->eid}, {"amount", std::to_string(xp)}}));
  }
}

void Donate(Call& call, const Json& command) {
  const World& world = World::Of(call);
  const std::string faction = FactionOf(call, call.Uid());
  const SacredSites::RecipeData& recipes = Rules().RecipeData;
  const auto* recipe =
      (Factions::IsKovant(faction) ? recipes.KovantRecipes : recipes.TehlaniRecipes).Find(command["recipeId"].Text());
  const World::Entity home = OwnBase(call);
  const HexPos at = ReadHexPos(command, "pos.q", "pos.r");
  // The continent is asked about the position only if the player has a base and the position is
  // valid. Otherwise `post` is null and the donation is refused.
  const auto post = home && WorldShared::ContinentUtils::IsValidPos(world.Context(), at)
                        ? world.Context().continent().GetOwnerAt(at)
                        : nullptr;
  const bool isOwn = post && post->type == EntityType::ControlPoint && post->aid != 0 && post->aid == home->aid;
  // The order matters. `isOwn` implies that there is a post to dereference, and Pay comes last so
  // that a donation refused for another reason costs nothing.
  if (!recipe || !isOwn || !HexRules::IsOpenForBattle(*post) ||
      !Pay(call, {{"inv", recipe->Item1ID, recipe->Item1Quantity}, {"inv", recipe->Item2ID, recipe->Item2Quantity}},
           command["needsBuy"].Bool())) {
    return call.Refuse();
  }
  const std::int32_t xp = recipe->XPValue;
  // The bonus is fixed at departure: with a recipe worth 100 XP and a bonus of 10, the post gets
  // 110 on arrival, even if the buff has ended by then.
  const std::int32_t bonus = BuffRules::GetBuffAmount(Facts(call), "sacredSite_donate_buff", xp, call.NowMS());
  const float speed = WorldRulesFacade::Instance().GetCommanderStat(Rules().CaravanCommanders.At(faction), 1,
                                                                    CommanderStatID::MoveSpeed);
  const float distance = WorldShared::HexUtils::GetStraightLineDistance(home->pos.next, at, {});
  // The XP is added only when the caravan arrives. The event also carries the goods that the
  // recipe costs, so that DeliverDonation can return them.
  call.Later(WorldShared::MovementUtils::GetTravelTimeSeconds(speed / 60, distance), DeliverDonation,
             Json::Table({{"eid", post->eid},
                          {"uid", call.Uid()},
                          {"xp", std::int64_t{xp} + bonus},
                          {"goods", Json::List({fmt::format("inv:{}:{}", recipe->Item1ID, recipe->Item1Quantity),
                                                fmt::format("inv:{}:{}", recipe->Item2ID, recipe->Item2Quantity)})}}));
}

// ---- Computer players

World::Entity NearestOpenSite(const World& world) {  // `ssIndex` grows with the distance from where players start
  // Stays null if no site is open, which callers have to check. Of sites with equal `ssIndex`, the
  // first one found wins.
  World::Entity nearest;
  for (const auto& entity : world.Context().continent().GetAllEntities()) {
    if (entity->type != EntityType::SacredSite || !HexRules::IsOpenForBattle(*entity)) continue;
    if (!nearest || entity->ssIndex < nearest->ssIndex) nearest = entity;
  }
  return nearest;
}

// Lets an alliance that has lost a site or post try to get it back, but only if any player is online and this event
// is not late.
void RetakeSite(Call& call) {
  const World::Entity site = World::Of(call).FindEntity(call.data["eid"].Text());
  const std::int64_t aid = call.data["aid"].Integer();
  const bool isAnybodyOnline = !call.IsLate() && call.backend.IsConnected(Call::kEverybody);
  // Nothing happens if the alliance has already won the place back or if it has closed since the
  // loss.
  if (isAnybodyOnline && site && HexRules::IsOpenForBattle(*site) && site->aid != aid)
    SendMemberToSite(call, aid, *site);
}

// Sends two members to the site and lets them arrive at once instead of after their march. Armies
// of the alliance's other computer players already on their way there are hurried too, but those
// of human players keep their travel time.
void AddDefenders(Call& call, const std::string& eid, std::int64_t aid) {
  World& world = World::Of(call);
  const World::Entity site = world.FindEntity(eid);
  for (int i = 0; i < 2; ++i) SendMemberToSite(call, aid, *site);
  // Collected first, because putting an army into the world while looping over the incoming ones
  // could change the list being read.
  std::vector<World::Entity> incomingArmies;
  for (const auto& army : world.Context().continent().GetIncomingEntitiesAt(site->pos.next)) {
    if (army->aid == aid && !IsHumanPlayer(army->uid)) incomingArmies.push_back(army);
  }
  for (const World::Entity& army : incomingArmies) {
    EntityData arrivingArmy = *army;
    // An army sent just now may have a departure equal to the present time. At 10,000 it becomes
    // 9,999 with arrival at 10,000, so that the march keeps a length above zero.
    arrivingArmy.pos.prevTS = std::min(arrivingArmy.pos.prevTS, call.NowMS() - 1);
    arrivingArmy.pos.nextTS = call.NowMS();
    world.Put(call, arrivingArmy);
    // The changed arrival time needs an arrival event of its own.
    ScheduleArrival(call, arrivingArmy.eid);
  }
}

// ---- Scripts

// {"eid": "ss_first_root", "state": "Claimed", "aid": 20000000004, "seconds": 60} gives a site to an alliance for a
// minute.
void ChangeSite(Call& call) {
  const std::string eid = Dot::String("eid", call.data);
  const std::string name = Dot::String("state", call.data);
  World::Entity site = World::Of(call).FindEntity(eid);
  const std::int64_t aid = Dot::Long("aid", call.data);
  const auto state = engine::ParseEnum<SacredSiteState>(name);
  // An empty state name is allowed and leaves the state alone, but a name that cannot be parsed is
  // refused. This check comes before any change, so a refused script leaves the world as it was.
  if (!site || !EntityUtils::IsSite(*site) || (!name.empty() && !state) ||
      (aid != 0 && FindAlliance(call, aid).IsNull())) {
    return call.Refuse("unknown site, state or alliance");
  }
  // Asks whether "aid" is present, since 0 is a meaningful value that takes the owner away. The
  // old owner's defenders leave before the place changes hands.
  if (call.data.Has("aid") && aid != site->aid) {
    SendDefendersHome(call, site);
    SetSiteOwner(call, World::Of(call).FindEntity(eid), aid);
  }
  if (state && site->type == EntityType::SacredSite) {
    if (*state == SacredSiteState::Claimed) AwardSite(call, *World::Of(call).FindEntity(eid));
    if (*state == SacredSiteState::Inactive) CloseSite(call, eid);
    // AwardSite and CloseSite have already set the state with their usual duration. Setting it
    // again applies the script's own: with 60 seconds, the new end replaces the one 43,200 seconds
    // away, and the earlier event finds an end that no longer matches.
    SetSiteState(call, eid, *state, Dot::Long("seconds", call.data, Rules().OwnedTimeSeconds));
  }
  site = World::Of(call).FindEntity(eid);
  if (const std::int32_t level = Dot::Integer("level", call.data);
      site->type == EntityType::ControlPoint && level > 0) {
    AddPostXP(call, *site, WorldRulesFacade::Instance().GetSacredSiteRallyXPForLevel(level));
  }
  if (call.data.Has("aid") && aid != 0 && HexRules::IsOpenForBattle(*site)) AddDefenders(call, eid, aid);
  call.result = engine::WriteRecord(World::Of(call).FindEntity(eid));
}

// The four handlers that this code passes to Later or AtMS are listed here as events.
const Routes routes({{"EVENT site-goes-on", AdvanceSite},
                     {"EVENT post-is-built", CompletePost},
                     {"EVENT people-come-back", RetakeSite},
                     {"EVENT site-gets-goods", DeliverDonation},
                     {"POST /world/zindleCommand/SacredSite/DonateItems", DoCommand<Donate>},
                     {"SCRIPT site", ChangeSite}});

}  // namespace

// Starts the cycle for sites without an end time, so sites whose timer is already set are left
// alone when this is called again. Open sites get the contested phase, others keep their state for
// the closed time. The sites are collected first, since changing them alters the entities being
// looped over.
void StartSiteTimers(Call& call) {
  const ActingFor nobody(call, {});  // the timers must not depend on the player who happens to come first
  std::vector<World::Entity> idleSites;
  for (const auto& entity : World::Of(call).Context().continent().GetAllEntities()) {
    if (entity->type == EntityType::SacredSite && entity->expireTS == 0) idleSites.push_back(entity);
  }
  for (const World::Entity& site : idleSites) {
    if (HexRules::IsOpenForBattle(*site)) {
      OpenSite(call, site->eid);
    } else {
      SetSiteState(call, site->eid, site->ssState, kClosedSeconds);
    }
  }
}

// Hands a site or post to an alliance, or to nobody if `aid` is 0. It does not send defenders
// home, which is up to the caller, and it leaves the state and end time as they are.
void SetSiteOwner(Call& call, const World::Entity& site, std::int64_t aid) {
  const std::int64_t previousOwner = site->aid;
  const bool isPost = site->type == EntityType::ControlPoint;
  SetOwningAlliance(call, site, FindAlliance(call, aid));
  EntityData takenSite = *World::Of(call).FindEntity(site->eid);
  // Restores the side that the site had before, so that a closed site keeps its look.
  if (aid == 0 && !isPost) takenSite.faction = site->faction;
  // A post starts again from level 0 without XP, whoever takes it. CompletePost gives it level 1
  // later.
  if (isPost) {
    takenSite.level = 0;
    EntityAttributeUtils::RemoveByType(takenSite, EntityAttribute::SACRED_SITE_XP);
  }
  World::Of(call).Put(call, takenSite);
  if (!isPost && aid != 0 && aid != previousOwner) {
    // RewardSiteOwners compares this time with the time each member joined. It is not renewed if
    // the same alliance is set again.
    call.state[kTakenAt].Set(takenSite.eid, call.Now());
    call.Notify(Call::kEverybody, "sacredSiteChangedOwners",
                Json::Table({{"eid", takenSite.eid}, {"aid", std::to_string(aid)}}));
  }
  // Must follow the Put above, because the strength is computed from the entities in the world. A
  // post affects the strength of its site, a site its own.
  UpdateSiteStrength(call, isPost ? takenSite.configId : takenSite.eid);
  const auto later = [&](double seconds, Call::Handler event, std::int64_t ownerAid) {
    call.Later(seconds, event, Json::Table({{"eid", takenSite.eid}, {"aid", ownerAid}}));
  };
  if (isPost && aid != 0) later(kPostBuildSeconds, CompletePost, aid);
  // If 9 takes a place from 7, then 7 tries to return after 180 seconds. Taking a free place or
  // removing an owner leads to no such attempt.
  if (previousOwner != 0 && aid != 0 && previousOwner != aid) later(kRetakeDelaySeconds, RetakeSite, previousOwner);
}

// Counts only claimed sites; holding one that is still contested is not enough. The early return
// for 0 keeps sites without an owner from being matched.
std::vector<const SSConfig*> SitesOwnedBy(Call& call, std::int64_t aid) {
  std::vector<const SSConfig*> sites;
  if (aid == 0) return sites;
  for (const auto& entity : World::OfContinent(call).Context().continent().GetAllEntities()) {
    const bool isTheirs =
        entity->type == EntityType::SacredSite && entity->ssState == SacredSiteState::Claimed && entity->aid == aid;
    const SSConfig* row = isTheirs ? WorldRulesFacade::Instance().GetSSConfig(entity->configId) : nullptr;
    if (row) sites.push_back(row);
  }
  return sites;
}

// Two claimed sites that unlock 2 and 3 shelves give 5 extra items. Without an alliance or a
// claimed site, the result is 0.
std::int64_t CountExtraStoreItems(Call& call, std::int64_t aid) {
  std::int64_t items = 0;
  for (const SSConfig* site : SitesOwnedBy(call, aid)) items += site->shelvesUnlocked;
  return items;
}

// Returns the XP that the post got for the victory, or 0 if it got none. The XP may raise its
// level and thereby the strength of its site.
std::int32_t StrengthenDefendedPost(Call& call, std::string_view eid) {
  const World::Entity post = World::Of(call).FindEntity(eid);
  if (post->type != EntityType::ControlPoint || post->level == 0) return 0;  // not a post, or not built yet
  AddPostXP(call, *post, Rules().CombatVictoryPoints);
  return Rules().CombatVictoryPoints;
}

// A strength of 3 gives 1 + 0.05 * 3 = 1.15. From -15 downwards the factor stays at 0.25, so
// hostile posts cannot push it to zero or below. Anything other than a site, posts included, gets
// 1.
double DefenseFactorOf(const World& world, const EntityData& entity) {
  constexpr double kPerLevel = 0.05, kMinimum = 0.25;
  if (entity.type != EntityType::SacredSite) return 1;
  return std::max(1 + kPerLevel * AttributeOf(world, entity, EntityAttribute::SACRED_SITE_CP_BUFF), kMinimum);
}

// Sends at most one member per call, to a post around the nearest open site, and none once the
// alliance holds two posts there.
void SendMemberToAnyPost(Call& call, std::int64_t aid) {
  constexpr int kMaxPosts = 2;  // limit for the posts that computer players take for one alliance
  const World& world = World::Of(call);
  const World::Entity site = NearestOpenSite(world);
  if (!site) return;
  std::vector<World::Entity> posts = PostsOf(world, site->eid);
  if (std::ranges::count(posts, aid, [](const auto& post) { return post->aid; }) >= kMaxPosts) return;
  // Drops posts that the alliance already holds or is marching to, so that repeated calls do not
  // send several armies to the same one. Marches of human members count as well.
  std::erase_if(posts, [&](const World::Entity& post) {
    const auto isTheirs = [&](const auto& army) { return army->aid == aid; };
    return post->aid == aid ||
           std::ranges::any_of(world.Context().continent().GetIncomingEntitiesAt(post->pos.next), isTheirs);
  });
  // False sorts before true, so posts without an owner come first. The stable sort keeps the order
  // of their numbers within both groups.
  std::ranges::stable_sort(posts, {}, [](const World::Entity& post) { return post->aid != 0; });  // free posts first
  if (!posts.empty()) SendMemberToSite(call, aid, *posts.front());
}

void SendMemberToNearestSite(Call& call, std::int64_t aid) {
  if (const World::Entity site = NearestOpenSite(World::Of(call))) SendMemberToSite(call, aid, *site);
}

// Does nothing if the nearest open site has an owner, even if a farther one is free. The owner is
// set before the defenders are sent, so they arrive at a site that already belongs to their
// alliance.
void OccupyNearestSite(Call& call, std::int64_t aid) {
  const World::Entity site = NearestOpenSite(World::Of(call));
  if (!site || site->aid != 0 || aid == 0) return;
  SetSiteOwner(call, site, aid);
  AddDefenders(call, site->eid, aid);
}

}  // namespace standins
