#pragma once

#include "client/ui/kit/NoxModal.h"

// Shows what each builder does, and what the player can do about it.
class BuildQueueModal : public NoxModal {
 public:
  enum class Style {
    Default,
    QueuesFull,  // the player wants to build, but no builder is free
    Expanded,    // a builder was just added
  };
  struct InitInfo {
    BuildQueueModal::Style Style = Style::Default;
  };
  static Hux::WindowInfoPtr Open(Style style = Style::Default);

  void SetupWindow() override;
  void closeFromCard();  // closes the window like the back button, with its sound

  static void describe(auto& type) {
    Fields<&BuildQueueModal::Grid, &BuildQueueModal::Title, &BuildQueueModal::CardPrefab>(type);
  }

 private:
  static bool haveItemForRent(int id);  // whether builder `id` can be rented
  void playFX();

  engine::Ref<toolkit::Grid> Grid;
  engine::Ref<toolkit::Label> Title;
  engine::Ref<engine::SceneObject> CardPrefab;
};
