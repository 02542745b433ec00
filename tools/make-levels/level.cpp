#include "tools/make-levels/level.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

#include "base/text.h"

namespace make_levels {
namespace {

constexpr std::string_view AreasColumn = "areas";
// The characters that represent the digits 0 to 16 in the level files.
constexpr std::string_view GivenSymbols = ".123456789ABCDEFG";
constexpr std::string_view HiddenSymbols = ".abcdefghijklmnop";

int ParseNumber(std::string_view text) {
  int number = -1;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size() || number < 0)
    throw std::runtime_error(base::Format("\"{0}\" is not a number", text));
  return number;
}

void ParseCells(std::string_view text, Level& level) {
  if (text.size() != 81) throw std::runtime_error("a level must have 81 cells");
  for (int cell = 0; cell < 81; ++cell) {
    const StoredCell stored = ParseCell(text[cell], 9);
    level.isGiven[cell] = stored.isGiven;
    level.solution[cell] = static_cast<std::uint8_t>(stored.digit);
  }
}

Level ParseLevel(std::string_view line, bool hasAreas, std::size_t stepCount) {
  const std::vector<std::string> columns = base::Split(line, '\t');
  const std::size_t firstStepColumn = hasAreas ? 3 : 2;
  if (columns.size() != firstStepColumn + stepCount) throw std::runtime_error("wrong number of columns");
  Level level;
  level.id = ParseNumber(columns[0]);
  ParseCells(columns[1], level);
  if (hasAreas) level.areas = columns[2];
  if (hasAreas && level.areas.size() != 81)
    throw std::runtime_error("the column 'areas' must have 81 characters, one for each cell");
  for (std::size_t i = firstStepColumn; i < columns.size(); ++i)
    level.steps.push_back(ParseNumber(columns[i]));
  return level;
}

}  // namespace

StoredCell ParseCell(char character, int largestDigit) {
  for (int digit = 0; digit <= largestDigit; ++digit)
    for (const bool isGiven : {false, true})
      if (ToCharacter({digit, isGiven}) == character) return {digit, isGiven};
  throw std::runtime_error(base::Format("\"{0}\" is not a valid cell", std::string{character}));
}

char ToCharacter(StoredCell cell) {
  return (cell.isGiven ? GivenSymbols : HiddenSymbols).at(cell.digit);
}

Digits Level::Givens() const {
  Digits givens{};
  for (int cell = 0; cell < 81; ++cell)
    if (isGiven[cell]) givens[cell] = solution[cell];
  return givens;
}

int Level::CountGivens() const {
  return static_cast<int>(std::ranges::count(isGiven, true));
}

Collection ParseCollection(std::string_view text) {
  std::vector<std::string> lines = base::Split(text, '\n');
  if (lines.back().empty()) lines.pop_back();
  if (lines.empty()) throw std::runtime_error("line 1: the column names are missing");

  Collection collection;
  const std::vector<std::string> columnNames = base::Split(lines[0], '\t');
  if (columnNames.size() < 2 || columnNames[0] != "id" || columnNames[1] != "cells")
    throw std::runtime_error("line 1: the first columns must be id and cells");
  const bool hasAreas = columnNames.size() > 2 && columnNames[2] == AreasColumn;
  collection.stepNames.assign(columnNames.begin() + (hasAreas ? 3 : 2), columnNames.end());

  for (std::size_t i = 1; i < lines.size(); ++i) {
    try {
      collection.levels.push_back(ParseLevel(lines[i], hasAreas, collection.stepNames.size()));
    } catch (const std::runtime_error& error) {
      throw std::runtime_error(base::Format("line {0}: {1}", i + 1, error.what()));
    }
  }
  return collection;
}

std::string ToText(const Collection& collection) {
  const bool hasAreas = !collection.levels.empty() && !collection.levels[0].areas.empty();
  std::string text = "id\tcells";
  if (hasAreas) text.append("\t").append(AreasColumn);
  for (const std::string& name : collection.stepNames) text.append("\t").append(name);
  text += "\n";
  for (const Level& level : collection.levels) {
    text += std::to_string(level.id) + "\t";
    for (int cell = 0; cell < 81; ++cell) text += ToCharacter({level.solution[cell], level.isGiven[cell]});
    if (hasAreas) text.append("\t").append(level.areas);
    for (int stepCount : level.steps) text.append("\t").append(std::to_string(stepCount));
    text += "\n";
  }
  return text;
}

}  // namespace make_levels
