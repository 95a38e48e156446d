#pragma once

struct InitUtils {
  // Puts the rules, the world's rules and the balance data to use together, once all three are there. Where they
  // contradict each other the log says so, and what was in use stays.
  static void InitMetaDataFacades();
};
