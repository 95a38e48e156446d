#pragma once

struct InitUtils {
  // Returns whether one of the three data sets below is still loading. Wait for all of them before installing, because
  // their changes may belong together.
  static bool IsLoading();
  // Installs the rules, the world's rules and the balance data together, once all three are loaded. If they contradict
  // each other, this logs an error and keeps the old data.
  static void InitMetaDataFacades();
};
