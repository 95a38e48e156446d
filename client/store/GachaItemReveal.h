#pragma once

#include <string>
#include <string_view>

#include "client/rules/data/RedeemerObject.h"
#include "client/ui/items/CostButton.h"
#include "toolkit/text/Label.h"

// The back of a card for something that the player has won. Shows what kind of good it is, and its rarity by the color
// of the glow.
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

// A card for something that the player has won, face down until it is revealed. A label then appears if the player has
// enough shards for an unlock or upgrade.
class GachaItemReveal : public engine::Component {
 public:
  void LoadItem(const RedeemerObject& redeemer);
  void AnimateIntro();                   // fades in the back
  void InstantReveal(float delay);       // shows the face, and after `delay` seconds the label
  void AnimateReveal(float startScale);  // shows the face, and scales it from `startScale` to 1
  void DisableGlare() { reveal->HideGlare(); }

  static void describe(auto& type) { Fields<&GachaItemReveal::Preview, &GachaItemReveal::ReadyLabel>(type); }

 private:
  bool IsReady(std::string_view itemId) const;
  void ShowFace();
  void PlayReadyAnim();

  engine::Ref<GachaItemPreview> Preview;
  engine::Ref<toolkit::Label> ReadyLabel;
  engine::Ref<CostButton> reveal;  // the face of the card
  bool m_ready = false;            // the player has enough shards
};
