#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/DisplayableGood.h"
#include "client/ui/kit/NoxModal.h"
#include "toolkit/controls/ToggleGroup.h"
#include "toolkit/scroll/ScrollView.h"

struct RequestItemHelp {};  // the player has asked his alliance for an item; also when the backend has refused

// What the player may ask his alliance for, by its kind. A tap explains one, and from there he asks.
class RequestItemPopup : public NoxModal {
 public:
  struct InitInfo {
    Hux::Action<> confirmationCallback;  // the alliance knows
  };

  static bool CanRequest(const Item& item);  // of an alliance, if he has one
  // Both tell the player how long he has to wait, if he has asked lately.
  static void Open(const InitInfo& info = {});
  static void Request(std::string_view itemId, const Hux::Action<>& onRequested = {});
  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&RequestItemPopup::TabGrid, &RequestItemPopup::ScrollView, &RequestItemPopup::Grid>(type);
  }

 private:
  void ShowTab();
  void AddCard(const Item& item);
  void OnItemSelect(const std::string& itemId) const;

  engine::Ref<toolkit::ToggleGroup> TabGrid;
  engine::Ref<toolkit::ScrollView> ScrollView;
  engine::Ref<toolkit::Grid> Grid;
};
