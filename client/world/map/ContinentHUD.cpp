/*
 * Adds the menus, panels and overlays that lie over the continent map. Render first looks at the
 * camera mode and the visibility of the HUD, then adds either a hex, an entity or a line selection
 * or else the bookmarks, and finally the overlays of sectors, armies and the home base. The items
 * of the radial menu come from GetMenuItems, which derives menu types from the selection and keeps
 * the items that have a MenuAction. CreateHexOverlay picks the panel that describes the selected
 * hex.
 */
#include "client/world/map/ContinentHUD.h"

#include <set>

#include "client/army/harvest/HarvestableInfoOverlay.h"
#include "client/army/map/ArmyEntityOverlay.h"
#include "client/core/text/Localizer.h"
#include "client/progression/tutorial/overlays/NUEHexInfoOverlay.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/on-map/BaseInfoOverlay.h"
#include "client/region/on-map/BaseOverlay.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/sdk/social/BookmarkManager.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/PlayerProfileManager.h"
#include "client/social/AllianceUtils.h"
#include "client/social/bookmarks/BookmarkOverlay.h"
#include "client/social/bookmarks/BookmarkUtils.h"
#include "client/ui/hud/radial/MenuUtils.h"
#include "client/ui/kit/FromScreen.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/CommanderIconOverlay.h"
#include "client/world/map/HexInfoOverlay.h"
#include "client/world/map/MenuAction.h"
#include "client/world/map/NPCInfoOverlay.h"
#include "client/world/map/OffScreenTarget.h"
#include "client/world/map/PathUtils.h"
#include "client/world/map/PreviewActionText.h"
#include "client/world/map/SectorOverlay.h"
#include "client/world/map/SelectedLineMenu.h"
#include "client/world/map/strategy/OverviewTerrainView.h"
#include "client/world/map/strategy/SectorStrategyOverlay.h"
#include "client/world/map/strategy/StrategyLegend.h"
#include "client/world/sacred-sites/SiteInfoOverlays.h"
#include "engine/core/Enum.h"
#include "toolkit/core/Root.h"

using Hux::Zentro::BookmarkManager;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewElement;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::MovementUtils;
using WorldShared::ObjectType;
using WorldShared::RallyUtils;

// ---- The menu

static MenuType MenuOf(EntityType type) {
  // None makes MenusOfSelection log an error. AllianceHome has no case, because that function
  // handles a hex owned by one before it asks here.
  switch (type) {
    case EntityType::Base: return MenuType::BaseActions;
    case EntityType::Army: return MenuType::ArmyActions;
    case EntityType::SacredSite: return MenuType::SacredSite;
    case EntityType::ControlPoint: return MenuType::ControlPointActions;
    default: return MenuType::None;
  }
}

static bool CanAllianceHaveHomes() {
  const auto alliance = AllianceUtils::GetLocalAlliance();
  const AllianceConfig* config = alliance ? AllianceUtils::GetAllianceConfig(*alliance) : nullptr;
  // Without an alliance or its config the answer is no.
  return config && config->numElderspires != 0;
}

static std::set<MenuType> MenusOfSelection(const ClientContinentContext& context) {
  const SelectionState& selectionState = *SelectionStore::Instance().GetState();
  const auto& continent = context.continent();
  // A base move comes before any selection, so the menus of the selected hex or entity are not
  // offered until it ends.
  if (BaseMoveStore::Instance().GetState()->IsMovingBase()) return {MenuType::MoveBaseActions};
  if (selectionState.IsEntitySelected()) {
    const auto entity = continent.TryGetEntity(selectionState.SelectedEntityID);
    // An id that is no longer on the continent is treated like an army, so it gives the army's
    // menu instead of an error.
    if (!entity || entity->type == EntityType::Army) return {MenuType::ArmyActions};
    engine::log::Error("Unhandled entity type: {}", engine::EnumName(entity->type));
    return {};
  }
  if (!selectionState.IsHexSelected()) return {};
  const auto owner = continent.GetOwnerAt(selectionState.SelectedHexPos);
  // Returns without HexActions: such a hex offers the home's menu or nothing.
  if (owner && owner->type == EntityType::AllianceHome) {
    return CanAllianceHaveHomes() ? std::set{MenuType::AllianceHomeActions} : std::set<MenuType>();
  }
  // A set, because a hex can hold several entities of a type: two armies add ArmyActions once. It
  // also sorts the menus by their enum values, which sets the order of the items in GetMenuItems.
  std::set menus{MenuType::HexActions};
  for (const auto& entity : continent.GetEntitiesAt(selectionState.SelectedHexPos)) {
    const MenuType menu = MenuOf(entity->type);
    if (menu == MenuType::None) {
      engine::log::Error("Unhandled entity type: {}", engine::EnumName(entity->type));
    } else {
      menus.insert(menu);
    }
  }
  return menus;
}

