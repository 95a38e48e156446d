/*
 * Draws a march as a line from the entity's previous hex to its next one. Render only places the
 * line prefab; UpdateFromProps then sets the ends and picks color and texture from two independent
 * answers, what the march intends and who owns it. For attacks, the intent is refined by looking
 * at who stands on the target hex.
 */
#include "client/world/map/DynamicPathPreview.h"

#include "client/session/LocalPlayerUtils.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/objects/WorldViewUtils.h"

using LineType = WorldMapConfig::LineType;
using LineOwner = WorldMapConfig::LineOwner;
using WorldShared::EntityEnteredHexOutcome;

ReactiveViewLayer::ElementPtr DynamicPathPreview::Render() {
  auto root = GetComponentRoot();
  root->Add(Prefab("PathPreview", "commanderLine"));
  return root;
}

void DynamicPathPreview::UpdateFromProps() {
  const WorldMapConfig* config = WorldMapConfig::Instance();
  // Without the line component or the config nothing is changed; the next mount or update tries
  // again.
  if (!marchLine || !config) return;
  const auto [color, texture] = config->GetMarchLineColorAndTexture(GetLineType(), GetLineOwner());
  marchLine->StartPosition = HexGrid::HexToWorld(props->entity->pos.prev);
  marchLine->EndPosition = HexGrid::HexToWorld(props->entity->pos.next);
  marchLine->SetTextureAndColor(texture, color);
}

LineType DynamicPathPreview::GetLineType() const {
  switch (props->entity->moveIntent) {
    case EntityEnteredHexOutcome::StartPVPCombat:
      // The local player is tested before allies, so a target hex that holds both an own and an
      // allied entity counts as an attack on the local player.
      if (IsIncomingOnLocalPlayer()) return LineType::AttackIncomingOnLocal;
      return IsIncomingOnAlliedPlayer() ? LineType::AttackIncomingOnAlly : LineType::Attack;
    case EntityEnteredHexOutcome::StartGroupCombat:
      if (IsIncomingOnLocalPlayer()) return LineType::RallyAttackIncomingOnLocal;
      return IsIncomingOnAlliedPlayer() ? LineType::RallyAttackIncomingOnAlly : LineType::RallyAttack;
    // Fights of this kind and the intents below skip the look at the target hex, so they have no
    // incoming variants.
    case EntityEnteredHexOutcome::StartPVECombat: return LineType::Attack;
    case EntityEnteredHexOutcome::StartGroupHarvest: return LineType::Rally;
    case EntityEnteredHexOutcome::ArrivedAtBase: return LineType::GoHome;
    default: return LineType::Default;
  }
}

bool DynamicPathPreview::IsIncomingOnLocalPlayer() const {
  // One matching entity on the target hex is enough, whatever else stands there.
  return (*continentContext)
      ->continent()
      .AnyEntitiesAt(props->entity->pos.next,
                     [](const WorldShared::EntityData& each) { return each.uid == LocalPlayerUtils::uid(); });
}

bool DynamicPathPreview::IsIncomingOnAlliedPlayer() const {
  return (*continentContext)
      ->continent()
      .AnyEntitiesAt(props->entity->pos.next,
                     [](const WorldShared::EntityData& each) { return WorldViewUtils::IsAlly(each.aid); });
}

LineOwner DynamicPathPreview::GetLineOwner() const {
  // Own marches are recognized by player id before the alliance is considered, so they get the
  // local style even if the player's own alliance counts as allied.
  if (props->entity->uid == LocalPlayerUtils::uid()) return LineOwner::Local;
  return WorldViewUtils::IsAlly(props->entity->aid) ? LineOwner::Ally : LineOwner::Enemy;
}
