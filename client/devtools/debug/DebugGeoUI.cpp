/*
 * Shows models from the game in a grid of cards, each in two variants side by side, so that their
 * look in the UI can be checked. A tab chooses the page, and each page empties the grid and builds
 * its cards anew. Harvestables and NPCs are placed by a ModelConfig that card and modal share by
 * pointer. A click on such a card opens DebugGeoModal, which applies that config again in each
 * frame, and closing it updates the clicked card.
 */
#include "client/devtools/debug/DebugGeoUI.h"

#include "client/assets/Assets.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AudioClick.h"
#include "client/region/RegionManager.h"
#include "client/region/windows/BuildingCard.h"
#include "client/region/windows/BuildPopup.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/Factions.h"
#include "client/ui/kit/TabsWidget.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/render/ShaderLODController.h"
#include "engine/core/Find.h"
#include "engine/gui/DevMenu.h"
#include "engine/scene/Layers.h"
#include "toolkit/input/Listener.h"
#include "toolkit/text/Label.h"

using engine::SceneObject;
using engine::Vector3;

REGISTER_CLASS(DebugGeoUI, NoxPopup);
REGISTER_CLASS(DebugGeoModal, NoxModal);

static const engine::DevMenu art("Look/Art", [] { DebugGeoUI::Open(); });

Hux::WindowInfoPtr DebugGeoUI::Open() { return Show<DebugGeoUI>(); }

// ---- Model placement

void DebugGeoUI::ApplyGeoConfig(SceneObject& geo, const ModelConfig& config) {
  // Placement alone, with roll fixed at 0. It adds nothing to the scene, so unlike
  // ApplyConfigToGeo it can be repeated on the same model.
  geo.SetLocalPosition(config.offset);
  geo.SetLocalRotation(engine::FromEuler({config.pitch, config.yaw, 0}));
  geo.SetLocalScale(config.scale);
}

// Meant for a freshly made model, since each call with applyShaderUpdate can add another stencil.
// Without a SidebarConfig the model gets just its placement and layer.
void DebugGeoUI::ApplyConfigToGeo(SceneObject& geo, const ModelConfig& config, bool applyShaderUpdate,
                                  bool hideTaggedObjects) {
  const SidebarConfig* settings = SidebarConfig::Instance();
  ApplyGeoConfig(geo, config);
  Hux::Util::SetLayerRecursive(&geo, engine::layers::Find("GUI"));
  if (!settings) return;
  if (hideTaggedObjects) UIUtils::SetChildrenWithTagsActive(&geo, settings->tagsToHide, /*active=*/false);
  if (!applyShaderUpdate) return;
  if (!StencilPrefab) StencilPrefab = Hux::Assets::Load<SceneObject>("UI/SharedComponents/StencilQuad");
  // The stencil goes under the parent of the model, so the model's own offset, rotation and scale
  // don't affect it.
  if (SceneObject* stencil = Hux::Util::AddChild(geo.Parent(), StencilPrefab)) {
    stencil->SetLocalScale(Vector3(settings->StencilQuadSize));
  }
  UIUtils::SetChildrenShadersToUIMode(geo, /*inactiveToo=*/true);
}

// ---- Pages

void DebugGeoUI::SetupWindow() {
  ShaderLODController::Initialize();
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::None, "Look for broken things!");
  NoxPopup::SetupWindow();
  // OnClickTab compares these ids as text. The first tab has to match the page that is filled at
  // the end of this method.
  const std::vector<TabInfo> tabs = {
      {"worldHarvestables", "World Harvestables"}, {"npcRally", "NPC Rally"}, {"buildings", "Buildings"}};
  TabsWidget* bar = TabsWidget::CreateTabs(tabs, *TabsContainer, 200, 60, 16, 21);
  bar->OnClickTab += {this, &DebugGeoUI::OnClickTab};
  bar->SetSelected(0, /*force=*/true);
  ShowHarvestables();
}

void DebugGeoUI::TeardownWindow() {
  NoxPopup::TeardownWindow();
  ShaderLODController::ProcessDisable();
}

void DebugGeoUI::OnClickTab(NoxTab* tab) {
  const std::string& id = tab->Info().id;
  if (id == "worldHarvestables") ShowHarvestables();
  if (id == "npcRally") ShowNpcs();
  if (id == "buildings") ShowBuildings();
}