// Returns the menu for the tutorial's first visit to the map, when the player can only look around and go home.
static std::vector<MenuItemData> ItemsOfFreePan(const ClientContinentContext& context) {
  const SelectionState& selectionState = *SelectionStore::Instance().GetState();
  const auto owner =
      selectionState.IsHexSelected() ? context.continent().GetOwnerAt(selectionState.SelectedHexPos) : nullptr;
  // Any hex that belongs to the player counts. For other hexes, and without a selected hex, the
  // menu is empty.
  const bool isOwn = owner && owner->uid == LocalPlayerUtils::uid();
  return isOwn ? MenuUtils::GetValidMenuItemsForNUELocalBase() : std::vector<MenuItemData>();
}

std::vector<MenuItemData> ContinentHUD::GetMenuItems(const ClientContinentContext& context) {
  if (NUEUtils::IsNUEInWorldFreePan()) return ItemsOfFreePan(context);
  std::vector<MenuItemData> items;
  for (const MenuType menu : MenusOfSelection(context)) {
    for (MenuItemData& item : MenuUtils::GetValidMenuItems(menu, context)) {
      // Items whose name has no MenuAction are left out, so the result may be empty even if there
      // are menus.
      if (MenuAction::Find(item.actionName)) items.push_back(std::move(item));
    }
  }
  return items;
}

RadialIcon ContinentHUD::GetHexIconData(const ClientContinentContext& context, HexPos hex) {
  // The cases below are in order of precedence: for an owned hex, combat comes before sites, sites
  // before bases, and the owner's commander is the fallback.
  const auto owner = context.continent().GetOwnerAt(hex);
  if (!owner) {
    const auto object = context.continent().GetObjectAt(hex);
    // The empty icon holds std::monostate, by which AddHexSelection recognizes that there is
    // nothing to show.
    if (!object || object->type != ObjectType::Attackable) return {};
    return RadialCommanderIcon{object->commanderId, object->commanderLv};
  }
  if (context.IsInCombat(*owner)) return RadialCombatIcon{};
  const bool isOfAlliance = owner->aid != 0;
  if (WorldShared::EntityUtils::IsSite(*owner)) {
    // A site without an alliance has no icon, not even that of a commander. Both branches name
    // RadialIcon because the conditional operator needs a common type.
    return isOfAlliance ? RadialIcon(RadialAllianceIcon{owner->allianceBadge}) : RadialIcon();
  }
  if (owner->type == EntityType::Base) {
    // Checked before the defense, so a base with a rally group shows the badge even if it has no
    // commander or no health.
    if (isOfAlliance && RallyUtils::HasGroup(*owner)) return RadialAllianceIcon{owner->allianceBadge};
    // A base without a commander counts as undefended at once; the health is only calculated for
    // the others.
    if (owner->configId.empty() || WorldShared::EntityUtils::GetHealth(context, *owner) == 0) {
      return RadialUndefendedIcon{};
    }
  }
  return RadialCommanderIcon{owner->configId, owner->level};
}

RadialIcon ContinentHUD::GetMovingEntityIconData(const EntityData& entity) {
  // An alliance alone is not enough: an army that marches without a group shows its commander.
  const bool isOfAlliance = RallyUtils::HasGroup(entity) && entity.aid != 0;
  if (isOfAlliance) return RadialAllianceIcon{entity.allianceBadge};
  return RadialCommanderIcon{entity.configId, entity.level};
}

ElementPtr ContinentHUD::CreateRadialMenu(const char* id, std::vector<MenuItemData> items, RadialIcon icon,
                                          GetWorldPos getWorldPos) const {
  // Joins both parts of the selection, so the id differs as soon as the hex or the entity does.
  return Element<RadialMenu>(id, {.selectionId = selection->SelectedHexPos.ToString() + selection->SelectedEntityID,
                                  .getWorldPos = std::move(getWorldPos),
                                  .menuItems = std::move(items),
                                  .iconData = std::move(icon)});
}

// ---- Rendering

