#pragma once

#include <string>

#include "client/ui/widgets/SharedComponentInstance.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/text/Label.h"

// Shows a required building, with its level on a badge.
class BuildingRequirementCard : public engine::Component {
 public:
  void Initialize(std::string iconPath, int level);
  void Refresh();

  static void describe(auto& type) {
    type.field("sci_levelLabel", &BuildingRequirementCard::sci_levelLabel).ref("LevelBadge");
    Fields<&BuildingRequirementCard::texture>(type);
  }

 protected:
  void OnStart() override;

 private:
  void OnBadgeReady();

  engine::Ref<Hux::SharedComponentInstance> sci_levelLabel;  // the badge
  engine::Ref<Hux::UITextureRef> texture;
  engine::Ref<toolkit::Label> levelLabel;  // null until the badge is loaded
  std::string iconPath;
  int level = 0;
};
