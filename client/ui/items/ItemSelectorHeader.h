#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "toolkit/controls/ProgressBar.h"

// Base class for headers above the cards of an item selector. Refreshes itself every second, and has an info button.
class ItemSelectorHeader : public engine::Component {
 public:
  static void describe(auto& type) { Fields<&ItemSelectorHeader::InfoObject>(type); }

 protected:
  void SetInfo(const std::string& infoTitle, const std::string& info);
  virtual void Populate() = 0;
  virtual void OnInfoTapped(engine::SceneObject*);

  void OnStart() override;
  void OnDestroy() override;

  // Moves a bar closer to its destination. Call it every frame.
  static void Ease(toolkit::ProgressBar& bar, float destination);

 private:
  engine::Ref<engine::SceneObject> InfoObject;
  std::string m_infoTitle, m_info;
};
