// The list of the modes whose rules can be read, for the window "How to play" and for its pane in Me.
#pragma once

#include "base/terms/game_modes.h"
#include "ui/views/view_content.h"

namespace ui {
class WindowsManager;
}

namespace tutorial {

enum class HowToPlayBaseActionType { Undefined = 0, OnDoneButtonClicked = 1, OnBackButtonClicked = 2 };

class HowToPlayContent final : public ui::AbstractViewContent {
 public:
  // those of the base; classic, killer, mathPuzzle (rows of a card)
  void Describe(engine::Fields& fields) override;
  void OnSubscribe() override;

  void ShowDoneButton(bool isShown);
  void ShowMathPuzzleTutorial(bool isShown);

  base::Signal<HowToPlayBaseActionType> OnBaseWindowAction;
  base::Signal<base::TutorialType> OnSelectTutorial;

 private:
  base::Ref<ui::VardButton> _classic;
  base::Ref<ui::VardButton> _killer;
  base::Ref<ui::VardButton> _mathPuzzle;
  bool _isMathPuzzleEnabled = false;
};

// Whether this player has that mode.
bool IsMathPuzzleOffered();

// What a row of the list leads to. `onDone` hears the id of the rules window when the player is done with it.
void OpenTutorial(ui::WindowsManager& windows, base::TutorialType type, std::string_view from,
                  std::function<void(const std::string& screen)> onDone);

}  // namespace tutorial
