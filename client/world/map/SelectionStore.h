#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/rules/world/EntityData.h"
#include "client/social/SacredSiteActions.h"
#include "client/ui/view/Store.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldActions.h"
#include "client/world/input/WorldTouchActions.h"
#include "client/world/map/SelectionActions.h"

// At most one of these is selected: a hex, a marching entity, the line of a march, or an army that the finger holds.
struct SelectionState {
  std::string PressedEntityID;
  std::int64_t LastPressedEntityTime = 0;  // start of the press, by the continent's clock
  bool PressedIsDraggable = false;
  bool SelectedEntityMoving = false;  // whether it was moving when it was selected
  std::string SelectedEntityID;
  HexPos SelectedHexPos = HexPos::Invalid;  // if a line is selected: the hex where it was touched
  std::string SelectedLineEntityID;

  bool IsEntitySelected() const { return !SelectedEntityID.empty(); }
  bool IsHexSelected() const { return SelectedHexPos != HexPos::Invalid; }
  bool HasPressedEntity() const { return !PressedEntityID.empty(); }
  // Whether the entity is selected itself, or rests on the selected hex.
  bool IsEntityVisuallySelected(const WorldShared::EntityData& entity) const;
};

// The player's selection on the map of the continent. Resting entities are selected by their hex, marching ones by
// their id.
class SelectionStore : public ReactiveViewLayer::Store<SelectionStore, SelectionState> {
 public:
  SelectionStore();

 private:
  using EntityData = WorldShared::EntityData;
  using ObjectData = WorldShared::ObjectData;

  void OnContinentContextChanged(const ContinentContextChanged& action);
  void OnWorldInitialized(const WorldInitialized&);
  void OnWorldShutdown(const WorldShutdown&);
  void OnTapped(const WorldTouchTapped& action);
  void OnClearSelection(const ClearSelectionAction&) { ClearSelection(); }
  void OnSelectAndFollowEntity(const SelectAndFollowEntity& action);
  void OnSelectAndCenterOnHex(const SelectAndCenterOnHex& action);
  void OnReleased(const WorldTouchReleased&);
  void OnLongPress(const WorldTouchLongPress& action);
  void OnLogSelectedEntityData(const LogSelectedEntityData&);
  void OnLogSelectedHexData(const LogSelectedHexData&);
  void OnRecalculate(const RecalculateCurrentSelectionState&) { Notify(); }
  void OnSacredSiteEnded(const SacredSiteEnded& action);

  void StopListening();
  void OnEntityLookupChanged();
  void OnUpdate();

  void TapObject(const WorldRaycastHit& hit);
  void TapHex(HexPos tapped);
  void SelectHex(HexPos hex, bool toggleSelection);
  void SelectEntity(const EntityData& entity, bool toggleSelection);
  void SelectPreferedTarget(const EntityData& entity, bool toggleSelection, bool followEntity, bool centerOnHex);
  void PickMarchLine(const engine::Vector3& position);
  void PressEntity(const EntityData& entity);
  void ClearSelection();
  bool IsEmptyHex(HexPos hex) const;

  static void PlaySelectionSound(const std::string& sound);  // plays `sound` and the sound that all selections share
  std::string SoundOf(HexPos hex) const;
  static std::string SoundOf(const ObjectData& object);
  std::string SoundOfEntitiesAt(HexPos hex) const;

  std::shared_ptr<ClientContinentContext> context;
  std::shared_ptr<ClientContinentContext> listensTo_;  // null unless the map is open
};
