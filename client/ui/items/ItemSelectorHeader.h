#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/text/Label.h"

// The base of what stands above the cards of an item selector. It asks its provider for news when it starts and with
// each second, and a button on it explains it.
class ItemSelectorHeader : public engine::Component {
 public:
  static void describe(auto& type) { type.field("InfoObject", &ItemSelectorHeader::InfoObject); }

 protected:
  void SetInfo(std::string infoTitle, std::string info);
  virtual void Populate() = 0;
  virtual void OpenInfo();

  void OnStart() override;
  void OnDestroy() override;

  // Moves a bar by a quarter of its way in each frame.
  static void Ease(toolkit::ProgressBar& bar, float destination);

  engine::Ref<engine::SceneObject> InfoObject;

 private:
  void OnInfoTapped(engine::SceneObject*) { OpenInfo(); }

  std::string m_infoTitle, m_info;
};
