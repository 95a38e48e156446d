#pragma once

#include <string>

#include "client/rules/data/RedeemerObject.h"
#include "client/ui/items/CostButton.h"
#include "toolkit/core/Widget.h"
#include "toolkit/text/Label.h"

// The back of a good that was won: it tells the kind of it, and by the color of its glow how rare it is.
class GachaItemPreview : public engine::Component {
 public:
  void Initialize(const DisplayableGood& displayableGood);

  static void describe(auto& type) {
    Fields<&GachaItemPreview::UnitShard, &GachaItemPreview::CommanderShard, &GachaItemPreview::Consumable,
           &GachaItemPreview::GenericLoot>(type);
  }

 private:
  engine::Ref<engine::SceneObject> UnitShard, CommanderShard, Consumable, GenericLoot;
};

// A good that was won. It lies on its face until it is revealed, and then says so when the player now has all shards
// that he needs.
class GachaItemReveal : public engine::Component {
 public:
  void LoadItem(const RedeemerObject& redeemer);
  void AnimateIntro();                      // its back
  void InstantReveal(float delay);          // its face; what is to be said of it comes so many seconds later
  void AnimateReveal(float startScale);     // it turns over
  void DisableGlare() { reveal->HideGlare(); }

  static void describe(auto& type) {
    Fields<&GachaItemReveal::Preview, &GachaItemReveal::ReadyLabel>(type);
  }

 private:
  bool IsReady(std::string_view itemId) const;
  void ShowFace();
  void PlayReadyAnim();

  engine::Ref<GachaItemPreview> Preview;
  engine::Ref<toolkit::Label> ReadyLabel;
  engine::Ref<CostButton> reveal;
  bool m_ready = false;
};
