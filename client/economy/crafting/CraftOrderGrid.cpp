/*
 * Finds a number of rows and columns and a scale for equal cards in a zone, then places the cards
 * and their container. AlignCardsToGridZone picks one of the two searches by ConstrainBy, and the
 * resulting Stats go through AlignBalanced or AlignFull to Align, which differ just in the number
 * of cards per row. The layout tests take the same path with numbered copies of DebugCard, so what
 * they show matches the real placement.
 */
#include "client/economy/crafting/CraftOrderGrid.h"

#include <algorithm>
#include <cmath>

#include "client/core/runtime/Util.h"
#include "client/ui/kit/UIUtils.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

REGISTER_CLASS(CraftOrderGrid, engine::Component);

static constexpr int kMaxCardRows = 11;  // the search for a layout that fits all cards stops at this number of rows

// Drops rows that would stay empty.
static CraftOrderGrid::Stats WithoutEmptyRows(int rows, int columns, float scale, int count) {
  // Zero columns occur when a card is wider than the zone even at the last scale tried; the
  // division below needs at least one.
  columns = std::max(columns, 1);
  // The whole number of unused rows is subtracted: 3 rows of 7 for 12 cards leave 9 free slots, 9
  // / 7 = 1, so 2 rows remain.
  return {rows - (rows * columns - count) / columns, columns, scale};
}

CraftOrderGrid::Stats CraftOrderGrid::GetGridStatsByWidth(float cardWidth, float cardHeight, int count) const {
  const auto width = static_cast<float>(GridZone->Width());
  const float columnFit = width / cardWidth;
  const float rowFit = static_cast<float>(GridZone->Height()) / cardHeight;
  // At this scale at least one whole card fits in both directions, so rows and columns start at 1
  // or more, and cards are not enlarged.
  float scale = std::min({1.0f, rowFit, columnFit});
  int columns = static_cast<int>(columnFit / scale), rows = static_cast<int>(rowFit / scale);
  // Each pass adds a column and shrinks the cards until the columns span the width exactly, which
  // may make room for more rows. In a 1000 x 400 zone, 12 cards of 200 x 200 start as 2 rows of 5
  // at scale 1; a sixth column gives scale 0.8333 and still 2 rows, which is enough.
  while (rows * columns < count && rows < kMaxCardRows) {
    ++columns;
    scale = width / static_cast<float>(columns) / cardWidth;
    rows = static_cast<int>(rowFit / scale);
  }
  return WithoutEmptyRows(rows, columns, scale, count);
}

CraftOrderGrid::Stats CraftOrderGrid::GetGridStatsByHeight(float cardWidth, float cardHeight, int count) const {
  const auto width = static_cast<float>(GridZone->Width());
  const auto height = static_cast<float>(GridZone->Height());
  for (int rows = 1;; ++rows) {
    // Cards shrink only once the rows no longer fit at full size. In the same 1000 x 400 zone, 12
    // cards need a third row, so the scale is 400 / 600 = 0.6667 with 7 columns. WithoutEmptyRows
    // then leaves 2 rows but keeps that scale.
    const float scale = std::min(height / (static_cast<float>(rows) * cardHeight), 1.0f);
    const int columns = static_cast<int>(width / cardWidth / scale);
    if (rows * columns >= count || rows >= kMaxCardRows) return WithoutEmptyRows(rows, columns, scale, count);
  }
}

void CraftOrderGrid::AlignCardsToGridZone(const Cards& cards, float cardWidth, float cardHeight,
                                          engine::SceneObject& container) const {
  if (cards.empty()) return;
  const int count = static_cast<int>(cards.size());
  const Stats stats = ConstrainBy == ConstrainByType::Height ? GetGridStatsByHeight(cardWidth, cardHeight, count)
                                                             : GetGridStatsByWidth(cardWidth, cardHeight, count);
  if (BalanceRows) {
    AlignBalanced(cards, cardWidth, cardHeight, container, stats);
  } else {
    AlignFull(cards, cardWidth, cardHeight, container, stats);
  }
}

void CraftOrderGrid::AlignBalanced(const Cards& cards, float cardWidth, float cardHeight,
                                   engine::SceneObject& container, const Stats& stats) const {
  const int rows = std::max(stats.rows, 1);
  // Rounds up, so the last row takes the shortfall: 26 cards in 3 rows give 9, 9 and 8. The
  // minimum of one row above avoids a division by zero for default Stats.
  Align(cards, cardWidth, cardHeight, container, stats, (static_cast<int>(cards.size()) + rows - 1) / rows);
}

void CraftOrderGrid::AlignFull(const Cards& cards, float cardWidth, float cardHeight, engine::SceneObject& container,
                               const Stats& stats) const {
  Align(cards, cardWidth, cardHeight, container, stats, stats.columns);
}

