/*
 * Draws the chat row of an alliance rally by joining the stored message with live data. Each
 * render parses the message, looks for the leader's entity in the rally store and then on the
 * continent, and works out whether the message's own rally is running or over. Texts, army counts,
 * pictures and buttons follow from those two flags. Changes in the stores and a clock tick cause
 * new renders. The flag for a finished rally outlasts renders and is cleared when the row receives
 * a different chat item.
 */
#include <utility>

#include "client/army/rallies/RallyActions.h"
#include "client/army/rallies/RallyStore.h"
#include "client/combat/view/CombatViewUtils.h"
#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatPopup.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/chat/views/ChatRows.h"
#include "client/social/chat/views/MessageRow.h"
#include "client/social/PlayerNameUtils.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/data/EntityStore.h"
#include "client/world/data/WorldManager.h"
#include "client/world/details/WorldDetailsPopup.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Text.h"

using Hux::Dot;
using WorldShared::EntityType;
using WorldShared::GroupState;
using WorldShared::RallyUtils;

namespace SocialActivity {

// A rally that an alliance member leads, or one against a member.
class RallyMessageView : public MessageRow {
 public:
  ElementPtr Render() override {
    context = WorldManager::PrimaryContinentContext();
    // Must come first, because the lookups below and the click handlers use the fields that it
    // fills.
    Read(Item().attributes["data"]);
    isComplete |= EntityStore::Instance().WasGoneAfter(leaderId, Item().ts);  // the leader is at home
    // Once the rally counts as complete, the leader is no longer looked up. That keeps isRunning
    // false, so a finished row can't come back to life when the same leader starts another rally.
    Entity leader = context && !isComplete ? RallyStore::Instance().TryGetRallyEntity(leaderId) : nullptr;
    if (!leader && context && !isComplete) {  // it is being fetched again
      const Entity held = context->continent().TryGetEntity(leaderId);
      // Accepts the entity on the map only if it still has this message's group. Otherwise the
      // leader stays null and the row is neither running nor complete. Without the check, an
      // outdated entity would mark the rally complete below, and that flag would stick.
      if (held && RallyUtils::HasGroup(*held) && held->groupData->groupId == groupId) leader = held;
    }
    // The group ID ties the row to one rally, since the leader alone could by now be leading a
    // different one. A true value also implies that context is set, which CanJoin relies on.
    isRunning = leader && RallyUtils::HasGroup(*leader) && leader->groupData->groupId == groupId;
    isComplete |= leader && !isRunning;  // the leader has another rally or none

    auto root = GetComponentRoot();
    auto row =
        root->Add(Prefab("RallyMessageView", "UI/SharedComponents/Chat/RallyMessageWidget", GOP(), Flags::PooledUI));
    const Color tint = StyleGuide::blue();
    // Using the green part of the blue tint for all three channels gives a grey for finished
    // rallies.
    row->Add(Bind("MessageBodyBkg", GOP().SetWidgetColor(isComplete ? Color(tint.g, tint.g, tint.g, 1) : tint)));
    row->Add(Bind("ActiveState", GOP().SetActive(isRunning)));
    row->Add(Bind("MessageHeader", GOP().SetLabelText(DataText("rallyType"))));
    row->Add(Bind("MessageSubHeader", GOP().SetLabelText(DataText("rallyTitle"))));
    // The time until stateTS, in milliseconds: with stateTS at 1,000,000 and the clock at 940,000,
    // 60,000 are left. At zero or below, and for a rally that isn't running, the label shows the
    // age of the message instead.
    const std::int64_t millisecondsLeft = isRunning ? leader->groupData->stateTS - Hux::Time::NowMS() : 0;
    row->Add(Bind("MessageTimeRemaining",
                  GOP().SetLabelText(millisecondsLeft > 0 ? TimeUtils::GameFormatMS(millisecondsLeft)
                                                          : ChatUtils::GetRelativeTimestamp(Item().ts))));
    // Stays empty while the leader's entity is unknown, because the rally can then be called
    // neither running nor complete.
    const char* status = "";
    if (isComplete) {
      status = "ID_ALLIANCE_RALLY_MESSAGE_STATUS_COMPLETE";
    } else if (isRunning) {
      status = StatusText(leader->groupData->state);
    }
    row->Add(Bind("MessageStateLabel", GOP().SetLabelText(status)));
    // Prefers the name on the live entity and falls back to the one stored in the message, which
    // is still there after the rally has ended.
    const std::string starter =
        isRunning && !leader->playerName.empty() ? leader->playerName : ChatUtils::GetAttr(Item(), "senderName");
    // Passes the leader only while this rally runs, so that the armies of another group are not
    // counted here.
    AddSide(row, "Container1", /*isShown=*/true, PlayerNameUtils::UIFormat(starter),
            isRunning ? leader.get() : nullptr);
    AddTarget(row);
    // Needs only a valid hex, so the target of a finished rally can still be visited.
    row->Add(
        Bind("ViewTargetButton",
             GOP().SetActive(targetPos != HexPos::Invalid).SetOnClick(this, &RallyMessageView::OnViewTargetClicked)));
    // Both labels lead to the same handler. The label only tells the player whether joining is
    // possible at the moment.
    row->Add(Bind("Button", GOP()
                                .SetActive(isRunning && targetPos != HexPos::Invalid)
                                .SetOnClick(this, &RallyMessageView::OnJoinClicked)))
        ->Add(Bind("ButtonLabel", GOP().SetLabelText(isRunning && CanJoin(*leader) ? "ID_JOIN" : "ID_INFO")));
    return root;
  }