// The maps are keyed by card, so they are emptied together with the grid; an entry left behind
// would refer to a destroyed card.
void DebugGeoUI::ClearPage() {
  UIHelper::DestroyChildren(&Grid->Owner());
  m_geoData.clear();
  m_cardData.clear();
}

// Puts two instances of the same prefab on one card. If the prefab or the card can't be had, card
// is null and the returned data empty, so callers test card. The config is left for AddModel to
// set.
DebugGeoUI::CardData DebugGeoUI::makeGeo(const std::string& prefabId, float containerScale, const char* caption1,
                                         const char* caption2, SceneObject*& card) {
  const auto* model = Hux::Assets::Load<SceneObject>(prefabId);
  card = model ? Hux::Util::AddChild(&Grid->Owner(), CardPrefab) : nullptr;
  if (!card) return {};
  toolkit::Listener::Get(*card).onClick += {this, &DebugGeoUI::OnClickCard};
  UIUtils::SetLabelContents(card, "Title", prefabId, /*localize=*/false);
  card->SetActive(true);
  const auto instantiateIn = [&](const char* name) {
    SceneObject* container = Hux::Util::GetObjectExactMatch(card, name);
    container->SetLocalScale(Vector3(containerScale));
    return model->Instantiate(container);
  };
  CardData data{instantiateIn("GeoContainer"), instantiateIn("GeoContainer2")};
  UIUtils::SetLabelContents(card, "Label1", caption1, /*localize=*/false);
  UIUtils::SetLabelContents(card, "Label2", caption2, /*localize=*/false);
  return data;
}

static constexpr float kContainerScale = 2;

void DebugGeoUI::AddModel(const std::string& prefabId, const ModelConfig& defaultConfig) {
  SceneObject* card = nullptr;
  CardData data = makeGeo(prefabId, kContainerScale, "Original", "UI Version", card);
  if (!card) return;
  // Dereferences SidebarConfig, which the callers have checked. The address of the config is kept,
  // so defaultConfig must outlive the card and can't be a temporary. The same address tells below
  // whether the model has an override: it then differs from that of defaultConfig.
  data.config = &SidebarConfig::Instance()->GetModelConfig(prefabId, defaultConfig);
  ApplyConfigToGeo(*data.geo1, *data.config, /*applyShaderUpdate=*/false, /*hideTaggedObjects=*/false);
  ApplyConfigToGeo(*data.geo2, *data.config, /*applyShaderUpdate=*/true, /*hideTaggedObjects=*/true);
  m_geoData[card] = {prefabId, data.config, data.config != &defaultConfig};
  m_cardData[card] = data;
}

void DebugGeoUI::ShowHarvestables() {
  ClearPage();
  const SidebarConfig* settings = SidebarConfig::Instance();
  for (const auto& [id, harvest] : WorldRulesFacade::Instance().worldRules->WorldHarvestables) {
    // Each faction with a prefab gets its own card, so a harvestable yields up to two.
    for (const char* faction : {Factions::Tehlani, Factions::Kovant}) {
      const auto* factionData = harvest.factionData.Find(faction);
      if (!settings || !factionData || factionData->prefab.empty()) continue;
      AddModel(factionData->prefab, harvest.activity == WorldHarvestableActivity::RallyOnly
                                        ? settings->rallyHarvestableModel
                                        : settings->harvestableModel);
    }
  }
  Grid->Reposition();
}

void DebugGeoUI::ShowNpcs() {
  ClearPage();
  const SidebarConfig* settings = SidebarConfig::Instance();
  for (const std::string& id : NpcPrefabIds) {
    if (settings) AddModel(id, settings->npcModel);
  }
  Grid->Reposition();
}

void DebugGeoUI::ShowBuildings() {
  ClearPage();
  std::vector<const BuildingConfig*> buildings = RulesFacade::Instance().GetAllBuildingConfigs();
  BuildPopup::removeUnwantedBuildOptions(buildings);
  for (const BuildingConfig* building : buildings) {
    // The card shows the building that this one upgrades to. If there is none, card stays null and
    // the building is skipped.
    const BuildingConfig* upgraded =
        RulesFacade::Instance().GetBuildingConfig(building->UpgradesTo, /*allowInvalid=*/true);
    SceneObject* card = nullptr;
    const CardData data = upgraded
                              ? makeGeo(std::string(upgraded->PrefabId), kContainerScale, "Normal", "Desaturated", card)
                              : CardData();
    if (!card) continue;
    // Buildings get a fixed pose instead of a ModelConfig and don't enter m_geoData, so a click on
    // their cards opens nothing.
    for (const bool isDesaturated : {false, true}) {
      SceneObject& model = isDesaturated ? *data.geo2 : *data.geo1;
      model.SetLocalPosition({0, -7.3f, 0});
      model.SetLocalRotation(engine::FromEuler({-25, -65, 45}));
      model.SetLocalScale(Vector3(5));
      RegionManager::CleanupBuildingForBuildMenu(model);
      BuildingCard::PrepareForBuildCard(model, isDesaturated);
      Hux::Util::SetLayerRecursive(&model, engine::layers::Find("GUI"));
    }
  }
  Grid->Reposition();
}

