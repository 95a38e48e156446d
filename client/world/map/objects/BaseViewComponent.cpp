/*
 * Builds the parts of a base as elements and then adjusts the objects made from them. Render picks
 * the model, shield, garrison and opponent; after each mount or update, UpdateFromProps sets
 * colors, level number and the part that shows how far an outpost has fallen. Looping health
 * effects are created and disposed of by hand: state_ and vfxCount record what is playing, so they
 * must be ended before either changes. A move ends them early, and the following update starts
 * them again at the new hex.
 */
#include "client/world/map/objects/BaseViewComponent.h"

#include <algorithm>
#include <cmath>

#include "client/fx/VFXManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/objects/BaseColorComponent.h"
#include "client/world/map/objects/CombatAnimationView.h"
#include "client/world/map/objects/GarrisonTowersView.h"
#include "client/world/map/objects/WorldObjectComponent.h"
#include "client/world/map/objects/WorldViewUtils.h"

using ReactiveViewLayer::ElementPtr;
using WorldShared::CombatUtils;
using WorldShared::EntityAttribute;
using WorldShared::EntityAttributeUtils;
using WorldShared::EntityData;
using WorldShared::EntityUtils;

namespace {

constexpr const char* kHealthVFXListTehlani[] = {"vfx_firepit_01_pre", "vfx_firepit_smoke_low",
                                                 "vfx_firepit_smoke_High"};
constexpr const char* kHealthVFXListKovant[] = {"vfx_kovant_baseHealth_healthy", "vfx_sparksSmoke_01_pre",
                                                "vfx_sparksSmoke_02_pre"};
constexpr float kArrivalVFXSeconds = 3;

}  // namespace

engine::Vector3 BaseViewComponent::WorldPosition() const { return HexGrid::HexToWorld(props->data->pos.next); }

ElementPtr BaseViewComponent::Render() {
  auto root = GetComponentRoot();
  const auto& context = **continentContext;
  EntityData& base = *props->data;
  const engine::Vector3 position = WorldPosition();
  if (const auto opponent = WorldViewUtils::GetOpponentForDisplay(context, base)) {
    root->Add(CombatAnimationView::Element(opponent));
  }
  const ElementPtr model = root->Add(Prefab("Model", WorldViewUtils::GetBasePrefabPath(context, base),
                                            GOP().SetGlobalPosition(position), Flags::UsePooledPrefab));
  const ElementPtr level =
      model->Add(Bind("Level_loc"))
          ->Add(Prefab("LevelModel", "pce_hexNewBaseLevel_pre",
                       GOP().SetLocalPosition({0, 0, 0}).SetLocalScale({1, 1, 1}), Flags::UsePooledPrefab));
  const bool isPlayerBase = CombatUtils::IsPlayer(base);
  // IsShieldShown would also be true for a low-level base of the computer, so the owner is checked
  // first.
  const bool hasShield = isPlayerBase && IsShieldShown();
  // Set before the early return, so that bases of the computer get their shield part switched off
  // too.
  level->Add(BindOptional("Shield", GOP().SetActive(hasShield)));
  if (!isPlayerBase) return root;

  // Requested for players' bases alone. For others the locator stays empty, and ShowBaseHealthVFX
  // then records the state without creating effects.
  model->Add(BindOptional("BaseHealthVFX_loc"));
  constexpr int kMaxReinforcements = 6;
  // A count of -1 makes the garrison view use the actual number of participants.
  GarrisonProperties garrison{.entity = props->data,
                              .defenderCountOverride = DebugShowMaxReinforcements ? kMaxReinforcements : -1};
  garrison.SetGlobalPosition(position);
  root->Add(Element<GarrisonTowersView>("Garrisons", std::move(garrison)));
  if (hasShield) root->Add(RenderShield());
  return root;
}

// Bases below a minimum level can't be attacked, and show a shield, too.
bool BaseViewComponent::IsShieldShown() const {
  const auto& context = **continentContext;
  return DebugShowShields || CombatUtils::HasShield(context, *props->data) ||
         EntityUtils::GetCommonsLevel(context, *props->data) <
             BalanceDataFacade::Instance().global_values().MinLvToBeAtkd;
}

ElementPtr BaseViewComponent::RenderShield() {
  const auto& context = **continentContext;
  constexpr std::int64_t kMarginMS = 100;  // so that the shield is gone when the view updates
  std::int64_t remainingMS = 0;
  // The timer renders the view again once the shield has run out: with 5000 ms left, it fires
  // after 5.1 seconds. A shield shown just for a low level or by the developer option has no end
  // to wait for.
  if (EntityAttributeUtils::GetRemainingTime(context, *props->data, CombatUtils::METHOD_ATTACK_SHIELD, remainingMS)) {
    callbackTimer.SetTimer("Shield", {this, &BaseViewComponent::MarkDirty},
                           static_cast<float>(remainingMS + kMarginMS) / 1000);
  }
  const float scale = RulesFacade::Instance().GetWMShieldScale(EntityUtils::GetCommonsLevel(context, *props->data));
  return Prefab("Shield", "ui3d_shield_01_pre",
                GOP().SetGlobalPosition(WorldPosition()).SetLocalScale(engine::Vector3(scale)), Flags::UsePooledPrefab);
}