// The id contains the position and the army, so that the view starts over when either changes.
static ElementPtr LineSelection(const std::shared_ptr<ClientContinentContext>& context,
                                const SelectionState& selected) {
  // The names are references into the selection, not copies.
  const auto& [hex, eid] = std::tie(selected.SelectedHexPos, selected.SelectedLineEntityID);
  auto menu = ReactiveViewLayer::ViewContext::Group("SelectedLineMenu");
  menu->Add(ReactiveViewLayer::ViewContext::Element<SelectedLineMenu>(
      hex.ToString() + eid, {.context = context, .position = hex, .entityId = eid}));
  return menu;
}

ElementPtr ContinentHUD::Render() {
  auto root = GetComponentRoot();
  // Comes before the check of the HUD's visibility, because this terrain must also appear while
  // the HUD is hidden. Nothing else is added in the overview.
  if (camera->mode == WorldCameraMode::Overview) {
    root->Add(Element<OverviewTerrainView>("OverviewTerrain"));
    return root;
  }
  if (!menu->IsFlagSet(HUDVisibilityFlags::Other)) return root;
  const auto sectorGroup = root->Add(Group("Sectors"));
  const auto entityGroup = root->Add(Group("Entities"));
  const bool isNear = camera->mode == WorldCameraMode::Local;
  if (!isNear && PlayerProfileManager::GetShowLegend()) root->Add(StrategyLegend::Element());
  // A selected line also uses SelectedHexPos, so it has to be ruled out before the hex counts as
  // selected. If selecting hexes is blocked, a selected hex is passed over and the branches below
  // decide.
  const bool isHexShown = selection->SelectedLineEntityID.empty() && selection->IsHexSelected() &&
                          FeatureBlockerManager::Instance().IsElementEnabled(GameElement::WM_NODE_SELECT);
  // Stays null while no hex panel is shown, so that no overlay is held back further down.
  const auto hexOwner = isHexShown ? Continent().continent().GetOwnerAt(selection->SelectedHexPos) : nullptr;
  if (isHexShown) {
    AddHexSelection(*root);
  } else if (selection->IsEntitySelected()) {
    AddEntitySelection(*root);
  } else if (!selection->SelectedLineEntityID.empty()) {
    root->Add(LineSelection(*continentContext, *SelectionStore::Instance().GetState()));
  } else {
    AddBookmarks(*root);
  }
  // Added besides the selection, not instead of it. AddHexSelection leaves out its own radial menu
  // during a move, so the two don't meet.
  if (baseMove->IsMovingBase()) AddBaseMove(*root);
  // An entity that a panel describes needs no name overlay.
  const std::string describedId = hexOwner ? hexOwner->eid : "";
  for (const auto& sector : sectors->ActiveSectors) {
    const std::string id = sector->pos.ToString();
    sectorGroup->Add(
        isNear ? Element<SectorOverlay>(
                     id, {.sectorData = sector, .selected = describedId, .allianceId = AllianceUtils::LocalAID()})
               : Element<SectorStrategyOverlay>(
                     id, {.sectorData = sector, .layers = *StrategyStore::Instance().GetState()}));
    // Portraits are added to the group of the sectors, and end with the tutorial island.
    if (isNear && !NUEUtils::IsNUEIslandComplete(continentContext->get())) AddCampIcons(*sectorGroup, *sector);
  }
  if (isNear) AddArmies(*entityGroup, hexOwner);
  const auto home = Continent().GetHomeBaseEntity();
  // A described home base needs neither its overlay nor the indicator. Otherwise the indicator is
  // also added in the farther mode, where the overlay is missing.
  if (home && home->eid != describedId) {
    if (isNear) entityGroup->Add(BaseOverlay::CreateElement(*continentContext, home));
    root->Add(Element<WorldBaseOffScreenTarget>("BaseIndicator", {.entityData = home}));
  }
  return root;
}

void ContinentHUD::ComponentDidMount() {
  Listen<BookmarkManager>(&BookmarkManager::onChanged, &ContinentHUD::MarkDirty);
  // The vertical offsets of overlays are divided by PixelSizeAdjustment, so they have to be
  // calculated again for a new screen size.
  Listen(FromScreen::OnResize(), &ContinentHUD::MarkDirty);
  Listen(WYL::NoxInventoryListener::OnInventoryChange, &ContinentHUD::UpdateStateFromInventory);
}

