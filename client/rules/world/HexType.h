#pragma once

namespace WorldShared {

// The terrain of a cell, as rules see it.
enum class eBiome { Void, Ocean, River, Plains, Jungle, Rock, Count };

// The type of a cell on the map: its terrain, a point of interest, or a piece of scenery.
enum class eHexType {
  Void = 0,
  Sand_Beach = 1,
  River = 2,
  Plains = 3,
  Jungle = 4,
  Rock = 5,
  POI_Min = 6,
  POI_Max = 199,
  Jungle_None = 200,
  Jungle_S = 201,
  Jungle_M = 202,
  Jungle_L = 203,
  Mountain_None = 204,
  Mountain_S = 205,
  Mountain_M_Up = 206,
  Mountain_M_Down = 207,
  Mountain_L = 208,
  Jungle_1 = 211,
  Jungle_2 = 212,
  Jungle_3 = 213,
  Jungle_4 = 214,
  Jungle_5 = 215,
  Jungle_6 = 216,
  Jungle_7 = 217,
  Jungle_8 = 218,
  Count = 219,
};

}  // namespace WorldShared
