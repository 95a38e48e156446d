#pragma once

#include "client/ui/view/Store.h"

struct UnfoldHUD {  // false: folds it again
  bool isUnfolded;
};

// Buttons that are of no use in a small town yet are folded away behind "More", until the town hall has grown or the
// player unfolds them. On the first island, the tutorial decides what is visible.
struct FoldState {
  bool isUnfolded = false;
  bool wasSmall = false;  // whether the town was small at the last check
  int waiting = 0;        // sum of the badges on folded buttons; 0 before level 2 of the town hall

  static bool IsTownSmall();
  bool IsFolded() const { return !isUnfolded && IsTownSmall(); }
};

// Holds the FoldState, and updates it every second.
class FoldStore : public ReactiveViewLayer::Store<FoldStore, FoldState> {
 public:
  FoldStore();

 private:
  void OnUnfold(const UnfoldHUD& action);
  void Look();
};
