// Health and repair of the gate and its turrets.

#include <algorithm>
#include <utility>

#include "client/combat/reports/defense/BaseDefenseConfig.h"
#include "client/combat/reports/defense/BaseDefenseViews.h"
#include "client/combat/view/HealthBarView.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/region/data/LocalGateUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/view/GridViewComponent.h"

using BaseDefense::BaseDefenseState;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewElement;
using RepairState = BaseDefenseInfoView::RepairState;

// A time that has passed counts as 0, so a countdown never turns negative while it waits for the
// next update.
static std::string TimeUntil(std::int64_t ts) {
  return TimeUtils::GameFormatMS(std::max<std::int64_t>(ts - Hux::Time::NowMS(), 0));
}

// Being whole outranks the clock: something undamaged is Repaired even while a cooldown is still
// running. For anything damaged the clock decides, and at exactly `repairTS` the repair is already
// free.
static RepairState FindRepairState(bool isWhole, std::int64_t repairTS) {
  return isWhole                         ? RepairState::Repaired
         : Hux::Time::NowMS() < repairTS ? RepairState::Cooldown
                                         : RepairState::FreeRepair;
}
RepairState BaseDefenseInfoView::GateState(const BaseDefenseState& defense) {
  return FindRepairState(defense.GateHealth() >= defense.MaxGateHealth(), defense.GateRepairTS());
}
RepairState BaseDefenseInfoView::TurretState(const BaseDefenseState& defense) {
  return FindRepairState(!defense.IsAnyTurretDamaged(), defense.TurretRepairTS());
}

// Whether the base must soon relocate because its gate has fallen. Speeding up the gate's repair prevents this.
static bool IsAboutToRelocate(const BaseDefenseState& defense) {
  // A timestamp of 0 or less means that no relocation is pending, even if the gate has fallen.
  return defense.GateHealth() == 0 && defense.CriticalRelocateTS() > 0;
}

// A tap always sends the action; the store decides what to do in the current state.
template <class Action>
static ElementPtr RepairButton(std::string id, RepairState state, std::int64_t repairTS) {
  CTAButtonProperties button;
  // During the cooldown the label is the remaining time, which OncePerSecond later rewrites in
  // place. The style keeps its default here, and only a whole gate or turret set gets the disabled
  // look.
  if (state == RepairState::Cooldown) {
    button.mode = CTAButton::Mode::OneLineWithIcon;
    button.color = CTAButton::StyleColor::Secondary;
    button.label1 = TimeUntil(repairTS);
    button.icon = "ic_time";
  } else {
    const bool isWhole = state == RepairState::Repaired;
    button.style = isWhole ? CTAButton::Style::Disabled : CTAButton::Style::Active;
    button.label1 = isWhole ? "ID_UI_REPAIR" : "ID_UI_FREE_REPAIR";
  }
  button.useContainerBounds = true;
  // The actions carry no data; their type alone tells the store whether the gate or the turrets
  // are meant.
  button.onClick = [] { Dispatcher::Dispatch(Action{}); };
  return CTAButtonView::Element(std::move(id), std::move(button));
}

ElementPtr BaseDefenseInfoView::Render() {
  // These three members record what this render is based on. They must be set before AddGate and
  // AddTurrets, which read them, and OncePerSecond compares against them to notice a change.
  lastGateState = GateState(*props->defenseState);
  lastTurretState = TurretState(*props->defenseState);
  wasAboutToRelocate = IsAboutToRelocate(*props->defenseState);
  auto root = GetComponentRoot();
  auto widget = root->Add(Prefab("BaseDefenseArmyWidget", "UI/SharedComponents/BaseDefense/BaseDefenseInfoWidget"));
  AddGate(*widget);
  AddTurrets(*widget);
  return root;
}