void BaseViewComponent::ComponentDidMount() {
  const bool isTehlani = props->data->faction == WorldShared::EntityFaction::Tehlani;
  // Must come before ShowBaseHealthVFX, which indexes this list by state. Both lists therefore
  // follow the order of BaseHealthState: healthy, damaged, zeroed.
  vfxDict = isTehlani ? kHealthVFXListTehlani : kHealthVFXListKovant;
  ShowBaseHealthVFX(state_);
  UpdateFromProps();
}

void BaseViewComponent::UpdateFromProps() {
  const auto& context = **continentContext;
  EntityData& base = *props->data;
  // Without a model there is nothing to adjust. ComponentDidUpdate calls this again later.
  if (!baseGO) return;
  WorldObjectComponent::SetUp(*baseGO, WorldObjectType::Entity, base.eid);
  if (auto* color = baseGO->GetInChildren<BaseColorComponent>(engine::Inactive::Included)) {
    color->SetState(base.baseId, base.aid);
  }
  WorldViewUtils::SetNumber(levelGO.Get(), EntityUtils::GetCommonsLevel(context, base));
  if (CombatUtils::IsNPC(base)) {
    constexpr int kVisualStates = 4;
    const int visualState = GetNPCBaseVisualState(base);
    // The first four children are the stages of decay, and exactly the one for the current state
    // is active. Children after them, such as the locator of the level, keep their state; a model
    // with fewer children is handled without reading past its end.
    const int parts = std::min(kVisualStates, static_cast<int>(baseGO->ChildCount()));
    for (int i = 0; i < parts; ++i) baseGO->Child(static_cast<std::size_t>(i))->SetActive(i == visualState);
  }
  // The count is 0 after ComponentWillUpdate has ended the effects for a move, so they restart
  // even if the health is the same.
  if (const BaseHealthState newState = GetState(context, base); newState != state_ || vfxCount == 0) {
    EndBaseHealthVFX();
    ShowBaseHealthVFX(newState);
  }
}

BaseViewComponent::BaseHealthState BaseViewComponent::GetState(const ClientContinentContext& context,
                                                               EntityData& base) {
  if (DebugHealthState) return *DebugHealthState;
  double health = 0, damage = 0;
  EntityAttributeUtils::GetModifiedValue(context, base, EntityAttribute::BASE_MAX_HEALTH, health);
  // Without a damage value the base is healthy. Returning here keeps a health and a damage of 0
  // from being taken as equal, which would mean Zeroed.
  if (!EntityAttributeUtils::GetModifiedValue(context, base, EntityAttribute::BASE_DAMAGE, damage)) {
    return BaseHealthState::Healthy;
  }
  if (damage == health) return BaseHealthState::Zeroed;
  return damage > 0 ? BaseHealthState::Damaged : BaseHealthState::Healthy;
}

// Maps the share of finished participants to a stage from 0, intact, to 3, all done. With 9
// participants a third is 3, so the stage changes at 3, 6 and 9. The division rounds down: with 8
// a third is 2, and stage 2 begins at 4.
int BaseViewComponent::GetNPCBaseVisualState(const EntityData& base) {
  if (!base.groupData) return 0;
  const auto participantCount = static_cast<std::int32_t>(base.groupData->participants.size());
  const auto third = participantCount / 3;
  const std::int32_t doneCount = WorldShared::RallyUtils::CountDone(base);
  // Tested before the thirds, since a full count also satisfies the test for stage 2.
  if (doneCount == participantCount) return 3;
  if (doneCount == 0) return 0;  // `third` can be 0, for which the next line would return 2
  if (doneCount >= 2 * third) return 2;
  return doneCount >= third ? 1 : 0;
}

void BaseViewComponent::ShowBaseHealthVFX(BaseHealthState newState) {
  // Stored even if there is no locator, so that UpdateFromProps compares the next state with the
  // right one.
  state_ = newState;
  if (!baseHealthVFXLocator) return;
  const char* effect = vfxDict[static_cast<std::size_t>(newState)];
  vfxCount = static_cast<int>(baseHealthVFXLocator->ChildCount());
  for (int i = 0; i < vfxCount; ++i) {
    const engine::Vector3 anchor = baseHealthVFXLocator->Child(static_cast<std::size_t>(i))->LocalPosition();
    // The effects are placed in world space and don't follow the model, which is why a move has to
    // end and recreate them. The index in the id keeps those of one base apart.
    VFXManager::CreateFX(effect, WorldPosition() + anchor, engine::kNoRotation, engine::Vector3(1), VFXId(i),
                         VFXManager::Caps::BASE_STATUS_VFX, /*loop=*/true);
  }
}

void BaseViewComponent::EndBaseHealthVFX() {
  // Effect and id must be the ones passed to CreateFX, so this has to run while state_ still holds
  // the old state. With a count of 0 it does nothing, and calling it twice is harmless.
  for (int i = 0; i < vfxCount; ++i) VFXManager::Dispose(vfxDict[static_cast<std::size_t>(state_)], VFXId(i));
  vfxCount = 0;
}

// Plays the arrival effect if the base has moved.
void BaseViewComponent::ComponentWillUpdate(const BaseViewProperties& newProps) {
  // `props` still holds the old properties at this point, which makes the comparison possible.
  const HexPos hex = newProps.data->pos.next;
  if (hex == props->data->pos.next) return;
  EndBaseHealthVFX();
  WorldVFXUtils::FireAndForget("vfx_wm_build_7hex", hex, kArrivalVFXSeconds);
}

void BaseViewComponent::ComponentWillUnmount() {
  // The shield timer calls back into this view, so it must not outlive it.
  callbackTimer.CancelAll();
  EndBaseHealthVFX();
}
