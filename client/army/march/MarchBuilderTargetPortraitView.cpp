/*
 * Draws the target of a march: its picture or model, its health, and either the harvest time or
 * the expected difficulty. Render asks GetTexturePath for a flat picture and uses RenderTargetView
 * only if that path is empty. The target's flags then choose between MarchBuilderHarvestInfoView
 * and MarchBuilderCombatInfoView, which work from the march comparison in the props. Without a
 * continent context only the portrait part appears, as times and powers can't be computed.
 */
#include <algorithm>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/march/MarchBuilderTargetView.h"
#include "client/army/select/ArmySelectConfig.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/combat/view/HealthBarView.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/ui/kit/SidebarConfig.h"
#include "client/ui/kit/UIUtils.h"
#include "client/world/map/objects/WorldTargetView.h"

using ArmySelect::TargetInfo;
using ArmySelect::TargetType;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;
using WorldShared::EntityType;
using WorldShared::HarvestUtils;
using WorldShared::MoveTargetType;
using WorldShared::ObjectType;

// Only for these two types is the configId used to look up a commander's portrait; other entities
// get a model.
static bool IsBaseOrArmy(const WorldShared::EntityData& entity) {
  return entity.type == EntityType::Base || entity.type == EntityType::Army;
}

// An unknown commander gives an empty path, which makes Render fall back to the model.
static std::string PortraitOf(std::string_view commanderId) {
  const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commanderId);
  return config ? UIUtils::GetUITexturePath(config->fullSpriteName) : std::string();
}

std::string MarchBuilderTargetPortraitView::GetTexturePath() const {
  const TargetInfo& target = *props->targetInfo;
  if (target.entity && IsBaseOrArmy(*target.entity)) {
    const auto& context = *continentContext;
    // Zero health means that no commander defends the base or army, so the placeholder portrait
    // replaces the commander's. Without a context the health is unknown, and the commander's
    // portrait is used.
    if (!context || WorldShared::EntityUtils::GetHealth(*context, *target.entity) != 0) {
      return PortraitOf(target.entity->configId);
    }
    const ArmySelectConfig* config = ArmySelectConfig::Instance();
    return config ? config->NoCommanderPortraitTexturePath : std::string();
  }
  // Camps name their commander in the object itself. Harvestables and empty hexes have no portrait
  // and return an empty path.
  const bool isCamp = target.obj && target.obj->type == ObjectType::Attackable;
  return isCamp ? PortraitOf(target.obj->commanderId) : std::string();
}

ElementPtr MarchBuilderTargetPortraitView::RenderTargetView() const {
  const TargetInfo& target = *props->targetInfo;
  const SidebarConfig* config = SidebarConfig::Instance();
  const float scale = config ? config->MarchBuilderTargetViewScale : 1;
  const auto view = [&](MoveTargetType type, const std::string& id) {
    return WorldTargetView::Element("WorldTargetView", type, id, scale, /*isRendering=*/true);
  };
  if (const auto& entity = target.entity) {
    // An entity that isn't a player's but whose configId names a commander is drawn from that
    // config. The rest are drawn by eid, as the individual entity on the map.
    const bool isCommander = !WorldShared::CombatUtils::IsPlayer(*entity) &&
                             WorldRulesFacade::Instance().GetCommanderConfig(entity->configId);
    return isCommander ? view(MoveTargetType::NPC, entity->configId) : view(MoveTargetType::Entity, entity->eid);
  }
  // The order matters: neither entity nor object means that the army will encamp, and the lines
  // below rely on obj being set.
  if (!target.obj) return view(MoveTargetType::Encamp, "encamp");
  if (target.obj->type == ObjectType::Attackable) return view(MoveTargetType::NPC, target.obj->commanderId);
  return view(MoveTargetType::Harvestable, target.obj->configId);
}

ElementPtr MarchBuilderTargetPortraitView::Render() {
  const TargetInfo& target = *props->targetInfo;
  const std::string path = GetTexturePath();
  auto root = GetComponentRoot();
  auto portrait = root->Add(
      Prefab("MarchBuilderTargetPortraitWidget", "UI/SharedComponents/MarchBuilder/MarchBuilderTargetPortraitWidget"));
  // Hiding the texture for an empty path and adding the model only in that case ensures that
  // exactly one of the two is shown.
  portrait->Add(Bind("Texture", GOP().SetTexturePath(path).SetIsRendering(!path.empty())));
  auto model = portrait->Add(Bind("ModelContainer"));
  if (path.empty()) model->Add(RenderTargetView());

  auto info = portrait->Add(Bind("InfoContainer"));
  const auto& context = *continentContext;
  if (!context) return root;
  // A target with the harvest flag gets the harvest info even if it also has an attack flag.
  if (target.HasFlagSet(TargetType::HarvestAction)) {
    info->Add(MarchBuilderHarvestInfoView::Element("HarvestInfo", *context, *props));
  } else if (target.HasFlagSet(TargetType::AttackOrRallyAction)) {
    auto health = portrait->Add(Bind("HealthContainer"));
    if (target.health) {
      health->Add(HealthBarView::Element("HealthView", HealthBarView::Type::Commander, *target.health));
    }
    // Sites show their health but no difficulty. The difficulty also stays hidden until the
    // tutorial island is complete.
    const bool isSite = target.entity && WorldShared::EntityUtils::IsSite(*target.entity);
    if (NUEUtils::IsNUEIslandComplete(context.get()) && !isSite) {
      info->Add(MarchBuilderCombatInfoView::Element("CombatInfo", *context, *props));
    }
  }
  return root;
}

