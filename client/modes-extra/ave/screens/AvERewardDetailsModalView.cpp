#include "client/modes-extra/ave/screens/AvERewardDetailsModalView.h"

#include "client/ui/kit/ReactModalLite.h"

void AvERewardDetailsModalView::Open(const std::string& aveType, int difficultyIndex, bool allowDifficultyPaging) {
  Properties props;
  props.aveType = aveType;
  props.difficultyIndex = difficultyIndex;
  props.allowDifficultyPaging = allowDifficultyPaging;
  ReactModalLite::Open<AvERewardDetailsModalView>(std::move(props), true);
}

ReactiveViewLayer::ElementPtr AvERewardDetailsModalView::Render() { return GetComponentRoot(); }
