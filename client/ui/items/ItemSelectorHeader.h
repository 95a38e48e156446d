#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/text/Label.h"

// The base of what stands above the cards of an item selector. It asks its provider for news when it starts and each
// second, and a button on it explains it.
class ItemSelectorHeader : public engine::Component {
 public:
  static void describe(auto& type) { Fields<&ItemSelectorHeader::InfoObject>(type); }

 protected:
  void SetInfo(const std::string& infoTitle, const std::string& info);
  virtual void Populate() = 0;
  virtual void OnInfoTapped(engine::SceneObject*);

  void OnStart() override;
  void OnDestroy() override;

  // Brings a bar nearer to its destination, for each frame.
  static void Ease(toolkit::ProgressBar& bar, float destination);

 private:
  engine::Ref<engine::SceneObject> InfoObject;
  std::string m_infoTitle, m_info;
};
