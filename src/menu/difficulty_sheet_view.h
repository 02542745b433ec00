// The rows of the difficulty sheet: see layouts/menu/difficulty_sheet. On phones it is a sheet at the lower
// edge, on tablets a card whose arrow points at the button that it was opened with.
#pragma once

#include <functional>
#include <map>
#include <set>

#include "base/terms/game_terms.h"
#include "engine/scene/layout.h"
#include "ui/controls/vard_button_with_image.h"
#include "ui/views/action_sheet_view.h"

namespace game {
class IUnlockDifficultyController;
}

namespace menu {

class SelectLevelWindowView final : public ui::BaseActionSheetView {
 public:
  // row (a template), rows (where they stand), title, mathPuzzle, mathPuzzleText, restart, cancel (an element
  // for each button), choices (all of these but cancel), sheet and card (the two shapes)
  void Describe(engine::Fields& fields) override;
  void Init() override;

  using Difficulties = std::set<base::LevelDifficulty>;
  struct Actions {
    std::function<void(base::LevelDifficulty)> Difficulty;
    ui::Action Restart, Cancel, MathPuzzle;
  };
  void Subscribe(const Actions& actions);  // until the window no longer takes input
  using BaseActionSheetView::Subscribe;

  // For an opening, in this order. `button`: what the card points at; none: a sheet.
  void SetAnimationType(const base::Ref<engine::Node>& button);
  void SetActiveRows(const Difficulties& difficulties, bool isRestartEnabled, bool isProgressExist);
  void SetMathPuzzle(bool isEnabled, int levelNumber = 0, bool isStarted = false);
  void SetButtonsStates(const game::IUnlockDifficultyController& unlocker, const Difficulties& difficulties);
  void SetButtonsDifficulty(const Difficulties& difficulties);
  void SetDifficultiesExperience(const std::map<base::LevelDifficulty, int>& experience);
  void UpdateIcons(bool hasLocks) const;  // rows may have other pictures for that
  void RoundRows() const;

 private:
  struct Shape {
    base::Ref<engine::OpacityGroup> Content;
    base::Ref<engine::Node> Body;           // what stands above the button
    base::Ref<engine::Node> Place;          // of the choices
    void Describe(engine::Fields& fields);  // content, body, place
  };

  engine::Template _rowBlueprint;
  base::Ref<engine::Node> _rows;
  std::vector<std::pair<base::LevelDifficulty, base::Ref<ui::VardButtonWithImage>>> _buttons;
  base::Ref<engine::Node> _title;
  base::Ref<ui::VardButton> _mathPuzzleButton;
  base::Ref<ui::LocalizedText> _mathPuzzleText;
  base::Ref<ui::VardButton> _restartButton;
  std::vector<base::Ref<ui::VardButton>> _cancelButtons;
  base::Ref<engine::Node> _choices;
  Shape _sheet;
  Shape _card;
};

// What must be won before; empty for less than one game.
std::string GetUnlockDescription(base::LevelDifficulty difficulty, int neededLevels);

}  // namespace menu