void BaseDefenseInfoView::AddGate(ViewElement& widget) const {
  const BaseDefenseState& defense = *props->defenseState;
  const BaseDefenseConfig& config = BaseDefenseConfig::Instance();
  const std::int32_t health = defense.GateHealth();
  const std::int32_t maxHealth = defense.MaxGateHealth();
  widget.Add(Bind("Gate", GOP().SetSpriteName(BySide("icn_tl_gate_01", "icn_kovant_gate_01"))));
  widget.Add(Bind("GateRepairLabel", GOP().SetIsRendering(health < maxHealth)));
  // While a relocation is pending, this label and the next one switch together: the description
  // turns critical and the ratio gives way to a countdown.
  widget.Add(Bind("GateHealthDescription",
                  GOP().SetLabelText(wasAboutToRelocate ? "ID_UI_VILLAGE_CRITICAL" : "ID_UI_GATE_HEALTH")));
  widget.Add(
      Bind("GateHealthRatio",
           GOP().SetLabelText(wasAboutToRelocate ? TimeUntil(defense.CriticalRelocateTS())
                                                 : Hux::Localizer::Substitute(
                                                       "ID_BASIC_RATIO", {{"number1", std::to_string(health)},
                                                                          {"number2", std::to_string(maxHealth)}}))));
  // One chunk and its gap. With the default sizes and a maximum health of 20 this is 21 + 4 = 25,
  // so the container becomes 4 + 20 * 25 = 504 wide, the first 4 being the extra gap at the edge.
  const int paddedChunkWidth = config.ChunkSize(maxHealth) + config.GateHealthChunkPadding;
  auto bar = widget.Add(
      Bind("GateHealthContainer", GOP().SetWidgetWidth(config.GateHealthChunkPadding + maxHealth * paddedChunkWidth)));
  // Leaves the bar out if its chunks would not fit. This also keeps a maximum health of 0 away
  // from the bar view, which divides by it.
  if (config.ChunkSize(maxHealth) > 0) {
    bar->Add(Element<BaseDefenseGateHealthBarView>("GateHealthBar", {.health = health, .maxHealth = maxHealth}));
  }
  widget.Add(Bind("RepairGateButtonContainer"))
      ->Add(RepairButton<BaseDefense::RepairGate>("RepairGateButton", lastGateState, defense.GateRepairTS()));
}

void BaseDefenseInfoView::AddTurrets(ViewElement& widget) const {
  const BaseDefenseState& defense = *props->defenseState;
  auto turrets = widget.Add(Bind("TurretsContainer"));
  // The end of the turrets is marked by the id -1, so their number need not be known here. The
  // same index selects the id, the health and the model.
  for (std::int32_t i = 0; LocalGateUtils::GetTurretID(i) != -1; ++i) {
    turrets->Add(BaseDefenseTurretView::Element("Turret" + std::to_string(i), i, defense.GetTurretHealth(i)));
  }
  const bool isDamaged = lastTurretState != RepairState::Repaired;
  widget.Add(Bind("TurretRepair", GOP().SetActive(isDamaged)));
  auto container = widget.Add(Bind("RepairTurretsButtonContainer"));
  // The container stays empty when no turret is damaged, so the turrets' button exists only at
  // times, while the gate's button is added in every state.
  if (!isDamaged) return;
  container->Add(
      RepairButton<BaseDefense::RepairTurrets>("RepairTurretsButton", lastTurretState, defense.TurretRepairTS()));
}

// The tick is needed because the states depend on the clock: a cooldown can end without any change
// to the store's data.
void BaseDefenseInfoView::ComponentDidMount() {
  Listen(NoxTimeManager::Instance().OnHuxTick, &BaseDefenseInfoView::OncePerSecond);
}