void ContinentHUD::AddBookmarks(ViewElement& root) const {
  const auto* marks = Hux::Zentro::Hub::Find<BookmarkManager>();
  // Bookmarks are fetched by the id of the alliance, so there is nothing to ask for without one.
  if (!marks || !AllianceUtils::IsInAlliance() || FeatureKillManager::IsFeatureHidden(FeatureKillManager::BOOKMARKS)) {
    return;
  }
  root.Add(Element<BookmarkOverlay>("Bookmarks", {.bookmarks = marks->Get(AllianceUtils::LocalAID()),
                                                  .getWorldPos = &HexGrid::HexToWorld,
                                                  .worldOffset = {0, BookmarkUtils::Config().WorldMapYOffset, 0},
                                                  .mode = camera->mode}));
}

void ContinentHUD::AddBaseMove(ViewElement& root) const {
  // While the base is being dragged, only a text marks the target. The menu appears when the drag
  // is over.
  if (!baseMove->IsDragging()) {
    // The function reads the store on every call, so the menu follows the target hex even between
    // two renders.
    root.Add(CreateRadialMenu("BaseMoveMenu", GetMenuItems(Continent()), {},
                              [] { return HexGrid::HexToWorld(BaseMoveStore::Instance().GetState()->BaseMoveHex); }));
    return;
  }
  const auto base = Continent().continent().TryGetEntity(baseMove->BaseEntityID);
  const HexPos hex = baseMove->BaseMoveHex;
  // No text for a base that is gone, for an invalid target, or for the hex where the base already
  // stands.
  if (base && hex != HexPos::Invalid && !MovementUtils::IsAtPos(*base, hex)) {
    root.Add(Element<PreviewActionText>("TextEndPoint", {.entity = base, .hexPos = hex}));
  }
}

// On the tutorial island, commander portraits mark the camps to attack. Once the player can select hexes, only the last
// camp keeps its portrait, except while it is selected.
void ContinentHUD::AddCampIcons(ViewElement& group, const WorldShared::SectorData& sector) const {
  constexpr std::string_view kLastCamp = "npc_sacredSite_nue";
  const auto selected =
      selection->IsHexSelected() ? Continent().continent().GetObjectAt(selection->SelectedHexPos) : nullptr;
  const bool canSelect = FeatureBlockerManager::Instance().IsElementEnabled(GameElement::WM_NODE_SELECT);
  for (const auto& [oid, camp] : sector.objects) {
    // Compares the config and not the object, so camps that share a config count as selected
    // together.
    const bool isSelected = selected && selected->configId == camp->configId;
    if (camp->type != ObjectType::Attackable || (canSelect && (camp->configId != kLastCamp || isSelected))) continue;
    // The level keeps its default of -1, so these portraits show none.
    CommanderIconOverlayProperties icon;
    icon.commanderId = camp->commanderId;
    icon.hexPos = camp->pos;
    // Captures the position by value, so the function doesn't depend on the camp's data later on.
    icon.getWorldPos = [position = HexGrid::HexToWorld(camp->pos)] { return position; };
    // The offset shrinks as the adjustment grows: at 2 it is half of kCampIconOffset.
    icon.screenSpaceOffset.y = kCampIconOffset / PixelSizeAdjustment();
    group.Add(Element<CommanderIconOverlay>(oid, std::move(icon)));
  }
}

// Adds overlays for the player's armies, and for another army while it is selected.
void ContinentHUD::AddArmies(ViewElement& group, const std::shared_ptr<EntityData>& hexOwner) const {
  const auto& continent = Continent().continent();
  for (const auto& army : Continent().GetEntitiesOfType(EntityType::Army)) {
    // A marching army passes without further checks. One at rest is skipped if nobody owns its
    // hex, if a site does, or if its rally is led by an army.
    if (!MovementUtils::IsMoving(*army)) {
      const auto owner = continent.GetOwnerAt(army->pos.next);
      const EntityData* rally = RallyUtils::GetRallyEntity(Continent(), *army);
      if (!owner || WorldShared::EntityUtils::IsSite(*owner) || (rally && rally->type == EntityType::Army)) continue;
    }
    group.Add(CreateArmyEntityOverlay(army));
  }
  // With a hex panel open, the owner of the hex is the candidate, otherwise the entity selected by
  // its id.
  const auto selectedEntity = hexOwner ? hexOwner : continent.TryGetEntity(selection->SelectedEntityID);
  // The loop above has dealt with the player's own armies. Adding one here could give two elements
  // with the same id, or bring back one that was skipped on purpose.
  if (selectedEntity && selectedEntity->type == EntityType::Army && !Continent().IsLocalEntity(*selectedEntity)) {
    group.Add(CreateArmyEntityOverlay(selectedEntity));
  }
}

