#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "toolkit/core/Widget.h"

// Fits cards of one size into a zone of a crafting screen: computes rows, columns, and a scale at which all cards fit.
// The position of the zone is the bottom left corner of the grid.
class CraftOrderGrid : public engine::Component {
 public:
  enum class ConstrainByType { Width, Height };  // the dimension of the zone that sets the size of the cards
  using Cards = std::vector<engine::Ref<toolkit::Widget>>;
  struct Stats {
    int rows = 0, columns = 0;
    float scale = 1;
  };

  engine::Ref<toolkit::Widget> GridZone;
  bool BalanceRows = false;  // true: spreads the cards evenly over the rows; false: fills each row before the next
  ConstrainByType ConstrainBy = ConstrainByType::Height;

  // Places the cards in rows, and scales and moves `container`, their parent, to fit them into the zone.
  void AlignCardsToGridZone(const Cards& cards, float cardWidth, float cardHeight,
                            engine::SceneObject& container) const;
  Stats GetGridStatsByWidth(float cardWidth, float cardHeight, int count) const;
  Stats GetGridStatsByHeight(float cardWidth, float cardHeight, int count) const;
  // Places the cards like AlignCardsToGridZone, in rows of similar length.
  void AlignBalanced(const Cards& cards, float cardWidth, float cardHeight, engine::SceneObject& container,
                     const Stats& stats) const;
  // Places the cards like AlignCardsToGridZone, and fills each row before the next.
  void AlignFull(const Cards& cards, float cardWidth, float cardHeight, engine::SceneObject& container,
                 const Stats& stats) const;

  // ---- Layout test with numbered copies of a card
  engine::Ref<toolkit::Widget> DebugCard, CardContainer;
  int NumCards = 10;

  void GenerateGrid();
  void ConstrainByWidth();
  void ConstrainByHeight();
  void RenderBalanced(int count, const Stats& stats);
  void RenderFullGrid(const Stats& stats);  // shows unused slots as pale cards
  engine::Routine SlotFitCor();             // shows one card, then one more each second

  // ---- Layout test with cards of a screen
  Cards m_testCards;

  void TestAlignCardsToGridZone();

  static void describe(auto& type) {
    Fields<&CraftOrderGrid::DebugCard, &CraftOrderGrid::GridZone, &CraftOrderGrid::CardContainer,
           &CraftOrderGrid::NumCards, &CraftOrderGrid::BalanceRows, &CraftOrderGrid::ConstrainBy,
           &CraftOrderGrid::m_testCards>(type);
    type.method("GenerateGrid", &CraftOrderGrid::GenerateGrid);
    type.method("TestAlignCardsToGridZone", &CraftOrderGrid::TestAlignCardsToGridZone);
  }

 private:
  void Align(const Cards& cards, float cardWidth, float cardHeight, engine::SceneObject& container, const Stats& stats,
             int perRow) const;
  void Render(const Stats& stats);
  Cards MakeDebugCards(int count);
};
