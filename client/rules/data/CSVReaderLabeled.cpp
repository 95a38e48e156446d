/*
 * Maps column names to positions once, from the first record, and then finds the cells of the
 * current record by name.
 */
#include "client/rules/data/CSVReaderLabeled.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/core/Find.h"
#include "engine/core/Text.h"

void CSVReaderLabeled::Index() {
  m_records.Next(m_cells);
  for (std::size_t i = 0; i < m_cells.size(); ++i) {
    // A blank second name becomes "Column1", which throws if another column has that name. Other
    // names keep their surrounding spaces.
    const std::string name = engine::Trim(m_cells[i]).empty() ? "Column" + std::to_string(i) : m_cells[i];
    if (!m_columnMapping.emplace(name, i).second) throw std::runtime_error("duplicate column " + name);
  }
  // Without this, getters called before the first ReadNextRecord would return the column names as
  // values.
  m_cells.clear();
}

bool CSVReaderLabeled::ReadNextRecord() {
  if (!m_records.Next(m_cells)) return false;
  // Surplus cells are accepted, but no name leads to them.
  if (m_cells.size() < m_columnMapping.size()) {
    throw engine::RecordError(
        fmt::format("line {}: {} values for {} columns", m_records.Line(), m_cells.size(), m_columnMapping.size()));
  }
  return true;
}

const std::string* CSVReaderLabeled::FindCell(std::string_view keyName, bool exceptionOnMissingColumn) const {
  const auto* column = engine::FindByKey(m_columnMapping, std::string(keyName));
  if (column) return *column < m_cells.size() ? &m_cells[*column] : nullptr;
  if (exceptionOnMissingColumn) throw std::out_of_range("specified colum " + std::string(keyName) + " not found");
  return nullptr;
}
