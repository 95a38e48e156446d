#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "toolkit/core/Widget.h"

// Fits cards of one size into a zone of a crafting screen: it finds out how many rows and columns they take, and how
// much smaller they have to be. They hang from an edge above the place of the zone.
class CraftOrderGrid : public engine::Component {
 public:
  enum class ConstrainByType { Width, Height };  // which of the two the cards fill first
  using Cards = std::vector<engine::Ref<toolkit::Widget>>;
  struct Stats {
    int rows = 0, columns = 0;
    float scale = 1;
  };

  engine::Ref<toolkit::Widget> GridZone;
  bool BalanceRows = false;  // all rows have as many cards, but for the last; else each is full before the next begins
  ConstrainByType ConstrainBy = ConstrainByType::Height;

  // The cards are children of the container, which is scaled and moved.
  void AlignCardsToGridZone(const Cards& cards, float cardWidth, float cardHeight, engine::SceneObject& container) const;
  Stats GetGridStatsByWidth(float cardWidth, float cardHeight, int count) const;
  Stats GetGridStatsByHeight(float cardWidth, float cardHeight, int count) const;

  // ---- For who lays out such a screen: copies of a card with numbers, in place of real ones
  engine::Ref<toolkit::Widget> DebugCard, CardContainer;
  int NumCards = 10;

  void GenerateGrid();
  engine::Routine SlotFitCor();  // one card, a second later two, and so on

  static void describe(auto& type) {
    Fields<&CraftOrderGrid::DebugCard, &CraftOrderGrid::GridZone, &CraftOrderGrid::CardContainer,
           &CraftOrderGrid::NumCards, &CraftOrderGrid::BalanceRows, &CraftOrderGrid::ConstrainBy>(type);
    type.method("GenerateGrid", &CraftOrderGrid::GenerateGrid);
  }

 private:
  Stats GetStats(float cardWidth, float cardHeight, int count) const;
  int CardsPerRow(const Stats& stats, int count) const;
};