  void ComponentDidMount() override {
    MessageRow::ComponentDidMount();
    // Checked on mounting and not in Render, which would log the same error again at each tick.
    for (const char* key : {"rallyType", "rallyTitle", "groupId", "targetPos", "senderEntityId"}) {
      if (Item().attributes["data"][key].IsNull()) Log().Error("No {0} for rally chat {1}", key, Item().id);
    }
    // The tick moves the countdown, while the two stores report changes to the rally and the
    // entities. Render reads everything anew, so the handlers carry no data.
    Listen(NoxTimeManager::Instance().OnHuxTick, &RallyMessageView::OncePerSecond);
    Listen(RallyStore::Instance().onChanged, &RallyMessageView::Rerender);
    Listen(EntityStore::Instance().onChanged, &RallyMessageView::Rerender);
  }
  void ComponentWillUpdate(const Properties& newProps) override {
    // Keeps the flag only while the row shows the same chat item. Without this, a row that is
    // given another message would show that rally as complete too.
    isComplete &= newProps.message->chatItem == props->message->chatItem;
  }

 private:
  using Entity = RallyStore::Entity;

  static WylCommon::WylLogger& Log() { return WylCommon::WylLogger::GetLogger<RallyMessageView>(); }
  std::string DataText(std::string_view key) const { return Dot::String(key, Item().attributes["data"]); }
  void Read(const engine::Json& data) {
    leaderId = Dot::String("senderEntityId", data);
    groupId = Dot::String("groupId", data);
    targetId = Dot::String("targetEntityId", data);
    const auto q = engine::TextToInteger(Dot::String("targetPos.q", data));
    const auto r = engine::TextToInteger(Dot::String("targetPos.r", data));
    // Both coordinates must parse: "12" and "-3" give the hex {12, -3}, while "12" and "x" give
    // Invalid, which hides the two buttons that need a hex.
    targetPos = q && r ? HexPos{*q, *r} : HexPos::Invalid;
  }
  static const char* StatusText(GroupState state) {
    switch (state) {
      case GroupState::Waiting: return "ID_ALLIANCE_RALLY_MESSAGE_STATUS_PENDING";
      case GroupState::Traveling: return "ID_ALLIANCE_RALLY_MESSAGE_STATUS_TRAVELING";
      case GroupState::Ready: return "ID_ALLIANCE_RALLY_MESSAGE_STATUS_HARVESTING";
      case GroupState::Fighting: return "ID_ALLIANCE_RALLY_MESSAGE_STATUS_FIGHTING";
      // Any other state leaves the label blank.
      default: return "";
    }
  }
  bool CanJoin(WorldShared::EntityData& leader) const {
    const std::int64_t me = LocalPlayerUtils::uid();
    // A player who already takes part or is on the way can't join again, and the button then
    // offers information instead.
    return !RallyUtils::IsUserInvolvedOrEnrouteTo(*context, leader, me) &&
           RallyUtils::CanJoinGroup(*context, leader, me, AllianceUtils::LocalAID()) ==
               WorldShared::RallyJoinOutcome::Success;
  }

  // ---- Leader and target

