// A list that the player can search, sort and delete from, with a confirmation. Everything is in this file: the state
// and its store, the view, and the two windows.
#include <algorithm>

#include "client/core/text/Localizer.h"
#include "client/ui/view/Store.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Text.h"
#include "toolkit/controls/TextInput.h"
#include "toolkit/controls/Toggle.h"
#include "toolkit/text/Label.h"

namespace Hux::Samples {

using namespace ReactiveViewLayer;

// ---- State and actions

struct Letter {
  // Identifies a letter when it is deleted and names its row. The sender can't do that, because
  // Marta and Osric each wrote two.
  int id = 0;
  std::string sender, subject;
};

struct LetterState {
  std::vector<Letter> letters = {{1, "Marta", "The bridge is finished"}, {2, "Osric", "Grain for winter"},
                                 {3, "Ilse", "Wolves near the mill"},    {4, "Bero", "My share of the iron"},
                                 {5, "Marta", "We need more stone"},     {6, "Tilda", "An invitation to the harbour"},
                                 {7, "Osric", "Ships without a flag"}};
};

struct LetterDeleted {
  int id = 0;
};

class LetterStore : public Store<LetterStore, LetterState> {
 public:
  LetterStore() { RegisterHandler(&LetterStore::OnDeleted); }

 private:
  // Works on a copy and then sets it, so the current state stays whole until it is replaced. An id
  // that is already gone erases nothing.
  void OnDeleted(const LetterDeleted& action) {
    LetterState newState = *GetState();
    std::erase_if(newState.letters, [&](const Letter& letter) { return letter.id == action.id; });
    SetState(std::move(newState));
  }
};

// ---- Confirmation dialog

struct QuestionInfo : WindowInitInfo {
  explicit QuestionInfo(std::string question) : question(std::move(question)) {}
  std::string question;
};

// The answer is yes if the opener's callback receives a WindowInfo with `closingData`.
class QuestionModal : public Window {
 public:
  void SetupWindow() override {
    Window::SetupWindow();
    // Without a QuestionInfo the label keeps the text it already has.
    if (const auto info = InitInfo<QuestionInfo>()) question->SetText(info->question);
  }
  // The object is empty on purpose: that it isn't null is the whole answer.
  void OnYes() { CloseWindow(std::make_shared<WindowInitInfo>()); }

  static void describe(auto& type) {
    Fields<&QuestionModal::question>(type);
    type.method("OnYes", &QuestionModal::OnYes);
  }

 private:
  engine::Ref<toolkit::Label> question;
};
REGISTER_CLASS(QuestionModal, Window);

// ---- The list, searched and sorted

struct LetterSearch {
  std::string words;
  bool isBySender = false;
};

// Shows the letters that match the search. The letters come from the store, while the search words
// and the order are the view's own state, so a change in either leads to a new list.
struct LetterList : View<GameObjectProperties, LetterSearch> {
  FromStore<LetterStore> store{this};
  Child<toolkit::TextInput> search{this, "Search"};
  Child<toolkit::Toggle> bySender{this, "BySender"};

  // Subscribes here and not in Render, which runs many times and would add the handlers again each
  // time.
  void ComponentDidMount() override {
    search->onChange += {this, &LetterList::OnSearch};
    bySender->onChange += {this, &LetterList::OnSearch};
  }
  // Reads both controls whichever one changed, because SetState needs the complete search.
  void OnSearch() { SetState({search->Value(), bySender->Value()}); }

  ElementPtr Render() override {
    const std::vector<Letter> letters = Find();
    auto root = GetComponentRoot();
    root->Add(Bind("Search"));
    root->Add(Bind("BySender"));
    // Shown both when no letter matches and when all letters are deleted.
    root->Add(Bind("Nothing", GOP().SetActive(letters.empty())));
    auto rows = root->Add(Bind("Letters/List/Rows"));
    for (const Letter& letter : letters) {
      // Named after the id, so a letter keeps its row name when sorting moves it.
      auto row = rows->Add(Prefab(fmt::format("Letter{}", letter.id), "Kit/ListRow", GOP(), Flags::PooledUI));
      row->Add(Bind("Icon", GOP().SetSpriteName("icn_mail_01")));
      row->Add(Bind("Title", GOP().SetLabelText(letter.subject)));
      row->Add(Bind("Note", GOP().SetLabelText(letter.sender)));
      row->Add(Bind("Action/Text", GOP().SetLabelText("ID_SAMPLE_DELETE")));
      // The id is for the deletion, the sender only for the text of the question.
      row->Add(Bind("Action", GOP().SetOnClick(this, &LetterList::OnDelete, letter.id, letter.sender)));
    }
    return root;
  }

  // Filters and sorts a copy, so the store keeps all letters in their first order and clearing the
  // search brings them back.
  std::vector<Letter> Find() const {
    std::vector<Letter> found = store->letters;
    // The words are put in lower case once, in the capture, and not again for each letter.
    std::erase_if(found, [words = Localizer::ToLower(state->words)](const Letter& letter) {
      // Sender and subject are searched as one text: "mar" finds both letters from Marta, and
      // "osric ships" finds letter 7 across the space between them.
      return !engine::ContainsText(Localizer::ToLower(letter.sender + " " + letter.subject), words);
    });
    // Stable, so letters from one sender keep their order: Marta's letter 1 stays before her
    // letter 5.
    if (state->isBySender) std::ranges::stable_sort(found, {}, &Letter::sender);
    return found;
  }

  // Only asks. The letter is deleted later, in the callback, if the modal closes with data.
  void OnDelete(int letter, const std::string& sender) {
    const std::string question = Localizer::Substitute("ID_SAMPLE_DELETE_LETTER", "sender", sender);
    // The callback holds a copy of the id and nothing of the view, so it doesn't depend on the
    // list still being there when the answer comes.
    WindowManager::Instance()->Open("Modal", "QuestionModal", std::make_shared<QuestionInfo>(question),
                                    [letter](const WindowInfoPtr& modal) {
                                      if (modal->closingData) Dispatcher::Dispatch(LetterDeleted{letter});
                                    });
  }
};

class LettersPopup : public Window {
  void SetupWindow() override {
    Window::SetupWindow();
    ViewContext::RenderHierarchy(ViewContext::Bind<LetterList>("Body"), &Owner());
  }
};
REGISTER_CLASS(LettersPopup, Window);

}  // namespace Hux::Samples
