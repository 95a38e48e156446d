#pragma once

#include <string>
#include <vector>

#include "client/ui/window/Window.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/scroll/ScrollView.h"

// Lets the player choose the continent for a new account, or leave that to the backend.
class ContinentSelectPopup : public Hux::Window {
 public:
  struct InitData {
    Hux::Action<const std::string&> onConfirm;  // receives the id of the continent, or "auto"
  };

  static void Show(const Hux::Action<const std::string&>& onConfirm);

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&ContinentSelectPopup::buttonPrefab>(type);
    type.method("GoBack", &ContinentSelectPopup::GoBack);
  }

 private:
  using SceneObject = engine::SceneObject;

  void GoBack() { CloseWindow(); }
  void SelectContinent(const std::string& continentId);
  void RefreshUI(const std::vector<std::string>& continentIds);
  void DestroyGridItems();
  void CreateGridItems(const std::vector<std::string>& continentIds);
  void CreateMenuItem(const std::string& name, const std::string& continentId);

  engine::Held<SceneObject> buttonPrefab;
  engine::Ref<toolkit::Grid> buttonGrid;
  engine::Ref<toolkit::ScrollView> buttonScrollView;
};
