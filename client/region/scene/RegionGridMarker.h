#pragma once

#include "client/rules/data/RegionPos.h"
#include "engine/scene/SceneObject.h"

// Marks cells of the home base's ground: white, or red where something is in the way. At first it is hidden.
class RegionGridMarker : public engine::Component {
 public:
  void SetPosition(RegionPos pos);  // `pos`: the lower corner
  void SetSize(int xSize, int ySize);
  void SetEncroached(bool isEncroached);
  void SetVisible(bool isVisible) { Owner().SetActive(isVisible); }

 protected:
  void OnCreate() override;

 private:
  engine::Ref<engine::SceneObject> m_outer;  // contains "geo", the frame of one cell
};
