#pragma once

struct InitUtils {
  // Returns whether one of the three data sets below is still loading. Changes that belong together are installed
  // together.
  static bool IsLoading();
  // Installs the rules, the world's rules and the balance data together, once all three are loaded. If they contradict
  // each other, this logs an error and keeps the old data.
  static void InitMetaDataFacades();
};
