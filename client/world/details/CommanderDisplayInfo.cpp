/*
 * Collects what a commander card shows, from an entity or from a camp's object data, and puts it
 * on the portrait. Both constructors fill the same fields, so the view needn't know the source.
 * Render only decides on the mark for a defeated commander; the widget itself is filled by
 * UpdateFromProps after mounting and after each update.
 */
#include "client/world/details/CommanderDisplayInfo.h"

#include "client/army/commanders/CommanderWidget.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/CombatUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/social/PromptUtils.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/ParticipantStateManager.h"
#include "client/world/map/objects/WorldViewUtils.h"

using ReactiveViewLayer::ElementPtr;
using WorldShared::CombatUtils;
using WorldShared::ParticipantState;

EntityCommanderDisplayInfo::EntityCommanderDisplayInfo(const ClientContinentContext& context,
                                                       WorldShared::EntityData& entity, std::string title,
                                                       ParticipantState state) {
  const bool isPlayer = CombatUtils::IsPlayer(entity);
  Title = std::move(title);
  Subtitle = isPlayer ? WorldViewUtils::GetColoredDisplayName(entity) : entity.playerName;
  State = state;
  Health = ParticipantStateManager::GetEntityHealth(context, entity);
  std::optional<WorldShared::EntityFaction> opponent;
  // The army's power is computed against the local player's faction only if the entity is an
  // enemy; otherwise no opponent is taken into account.
  if (CombatUtils::AreEnemies(entity, LocalPlayerUtils::uid(), AllianceUtils::LocalAID())) {
    opponent = LocalPlayerUtils::EntityFaction();
  }
  Power = WorldShared::ArmyPowerUtils::GetArmyPower(context, entity, opponent);
  // A base with health 0 keeps an empty CommanderId and so appears undefended. An army at health 0
  // still shows its commander.
  if (entity.type != WorldShared::EntityType::Base || Health != 0) {
    CommanderId = entity.configId;
    Level = entity.level;
  }
  if (isPlayer && entity.uid != LocalPlayerUtils::uid()) {
    // Copies the uid because the click comes later, when the entity may be gone.
    OnHeaderClicked = [uid = entity.uid] { PromptUtils::ShowPlayerContextMenu(uid); };
  }
}

// Health and State keep their defaults, so a camp's defender appears at full health and ready.
AttackableCommanderDisplayInfo::AttackableCommanderDisplayInfo(const WorldShared::ObjectData& attackable,
                                                               std::string title) {
  Title = std::move(title);
  CommanderId = attackable.commanderId;
  Level = attackable.commanderLv;
  Power = attackable.armyPower;
}

// ---- Portrait

ElementPtr DetailsCommanderWidgetView::CreateElement(const CommanderDisplayInfo& info) {
  return Element<DetailsCommanderWidgetView>("CommanderWidget", kCommanderWidgetPrefabPath, info,
                                             Flags::ResizeAndAnchor);
}

ElementPtr DetailsCommanderWidgetView::Render() {
  ElementPtr root = GetComponentRoot();
  if (ParticipantStateManager::IsOut(props->State)) root->Add(Prefab("DefeatedIcon", kDefeatedPrefabPath));
  return root;
}

void DetailsCommanderWidgetView::UpdateFromProps() {
  auto* widget = refGameObject->Get<CommanderWidget>();
  // Without a commander there is no level, health or power to show, so the rest is skipped.
  if (props->CommanderId.empty()) return widget->SetUndefended();
  widget->SetCommander(props->CommanderId, props->Level, CommanderWidget::DetailMode::ShowHealth,
                       props->State != ParticipantState::Exhausted);
  widget->SetHealth(props->Health);
  widget->SetPower(props->Power);
}
