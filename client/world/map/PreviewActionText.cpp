/*
 * Shows a label over a hex that names the fight or harvest the entity would start by moving there.
 * Render takes the wording from TextId and adds the label even when there is none, only inactive.
 * ComponentDidMount attaches CalcPosition once; since that method reads the current props on each
 * call, a new hex needs no new provider.
 */
#include "client/world/map/PreviewActionText.h"

#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/HexRules.h"
#include "client/ui/view/Updaters.h"
#include "client/world/data/HexGrid.h"

using WorldShared::EntityEnteredHexOutcome;
using WorldShared::HexRules;

std::string PreviewActionText::TextId() const {
  const ClientContinentContext& context = **continentContext;
  switch (
      HexRules::GetEnteredHexOutcome(context, *props->entity, props->hexPos, HexRules::HexOutcomeLocation::MoveStart)) {
    case EntityEnteredHexOutcome::StartPVECombat: return "ID_ATTACK_NPC";
    case EntityEnteredHexOutcome::StartPVPCombat: return "ID_ATTACK";
    case EntityEnteredHexOutcome::StartHarvest:
      return WorldShared::HarvestUtils::GetHarvestTypeVerbText(
          WorldShared::HarvestUtils::GetHarvestableTypeAtPos(context, props->hexPos, props->entity->faction));
    // Any other outcome gives an empty text, which makes Render deactivate the label.
    default: return {};
  }
}

ReactiveViewLayer::ElementPtr PreviewActionText::Render() {
  auto root = GetComponentRoot();
  const std::string text = TextId();
  root->Add(Prefab("PreviewText", "UI/SharedComponents/Widgets/ui_previewActionText_01_pre",
                   GOP().SetActive(!text.empty()), Flags::PooledUI))
      ->Add(Bind("Label", GOP().SetLabelText(text)));
  return root;
}

void PreviewActionText::ComponentDidMount() {
  if (!previewText) return;
  previewText->GetOrAdd<ReactiveViewLayer::PositionUpdater>().SetPositionProvider(
      {this, &PreviewActionText::CalcPosition}, ReactiveViewLayer::PositionUpdaterOptions::ForceZeroLocalZ);
}

engine::Vector3 PreviewActionText::CalcPosition() {
  if (!*worldCamera || !*uiCamera) return {};
  // Only x and y are kept, so the UI camera gets a point with depth 0.
  const engine::Vector3 point = (*worldCamera)->WorldToScreen(HexGrid::HexToWorld(props->hexPos));
  return (*uiCamera)->ScreenToWorld({point.x, point.y, 0});
}
