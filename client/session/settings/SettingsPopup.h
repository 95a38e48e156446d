#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/ui/kit/NoxPopup.h"
#include "toolkit/scroll/ScrollView.h"

// A page of switches in collapsible groups. Changes take effect when the player closes it.
class SettingsPopup : public NoxPopup {
 public:
  struct PrefItem {
    std::string pref;  // the id of the setting
    bool defaultValue = false;
    std::string group;
    bool header = false;                        // switches its whole group, and is always visible
    bool show = false;                          // its group is expanded
    bool displayValue = false;                  // current state of the switch
    engine::Ref<engine::SceneObject> row = {};  // null if a feature switch hides the setting
  };
  struct InitInfo {
    std::string title;
    std::vector<PrefItem> prefs;
  };

  static void Open(const std::string& title, std::vector<PrefItem> prefs);

  void SetupWindow() override;
  void TeardownWindow() override;

  static void describe(auto& type) { Fields<&SettingsPopup::grid, &SettingsPopup::scrollView>(type); }

 private:
  void AddSettingsItem(PrefItem& item);
  void OnClick(PrefItem& item);
  void OnExpand(const PrefItem& item);
  void ToggleGroup(std::string_view group, bool value);
  void MaybeToggleHeader(std::string_view group, bool value);
  static void Set(PrefItem& item, bool value);

  InitInfo initInfo;
  engine::Ref<engine::SceneObject> grid;
  engine::Ref<toolkit::ScrollView> scrollView;
};