// ---- Detail view

void DebugGeoUI::OnClickCard(SceneObject* card) {
  const GeoData* data = engine::FindByKey(m_geoData, card);
  if (!data) return;
  // Remembered for ModalClosed, which is told the window but not the card.
  m_clickedCard = card;
  DebugGeoModal::Open({data->prefabId, data->config, data->isOverride, {this, &DebugGeoUI::ModalClosed}});
}

void DebugGeoUI::ModalClosed(Hux::WindowInfoPtr) { RefreshClickedCard(); }

// Takes over changes made to the config while the modal was open. If the page has been rebuilt
// since the click, the card is no longer in the map and nothing happens. Other cards with the same
// default config keep their placement until their page is built again.
void DebugGeoUI::RefreshClickedCard() {
  const CardData* data = engine::FindByKey(m_cardData, m_clickedCard.Get());
  if (!data) return;
  for (const auto& geo : {data->geo1, data->geo2}) {
    if (geo) ApplyGeoConfig(*geo, *data->config);
  }
}

Hux::WindowInfoPtr DebugGeoModal::Init(const InitInfo& info) {
  AudioClick::Play();
  const auto init = std::make_shared<Hux::WindowInitInfo>();
  init->sourceName = "ItemModal.Open";
  // SetupWindow reads this back as InitInfo, so both places have to agree on the type.
  init->data = info;
  return Hux::WindowManager::Instance()->Open(QueltWindowLayer::Modal(), "DebugGeoModal", init, info.closeCb);
}

void DebugGeoModal::SetupWindow() {
  NoxModal::SetupWindow();
  m_initInfo = InitData<InitInfo>();
  // White stands for a config of the model's own, red for the shared default, where an edit
  // reaches other models as well.
  const engine::Color color = m_initInfo.isOverride ? engine::Color{1, 1, 1, 1} : engine::Color{1, 0, 0, 1};
  for (const char* name : {"ConfigLabel", "LayoutGuide"}) {
    if (auto* part = Hux::Util::FindComponentUnder<toolkit::Widget>(&Owner(), name)) part->SetColor(color);
  }
  UIUtils::SetLabelContents(&Owner(), "ConfigLabel",
                            m_initInfo.isOverride
                                ? "Using Override Config"
                                : "Using Default Config - Changing this config will change config for all things using "
                                  "the default!",
                            /*localize=*/false);
  UIUtils::SetLabelContents(&Owner(), "Title", m_initInfo.prefabId, /*localize=*/false);
  const auto* model = Hux::Assets::Load<SceneObject>(m_initInfo.prefabId);
  // Without the prefab both models stay unset, and OnUpdate passes over them.
  if (!model) return;
  m_geo1 = model->Instantiate(Hux::Util::GetObjectExactMatch(&Owner(), "GeoContainer1"));
  m_geo2 = model->Instantiate(Hux::Util::GetObjectExactMatch(&Owner(), "GeoContainer2"));
  DebugGeoUI::ApplyConfigToGeo(*m_geo1, *m_initInfo.config, /*applyShaderUpdate=*/false, /*hideTaggedObjects=*/false);
  DebugGeoUI::ApplyConfigToGeo(*m_geo2, *m_initInfo.config, /*applyShaderUpdate=*/true, /*hideTaggedObjects=*/true);
}

// Repeats the placement in each frame, so a change to the config shows while the modal is open.
// ApplyConfigToGeo would be wrong here, as it could add a stencil per frame.
void DebugGeoModal::OnUpdate() {
  for (const auto& geo : {m_geo1, m_geo2}) {
    if (geo) DebugGeoUI::ApplyGeoConfig(*geo, *m_initInfo.config);
  }
}
