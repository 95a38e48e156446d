/*
 * Shows what is going on at one island and keeps that display attached to it on screen. Render
 * chooses by node type, status and camera mode: EnemyOverlay picks a builder for islands with
 * enemies, and most builders pass through GenericOverlay, which binds the parts shared by the
 * prefabs. The enemy overlay and the winner's card both use the element name "ArmyPowerOverlay",
 * so Tick can move either through the one child powerOverlay. Position is handled apart from
 * rendering, in Tick on each late update.
 */
#include "client/modes-extra/ave/hud/AvENodeOverlay.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "client/army/select/ArmySelectConfig.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/NoxTimeManager.h"
#include "client/social/profile/UserProfileStore.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/CameraModeTransition.h"
#include "engine/core/SetIfChanged.h"

using AvE::NodeStatus;
using AvE::NodeType;
using AvE::NPCData;
using ReactiveViewLayer::ElementPtr;

// indexed by OverlayType
static constexpr const char* sOverlayPrefabs[] = {
    "UI/SharedComponents/AvE/AvEArmyPowerOverlay", "UI/SharedComponents/AvE/AvEArmyPowerAndHealthOverlay",
    "UI/SharedComponents/AvE/AvECombatStackOverlay", "UI/SharedComponents/AvE/AvEBossOverlay",
    "UI/SharedComponents/AvE/AvEArmyPowerIconOnlyOverlay"};

// The ratio is own power divided by enemy power: 500 against 1000 gives 0.5. An enemy power of 0
// or less gives the largest float instead of a division by zero, so it is coloured like the
// greatest advantage.
engine::Color AvENodeOverlay::PowerColor(std::int32_t ownPower, std::int32_t enemyPower) {
  const ArmySelectConfig* config = ArmySelectConfig::Instance();
  if (!config) return engine::Color(1);
  const float ratio = enemyPower > 0 ? static_cast<float>(ownPower) / static_cast<float>(enemyPower)
                                     : std::numeric_limits<float>::max();
  return config->GetCombatInfo(ratio).textColor;
}

// ---- Rendering

// The HUD renders whenever the camera or the map changes, while most islands stay the same. Islands that somebody has
// won are always updated, because the winner's name may have arrived.
bool AvENodeOverlay::ShouldComponentUpdate(const Properties& newProps, const State&) {
  const AvE::NodeData& node = *newProps.node;
  // The default comparison of RenderedState compares the node by pointer, not by content. The
  // status is stored beside it, so a different status counts as a change even when the pointer is
  // the same.
  const RenderedState renderedState{newProps.node, AvEUtils::GetNodeStatus(node), newProps.pickType,
                                    newProps.cameraState.mode, newProps.localPlayerArmyPower};
  const bool hasNames =
      node.cleared != 0 || std::ranges::any_of(node.npcData, [](const NPCData& npc) { return npc.cleared != 0; });
  // SetIfChanged has to stay on the left: it also stores the new state, and with hasNames first
  // the short circuit would skip that and leave rendered_ out of date.
  return engine::SetIfChanged(rendered_, renderedState) || hasNames;
}

ElementPtr AvENodeOverlay::Render() {
  auto root = GetComponentRoot();
  const AvE::NodeData& node = *props->node;
  const NodeStatus status = AvEUtils::GetNodeStatus(node);
  const bool isCleared = status == NodeStatus::Cleared;
  // Islands without NPCs, and normal combat islands that are already won, skip the enemy part but
  // can still get a winner's card or a pick below.
  if (!node.npcData.empty() && !(isCleared && node.IsNormalCombat())) {
    // This return also leaves out the card and the pick. A boss is exempt, so it can be seen close
    // up while its island is merely Revealed.
    if (status == NodeStatus::Revealed && node.type != NodeType::Boss) return root;
    if (ElementPtr overlay = EnemyOverlay()) root->Add(std::move(overlay));
  }
  const bool isClaimable = node.type == NodeType::Tower || node.type == NodeType::SupplyCrate;
  if (IsNear() && isCleared && isClaimable) root->Add(ClearedByCard(node.cleared));
  if (props->pickType != AvEPickType::None) {
    root->Add(Element<AvEGuitarPick>("AvEGuitarPick",
                                     {.type = props->pickType, .onClick = {this, &AvENodeOverlay::OnPickClicked}}));
  }
  return root;
}

// Needs at least one NPC, because front() on an empty list is undefined; Render checks this before
// the call.
ElementPtr AvENodeOverlay::EnemyOverlay() {
  const AvE::NodeData& node = *props->node;
  const NPCData& firstNpc = node.npcData.front();
  if (node.type == NodeType::MiniBoss) return MiniBossOverlay();
  if (node.type == NodeType::Boss) {
    if (IsNear()) return BossOverlay(firstNpc);
    // From the strategy view, a boss gets its power icon only while it can be fought. Close up, it
    // has an overlay in any status that gets past Render.
    return AvEUtils::GetNodeStatus(node) == NodeStatus::Actionable ? ArmyPowerOverlay(firstNpc) : nullptr;
  }
  if (!node.IsNormalCombat() || AvEUtils::IsCleared(node)) return nullptr;
  if (!IsNear()) return ArmyPowerOverlay(firstNpc);
  return GenericOverlay(IsWounded(firstNpc) ? OverlayType::ArmyPowerAndHealth : OverlayType::ArmyPower, firstNpc, All);
}

