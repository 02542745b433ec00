// Reads and writes the file "sudoku_of_the_day.dat". Call SaveData() after changing the data.
#pragma once

#include "core/saves/save_file.h"
#include "features/puzzle_of_the_day/wire/sudoku_of_the_day.h"

namespace puzzle_of_the_day {

class SudokuOfTheDaySerializationController {
 public:
  static constexpr std::string_view FileName = "sudoku_of_the_day.dat";

  explicit SudokuOfTheDaySerializationController(base::Path file) : _file(std::move(file)) {}

  const SudokuOfTheDaySerializableData& Data() const { return _file.Get(); }
  SudokuOfTheDaySerializableData& Data() { return _file.EditWithoutSaving(); }
  void SaveData() { _file.Save(); }

 private:
  core::SaveFile<SudokuOfTheDaySerializableData> _file;
};

}  // namespace puzzle_of_the_day
