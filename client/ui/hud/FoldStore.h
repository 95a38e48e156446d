#pragma once

#include "client/ui/view/Store.h"

struct UnfoldHUD {  // or fold it again
  bool isUnfolded;
};

// What the player of a small town has no use for yet is folded away behind "More", until his hall has grown or he wants to
// see all of it. On his first island the tutorial says what there is.
struct FoldState {
  bool isUnfolded = false;
  bool wasSmall = false;  // his town, when it was looked at last
  int waiting = 0;        // things behind what is folded away, from the second level of his hall on

  static bool IsTownSmall();
  bool IsFolded() const { return !isUnfolded && IsTownSmall(); }
};

// It looks each second whether that has changed.
class FoldStore : public ReactiveViewLayer::Store<FoldStore, FoldState> {
 public:
  FoldStore();

 private:
  void OnUnfold(const UnfoldHUD& action);
  void Look();
};