// Works out the states anew and renders again only if one differs from the last render. Otherwise
// just the running countdowns get new texts, which spares rebuilding the views every second.
void BaseDefenseInfoView::OncePerSecond() {
  const BaseDefenseState& defense = *props->defenseState;
  const RepairState gate = GateState(defense);
  const RepairState turrets = TurretState(defense);
  const bool isAboutToRelocate = IsAboutToRelocate(defense);
  if (gate != lastGateState || turrets != lastTurretState || isAboutToRelocate != wasAboutToRelocate)
    return MarkDirty();
  // During the cooldown the label holds nothing but the time, so it can be replaced as a whole. In
  // the other states it holds a fixed caption that must stay.
  if (gate == RepairState::Cooldown && repairGateButton) repairGateButton->SetLabel1(TimeUntil(defense.GateRepairTS()));
  if (turrets == RepairState::Cooldown && repairTurretsButton) {
    repairTurretsButton->SetLabel1(TimeUntil(defense.TurretRepairTS()));
  }
  // Outside a pending relocation this label shows the health ratio, which must not be overwritten.
  if (isAboutToRelocate && gateHealthLabel) gateHealthLabel->SetText(TimeUntil(defense.CriticalRelocateTS()));
}

// ---- The gate

ElementPtr BaseDefenseGateHealthBarView::Render() {
  const BaseDefenseConfig& config = BaseDefenseConfig::Instance();
  auto root = GetComponentRoot();
  // A grid cell holds a chunk and its gap: 500 / 20 = 25 for a chunk of 21 and a padding of 4.
  // `maxHealth` must not be 0, which AddGate ensures.
  auto grid = root->Add(Element<ReactiveViewLayer::GridViewComponent>(
      "GridView", {.elementWidth = config.GateHealthBarWidth / props->maxHealth}));
  for (int i = 0; i < props->maxHealth; ++i) {
    // A fallen gate shows every chunk in the critical color. Otherwise the first `health` chunks
    // are full: at 3 of 5, the chunks 0 to 2 are full and 3 and 4 are empty.
    const engine::Color& color = props->health == 0  ? config.CriticalHealthChunkColor
                                 : i < props->health ? config.FullHealthChunkColor
                                                     : config.EmptyHealthChunkColor;
    grid->Add(Element<BaseDefenseGateHealthChunkView>(std::to_string(i),
                                                      {.width = config.ChunkSize(props->maxHealth), .color = color}));
  }
  return root;
}

ElementPtr BaseDefenseGateHealthChunkView::Render() {
  auto root = GetComponentRoot();
  root->Add(Prefab("GateHealthChunk", "UI/SharedComponents/BaseDefense/GateHealthChunk",
                   GOP().SetWidgetColor(props->color).SetWidgetWidth(props->width)));
  return root;
}

// ---- A turret

ElementPtr BaseDefenseTurretView::Element(std::string id, std::int32_t turretIndex, float health) {
  using ReactiveViewLayer::ViewContext;
  constexpr float kQuadSize = 152;
  const BaseDefenseConfig& config = BaseDefenseConfig::Instance();
  // The turret is put together from prefabs without a view of its own, so a new health value
  // appears only when BaseDefenseInfoView renders again.
  auto turret = ViewContext::Prefab(std::move(id), "UI/SharedComponents/BaseDefense/BaseDefenseTurretWidget");
  turret->Add(ViewContext::Bind("Health"))
      ->Add(HealthBarView::Element("HealthView", HealthBarView::Type::Turret, health));
  turret->Add(ViewContext::Prefab("StencilQuad", "UI/SharedComponents/StencilQuad",
                                  ViewContext::GOP().SetLocalScale(engine::Vector3(kQuadSize))));
  // Offset, rotation and scale come from the config and are the same for each turret; only the
  // prefab depends on the index.
  turret->Add(ViewContext::Bind("ModelContainer"))
      ->Add(ViewContext::Prefab("Model", std::string(LocalGateUtils::GetTurretPrefab(turretIndex)),
                                ViewContext::GOP()
                                    .SetLocalPosition(config.TurretModelOffset)
                                    .SetLocalRotation(engine::FromEuler(config.TurretModelRotation))
                                    .SetLocalScale(config.TurretModelScale)
                                    .SetChildrenShadersToUIMode()));
  // Compares with exactly 0, so a turret with the slightest health left does not appear destroyed.
  turret->Add(ViewContext::Bind("DestroyedState", ViewContext::GOP().SetIsRendering(health == 0)));
  return turret;
}
