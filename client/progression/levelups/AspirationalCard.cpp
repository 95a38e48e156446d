/*
 * Draws a card for something the player has unlocked, will unlock next or will unlock later,
 * optionally with a 3D model. Render sets everything that follows directly from the item and its
 * state. After mounting, ComponentDidMount adds what needs live objects: the rays, which depend on
 * open modals, and the model, which is loaded asynchronously and then updated in each late update.
 * A tap opens a modal with the same texts and, if the item has a goal, a button that leads to it.
 */
#include "client/progression/levelups/AspirationalCard.h"

#include "client/assets/Assets.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/progression/tours/TourManager.h"
#include "client/region/RegionManager.h"
#include "client/region/windows/BuildingCard.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIModels.h"
#include "client/ui/window/WindowManager.h"

using enum AspirationalItem::State;
using Hux::Localizer;

void AspirationalCard::AddCards(ReactiveViewLayer::ViewElement& row, const std::vector<AspirationalItem>& items,
                                AspirationalItem::State state) {
  // The item's id identifies its element in the row, so ids should be unique there. All cards of
  // one call share the same state.
  for (const AspirationalItem& item : items) {
    row.Add(Element<AspirationalCard>(item.id, "UI/SharedComponents/Aspirationals/UnlockCard",
                                      {.item = item, .state = state}, Flags::LoadPrefabSync));
  }
}

// The item has no good, so Title and Info fall back to the texts given here. It also has no goal
// and no model, so its modal offers no search and nothing is loaded.
AspirationalItem AspirationalCard::MakeRallyItem(const WorldHarvestableConfig& harvestable) {
  return {.id = harvestable.id,
          .title = "ID_HARVESTABLE_RALLY_TITLE",
          .info = harvestable.FlavorInfoAspirational(),
          .picture = std::string("Bundles/UITextures/") + BySide("asp_tl_rally", "asp_kovant_rally"),
          .infoTitle = harvestable.FlavorName()};
}

ReactiveViewLayer::ElementPtr AspirationalCard::Render() {
  const bool isLocked = props->state == Locked, isNext = props->state == NextUnlock;
  // A null shader is passed on for cards that are not locked, so the gray look applies to locked
  // ones alone.
  engine::Shader* shader = isLocked ? engine::Shader::Find("HuxG/UI/BlendColoredGreyscale") : nullptr;
  const bool isReached = props->state == Unlocked;
  auto root = GetComponentRoot();
  root->Add(Bind("Card", GOP()
                             .SetSpriteName(isLocked ? "ui_01_cardDisabled_01" : "ui_01_cardNormal_01")
                             .SetOnClick(this, &AspirationalCard::OnTapped)));
  root->Add(Bind("Landscape", GOP().SetSpriteShader(shader)));
  root->Add(Bind("Rays", GOP().SetActive(isNext)));
  root->Add(Bind("Back"));
  root->Add(Bind("Border", GOP().SetWidgetColor(isLocked ? StyleGuide::gray()
                                                : isNext ? StyleGuide::secondaryLight()
                                                         : StyleGuide::secondary())));
  root->Add(Bind("Picture", GOP().SetTexturePath(props->item.picture).SetTextureShader(shader)));
  root->Add(Bind("Stage/ModelContainer"));
  root->Add(Bind("Title", GOP().SetLabelText(Title())));
  root->Add(Bind("Info", GOP().SetLabelText(Info())));
  // The three pointers depend on different values of one state, so no two of them show at once.
  root->Add(Bind("Pointers/PointerPrevious", GOP().SetActive(isReached)));
  root->Add(Bind("Pointers/PointerNext", GOP().SetActive(isNext)));
  root->Add(Bind("Pointers/PointerFuture", GOP().SetActive(isLocked)));
  root->Add(Bind("InfoIcon", GOP().SetWidgetColor(isLocked ? StyleGuide::gray() : StyleGuide::secondary())));
  root->Add(Bind("Checkmark", GOP().SetActive(isReached)));
  root->Add(Bind("Lock", GOP().SetActive(isLocked)));
  return root;
}