// ---- Duration and difficulty

static std::string HarvestTime(const ClientContinentContext& context, const MarchComparison& march) {
  // Requires targetInfo->obj; Element checks it before calling.
  const WorldShared::ObjectData& harvestable = *march.targetInfo->obj;
  const auto& commander = march.selectedCommander;
  // For a rally the duration is that of the whole group. The selected commander's speed is passed
  // as that of an additional member; until one is selected, joinerSpeed stays empty.
  if (march.groupEntity) {
    std::optional<float> joinerSpeed;
    if (commander) joinerSpeed = ClientCommanderUtils::CalcHarvestSpeed(harvestable, *commander).BuffedValue;
    return TimeUtils::GameFormatMS(
        ClientCommanderUtils::CalcHarvestDuration(context, harvestable, *march.groupEntity, joinerSpeed));
  }
  // A lone harvest depends entirely on the commander, so the label is blank until one is selected.
  if (!commander) return {};
  return TimeUtils::GameFormatMS(ClientCommanderUtils::CalcHarvestDuration(harvestable, *commander).BuffedValue);
}

ElementPtr MarchBuilderHarvestInfoView::Element(std::string id, const ClientContinentContext& context,
                                                const MarchComparison& march) {
  const auto& harvestable = march.targetInfo->obj;
  std::string verb, time;
  // Without an object or its config both labels stay empty, but the widget is still created.
  if (harvestable && WorldRulesFacade::Instance().GetWorldHarvestableConfig(harvestable->configId)) {
    verb = HarvestUtils::GetHarvestTypeTimeText(
        HarvestUtils::GetHarvestableType(harvestable.get(), LocalPlayerUtils::EntityFaction()));
    time = HarvestTime(context, march);
  }
  auto info = ViewContext::Prefab(std::move(id), "UI/SharedComponents/MarchBuilder/MarchBuilderHarvestInfoWidget");
  info->Add(ViewContext::Bind("VerbLabel", ViewContext::GOP().SetLabelText(verb)));
  info->Add(ViewContext::Bind("TimeLabel", ViewContext::GOP().SetLabelText(time)));
  return info;
}

// Picks the difficulty by the first rule that fits: undefended base, selected commander, rally
// that is only viewed, powers supplied by the caller, and finally "fair" if nothing is known. The
// result refers to an entry owned by config and is valid only as long as config is.
static const CombatInfoThreshold& CombatInfo(const ArmySelectConfig& config, const ClientContinentContext& context,
                                             const MarchComparison& march) {
  // The explicit return type keeps this a reference into config. A deduced type would copy the
  // entry, and the function would return a reference to a temporary.
  const auto compare = [&](std::int32_t mine, std::int32_t enemy) -> const CombatInfoThreshold& {
    // The ratio is above 1 if the player is stronger: 300 against 200 gives 1.5. An enemy power of
    // 0 is raised to 1 to avoid dividing by zero, so 300 against 0 gives 300.
    return config.GetCombatInfo(static_cast<float>(mine) / static_cast<float>(std::max(enemy, 1)));
  };
  const TargetInfo& target = *march.targetInfo;
  // Applies to bases only; an army at zero health is still compared by power.
  const bool isUndefended = target.entity && target.entity->type == EntityType::Base &&
                            WorldShared::EntityUtils::GetHealth(context, *target.entity) == 0;
  if (isUndefended) return config.CombatInfoGateUndefended;
  if (march.selectedCommander) {
    return compare(ArmySelectUtils::GetLocalArmyPower(*march.selectedCommander, march.selectedDeck, target),
                   ArmySelectUtils::GetEnemyArmyPower(context, target));
  }
  if (target.type == TargetType::ViewAttackRally) return config.CombatInfoRallyBattle;
  return march.powerProps ? compare(march.powerProps->myPower, march.powerProps->enemyPower) : config.CombatInfoFair;
}

ElementPtr MarchBuilderCombatInfoView::Element(std::string id, const ClientContinentContext& context,
                                               const MarchComparison& march) {
  auto info = ViewContext::Prefab(std::move(id), "UI/SharedComponents/MarchBuilder/MarchBuilderCombatInfoWidget");
  // Without the config asset the widget appears with neither text nor colour set here.
  if (const ArmySelectConfig* config = ArmySelectConfig::Instance()) {
    const CombatInfoThreshold& threshold = CombatInfo(*config, context, march);
    info->Add(ViewContext::Bind("Label", ViewContext::GOP().SetLabelText(threshold.locKey)));
    info->Add(ViewContext::Bind("Background", ViewContext::GOP().SetWidgetColor(threshold.bgColor)));
  }
  return info;
}
