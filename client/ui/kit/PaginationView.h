#pragma once

#include <string>

#include "client/ui/view/ViewContext.h"

// A button to the previous or next page.
struct PageButtonView {
  enum class Direction { Left, Right };
  static constexpr const char* kPrefab = "UI/SharedComponents/PageButton";
  static ReactiveViewLayer::ElementPtr Element(std::string id, Direction direction,
                                               ReactiveViewLayer::GameObjectProperties::OnClick onClick);
};

// A row of dots, one for each page.
struct PaginationListView {
  struct Properties {
    int count = 0, activeIndex = 0;
  };
  static ReactiveViewLayer::ElementPtr Element(const Properties& props);
};

struct PaginationDotView {
  static ReactiveViewLayer::ElementPtr Element(bool isActive, int index);
};