ElementPtr ContinentHUD::CreateArmyEntityOverlay(const std::shared_ptr<EntityData>& army) const {
  const bool isSelected = selection->IsEntityVisuallySelected(*army);
  // Neither at home nor on the march, so standing somewhere else on the map.
  const bool isResting =
      !WorldShared::EntityUtils::IsEntityAtHome(Continent(), *army) && !MovementUtils::IsMoving(*army);
  // Until the tutorial island is complete, an army in combat shows no icon; afterwards combat
  // makes no difference.
  const bool mayShowIcon = NUEUtils::IsNUEIslandComplete(continentContext->get()) || !Continent().IsInCombat(*army);
  const bool showsNames = PlayerProfileManager::GetShowWMPlayerNames();
  // Selecting an army swaps its overlay: the icon disappears and the name appears, whatever the
  // setting for names says. An army that isn't selected needs both the setting and the ownership
  // of its hex to show its name.
  return Element<ArmyEntityOverlay>(
      army->eid, {.data = army,
                  .isIconVisible = mayShowIcon && Continent().IsLocalEntity(*army) && !isSelected && isResting,
                  .isNameVisible = isSelected || (showsNames && Continent().continent().IsHexOwner(*army))});
}

void ContinentHUD::AddHexSelection(ViewElement& root) const {
  const HexPos selectedHex = selection->SelectedHexPos;
  HexOverlayProperties properties;
  // Either may be null, and both are null for plain terrain. CreateHexOverlay chooses the panel by
  // them.
  properties.entity = Continent().continent().GetOwnerAt(selectedHex);
  properties.objectData = Continent().continent().GetObjectAt(selectedHex);
  HexPos hex = selectedHex;
  constexpr std::string_view kTutorialControlPoint = "npc_controlPoint_tl_nue";  // so large that its overlays are moved
  // Moves the place where the overlays are pinned, for example from r = 10 to r = 8. The owner and
  // the object above still belong to the selected hex.
  if (properties.objectData && properties.objectData->commanderId == kTutorialControlPoint) hex.r -= 2;
  const GetWorldPos getWorldPos = [hex] { return HexGrid::HexToWorld(hex); };
  if (!baseMove->IsMovingBase()) {
    std::vector<MenuItemData> items = GetMenuItems(Continent());
    RadialIcon icon = GetHexIconData(Continent(), hex);
    const bool hasIcon = !std::holds_alternative<std::monostate>(icon);
    // An icon without items is enough for a menu, and so are items without an icon. With neither,
    // only the panel below is added.
    if (hasIcon || !items.empty()) {
      root.Add(CreateRadialMenu("RadialMenu", std::move(items), std::move(icon), getWorldPos));
    }
  }
  properties.getWorldPos = getWorldPos;
  properties.screenSpaceOffset.y = kHexOverlayOffset / PixelSizeAdjustment();
  root.Add(CreateHexOverlay(properties));
}

float ContinentHUD::PixelSizeAdjustment() const {
  // The camera may not be set yet, or may not be under a root. The factor is then 1 and leaves the
  // offsets as they are.
  const toolkit::Root* screen = *uiCamera ? toolkit::Root::Of((*uiCamera)->Owner()) : nullptr;
  return screen ? screen->PixelSizeAdjustment() : 1;
}

void ContinentHUD::AddEntitySelection(ViewElement& root) const {
  const auto entity = Continent().continent().TryGetEntity(selection->SelectedEntityID);
  // The army may have left the continent while its id is still selected.
  if (!entity) return;
  // The menu keeps this function, so it holds the context weakly and doesn't prolong its life. The
  // army is looked up by id on each call, which gives its current position on the march, and
  // INVALID_POS once the army or the context is gone.
  const GetWorldPos getWorldPos = [weak = std::weak_ptr(*continentContext), eid = entity->eid] {
    const auto context = weak.lock();
    const auto marchingArmy = context ? context->continent().TryGetEntity(eid) : nullptr;
    return marchingArmy ? PathUtils::CalcCurrentWorldPosition(*context, *marchingArmy) : RadialMenu::INVALID_POS;
  };
  root.Add(CreateRadialMenu("RadialMenu", GetMenuItems(Continent()), GetMovingEntityIconData(*entity), getWorldPos));
}

