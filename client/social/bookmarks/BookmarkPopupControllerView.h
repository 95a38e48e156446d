/*
 * Declares the popup content that turns a suggested name and a hex into a bookmark, taking owner
 * and category from the shared store.
 */
#pragma once

#include <cstdint>
#include <string>

#include "client/rules/data/HexPos.h"
#include "client/social/bookmarks/BookmarkCreateStore.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/controls/TextInput.h"

struct BookmarkPopupProps : ReactiveViewLayer::GameObjectProperties {
  std::string name;  // suggested name, or its text id
  HexPos pos;
};

// The content of a CreateBookmarkPopup.
class BookmarkPopupControllerView : public ReactiveViewLayer::View<BookmarkPopupProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  std::int64_t Owner() const;
  bool CanCreate() const;
  std::string DefaultName() const;
  std::string Name() const;
  void OnTab(int index);
  void OnCreateTapped();

  ReactiveViewLayer::FromStore<BookmarkCreateStore> store{this};
  // The path must match the one that Render() binds. DefaultName() fills this field and Name()
  // reads it back.
  ReactiveViewLayer::Child<toolkit::TextInput> nameInput{this, "Location/BookmarkNameInput"};
};
