#pragma once

struct InitUtils {
  // Returns whether the rules, the world's rules or the balance data are still loading. Wait for all of them before
  // installing, because their changes may belong together.
  static bool IsLoading();
  // Installs the rules, the world's rules and the balance data together, once all are loaded. If they contradict each
  // other, this logs an error and keeps the old data.
  static void InitMetaDataFacades();
};