// ---- Panel of the selected hex

static HexInfoOverlayProperties HexInfoOf(const ClientContinentContext& context, const HexOverlayProperties& properties,
                                          HexPos hex) {
  HexInfoOverlayProperties info;
  // Assigns only the base part, so the panel is pinned to the same place and with the same offset
  // as the given properties.
  static_cast<PinnedProperties&>(info) = properties;
  info.hexPos = hex;
  if (properties.objectData) {
    // An object reaches this function when no other panel fits it. Just its tier is passed on;
    // title and description keep their defaults.
    info.tier = properties.objectData->tier;
    return info;
  }
  // The enum name is part of the text ids, so renaming a biome value changes which texts are
  // looked up. Title and description receive ids here, whereas TutorialInfoOf passes localized
  // strings.
  const std::string biome(engine::EnumName(context.continent().GetBiomeAt(hex)));
  info.title = "ID_BIOME_NAME_" + biome;
  info.description = "ID_BIOME_DESC_" + biome;
  return info;
}

// Returns the tutorial's description of a camp or harvestable, for when the player first looks around the map.
static ElementPtr TutorialInfoOf(const HexOverlayProperties& properties) {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  // Requires an object; CreateHexOverlay calls this only for harvestable and attackable ones.
  const std::string& configId = properties.objectData->configId;
  NUEHexInfoOverlayProperties info;
  static_cast<PinnedProperties&>(info) = properties;
  if (properties.objectData->type == ObjectType::Attackable) {
    // For an unknown commander the name and description stay unset, and the overlay is still
    // returned.
    if (const CommanderConfig* commander = rules.GetCommanderConfig(properties.objectData->commanderId)) {
      info.name = commander->FlavorName();
      info.description = Hux::Localizer::GetString("ID_NUE_" + configId);
    }
  } else if (const auto* harvest = rules.GetWorldHarvestableConfig(configId)) {
    info.name = harvest->FlavorName();
    // The prefix depends on the player's side, the rest of the id on the harvestable.
    info.description = Hux::Localizer::GetString(BySide("ID_NUE_", "ID_NUE_Kovant_") + configId);
  } else {
    engine::log::Error("No WorldHarvestableConfig found for harvestable id = {}", configId);
  }
  return ReactiveViewLayer::ViewContext::Element<NUEHexInfoOverlay>("NUEHexInfo", info);
}

ElementPtr ContinentHUD::CreateHexOverlay(const HexOverlayProperties& properties) const {
  const auto& [owner, object] = std::tie(properties.entity, properties.objectData);
  const bool hasTutorialText =
      object && (object->type == ObjectType::Harvestable || object->type == ObjectType::Attackable);
  // Comes before all other panels, so during the free look around the map a camp or harvestable
  // shows the tutorial's text even if another panel would fit.
  if (hasTutorialText && NUEStore::Instance().GetState()->NUEActive() && NUEUtils::IsNUEInWorldFreePan()) {
    return TutorialInfoOf(properties);
  }
  // A harvestable that has no rewards for the player's faction doesn't count, and goes on to the
  // checks of the owner and then to the plain panel.
  const bool isHarvestable =
      object && object->type == ObjectType::Harvestable &&
      WorldShared::HarvestUtils::HasRewardsForFaction(Continent(), *object, LocalPlayerUtils::EntityFaction());
  if (isHarvestable) return Element<HarvestableInfoOverlay>("HarvestableInfo", properties);
  // Objects are checked before owners, so a camp on an owned hex is described as a camp.
  if (object && object->type == ObjectType::Attackable) return NPCInfoOverlay::CreateElement(properties);
  if (owner && owner->type == EntityType::SacredSite) return SacredSiteInfoOverlay::CreateElement(properties);
  if (owner && owner->type == EntityType::ControlPoint) return ControlPointInfoOverlay::CreateElement(properties);
  if (owner && owner->type == EntityType::Base) {
    // A base that belongs to no player gets the same kind of panel as a camp.
    return CombatInstanceData::IsPlayer(owner->uid) ? BaseInfoOverlay::CreateElement(properties)
                                                    : NPCInfoOverlay::CreateElement(properties);
  }
  // Takes the hex from the selection, because the properties only carry a position that may have
  // been moved.
  return Element<HexInfoOverlay>("HexInfo", HexInfoOf(Continent(), properties, selection->SelectedHexPos));
}
