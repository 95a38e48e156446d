#pragma once

struct InitUtils {
  // One of the three sets below is on its way. What changes together is put to use together.
  static bool IsLoading();
  // Puts the rules, the world's rules and the balance data to use together, once all three are there. Where they
  // contradict each other the log says so, and what was in use stays.
  static void InitMetaDataFacades();
};
