#pragma once

#include <cstdint>

#include "client/modes-extra/ave/map/AvEFogController.h"

// Updates the fog of every hex from a squad's progress. The fog over an island depends on the island's status, and the
// fog over an empty hex on the islands won nearby. Around a claimed tower, the fog lifts ring by ring.
class AvEFogHelper {
 public:
  explicit AvEFogHelper(AvEFogController& controller) : fogController(&controller) {}

  // `openNodeMap` is 1 at every island. Does nothing without a map.
  void UpdateFog(const AvE::InstanceData* instance, const WorldShared::HexGrid<std::uint8_t>& openNodeMap,
                 bool animate);
  // Returns the hex's delay in the last update, as a multiple of the fog's transition duration.
  float GetRevealDelay(HexPos pos) const { return Contains(pos) ? hexes_.At(pos.q, pos.r).delay : 0; }

 private:
  struct Hex {
    AvE::NodeStatus status = AvE::NodeStatus::Hidden;
    float delay = 0;
  };
  bool Contains(HexPos pos) const { return hexes_.Contains(pos.q, pos.r); }
  bool IsOpen(HexPos pos) const;  // whether the hex has an island
  void UpdateEmptyHexFogStatus(HexPos pos, AvE::NodeStatus status, float delay);
  void UpdateEmptyHexFogStatusInArea(HexPos pos, int radius, AvE::NodeStatus status);
  void RevealNodesNearTower(HexPos tower);

  engine::Ref<AvEFogController> fogController;
  const WorldShared::HexGrid<std::uint8_t>* openNodeMap = nullptr;  // null outside of UpdateFog
  WorldShared::HexGrid<Hex> hexes_;
};

// In the strategy view, delays the islands that a tower reveals, so that each appears when the fog over it lifts.
class AvEStratMapNodeStatusHelper {
 public:
  void Update(const AvE::InstanceData* instance);  // null changes nothing
  float GetStatusDelay(HexPos pos) const { return delays_.Contains(pos.q, pos.r) ? delays_.At(pos.q, pos.r) : 0; }

 private:
  WorldShared::HexGrid<float> delays_;
};
