#include "client/rules/data/CSVReaderLabeled.h"

#include <stdexcept>

void CSVReaderLabeled::Index() {
  records_.Next(cells_);
  for (std::size_t i = 0; i < cells_.size(); ++i) m_columnMapping.emplace(cells_[i], i);
  cells_.clear();
}

const std::string* CSVReaderLabeled::FindCell(std::string_view keyName, bool exceptionOnMissingColumn) const {
  const auto column = m_columnMapping.find(std::string(keyName));
  if (column != m_columnMapping.end()) return column->second < cells_.size() ? &cells_[column->second] : nullptr;
  if (exceptionOnMissingColumn) throw std::out_of_range("specified colum " + std::string(keyName) + " not found");
  return nullptr;
}
