#pragma once

#include <map>
#include <string>
#include <vector>

#include "client/ui/kit/NoxModal.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/SidebarConfig.h"
#include "toolkit/layout/Grid.h"

class NoxTab;

// Shows the models of harvestables, camps and buildings, each on a card. Harvestables and camps are shown as they were
// made and as the UI shows them, and a tap opens a larger view. Buildings are shown in normal and in desaturated
// colors.
class DebugGeoUI : public NoxPopup {
 public:
  using SceneObject = engine::SceneObject;
  using ModelConfig = SidebarConfig::ModelConfig;

  struct GeoData {
    std::string prefabId;
    const ModelConfig* config = nullptr;
    bool isOverride = false;  // false: `config` is the default, which other models share
  };
  struct CardData {
    engine::Ref<SceneObject> geo1, geo2;
    const ModelConfig* config = nullptr;
  };

  static Hux::WindowInfoPtr Open();
  static void ApplyConfigToGeo(SceneObject& geo, const ModelConfig& config, bool applyShaderUpdate,
                               bool hideTaggedObjects);
  static void ApplyGeoConfig(SceneObject& geo, const ModelConfig& config);  // sets position, rotation and scale

  void SetupWindow() override;
  void TeardownWindow() override;
  void OnClickCard(SceneObject* card);
  void ModalClosed(Hux::WindowInfoPtr info);

  static void describe(auto& type) {
    Fields<&DebugGeoUI::Grid, &DebugGeoUI::CardPrefab, &DebugGeoUI::TabsContainer, &DebugGeoUI::NpcPrefabIds>(type);
  }

 private:
  CardData makeGeo(const std::string& prefabId, float containerScale, const char* caption1, const char* caption2,
                   SceneObject*& card);
  void OnClickTab(NoxTab* tab);
  void ClearPage();
  void ShowHarvestables();
  void ShowNpcs();
  void ShowBuildings();
  void AddModel(const std::string& prefabId, const ModelConfig& defaultConfig);
  void RefreshClickedCard();

  engine::Ref<toolkit::Grid> Grid;
  engine::Held<SceneObject> CardPrefab;
  engine::Ref<SceneObject> TabsContainer;
  std::vector<std::string> NpcPrefabIds;
  std::map<const SceneObject*, GeoData> m_geoData;
  std::map<const SceneObject*, CardData> m_cardData;
  static inline engine::Held<SceneObject> StencilPrefab;
  engine::Ref<SceneObject> m_clickedCard;
};

// A larger view of one model. It updates while the model's config is being edited.
class DebugGeoModal : public NoxModal {
 public:
  struct InitInfo {
    std::string prefabId;
    const DebugGeoUI::ModelConfig* config = nullptr;
    bool isOverride = false;
    Hux::Action<Hux::WindowInfoPtr> closeCb;
  };
  static Hux::WindowInfoPtr Open(const InitInfo& info) { return Init(info); }
  static Hux::WindowInfoPtr Init(const InitInfo& info);

  void SetupWindow() override;

 protected:
  void OnUpdate() override;

 private:
  InitInfo m_initInfo;
  engine::Ref<SceneObject> m_geo1, m_geo2;
};
