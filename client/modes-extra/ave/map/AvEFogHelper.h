#pragma once

#include <vector>

#include "client/modes-extra/ave/map/AvEFogController.h"

// Tells the fog how far a squad has got on each hex: islands by their status, gaps by what was won beside them. What a
// tower reveals comes ring by ring.
class AvEFogHelper {
 public:
  explicit AvEFogHelper(AvEFogController& controller) : fogController(&controller) {}

  // `openNodeMap` is 1 where there is an island. Without a map all stays as it is.
  void UpdateFog(const AvE::InstanceData* instance, const WorldShared::HexGrid<std::uint8_t>& openNodeMap,
                 bool animate);
  // As the last update left it; a second is as long as a hex takes to appear.
  float GetRevealDelay(HexPos pos) const { return Contains(pos) ? hexes_.At(pos.q, pos.r).delay : 0; }

 private:
  struct Hex {
    AvE::NodeStatus status = AvE::NodeStatus::Hidden;
    float delay = 0;
  };
  bool Contains(HexPos pos) const { return hexes_.Contains(pos.q, pos.r); }
  bool IsOpen(HexPos pos) const;  // there is an island
  void UpdateEmptyHexFogStatus(HexPos pos, AvE::NodeStatus status, float delay);
  void UpdateEmptyHexFogStatusInArea(HexPos pos, int radius, AvE::NodeStatus status);
  void RevealNodesNearTower(HexPos tower);

  engine::Ref<AvEFogController> fogController;
  const WorldShared::HexGrid<std::uint8_t>* openNodeMap = nullptr;  // of the update that is under way
  WorldShared::HexGrid<Hex> hexes_;
};

// When islands that a tower reveals appear on the map from afar: together with the fog's hexes.
class AvEStratMapNodeStatusHelper {
 public:
  void Update(const AvE::InstanceData* instance);  // null changes nothing
  float GetStatusDelay(HexPos pos) const { return delays_.Contains(pos.q, pos.r) ? delays_.At(pos.q, pos.r) : 0; }

 private:
  WorldShared::HexGrid<float> delays_;
};
