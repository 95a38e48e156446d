#pragma once

#include <string>
#include <string_view>

#include "client/rules/data/DisplayableGood.h"
#include "client/ui/kit/NoxModal.h"
#include "toolkit/controls/ToggleGroup.h"
#include "toolkit/scroll/ScrollView.h"

struct RequestItemHelp {};  // the backend has answered the player's request for an item, even if it refused

// The items that the player can request from the alliance, by type. Tapping one opens its dialog, which has the button
// for the request.
class RequestItemPopup : public NoxModal {
 public:
  struct InitInfo {
    Hux::Action<> confirmationCallback;  // called after a successful request
  };

  static bool CanRequest(const Item& item);  // doesn't check whether the player has an alliance
  static void Open(const InitInfo& info);    // doesn't check whether the last request is too recent
  static void Request(std::string_view itemId, const Hux::Action<>& onRequested = {});
  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&RequestItemPopup::TabGrid, &RequestItemPopup::ScrollView, &RequestItemPopup::Grid>(type);
  }

 private:
  void ShowTab();
  void AddCard(const Item& item);
  void OnItemSelect(const std::string& itemId) const;

  InitInfo initInfo;
  engine::Ref<toolkit::ToggleGroup> TabGrid;
  engine::Ref<toolkit::ScrollView> ScrollView;
  engine::Ref<toolkit::Grid> Grid;
};