  void AddSide(const ElementPtr& row, const char* container, bool isShown, const std::string& name,
               const WorldShared::EntityData* group) const {
    auto side = row->Add(Bind(container, GOP().SetActive(isShown)));
    side->Add(Bind("Text", GOP().SetLabelText(name)));
    // A null group, or one without group data, counts as zero armies. The number is still shown as
    // 0 while the rally runs, and is hidden otherwise.
    const std::size_t armies = group && RallyUtils::HasGroup(*group) ? group->groupData->participants.size() : 0;
    side->Add(Bind("Count", GOP().SetActive(isRunning || armies > 0)))
        ->Add(Bind("Number", GOP().SetLabelText(std::to_string(armies))));
  }
  void AddTarget(const ElementPtr& row) {
    // The target stays null when the message names no entity or the map doesn't hold it. The name
    // then comes from the message.
    const Entity target = context && !targetId.empty() ? context->continent().TryGetEntity(targetId) : nullptr;
    // Only bases and armies get a side of their own during a running rally. For other targets the
    // second container appears once the rally isn't running.
    const bool hasArmies = target && (target->type == EntityType::Base || target->type == EntityType::Army);
    AddSide(
        row, "Container2", hasArmies || !isRunning,
        target ? WorldViewUtils::GetDisplayName(*target) : CombatViewUtils::LocalizePlayerName(DataText("targetName")),
        target.get());
    const std::string picture = hasArmies ? PictureOf(*target) : PictureOfTargetHex();
    auto texture = GOP().SetActive(!picture.empty());
    // The path is set only if there is one. With an empty path the texture is hidden and NoPicture
    // takes its place.
    if (!picture.empty()) texture.SetTexturePath(picture);
    row->Add(Bind("TargetTexture", std::move(texture)));
    row->Add(Bind("NoPicture", GOP().SetActive(picture.empty())));
  }
  std::string PictureOf(const WorldShared::EntityData& target) {
    const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(target.configId);
    // A running rally renders again and again, so the flag limits the error to one per view. An
    // empty ID is not reported.
    if (!commander && !target.configId.empty() && !hasReportedCommander) {
      hasReportedCommander = true;
      Log().Error("Invalid commanderId={0} or config does not exist.", target.configId);
    }
    return commander ? UIUtils::GetUITexturePath(commander->fullSpriteName) : "";
  }
  // Looks up the hex on the player's own map, then in the message. Messages about rallies against a base or an army
  // contain no map data.
  std::string PictureOfTargetHex() const {
    using Object = std::shared_ptr<WorldShared::ObjectData>;
    Object object = context ? context->continent().GetObjectAt(targetPos) : nullptr;
    // The object is stored as JSON text inside the message's own JSON, so it has to be parsed
    // separately.
    if (!object) object = engine::ReadRecord<Object>(Hux::JSON::Parse(DataText("targetObject")), "a rally's target");
    const WorldHarvestableConfig* config =
        object ? WorldRulesFacade::Instance().GetWorldHarvestableConfig(object->configId) : nullptr;
    // The icon depends on the faction of the player who reads the message. A target without a
    // harvestable config yields no picture.
    return config ? config->IconPath(LocalPlayerUtils::Faction()) : "";
  }

  // ---- Player actions

  void OncePerSecond() {
    // Without a running rally there is no countdown, so the tick costs no render.
    if (isRunning) Rerender();  // updates the remaining time
  }
  void OnViewTargetClicked() {
    ReactiveViewLayer::Dispatcher::Dispatch(RallyGotoClicked{targetPos});
    Hux::WindowManager::Instance()->Close(QueltWindowLayer::Popup(), ChatPopup::NAME);
  }
  void OnJoinClicked() {
    // An incoming rally is aimed at a member, so its button opens the target. For a started rally
    // it opens the leader. An entity that the store doesn't return leaves the tap without effect.
    const bool isIncoming = ChatUtils::GetAttr(Item(), "eventType") == "alliance-rallyIncoming";
    const Entity entity = EntityStore::Instance().GetEntity(isIncoming ? targetId : leaderId);
    if (entity) WorldDetailsPopup::Open(entity->type, entity->eid);
  }

  // Set anew by each Render and null while there is no continent. The helpers that read it run
  // within that render.
  std::shared_ptr<ClientContinentContext> context;
  std::string leaderId, groupId, targetId;  // from the message
  HexPos targetPos = HexPos::Invalid;
  // Render computes isRunning from scratch but only ever adds to isComplete. The two are never
  // both true after a render.
  bool isRunning = false, isComplete = false;
  bool hasReportedCommander = false;
};
// Both event types share one view. Apart from the texts in the message, only OnJoinClicked tells
// them apart.
static const ChatRow rallies[] = {{"alliance-rallyStarted", &ChatRow::CreateRow<RallyMessageView>, 200},
                                  {"alliance-rallyIncoming", &ChatRow::CreateRow<RallyMessageView>, 200}};

}  // namespace SocialActivity