// A mini boss island holds a series of NPCs that are beaten one after the other. From afar it
// shows the power of the next one; close up, either the next battle or the winner of the last one.
ElementPtr AvENodeOverlay::MiniBossOverlay() {
  const AvE::NodeData& node = *props->node;
  const std::int32_t next = AvEUtils::GetFirstNonClearedNPCIndex(node);
  // There is no bounds check here, so each use below first rules out a negative index, which means
  // that no such NPC was found.
  const auto npcAt = [&](std::int32_t index) -> const NPCData& { return node.npcData[index]; };
  const bool isCleared = AvEUtils::IsCleared(node);
  if (!IsNear()) return isCleared || next < 0 ? nullptr : ArmyPowerOverlay(npcAt(next));
  // Rewards still waiting take precedence over the next battle: until they are gone, the card
  // names whoever won the last one.
  if (isCleared || AvEUtils::HasRewards(node, ~0) || AvEUtils::HasRewardOptions(node)) {
    const std::int32_t lastCleared = AvEUtils::GetLastClearedNPCIndex(node);
    return lastCleared < 0 ? nullptr : ClearedByCard(npcAt(lastCleared).cleared);
  }
  // The index counts from zero but the label from one, so the NPC at index 1 is announced as
  // battle 2.
  return next < 0 ? nullptr : CombatStackOverlay(npcAt(next), next + 1, isCleared);
}

ElementPtr AvENodeOverlay::ArmyPowerOverlay(const NPCData& npc) {
  // From afar the flags are exactly Icon, which makes GenericOverlay switch to the icon-only
  // prefab.
  return GenericOverlay(OverlayType::ArmyPower, npc, IsNear() ? All : Icon);
}

// With isAllCleared, only the background is left of the generic parts, the battle labels are
// hidden and the winner is named. Otherwise uid 0 keeps the winner's labels hidden.
ElementPtr AvENodeOverlay::CombatStackOverlay(const NPCData& npc, std::int32_t battleNumber, bool isAllCleared) {
  auto overlay = GenericOverlay(OverlayType::CombatStack, npc, isAllCleared ? Background : All);
  overlay->Add(
      Bind("BattleNumberLabel", GOP().SetIsRendering(!isAllCleared).SetLabelText(std::to_string(battleNumber))));
  for (const char* part : {"BattleLabel", "Slash", "BattleNumSignLabel"}) {
    overlay->Add(Bind(part, GOP().SetIsRendering(!isAllCleared)));
  }
  AddDefeatedBy(*overlay, isAllCleared ? npc.cleared : 0);
  return overlay;
}

ElementPtr AvENodeOverlay::BossOverlay(const NPCData& npc) {
  // The field holds the winner's uid, and 0 means undefeated, so it serves both as the flag here
  // and as the argument of AddDefeatedBy below.
  const bool isDefeated = npc.cleared != 0;
  const AvENPCConfig* config = AvEUtils::GetNPCConfig(npc.npcId);
  const auto* commander = config ? WorldRulesFacade::Instance().GetCommanderConfig(config->commanderId) : nullptr;
  // For a defeated boss, None switches off power, health bar and the normal background;
  // "ClearedBackground" is shown in its place.
  auto overlay = GenericOverlay(OverlayType::Boss, npc, isDefeated ? None : All);
  overlay->Add(Bind("ClearedBackground", GOP().SetIsRendering(isDefeated)));
  overlay->Add(
      Bind("CommanderTexture", GOP()
                                   .SetIsRendering(commander != nullptr)
                                   .SetTexturePath(commander ? UIUtils::GetUITexturePath(commander->spriteName) : "")));
  AddDefeatedBy(*overlay, npc.cleared);
  return overlay;
}

void AvENodeOverlay::AddDefeatedBy(ReactiveViewLayer::ViewElement& overlay, std::int64_t uid) {
  const std::string name = uid != 0 ? UserProfileStore::Instance().GetUserName(uid) : "";
  // Both labels are bound for uid 0 too, since hiding them takes an explicit
  // SetIsRendering(false).
  overlay.Add(Bind("DefeatedByTextLabel", GOP().SetIsRendering(uid != 0)));
  overlay.Add(Bind("DefeatedByPlayerNameLabel", GOP().SetIsRendering(uid != 0).SetLabelText(name)));
}

ElementPtr AvENodeOverlay::ClearedByCard(std::int64_t uid) const {
  UserProfileStore& profiles = UserProfileStore::Instance();
  auto card = Prefab("ArmyPowerOverlay", "UI/SharedComponents/AvE/AvEClearedByOverlay", {}, Flags::PooledUI);
  card->Add(Bind("Name", GOP().SetLabelText(profiles.GetUserName(uid))));
  card->Add(Bind("Icon", GOP().SetTexturePath(profiles.GetUserPicturePath(uid))));
  // Islands without NPCs were claimed rather than fought over, so their text differs from that of
  // a beaten enemy.
  card->Add(Bind("Description",
                 GOP().SetLabelText(props->node->npcData.empty() ? "ID_AVE_CLEARED_BY" : "ID_AVE_DEFEATED_BY")));
  return card;
}

