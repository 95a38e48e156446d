#pragma once

#include <vector>

#include "client/region/scene/GridPatch.h"
#include "engine/core/Math.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

// Paints the parts of the ground that people use: the square around the hall, paths from the square to the edges of the
// land and to each door, and the fields of farms. The shader of this object's renderer turns them into earth, stone and
// crops. They are painted again whenever a building is added, removed or moved.
class TownGround : public engine::Component {
 public:
  struct House {
    engine::Rect yard;
    bool isHall = false, hasFields = false;
    engine::Vector2 Center() const { return {yard.x + yard.width / 2, yard.y + yard.height / 2}; }
    engine::Vector2 Door() const { return {yard.x + yard.width / 2, yard.y}; }  // fronts look south
    bool operator==(const House&) const = default;
  };

  static const TownGround* Instance() { return instance_.Get(); }  // null outside the home base
  bool OverlapsUsedGround(const GridPatch& patch) const;  // whether a path, the square or a field overlaps the patch
  bool IsPath(engine::Vector2 position) const;            // whether `position` is on a path or the square

  std::vector<engine::Vector2> ends;  // points where paths leave the land, the widest path first
  engine::Rect area{0, 0, 100, 100};  // covered by the texture

  static void describe(auto& type) { Fields<&TownGround::ends, &TownGround::area>(type); }

 protected:
  void OnCreate() override { instance_ = this; }
  void OnStart() override;
  void OnDestroy() override;

 private:
  void OnBuildings();
  void Paint();

  static inline engine::Ref<TownGround> instance_;
  std::vector<House> houses_;
  engine::Held<engine::Texture> texture_;
};
