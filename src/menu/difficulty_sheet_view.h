// The view on which the player chooses a difficulty. On tablets, it can be a card that points at the button
// that opened it. Otherwise, it is a sheet at the bottom of the screen.
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <set>

#include "base/terms/game_terms.h"
#include "engine/canvas/layout_system.h"
#include "engine/draw/image.h"
#include "engine/scene/layout.h"
#include "menu/features.h"
#include "ui/controls/vard_button_with_image.h"
#include "ui/popups/action_sheet_view.h"

namespace game {
class IUnlockDifficultyController;
}

namespace menu {

class SelectLevelWindowView final : public ui::BaseActionSheetView {
 public:
  // Fields:
  //   card: a template
  //   cards, title, mathPuzzle, mathPuzzleText, restart
  //   cancel: one element for each cancel button
  //   bottomCancel: the cancel button that is only visible on the sheet
  //   otherChoices: contains `restart` and `bottomCancel`
  //   choices: contains everything that the player can choose
  //   meadow: flowers beside `bottomCancel`, which the restart button would cover
  //   headings: contains `title`
  //   sheet: the layout at the bottom of the screen
  //   popover: the layout that points at a button, only used on tablets
  void Describe(engine::Fields& fields) override;
  void Init() override;

  struct Actions {
    std::function<void(base::LevelDifficulty)> Difficulty;
    ui::Action Restart, Cancel, MathPuzzle;
  };
  void Subscribe(const Actions& actions);  // until the window stops accepting input
  using BaseActionSheetView::Subscribe;

  using Difficulties = std::set<base::LevelDifficulty>;
  struct Choices {
    SelectLevelWindowView::Difficulties Difficulties;
    bool CanRestart = false;
    std::string WarningKey;  // says what the player loses by starting a level; can be empty
    std::optional<IMathPuzzleController::Level> MathPuzzle;
    const game::IUnlockDifficultyController* Locks = nullptr;  // null if all difficulties are unlocked
    bool ShowsStars = false;
    std::map<base::LevelDifficulty, int> Experience;  // for a win
  };
  // Call this before the window is shown. On tablets, the view is a card that points at `button`. On phones,
  // or if `button` is null, it is a sheet at the bottom of the screen.
  void SetUp(const Choices& choices, const base::Ref<engine::Node>& button);

  // --- parts of SetUp(), each of which can also be called on its own
  void SetAnimationType(const base::Ref<engine::Node>& button);
  void SetButtonsStates(const game::IUnlockDifficultyController& unlockController,
                        const Difficulties& difficulties);
  void SetButtonsDifficulty(const Difficulties& difficulties);
  void SetDifficultiesExperience(const std::map<base::LevelDifficulty, int>& experience);
  void UpdateIcons(bool hasLocks) const;  // only affects rows whose layout sets `needUpdateIcon`

 private:
  struct LayoutParts {
    base::Ref<engine::Image> Back;  // dims the screen
    base::Ref<engine::OpacityGroup> Content;
    base::Ref<engine::Node> Body;           // the part above the button
    base::Ref<engine::Node> ButtonsParent;  // parent of `_choices`
    void Describe(engine::Fields& fields);  // fields: back, content, body, place
  };

  void OnMovedToTarget() override;
  void SetMathPuzzle(const std::optional<IMathPuzzleController::Level>& level);

  engine::Template _cardBlueprint;
  base::Ref<engine::Node> _cards;
  std::vector<std::pair<base::LevelDifficulty, base::Ref<ui::VardButtonWithImage>>> _buttons;
  base::Ref<engine::Node> _headings;
  base::Ref<ui::LocalizedText> _title;
  base::Ref<ui::VardButton> _mathPuzzleButton;
  base::Ref<ui::LocalizedText> _mathPuzzleText;
  base::Ref<ui::VardButton> _restartButton;
  std::vector<base::Ref<ui::VardButton>> _cancelButtons;
  base::Ref<engine::Node> _bottomCancel;
  base::Ref<engine::Node> _otherChoices;
  base::Ref<engine::Node> _choices;
  base::Ref<engine::Node> _meadow;
  LayoutParts _sheet;
  LayoutParts _popover;
};

// Sets the height of the sheet on phones, so that it never covers only a part of the player's rank in the
// menu. The sheet begins below the rank or, if it needs more space, covers it completely.
class HeightBelowRank final : public engine::Component, public engine::ILayoutElement {
 public:
  engine::RequestedSize GetRequestedSize(engine::Axis axis) override;
};

// Returns text that says how many levels the player must win to unlock the difficulty.
std::string GetUnlockDescription(base::LevelDifficulty difficulty, int neededLevels);

}  // namespace menu
