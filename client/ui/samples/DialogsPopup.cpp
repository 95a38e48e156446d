// A popup that demonstrates all dialogs of the kit. It also chooses what the HUD shows, and its title shows the
// player's answers.
#include "client/core/runtime/SafeAction.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/GenericInputModal.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/GenericStatDisplayModal.h"
#include "client/ui/kit/GenericTriButtonModal.h"
#include "client/ui/kit/InputPopup.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/NoxRowListModal.h"
#include "client/ui/kit/NoxTagsModal.h"
#include "client/ui/kit/ReactModal.h"
#include "client/ui/kit/SelectFromListModal.h"
#include "client/ui/kit/TransitionOverlay.h"

namespace Hux::Samples {

using namespace ReactiveViewLayer;

// SetupWindow makes one button per dialog, and each button calls one of the private methods.
// Dialogs that ask something get a callback, which runs once the player has answered and passes
// the result to UpdateTitle. The others leave the title as it is.
class DialogsPopup : public NoxPopup {
 public:
  void SetupWindow() override {
    SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Default, "Dialogs");
    ElementPtr buttons = ViewContext::Bind("Body/Buttons");
    // Takes a pointer to a member, so that a button needs just a name and a method. The name
    // serves both as the element's name and as its label.
    const auto addButton = [&](const char* name, void (DialogsPopup::*open)()) {
      buttons->Add(CTAButtonView::Element(name, {.label1 = name, .onClick = {this, open}}));
    };
    addButton("Question", &DialogsPopup::AskQuestion);
    addButton("Picture", &DialogsPopup::ShowPicture);
    addButton("Choice", &DialogsPopup::AskForChoice);
    addButton("Number", &DialogsPopup::ShowNumber);
    addButton("Name", &DialogsPopup::AskForName);
    addButton("Tags", &DialogsPopup::ExplainTags);
    addButton("View", &DialogsPopup::ShowView);
    addButton("Table", &DialogsPopup::ShowTable);
    addButton("List", &DialogsPopup::AskForPort);
    addButton("Curtain", &DialogsPopup::DrawCurtain);
    // Comes after all calls of `addButton`, so that the complete set is rendered at once. The
    // setup of the base class follows when the buttons are in place.
    ViewContext::RenderHierarchy(buttons, &Owner());
    NoxPopup::SetupWindow();
  }

 private:
  // The answer arrives after this method has returned, and the lambda uses the popup, so the
  // callback is tied to it with SafeAction::Wrap. A result of true is taken as a sale.
  void AskQuestion() {
    GenericModal::Open({.title = "Sell the boat?",
                        .subtitle = "It is the last one",
                        .msg = "Without a boat nobody reaches the island, and nobody comes back from it.",
                        .leftButtonText = "Sell",
                        .leftButtonSubtext = "for 1,200",
                        .rightButtonText = "Keep it",
                        .leftButtonStyleColor = CTAButton::StyleColor::Destructive},
                       SafeAction::Wrap(this, [this](bool isSold) { UpdateTitle(isSold ? "Sold" : "Kept"); }));
  }
  void ShowPicture() { GenericModal::OpenWithSprite("Apples", "The harvest is in.", "icn_food_01", {160, 160}); }
  // Only the left button has a handler, so "Harbour" and "Nowhere" leave the title unchanged.
  void AskForChoice() {
    GenericTriButtonModal::Open({.title = "Where to?",
                                 .msg = "The tide turns in an hour.",
                                 .leftButtonText = "Island",
                                 .onLeftTapped = {this, &DialogsPopup::OnIsland},
                                 .rightButtonText = "Harbour",
                                 .thirdButtonText = "Nowhere"});
  }
  void OnIsland() { UpdateTitle("To the island"); }
  void AskForName() { InputPopup::Show("What shall she be called?", "Heron", {this, &DialogsPopup::OnNamed}); }
  void OnNamed(const std::string& name) { UpdateTitle(name); }
  void ExplainTags() { NoxTagsModal::Open("Sahri Reedwalker", {"battle", "wood"}); }
  // The callback is deliberately empty, as there is no answer to show: the dialog just presents a
  // number.
  void ShowNumber() {
    GenericStatDisplayModal::Open({.cb = [](const engine::Value&) {},
                                   .iconPath = "icn_food_01",
                                   .title = "Apples",
                                   .infoText = "They grow by themselves, and are eaten by others.",
                                   .buttonText = "ID_UI_OK",
                                   .count = 12});
  }
  // The properties are those of the view inside the dialog. The title, the subtitle and the path
  // of its template are passed separately, since they go to ReactModal.
  void ShowView() {
    GenericInputModalProperties input;
    input.description = "How many shall go?";
    input.defaultText = "All";
    ReactModal::Open<GenericInputModal>("The crew", "Of the Heron", "UI/SharedComponents/UI01/GenericInputModal",
                                        input);
  }
  void ShowTable() {
    // Each row is a label with a list of values, and the first row holds the headings. All lists
    // have two entries, so that the times stay under "High" and "Low".
    NoxRowListModal::Open("The tides", "At the harbour",
                          {{"Day", std::vector<std::string>{"High", "Low"}},
                           {"Monday", std::vector<std::string>{"06:10", "12:25"}},
                           {"Tuesday", std::vector<std::string>{"07:02", "13:14"}},
                           {"Wednesday", std::vector<std::string>{"07:55", "14:06"}}},
                          2, 2, "Boats leave an hour after high water.");
  }
  void AskForPort() {
    std::vector<std::pair<std::string, std::string>> ports;
    // Each pair is an id and a text, such as "3" and "Port 3". OnPort puts "To port " before what
    // it receives, so it relies on getting the id: the text would give "To port Port 3".
    for (int i = 1; i <= 10; ++i) ports.emplace_back(std::to_string(i), "Port " + std::to_string(i));
    SelectFromListModal::Open("Where to?", "", std::move(ports), {this, &DialogsPopup::OnPort});
  }
  // An empty id means that no port was chosen, and the title keeps the previous answer.
  void OnPort(const std::string& port) {
    if (!port.empty()) UpdateTitle("To port " + port);
  }
  void DrawCurtain() {
    // There may be no overlay, in which case the button does nothing. Input is disabled for the
    // transition, so that the player can't press buttons behind the curtain.
    if (TransitionOverlay* overlay = TransitionOverlay::Instance()) {
      overlay->TransitionWipeInOut(0.5f, 0.5f, 0.5f, engine::Color(0.1f, 0.3f, 0.4f, 1), 1, 1, /*disableInput=*/true);
    }
  }
};
REGISTER_CLASS(DialogsPopup, NoxPopup);

}  // namespace Hux::Samples