ElementPtr AvENodeOverlay::GenericOverlay(OverlayType type, const NPCData& npc, int flags) {
  // Must come before the prefab lookup, which uses the type as index. The test is for equality:
  // Icon together with any other flag keeps the full ArmyPower prefab.
  if (type == OverlayType::ArmyPower && flags == Icon) type = OverlayType::ArmyPowerIconOnly;
  const std::int32_t enemy = GetEnemyPower(npc);
  const engine::Color color = PowerColor(props->localPlayerArmyPower, enemy);
  // The enum's order has to match the table. Boss has the value 3, for example, and so loads the
  // fourth entry, "AvEBossOverlay".
  auto overlay = Prefab("ArmyPowerOverlay", sOverlayPrefabs[static_cast<std::size_t>(type)], {}, Flags::PooledUI);
  auto container = GOP();
  if (type == OverlayType::CombatStack || type == OverlayType::Boss) {
    constexpr float kOffsetWithoutHealthBar = -7.5f;
    // The health bar appears only for a wounded commander. With health 0.4 the power stays at y 0;
    // with 1 or 0 there is no bar, and the power moves to y -7.5.
    container.SetLocalPosition({0, IsWounded(npc) ? 0 : kOffsetWithoutHealthBar, 0});
  }
  auto power = overlay->Add(Bind("PowerContainer", std::move(container)));
  power->Add(Bind("PowerIcon", GOP().SetIsRendering(flags & Icon).SetWidgetColor(color)));
  // The icon-only overlay ends here, so its prefab needs no more than the container and the icon.
  if (type == OverlayType::ArmyPowerIconOnly) return overlay;
  power->Add(Bind(
      "PowerLabel",
      GOP().SetIsRendering(flags & Text).SetLabelText(Hux::Localizer::FormatInteger(enemy)).SetWidgetColor(color)));
  overlay->Add(BindOptional(
      "HealthBar", GOP().SetActive((flags & HealthBar) && IsWounded(npc)).SetProgressBar(npc.commanderHealth)));
  overlay->Add(Bind("Background", GOP().SetIsRendering(flags & Background)));
  return overlay;
}

// Remembers a single result, keyed by the NPC's id and the address of the difficulty config.
// Without either config the power is 0, which PowerColor then treats as no resistance at all.
std::int32_t AvENodeOverlay::GetEnemyPower(const NPCData& npc) {
  if (powerNpcId_ == npc.npcId && powerDifficulty_ == props->difficultyConfig) return power_;
  const AvENPCConfig* config = AvEUtils::GetNPCConfig(npc.npcId);
  powerDifficulty_ = props->difficultyConfig;
  powerNpcId_ = npc.npcId;
  power_ = config && powerDifficulty_ ? AvEUtils::CalculateArmyPower(*props->node, *config, *powerDifficulty_) : 0;
  return power_;
}

// ---- Position

void AvENodeOverlay::ComponentDidMount() {
  // The helper gets a function instead of a fixed position, so it reads the current props whenever
  // it places something. It must exist before Tick is registered, because Tick uses it without a
  // check.
  uiHelper.emplace(*worldCamera, *uiCamera, Hux::Function<engine::Vector3>([this] { return props->worldPos; }),
                   refGameObject);
  Listen(NoxTimeManager::Instance().OnLateUpdate, &AvENodeOverlay::Tick);
}

void AvENodeOverlay::Tick() {
  const AvENodeUIConfig& config = AvEUIConfig::Instance().GetNodeConfig(props->node->type);
  if (powerOverlay) {
    const engine::Vector3 worldOffset = IsNear() ? config.OverlayOffset : engine::Vector3(0);
    // Close up, the offset is applied in world space; in the strategy view it is applied in UI
    // space along y, so there the world offset is zero.
    uiHelper->SetPosition(*powerOverlay, worldOffset, {0, IsNear() ? 0 : config.OverlayOffsetStrat});
  }
  if (pick && pick->refGameObject) uiHelper->SetPosition(*pick->refGameObject, config.GuitarPickOffset);
}

// In the strategy view, a click only moves the camera to the island.
void AvENodeOverlay::OnPickClicked() {
  if (IsNear()) {
    AudioClick::Play();
    // Only the node's id is sent; claiming is left to whoever handles the action.
    ReactiveViewLayer::Dispatcher::Dispatch(AvE::GuitarPickTapped{props->node->nodeId});
  } else if (auto* director = WorldCameraStore::Instance().CameraDirector()) {
    // Moves from the current mode to Local, centred on the island, after which IsNear() holds and
    // another click reaches the branch above. Without a camera director the click has no effect.
    CameraModeTransition::Transition(*director, props->cameraState.mode, WorldCameraMode::Local, props->worldPos);
  }
}
