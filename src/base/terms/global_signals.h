// Signals between unrelated parts of the game. They outlive their subscribers, so subscribe with a Scope.
#pragma once

#include <array>

#include "base/enum_names.h"
#include "base/signal.h"
#include "base/terms/game_terms.h"

namespace base {

enum class TabBarButtonType {
  Empty = 0,
  Main = 1,
  DailyChallenge = 2,
  Statistic = 3,
  CustomButton1 = 4,
  CustomButton2 = 5,
  CustomButton3 = 6,
  Meta = 7,
  Me = 8
};
constexpr auto NamesOf(TabBarButtonType) {
  using enum TabBarButtonType;
  return EnumNames<TabBarButtonType>({{Empty, "empty"},
                                      {Main, "main"},
                                      {DailyChallenge, "dailyChallenge"},
                                      {Statistic, "statistic"},
                                      {CustomButton1, "customButton1"},
                                      {CustomButton2, "customButton2"},
                                      {CustomButton3, "customButton3"},
                                      {Meta, "meta"},
                                      {Me, "me"}});
}

// The states of the "puzzle of the day" widget in the main menu.
enum class SudokuOfTheDayWidgetState { None = 0, Passed = 1, NotPassed = 2, NoInternet = 3 };

struct CellClickedData {
  int X = 0;
  int Y = 0;
  bool Changed = false;  // true if the tap also changed the cell's digit or notes
};

struct GlobalSignals {
  Signal<const LevelSignalData&> PreLevelStarted;
  Signal<const LevelSignalData&> LevelStarted;
  Signal<> NewGameStarted;
  Signal<const LevelSignalData&> LevelResolved;
  Signal<const LevelSignalData&> LevelFailed;
  Signal<const CellClickedData&> CellClicked;
  Signal<> ForceQuited;
  Signal<TabBarButtonType> MainTabChanged;
  Signal<> GameViewShown;
  Signal<> SudokuOfTheDayWidgetClicked;
  Signal<SudokuOfTheDayWidgetState> SudokuOfTheDayWidgetUpdated;
  Signal<> PreLevelResolved;
  Signal<int> ScoreChanged;
  Signal<> SmartHintUse;
  Signal<bool> VibrationChanged;
};

}  // namespace base
