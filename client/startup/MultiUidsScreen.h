#pragma once

#include <string>

#include "client/core/data/Id.h"
#include "client/sdk/login/Account.h"
#include "client/ui/window/Window.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/scroll/ScrollView.h"

// Lists the accounts that this device can sign in with. Developers use it to switch between accounts, create new ones,
// and move them to other continents.
class MultiUidsScreen : public Hux::Window {
 public:
  static constexpr const char* kDefaultPlayerNameText = "PlayerName";

  struct InitData {
    std::string prevMode;  // the game mode to return to
  };

  static void Show(const std::string& prevMode);
  static void Hide();

  void SetupWindow() override;
  void OnBackClicked() override { GoBack(); }

  static void describe(auto& type) {
    Fields<&MultiUidsScreen::buttonPrefab>(type);
    type.method("OnAddUid", &MultiUidsScreen::OnAddUid);
    type.method("OnChangeCid", &MultiUidsScreen::OnChangeCid);
    type.method("GoBack", &MultiUidsScreen::GoBack);
  }

 private:
  using SceneObject = engine::SceneObject;

  void OnAddUid();
  void OnChangeCid();
  void GoBack();
  void SwitchToUser(Hux::Zentro::Id uid);
  void CreateNewUser(const std::string& name, const std::string& faction, const std::string& startTemplate,
                     const std::string& continentId, bool nueEnabled);
  Hux::Action<const std::string&> MakeCloseCallback();

  void LoadData();
  void RefreshUI();
  SceneObject* CreateMenuItem(const Hux::Zentro::User& user);

  engine::Held<SceneObject> buttonPrefab;
  engine::Ref<toolkit::Grid> buttonGrid;
  engine::Ref<toolkit::ScrollView> buttonScrollView;
};
