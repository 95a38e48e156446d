/*
 * Declares a modal that callers open through the static Open functions, and that SetupWindow fills
 * from the InitInfo they pass along.
 */
#pragma once

#include <string>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "client/ui/kit/NoxModal.h"
#include "toolkit/text/Label.h"

// Lists rewards below a title and a description.
class RedeemerModal : public NoxModal {
 public:
  // Holds copies, so the caller's strings and vector may be gone by the time the window is set up.
  struct InitInfo {
    std::string title, description;
    std::vector<RedeemerObject> redeemers;
  };

  static Hux::WindowInfoPtr Open(const std::string& title, const std::string& description,
                                 const std::vector<RedeemerObject>& redeemers);
  static Hux::WindowInfoPtr Open(const std::string& title, const std::string& description,
                                 const std::vector<Hux::Zentro::RedeemerItem>& redeemers);

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&RedeemerModal::title, &RedeemerModal::description, &RedeemerModal::redeemerGrid>(type);
  }

 private:
  void InitAsItem(const RedeemerObject& redeemer);

  engine::Ref<toolkit::Label> title, description;
  engine::Ref<toolkit::Widget> redeemerGrid;
};