std::string AspirationalCard::Title() const {
  const AspirationalItem& item = props->item;
  // Items without a good bring their own title. Otherwise the quantity is put before the good's
  // name, so 5 of a good called Wood gives "5 Wood".
  if (!item.good) return Localizer::GetString(item.title);
  return fmt::format("{} {}", item.quantity, item.good->FlavorName());
}

// Returns the good's explanation. For chests, returns the item's own, because all chests share one good, which may
// describe another chest.
std::string AspirationalCard::Info() const {
  const DisplayableGood* good = props->item.good;
  return good && !dynamic_cast<const DisplayableGacha*>(good) ? good->FlavorInfoAspirational() : props->item.info;
}

// Hides the rays while a modal is open above the card's own window, which may be a modal, too.
void AspirationalCard::UpdateRays() {
  if (!rays) return;
  const auto* windows = Hux::WindowManager::Instance();
  const auto modal = windows ? windows->Peek(QueltWindowLayer::Modal()) : nullptr;
  const auto* window = rays->GetInParents<Hux::Window>();
  // A card inside the topmost modal is not covered, as its window is that modal. A card without a
  // window counts as covered by any modal.
  const bool isCovered = modal && (!window || window->Info() != modal);
  rays->SetActive(props->state == NextUnlock && !isCovered);
}

void AspirationalCard::UpdateTitle() { title->SetGradient(props->state != Locked); }

// ---- The model

void AspirationalCard::ComponentDidMount() {
  StyleGuide::AddButtonOffset(refGameObject->Find("Card"), refGameObject->Find("InfoIcon"));
  UpdateTitle();
  UpdateRays();
  // UpdateRays has already handled the current windows. The notification is needed for modals that
  // open or close later.
  if (auto* windows = Hux::WindowManager::Instance()) {
    Listen(windows->StackChangeNotification, &AspirationalCard::OnStackChanged);
  }
  // Cards without a model need neither the loading nor the work in each late update.
  if (props->item.model.empty()) return;
  Hux::Assets::LoadAsync<engine::SceneObject>(props->item.model, {this, &AspirationalCard::OnModel});
  Listen(NoxTimeManager::Instance().OnLateUpdate, &AspirationalCard::UpdateModel);
}

void AspirationalCard::OnModel(engine::SceneObject* source) {
  // Loading can fail, and the container can be gone by the time it finishes.
  if (!source || !container) return;
  // The model has to exist under the container before it can be cleaned up, placed and prepared.
  // The last step receives whether the card is locked, as the shader set in Render does not reach
  // the model.
  model = source->Instantiate(container.Get());
  RegionManager::CleanupBuildingForBuildMenu(*model);
  BuildingCard::PlaceModel(*model, *container, props->item.cells);
  BuildingCard::PrepareForBuildCard(*model, props->state == Locked);
}

// Models cannot fade with their window, so they appear and disappear halfway through.
void AspirationalCard::UpdateModel() {
  // The updates start together with the loading, so there is no model at first, and none at all if
  // loading failed.
  if (!model) return;
  // At an opacity of 0.4 the model is hidden, at 0.6 it is shown.
  model->SetActive(back->FinalAlpha() > 0.5f);
  Hux::UIUtils::DrawInFrontOf(*model, *back, modelQueue);
}

// ---- Taps

void AspirationalCard::OnTapped() {
  const AspirationalItem& item = props->item;
  // Copies the goal and its type instead of using the card, which may no longer exist when the
  // player replies, for example after its window was closed.
  const auto onReply = [goal = item.goal, type = item.goalType](bool isFindTapped) {
    if (!isFindTapped) return;
    if (goal == "AvE") {
      NoxPopup::CloseAllPopups();  // first, because they cover the button
      // If the button cannot be pointed to, the search on the map below is used for this goal as
      // well.
      if (TourManager::Instance().PointToAvEButton()) return;
    }
    HomeMapController::RegionFindItem(goal, type);
  };
  AudioClick::Play();
  // The modal takes the card's title unless the item has a separate one. An empty text for the
  // left button stands for an item with no goal to find.
  GenericModal::Open({.title = item.infoTitle.empty() ? Title() : item.infoTitle,
                      .msg = Info(),
                      .leftButtonText = item.goal.empty() ? "" : "ID_FIND",
                      .spriteName = item.infoIcon,
                      .leftButtonStyleColor = GenericModal::StyleColor::Secondary},
                     onReply);
}
