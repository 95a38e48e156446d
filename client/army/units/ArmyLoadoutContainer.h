/*
 * Shows one deck at a time and reuses its cards when another deck is shown. `Initialize` supplies
 * the two providers that the other methods read, so it has to come before a refresh. After that,
 * `RefreshUnitSlots` redraws the cards and `RefreshDeck` the name, edit icon and default mark,
 * independently of each other.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/army/units/BasePlayerArmyDataProvider.h"
#include "client/ui/widgets/layout/AlignUIElements.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

class UnitSlotCard;

// A deck in the deck editor: a card for each slot, its name, and which unit is being placed.
class ArmyLoadoutContainer : public engine::Component {
 public:
  using TargetInfo = ArmySelect::TargetInfo;

  // Shows a deck. If `data` is null, no slots are shown.
  void Initialize(const std::shared_ptr<BaseArmyDataProvider>& data,
                  const std::shared_ptr<BasePlayerArmyDataProvider>& playerData, const TargetInfo& targetInfo);
  // Leaves the name and the default mark alone. The target is used only to look up the units'
  // levels.
  void RefreshUnitSlots(const TargetInfo& targetInfo);
  void ForceRefresh();
  void RefreshDeck();
  // Copies the border and icon of `card` into the preview, so the card must already show the unit;
  // no reference to it is kept.
  void ActivatePlacementMode(const UnitSlotCard& card);
  void DeactivatePlacementMode();

  const std::vector<engine::Ref<UnitSlotCard>>& Slots() const { return m_slots; }  // includes unused slots
  std::int32_t NumSlots() const;                                                   // slots in the deck
  bool IsUpToDate() const;  // whether the cards show what is in the deck now

  static void describe(auto& type) {
    Fields<&ArmyLoadoutContainer::Grid, &ArmyLoadoutContainer::UnitSlotCardPrefab, &ArmyLoadoutContainer::DeckName,
           &ArmyLoadoutContainer::EditDeckNameButton, &ArmyLoadoutContainer::DefaultDeckButton,
           &ArmyLoadoutContainer::DefaultDeckCheck, &ArmyLoadoutContainer::CancelButton,
           &ArmyLoadoutContainer::CancelButtonText, &ArmyLoadoutContainer::PreviewSlotAligner,
           &ArmyLoadoutContainer::PreviewBorder, &ArmyLoadoutContainer::PreviewTexture,
           &ArmyLoadoutContainer::PreviewLabel, &ArmyLoadoutContainer::EditNameIcon,
           &ArmyLoadoutContainer::m_showDefaultButton>(type);
    type.method("OnEditDeckName", &ArmyLoadoutContainer::OnEditDeckName);
  }

 protected:
  void OnCreate() override { InternalInit(); }

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  void InternalInit();
  void OnEditDeckName();
  void OnNameEntered(const std::string& name);
  void OnSetDefaultDeck(engine::SceneObject*);

  Ref<toolkit::Grid> Grid;
  Ref<engine::SceneObject> UnitSlotCardPrefab;
  Ref<toolkit::Label> DeckName, CancelButtonText, PreviewLabel;
  Ref<toolkit::Widget> EditDeckNameButton, DefaultDeckButton, DefaultDeckCheck, CancelButton;
  Ref<Hux::AlignUIElements> PreviewSlotAligner;
  Ref<toolkit::Sprite> PreviewBorder, EditNameIcon;
  Ref<Hux::UITextureRef> PreviewTexture;
  // Whether the default-deck button comes back when placement mode ends.
  bool m_showDefaultButton = false;

  // Filled once by `InternalInit` and never shortened, so use `NumSlots` as the limit when only
  // slots of the deck count.
  std::vector<Ref<UnitSlotCard>> m_slots;
  bool m_initialized = false;
  // Null if there is no deck; the slot methods then act as for a deck without units.
  std::shared_ptr<BaseArmyDataProvider> m_data;
  std::shared_ptr<BasePlayerArmyDataProvider> m_playerData;
};