void CraftOrderGrid::Align(const Cards& cards, float cardWidth, float cardHeight, engine::SceneObject& container,
                           const Stats& stats, int perRow) const {
  // Cards beyond the slots of the grid stay where they are. If perRow is 0, the limit is 0 too and
  // the divisions in the loop are not reached.
  for (int i = 0; i < std::min(static_cast<int>(cards.size()), stats.rows * perRow); ++i) {
    const auto row = static_cast<float>(i / perRow), column = static_cast<float>(i % perRow);
    // Positions are in unscaled card units, because the container's scale below shrinks sizes and
    // distances together. Rows run downwards from the container's origin, and the half card
    // assumes centered pivots.
    cards[i]->Owner().SetLocalPosition({cardWidth * (column + 0.5f), -cardHeight * (row + 0.5f), 0});
  }
  container.SetLocalScale(engine::Vector3(stats.scale));
  // Raises the container by the scaled height of all rows, so the bottom of the last row lies at
  // the zone's position. Both positions are local, so the container and the zone need a common
  // parent space.
  container.SetLocalPosition(GridZone->Owner().LocalPosition() +
                             engine::Vector3(0, static_cast<float>(stats.rows) * cardHeight * stats.scale, 0));
}

// ---- Layout tests

void CraftOrderGrid::GenerateGrid() {
  if (ConstrainBy == ConstrainByType::Height) {
    ConstrainByHeight();
  } else {
    ConstrainByWidth();
  }
}

void CraftOrderGrid::ConstrainByWidth() {
  Render(
      GetGridStatsByWidth(static_cast<float>(DebugCard->Width()), static_cast<float>(DebugCard->Height()), NumCards));
}

void CraftOrderGrid::ConstrainByHeight() {
  Render(
      GetGridStatsByHeight(static_cast<float>(DebugCard->Width()), static_cast<float>(DebugCard->Height()), NumCards));
}

void CraftOrderGrid::Render(const Stats& stats) {
  if (BalanceRows) {
    RenderBalanced(NumCards, stats);
  } else {
    RenderFullGrid(stats);
  }
}

void CraftOrderGrid::RenderBalanced(int count, const Stats& stats) {
  AlignBalanced(MakeDebugCards(count), static_cast<float>(DebugCard->Width()), static_cast<float>(DebugCard->Height()),
                CardContainer->Owner(), stats);
}

void CraftOrderGrid::RenderFullGrid(const Stats& stats) {
  AlignFull(MakeDebugCards(stats.rows * stats.columns), static_cast<float>(DebugCard->Width()),
            static_cast<float>(DebugCard->Height()), CardContainer->Owner(), stats);
}

CraftOrderGrid::Cards CraftOrderGrid::MakeDebugCards(int count) {
  engine::SceneObject& container = CardContainer->Owner();
  Hux::UIUtils::ClearGrid(&container);
  Cards cards;
  for (int number = 1; number <= count; ++number) {
    engine::SceneObject* card = Hux::Util::AddChild(&container, &DebugCard->Owner());
    card->SetActive(true);
    Hux::Util::FindComponent<toolkit::Label>(card, "Label")->SetText(std::to_string(number));
    // Cards up to NumCards are green; the rest, made by RenderFullGrid for the unused slots, are
    // pale.
    Hux::Util::FindComponent<toolkit::Sprite>(card, "bg")
        ->SetColor(number <= NumCards ? engine::Color{0, 1, 0, 1} : engine::Color{1, 1, 1, 0.25f});
    cards.emplace_back(card->Get<toolkit::Widget>());
  }
  return cards;
}

void CraftOrderGrid::TestAlignCardsToGridZone() {
  if (m_testCards.empty()) return;
  const toolkit::Widget& first = *m_testCards.front();
  // The first card stands for all: the others must have its size and its parent, since that parent
  // is what gets scaled and moved.
  AlignCardsToGridZone(m_testCards, static_cast<float>(first.Width()), static_cast<float>(first.Height()),
                       *first.Owner().Parent());
}

engine::Routine CraftOrderGrid::SlotFitCor() {
  constexpr int kMaxCards = 26, kFirstByWidth = 9;
  BalanceRows = true;
  // The field itself is the counter because GenerateGrid reads it. The routine overwrites
  // NumCards, BalanceRows and ConstrainBy and does not restore them.
  for (NumCards = 1; NumCards <= kMaxCards; ++NumCards) {
    ConstrainBy = NumCards < kFirstByWidth ? ConstrainByType::Height : ConstrainByType::Width;
    GenerateGrid();
    co_await engine::Seconds(1);
  }
}
