// A popup that explains the puzzle of the day. It opens when the player plays one for the first time. The
// player can also open it from the leaderboard.
#pragma once

#include "features/puzzle_of_the_day/rules/serialization_controller.h"
#include "features/tutorial/rules/game_tutorials.h"
#include "ui/popups/slided_pop_up_vc.h"

namespace puzzle_of_the_day {

class SudokuOfTheDayTutorialController final : public tutorial::ISudokuOfTheDayTutorialController {
 public:
  explicit SudokuOfTheDayTutorialController(SudokuOfTheDaySerializationController& serialization)
      : _serialization(serialization) {}

  bool IsTutorialCompleted() const override { return _serialization.Data().TutorialCompleted; }
  void ShowTutorial(ui::WindowsManager& windows, const std::string& placement, ui::Action onClose,
                    ui::StatusBarStyle statusBar) override;
  void SetTutorialFlag();

 private:
  SudokuOfTheDaySerializationController& _serialization;
};

struct SudokuOfTheDayTutorialSettings : ui::PagesSettings {
  ui::Action OnClose;
  ui::StatusBarStyle StatusBarStyle = ui::StatusBarStyle::Default;
};

class SudokuOfTheDayTutorialPopupVc final : public ui::SlidedPopUpVc<SudokuOfTheDayTutorialSettings>,
                                            public ui::IStatusBarChangeable {
 public:
  // Fields: page (one template for each page); plus those of the base class.
  void Describe(engine::Fields& fields) override;
  std::string ScreenId() const override { return "Sudoku_of_the_day_tutorial"; }
  void Open(SudokuOfTheDayTutorialSettings settings) override;
  ui::StatusBarStyle GetStatusBarStyle() const override;

 private:
  void SendOnBoardingStep(int /*stepNumber*/, int /*fromPage*/) override {}
  void AfterHide() override;

  std::vector<engine::Template> _pageTemplates;
};

}  // namespace puzzle_of_the_day
