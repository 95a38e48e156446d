#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "client/fx/AudioClick.h"
#include "client/ui/kit/ButtonIdentifier.h"
#include "client/ui/kit/UIHelper.h"
#include "toolkit/input/Listener.h"

namespace Vivu {

// The rows of a list: copies of a template whose component is a Row. Rows are reused instead of recreated, so that the
// list keeps its scroll position and touches in progress stay valid.
template <class Row>
class FrayRows {
 public:
  using SceneObject = engine::SceneObject;

  FrayRows(SceneObject& list, const engine::Ref<SceneObject>& prefab, Hux::Action<SceneObject*> onClick)
      : list_(&list), prefab_(prefab), onClick_(AudioClick::Add(onClick)) {}

  // `fill` writes an item into its row, and returns the id that a tap on the row reports.
  template <class Items, class Fill>
  void Show(const Items& items, const Fill& fill) {
    std::size_t count = 0;
    for (const auto& item : items) {
      Row& row = FindOrAddRow(count++);
      row.Owner().template GetOrAdd<ButtonIdentifier>().id = fill(row, item);
      row.Owner().SetActive(true);
    }
    while (count < rows_.size()) rows_[count++]->Owner().SetActive(false);
  }

 private:
  Row& FindOrAddRow(std::size_t index) {
    if (index == rows_.size()) {
      SceneObject* rowObject = UIHelper::AddChild(list_, prefab_);
      toolkit::Listener::Get(*rowObject).onClick = onClick_;
      rows_.emplace_back(rowObject->Get<Row>());
    }
    return *rows_[index];
  }

  engine::Ref<SceneObject> list_, prefab_;
  Hux::Action<SceneObject*> onClick_;
  std::vector<engine::Ref<Row>> rows_;
};

}  // namespace Vivu
